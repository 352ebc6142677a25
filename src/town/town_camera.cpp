#include "town/town_camera.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "looks/markers.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/cameras.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/body_kinds.hpp"
#include "town/town_buttons.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "ui/resolution_manager.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"

// ---- The camera that follows: how near and how high, by what the player is and does ----

static const char* presetFor(const Ref<Object>& body, const Ref<CharacterStatus>& who) {
    if (does<Ride>(body)) return "Default Horse";
    if (does<RideHeli>(body)) return "Default_Heli";
    if ((who && who->Age < 13) || BodyKinds::isCatButler(body)) return "Default_Child";
    float tall = who ? who->object()->scale().y : 1;
    if (tall > 3) return "Default_Giant";
    return tall < 0.5f ? "Default Small" : "Default";
}

void TownCamera::CameraStateReset() {
    auto& vehicles = TownVehicles::now();
    auto& player = TownPlayer::now();
    if (!m_CameraController) return;
    m_CameraController->SetAnchorNeck(false);
    m_CameraController->SetStaticHeight(false, 0);     // of the seat that the last body sits on
    m_CameraController->CameraPitchLimit = true;
    if (vehicles.m_Heli && !vehicles.m_Heli->activeControl) m_CameraController->CameraFollowBehindCharacter = m_CameraController->HeliFPSMode = false;

    if (!PoseModeCamera) {
        std::string preset = presetFor(player.m_Character, player.m_CharacterStatus);
        m_CameraController->SetDefaultState(preset, true);
        if (preset == "Default_Heli" && vehicles.m_Heli) {
            m_CameraController->SetCameraOffset(vehicles.m_Heli->CameraOffset);
            if (m_CameraController->HeliFPSMode) vehicles.m_Heli->ResetCameraFPS();
        }
    }
    if (auto settings = SettingManager::Instance; settings && settings->SmoothCamera) {
        m_CameraController->SetMoveSmoothing(settings->SmoothCameraMove);
        m_CameraController->SetTurnSmoothing(settings->SmoothCameraTurn);
    }
    if (player.m_Sit && player.m_Sit->IsActive()) player.m_Sit->CameraSet();
    if (player.m_Sleep && player.m_Sleep->IsActive()) player.m_Sleep->CameraSet();
}

void TownCamera::CameraChangeFreeFall() {
    if (m_CameraController) m_CameraController->ChangeState("FreeFall", true);
}

// ---- The fixed view from behind, for the wild rides ----

static void take(const Ref<Camera>& main, const Ref<CameraController>& follower, const Ref<Object>& behind, bool fromBehind) {
    if (follower) follower->setEnabled(!fromBehind);
    if (main) {
        main->setEnabled(!fromBehind);
        main->object()->setTag(fromBehind ? "SubCamera" : "MainCamera");
    }
    behind->setTag(fromBehind ? "MainCamera" : "SubCamera");
    behind->setActive(fromBehind);
}

void TownCamera::CameraChangeBehind(bool roll) {
    auto& player = TownPlayer::now();
    if (!m_CameraBehind || !player.m_Character) return;
    auto body = player.m_Character->get<Animator>();
    auto head = body ? body->bone(Bone::Head) : Ref<Object>();
    m_CameraBehind->setPose(player.m_Character->position() + player.m_Character->rotation() * Vec3{0, 2, -3}, player.m_Character->rotation());
    m_CameraBehind->lookAt(head ? head->position() : player.m_Character->position());
    m_CameraBehind->setParent(player.m_Character);
    Vec3 level = m_CameraBehind->localAngles();
    m_CameraBehind->setLocalAngles({level.x, level.y, 0});
    take(m_Camera, m_CameraController, m_CameraBehind, true);
    if (auto circling = m_CameraBehind->get<CameraRotate>()) circling->Zrotate = roll;
}

void TownCamera::CameraResetFromBehind() {
    if (!m_CameraBehind) return;
    take(m_Camera, m_CameraController, m_CameraBehind, false);
    m_CameraBehind->setParent({});
    if (TownPlayer::now().m_CharacterStatus) TownPlayer::now().m_CharacterStatus->m_CameraMode = CameraMode::Main;
}

// ---- From behind a vehicle ----

void TownCamera::CameraChangeVehicleBehind(bool on) {
    auto& buttons = TownButtons::now();
    auto& player = TownPlayer::now();
    if (!m_CameraController) return;
    m_CameraController->ResetCameraTarget();
    m_CameraController->CameraFollowBehindCharacter = on;
    m_CameraController->HeliFPSMode = false;
    TownVehicles::now().DriveModeNow = on;
    if (buttons.TouchRig_CarCameraChange) buttons.TouchRig_CarCameraChange->setActive(on);
    if (on) {
        if (auto seat = player.m_Sit ? player.m_Sit->m_SitObject : Ref<SitObject>()) {
            if (seat->CameraTarget) m_CameraController->CameraTarget = seat->CameraTarget;
            if (seat->CameraTargetFPS) m_CameraController->CameraTargetFPS = seat->CameraTargetFPS;
            if (seat->CameraDefaultPosition) m_CameraController->CameraDefaultPosition = seat->CameraDefaultPosition;
        }
        m_CameraController->SetMoveTurnQuick();
    } else if (auto settings = SettingManager::Instance) {
        m_CameraController->SetMoveSmoothing(settings->SmoothCameraMove);
        m_CameraController->SetTurnSmoothing(settings->SmoothCameraTurn);
    }
}

