/*
 * Opens choice menus and carries out what was picked. ShowSentaku hands the texts to the town and
 * switches the component on; onStep then waits for the town's ChoiceSentakusi, closes the menu and
 * passes the number to Act, which branches on sentaku. Many kinds go straight to another manager,
 * while talk, the shop job, the search for scrubs and the paid revivals are handled here.
 * EventChara, EventObj and SentakuKingaku describe the offer and have to be right by the time the
 * answer arrives. Some results follow a moment later through later, which finds them by their
 * registered names.
 */
#include "combat/condition.hpp"
#include "events/ufo.hpp"
#include "talk/sentaku_manager.hpp"

#include "combat/respawner.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "events/gangs.hpp"
#include "events/missions.hpp"
#include "events/syogaibutu_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "music/sound_manager.hpp"
#include "online/adverts.hpp"
#include "online/song_dl_trigger.hpp"
#include "people/abilities/carry.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "save/unlock_type.hpp"
#include "talk/chat_event.hpp"
#include "talk/susiya_manager.hpp"
#include "talk/talk_manager.hpp"
#include "talk/topics.hpp"
#include "town/system_manager.hpp"
#include "zones/switches.hpp"

static const Register<SentakuManager> type("SentakuManager", [](Fields<SentakuManager>& it) {
    it.field("sentaku", &SentakuManager::sentaku);
    it.field("EventChara", &SentakuManager::EventChara);
    it.field("EventObj", &SentakuManager::EventObj);
    // later looks handlers up by these strings, so they must match those given in LookForScrubs
    // and Act.
    it.handler("ScrubCollectNotice", &SentakuManager::ScrubCollectNotice);
    it.handler("AskForNight", &SentakuManager::AskForNight);
    it.handler("GotoBotangumiInside", &SentakuManager::GotoBotangumiInside);
    it.handler("NekogamiFukkatuInvoke", &SentakuManager::NekogamiFukkatuInvoke);
    it.handler("IsyaFukkatuInvoke", &SentakuManager::IsyaFukkatuInvoke);
});

void SentakuManager::onWake() {
    Instance = this;
    setEnabled(false);                                 // it only steps while a choice is open
}

// The kind goes to the town along with the texts; sentaku, on which Act branches, is not set here.
void SentakuManager::ShowSentaku(SentakuKind kind, const std::string& title, const std::vector<std::string>& options, Ref<Object> character) {
    SystemManager::Instance->ShowSentakusi(title, options, character, {}, kind);
    setEnabled(true);
}

void SentakuManager::onStep() {
    auto town = SystemManager::Instance;
    // A negative number means that nothing has been picked yet. Zero is a real answer, which some
    // kinds treat differently from the rest.
    if (!town || town->ChoiceSentakusi < 0) return;
    int option = town->ChoiceSentakusi;
    town->HideSentakusi();
    town->SousaCanvasActive(true);
    setEnabled(false);                                 // before it acts: that may open the next choice
    Act(option);
}

// Who is missing or has no ChatEvent stays silent, and the caller goes on all the same.
static void say(const Ref<Object>& who, const char* line) {
    if (auto speech = who ? who->get<ChatEvent>() : Ref<ChatEvent>()) speech->Chat(Localize::FindChat(line), 5);
}

