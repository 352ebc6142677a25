#include "core/system_manager.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/rigidbody_character_controller.hpp"

// How the camera moves: it glides after its anchor, comes round behind who walks on, and stays on this side of walls.

constexpr float Room = 0.18f;                  // metres that it keeps free around itself: more than the near plane's corners

/// Swimmers are seen from above the water.
float CameraController::LowestPitch() const {
    constexpr float overWater = 14;
    return SystemManager::SwimModeNow ? overWater : m_ActiveState.m_MinPitchLimit;
}

void CameraController::Turn(float yaw, float pitch) {
    if (yaw == 0 && pitch == 0) return;
    m_Yaw += yaw;
    m_Pitch += pitch;
    untouched_ = 0;
}

void CameraController::ImmediatePosition() {
    if (m_ActiveState.m_ViewMode == CameraViewMode::Pseudo3D) return ImmediatePosition(Quat::looking(m_ActiveState.m_LookDirection));
    if (m_Character) ImmediatePosition(Quat::angles(m_StartPitch, m_Character->angles().y, 0));
}

void CameraController::ImmediatePosition(Quat targetRotation) {
    if (!m_Anchor) return;
    Vec3 angles = targetRotation.angles();
    m_Pitch = pitch_ = turnBetween(0, angles.x);
    m_Yaw = yaw_ = angles.y;
    yawSpeed_ = pitchSpeed_ = 0;
    speed_ = {};
    at_ = LookedAt();
    distance_ = 1e9f;
    Place();
}

void CameraController::onLateStep() {
    float seconds = Time::step();
    if (!m_Anchor || seconds <= 0) return;
    if (HeliFPSMode && CameraTargetFPS) return object()->setPose(CameraTargetFPS->drawn().at, CameraTargetFPS->drawn().turn);
    TurnBehind(seconds);
    m_Pitch = std::clamp(m_Pitch, LowestPitch(), m_ActiveState.m_MaxPitchLimit);
    Glide(seconds);
    Place();
}

/// With one thumb on the stick nobody has another for the camera. It waits a moment, and leaves alone who walks towards it.
void CameraController::TurnBehind(float seconds) {
    constexpr float patience = 0.6f, quick = 5;
    untouched_ += seconds;
    if (!m_Character) return;
    float left = turnBetween(m_Yaw, m_Character->drawn().turn.angles().y);
    if (CameraFollowBehindCharacter) {
        m_Yaw += left * clamp01(quick * seconds);
        return;
    }
    auto motor = m_Character->get<RigidbodyCharacterController>();
    if (!motor || !motor->m_Moving || untouched_ < patience) return;
    m_Yaw += TurnsBehind * std::sin(radians(left)) * length(motor->m_InputVector) * clamp01((untouched_ - patience) * 2) * seconds;
    m_Pitch += (m_StartPitch - m_Pitch) * clamp01(0.5f * seconds);
}

/// The point that the picture is about.
Vec3 CameraController::LookedAt() const {
    constexpr float shoulders = 0.75f;         // share of a standing body
    Vec3 at = m_Anchor->drawn().at;
    if (m_StaticYDifference >= 0 && m_Character) at.y = m_Character->drawn().at.y + m_StaticYDifference;
    else if (m_ApplyColliderOffset)
        if (auto motor = m_Character->get<RigidbodyCharacterController>()) at.y += motor->StandingHeight() * shoulders;
    return at + Up * (m_ActiveState.m_CameraOffset.y + m_ActiveState.m_VerticalOffset);
}

void CameraController::Glide(float seconds) {
    const CameraState& state = m_ActiveState;
    Vec3 goal = LookedAt();
    if (length(goal - at_) > 8) at_ = goal;    // it was put somewhere else
    if (state.m_MoveSmoothing > 0) {
        Vec3 next = smoothDamp(at_, goal, speed_, state.m_MoveSmoothing, seconds);
        next.y = lerp(at_.y, goal.y, 1 - std::exp(-seconds / (state.m_MoveSmoothing * 2)));    // steps and kerbs do not shake it
        at_ = next;
    } else
        at_ = goal;
    if (state.m_TurnSmoothing > 0) {
        yaw_ += turnBetween(yaw_, smoothDamp(yaw_, yaw_ + turnBetween(yaw_, m_Yaw), yawSpeed_, state.m_TurnSmoothing, seconds));
        pitch_ = smoothDamp(pitch_, m_Pitch, pitchSpeed_, state.m_TurnSmoothing, seconds);
    } else {
        yaw_ = m_Yaw;
        pitch_ = m_Pitch;
    }
}

/// How far a ball gets on its way; things that one looks past do not stop it.
float CameraController::FreeDistance(Vec3 from, Vec3 way, float wanted) const {
    static const uint32_t layers =
        ~layerMask({"ClearEffects", "NoQuery", "Water", "Interface", "SmallNear", "Props", "EquipItemCol", "Weapon", "AICollisionIgnored",
                    "Marker", "Goods", "CarCol", "Sit", "Ragdoll", "Tiny", "Plants", "CharacterCollider", "VisualEffect", "Enemy", "Player"});
    RayHit wall;
    return Physics::sphere(from, Room, way, &wall, wanted, layers, Triggers::Ignore, m_Character) ? wall.distance : wanted;
}

void CameraController::Place() {
    const CameraState& state = m_ActiveState;
    Quat turn = state.m_ViewMode == CameraViewMode::Pseudo3D ? Quat::looking(state.m_LookDirection) : Quat::angles(pitch_, yaw_, 0);
    if (CameraDefaultPosition) {
        Object::Pose seat = CameraDefaultPosition->drawn();
        return object()->setPose(seat.at, CameraTarget ? Quat::looking(CameraTarget->drawn().at - seat.at) : seat.turn);
    }

    // First to the side, then back: each way only as far as it is free. The start lies inside the body, which is never in a wall.
    Vec3  from = at_, side = turn * Vec3{state.m_CameraOffset.x, 0, 0};
    if (m_Character && m_ApplyColliderOffset) {
        Vec3 heart = m_Character->drawn().at;
        heart.y = std::min(at_.y, heart.y + 1.1f * m_Character->scale().y);
        Vec3 up = at_ - heart;
        from = heart + normalised(up) * FreeDistance(heart, up, length(up));
    }
    if (side != Vec3{}) from += normalised(side) * FreeDistance(from, side, length(side));

    float wanted = -state.m_CameraOffset.z, free = FreeDistance(from, turn * Vec3{0, 0, -1}, std::max(wanted, 0.f));
    constexpr float back = 4;                  // metres a second: in at once, out again gently
    distance_ = free < distance_ ? free : std::min(free, distance_ + back * Time::step());
    if (wanted < 0) distance_ = wanted;        // in front of it
    object()->setPose(from - turn * Vec3{0, 0, distance_}, turn);
    if (camera_) camera_->fieldOfView = state.m_FieldOfView;
}
