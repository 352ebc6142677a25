#include "core/system_manager.hpp"

#include "characters/character_status.hpp"
#include "combat/destroy_manager.hpp"
#include "core/localize.hpp"
#include "core/table_text_loader.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/letters.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/carry.hpp"
#include "player/chat_hp_ui.hpp"
#include "player/respawner.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "save/save_game_manager.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_long_setting.hpp"
#include "talk/chat_manager.hpp"
#include "talk/sentaku_manager.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "talk/talk_manager.hpp"
#include "ui/canvas_info_manager.hpp"
#include "vehicles/riding_abilities.hpp"

#include <algorithm>

static void show(const Ref<Object>& window, bool on) {
    if (window) window->setActive(on);
}

// ---- The talk menu ----

static void setUp(TalkManager& menu, Object& partner, int liking) {
    auto ai = partner.get<CharacterAI>();
    menu.SetByebye(ai->isMoveMode == MoveMode::Defend);

    auto speech = partner.get<ChatEvent>();
    menu.OtherKey = speech ? speech->TalkOther : "";
    if (menu.OtherKey.empty()) menu.HideOther();
    else menu.SetOther(Localize::FindKey(menu.OtherKey));

    auto prop = partner.get<SegwayRide>();
    auto mount = partner.get<Ride>();
    if ((prop && prop->IsActive()) || (mount && mount->IsActive())) menu.SetGetoff(Localize::FindKey("GET OFF"));
    else menu.HideGetoff();

    auto status = partner.get<CharacterStatus>();
    menu.SetChangeCloth(partner.name().find("Player") == std::string::npos && liking > 0 && status && status->FaceMeshCopy);
    menu.SetCharaEdit(liking > 0);
}

void SystemManager::ShowTalk() {
    auto partner = m_CharacterStatus ? m_CharacterStatus->GiveChara : Ref<Object>();
    auto leave = [this] {
        show(TouchRig_ButtonTalk, false);
        TalkButtonGrace = 0;
    };
    if (!partner) {
        leave();
        Time::setScale(1);
        return;
    }
    SetDragThreshold_ScrollView();
    SousaCanvasActive(false);
    if (auto longTalk = partner->get<ChatLongSetting>(); longTalk && longTalk->Chat()) return;
    if (!partner->get<CharacterAI>()) {
        leave();
        HideTalk();
        return;
    }
    ChoiceSentakusi = -1;
    isWaitingSentaku = true;

    auto theirs = partner->get<CharacterStatus>();
    int  liking = theirs ? theirs->Likes(m_CharacterStatus->ID) : 0;
    if (auto menu = TalkManager::Instance) {
        setUp(*menu, *partner, liking);
        menu->SetTitle(partner);
    }
    if (theirs && theirs->ID >= 0 && theirs->ID < static_cast<int>(m_CharacterStatus->Likability.size()) && liking >= LikeFriend)
        if (auto& mine = m_CharacterStatus->Likability[theirs->ID]; mine < LikeFriend) mine = static_cast<int16_t>(liking);

    if (SentakuManager::Instance) SentakuManager::Instance->setEnabled(false);   // the talk menu answers now
    show(m_CanvasTalk, true);
    Time::setScale(0);
    if (m_CameraController) m_CameraController->ShowPartner(partner);
}

void SystemManager::HideTalk() {
    show(m_CanvasTalk, false);
    SousaCanvasActive(true);
    Time::setScale(1);
}

void SystemManager::ReleaseTalkPartner() {
    show(TouchRig_ButtonTalk, false);
    auto partner = m_CharacterStatus ? m_CharacterStatus->GiveChara : Ref<Object>();
    if (!m_ShoppingTrigger || (partner && partner->get<ShoppingTrigger>() == m_ShoppingTrigger)) show(TouchRig_ButtonBuy, false);
    if (m_CharacterStatus) m_CharacterStatus->GiveChara = {};
}

void SystemManager::SetTalkCnt(float seconds) { TalkButtonGrace = seconds; }

// ---- Choices ----

void SystemManager::ShowSentakusi(const std::string& title, const std::vector<std::string>& options, Ref<Object> eventCharacter,
                                  Ref<Object> eventObject, SentakuKind kind) {
    SetDragThreshold_ScrollView();
    ChoiceSentakusi = -1;
    isWaitingSentaku = true;
    SousaCanvasActive(false);
    if (auto asker = SentakuManager::Instance) {
        asker->setEnabled(true);
        if (eventCharacter) asker->EventChara = eventCharacter;
        if (eventObject) asker->EventObj = eventObject;
        if (kind != SentakuKind::None) asker->sentaku = kind;
    }
    auto menu = m_CanvasCommand ? m_CanvasCommand->inChildren<SentakusiCommandManager>(true) : Ref<SentakusiCommandManager>();
    if (menu) menu->SetText(title, options);
    show(m_CanvasCommand, true);
    Time::setScale(0);
    if (menu) menu->HideTitleCheck();
}

