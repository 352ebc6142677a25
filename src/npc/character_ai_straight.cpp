#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "town/town_camera.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// How fast somebody goes, and the straight walk to whom it follows or fights.

namespace {
constexpr float AgentPace = 5;                         // an agent's metres a second for each unit of Speed
constexpr float GlidePace = 6;                         // and of a body that is moved without its motor
constexpr float SlowsDownWithin = 3;                   // squared, before the distance at which it stops

Vec3 atHeightOf(const Object& who, const Object& target) { return {target.position().x, who.position().y, target.position().z}; }

void driveTowards(Wayfarer& me, Object& target) {
    auto rides = me.object()->inParents<VehicleBaseController>(true);
    if (!rides) return;
    Object& vehicle = *rides->object();
    Vec3    to = atHeightOf(vehicle, target);
    vehicle.lookAt(to);
    vehicle.setPosition(moveTowards(vehicle.position(), to, Time::step() * me.Speed * GlidePace));
}

bool isFree(Vec3 from, Vec3 to, const Conduct& me) {
    static const uint32_t walls = QueryLayers & ~layerMask({"Player", "Enemy"});
    return !Physics::ray(from + Up * 0.5f, to - from, nullptr, length(to - from), walls, Triggers::Ignore, me.object());
}

/// Nobody walks on the heels of their leader: each friend has a side, where there is room.
Vec3 besideLeader(const CharacterAI& me, Object& target) {
    constexpr float sides[] = {1, -1, 0};              // metres to the right
    Vec3 there = target.position();
    bool queue = SettingManager::Instance && SettingManager::Instance->followType == FollowType::Gyoretu;
    auto leader = me.isMoveMode == MoveMode::Defend && me.DefendCharacter == &target && !queue ? target.get<CharacterStatus>() : nullptr;
    if (!leader) return there;
    int  place = std::max(0, leader->DefenderChara.indexOf(me.object()));
    Vec3 beside = there + target.right() * sides[place % 3];
    return isFree(there, beside, me) && isFree(me.object()->position(), beside, me) ? beside : there;
}

/// A friend's back is not what the player wants to see.
bool isInThePicture(const CharacterAI& me, const Object& target) {
    constexpr float aside = .5f, nearly = .95f;        // metres from the line of sight; share of the way to whom one looks at
    auto camera = me.isMoveMode == MoveMode::Defend && target.tag() == "Player" && TownCamera::here() ? TownCamera::now().mainCamera : nullptr;
    if (!camera) return false;
    Vec3  eye = camera->object()->position(), sight = flat(target.position() - eye), there = flat(me.object()->position() - eye);
    float along = dot(there, sight) / std::max(dot(sight, sight), .01f);
    return along > 0 && along < nearly && length(there - sight * along) < aside;
}

void walkTowards(CharacterAI& me, Object& target) {
    Vec3  way = flat(me.object()->toLocal(besideLeader(me, target)));
    auto& ramp = me.m_ArriveRampDownCurve;
    bool  follows = me.isMoveMode == MoveMode::Defend;
    float left = me.TargetSqrDistance - me.stopDistance, far = dot(way, way);
    if (far > 1) {
        way = normalised(way);
        if (follows && left < SlowsDownWithin) way = way * lerp(ramp.front().y, ramp.back().y, 1 - left / SlowsDownWithin);
    } else if (follows && left < 1.2f && far > 0.25f) {
        way = way * 0.2f;
    }
    if (me.Speed <= 0) me.Speed = 0.5f;
    me.m_RigidbodyCC->Move(me.Speed * way.x, me.Speed * way.z * 2, me.object()->rotation());
}

/// Its clip moves a body that has one.
void glideTowards(Wayfarer& me, Object& target) {
    Vec3 there = atHeightOf(*me.object(), target);
    if (me.m_Animator && me.m_Animator->enabled()) me.object()->lookAt(there);
    else glide(me, there, Time::step() * me.Speed * GlidePace);
}
}

void Wayfarer::SetSpeed(float speed) {
    bool trots = m_CharacterStatus && m_CharacterStatus->isAnimal && m_RigidbodyCC && !m_RigidbodyCC->m_UseRootMotion;
    if (m_Agent) m_Agent->Speed = trots ? speed : speed * AgentPace;
    Speed = std::min(speed, SpeedMax);
}

void Wayfarer::SetStopDistance(float distance) {
    if (m_Agent) m_Agent->StoppingDistance = distance;
    stopDistance = distance * distance;
    if (!m_CharacterStatus) return;
    if (m_CharacterStatus->isHorse || m_CharacterStatus->isCow || m_CharacterStatus->isPig) stopDistance += 3;
    if (m_CharacterStatus->isSheepBaby) stopDistance += 1.5f;
}

void Wayfarer::Wait() {
    StopMove(false);
    PatrolEnd = MoveComplite = Patrol = false;
    isPatroled = -1;
    NavMeshOFF();
    WaitMode = true;
}

// ---- Straight on ----

/// One step straight at the target, with the navigation at rest.
void Wayfarer::UpdateGoto() {
    if (!m_Agent || m_Agent->pathPending()) return;
    m_Agent->setEnabled(false);
    Vec3 way = Agent_Target->position() - object()->position();
    TargetSqrDistance = dot(way, way);

    bool walks = m_RigidbodyCC && m_RigidbodyCC->enabled();
    if (TargetSqrDistance > stopDistance || (walks && isInThePicture(mind(), *Agent_Target))) {
        if (isRiding && !walks) driveTowards(*this, *Agent_Target);
        else if (walks && (isRiding || !m_Rigidbody->isKinematic())) walkTowards(mind(), *Agent_Target);
        else glideTowards(*this, *Agent_Target);
        m_Agent->setNextPosition(object()->position());
    } else if (walks) {
        StopMove(false);
        m_Agent->setNextPosition(object()->position());
    }
    m_Agent->setVelocity({});
}
