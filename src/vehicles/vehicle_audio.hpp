/*
 * Holds the tuning values for a car's sounds and the state that carries over from step to step.
 * Each settings struct gives pairs of ends, such as idleRpm and maxRpm, between which pitch and
 * volume are blended; the change rates say how quickly smoothed values follow. onStep works on the
 * gear, rpm and ratio fields in a fixed order, while wheelStates_ belongs to onPhysicsStep.
 * onEnable has to find the car first, since without car_ both steps do nothing.
 */
#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class SoundSource;
class VehicleController;

/// What a driven car sounds like: an engine that shifts up and down by itself, tyres, wind and bumps.
/// Pitches and volumes are from and to; speeds are metres a second.
class VehicleAudio : public Component {
public:
    struct Engine {
        float idleRpm = 600, idlePitch = .25f, idleVolume = .4f;
        float maxRpm = 6000, maxPitch = 1.5f, maxVolume = .6f;
        float throttleRpmBoost = 500, throttleVolumeBoost = .4f;
        // One wheel turn counts as this many engine turns in all gears; a shift up only takes a
        // fixed amount off the revs, 2500 with the defaults.
        float wheelsToEngineRatio = 16;
        int   gears = 5;                               ///< at least 2
        float gearDownRpm = 2500, gearUpRpm = 5000;    ///< where a higher gear begins, and where it ends
        float gearUpRpmRate = 5, gearDownRpmRate = 6;  ///< how fast the engine follows a change of gear
        float volumeChangeRateUp = 48, volumeChangeRateDown = 16;
    } engine;
    struct EngineExtras {
        bool  hasTurbo = false;
        float turboMinRpm = 3500, turboMaxRpm = 5500, turboMinPitch = .8f, turboMaxPitch = 1.5f, turboMaxVolume = 1;
        bool  turboRequiresThrottle = true;
        float turboDumpMinRpm = 5000, turboDumpMinInterval = 2, turboDumpMinThrottleTime = .3f, turboDumpVolume = .5f;
        float transmissionMaxRatio = .9f, transmissionMinPitch = .2f, transmissionMaxPitch = 1.1f;
        float transmissionMinVolume = .1f, transmissionMaxVolume = .2f;
    } engineExtras;
    struct Wheels {
        // The pitch falls as slip grows, since its minimum is the higher one.
        float skidMinSlip = 2, skidMaxSlip = 7, skidMinPitch = .9f, skidMaxPitch = .8f, skidMaxVolume = .75f;
        float offroadMinSpeed = 1, offroadMaxSpeed = 20, offroadMinPitch = .3f, offroadMaxPitch = 2.5f;
        float offroadMinVolume = .3f, offroadMaxVolume = .6f;
        float bumpMinForceDelta = 2000, bumpMaxForceDelta = 18'000;    ///< newtons
        float bumpMinVolume = .2f, bumpMaxVolume = .6f;
    } wheels;
    struct Impacts {
        float minSpeed = .1f, maxSpeed = 10, minPitch = .3f, maxPitch = .6f, randomPitch = .2f;
        float minVolume = .7f, maxVolume = 1, randomVolume = .2f;
    } impacts;
    struct Drags {
        float minSpeed = 2, maxSpeed = 20, minPitch = .6f, maxPitch = .8f, minVolume = .8f, maxVolume = 1;
        float scratchRandomThreshold = .02f, scratchMinSpeed = 2, scratchMinInterval = .2f;
        float scratchMinPitch = .7f, scratchMaxPitch = 1.1f, scratchMinVolume = .9f, scratchMaxVolume = 1;
    } drags;
    struct Wind {
        float minSpeed = 3, maxSpeed = 30, minPitch = .5f, maxPitch = 1, maxVolume = .5f;
    } wind;
    float skidRatioChangeRate = 40, offroadSpeedChangeRate = 20, offroadCutoutSpeed = .02f, dragCutoutSpeed = .01f;
    float turboRatioChangeRate = 8, wheelsRpmChangeRateLimit = 400;

    int   simulatedGear() const { return gear_; }      ///< -1 reverse, 0 neutral
    float simulatedEngineRpm() const { return rpm_; }

    void onEnable() override;
    void onDisable() override;
    void onStep() override;
    void onPhysicsStep() override;
    void OnVehicleImpact(float speed);

private:
    // The order is that of the clips array in the source file, which is indexed by it; Loops comes
    // last and so gives their number.
    enum Loop { EngineLoop, Turbo, Transmission, Skid, Offroad, HardDrag, SoftDrag, WindLoop, Loops };
    struct Range { float minSpeed, maxSpeed, minPitch, maxPitch, minVolume, maxVolume; };
    void PlayAt(Loop loop, float share, float minPitch, float maxPitch, float minVolume, float maxVolume);
    void PlayBySpeed(Loop loop, float speed, float cutout, const Range& range);
    void PlayOnce(const char* clip, Vec3 at, float volume, float pitch);
    void Silence();

    void Shift(float seconds);
    void HearEngine(float seconds);
    void HearExtras(float seconds);
    void HearDrags();
    void HearWheels(float seconds);

    struct WheelSoundState {
        // Load in the physics step before; how far the new one exceeds it decides about a bump.
        float  lastDownforce = 0;
        double lastBumpTime = 0;
    };
    Ref<VehicleController> car_;
    // Made at the first enabling and kept, so loops_ stays filled while the component is disabled.
    Ref<Object>            speakers_;
    Ref<SoundSource>       loops_[Loops];
    std::vector<WheelSoundState> wheelStates_;
    int    gear_ = 0, previousGear_ = 0;
    // rpm_ is without the pedal's boost, so under throttle simulatedEngineRpm() is lower than what
    // the engine sounds like.
    float  rpm_ = 0, rpmChangeRate_ = 0, rpmBoost_ = 0, wheelsRpm_ = 0;
    float  turboRatio_ = 0, skidRatio_ = 0, offroadSpeed_ = 0, lastThrottle_ = 0;
    // Moments taken from Time::now(), from which the minimum intervals are measured.
    double lastTurboDump_ = 0, lastLowThrottle_ = 0, lastScratch_ = 0;
};
