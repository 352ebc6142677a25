#include "talk/chat_event.hpp"

#include "characters/character_status.hpp"
#include "core/localize.hpp"
#include "core/system_manager.hpp"
#include "npc/character_ai.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "talk/chat_change.hpp"

#include <algorithm>

void ChatEvent::onWake() {
    m_CharacterStatus = object()->get<CharacterStatus>();
    m_LookAtIK = object()->get<LookAtIK>();
    m_CharacterAI = object()->get<CharacterAI>();
    m_ChatChange = object()->get<ChatChange>();
    DefaultAisatu = str_Aisatu;
    if (Localize::CurrentLanguageKey == LanguageKey::Japanese) CharsPerMouthUnit = 5;
    if (!ChatTrm && m_CharacterStatus) ChatTrm = m_CharacterStatus->Headtrm;
}

static float letters(const std::string& text) {
    return static_cast<float>(std::count_if(text.begin(), text.end(), [](char byte) { return (byte & 0xC0) != 0x80; }));
}

void ChatEvent::Chat(const std::string& text, float far, float seconds, float offsetY, bool moveMouth) {
    auto game = SystemManager::Instance;
    if (!game) return;
    if (text.empty()) return game->HideChatFromCharacter(object());
    game->ChatNewText(object(), text, ChatOffsetY + offsetY, far < 0 ? distance : far, seconds < 0 ? 5 : seconds, ChatTrm);
    if (moveMouth) MouthTalkPlay(letters(text) / CharsPerMouthUnit);
}

void ChatEvent::MouthTalkPlay(float seconds) {
    if (m_CharacterStatus) m_CharacterStatus->MouthTalk(seconds);
}

void ChatEvent::LookAtCharacter(bool on, Ref<CharacterStatus> who) {
    if (!m_LookAtIK) return;
    if (on && who) m_LookAtIK->target = who->Headtrm;
    m_LookAtIK->setEnabled(on);
}

void ChatEvent::LookAtPlayer(bool on) {
    if (auto game = SystemManager::Instance) LookAtCharacter(on, game->m_CharacterStatus);
}

void ChatEvent::ResetAisatu() { str_Aisatu = DefaultAisatu; }

void ChatEvent::Reset() {
    ResetAisatu();
    isSaw = isOrdered = isCharacterSitSaw = isWaitSentaku = isDamaged = isDied = false;
}
