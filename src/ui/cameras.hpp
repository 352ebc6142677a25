#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Turns the main camera to something and comes closer.
class CameraLookAtTargetFreeze : public Component {
public:
    Ref<Object> target;
    float speed = 0.5f;
    bool  ZoomTarget = true;
    Vec3  Zoom_offset;
};

/// Circles around its parent.
class CameraRotate : public Component {
public:
    Ref<Object> targetObj;
    Vec3 pivot;
    bool Zrotate = true;
};
