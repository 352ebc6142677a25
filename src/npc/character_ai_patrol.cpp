#include "combat/condition.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/step_side.hpp"
#include "npc/ways.hpp"
#include "people/abilities/room_beside.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "platform/content/records.hpp"
#include "platform/physics.hpp"
#include "platform/ui/rows.hpp"
#include "platform/world.hpp"
#include "town/town_player.hpp"

// Patrols: from point to point, straight on or over the navigation mesh, once or for ever. Whoever is hidden takes long strides.

constexpr float Reached = 1.5f;                // squared

void Wayfarer::ResetPatrol() {
    PatrolEnd = MoveComplite = false;
    isPatroled = -1;
}

/// Any of them, but none that somebody else has chosen, as long as there are others: a class dances in rows.
static Ref<Object> freePlace(const Wayfarer& who, const List<Ref<Object>>& points) {
    List<Ref<Object>> free = points.copy();
    for (auto& other : World::all<CharacterAI>())
        if (other->object() != who.object() && other->Agent_Target) std::erase(free.items(), other->Agent_Target);
    auto& choice = free.empty() ? points : free;
    return choice[Chance::range(0, choice.size())];
}

void Wayfarer::PatrolStart() {
    constexpr float near = 4;
    if (PatrolPoint.empty()) return;
    if (std::exchange(NavMeshFlag, false)) isPatrolMode = PatrolMode::NavMesh;
    if (m_Sit && m_Sit->IsActive()) {
        m_Sit->StopAbility();
        if (m_RigidbodyCC) m_RigidbodyCC->TryStopAllGeneric();
    }
    if (isPatrolMode == PatrolMode::NavMeshRandom) {
        PatrolPoint = {freePlace(*this, PatrolPoint)};
        isPatrolMode = PatrolMode::NavMesh;
    }
    isPatroled = std::min(isPatroled + 1, PatrolPoint.size() - 1);
    Agent_Target = PatrolPoint[isPatroled];

    bool overMesh = isPatrolMode == PatrolMode::NavMesh && m_Agent;
    if (m_IsRendered) m_IsRendered->isNavMesh = overMesh;
    if (overMesh) {
        if (!m_Agent->enabled()) NavMeshSwitch();
        enable(m_Agent, true);
        if (m_Agent->pathState() == PathState::Invalid) {
            stepOntoMesh(*this, near);
            object()->setActive(true);
        }
        if (Agent_Target) walkTo(*this, Agent_Target->position());
    }
    const char* dance = isActionMode == ActionMode::DanceRotate ? "DanceRotate" : isActionMode == ActionMode::Dancing ? "Dancing" : nullptr;
    if (dance && m_RigidbodyCC) Plays = m_RigidbodyCC->play({.base = dance, .upper = dance, .walks = true});
}

void PatrolSide::step() {
    if (who.PatrolPoint.empty() || who.PatrolEnd || knockedOut(who)) return;
    if (who.isPatroled == -1) {
        who.ActionWaitTime = 0;
        who.PatrolStart();
    }
    if (!who.Agent_Target || lingers()) return;
    bool straight = who.isPatrolMode == PatrolMode::Point, overMesh = who.isPatrolMode == PatrolMode::NavMesh;
    who.TargetSqrDistance = sqrDistance(who.Agent_Target->position(), who.object()->position());
    if (straight) walkStraight();
    if (overMesh && who.m_Agent) followPath();
    if ((straight || overMesh) && isThere()) arrive();
}

/// Seats and counters stand beside the mesh: there the end of the way is near enough.
bool PatrolSide::isThere() const {
    constexpr float beside = 9, storey = 2;    // squared; metres
    if (who.TargetSqrDistance <= Reached) return true;
    if (who.isPatrolMode != PatrolMode::NavMesh || !who.m_Agent || !who.m_Agent->enabled() || who.m_Agent->pathPending()) return false;
    float rise = std::abs(who.Agent_Target->position().y - who.object()->position().y);
    return who.TargetSqrDistance < beside && rise < storey && who.m_Agent->remainingDistance() <= who.m_Agent->StoppingDistance + 0.1f;
}

// ---- On the way ----

void PatrolSide::walkStraight() {
    enable(who.m_Agent, false);
    enable(who.m_Animator, motorWalks(who));
    if (who.TargetSqrDistance > Reached) {
        settleCarrier(who);
        if (who.carriedBy == CarriedBy::Agent) strideOn();
        else if (who.carriedBy == CarriedBy::Motor) stepToTarget(who);
    }
    who.StuckCheck();
}

