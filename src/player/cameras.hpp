#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Turns the main camera to something and comes closer.
class CameraLookAtTargetFreeze : public Component {
public:
    Ref<Object> target;
    float speed = 0.5f;
    Vec3  Zoom_offset;

    void onPhysicsStep() override;
};

/// Circles around its parent, as the look controls say.
class CameraRotate : public Component {
public:
    Vec3 pivot;
    bool Zrotate = true;                               ///< off: it stays level

    void onPhysicsStep() override;
};

/// Stays behind something and above it.
class CameraScript : public Component {
public:
    Ref<Object> target;
    float distance = 10, height = 3, heightDamping = 2, rotationDamping = 3;

    void onLateStep() override;
};
