#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Lets the sound on its object come from the nearest point of a stretch of town, at certain hours: the sea, birds, crickets.
class SurroundingSound : public Component {
public:
    Vec3  low, high;                           ///< corners of where it comes from
    float from = 0, until = 24;                ///< hours; from 19 until 4 is over night
    float volume = 1;

    void onStep() override;
};
