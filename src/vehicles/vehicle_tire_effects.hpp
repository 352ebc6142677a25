#pragma once
#include "platform/component.hpp"

#include <vector>

class IsRendered;
class Renderer;
class SoundSource;
class TireMarksRenderer;
class TireParticleEmitter;
class VehicleController;

/// By which a driver sits.
enum class SeatType { Compact, Sports, Keitora, Miniban, Sedan, Seiza };

/// A car's lamps, horn and siren, and what its tyres leave behind.
class VehicleTireEffects : public Component {
public:
    // ---- Marks and smoke ----
    float tireWidth = .2f;
    float minSlip = 1, maxSlip = 5;                    ///< metres a second: a first trace, the blackest one
    float intensity = 1, updateInterval = .02f;        ///< of marks; seconds between two of a line
    float minIntensityTime = .5f, maxIntensityTime = 6, limitIntensityTime = 10;   ///< seconds of sliding: first smoke, most smoke, and what is remembered

    // ---- Lamps ----
    Ref<Object> BrakeLamp, TailLamp, HeadLamp;
    bool        TailLampOffWhenBrake = true;
    bool        AutoHeadLampNight = false;             ///< lit with the street's lamps
    std::vector<Ref<Object>> SirenLamp;                ///< lit one after the other
    Ref<SoundSource> SirenSound;                       ///< none: it has a horn
    bool        hasSiren = false;                      ///< it gets the usual one
    bool        Siren = false;
    SeatType    seatType = SeatType::Compact;

    void SireONOFF();
    void SirenOFF();
    void HeadLampONOFF(bool on);
    void TailLampONOFF(bool on);

    void onWake() override;
    void onStart() override;
    void onStep() override;

private:
    struct TireEffectsWheelState {
        Ref<TireMarksRenderer>   marksRenderer;
        Ref<TireParticleEmitter> particleEmitter;
        int   lastMarkIndex = -1;
        float marksDeltaTime = 0, lastParticleTime = -1, slipTime = 0;
    };
    void LeaveMark(size_t wheel, float seconds);
    void Smoke(size_t wheel, float seconds);
    void Flash(float seconds);

    Ref<VehicleController> vehicle_;
    Ref<IsRendered>        visibility_;
    std::vector<TireEffectsWheelState> wheelStates_;
    bool   brakeLampOn_ = false, tailLampOn_ = false;
    float  sirenTimer_ = 0;
    size_t sirenIndex_ = 0;
};
