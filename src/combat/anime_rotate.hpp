#pragma once
#include "platform/component.hpp"

/// Keeps turning something.
class AnimeRotate : public Component {
public:
    bool  Local = true, plus = true, loop = true, reverse = false, ReverseSoft = false;
    int   KaitenJiku = 1;                              ///< around x, y or z
    float RotateV = 359.9f;                            ///< how far, in degrees
    float TimeNum = 130, speed = 0.7f;                 ///< degrees a second for each unit of speed
    float Angle = 0;

    void ResetRotate() { Angle = 0; }
};
