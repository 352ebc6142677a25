#include "people/abilities/fly.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/events.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"

// The motor's step: ground, pushes from outside, the way ahead, friction, pace, floors that move, turning, animation.
// 150 people take it fifty times a second.

using Motor = RigidbodyCharacterController;

constexpr int MovingPlatform = 29;
constexpr uint32_t GroundLayers = ~(1u << 2 | 1u << 4 | 1u << 27 | 1u << 28 | 1u << 31);     // not water, effects or people

void Motor::Move(float horizontalMovement, float forwardMovement, Quat lookRotation) {
    if (!enabled() || Suberi || !m_Rigidbody || (m_RagdollGenerater && m_RagdollGenerater->isRagDoll)) return;
    m_Velocity = m_Rigidbody->velocity();
    m_InputVector = {horizontalMovement, 0, forwardMovement};
    m_LookRotation = lookRotation;
    LimitToWalk();
    if (!AbilitiesMove() || Resting()) return;

    if (AbilitiesAllow([](Ability& one) { return one.CheckGround(); })) CheckGround();
    FeelWalls();
    CheckForExternalForces();
    if (AbilitiesAllow([](Ability& one) { return one.CheckMovement(); })) CheckMovement();
    if (AbilitiesAllow([](Ability& one) { return one.SetPhysicMaterial(); })) UpdateFriction();
    if (AbilitiesAllow([](Ability& one) { return one.UpdateMovement(); })) UpdateMovement();
    UpdatePlatform();
    if (AbilitiesAllow([](Ability& one) { return one.UpdateRotation(); })) UpdateRotation();
    if (AbilitiesAllow([](Ability& one) { return one.UpdateAnimator(); })) UpdateAnimator();
    UpdateCollider();
    m_Rigidbody->setVelocity(m_Velocity);
}

/// A player who wants to walk at all times goes no faster than half, slantwise too.
void Motor::LimitToWalk() {
    auto settings = SettingManager::Instance;
    if (!settings || !settings->WalkMode || object()->tag() != "Player") return;
    float &x = m_InputVector.x, &z = m_InputVector.z;
    x = std::clamp(x, -0.5f, 0.5f);
    z = std::clamp(z, -0.5f, 0.5f);
    float whole = std::abs(x) + std::abs(z), excess = whole - 0.5f;
    if (excess <= 0) return;
    for (float* axis : {&x, &z}) *axis = moveTowards(*axis, 0, 0.5f * excess * std::abs(*axis) / whole);
}

bool Motor::AbilitiesMove() {
    bool goOn = true;
    active_.clear();
    for (size_t i = 0; i < m_Abilities.size(); i++) {
        Ref<Ability> one = m_Abilities[i];
        if (!one) continue;
        one->UpdateAbility();
        if (!one->m_Active && one->m_StartType == AbilityStartType::Automatic) TryStartAbility(one);
        if (!one->m_Active) continue;
        if (one->m_StopType == AbilityStopType::Automatic && one->CanStopAbility()) {
            TryStopAbility(one);
            continue;
        }
        goOn = one->Move() && goOn;
        if (one && one->m_Active) active_.push_back(one);
    }
    return goOn;
}

template<class Stage> bool Motor::AbilitiesAllow(Stage stage) {
    for (auto& one : active_)
        if (one && one->m_Active && !stage(*one)) return false;
    return true;
}

/// Who stands still and sleeps in the physics' eyes looks at the ground only now and then.
bool Motor::Resting() {
    constexpr int every = 16;
    bool still = m_InputVector == Vec3{} && m_Grounded && !platform_ && active_.empty() && m_Rigidbody->asleep() &&
                 (!m_AnimatorMonitor || m_AnimatorMonitor->m_ForwardInputValue == 0);
    rested_ = still ? rested_ + 1 : 0;
    return rested_ % every != 0;
}

// ---- Ground ----

Vec3 Motor::Feet() const {
    if (!m_CapsuleCollider) return object()->position();
    return object()->position() + Up * ((m_CapsuleCollider->center().y - m_CapsuleCollider->height() / 2) * object()->scale().y);
}

float Motor::StandingHeight() const { return (m_CapsuleCollider ? capsuleHeight_ : 1.56f) * object()->scale().y; }
float Motor::FootRadius() const { return (m_CapsuleCollider ? m_CapsuleCollider->radius() : 0.25f) * object()->scale().x; }

