#pragma once
#include "platform/component.hpp"

/// How a giant fights: once provoked it jumps and fires every few seconds.
class BiggerAI : public Component {
public:
    bool isLoop = false;

    void LoopStart();

    void onWake() override;
    void onStart() override;
};
