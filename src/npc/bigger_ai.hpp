#pragma once
#include "platform/component.hpp"

/// How a giant fights.
class BiggerAI : public Component {
public:
    bool isLoop = false;

    void LoopStart();
};
