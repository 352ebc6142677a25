#include "core/system_manager.hpp"

#include "characters/character_status.hpp"
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"
#include "player/sit.hpp"
#include "player/sit_object.hpp"
#include "player/sleep.hpp"
#include "save/resolution_manager.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/system_setting_manager.hpp"
#include "ui/cameras.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"

template<class T> static bool does(const Ref<Object>& body) {
    auto ability = body ? body->get<T>() : Ref<T>();
    return ability && ability->IsActive();
}

// ---- The camera that follows: how near and how high, by what the player is and does ----

static const char* presetFor(const Ref<Object>& body, const Ref<CharacterStatus>& who) {
    if (does<Ride>(body)) return "Default Horse";
    if (does<RideHeli>(body)) return "Default_Heli";
    if ((who && who->Age < 13) || SystemManager::isCatButler(body)) return "Default_Child";
    float tall = who ? who->object()->scale().y : 1;
    if (tall > 3) return "Default_Giant";
    return tall < 0.5f ? "Default Small" : "Default";
}

void SystemManager::CameraStateReset() {
    if (!m_CameraController) return;
    m_CameraController->SetAnchorNeck(false);
    m_CameraController->CameraPitchLimit = true;
    if (m_Heli && !m_Heli->activeControl) m_CameraController->CameraFollowBehindCharacter = m_CameraController->HeliFPSMode = false;

    if (!PoseModeCamera) {
        std::string preset = presetFor(m_Character, m_CharacterStatus);
        m_CameraController->SetDefaultState(preset, true);
        if (preset == "Default_Heli" && m_Heli) {
            m_CameraController->SetCameraOffset(m_Heli->CameraOffset);
            if (m_CameraController->HeliFPSMode) m_Heli->ResetCameraFPS();
        }
    }
    if (auto settings = SettingManager::Instance; settings && settings->SmoothCamera) {
        m_CameraController->SetMoveSmoothing(settings->SmoothCameraMove);
        m_CameraController->SetTurnSmoothing(settings->SmoothCameraTurn);
    }
    if (m_Sit && m_Sit->IsActive()) m_Sit->CameraSet();
    if (m_Sleep && m_Sleep->IsActive()) m_Sleep->CameraSet();
}

void SystemManager::CameraChangeFreeFall() {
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

void SystemManager::CameraChangeBehind(bool roll) {
    if (!m_CameraBehind || !m_Character) return;
    auto body = m_Character->get<Animator>();
    auto head = body ? body->bone(Bone::Head) : Ref<Object>();
    m_CameraBehind->setPose(m_Character->position() + Vec3{0, 2, -3}, m_Character->rotation());
    m_CameraBehind->lookAt(head ? head->position() : m_Character->position());
    m_CameraBehind->setParent(m_Character);
    Vec3 level = m_CameraBehind->localAngles();
    m_CameraBehind->setLocalAngles({level.x, level.y, 0});
    take(m_Camera, m_CameraController, m_CameraBehind, true);
    if (auto circling = m_CameraBehind->get<CameraRotate>()) circling->Zrotate = roll;
}

void SystemManager::CameraResetFromBehind() {
    if (!m_CameraBehind) return;
    take(m_Camera, m_CameraController, m_CameraBehind, false);
    m_CameraBehind->setParent({});
    if (m_CharacterStatus) m_CharacterStatus->m_CameraMode = CameraMode::Main;
}

// ---- From behind a vehicle ----

void SystemManager::CameraChangeVehicleBehind(bool on) {
    if (!m_CameraController) return;
    m_CameraController->ResetCameraTarget();
    m_CameraController->CameraFollowBehindCharacter = on;
    m_CameraController->HeliFPSMode = false;
    DriveModeNow = on;
    if (TouchRig_CarCameraChange) TouchRig_CarCameraChange->setActive(on);
    if (on) {
        if (auto seat = m_Sit ? m_Sit->m_SitObject : Ref<SitObject>()) {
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

void SystemManager::CameraChangeLookatTarget(Ref<Object> target, float, Vec3) {
    auto stare = stareOf(m_Camera);
    if (!stare) return;                                // the view stays with the player
    if (m_CameraController) m_CameraController->setEnabled(false);
    stare->target = target;
    stare->Zoom_offset = {stare->Zoom_offset.x, 0.8f, -0.5f};
    stare->speed = 0.8f;
    stare->setEnabled(true);
}

void SystemManager::CameraReset() {
    if (DriveModeNow || (m_CameraBehind && m_CameraBehind->active())) return;      // no shop takes it from a driver
    if (m_CameraController) m_CameraController->setEnabled(true);
    if (auto stare = stareOf(m_Camera)) stare->setEnabled(false);
}

void SystemManager::CameraOFF() {
    if (m_CameraController) m_CameraController->setEnabled(false);
    if (auto stare = stareOf(m_Camera)) stare->setEnabled(false);
}

// ---- Looking about by thumb ----

void SystemManager::CameraSpeedSet(float x, float y) {
    TouchControls::setScale("Mouse X", x);
    TouchControls::setScale("Mouse Y", y);
    SaveGameManager::CameraSpeedX = x;
    SaveGameManager::CameraSpeedY = y;
    if (auto page = SystemSettingManager::Instance) page->SetCameraSpeedText(x, y);
}

void SystemManager::TouchRig_LookJoySickONOFF(bool on) {
    TouchRig_LookJoyStickON = on;
    TouchRig_LookActive(true);
    CameraSpeedSet(0.2f, 0.12f);
}

void SystemManager::TouchRig_LookActive(bool show) {
    if (TouchRig_LookJoyStick) TouchRig_LookJoyStick->setActive(show && TouchRig_LookJoyStickON);
    if (TouchRig_LookTrackpad) TouchRig_LookTrackpad->setActive(show && !TouchRig_LookJoyStickON);
}

// ---- Fingers ----

void SystemManager::SetDragThreshold(int pixels) {
    struct { int width, pixels; } const forLists[] = {{2700, 56}, {2300, 42}, {1920, 35}, {1280, 28}};
    if (auto screen = ResolutionManager::Instance; screen && pixels >= 25)
        for (auto [width, wider] : forLists)
            if (screen->resoNow.width >= width) {
                pixels = wider;
                break;
            }
    Touches::setDragThreshold(static_cast<float>(pixels));
}

void SystemManager::SetDragThreshold_Game() { SetDragThreshold(5); }
void SystemManager::SetDragThreshold_ScrollView() { SetDragThreshold(25); }

bool SystemManager::IsUiHit(Vec2 point) {
    for (auto& hit : interfaceAt(point))
        if (hit->name().find("Joystick") == std::string::npos && hit->name().find("Trackpad") == std::string::npos) return true;
    return false;
}
