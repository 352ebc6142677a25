#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/generic.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/contains.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"

// The dance floor takes people out of their day and gives them back; and what else clips and scenes ask of a body.

// ---- On the floor and off again ----

void CharacterAI::BackUpAI() {
    SitFlagBackup = SitFlag;
    ActionModeBackup = isActionMode;
}

void CharacterAI::RestoreAI() {
    SitFlag = SitFlagBackup;
    isActionMode = ActionModeBackup;
}

void CharacterAI::SetDanceTriggerID(int id) { DanceTriggerID = id; }

void CharacterAI::DanceEnd_AIActive() {
    if (enabled()) return;
    Disabled = true;
    RestoreAI();
    setEnabled(object()->tag() != "Player");           // the player may have taken the dancer over
}

constexpr float PauseForMeal = 3.1f;                   // seconds

void CharacterAI::DanceRotateRestartInvoke() {
    if (isActionMode == ActionMode::DanceRotate) later("DanceRotateRestart", PauseForMeal);
}

void CharacterAI::DanceRotateRestart() {
    if (isActionMode == ActionMode::DanceRotate) Plays = m_RigidbodyCC->play(Motion::whole("DanceRotate"));
}

// ---- Stopping and starting afresh ----

void CharacterAI::StopAllAnime(bool sitAndSleepToo) {
    if (!m_RigidbodyCC) return;
    bool rested = m_Animator && !m_Animator->enabled();
    if (rested) m_Animator->setEnabled(true);
    if (!m_CharacterStatus || !m_CharacterStatus->PoseMode) m_RigidbodyCC->endMotion();
    m_RigidbodyCC->TryStopAllGeneric();
    m_RigidbodyCC->TryStopAbility(m_Fall);
    if (sitAndSleepToo) {
        m_RigidbodyCC->TryStopAbility(m_Sleep);
        m_RigidbodyCC->TryStopAbility(m_Sit);
    }
    if (rested) m_Animator->setEnabled(false);
}

void CharacterAI::AnimeReset() {
    m_Animator->setEnabled(false);
    later("AnimatorRestart", 0.1f);
}

void CharacterAI::AnimatorRestart() { m_Animator->setEnabled(true); }

void Sitter::SitRestoreInvoke() { later("SitRestore", 0.2f); }

// ---- The timetable's words and places ----

void Sitter::SetRoomFromName(const std::string& text) {
    static constexpr std::pair<const char*, RoomType> words[]{
        {"Kateika", RoomType::Kateika}, {"Rika", RoomType::Rika}, {"Bijut", RoomType::Bijutsu}, {"PC", RoomType::PC}, {"Ongaku", RoomType::Ongaku},
        {"Tosyo", RoomType::Tosyo}, {"Seitokai", RoomType::Tosyo}, {"Classroom", RoomType::Classroom}, {"Kyoshitsu", RoomType::Classroom}};
    for (auto [word, room] : words)
        if (contains(text, word)) isRoom = room;
}

void Wayfarer::MoveWithNavMesh(Vec3 position) {
    place(*this, position, object()->rotation());
}

/// What the teacher has just written appears.
void CharacterAI::ItagakiInvoke() {
    bool known = ItagakiIndex >= 0 && ItagakiIndex < static_cast<int>(EntryObjects.size());
    if (known && EntryObjects[static_cast<size_t>(ItagakiIndex)]) EntryObjects[static_cast<size_t>(ItagakiIndex)]->setActive(true);
}
