#pragma once
#include "platform/component.hpp"

enum class VehicleCameraMode { AttachTo, SmoothFollow, MouseOrbit, LookAt, Free };

/// The camera while driving.
class VehicleCameraController : public Component {
public:
    Ref<Object>       target;
    VehicleCameraMode mode = VehicleCameraMode::SmoothFollow, modeBU = VehicleCameraMode::SmoothFollow;

    void NextCameraMode();
};
