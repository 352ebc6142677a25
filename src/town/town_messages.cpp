#include "town/town_messages.hpp"

#include "core/localize.hpp"
#include "editor/edit_opening.hpp"
#include "effects/destroy_manager.hpp"
#include "events/collection_manager.hpp"
#include "music/live_music_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/fly.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/letters.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "talk/chat_hp_ui.hpp"
#include "talk/chat_manager.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"
#include "town/town_menus.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_race_starter.hpp"
#include "ui/canvas_info_manager.hpp"

/// Seconds, also for somebody who reads slowly.
static float toRead(const std::string& text) { return static_cast<float>(letters::count(text) / 5 + 2); }

// ---- The message window ----

void TownMessages::MessageAdd(const std::string& text, float seconds) { Tell({text, std::max(seconds, toRead(text)), false}); }

void TownMessages::MessageAlarm(const std::string& text, float seconds) { Tell({text, std::max(seconds, toRead(text)), true}); }

void TownMessages::Tell(const Line& line) {
    constexpr size_t most = 4;
    auto open = [](const Ref<Object>& page) { return page && page->activeSelf(); };
    if (open(TownMenus::now().m_CanvasGameSetting) || open(TownMenus::now().m_CanvasSystemSetting)) {
        HeldBackMessage = line.text;
        return;
    }
    std::erase_if(lines_, [&](auto& one) { return one.text == line.text || (one.alarm && line.alarm); });
    lines_.push_back(line);
    if (lines_.size() > most) lines_.erase(lines_.begin());
    WriteLines();
}

/// One looks at the face that one poses, at what one builds, or reads what one sings.
static bool isBusy() {
    auto music = TownMusic::here();
    return EditOpening::isActive || (music && music->mLiveMusicManager && music->mLiveMusicManager->enabled());
}

void TownMessages::WriteLines() {
    show(m_Message, !lines_.empty() && !isBusy());
    if (!m_MessageText || lines_.empty()) return;
    m_MessageText->text.clear();
    for (auto& line : lines_) m_MessageText->text += line.text + "\n";
}

void TownMessages::MessageClose() {
    lines_.clear();
    WriteLines();
}

// ---- Other short words of the system ----

void TownMessages::ShowNowLoading(bool on) {
    if (on && CanvasInfoManager::Instance) CanvasInfoManager::Instance->MessageProcessingShow(true);
    ProcessingTimer = 0.1f;
}

void TownMessages::MessageProcessTimePlus() { ProcessingTimer = 3; }

void TownMessages::AItime_UpdateFlagON() {
    if (auto info = CanvasInfoManager::Instance) info->MessageProcessingShow(true);
    MessageProcessTimePlus();
    TownHours::now().AItimeUpdate.fill(true);
    for (auto& who : World::all<CharacterAI>())
        if (who->m_CharacterStatus && who->m_CharacterStatus->ID < 0) who->SkipStart = true;           // who has no number
}

/// At the top, where pages have nothing to read; those of the editors leave room below the face that one looks at.
static void putSystemMessage(const Object& window) {
    constexpr float edge = 8;
    bool edits = EditOpening::isActive;
    Vec2 corner{edits ? EditOpening::freeShare() / 2 : .5f, edits ? 0.f : 1.f};
    auto place = window.get<Place>();
    place->setAnchor(corner);
    place->pivot = {.5f, corner.y};
    place->at.y = edits ? edge : -edge;
}

void TownMessages::AddSystemMessage(const std::string& text, float seconds) {
    if (SystemMessageTxt) SystemMessageTxt->text = text;
    if (m_CanvasSystemMessage) putSystemMessage(*m_CanvasSystemMessage);
    if (auto timer = m_CanvasSystemMessage ? m_CanvasSystemMessage->get<UnActive>() : Ref<UnActive>()) timer->SetTime(seconds);
}

void TownMessages::ItemGetMessageShow(const std::string& text) {
    if (GetMessageTxt) GetMessageTxt->text = text;
    show(m_CanvasGetMessage, true);
}

// ---- Events are told one after another ----

void TownMessages::ShowEventNotice(const std::string& text, bool atOnce) {
    if (!SaveGameManager::EventNotice) return;
    bool reads = m_CanvasEventNotice && m_CanvasEventNotice->activeSelf();
    if (reads && atOnce && m_EventNoticeText) EventNoticeTxt.insert(EventNoticeTxt.begin(), m_EventNoticeText->text);
    EventNoticeTxt.insert(atOnce ? EventNoticeTxt.begin() : EventNoticeTxt.end(), text);
    if (reads && !atOnce) return;
    if (Time::scale() >= 1) ShowNextEventNotice();
    else if (!hub().waitsFor("ShowNextEventNotice")) hub().later("ShowNextEventNotice", 0.01f);   // comes once time runs again
}

/// One of its lines may be its hours: "15:30-17:00", also over midnight.
static bool isOver(const std::string& notice) {
    auto clock = TownHours::here();
    for (size_t line = 0; clock && line < notice.size(); line = std::min(notice.find('\n', line), notice.size() - 1) + 1) {
        auto hours = HoursOfDay::read(notice.c_str() + line);
        if (!hours) continue;
        return clock->GameTime >= hours->to && (hours->from < hours->to || clock->GameTime < hours->from);
    }
    return false;
}