/// How far the ground is below the feet; negative if it is higher.
bool Motor::FindGround(Vec3 feet, RayHit& ground, float& gap) {
    float radius = FootRadius() * 0.95f;       // so that a wall beside does not count
    bool  found = Physics::sphere(feet + Up * (2 * radius), radius, -Up, &ground, 2 * radius, GroundLayers, Triggers::Ignore, object()) &&
                 ground.point.y - feet.y <= m_MaxStepHeight;           // else it leans against an edge
    gap = ground.distance - radius;
    float steep = std::cos(radians(m_SlopeLimit));
    tooSteep_ = {};
    m_Slope = found && ground.normal.y < 0.99f ? degrees(std::acos(ground.normal.y)) : -1;
    if (found && ground.normal.y >= steep) return true;

    // The edge of a step looks steep to a ball, and a floor may be one mesh with the wall that the ball touches.
    RayHit below;
    Vec3   from = found ? ground.point + normalised(flat(ground.point - feet)) * 0.03f + Up * 0.05f : feet + Up * radius;
    if (!Physics::ray(from, -Up, &below, found ? 0.15f : 2 * radius, GroundLayers, Triggers::Ignore, object()) || below.normal.y < steep) {
        if (found) tooSteep_ = normalised(flat(ground.normal));
        return false;
    }
    m_Slope = -1;
    if (found) return true;
    ground = below;
    gap = below.distance - radius;
    return true;
}

void Motor::CheckGround() {
    Vec3   feet = Feet();
    RayHit ground;
    float  gap = 0, snap = m_Grounded && m_Velocity.y < 1.5f ? FootRadius() : m_SkinWidth;
    bool   found = FindGround(feet, ground, gap) && gap <= snap;
    if (!found && !m_Stepping) {
        if (m_Grounded) m_Velocity += normalised(m_Velocity) * 0.2f;
        platform_ = nullptr;
        highest_ = std::max(highest_, feet.y);
        return SetGrounded(false);
    }
    climb_ = found ? -gap / Time::physicsStep() : 0;
    StandOn(ground.object && ground.object->layer() == MovingPlatform ? ground.object : nullptr);
    SetGrounded(true);
}

void Motor::SetGrounded(bool grounded) {
    if (grounded == m_Grounded) return;
    m_Grounded = grounded;
    object()->events().raise("OnControllerGrounded", {grounded});
    if (!grounded) {
        highest_ = object()->position().y;
        return;
    }
    m_PrevRootMotionForce = flat(m_Velocity);  // it walks on with the pace that it has
    float height = highest_ - object()->position().y;
    highest_ = object()->position().y;
    object()->events().raise("OnControllerLand", {height});
}

// ---- Pushes from outside fade ----

void Motor::CheckForExternalForces() {
    Vec3  pace = m_PrevRootMotionForce;
    float whole = std::abs(pace.x) + std::abs(pace.z);
    auto  share = [&](float speed) { return speed == 0 ? 1 : clamp01(whole / std::abs(speed)); };
    float x = m_Grounded ? share(m_Velocity.x) : 0, z = m_Grounded ? share(m_Velocity.z) : 0;
    if (!AbilitiesAllow([&](Ability& one) { return one.CheckForExternalForces(x, z); })) return;

    float fade = 1 / (1 + (m_Grounded ? m_GroundDampening : m_AirDampening));
    m_Velocity.x = (1 - x) * m_Velocity.x * fade + x * pace.x;
    m_Velocity.z = (1 - z) * m_Velocity.z * fade + z * pace.z;
    if (!m_Grounded && BigFlag) m_Velocity.y -= 0.125f * object()->scale().y;
}

// ---- The way ahead ----

Vec3 Motor::RelativeInputVector() const {
    if (m_MovementType != MovementType::TopDown && m_MovementType != MovementType::Pseudo3D) return m_InputVector;
    return object()->rotation().inverse() * m_InputVector;
}

Vec3 Motor::WantedWay() const {
    Vec3 way = m_InputVector;
    if (m_MovementConstraint == MovementConstraint::RestrictX || m_MovementConstraint == MovementConstraint::RestrictXZ) way.x = 0;
    if (m_MovementConstraint == MovementConstraint::RestrictZ || m_MovementConstraint == MovementConstraint::RestrictXZ) way.z = 0;
    if (m_MovementType == MovementType::TopDown || m_MovementType == MovementType::Pseudo3D) return way;
    return Quat::angles(0, m_LookRotation.angles().y, 0) * way;
}

