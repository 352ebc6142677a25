#include "core/localize.hpp"
#include "npc/action_side.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/sayings.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

// Actions that take several steps: saying the timetable's lines one by one, and turning round.

// ---- Talking ----

void ActionSide::talk(const char* base, const char* upper) {
    who.StopMove(false);
    if (who.ChatCnt == 0) play(base, upper);
    sayNextLine();
}

/// Somebody who steps rarely says one line and is done.
void ActionSide::sayNextLine() {
    constexpr float pause = 4;                         // seconds between two lines
    if (who.ActionWaitTime > 0) {
        who.ActionWaitTime -= Time::step() * static_cast<float>(who.LoopControlBai);
        return;
    }
    if (who.ChatCnt >= who.chatstr.size()) return (void)who.CheckComplite();
    std::string line = who.chatstr[who.ChatCnt];
    who.ChatCnt += who.LoopControl ? 1 + who.LoopControlBai : 1;
    who.ActionWaitTime = pause;
    if (!who.m_chatEvent) return;
    if (who.ComeNearTalkBackup < 0) who.ComeNearTalkBackup = who.m_chatEvent->ComeNearTalk;
    who.m_chatEvent->ComeNearTalk = false;             // it does not greet whoever comes near meanwhile
    auto words = Localize::FindChat(Sayings::byHour(line));
    bool again = TownTalk::here() && TownTalk::now().WasSaid(words, who.object()->position(), who.object());
    if (again) words = Sayings::next(*who.m_chatEvent);
    if (!words.empty()) who.m_chatEvent->Chat(words, who.chatDistance, -1, 0, true);
}

void CharacterAI::ComeNearTalkRestore() {
    if (ComeNearTalkBackup >= 0 && m_chatEvent) m_chatEvent->ComeNearTalk = ComeNearTalkBackup == 1;
    ComeNearTalkBackup = -1;
}

void ActionSide::greetWith(const std::string& line) {
    if (who.m_chatEvent) who.m_chatEvent->str_Aisatu = line;
}

// ---- Turning ----

void ActionSide::face(float heading) {
    Quat turn = Quat::angles(0, heading, 0);
    who.object()->setRotation(turn);
    if (who.m_RigidbodyCC) who.m_RigidbodyCC->Move(0, 0, turn);
}

static void lookAt(CharacterAI& who, Object& target) {
    Vec3 way = flat(target.position() - who.object()->position());
    if (way != Vec3{}) who.object()->setRotation(Quat::looking(way));
}

void ActionSide::faceTarget() {
    if (who.Agent_Target) lookAt(who, *who.Agent_Target);
    who.StopMove(false);
    reset();
    who.CompleteAfter(0.1f);
}

void ActionSide::lookAtPlayer() {
    reset();
    if (auto town = TownPlayer::here(); town && town->m_Charactertransform) lookAt(who, *town->m_Charactertransform);
    who.CheckComplite();
}

/// To the left, and with the last step exactly there.
void ActionSide::turnAsTarget() {
    constexpr float stride = 5;                        // degrees a step
    float own = who.object()->angles().y, wanted = who.Agent_Target ? who.Agent_Target->angles().y : own;
    float left = std::fmod(own - wanted + 360, 360.f);
    bool  there = left <= stride || left > 359.4f;
    face(there ? wanted : own - stride);
    if (!there) return;
    who.StopMove(false);
    reset();
    who.CompleteAfter(0);
}

void ActionSide::turnTo(float heading, bool atOnce) {
    constexpr float stride = 4, near = 5;
    who.NavMeshOFF();
    face(atOnce || who.LoopControl ? heading : who.object()->angles().y - stride);
    if (std::abs(turnBetween(who.object()->angles().y, heading)) >= near) return;
    who.StopMove(false);
    reset();
    who.CompleteAfter(0);
}
