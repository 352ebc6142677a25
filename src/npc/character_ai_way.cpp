#include "combat/condition.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"

// Ways to a target: over the navigation mesh, or straight at it while nothing stands between.
// In view the agent only tells the way and the motor walks it; out of view the agent carries the body itself.

bool motorWalks(const Conduct& who) { return who.m_RigidbodyCC && who.m_RigidbodyCC->enabled(); }

bool hardlyMoved(Wayfarer& who, float seconds) {
    who.StuckCheckTimer += Time::step() * static_cast<float>(who.LoopControlBai);
    if (who.StuckCheckTimer < seconds) return false;
    who.StuckCheckTimer = 0;
    Vec3 at = who.object()->position(), way = at - who.StuckCheckPos;
    if (std::abs(way.x) + std::abs(way.z) <= 1) return true;
    who.StuckCheckPos = at;
    return false;
}

void stepToTarget(Wayfarer& who, float share) {
    Object& body = *who.object();
    Vec3    way = flat(body.rotation().inverse() * (who.Agent_Target->position() - body.position()));
    if (length(way) > 1) way = normalised(way);
    way *= who.Speed * share;
    who.m_RigidbodyCC->Move(way.x, way.z, Quat::looking(body.forward()));
}

void glide(Wayfarer& who, Vec3 to, float metres) {
    settleCarrier(who);
    if (who.carriedBy != CarriedBy::Agent) return;
    Vec3 from = who.object()->position(), way = to - from;
    put(who, from + normalised(way) * std::min(metres, length(way)), flat(way) == Vec3{} ? who.object()->rotation() : Quat::looking(flat(way)));
    who.NowPos = who.object()->position();
}

void animate(Animator& animator) {
    animator.setEnabled(true);
    auto monitor = animator.object()->get<AnimatorMonitor>();
    if (monitor && animator.current().name.empty()) monitor->PlayDefaultStates();
}

void walkTo(Wayfarer& who, Vec3 goal) {
    NavAgent& agent = *who.m_Agent;
    enable(who.m_Agent, true);
    agent.setStopped(false);
    agent.setDestination(goal);
}

void haltOnPath(Wayfarer& who) {
    if (who.m_Agent && who.m_Agent->enabled() && who.m_Agent->hasPath()) who.m_Agent->setStopped(true);
}

void stepOntoMesh(Wayfarer& who, float within) {
    Vec3 near;
    if (who.m_Agent->pathState() == PathState::Invalid && Navigation::nearest(who.object()->position(), within, &near)) who.m_Agent->warp(near);
}

// ---- Who moves the body ----

/// On a straight way also those glide whose feet cannot take them there: dancers who turn, and bodies that no push moves.
static bool feetRest(const Conduct& who) {
    if (!motorWalks(who)) return true;
    bool straight = static_cast<const Wayfarer&>(who).isPatrolMode == PatrolMode::Point;
    bool pinned = who.m_Rigidbody && who.m_Rigidbody->isKinematic() && !who.isRiding;
    return straight && (pinned || who.isActionMode == ActionMode::DanceRotate);
}

static CarriedBy carrierOf(const Conduct& who) {
    if ((who.m_Sit && who.m_Sit->IsActive()) || (who.m_Sleep && who.m_Sleep->IsActive())) return CarriedBy::Seat;
    if (isFallen(who)) return CarriedBy::Nobody;
    if (drives(*who.object())) return CarriedBy::Vehicle;
    return feetRest(who) ? CarriedBy::Agent : CarriedBy::Motor;
}

/// An agent that carries a body goes through whoever is in the way; one that only tells the way leads around everybody.
void settleCarrier(Conduct& who) {
    who.carriedBy = carrierOf(who);
    if (!who.m_Agent) return;
    bool alone = who.carriedBy == CarriedBy::Agent;
    who.m_Agent->UpdatesPosition = who.m_Agent->UpdatesRotation = alone;
    who.m_Agent->AvoidsOthers = !alone;
}

void put(Conduct& who, Vec3 at, Quat turned) {
    who.object()->setPose(at, turned);
    if (who.m_Agent) who.m_Agent->setNextPosition(at);
}

void put(Conduct& who, Vec3 at) { put(who, at, who.object()->rotation()); }

void put(Object& body, Vec3 at, Quat turned) {
    if (auto mind = body.get<CharacterAI>()) put(*mind, at, turned);
    else body.setPose(at, turned);
}