// ---- A look at somebody, over a counter or in a scene ----

static Ref<CameraLookAtTargetFreeze> stareOf(const Ref<Camera>& camera) {
    return camera ? camera->object()->get<CameraLookAtTargetFreeze>() : Ref<CameraLookAtTargetFreeze>();
}

void TownCamera::CameraChangeLookatTarget(Ref<Object> target, float, Vec3) {
    auto stare = stareOf(m_Camera);
    if (!stare) return;                                // the view stays with the player
    if (m_CameraController) m_CameraController->setEnabled(false);
    stare->target = target;
    stare->Zoom_offset = {stare->Zoom_offset.x, 0.8f, -0.5f};
    stare->speed = 0.8f;
    stare->setEnabled(true);
}

void TownCamera::CameraReset() {
    if (TownVehicles::now().DriveModeNow || (m_CameraBehind && m_CameraBehind->active())) return;      // no shop takes it from a driver
    if (m_CameraController) m_CameraController->setEnabled(true);
    if (auto stare = stareOf(m_Camera)) stare->setEnabled(false);
}

void TownCamera::CameraOFF() {
    if (m_CameraController) m_CameraController->setEnabled(false);
    if (auto stare = stareOf(m_Camera)) stare->setEnabled(false);
}

// ---- Looking about by thumb ----

void TownCamera::CameraSpeedSet(float x, float y) {
    TouchControls::setScale("Mouse X", x);
    TouchControls::setScale("Mouse Y", y);
    SaveGameManager::CameraSpeedX = x;
    SaveGameManager::CameraSpeedY = y;
}

void TownCamera::TouchRig_LookJoySickONOFF(bool on) {
    TouchRig_LookJoyStickON = on;
    TouchRig_LookActive(true);
    CameraSpeedSet(0.2f, 0.12f);
}

void TownCamera::TouchRig_LookActive(bool show) {
    auto& buttons = TownButtons::now();
    if (buttons.TouchRig_LookJoyStick) buttons.TouchRig_LookJoyStick->setActive(show && TouchRig_LookJoyStickON);
    if (buttons.TouchRig_LookTrackpad) buttons.TouchRig_LookTrackpad->setActive(show && !TouchRig_LookJoyStickON);
}

// ---- Fingers ----

void TownCamera::SetDragThreshold(int pixels) {
    struct { int width, pixels; } const forLists[] = {{2700, 56}, {2300, 42}, {1920, 35}, {1280, 28}};
    if (auto screen = ResolutionManager::Instance; screen && pixels >= 25)
        for (auto [width, wider] : forLists)
            if (screen->resoNow.width >= width) {
                pixels = wider;
                break;
            }
    Touches::setDragThreshold(static_cast<float>(pixels));
}

void TownCamera::SetDragThreshold_ScrollView() { SetDragThreshold(25); }

bool TownCamera::IsUiHit(Vec2 point) {
    for (auto& hit : interfaceAt(point))
        if (!contains(hit->name(), "Joystick") && !contains(hit->name(), "Trackpad")) return true;
    return false;
}

// ---- A tap on a prop ----

constexpr float TapSeconds = .3f;

int TownCamera::RaycastHitDistanceComparer::operator()(const RayHit& a, const RayHit& b) const {
    return a.distance < b.distance ? -1 : a.distance > b.distance;
}

void TownCamera::TapSelectProps() {
    if (!CanvasCharaEditManager::TouchSelectMode || !CanvasCharaEditManager::isActive || Touches::now().empty() || !mainCamera) return;
    auto& finger = Touches::now().front();
    float now = static_cast<float>(Time::real());
    if (finger.began) TapDeadline = now + TapSeconds;
    if (!finger.ended || finger.at.y == 0 || now > TapDeadline || IsUiHit(finger.at)) return;

    std::array<RayHit, 50> hits;
    auto ray = mainCamera->rayThrough(finger.at);
    int  count = Physics::rayAll(ray.from, ray.direction, hits);       // the nearest first
    for (int i = 0; i < count; i++) {
        auto& collider = hits[static_cast<size_t>(i)].collider;
        auto  prop = collider ? collider->object()->inParents<ItemEquipPosemode>(true) : Ref<ItemEquipPosemode>();
        if (!prop) continue;
        if (auto editor = CanvasCharaEditManager::Instance) editor->SelectPropsByInstanceID(prop->object()->id());
        return;
    }
}
