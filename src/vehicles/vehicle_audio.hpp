#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class SoundSource;
class VehicleController;

/// What a driven car sounds like: an engine that shifts up and down by itself, tyres, wind and bumps.
class VehicleAudio : public Component {
public:
    float idleRpm = 600, maxRpm = 6000, idlePitch = .25f, maxPitch = 1.5f, idleVolume = .4f, maxVolume = .6f;
    float throttleRpmBoost = 500, throttleVolumeBoost = .4f, wheelsToEngineRatio = 16;
    int   gears = 5;
    float gearDownRpm = 2500, gearUpRpm = 5000;
    float turbo = 0;                                   ///< how much it whistles
    float bumpMinForceDelta = 2000, bumpMaxForceDelta = 18'000;        ///< newtons

    int   simulatedGear() const { return gear_; }      ///< -1 reverse, 0 neutral
    float simulatedEngineRpm() const { return rpm_; }

    void onEnable() override;
    void onDisable() override;
    void onStep() override;
    void onPhysicsStep() override;
    void OnVehicleImpact(float speed);

private:
    enum Loop { Engine, Turbo, Transmission, Skid, Offroad, Scrape, SoftScrape, Wind, Loops };
    void Play(Loop loop, float share, float lowPitch, float highPitch, float lowVolume, float highVolume);
    void Shift(float seconds);
    void OneShot(const char* clip, float volume);

    Ref<VehicleController> car_;
    Ref<Object>            speakers_;
    Ref<SoundSource>       loops_[Loops];
    std::vector<float>     pressed_;
    int    gear_ = 0;
    float  rpm_ = 600, wheels_ = 0, boost_ = 0, whistle_ = 0, skid_ = 0, rough_ = 0, lastThrottle_ = 0;
    double nextDump_ = 0, nextBump_ = 0, nextScratch_ = 0;
};
