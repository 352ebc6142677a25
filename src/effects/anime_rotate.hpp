#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Keeps turning something, or swings it to and fro.
class AnimeRotate : public Component {
public:
    bool  Local = true, plus = true;
    bool  loop = true, reverse = false;                ///< on and on, or back at each end
    bool  ReverseSoft = false;                         ///< slower near the ends
    int   KaitenJiku = 1;                              ///< around x, y or z
    float RotateV = 359.9f;                            ///< how far, in degrees
    float TimeNum = 130, speed = 0.7f;                 ///< degrees a second for each unit of speed
    float Angle = 0;

    void ResetRotate() { Angle = 0; }
    void SetDefaultRotate(float x, float y, float z) { base_ = {x, y, z}; }
    void AddDefaultRotate(float x, float y, float z);  ///< within one turn

    void onStart() override;
    void onPhysicsStep() override;

private:
    Vec3 base_;                                        // degrees, from which it turns
};
