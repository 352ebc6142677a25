#include "vehicles/vehicle_audio.hpp"

#include "platform/events.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "vehicles/handling.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<VehicleAudio> type("VehicleAudio", [](Fields<VehicleAudio>& it) {
    it.field("idlePitch", &VehicleAudio::idlePitch);
    it.field("maxPitch", &VehicleAudio::maxPitch);
    it.field("idleVolume", &VehicleAudio::idleVolume);
    it.field("maxVolume", &VehicleAudio::maxVolume);
    it.field("wheelsToEngineRatio", &VehicleAudio::wheelsToEngineRatio);
    it.field("gears", &VehicleAudio::gears);
    it.field("turbo", &VehicleAudio::turbo);
    it.handler("OnVehicleImpact", &VehicleAudio::OnVehicleImpact);
});

static const char* const clips[] = {"VehicleAudio.engine.audioSource", "VehicleAudio.turboAudioSource", "VehicleAudio.transmissionAudioSource",
                                    "VehicleAudio.skidAudioSource", "VehicleAudio.offroadAudioSource", "VehicleAudio.hardDragAudioSource",
                                    "VehicleAudio.softDragAudioSource", "VehicleAudio.windAudioSource"};

void VehicleAudio::onEnable() {
    car_ = object()->get<VehicleController>();
    object()->events().listen("OnVehicleImpact", this, "OnVehicleImpact");
    wheels_ = boost_ = whistle_ = skid_ = rough_ = 0;
    rpm_ = idleRpm;
    if (!speakers_) {
        speakers_ = makeObject("Sounds", object());
        for (int i = 0; i < Loops; i++) {
            loops_[i] = speakers_->add<SoundSource>();
            loops_[i]->clip = Clip::find(clips[i]);
            loops_[i]->loop = true;
            loops_[i]->volume = 0;
            loops_[i]->level = Level::Effects;
            loops_[i]->spatial = 1;
            loops_[i]->nearest = 6;
            loops_[i]->farthest = 80;
        }
    }
}

void VehicleAudio::onDisable() {
    object()->events().ignore("OnVehicleImpact", this, "OnVehicleImpact");
    for (auto& loop : loops_)
        if (loop) loop->stop();
}

void VehicleAudio::Play(Loop loop, float share, float lowPitch, float highPitch, float lowVolume, float highVolume) {
    auto& source = loops_[loop];
    if (!source) return;
    source->pitch = lerp(lowPitch, highPitch, share);
    source->volume = lerp(lowVolume, highVolume, share);
    if (source->volume < .01f) return source->playing() ? source->stop() : void();
    if (!source->playing()) source->play();
}

void VehicleAudio::OneShot(const char* clip, float volume) {
    auto& source = loops_[Engine];
    if (!source || volume < .01f) return;
    source->playOneShot(Clip::find(clip), volume / std::max(source->volume, .1f));
}

/// Nobody shifts: from each gear's top the engine falls back to where the next one pulls.
void VehicleAudio::Shift(float seconds) {
    float turns = 0;
    int   driven = 0;
    for (size_t i = 0; i < car_->wheels.size(); i++)
        if (car_->wheels[i].drive) turns += car_->wheelData()[i].angularVelocity, driven++;
    float mean = driven ? turns / static_cast<float>(driven) * 60 / (2 * Pi) : 0;
    wheels_ = moveTowards(wheels_, mean, 2400 * seconds);
    float engine = wheels_ * wheelsToEngineRatio, wanted, first = gearUpRpm - idleRpm, span = gearUpRpm - gearDownRpm;
    int   before = gear_;
    if (std::abs(wheels_) < 1) gear_ = 0, wanted = idleRpm;
    else if (engine < 0) gear_ = -1, wanted = idleRpm - engine;
    else if (engine < first) gear_ = 1, wanted = engine + idleRpm;
    else {
        float above = engine - first;
        gear_ = std::min(static_cast<int>(above / span) + 2, std::max(gears, 2));
        wanted = gearDownRpm + above - span * static_cast<float>(gear_ - 2);
    }
    rpm_ += (std::clamp(wanted, 10.f, maxRpm) - rpm_) * clamp01((gear_ >= before ? 7 : 6) * seconds);

    bool lifts = lastThrottle_ > .5f && car_->throttleInput < .2f, up = gear_ > before && before > 0;
    if (turbo > 0 && rpm_ > 3500 && (lifts || up) && Time::now() > nextDump_) {
        nextDump_ = Time::now() + 2;
        OneShot("VehicleAudio.turboDumpClip", .5f * turbo);
    }
    lastThrottle_ = car_->throttleInput;
}

