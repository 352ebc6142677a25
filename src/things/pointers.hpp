#pragma once
#include "platform/component.hpp"

class PlacedText;

/// Faces its target and says how far away it is.
class LookAtUpdate : public Component {
public:
    Ref<Object> Target;
    bool        DestroyTimerNear = false, ShowDistance = false;
    Ref<PlacedText> distanceText;
    float       distanceNow = 0;                       ///< metres
    int         textCountdown = 0;
    bool        destroyStarted = false;

    void SetDistanceText();

    void onStart() override;
    void onPhysicsStep() override;
};

enum class HeadAxis { x, y, z };

/// A part of a prop that can be turned.
class RotateHeadScript : public Component {
public:
    HeadAxis mJiku = HeadAxis::x;

    float GetRotate() const;
};
