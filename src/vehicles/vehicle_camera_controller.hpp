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
    Ref<Object> lookAtPoint;                           ///< instead of the vehicle itself
    Ref<Object> driverView;                            ///< none: where the driver's eyes are
    float viewDistance = 6, viewHeight = 2, viewDamping = 7;           ///< metres; how fast the camera comes round, a second
    float viewMinDistance = 3, viewMinHeight = -5;     ///< metres; degrees below which it does not look up
};

/// The camera while driving.
class VehicleCameraController : public Component {
public:
    struct SmoothFollow {
        float distance = 10, height = 5, viewHeightRatio = .5f;        ///< metres; the share of the height at which it looks
        bool  lookBehind = false, followVelocity = true;               ///< it looks where the car goes, not where it points
        float heightDamping = 2, rotationDamping = 3, velocityDamping = 5;             ///< a second
    };
    struct MouseOrbit {
        float distance = 10, OriginalDistance = 10, minDistance = 5, maxDistance = 50; ///< metres
        float minVerticalAngle = -20, maxVerticalAngle = 80;
        float horizontalSpeed = 5, verticalSpeed = 2.5f, distanceSpeed = 10;
        float orbitDamping = 4, distanceDamping = 4;                   ///< a second
        std::string horizontalAxis = "Mouse X", verticalAxis = "Mouse Y", distanceAxis = "Mouse ScrollWheel";
    };

    Ref<Object>       target, driver;
    VehicleCameraMode mode = VehicleCameraMode::SmoothFollow, modeBU = VehicleCameraMode::SmoothFollow;
    bool              followCenterOfMass = true, useUnscaledTime = true, cameraCollisions = true;
    std::string       changeCameraKey;                 ///< besides the screen's button
    std::vector<std::string> hotKeys;                  ///< for each view the button that shows it at once
    SmoothFollow      smoothFollow;
    MouseOrbit        mouseOrbit;

    void NextCameraMode();
    void ResetCamera();
    void SetViewConfig(const VehicleViewConfig& view);

    void onEnable() override;
    void onLateStep() override;
    void onDisable() override;

private:
    void AcquireTarget();
    void FromSeat(float seconds);
    void FromBehind(float seconds);
    void Round(float seconds);
    void FadeWhatHides();
    float Ground() const;
    float Place(Vec3 from, Vec3 wanted);               ///< gives the share of the way that was free
    Object::Pose car() const;
    Vec3 middle() const;

    Ref<Camera>            camera_;
    Ref<Body>              body_;
    Ref<Object>            vehicle_, previousTarget_, attachTarget_;
    VehicleCameraMode      previousMode_ = VehicleCameraMode::Free;
    Vec3  localCenter_, lastAt_, way_, eyes_;
    float targetYaw_ = 0, yaw_ = 0, height_ = 0;
    float orbitYaw_ = 0, orbitPitch_ = 0, orbitDistance_ = 0;
    float wide_ = 0, lift_ = 0;
};
