/*
 * Moves the editor's camera by button steps and shows in three numbers where it is. If the view
 * has eyes, that object is moved; otherwise the controller's offset and its separate vertical
 * offset are changed. The direction buttons meet in step(), which then rewrites the numbers and
 * lets time run briefly. Reset and preset talk to the controller themselves and rewrite the
 * numbers too.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/read_out.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "player/camera_controller.hpp"
#include "town/town_camera.hpp"
#include "town/town_vehicles.hpp"
#include "ui/calls.hpp"
#include "vehicles/helicopter_controller.hpp"

static const bool fields = [] {
    using M = CanvasCharaEditManager;
    Fields<M> it(typeOf<M>());
    it.field("CameraDistanceXText", &M::CameraDistanceXText);
    it.field("CameraDistanceYText", &M::CameraDistanceYText);
    it.field("CameraDistanceZText", &M::CameraDistanceZText);
    return true;
}();
static const Calls<CanvasCharaEditManager> buttons{
    {"SetDistanceCameraX", &CanvasCharaEditManager::SetDistanceCameraX},
    {"SetDistanceCameraY", &CanvasCharaEditManager::SetDistanceCameraY},
    {"SetDistanceCameraZ", &CanvasCharaEditManager::SetDistanceCameraZ},
    {"SetCameraPresetFPS", &CanvasCharaEditManager::SetCameraPresetFPS},
    {"ResetDistanceCamera", &CanvasCharaEditManager::ResetDistanceCamera},
};

static void write(const Ref<Text>& label, float value) {
    if (label) label->text = readOut(hundredths(value));
}

void EditCamera::RefreshCameraPosText() {
    auto camera = TownCamera::now().m_CameraController;
    if (!camera) return;
    auto eyes = camera->View().eyes;
    Vec3 at = eyes ? eyes->position() : camera->GetCameraOffset();
    // Without eyes the height is kept apart from the rest of the offset, so it has to be put in
    // here.
    if (!eyes) at.y = camera->GetCameraVerticalOffset();
    write(CameraDistanceXText, at.x);
    write(CameraDistanceYText, at.y);
    write(CameraDistanceZText, -at.z);                 // how far away it is
}

/// Nobody is looked at from below their waist, however often the button is pressed.
static bool tooLow(const CameraController& camera, float step) {
    constexpr float lowest = -0.3f;                    // metres from the shoulders
    // Only steps downwards are refused, and as a whole: from -0.25 a step of -0.1 would end at
    // -0.35 and is dropped, while a fine one of -0.01 passes.
    return step < 0 && camera.GetCameraVerticalOffset() + step < lowest;
}

void EditCamera::step(Vec3 by) {
    auto camera = TownCamera::now().m_CameraController;
    if (!camera) return;
    // Scaled before anything else, so that the limit on height judges the step really taken: 0.1
    // becomes 0.01.
    if (CameraDistanceSpdDown) by *= 0.1f;
    auto& view = camera->View();
    // The buttons change one axis each. Without eyes a step that had height and another direction
    // together would lose the latter.
    if (view.eyes) view.eyes->setLocalPosition(view.eyes->localPosition() + by);
    else if (by.y == 0) camera->AddCameraOffset(by);
    else if (!tooLow(*camera, by.y)) camera->AddCameraVerticalOffset(by.y);
    RefreshCameraPosText();
    editor().ResumeTimeBriefly();
}

void EditCamera::SetDistanceCameraX(bool forward) { step({forward ? 0.1f : -0.1f, 0, 0}); }
void EditCamera::SetDistanceCameraY(bool forward) { step({0, forward ? 0.1f : -0.1f, 0}); }
void EditCamera::SetDistanceCameraZ(bool forward) { step({0, 0, forward ? 0.5f : -0.5f}); }

void EditCamera::ResetDistanceCamera() {
    if (auto camera = TownCamera::now().m_CameraController) camera->ForgetPosed();
    if (auto heli = TownVehicles::now().m_Heli) heli->ResetCameraFPS();
    RefreshCameraPosText();
}

void EditCamera::SetCameraPresetFPS() {
    // What follows is added to the offsets, so without the reset first, repeated presses would
    // pile up.
    ResetDistanceCamera();
    if (auto camera = TownCamera::now().m_CameraController) {
        camera->AddCameraOffset({-0.3f, 0, 4});
        camera->AddCameraVerticalOffset(0.6f);
        if (auto who = camera->Character()) camera->Turn(turnBetween(camera->m_Yaw, who->angles().y), 0);    // where they look
    }
    RefreshCameraPosText();
    editor().ResumeTimeBriefly();
}
