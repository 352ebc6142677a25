#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// A helicopter, or a jet that flies like one.
class HelicopterController : public Component {
public:
    Vec3        CameraOffset{0, 3, -25};
    bool        CameraDownWhenFreeCamera = false;
    bool        HasUpForceBurner = false;              ///< a burner instead of slowly turning faster
    int         BurnerCnt = 0;                         ///< 3: held this frame
    bool        IsOnGround = true, BrokenFlag = false, AttackButtonON = false, activeControl = false;
    Ref<Object> Light, HeliLight, CameraTargetFPS, Pilot;

    float EngineForce() const { return engineForce; }
    void  SetEngineForce(float force);                 ///< rotors and sounds go with it
    float GetEnginePower() const { return engineForce; }
    void  SetFPSMode(bool on, bool withLamp);
    void  ResetCameraFPS();
    void  HeadLampONOFF(bool on);
    void  PlaySound(bool on);
    void  StopRigidbody();
    void  BreakBody();
    void  Attack();

private:
    float engineForce = 0;
};
