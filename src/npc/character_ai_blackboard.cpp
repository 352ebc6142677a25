#include "combat/condition.hpp"
#include "core/curve.hpp"
#include "events/school_events.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/ik.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

// A teacher walks along the blackboard. The patrol points are the spots to write at, the entry's objects the writings.

constexpr float Reached = 0.5f;                // squared

/// Two columns and three rows, told by where the spot lies on the plan of the board; -1 between them.
static int placeOnBoard(Vec3 spot) {
    int column = spot.x < -10 ? 0 : spot.x > -5 ? 1 : -1;
    int row = spot.y < 2 ? 0 : spot.y > 7 ? 2 : spot.y > 3 && spot.y < 6 ? 1 : -1;
    return column < 0 || row < 0 ? -1 : row * 2 + column;
}

static void moveWriting(CharacterAI& who, const Object& spot) {
    auto number = static_cast<size_t>(who.isPatroled);
    auto writing = number < who.EntryObjects.size() ? who.EntryObjects[number] : nullptr;
    if (!writing) return;
    auto board = SchoolItagakiManager::Instance;
    auto holder = writing->parent() ? writing->parent()->parent() : nullptr;
    auto place = static_cast<size_t>(placeOnBoard(spot.localPosition()));
    if (board && holder && place < board->ItagakiPos.size() && board->ItagakiPos[place]) holder->setPosition(board->ItagakiPos[place]->position());
    who.ItagakiIndex = who.isPatroled;
    who.later("ItagakiInvoke", 1);
}

static void walkToSpot(CharacterAI& who, float away) {
    constexpr float pace = 4;                  // times its speed
    bool walks = motorWalks(who);
    who.Speed = std::min(who.Speed + 0.1f, who.SpeedBackup);
    if (walks) stepToTarget(who, away < 1 ? along(who.m_ArriveRampDownCurve, 1 - away) : 1);
    else glide(who, who.Agent_Target->position(), Time::physicsStep() * who.Speed * pace * static_cast<float>(who.LoopControlBai));
}

static void write(CharacterAI& who) {
    if (who.Speed > 0) who.SpeedBackup = std::exchange(who.Speed, 0.f);
    Object& spot = *who.Agent_Target;
    moveWriting(who, spot);
    who.object()->setAngles({0, spot.localAngles().y, 0});
    who.isPatroled++;
    if (who.isPatroled >= who.PatrolPoint.size() || !who.PatrolPoint[who.isPatroled]) {
        who.isPatroled = 0;
        who.PatrolEnd = !who.PatrolLoop;
    }
    if (!who.PatrolEnd) who.Agent_Target = who.PatrolPoint[who.isPatroled];
    if (!who.PatrolEnd && who.m_RigidbodyCC) {
        who.m_RigidbodyCC->TryStopAllAbilities();
        who.Plays = who.m_RigidbodyCC->play(Motion::whole("Itagaki"));
    }
    enable(who.m_LookAtIK, false);
}

void CharacterAI::UpdateItagaki() {
    if (!Patrol) return;
    if (PatrolEnd) {
        if (motorWalks(*this)) StopMove(false);
        MoveComplite = true;
        Patrol = false;
        CheckComplite();
        return;
    }
    if (PatrolPoint.empty() || knockedOut(*this)) return;
    if (isPatroled == -1) {
        if (m_Sit && m_Sit->IsActive()) m_Sit->StopAbility();
        isPatroled = 0;
        Agent_Target = PatrolPoint[0];
        if (m_IsRendered) m_IsRendered->isNavMesh = false;
        SpeedBackup = Speed;
        enable(m_LookAtIK, false);
    }
    if (isPatrolMode != PatrolMode::Point || !Agent_Target) return;
    enable(m_Agent, false);
    enable(m_Animator, motorWalks(*this));
    float away = sqrDistance(Agent_Target->position(), object()->position());
    away > Reached ? walkToSpot(*this, away) : write(*this);
}
