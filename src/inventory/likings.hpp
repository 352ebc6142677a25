#pragma once
#include "platform/component.hpp"

/// Marks a scene's likings.
class LikeManager : public Component {};

/// Somebody likes a certain other one from the start.
class LikeSet : public Component {
public:
    int TargetID = 0, Like = 0;

    void onWake() override;
};
