#pragma once
#include "platform/component.hpp"

class CameraController;

/// Turns the camera by finger, stick or mouse.
class CameraHandler : public Component {
public:
    Ref<CameraController> m_CameraController;

    void onWake() override;
    void onStep() override;
};
