#include "vehicles/vehicle_tire_effects.hpp"

#include "music/sound_manager.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "vehicles/handling.hpp"
#include "vehicles/tyre_marks.hpp"
#include "vehicles/vehicle_controller.hpp"

static const RegisterEnum<SeatType> seats({{"Compact", SeatType::Compact}, {"Sports", SeatType::Sports}, {"Keitora", SeatType::Keitora},
                                           {"Miniban", SeatType::Miniban}, {"Sedan", SeatType::Sedan}, {"Seiza", SeatType::Seiza}});
static const Register<VehicleTireEffects> type("VehicleTireEffects", [](Fields<VehicleTireEffects>& it) {
    it.field("tireWidth", &VehicleTireEffects::tireWidth);
    it.field("minSlip", &VehicleTireEffects::minSlip);
    it.field("maxSlip", &VehicleTireEffects::maxSlip);
    it.field("BrakeLamp", &VehicleTireEffects::BrakeLamp);
    it.field("TailLamp", &VehicleTireEffects::TailLamp);
    it.field("HeadLamp", &VehicleTireEffects::HeadLamp);
    it.field("SirenLamp", &VehicleTireEffects::SirenLamp);
    it.field("SirenSound", &VehicleTireEffects::SirenSound);
    it.field("hasSiren", &VehicleTireEffects::hasSiren);
    it.field("seatType", &VehicleTireEffects::seatType);
    it.handler("HeadLampONOFF", &VehicleTireEffects::HeadLampONOFF);
});

void VehicleTireEffects::onWake() {
    car_ = object()->get<VehicleController>();
    if (!hasSiren || SirenSound) return;
    SirenSound = makeObject("Siren", object())->add<SoundSource>();
    SirenSound->clip = Clip::find("VehicleTireEffects.SirenSound");
    SirenSound->loop = true;
    SirenSound->level = Level::Effects;
    SirenSound->spatial = 1;
    SirenSound->nearest = 12;
    SirenSound->farthest = 200;
}

void VehicleTireEffects::HeadLampONOFF(bool on) { show(HeadLamp, on); }
void VehicleTireEffects::TailLampONOFF(bool on) { show(TailLamp, on); }

// ---- Horn and siren ----

void VehicleTireEffects::SireONOFF() {
    auto sounds = SoundManager::Instance();
    if (!SirenSound) {
        if (sounds) seatType == SeatType::Seiza ? sounds->PlayVoice("Duck") : sounds->PlaySe("car_horn1");
        return;
    }
    if (Siren) return SirenOFF();
    Siren = true;
    SirenSound->play();
    HeadLampONOFF(true);
}

void VehicleTireEffects::SirenOFF() {
    if (!SirenSound) return;
    Siren = false;
    SirenSound->stop();
    for (auto& lamp : SirenLamp) show(lamp, false);
}

void VehicleTireEffects::Flash() {
    constexpr float every = .2f;
    flash_ += Time::step();
    if (flash_ < every || SirenLamp.empty()) return;
    flash_ = 0;
    lit_ = (lit_ + 1) % SirenLamp.size();
    for (size_t i = 0; i < SirenLamp.size(); i++) show(SirenLamp[i], i == lit_);
}

// ---- Each frame ----

void VehicleTireEffects::onStep() {
    if (!car_ || !car_->enabled()) return;
    bool brakes = car_->brakeInput > .35f || car_->throttleInput < 0;
    if (brakes != brakes_) {
        brakes_ = brakes;
        show(BrakeLamp, brakes);
    }
    if (Siren) Flash();
    LeaveMarks();
}

void VehicleTireEffects::LeaveMarks() {
    constexpr float apart = .28f, smokes = .12f, soonest = .25f;         // metres, seconds
    auto& wheels = car_->wheelData();
    tracks_.resize(wheels.size());
    for (size_t i = 0; i < wheels.size(); i++) {
        auto& wheel = wheels[i];
        auto& track = tracks_[i];
        bool  soft = feelOf(wheel.ground).soft;
        float skid = wheel.grounded && !wheel.hit.collider->body() ? inverseLerp(minSlip, maxSlip, wheel.combinedTireSlip) : 0;
        if (soft && wheel.grounded && length(wheel.contactVelocity) > 1) skid = std::max(skid, .35f);      // lawns remember every wheel
        track.slipTime = std::clamp(track.slipTime + (skid > .1f ? skid : -1) * Time::step(), 0.f, 6.f);
        if (skid <= .05f) {
            track.goesOn = false;
            continue;
        }
        Vec3 at = wheel.hit.point + wheel.hit.normal * .02f;
        if (!track.goesOn || distance(at, track.last) > apart) {
            if (track.goesOn && distance(at, track.last) < 4) TyreMarks::add(track.last, at, wheel.hit.normal, tireWidth, skid, soft);
            track.last = at;
            track.goesOn = true;
        }
        track.smoked += Time::step();
        if (track.slipTime < soonest || track.smoked < smokes || length(wheel.contactVelocity) < 2) continue;
        track.smoked = 0;
        TyreMarks::smoke(at, skid, soft);
    }
}