// What a number means depends on the kind. Where only one answer does something it is 1, and the
// others just close the menu.
void SentakuManager::Act(int option) {
    auto& town = *SystemManager::Instance;
    switch (sentaku) {
    case SentakuKind::Talk1: return option > 0 ? Answer(option) : town.ShowTalk();      // on to something else
    case SentakuKind::CarPartTimeJob: return MindTheShop(option);
    case SentakuKind::Sushiya:
        if (auto shop = SusiyaManager::Instance) shop->EventSusiSet(option);
        return;
    case SentakuKind::NekogamiFukkatu: return PayForRevival(option, 5000, "NekogamiFukkatuInvoke");
    // The doctor's price comes from SentakuKingaku, so it has to be set before the answer is
    // given; the other revival has its price fixed here.
    case SentakuKind::IsyaFukkatu: return PayForRevival(option, SentakuKingaku, "IsyaFukkatuInvoke");
    case SentakuKind::RizivZivaScrubCollect:
        if (option == 1) LookForScrubs();
        return;
    case SentakuKind::Onigoko:
        if (auto tag = KinkaiManager::Instance; tag && option >= 1) tag->Answer(option, EventChara);
        return;
    case SentakuKind::Goutou:
        // Zero brings up the police button instead of starting the robbery event; every other
        // number is passed on to it.
        if (option == 0) town.PoliceButtonVisible();
        else if (auto robbery = GoutouManager::Instance) robbery->EventStart(option);
        return;
    case SentakuKind::UFOmission:
    // Both invasions share one manager, and the second argument tells it which was meant.
    case SentakuKind::OctopusMission:
        if (auto invasion = UFOMissionManager::Instance; invasion && option >= 1) invasion->Answer(option, sentaku == SentakuKind::OctopusMission);
        return;
    case SentakuKind::SegwayStart:
        if (auto start = EventObj ? EventObj->get<SegwaySentakuStart>() : nullptr) start->EventSentakuSet(option);
        return;
    case SentakuKind::BotangumiEnter:
        if (option == 1) GotoBotangumiInside();
        // The action is cancelled whatever the answer, also after going inside.
        return town.ActionCancel();
    case SentakuKind::SongSelect:
        // Options count from 1 and the songs from 0, so option 1 asks for song 0.
        if (auto songs = World::first<SongDLTrigger>()) songs->StartDownload(town.m_CharaNum, option - 1);
        return;
    case SentakuKind::CharaEditPropsAllReset:
        if (option == 1) CanvasCharaEditManager::Instance->DestroyItemProps(true, false);
        return;
    case SentakuKind::CharaEditPropsSave:
        if (option == 1) CanvasCharaEditManager::Instance->ItemPropsSaveLoad(true, true);
        return;
    case SentakuKind::CharaEditPropsLoad: return CanvasCharaEditManager::Instance->AnswerLoad(option);
    case SentakuKind::PropsDownloadCheck: return CanvasCharaEditManager::Instance->AnswerDownload(option);
    case SentakuKind::CharaEditDeleteMyProps:
        if (option == 1) CanvasCharaEditManager::Instance->SharePropsDeleteMyProps();
        return;
    case SentakuKind::CharaEditDeleteBookmark:
        if (option == 1) CanvasCharaEditManager::Instance->SharePropsDeleteBookmark();
        return;
    // Kinds without a case of their own, ChangeToMidnight from AskForNight among them, are
    // answered there.
    default: return chosenAtSwitch(town, sentaku, option);
    }
}

/// Whoever sends the player collecting greets with it from now on.
void SentakuManager::PromiseToWait() {
    auto speech = EventChara ? EventChara->get<ChatEvent>() : Ref<ChatEvent>();
    if (!speech) return;
    speech->str_Aisatu = Localize::FindChat("Talk to me when you got them all.");
    speech->Chat(speech->str_Aisatu, 5);
}

void SentakuManager::LookForScrubs() {
    auto scrubs = ScrubManager::Instance;
    auto trophies = TrophyManager::Instance;
    // Both are needed before anything is said or started, so the promise is not made for a search
    // that cannot begin.
    if (!scrubs || !trophies) return;
    PromiseToWait();
    scrubs->StartMakeScrub();
    trophies->ScrubCollectRunning = true;
    SystemManager::Instance->Play_BGM_ScrubMission();
    // The notice comes a moment after the search has begun, through the handler registered above.
    later("ScrubCollectNotice", 0.05f);
}

void SentakuManager::ScrubCollectNotice() { SystemManager::Instance->ShowEventNotice(Localize::FindKey("ScrubCollect")); }

void SentakuManager::AskForNight() {
    ShowSentaku(SentakuKind::ChangeToMidnight, Localize::FindKey("夜にしますか？"), {Localize::FindKey("YES"), Localize::FindKey("NO")}, {});
}

void SentakuManager::Answer(int option) {
    auto talk = TalkManager::Instance;
    auto them = EventChara ? EventChara->get<CharacterStatus>() : Ref<CharacterStatus>();
    auto player = SystemManager::Instance->m_CharacterStatus;
    // The options count from 1 and TalkList from 0: option 3 answers with entry 2. A number beyond
    // the list, or a missing partner or player, leads to no answer.
    if (talk && them && player && option >= 1 && option <= talk->TalkList.size()) topics::answer(*them, *player, talk->TalkList[option - 1]);
}

