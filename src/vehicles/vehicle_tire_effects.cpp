/*
 * Turns wheel and pedal states of a car into tyre marks, smoke and lamps, and runs its horn or
 * siren. Each frame onStep hands every wheel to LeaveMark and Smoke, which continue from what
 * wheelStates_ remembers of that wheel: the index of its last mark, the time of its last particle,
 * and how long it has been sliding. After that come the brake lamp and, while Siren is set, Flash.
 * Whether SirenSound exists decides between siren and horn, so onWake has to settle it first.
 */
#include "vehicles/vehicle_tire_effects.hpp"

#include "music/sound_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "platform/physics.hpp"
#include "platform/show.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "town/town_sky.hpp"
#include "vehicles/ground_material.hpp"
#include "vehicles/tire_marks_renderer.hpp"
#include "vehicles/tire_particle_emitter.hpp"
#include "vehicles/vehicle_controller.hpp"

static const RegisterEnum<SeatType> seats({{"Compact", SeatType::Compact}, {"Sports", SeatType::Sports}, {"Keitora", SeatType::Keitora},
                                           {"Miniban", SeatType::Miniban}, {"Sedan", SeatType::Sedan}, {"Seiza", SeatType::Seiza}});
static const Register<VehicleTireEffects> type("VehicleTireEffects", [](Fields<VehicleTireEffects>& it) {
    using E = VehicleTireEffects;
    it.field("tireWidth", &E::tireWidth);
    it.field("minSlip", &E::minSlip);
    it.field("maxSlip", &E::maxSlip);
    it.field("intensity", &E::intensity);
    it.field("updateInterval", &E::updateInterval);
    it.field("minIntensityTime", &E::minIntensityTime);
    it.field("maxIntensityTime", &E::maxIntensityTime);
    it.field("limitIntensityTime", &E::limitIntensityTime);
    it.field("BrakeLamp", &E::BrakeLamp);
    it.field("TailLamp", &E::TailLamp);
    it.field("HeadLamp", &E::HeadLamp);
    it.field("TailLampOffWhenBrake", &E::TailLampOffWhenBrake);
    it.field("AutoHeadLampNight", &E::AutoHeadLampNight);
    it.field("SirenLamp", &E::SirenLamp);
    it.field("SirenSound", &E::SirenSound);
    it.field("hasSiren", &E::hasSiren);
    it.field("seatType", &E::seatType);
    it.handler("HeadLampONOFF", &E::HeadLampONOFF);
});

void VehicleTireEffects::onWake() {
    vehicle_ = object()->get<VehicleController>();
    visibility_ = object()->inChildren<IsRendered>(true);
    for (auto& lamp : SirenLamp) show(lamp, false);
    // A sound that was set beforehand is kept as it is; only a car with hasSiren and no sound gets
    // one made here.
    if (!hasSiren || SirenSound) return;
    SirenSound = makeObject("Siren", object())->add<SoundSource>();
    SirenSound->clip = Clip::find("VehicleTireEffects.SirenSound");
    SirenSound->loop = true;
    SirenSound->level = Level::Effects;
    SirenSound->spatial = 1;
    SirenSound->nearest = 12;
    SirenSound->farthest = 200;
}

void VehicleTireEffects::onStart() {
    if (HeadLamp && AutoHeadLampNight && TownSky::here()) TownSky::now().Lights_Night.push_back(HeadLamp);
}

void VehicleTireEffects::HeadLampONOFF(bool on) { show(HeadLamp, on); }
// Remembers what was asked for even while the brake lamp hides the tail lamp. onStep calls it
// again with that value when braking starts or ends, and so the lamp comes back.
void VehicleTireEffects::TailLampONOFF(bool on) {
    tailLampOn_ = on;
    show(TailLamp, on && !(brakeLampOn_ && TailLampOffWhenBrake));
}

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
    constexpr int night = 5;
    if (!SirenSound) return;
    // From skyboxID 5 on the head lamp stays lit when the siren ends.
    if (!TownSky::here() || TownSky::now().skyboxID < night) HeadLampONOFF(false);
    Siren = false;
    SirenSound->stop();
    for (auto& lamp : SirenLamp) show(lamp, false);
}

void VehicleTireEffects::Flash(float seconds) {
    constexpr float every = .2f;
    sirenTimer_ += seconds;
    // The test for empty also guards the remainder below against a division by zero. Four lamps
    // take at least .8 s for a round; a single one just stays lit.
    if (sirenTimer_ <= every || SirenLamp.empty()) return;
    sirenTimer_ = 0;
    sirenIndex_ = (sirenIndex_ + 1) % SirenLamp.size();
    for (size_t i = 0; i < SirenLamp.size(); i++) show(SirenLamp[i], i == sirenIndex_);
}

