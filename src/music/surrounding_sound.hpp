#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Lets the sound on its object come from the nearest point of a stretch of town, at certain hours and in certain weather:
/// the sea, birds, rain, a class that reads.
class SurroundingSound : public Component {
public:
    Vec3  low, high;                           ///< corners of where it comes from; left out, it stays where it stands
    float from = 0, until = 24;                ///< hours; from 19 until 4 is over night
    float volume = 1;
    float dry = 1, wet = 1;                    ///< which share of that is heard while it is dry, and while it rains
    bool  SchoolDays = false;                  ///< silent on Sundays

    void onStep() override;
};
