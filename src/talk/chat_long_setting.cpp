/*
 * Gives special talks to two kinds of characters, told apart by parts of their object's name, and
 * reports whether one took place. The tag talk only offers choices that fit the trophies won so
 * far. The cat's talk moves on by one stage at a time, kept in TrophyManager: being found, asking
 * for help, then thanking and paying. After the thanks, two delayed calls make the cat get up and
 * sit down again.
 */
#include "talk/chat_long_setting.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "events/missions.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/sit.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "talk/chat_event.hpp"
#include "talk/sentaku_kind.hpp"
#include "talk/talk_manager.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"
#include "ui/canvas_serihu_long_manager.hpp"

static const Register<ChatLongSetting> type("ChatLongSetting", [](Fields<ChatLongSetting>& it) {
    it.handler("ReleaseSitAfterReward", &ChatLongSetting::ReleaseSitAfterReward);
    it.handler("ResumeSitAfterReward", &ChatLongSetting::ResumeSitAfterReward);
});

static constexpr int Reward = 10'000;

bool ChatLongSetting::Chat() {
    if (name().find("_Oni(TPC(Green") != std::string::npos) return offerTag();
    return name().find("Riziv") != std::string::npos && talkAsHiddenCat();
}

bool ChatLongSetting::offerTag() {
    auto trophies = TrophyManager::Instance;
    std::vector<std::string> levels{Localize::FindButton("Level 1"), Localize::FindButton("Level 2")};
    // The first win opens a choice of levels and the second adds Level 3. A game under way
    // replaces whatever was gathered by the one option to give up, so that test comes last.
    if (!trophies || !trophies->MissionCheck(TrophyID::OnigokoLV1)) levels = {Localize::FindButton("OK")};
    else if (trophies->MissionCheck(TrophyID::OnigokoLV2)) levels.push_back(Localize::FindButton("Level 3"));
    if (trophies && trophies->OnigokoRunning) levels = {Localize::FindButton("Give up")};
    TownTalk::now().ShowSentakusi(Localize::FindChat("Let's play \"TAG\"!!"), levels, object(), {}, SentakuKind::Onigoko);
    return true;
}

bool ChatLongSetting::talkAsHiddenCat() {
    auto& town = TownTalk::now();
    auto trophies = TrophyManager::Instance;
    if (!trophies) return false;
    if (!trophies->MissionCheck(TrophyID::FindRizivZiva)) {
        if (auto page = CanvasSerihuLongManager::Instance)
            page->Show(Localize::FindName("Roruv Oriv"), Localize::FindChat("You found me!I'm Roruv Oriv."), false, false);
        // Marking it found here is what lets the next talk go on to the request; this one ends
        // with the introduction.
        trophies->MissionClear(TrophyID::FindRizivZiva);
        TownMenus::now().SousaCanvasActive(true);
        return true;
    }
    if (trophies->MissionCheck(TrophyID::ScrubCollect)) return false;
    if (!trophies->ScrubCollectRunning) {
        if (auto banner = CanvasTrophyMessageManager::Instance) banner->Hide();
        town.ShowSentakusi(Localize::FindChat("I'm missing my scrub-chan"), {Localize::FindButton("OK")}, object(), {}, SentakuKind::RizivZivaScrubCollect);
        return true;
    }
    auto scrubs = ScrubManager::Instance;
    // While scrubs are still out, the answer is false, just as after the whole task is done:
    // nothing special is said.
    if (!scrubs || scrubs->CollectedScrub < scrubs->MaxScrub) return false;
    thankFor(*scrubs);
    return true;
}

void ChatLongSetting::thankFor(ScrubManager& scrubs) {
    auto& town = TownPlayer::now();
    if (auto speech = object()->get<ChatEvent>()) {
        speech->str_Aisatu = "Hi.";
        // The 5 is the distance at which it can be read, not the time; the seconds keep their
        // default.
        speech->Chat(Localize::FindChat("ありがとう。これはお礼だよ。"), 5);
    }
    if (auto talk = TalkManager::Instance) talk->GiveAnime(object()->get<CharacterStatus>(), town.m_CharacterStatus);
    // The caller has checked Instance. With the flag down, the next talk cannot come straight back
    // here and pay the reward again.
    TrophyManager::Instance->ScrubCollectRunning = false;
    TownMessages::now().MoneyAddPay(Reward, true, town.m_Character);
    scrubs.ClearCheck();
    scrubs.ClearShowScrub();
    TownMenus::now().SousaCanvasActive(true);
    later("ReleaseSitAfterReward", 5);
}

/// Back to its seat and its screen after the present.
static bool isFree(const Object& who) {
    // Not free means a GenericAnime still playing or being knocked out. Both delayed calls ask
    // this and simply give up if it is so; neither tries again.
    auto anime = who.get<GenericAnime>();
    return !(anime && anime->IsActive()) && !knockedOut(who);
}

void ChatLongSetting::ReleaseSitAfterReward() {
    auto sit = object()->get<Sit>();
    // Whoever has left the seat in those five seconds is not put back on it.
    if (!isFree(*object()) || !sit || !sit->IsActive()) return;
    sit->StopAbility(true);
    // Sitting down is left to a later call, so that stopping and starting do not fall into the
    // same one.
    later("ResumeSitAfterReward", 0.1f);
}

void ChatLongSetting::ResumeSitAfterReward() {
    auto sit = object()->get<Sit>();
    if (!isFree(*object()) || !sit) return;
    sit->StartAbility();
    // The mode is set only after the sitting has been started, and only for those with a
    // CharacterAI.
    if (auto mind = object()->get<CharacterAI>()) mind->isActionMode = ActionMode::PC01;
}
