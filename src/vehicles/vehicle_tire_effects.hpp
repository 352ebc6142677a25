#pragma once
#include "platform/component.hpp"

#include <vector>

class SoundSource;
class VehicleController;

/// By which a driver sits.
enum class SeatType { Compact, Sports, Keitora, Miniban, Sedan, Seiza };

/// A car's lamps, horn and siren, and what its tyres leave behind.
class VehicleTireEffects : public Component {
public:
    float       tireWidth = .2f, minSlip = 1, maxSlip = 5;
    Ref<Object> BrakeLamp, TailLamp, HeadLamp;
    std::vector<Ref<Object>> SirenLamp;                ///< lit one after the other
    Ref<SoundSource> SirenSound;                       ///< none: it has a horn
    bool        hasSiren = false, Siren = false;
    SeatType    seatType = SeatType::Compact;

    void SireONOFF();
    void SirenOFF();
    void HeadLampONOFF(bool on);
    void TailLampONOFF(bool on);

    void onWake() override;
    void onStep() override;

private:
    struct Track {
        Vec3  last;
        float slipTime = 0, smoked = 0;
        bool  goesOn = false;
    };
    void LeaveMarks();
    void Flash();
    Ref<VehicleController> car_;
    std::vector<Track>     tracks_;
    bool  brakes_ = false;
    float flash_ = 0;
    size_t lit_ = 0;
};