void SystemManager::HideSentakusi() {
    show(m_CanvasCommand, false);
    isWaitingSentaku = false;
    Time::setScale(1);
}

// ---- The message window ----

void SystemManager::MessageAdd(const std::string& text, float seconds) {
    auto open = [](const Ref<Object>& page) { return page && page->activeSelf(); };
    if (open(m_CanvasGameSetting) || open(m_CanvasSystemSetting)) {
        HeldBackMessage = text;
        return;
    }
    constexpr size_t Most = 4;
    MessageLines.push_back(text);
    if (MessageLines.size() > Most) MessageLines.erase(MessageLines.begin(), MessageLines.end() - Most);
    if (m_MessageText) {
        m_MessageText->text.clear();
        for (auto& line : MessageLines) m_MessageText->text += line + "\n";
    }
    MessageTimePlus(10, seconds);
}

void SystemManager::MessageClose() {
    MessageTimer = 0;
    show(m_Message, false);
}

void SystemManager::MessageTimePlus(float limit, float seconds) {
    if (MessageTimer < limit) MessageTimePlus(seconds);
}

void SystemManager::MessageTimePlus(float seconds) { MessageTimer += seconds; }

// ---- Other short words of the system ----

void SystemManager::ShowNowLoading(bool on) {
    if (on && CanvasInfoManager::Instance) CanvasInfoManager::Instance->MessageProcessingShow(true);
    ProcessingTimer = 0.1f;
}

void SystemManager::MessageProcessTimePlus() { ProcessingTimer = 3; }

void SystemManager::AItime_UpdateFlagON() {
    if (auto info = CanvasInfoManager::Instance) info->MessageProcessingShow(true);
    MessageProcessTimePlus();
    AItimeUpdate.fill(true);
}

void SystemManager::AddSystemMessage(const std::string& text, float seconds) {
    if (SystemMessageTxt) SystemMessageTxt->text = text;
    if (auto timer = m_CanvasSystemMessage ? m_CanvasSystemMessage->get<UnActive>() : Ref<UnActive>()) timer->SetTime(seconds);
}

void SystemManager::ItemGetMessageShow(const std::string& text) {
    if (GetMessageTxt) GetMessageTxt->text = text;
    show(m_CanvasGetMessage, true);
}

// ---- Events are told one after another ----

void SystemManager::ShowEventNotice(const std::string& text) {
    if (!SaveGameManager::EventNotice) return;
    EventNoticeTxt.push_back(text);
    if (m_CanvasEventNotice && m_CanvasEventNotice->activeSelf()) return;
    if (Time::scale() >= 1) ShowNextEventNotice();
    else if (!waitsFor("ShowNextEventNotice")) later("ShowNextEventNotice", 0.01f);   // comes once time runs again
}

void SystemManager::ShowNextEventNotice() {
    if (EventNoticeTxt.empty()) return;
    cancel("ShowNextEventNotice");
    cancel("HideEventNoticeInvoke");
    auto text = EventNoticeTxt.front();
    EventNoticeTxt.erase(EventNoticeTxt.begin());
    if (m_EventNoticeText) m_EventNoticeText->text = text;
    show(m_CanvasEventNotice, true);
    later("HideEventNoticeInvoke", static_cast<float>(letters::count(text) / 5 + 2));
}

void SystemManager::HideEventNoticeInvoke() {
    if (EventNoticeTxt.empty()) show(m_CanvasEventNotice, false);
    else ShowNextEventNotice();
}

// ---- Subtitles ----

static void putSubtitle(Vec2 at) {
    auto line = ChatManager::Instance ? ChatManager::Instance->Jimaku : Ref<Object>();
    if (auto place = line ? line->get<Place>() : Ref<Place>()) place->at = at;
}

void SystemManager::JimakuNewText(const std::string& text, float seconds) {
    ChatHP_UI::JimakuEventON = true;
    if (auto line = ChatManager::Instance ? ChatManager::Instance->Jimaku : Ref<Object>())
        if (auto words = line->inChildren<Text>(true)) words->text = text;
    putSubtitle(ChatHP_UI::JimakuPosition);
    ChatManager::JimakuCnt = static_cast<float>(Time::now());
    ChatManager::JimakuTime = seconds;
    cancel("JimakuExpireCheck");
    later("JimakuExpireCheck", seconds);
}

void SystemManager::JimakuExpireCheck() {
    if (!ChatHP_UI::JimakuEventON) return;
    constexpr double Blink = 0.05;                     // a call may come that much early for the clock's rounding
    if (Time::now() + Blink < ChatManager::JimakuCnt + ChatManager::JimakuTime) {
        later("JimakuExpireCheck", ChatManager::JimakuTime);
        return;
    }
    ChatHP_UI::JimakuEventON = false;
    putSubtitle({0, -500});
}