static bool givesWay(const RayHit& hit, const Body& own) { return hit.body && !hit.body->isKinematic() && hit.body->mass() < own.mass() * 10; }

/// What the last step did to its pace tells of walls: against them it shuffles, along them it turns and runs on.
void Motor::FeelWalls() {
    constexpr float least = 0.25f, change = 3;           // a second
    Vec3  went = flat(m_Velocity);
    float wanted = length(m_PrevRootMotionForce), share = m_Moving && wanted > 0.3f ? length(went) / wanted : 1;
    along_ = share < 0.95f && share > 0.3f ? normalised(went) : Vec3{};
    free_ = moveTowards(free_, std::clamp(share * 2 - 0.2f, least, 1.f), change * Time::physicsStep());
}

void Motor::CheckMovement() {
    Vec3 way = WantedWay();
    m_Moving = dot(way, way) > 1e-4f;
    if (!m_Moving || !m_Grounded) {
        m_Stepping = false;
        return;
    }
    Vec3  feet = Feet();
    float top = StepAhead(feet, normalised(way));
    if (top > 0) {
        stepTop_ = feet.y + top;
        stepsLeft_ = 10;                       // until the feet are over it
    }
    m_Stepping = stepsLeft_ > 0 && --stepsLeft_ > 0 && feet.y < stepTop_ + 0.01f;
    if (m_Stepping) climb_ = std::max(climb_, std::min((stepTop_ - feet.y) / Time::physicsStep(), m_StepSpeed * std::max(1.3f, length(flat(m_Velocity)) * 1.1f)));
}

/// The height of a step right ahead that is low enough to climb; 0 for none.
float Motor::StepAhead(Vec3 feet, Vec3 way) const {
    constexpr float inside = 0.05f;            // how far behind its edge the step is measured
    constexpr float over = 0.4f;               // room above it: the legs of a bench are low enough, its seat is not
    RayHit front, top;
    float  reach = FootRadius() + m_StepOffset.z + length(flat(m_Velocity)) * Time::physicsStep();
    if (!Physics::ray(feet + Up * m_StepOffset.y, way, &front, reach, GroundLayers, Triggers::Ignore, object())) return 0;
    float steep = std::cos(radians(m_SlopeLimit));
    if (front.normal.y >= steep || givesWay(front, *m_Rigidbody)) return 0;
    Vec3 above{front.point.x + way.x * inside, feet.y + m_MaxStepHeight + over, front.point.z + way.z * inside};
    if (!Physics::ray(above, -Up, &top, m_MaxStepHeight + over - inside, GroundLayers, Triggers::Ignore, object()) || top.normal.y < steep) return 0;
    float height = top.point.y - feet.y;
    return height <= m_MaxStepHeight ? height : 0;
}

void Motor::CheckMovementFly() {
    Vec3 input = m_LookRotation * m_InputVector, speed = flat(m_Velocity), way = dot(input, input) > dot(speed, speed) ? input : speed;
    RayHit hit;
    if (dot(way, way) > 0.001f &&
        Physics::ray(object()->position() + Up * m_StepOffset.y, way, &hit, FootRadius() + m_StepOffset.z, GroundLayers, Triggers::Ignore, object()) &&
        !givesWay(hit, *m_Rigidbody)) {
        m_InputVector *= 0.5f;
        if (m_Fly) m_Fly->Boost(false);
    }
}

// ---- Friction ----

void Motor::UpdateFriction() {
    if (!m_Grounded) SetPhysicMaterial(m_AirFrictionMaterial);
    else if (m_Stepping) SetPhysicMaterial(m_StepFrictionMaterial);
    else if (m_Moving) SetPhysicMaterial(m_GroundedMovingFrictionMaterial);
    else if (m_Slope != -1) SetPhysicMaterial(m_SlopeFrictionMaterial);
    else if (!m_Fly || !m_Fly->m_Active) SetPhysicMaterial(m_GroundedIdleFrictionMaterial);
}

// ---- Pace ----

/// Metres a second, by the body's axes: that of the clip's feet, or while nobody looks that of a usual person. Without root motion it
/// is the usual person's, times the ground speed, whatever the body's size.
Vec3 Motor::Pace() const {
    Vec3 pace;
    if (m_Animator && m_Animator->active()) pace = m_Animator->pace();
    else {
        constexpr float walk = 1.2f, run = 3.5f;
        float push = length(m_InputVector);
        pace.z = push <= 0.5f ? push * 2 * walk : lerp(walk, run, push * 2 - 1);
    }
    bool byFeet = m_UseRootMotion || m_ForceRootMotion;
    return flat(pace) * (byFeet ? Ones : m_GroundSpeed / object()->scale().y) * m_RootMotionSpeedMultiplier;
}