void TownMessages::ShowNextEventNotice() {
    constexpr float again = 1;
    if (AgentRaceStarter::isShown() || isBusy()) {     // or looks at the road, or at the result
        show(m_CanvasEventNotice, false);
        if (!hub().waitsFor("ShowNextEventNotice")) hub().later("ShowNextEventNotice", again);
        return;
    }
    std::erase_if(EventNoticeTxt, isOver);             // the clock may have leapt
    if (EventNoticeTxt.empty()) return show(m_CanvasEventNotice, false);
    hub().cancel("ShowNextEventNotice");
    hub().cancel("HideEventNoticeInvoke");
    auto text = EventNoticeTxt.front();
    EventNoticeTxt.erase(EventNoticeTxt.begin());
    if (m_EventNoticeText) m_EventNoticeText->text = text;
    show(m_CanvasEventNotice, true);
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("Notice");
    hub().later("HideEventNoticeInvoke", toRead(text));
}

void TownMessages::EventNoticeCheck() {
    if (m_EventNoticeText && m_CanvasEventNotice && m_CanvasEventNotice->activeSelf() && isOver(m_EventNoticeText->text)) ShowNextEventNotice();
}

/// At the top in the middle, where whoever drives or flies looks, and an arrow shows the way to a robber: then it keeps to the corner.
void TownMessages::PlaceEventNotice() const {
    auto place = m_CanvasEventNotice && m_CanvasEventNotice->activeSelf() ? m_CanvasEventNotice->get<Place>() : Ref<Place>();
    if (!place) return;
    constexpr float inCorner = 22, top = -66, counterHigh = 26;
    auto& hero = TownPlayer::now();
    bool  travels = TownVehicles::now().DriveModeNow || (hero.m_Fly && hero.m_Fly->IsActive());
    auto  counter = CollectionManager::Instance;
    bool  counts = counter && isShown(counter->CollectionObj), aside = travels || counts;
    float side = aside ? 0 : .5f;
    place->setAnchor({side, 1});
    place->pivot = {side, 1};
    place->at = {aside ? inCorner : 0, counts ? top - counterHigh : top};
}

void TownMessages::HideEventNoticeInvoke() {
    if (EventNoticeTxt.empty()) show(m_CanvasEventNotice, false);
    else ShowNextEventNotice();
}

// ---- Subtitles ----

static void putSubtitle(Vec2 at) {
    auto line = ChatManager::Instance ? ChatManager::Instance->Jimaku : Ref<Object>();
    if (auto place = line ? line->get<Place>() : Ref<Place>()) place->at = at;
}

void TownMessages::JimakuNewText(const std::string& text, float seconds) {
    ChatHP_UI::JimakuEventON = true;
    if (auto line = ChatManager::Instance ? ChatManager::Instance->Jimaku : Ref<Object>())
        if (auto words = line->inChildren<Text>(true)) words->text = text;
    putSubtitle(ChatHP_UI::JimakuPosition);
    ChatManager::JimakuCnt = static_cast<float>(Time::now());
    ChatManager::JimakuTime = seconds;
    hub().cancel("JimakuExpireCheck");
    hub().later("JimakuExpireCheck", seconds);
}

void TownMessages::JimakuExpireCheck() {
    if (!ChatHP_UI::JimakuEventON) return;
    constexpr double Blink = 0.05;                     // a call may come that much early for the clock's rounding
    if (Time::now() + Blink < ChatManager::JimakuCnt + ChatManager::JimakuTime) {
        hub().later("JimakuExpireCheck", ChatManager::JimakuTime);
        return;
    }
    ChatHP_UI::JimakuEventON = false;
    putSubtitle({0, -500});
}

// ---- Money ----

void TownMessages::MoneyAddPay(int amount, bool sound, Ref<Object> character) {
    auto& hero = TownPlayer::now();
    FrameSlots::FrameCnt = 0;                                      // the clock's line, which tells the money, is written on slot 0
    auto purse = character ? character->get<CharacterStatus>() : hero.m_CharacterStatus;
    if (purse) purse->Money = static_cast<int>(std::min(int64_t{purse->Money} + amount, int64_t{999'999'999}));
    if (!sound) return;
    if (auto player = SoundManager::Instance()) player->PlaySe("rejiopnm");
    if (!character || !hero.m_Character || character->name() != hero.m_Character->name()) return;
    if (amount > 0) MessageAdd(Localize::FindKey("Got Yen1") + std::to_string(amount) + Localize::FindKey("Got Yen2"), 3);
    else MessageAdd(" - ￥" + std::to_string(-int64_t{amount}), 3);
}

// ---- How long they stay ----

void TownMessages::KeepForLater() {
    if (m_Message && m_Message->activeSelf()) WriteLines();
    if (!m_CanvasEventNotice || !m_CanvasEventNotice->activeSelf()) return;
    if (m_EventNoticeText) EventNoticeTxt.insert(EventNoticeTxt.begin(), m_EventNoticeText->text);
    ShowNextEventNotice();
}

void TownMessages::MessageTimers() {
    PlaceEventNotice();
    if (isBusy()) KeepForLater();
    else {
        for (auto& line : lines_) line.left -= Time::step();
        bool ended = std::erase_if(lines_, [](auto& line) { return line.left <= 0; }) > 0;
        if (ended || (m_Message && m_Message->activeSelf() == lines_.empty())) WriteLines();
    }
    if (ProcessingTimer > 0) {
        ProcessingTimer -= Time::step();
        if (auto info = CanvasInfoManager::Instance; info && ProcessingTimer <= 0) info->MessageProcessingShow(false);
    }
}

void TownMessages::LogMessage(const std::string& text) { logInformation(text); }