void PatrolSide::strideOn() {
    constexpr float pace = 4;                  // times its speed
    glide(who, who.Agent_Target->position(), Time::physicsStep() * who.Speed * pace * static_cast<float>(who.LoopControlBai));
    if (who.LoopControl) who.SlowLoopNearCheck(viewBox);
}

/// In a narrow place two may stand in each other's way for ever, and who rises between chair and desk is caught there: they slip
/// past each other, and past such things.
static void slipPastAll(CharacterAI& who) {
    constexpr float reach = 0.5f, furniture = 2.5f;    // metres; houses are larger
    std::array<Ref<Collider>, 20> near;
    int count = Physics::overlap(who.object()->position() + Up * 0.8f, reach, near, QueryLayers, Triggers::Ignore, who.object());
    for (int i = 0; i < count; i++) {
        Vec3 size = near[i]->bounds().size();
        bool small = std::max(size.x, size.z) < furniture;
        if (small && near[i]->object()->tag() != "Player") slipPast(*who.object(), near[i]);
    }
}

/// Whoever went out of view in the middle of a fall or a jump still has its motor, whose feet nobody moves there.
static bool letAgentCarry(CharacterAI& who) {
    auto view = who.m_IsRendered;
    if (!view || view->isRendered || !view->AnimatorStop || who.object()->tag() == "Player") return false;
    who.StopMove(false);
    view->onUnseen();
    return !motorWalks(who);
}

/// Without a way, or at the end of one that leads only halfway, it asks again, and then goes on to the next point: nobody
/// stands lost. Where nobody sees it, it gets there in any case.
void PatrolSide::followPath() {
    constexpr float patience = 2, near = 4;
    settleCarrier(who);
    if (who.m_Agent->pathPending() || isThere() || !hardlyMoved(who, patience)) return;
    bool ended = who.m_Agent->pathState() == PathState::Partial && who.m_Agent->remainingDistance() <= who.m_Agent->StoppingDistance + 0.1f;
    if (who.m_Agent->hasPath() && !ended) {
        if (motorWalks(who) && !letAgentCarry(who)) slipPastAll(who);
        return;
    }
    bool asked = who.LastDestination == who.Agent_Target->position(), unseen = who.Mesh && !who.Mesh->activeSelf();
    if (ended && asked && unseen) return place(who, who.Agent_Target->position(), who.object()->rotation());
    if (asked && who.isPatroled + 1 < who.PatrolPoint.size() && who.PatrolPoint[who.isPatroled + 1])
        who.Agent_Target = who.PatrolPoint[++who.isPatroled];
    who.LastDestination = who.Agent_Target->position();
    if (!who.m_Agent->enabled()) who.NavMeshSwitch();
    stepOntoMesh(who, near);
    walkTo(who, who.LastDestination);
}

// ---- At a point ----

void PatrolSide::arrive() {
    who.isPatroled++;
    if (who.isPatroled >= who.PatrolPoint.size() || !who.PatrolPoint[who.isPatroled]) {
        if (!who.PatrolLoop || !who.PatrolPoint[0]) return finish();
        who.isPatroled = 0;
    }
    who.Agent_Target = who.PatrolPoint[who.isPatroled];
    who.ActionWaitTime = who.PatrolWait;
    if (who.PatrolWait <= 0) goOn();
    else if (who.isPatrolMode == PatrolMode::Point && motorWalks(who)) who.StopMove(false);
}

/// It has something to do at each point: a waiter at the tables, a nurse at the beds.
bool PatrolSide::lingers() {
    if (who.ActionWaitTime <= 0) return false;
    who.ActionWaitTime -= Time::physicsStep() * static_cast<float>(who.LoopControlBai);
    if (who.ActionWaitTime <= 0) goOn();
    return true;
}

void PatrolSide::goOn() {
    if (who.isPatrolMode == PatrolMode::NavMesh) {
        if (!who.m_Agent) return;
        if (!who.m_Agent->enabled()) who.NavMeshSwitch();
        walkTo(who, who.Agent_Target->position());
    } else if (who.LoopControl) jumpAhead();
    else if (!motorWalks(who)) who.TrmHosei();
}

/// No two of a class stride alike, so that they spread on their way.
void PatrolSide::jumpAhead() {
    glide(who, who.Agent_Target->position(), who.Speed + 4 * static_cast<float>(who.idSpeed));
    who.SlowLoopNearCheck(viewBox);
}

/// It is there a little before its agent has stopped.
static Vec3 endOfWay(const CharacterAI& who) {
    auto& agent = who.m_Agent;
    return agent && agent->enabled() && agent->hasPath() ? agent->destination() : who.object()->position();
}

