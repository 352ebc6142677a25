#pragma once
#include "platform/component.hpp"

/// How far a placed pole is bent, in hundredths.
class PropShape : public Component {
public:
    float weight = 0;
};