// ---- Each frame ----

void VehicleTireEffects::onStep() {
    // Out of sight, marks, smoke and lamps all stand still. A car without an IsRendered child
    // counts as seen.
    if (!vehicle_ || !vehicle_->enabled() || vehicle_->paused() || (visibility_ && !visibility_->isRendered)) return;
    float seconds = Time::step();
    if (wheelStates_.size() != vehicle_->wheelData().size()) wheelStates_.assign(vehicle_->wheelData().size(), {});
    for (size_t i = 0; i < wheelStates_.size(); i++) {
        LeaveMark(i, seconds);
        Smoke(i, seconds);
    }
    bool brakes = vehicle_->brakeInput != 0 || vehicle_->throttleInput < 0;
    if (brakes != brakeLampOn_ && BrakeLamp) {
        // Set before TailLampONOFF, which reads it. Without a BrakeLamp it stays false, and the
        // tail lamp is not hidden.
        brakeLampOn_ = brakes;
        show(BrakeLamp, brakes);
        TailLampONOFF(tailLampOn_);
    }
    if (Siren) Flash(seconds);
}

void VehicleTireEffects::LeaveMark(size_t index, float seconds) {
    auto& wheel = vehicle_->wheelData()[index];
    auto& state = wheelStates_[index];
    // The wait applies only within a line: a wheel that leaves the ground gets past it, so its
    // line is cut at once.
    if (state.lastMarkIndex >= 0 && wheel.grounded && state.marksDeltaTime < updateInterval) {
        state.marksDeltaTime += seconds;
        return;
    }
    state.marksDeltaTime = 0;
    auto material = wheel.grounded && !wheel.floor ? GroundMaterialManager::GetGroundMaterial(wheel.ground) : nullptr;
    auto renderer = material ? material->marksRenderer : Ref<TireMarksRenderer>();
    // An index means something only to the renderer that gave it; -1 begins a new line, so marks
    // are not joined across a jump or a change of ground.
    if (!renderer || renderer != state.marksRenderer) state.lastMarkIndex = -1;
    state.marksRenderer = renderer;
    if (!renderer) return;
    // With the default slips, 3 m/s gives a skid of .5; a downforceRatio of 1 gives a pressure of
    // .5, and 2 the full one.
    float pressure = clamp01(intensity * wheel.downforceRatio * .5f), skid = inverseLerp(minSlip, maxSlip, wheel.combinedTireSlip);
    state.lastMarkIndex = renderer->AddMark(wheel.hit.point, wheel.hit.normal, pressure, skid, tireWidth, state.lastMarkIndex);
}

/// The longer a wheel slides, the more it smokes.
void VehicleTireEffects::Smoke(size_t index, float seconds) {
    auto& wheel = vehicle_->wheelData()[index];
    auto& state = wheelStates_[index];
    auto  material = wheel.grounded ? GroundMaterialManager::GetGroundMaterial(wheel.ground) : nullptr;
    auto  emitter = material ? material->particleEmitter : Ref<TireParticleEmitter>();
    if (!emitter || emitter != state.particleEmitter) state.lastParticleTime = -1;
    state.particleEmitter = emitter;
    float pressure = clamp01(wheel.downforceRatio), skid = inverseLerp(minSlip, maxSlip, wheel.combinedTireSlip);
    bool  slides = emitter && skid > 0 && emitter->mode == TireParticleEmitter::EmitMode::PressureAndSkid;
    // A full slide under full pressure adds one second a second, anything else takes one away. It
    // comes before the return below so that it also runs down in the air. After ten seconds of
    // sliding four may pass before a new slide smokes less than fully.
    state.slipTime = std::clamp(state.slipTime + (slides ? pressure * skid : -1) * seconds, 0.f, limitIntensityTime);
    if (!emitter) return;
    Vec3 aside{Chance::range(-1.f, 1.f), Chance::range(-1.f, 1.f), Chance::range(-1.f, 1.f)};
    Vec3 from = wheel.hit.point + object()->up() * (tireWidth * .5f) + aside * tireWidth;
    // With the defaults, a slipTime of 3.25 lies halfway between .5 and 6 and halves the skid. The
    // returned time goes back in with the next call.
    state.lastParticleTime = emitter->EmitParticle(from, wheel.contactVelocity, wheel.hit.forward * wheel.tireSlip.y, pressure,
                                                   skid * inverseLerp(minIntensityTime, maxIntensityTime, state.slipTime), state.lastParticleTime);
}
