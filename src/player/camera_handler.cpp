#include "player/camera_handler.hpp"

#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"

static const Register<CameraHandler> type("CameraHandler");

static const std::string across = "Mouse X", upright = "Mouse Y";

void CameraHandler::onWake() {
    m_CameraController = object()->get<CameraController>();
    // Degrees for each unit that the finger goes, until the player has chosen others.
    if (TouchControls::scale(across) == 1) TouchControls::setScale(across, 0.2f);
    if (TouchControls::scale(upright) == 1) TouchControls::setScale(upright, 0.12f);
}

void CameraHandler::onStep() {
    if (m_CameraController) m_CameraController->Turn(TouchControls::axis(across), -TouchControls::axis(upright));
}
