/*
 * Registers what the camera loads, and keeps whom it follows and the picture that somebody has
 * set. SetCharacter moves the OnRespawn subscription to the new character and may jump there.
 * Changed offsets go into a copy of the view's preset, which State() prefers until ForgetPosed()
 * drops it.
 */
#include "player/camera_controller.hpp"

#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"

static const RegisterRecord<CameraState> preset([](Fields<CameraState>& it) {
    it.field("name", &CameraState::name);
    it.field("m_ViewMode", &CameraState::m_ViewMode);
    it.field("m_CameraOffset", &CameraState::m_CameraOffset);
    it.field("m_VerticalOffset", &CameraState::m_VerticalOffset);
    it.field("m_FieldOfView", &CameraState::m_FieldOfView);
    it.field("m_MoveSmoothing", &CameraState::m_MoveSmoothing);
    it.field("m_TurnSmoothing", &CameraState::m_TurnSmoothing);
    it.field("m_MinPitchLimit", &CameraState::m_MinPitchLimit);
    it.field("m_MaxPitchLimit", &CameraState::m_MaxPitchLimit);
    it.field("m_LookDirection", &CameraState::m_LookDirection);
});

// A friend of the controller, since OnRespawn is private.
struct CameraRegistration {
    static void describe(Fields<CameraController>& it) {
        it.field("m_CameraStates", &CameraController::m_CameraStates);
        it.field("m_StartPitch", &CameraController::m_StartPitch);
        it.field("TurnsBehind", &CameraController::TurnsBehind);
        it.property("Character", &CameraController::Character, &CameraController::SetCharacter);
        it.handler("OnRespawn", &CameraController::OnRespawn);
        it.lateOrder(100);                     // after all that moves bodies and bones
    }
};
static const Register<CameraController> type("CameraController", CameraRegistration::describe);

void CameraController::onWake() { camera_ = object()->get<Camera>(); }

void CameraController::onStart() {
    // Until now SetCharacter only stored and subscribed; this jump makes up for it.
    started_ = true;
    ImmediatePosition();
}

// ---- Whom it follows ----

Ref<CameraController> CameraController::Following(const Object& character) {
    for (auto* camera : all_)
        if (!camera->dead() && camera->m_Character == &character) return camera;
    return nullptr;
}

/// At once behind them, unless they have only changed their clothes.
void CameraController::SetCharacter(Ref<Object> character) {
    constexpr float same = 0.1f;               // metres
    // Measured before m_Character is replaced: a new body 0.05 m away lets the camera glide on,
    // one 0.5 m away makes it jump.
    bool there = m_Character && character && distance(m_Character->position(), character->position()) < same;
    if (m_Character) m_Character->events().ignore("OnRespawn", this, "OnRespawn");
    m_Character = character;
    if (!character) return;
    character->events().listen("OnRespawn", this, "OnRespawn");
    if (started_ && !there) ImmediatePosition();
}

// ---- A picture that somebody has set ----

CameraState& CameraController::Posed() {
    // Copied once, so later presets no longer alter the posed picture.
    if (!posed_) posed_ = view_.preset;
    return *posed_;
}

void CameraController::AddCameraOffset(Vec3 delta) {
    constexpr float nearest = 2, highest = 10, lowest = -0.5f;
    Vec3 next = Posed().m_CameraOffset + delta;
    // Each limit counts only for movement towards it: from y 9.8, +0.3 is refused whole, x and z
    // included, but from 11, -0.5 passes. Even a refused change leaves the picture posed.
    bool fits = !(delta.z > 0 && next.z >= nearest) && !(delta.y > 0 && next.y >= highest) && !(delta.y < 0 && next.y <= lowest);
    if (fits) posed_->m_CameraOffset = next;
}

// Raises the point looked at, with no limit here.
void CameraController::AddCameraVerticalOffset(float delta) { Posed().m_VerticalOffset += delta; }
