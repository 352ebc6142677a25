#pragma once
#include "platform/object.hpp"

class Particles;

/// Smoke or dust from under all tyres on one kind of ground, puff by puff.
class TireParticleEmitter : public Component {
public:
    enum class EmitMode { PressureAndSkid, PressureAndVelocity };

    EmitMode mode = EmitMode::PressureAndSkid;
    float    emissionRate = 10, emissionShuffle = 0;   ///< puffs a second for each wheel; how unevenly they come
    float    maxLifetime = 7;                          ///< seconds
    float    minVelocity = 1, maxVelocity = 15;        ///< metres a second between which it grows
    float    tireVelocityRatio = .5f;                  ///< how much a spinning wheel throws it
    Colour   Color1{1, 1, 1, 1}, Color2{.5f, .5f, .5f, 1};
    bool     randomColor = false;                      ///< any between the two, else the first

    /// Gives the time to pass next time, or -1 if this wheel makes none.
    float EmitParticle(Vec3 position, Vec3 velocity, Vec3 tireVelocity, float pressure, float intensity, float lastTime);

    void onEnable() override;

private:
    Ref<Particles> particles_;
};