void VehicleAudio::onStep() {
    float seconds = Time::step();
    if (!car_ || seconds <= 0) return;
    Shift(seconds);
    float gas = std::abs(car_->throttleInput), pace = std::abs(car_->speed);
    boost_ += (gas - boost_) * clamp01(8 * seconds);
    float pull = inverseLerp(idleRpm, maxRpm, rpm_ + boost_ * throttleRpmBoost);
    Play(Engine, pull, idlePitch, maxPitch, idleVolume + boost_ * throttleVolumeBoost, maxVolume + boost_ * throttleVolumeBoost);
    whistle_ += (inverseLerp(3000, 5200, rpm_) * gas * turbo - whistle_) * clamp01(8 * seconds);
    Play(Turbo, whistle_, .8f, 1.5f, 0, .6f);
    Play(Transmission, inverseLerp(0, 50, pace), .2f, 1.1f, pace > .5f ? .05f : 0, .2f);
    Play(Wind, inverseLerp(6, 45, pace), .5f, 1, 0, .5f);
    auto& scrape = car_->scrape();
    float drags = inverseLerp(2, 20, length(scrape.velocity));
    Play(Scrape, scrape.hard ? drags : 0, .6f, .8f, 0, 1);
    Play(SoftScrape, scrape.hard ? 0 : drags, .6f, .8f, 0, 1);
    if (drags > 0 && scrape.hard && Time::now() > nextScratch_) {
        nextScratch_ = Time::now() + Chance::range(.2f, 1.4f);
        OneShot("VehicleAudio.scratchAudioClip", .95f);
    }

    float skid = 0, rough = 0;
    for (auto& wheel : car_->wheelData()) {
        if (!wheel.grounded) continue;
        if (feelOf(wheel.ground).soft) rough += length(wheel.contactVelocity) / 4;
        else skid += inverseLerp(2, 7, wheel.combinedTireSlip);
    }
    skid_ += (clamp01(skid) - skid_) * clamp01(20 * seconds);
    rough_ += (rough - rough_) * clamp01(10 * seconds);
    Play(Skid, skid_, .9f, .8f, 0, .75f);
    Play(Offroad, inverseLerp(.5f, 20, rough_), .3f, 2.5f, 0, .6f);
}

void VehicleAudio::onPhysicsStep() {
    if (!car_) return;
    auto& wheels = car_->wheelData();
    pressed_.resize(wheels.size());
    for (size_t i = 0; i < wheels.size(); i++) {
        float harder = wheels[i].downforce - std::exchange(pressed_[i], wheels[i].downforce);
        if (harder < bumpMinForceDelta || Time::now() < nextBump_) continue;
        nextBump_ = Time::now() + .12;
        OneShot("VehicleAudio.bumpAudioClip", lerp(.2f, .6f, inverseLerp(bumpMinForceDelta, bumpMaxForceDelta, harder)));
    }
}

void VehicleAudio::OnVehicleImpact(float speed) {
    if (speed < .5f) return;
    float hard = inverseLerp(.5f, 10, speed);
    OneShot(car_ && car_->lastImpact().hard ? "VehicleAudio.hardImpactAudioClip" : "VehicleAudio.softImpactAudioClip", lerp(.4f, 1, hard));
}