/// Who turns round slows down for it: that makes a narrow bend.
float Motor::Turning() const {
    constexpr float least = 0.2f;
    bool sideways = Aiming() || m_MovementType == MovementType::Combat;
    return sideways || !m_Moving ? 1 : std::clamp(dot(object()->forward(), normalised(WantedWay())), least, 1.f);
}

void Motor::UpdateMovement() {
    if (!m_Grounded) {
        m_Velocity += m_AirSpeed * WantedWay();
        m_Velocity -= tooSteep_ * std::min(dot(m_Velocity, tooSteep_), 0.f);
        m_RootMotionForce = m_PrevRootMotionForce = {};
        return;
    }
    m_RootMotionForce = object()->rotation() * Pace() * Turning();
    m_Velocity += flat(m_RootMotionForce - m_PrevRootMotionForce);
    m_PrevRootMotionForce = m_RootMotionForce;

    // On the move it follows the ground by itself, without weight on it: so nothing rubs, and kerbs do not bump.
    bool settled = !m_Moving && std::abs(climb_) < 1 && length(flat(m_Velocity)) < 0.05f;
    if (settled) {
        m_Velocity = {};
        return;
    }
    constexpr float up = 5;                    // metres a second
    m_Velocity.y = std::clamp(climb_, -m_GroundStickiness, up) - (m_Rigidbody->usesGravity() ? Physics::gravity().y * Time::physicsStep() : 0);
}

// ---- Floors that move ----

void Motor::StandOn(Ref<Object> platform) {
    if (platform && platform == platform_) return;
    platform_ = platform;
    if (!platform) return;
    lastAt_ = object()->position();
    onPlatform_ = platform->toLocal(lastAt_);
    platformYaw_ = platform->angles().y;
}

void Motor::UpdatePlatform() {
    if (!platform_) return;
    Vec3 carried = platform_->toWorld(onPlatform_) - lastAt_;
    if (dot(carried, carried) > 1e-10f) SetPosition(object()->position() + carried);
    float yaw = platform_->angles().y, turn = turnBetween(std::exchange(platformYaw_, yaw), yaw);
    if (std::abs(turn) > 0.01f) SetRotation(Quat::angles(0, turn, 0) * object()->rotation());
    lastAt_ = object()->position();
    onPlatform_ = platform_->toLocal(lastAt_);
}

// ---- Turning ----

void Motor::UpdateRotation() {
    bool  ahead = Aiming() || m_MovementType == MovementType::Combat;  // looks where the camera looks, and steps sideways
    Vec3  way = ahead ? m_LookRotation * Forward : WantedWay();
    if (!ahead) way += along_ * dot(way, along_);
    float now = object()->angles().y;
    if ((!ahead && !m_Moving) || (ahead && !m_Moving && !Aiming()) || flat(way) == Vec3{}) return;
    float left = turnBetween(now, degrees(std::atan2(way.x, way.z)));
    if (std::abs(left) > 0.05f) SetRotation(Quat::angles(0, now + left * clamp01((Aiming() ? m_AimRotationSpeed : m_RotationSpeed) * Time::physicsStep()), 0));
}

// ---- Animation and size ----

void Motor::UpdateAnimator() {
    if (!m_AnimatorMonitor) return;
    bool sideways = Aiming() || m_MovementType == MovementType::Combat;
    m_AnimatorMonitor->SetHorizontalInputValue(sideways ? m_InputVector.x * free_ : 0);
    m_AnimatorMonitor->SetForwardInputValue((sideways ? m_InputVector.z : std::min(length(m_InputVector), 1.f)) * free_);
}

void Motor::UpdateCollider() {
    float adjustment = 0;
    for (auto& one : active_)
        if (one && one->m_Active) adjustment += one->GetColliderHeightAdjustment();
    if (adjustment == heightAdjustment_ || !m_CapsuleCollider) return;
    heightAdjustment_ = adjustment;
    m_CapsuleCollider->setHeight(capsuleHeight_ + adjustment);
    m_CapsuleCollider->setCenter(capsuleCenter_ + Up * (adjustment / 2));
}
