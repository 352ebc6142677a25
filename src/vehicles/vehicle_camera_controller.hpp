#pragma once
#include "platform/object.hpp"
#include "platform/maths.hpp"

class Body;
class Camera;

/// From the driver's eyes, from behind, round the car as the player turns it, and the same from far.
enum class VehicleCameraMode { AttachTo, SmoothFollow, MouseOrbit, LookAt, Free };

/// How a vehicle wants to be seen.
class VehicleViewConfig : public Component {
public:
    float viewDistance = 6, viewHeight = 2;
};

/// The camera while driving.
class VehicleCameraController : public Component {
public:
    Ref<Object>       target, driver;
    VehicleCameraMode mode = VehicleCameraMode::SmoothFollow, modeBU = VehicleCameraMode::SmoothFollow;
    std::vector<std::string> hotKeys;                  ///< for each view the button that shows it at once
    float heightDamping = 5, rotationDamping = 4, velocityDamping = 6;             ///< a second
    float horizontalSpeed = 1, verticalSpeed = 1, orbitDamping = 9;

    void NextCameraMode();

    void onEnable() override;
    void onLateStep() override;
    void onDisable() override;

private:
    void Reset();
    void FromSeat(float seconds);
    void FromBehind(float seconds);
    void Round(float seconds, float away);
    float Place(Vec3 from, Vec3 wanted);               ///< gives the share of the way that was free
    Object::Pose car() const;

    Ref<Camera>            camera_;
    Ref<Body>              body_;
    Ref<VehicleViewConfig> view_;
    VehicleCameraMode      shown_ = VehicleCameraMode::Free;
    Vec3  lastAt_, way_, eyes_;
    float yaw_ = 0, height_ = 0, away_ = 0, near_ = 0;
    float orbitYaw_ = 0, orbitPitch_ = 12;
    float wide_ = 0, lift_ = 0;
};