// A video pays better than the shop, where there is one.
void SentakuManager::MindTheShop(int option) {
    constexpr int wage = 200, videoWage = 2500;
    if (option == 2) return say(EventChara, "そうか、残念。");
    if (option != 1) return;
    auto adverts = AdsManager::Instance;
    auto settings = SettingManager::Instance;
    // With a video ready, this branch pays nothing itself: it notes who offered the job, the sum
    // of 2500 and the kind of reward in the settings, and only then starts the video. The return
    // keeps the ordinary wage from being paid as well.
    if (adverts && settings && adverts->isPreparedMovieReward()) {
        settings->AdsEventChara = EventChara;
        settings->AdsMissionMoney = videoWage;
        settings->adsType = UnlockType::RepairShopPartTimeJob;
        adverts->PlayMovieReward(1);
        return;
    }
    // The hint at better work is added only where there is an advert service at all. The wage
    // below is paid even if nobody is there to say this.
    if (auto speech = EventChara ? EventChara->get<ChatEvent>() : Ref<ChatEvent>())
        speech->Chat(Localize::FindChat("時給安くてごめんな！経営苦しいんだ！") +
                         (AdsManager::HasService() ? "\n" + Localize::FindChat("通信状態が良ければ、いい仕事が入りそうなんだが…。") : ""), 5);
    SystemManager::Instance->MoneyAddPay(wage, true);
}

// ---- Those who were knocked out get up ----

void SentakuManager::PayForRevival(int option, int price, const char* revival) {
    auto& town = *SystemManager::Instance;
    if (option == 2) return say(EventChara, "そうか、残念。");
    if (option != 1 || !town.m_CharacterStatus) return;
    // Having exactly the price is enough: with 5000 for a price of 5000 the player pays and is
    // left with nothing, with 4999 only the message and the sound follow.
    if (town.m_CharacterStatus->Money < price) {
        town.MessageAdd(Localize::FindKey("You dont have enough money"), 3);
        if (auto sounds = SoundManager::Instance()) sounds->PlaySe("buis");
        return;
    }
    say(EventChara, "おう！");
    // The same call pays wages and takes prices; the minus sign makes it a cost.
    town.MoneyAddPay(-price, true);
    later(revival, 0.5f);
}

// Does more than the doctor: the knocked out among ChangeCharacter who have a respawner are first
// sent to their start position, and then the search around EventChara follows as it does there,
// with 40 in place of 10.
void SentakuManager::NekogamiFukkatuInvoke() {
    auto& town = *SystemManager::Instance;
    for (auto& body : town.ChangeCharacter) {
        auto respawner = body ? body->get<CharacterRespawner>() : Ref<CharacterRespawner>();
        if (respawner && knockedOut(body)) respawner->SpawnStartPosition();
    }
    town.SearchRagdoll(EventChara, true, true, 40);
    PutDown();
}

void SentakuManager::IsyaFukkatuInvoke() {
    SystemManager::Instance->SearchRagdoll(EventChara, true, true, 10);
    PutDown();
}

/// Whoever was carried here walks from now on.
void SentakuManager::PutDown() {
    auto player = SystemManager::Instance->m_Character;
    // Only a carry that is under way is stopped; a player with free hands, or none at all, is left
    // as is.
    if (auto arms = player ? player->get<Carry>() : Ref<Carry>(); arms && arms->IsActive()) arms->StopAbility(true);
}

void SentakuManager::GotoBotangumiInside() {
    auto building = BotangumiDungeonManager::Instance;
    auto& town = *SystemManager::Instance;
    if (!building || !town.WarpPointBotangumiInside) return;
    // The building is made before the warp, so that there is something to arrive in.
    building->MakeBuilding();
    town.Warp(town.WarpPointBotangumiInside);
    // Zero angles make the player face the same way on every arrival, however they stood outside.
    if (town.m_Character) town.m_Character->setAngles({});
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("se_button_enter");
    building->CarONOFF(false);
}