/// More may come than there are places, and unseen they walk through each other: whoever finds somebody there stands a step beside.
static void makeRoom(CharacterAI& who) {
    constexpr float inside = .3f, apart = .6f, step = .4f;
    if (motorWalks(who)) return;               // in view they meet
    auto people = World::all<CharacterAI>();
    auto isTaken = [&](Vec3 place, float near) {
        return std::ranges::any_of(people, [&](auto& other) {
            return other.get() != &who && !other->Patrol && sqrDistance(endOfWay(*other), place) < near * near;
        });
    };
    Vec3 at = endOfWay(who);
    if (!isTaken(at, inside)) return;
    for (float away : {apart, 2 * apart})
        for (float turn = 0; turn < 360; turn += 45) {
            Vec3 beside = at + Quat::angles(0, turn, 0) * Forward * away;
            auto floor = isTaken(beside, apart * .9f) ? std::nullopt : roomAt(*who.object(), at, beside, step, *who.object());
            if (floor) return place(who, *floor, who.object()->rotation());
        }
}

void PatrolSide::finish() {
    makeRoom(who);
    who.PatrolEnd = who.MoveComplite = true;
    who.isMoveMode = MoveMode::None;
    who.Patrol = false;
    if (motorWalks(who)) who.StopMove(false);
    if (who.SitDisableColFlag && who.isActionMode == ActionMode::ColliderOff) {
        who.SitDisableColFlag = false;
        who.BodySolid(true);
        who.isActionMode = ActionMode::None;
    }
    who.CheckComplite();
}

/// A hidden walker never shows up ahead on its route right before the player: it is put behind, and walks in view from there.
void Wayfarer::SlowLoopNearCheck(float halfSize) {
    auto town = TownPlayer::here();
    if (!town || isPatroled <= 0 || isPatroled > PatrolPoint.size() || std::abs(NowPos.y - town->My) > 2) return;
    if (std::abs(NowPos.x - town->Mx) >= halfSize / 2 || std::abs(NowPos.z - town->Mz) >= halfSize / 2) return;
    auto behind = PatrolPoint[isPatroled - 1];
    auto toPlayer = [&](const Ref<Object>& point) { return town->GetDistancePlayer(point->position()); };
    if (!behind || town->GetDistancePlayer(NowPos) >= toPlayer(behind)) return;
    if (isPatroled > 2 && PatrolPoint[isPatroled - 2] && toPlayer(behind) < toPlayer(PatrolPoint[isPatroled - 2])) {
        Agent_Target = behind;
        behind = PatrolPoint[--isPatroled - 1];
    }
    put(*this, behind->position());
    TrmHosei();
    NowPos = object()->position();
    LoopControl = false;
    LoopControlBai = 1;
}

// ---- Where it stands ----

/// How a class stands about one spot.
static const std::vector<Vec3>& spread() {
    static const std::vector<Vec3> places = [] {
        std::vector<Vec3> all{{}};
        eachRow(CONTENT_FOLDER "/people/class_spread.txt", [&](std::istringstream& row, const std::string& where) {
            Vec3 by;
            if (!(row >> by.x >> by.z)) throw std::invalid_argument(where + ": metres east and north are wanted");
            all.push_back(by);
        });
        return all;
    }();
    return places;
}
static const ReadAtStart table([] { spread(); });

void Wayfarer::TrmHosei() {
    auto& places = spread();
    if (idSpeed > 0 && idSpeed < static_cast<int>(places.size())) put(*this, object()->position() + places[static_cast<size_t>(idSpeed)]);
}

void Wayfarer::StuckCheck() {
    constexpr float patience = 3, apart = 1.5f, leastPace = 1;
    if (!hardlyMoved(*this, patience)) return;
    if (m_Agent && m_Agent->enabled() && std::abs(m_Agent->nextPosition().y - object()->position().y) > apart)
        return m_Agent->setNextPosition(object()->position());
    if (!Patrol || PatrolEnd || isPatrolMode == PatrolMode::NavMesh) {
        if (isPurposeMode != PurposeMode::Defender && isPurposeMode != PurposeMode::Attacker && isPurposeMode != PurposeMode::Goutou) return;
        mind().AttackerListCheck();
        if (mind().m_Attacker[0]) mind().ChangeMoveMode(MoveMode::Attack, true, true);
        return;
    }
    bool hidden = Mesh && !Mesh->activeSelf();
    if (hidden && Agent_Target) return put(*this, Agent_Target->position());
    if (!m_Agent || isPatroled + 1 >= PatrolPoint.size() || !PatrolPoint[isPatroled + 1]) return;
    isPatrolMode = PatrolMode::NavMesh;
    StopMove(false);
    m_Agent->Speed = std::max(m_Agent->Speed, leastPace);
    m_Agent->StoppingDistance = 0.5f;
    NavMeshStart(PatrolPoint[++isPatroled]);
}