void put(Object& body, Vec3 at) {
    if (auto mind = body.get<CharacterAI>()) put(*mind, at);
    else body.setPosition(at);
}

void place(Conduct& who, Vec3 at, Quat turned) {
    put(who, at, turned);
    if (who.m_RigidbodyCC) who.m_RigidbodyCC->StopMovement();
    if (!who.m_Agent) return;
    who.m_Agent->resetPath();
    who.m_Agent->setVelocity({});
}

void Wayfarer::NavMeshStart(Ref<Object> target) {
    constexpr float near = 2;
    Agent_Target = target;
    if (!m_Agent) return;
    m_Agent->setNextPosition(object()->position());
    settleCarrier(*this);
    bool asleep = !m_Agent->enabled() || !motorWalks(*this);
    if (asleep && isPatrolMode == PatrolMode::NavMesh) NavMeshSwitch();
    m_Agent->setStopped(false);
    if (isPatrolMode != PatrolMode::NavMesh || !target) return;
    enable(m_Agent, true);
    stepOntoMesh(*this, near);
    if (m_Agent->pathState() != PathState::Invalid) walkTo(*this, target->position());
    if (m_IsRendered) m_IsRendered->isNavMesh = true;
}

/// Puts the body under its agent: the motor walks it where somebody can see it.
void Wayfarer::NavMeshSwitch() {
    if (!m_Agent || knockedOut(*this)) return;
    enable(m_Agent, true);
    m_Agent->setStopped(false);
    if (m_SplineMove) m_SplineMove->Playing = false;

    bool hidden = Mesh && !Mesh->activeSelf(), limp = isFallen(*this);
    if (hidden && motorWalks(*this)) mind().CharaView(false);          // it has got up from its seat meanwhile
    if (m_IsRendered && m_IsRendered->isRendered && !limp) enable(m_RigidbodyCC, true);
    if (!limp) enable(m_Animator, motorWalks(*this));
    if (motorWalks(*this)) m_Agent->setNextPosition(object()->position());
    settleCarrier(*this);
}

// ---- Walking after a target ----

static bool sees(const Conduct& who, const Object& target) {
    static const uint32_t walls = QueryLayers & ~layerMask({"Player", "Enemy"});
    Vec3  from = who.object()->position() + Up * 0.5f, way = target.position() + Up - from;
    return !Physics::ray(from, way, nullptr, length(way), walls, Triggers::Ignore, who.object());
}

/// Looks anew only in every tenth step.
static bool mayWalkStraight(Wayfarer& who) {
    constexpr int   steps = 10;
    constexpr float near = 144;                // squared: farther off, whatever stands between is only seen from close by
    bool onWay = who.m_Agent->hasPath();
    if (onWay && who.m_Agent->pathState() != PathState::Complete) return false;
    if (who.DirectMoveCnt < 0) return who.DirectMoveCnt++, false;
    if (who.DirectMoveCnt <= 0) {
        if (onWay && who.LoopCnt % steps) return false;
        Vec3 here = who.object()->position(), there = who.Agent_Target->position();
        if (sqrDistance(here, there) > near) return false;
        bool otherFloor = !motorWalks(who) && std::abs(there.y - here.y) > 1;      // it glides on a level
        if (otherFloor || !sees(who, *who.Agent_Target)) return false;
        who.DirectMoveCnt = steps;
    }
    who.DirectMoveCnt--;
    return true;
}

static void planWay(CharacterAI& who) {
    constexpr float near = 2;
    Vec3 goal = who.Agent_Target->position();
    if (who.LastDestination == goal && !who.m_Agent->corners().empty()) return;
    enable(who.m_Agent, true);
    stepOntoMesh(who, near);
    if (who.m_Agent->pathState() == PathState::Invalid) return;
    settleCarrier(who);
    if (motorWalks(who)) {
        who.m_Agent->setNextPosition(who.object()->position());
        who.m_Agent->setVelocity({});
    }
    walkTo(who, goal + Up * 0.1f);
    who.LastDestination = goal;
    if (who.DebugTalk && who.m_chatEvent) who.m_chatEvent->Chat("NavMeshで移動してるよ！" + who.Agent_Target->name(), 20);
}

void Wayfarer::UpdateNavMove() {
    if (!m_Agent || !Agent_Target || m_Agent->pathPending()) return;
    if (mayWalkStraight(*this)) UpdateGoto();
    else planWay(mind());
}
