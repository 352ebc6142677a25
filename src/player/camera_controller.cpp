#include "player/camera_controller.hpp"

#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "town/town_camera.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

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

struct CameraRegistration {
    static void describe(Fields<CameraController>& it) {
        it.field("m_CameraStates", &CameraController::m_CameraStates);
        it.field("m_StartPitch", &CameraController::m_StartPitch);
        it.field("TurnsBehind", &CameraController::TurnsBehind);
        it.property("Character", &CameraController::Character, &CameraController::SetCharacter);
        it.handler("OnDeath", &CameraController::OnDeath);
        it.handler("OnRespawn", &CameraController::OnRespawn);
        it.lateOrder(100);                     // after all that moves bodies and bones
    }
};
static const Register<CameraController> type("CameraController", CameraRegistration::describe);

void CameraController::onWake() {
    camera_ = object()->get<Camera>();
    if (!m_CameraStates.empty()) m_ActiveState = m_DefaultState = m_CameraStates[0];
}

void CameraController::onStart() {
    placed_ = true;
    ImmediatePosition();
}

// ---- Whom it follows ----

Ref<CameraController> CameraController::Following(const Object& character) {
    for (auto* camera : all_)
        if (!camera->dead() && camera->m_Character == &character) return camera;
    return nullptr;
}

void CameraController::SetCharacter(Ref<Object> character) {
    Deactivate();
    m_Character = character;
    if (!character) return;
    SetAnchor(character);
    character->events().listen("OnDeath", this, "OnDeath");
    character->events().listen("OnRespawn", this, "OnRespawn");
}

void CameraController::Deactivate() {
    if (!m_Character) return;
    m_Character->events().ignore("OnDeath", this, "OnDeath");
    m_Character->events().ignore("OnRespawn", this, "OnRespawn");
}

void CameraController::SetAnchor(Ref<Object> anchor) {
    m_Anchor = anchor;
    m_ApplyColliderOffset = anchor == m_Character;
    if (anchor && m_Character && !m_ApplyColliderOffset) m_AnchorStartOffset = anchor->position() - m_Character->position();
    if (CameraResetFlag && placed_) ImmediatePosition();
}

void CameraController::OnDeath() {
    anchorBeforeDeath_ = m_Anchor;
    if (m_DeathAnchor) m_Anchor = m_DeathAnchor;
}

void CameraController::OnRespawn() {
    if (anchorBeforeDeath_) m_Anchor = anchorBeforeDeath_;
    ImmediatePosition();
}

Ref<Object> CameraController::BoneOf(Bone role) const {
    auto animator = m_Character ? m_Character->get<Animator>() : nullptr;
    return animator ? animator->bone(role) : nullptr;
}

/// Gliding there instead of a cut.
void CameraController::Anchor(Ref<Object> anchor) {
    m_Anchor = anchor ? anchor : m_Character;
    m_ApplyColliderOffset = m_Anchor == m_Character;
    if (m_Anchor && !m_ApplyColliderOffset) m_AnchorStartOffset = m_Anchor->position() - m_Character->position();
}

void CameraController::SetAnchorNeck(bool on) {
    Anchor(on ? BoneOf(Bone::Neck) : nullptr);
    if (on) m_ActiveState.m_CameraOffset.y = -0.4f;
}

void CameraController::SetAnchorUpperBody(bool on) {
    Anchor(on ? BoneOf(Bone::Spine) : nullptr);
    if (on) m_ActiveState.m_CameraOffset.y = -0.4f;
}

void CameraController::SetAnchorObj(bool on) {
    auto sit = m_Character ? m_Character->get<Sit>() : nullptr;
    Anchor(on && sit && sit->m_SitObject ? sit->m_SitObject->object() : nullptr);
    if (on) m_ActiveState.m_CameraOffset.z += 1;
    else if (TownCamera::here()) TownCamera::now().CameraStateReset();
}

void CameraController::SetAnchorVehicle(bool on) {
    auto ride = m_Character ? m_Character->get<SegwayRide>() : nullptr;
    Anchor(on && ride && ride->m_VehicleBaseController ? ride->m_VehicleBaseController->object() : nullptr);
    if (on) {
        m_ActiveState.m_CameraOffset.z += 0.1f;
        m_ActiveState.m_VerticalOffset -= 0.25f;
    } else if (TownCamera::here()) TownCamera::now().CameraStateReset();
}

void CameraController::ResetCameraTarget() { CameraTarget = CameraTargetFPS = CameraDefaultPosition = nullptr; }

// ---- Presets ----

CameraState* CameraController::Preset(const std::string& name) {
    auto found = std::find_if(m_CameraStates.begin(), m_CameraStates.end(), [&](auto& one) { return one.name == name; });
    return found == m_CameraStates.end() ? nullptr : &*found;
}

bool CameraController::ChangeState(const std::string& name, bool apply) {
    CameraState* state = Preset(name);
    if (!state) return false;
    m_ActiveState = *state;
    if (apply) ImmediatePosition();
    return true;
}

bool CameraController::SetDefaultState(const std::string& name, bool) {
    CameraState* state = Preset(name);
    if (!state) return false;
    m_DefaultState = *state;
    return ChangeState(name, false);
}

void CameraController::AddCameraFieldOfView(float angle) {
    m_ActiveState.m_FieldOfView = static_cast<float>(roundEven((m_ActiveState.m_FieldOfView + angle) * 100)) / 100;
}

void CameraController::SetCameraOffset(Vec3 offset) {
    m_ActiveState.m_CameraOffset = offset;
    if (CameraDefaultPosition) CameraDefaultPosition->setPosition(CameraDefaultPosition->position() + CameraDefaultPosition->rotation() * offset);
}

void CameraController::AddCameraOffset(Vec3 delta) {
    constexpr float nearest = 2, highest = 10, lowest = -0.5f;
    Vec3 next = m_ActiveState.m_CameraOffset + delta;
    bool fits = !(delta.z > 0 && next.z >= nearest) && !(delta.y > 0 && next.y >= highest) && !(delta.y < 0 && next.y <= lowest);
    if (fits) m_ActiveState.m_CameraOffset = next;
}