// ---- Speech bubbles ----

static std::string speakerName(const CharacterStatus& who) {
    bool inRoster = who.ID >= 1 && who.ID <= static_cast<int>(TableTextLoader::SharedRows.size());
    if (who.NameChange && !who.Name.empty()) return who.Name;
    if (!inRoster || who.ID > SystemManager::MaxCharacter) return Localize::FindName(who.Name);
    auto&  names = TableTextLoader::SharedRows[who.ID - 1];
    size_t column = static_cast<size_t>(Localize::CurrentLanguageKey);
    return column < names.size() ? names[column] : Localize::FindName(who.Name);
}

void SystemManager::ChatNewText(Ref<Object> character, const std::string& text, float height, float distance, float seconds,
                                Ref<Object> anchor) {
    auto status = character ? character->get<CharacterStatus>() : Ref<CharacterStatus>();
    if (!status || !status->FukidashiON) return;

    Ref<ChatHP_UI> bubble, free;
    for (auto& one : ChatBubbles) {
        if (!one) continue;
        if (one->m_Character == character) bubble = one;
        else if (!one->m_Character) free = one;
    }
    if (!bubble) bubble = free ? free : ChatBubbles[0];
    if (!bubble) return;

    bubble->m_Character = character;
    if (!bubble->NameText)
        if (auto name = bubble->object()->findBelow("Name")) bubble->NameText = name->get<Text>();
    if (bubble->NameText) bubble->NameText->text = speakerName(*status);
    if (bubble->ChatText) bubble->ChatText->text = text;
    bubble->ChatVisibleTime = seconds;
    bubble->object()->setLocalScale({1, 1, 1});
    bubble->ShowUI(true, height, distance, anchor);
}

void SystemManager::HideChatFromCharacter(Ref<Object> character) {
    for (auto& bubble : ChatBubbles)
        if (character && bubble && bubble->m_Character == character) bubble->DestroyUI();
}

void SystemManager::SetChatSize(int fontSize) {
    for (auto& bubble : ChatBubbles)
        if (bubble && bubble->ChatText) bubble->ChatText->size = static_cast<float>(fontSize);
}

void SystemManager::ShowChatLifeBar(bool on) {
    for (auto& bubble : ChatBubbles)
        if (bubble)
            for (auto& bar : bubble->object()->allInChildren<LifeBarFindScript>(true)) bar->object()->setActive(on);
}

// ---- Money ----

void SystemManager::MoneyAddPay(int amount, bool sound, Ref<Object> character) {
    FrameCnt = 0;                                      // the clock's line, which tells the money, is written on slot 0
    auto purse = character ? character->get<CharacterStatus>() : m_CharacterStatus;
    if (purse) purse->Money = static_cast<int>(std::min(int64_t{purse->Money} + amount, int64_t{999'999'999}));
    if (!sound) return;
    if (auto player = SoundManager::Instance()) player->PlaySe("rejiopnm");
    if (!character || !m_Character || character->name() != m_Character->name()) return;
    if (amount > 0) MessageAdd(Localize::FindKey("Got Yen1") + std::to_string(amount) + Localize::FindKey("Got Yen2"), 3);
    else MessageAdd(" - ￥" + std::to_string(-int64_t{amount}), 3);
}

// ---- Who lies knocked out near somebody ----

static void helpUp(Object& body) {
    if (auto respawner = body.get<CharacterRespawner>()) respawner->SpawnThere();
    if (auto ai = body.get<CharacterAI>(); ai && StudentManager::Instance) StudentManager::Instance->RemoveWakeUpObj(ai);
}

int SystemManager::SearchRagdoll(Ref<Object> centre, bool revive, bool includeCarried, float radius) {
    if (!centre) return 0;
    std::array<Ref<Collider>, 100> near;
    int found = Physics::overlap(centre->position() + Vec3{0, 1, 0}, radius, near, layerMask({"Ragdoll"}));
    int count = 0;
    for (int i = 0; i < found; i++) {
        if (near[i]->object() == centre.get()) continue;
        auto motor = near[i]->object()->inParents<RigidbodyCharacterController>(true);
        if (!motor || !motor->object()->get<CharacterRespawner>()) continue;
        if (revive) helpUp(*motor->object());
        count++;
    }
    auto carry = includeCarried && m_Character ? m_Character->get<Carry>() : Ref<Carry>();
    if (carry && carry->IsActive() && carry->m_CarryObject && length(cPos - centre->position()) < radius) {
        if (revive) helpUp(*carry->m_CarryObject);
        count++;
    }
    return count;
}
