/*
 * Simulates an automatic gearbox from the turning of the driven wheels and sets the pitch and
 * volume of eight loops by it, by slip, scraping and speed; bumps, impacts, scratches and the
 * turbo's sigh are single shots. In onStep, Shift settles gear_ and rpm_, the Hear methods work
 * from there, and only then are previousGear_ and lastThrottle_ brought up to date. Loops go
 * through PlayAt, single shots through PlayOnce; both leave out what is quieter than .01. Bumps
 * are found in onPhysicsStep, impacts arrive as events between onEnable and onDisable.
 */
#include "vehicles/vehicle_audio.hpp"

#include "platform/events.hpp"
#include "platform/physics.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "vehicles/ground_material.hpp"
#include "vehicles/vehicle_controller.hpp"

using A = VehicleAudio;
static const RegisterRecord<A::Engine> engine([](Fields<A::Engine>& it) {
    using E = A::Engine;
    it.field("idleRpm", &E::idleRpm);
    it.field("idlePitch", &E::idlePitch);
    it.field("idleVolume", &E::idleVolume);
    it.field("maxRpm", &E::maxRpm);
    it.field("maxPitch", &E::maxPitch);
    it.field("maxVolume", &E::maxVolume);
    it.field("throttleRpmBoost", &E::throttleRpmBoost);
    it.field("throttleVolumeBoost", &E::throttleVolumeBoost);
    it.field("wheelsToEngineRatio", &E::wheelsToEngineRatio);
    it.field("gears", &E::gears);
    it.field("gearDownRpm", &E::gearDownRpm);
    it.field("gearUpRpm", &E::gearUpRpm);
    it.field("gearUpRpmRate", &E::gearUpRpmRate);
    it.field("gearDownRpmRate", &E::gearDownRpmRate);
    it.field("volumeChangeRateUp", &E::volumeChangeRateUp);
    it.field("volumeChangeRateDown", &E::volumeChangeRateDown);
});
static const RegisterRecord<A::EngineExtras> extras([](Fields<A::EngineExtras>& it) {
    using E = A::EngineExtras;
    it.field("hasTurbo", &E::hasTurbo);
    it.field("turboMinRpm", &E::turboMinRpm);
    it.field("turboMaxRpm", &E::turboMaxRpm);
    it.field("turboMinPitch", &E::turboMinPitch);
    it.field("turboMaxPitch", &E::turboMaxPitch);
    it.field("turboMaxVolume", &E::turboMaxVolume);
    it.field("turboRequiresThrottle", &E::turboRequiresThrottle);
    it.field("turboDumpMinRpm", &E::turboDumpMinRpm);
    it.field("turboDumpMinInterval", &E::turboDumpMinInterval);
    it.field("turboDumpMinThrottleTime", &E::turboDumpMinThrottleTime);
    it.field("turboDumpVolume", &E::turboDumpVolume);
    it.field("transmissionMaxRatio", &E::transmissionMaxRatio);
    it.field("transmissionMinPitch", &E::transmissionMinPitch);
    it.field("transmissionMaxPitch", &E::transmissionMaxPitch);
    it.field("transmissionMinVolume", &E::transmissionMinVolume);
    it.field("transmissionMaxVolume", &E::transmissionMaxVolume);
});
static const RegisterRecord<A::Wheels> wheels([](Fields<A::Wheels>& it) {
    using W = A::Wheels;
    it.field("skidMinSlip", &W::skidMinSlip);
    it.field("skidMaxSlip", &W::skidMaxSlip);
    it.field("skidMinPitch", &W::skidMinPitch);
    it.field("skidMaxPitch", &W::skidMaxPitch);
    it.field("skidMaxVolume", &W::skidMaxVolume);
    it.field("offroadMinSpeed", &W::offroadMinSpeed);
    it.field("offroadMaxSpeed", &W::offroadMaxSpeed);
    it.field("offroadMinPitch", &W::offroadMinPitch);
    it.field("offroadMaxPitch", &W::offroadMaxPitch);
    it.field("offroadMinVolume", &W::offroadMinVolume);
    it.field("offroadMaxVolume", &W::offroadMaxVolume);
    it.field("bumpMinForceDelta", &W::bumpMinForceDelta);
    it.field("bumpMaxForceDelta", &W::bumpMaxForceDelta);
    it.field("bumpMinVolume", &W::bumpMinVolume);
    it.field("bumpMaxVolume", &W::bumpMaxVolume);
});
static const RegisterRecord<A::Impacts> impacts([](Fields<A::Impacts>& it) {
    using I = A::Impacts;
    it.field("minSpeed", &I::minSpeed);
    it.field("maxSpeed", &I::maxSpeed);
    it.field("minPitch", &I::minPitch);
    it.field("maxPitch", &I::maxPitch);
    it.field("randomPitch", &I::randomPitch);
    it.field("minVolume", &I::minVolume);
    it.field("maxVolume", &I::maxVolume);
    it.field("randomVolume", &I::randomVolume);
});
static const RegisterRecord<A::Drags> drags([](Fields<A::Drags>& it) {
    using D = A::Drags;
    it.field("minSpeed", &D::minSpeed);
    it.field("maxSpeed", &D::maxSpeed);
    it.field("minPitch", &D::minPitch);
    it.field("maxPitch", &D::maxPitch);
    it.field("minVolume", &D::minVolume);
    it.field("maxVolume", &D::maxVolume);
    it.field("scratchRandomThreshold", &D::scratchRandomThreshold);
    it.field("scratchMinSpeed", &D::scratchMinSpeed);
    it.field("scratchMinInterval", &D::scratchMinInterval);
    it.field("scratchMinPitch", &D::scratchMinPitch);
    it.field("scratchMaxPitch", &D::scratchMaxPitch);
    it.field("scratchMinVolume", &D::scratchMinVolume);
    it.field("scratchMaxVolume", &D::scratchMaxVolume);
});
static const RegisterRecord<A::Wind> wind([](Fields<A::Wind>& it) {
    using W = A::Wind;
    it.field("minSpeed", &W::minSpeed);
    it.field("maxSpeed", &W::maxSpeed);
    it.field("minPitch", &W::minPitch);
    it.field("maxPitch", &W::maxPitch);
    it.field("maxVolume", &W::maxVolume);
});
static const Register<VehicleAudio> type("VehicleAudio", [](Fields<VehicleAudio>& it) {
    it.field("engine", &A::engine);
    it.field("engineExtras", &A::engineExtras);
    it.field("wheels", &A::wheels);
    it.field("impacts", &A::impacts);
    it.field("drags", &A::drags);
    it.field("wind", &A::wind);
    it.field("skidRatioChangeRate", &A::skidRatioChangeRate);
    it.field("offroadSpeedChangeRate", &A::offroadSpeedChangeRate);
    it.field("offroadCutoutSpeed", &A::offroadCutoutSpeed);
    it.field("dragCutoutSpeed", &A::dragCutoutSpeed);
    it.field("turboRatioChangeRate", &A::turboRatioChangeRate);
    it.field("wheelsRpmChangeRateLimit", &A::wheelsRpmChangeRateLimit);
    it.handler("OnVehicleImpact", &A::OnVehicleImpact);
});

// ---- Its loudspeakers ----

static const char* const clips[] = {"VehicleAudio.engine.audioSource", "VehicleAudio.turboAudioSource", "VehicleAudio.transmissionAudioSource",
                                    "VehicleAudio.skidAudioSource", "VehicleAudio.offroadAudioSource", "VehicleAudio.hardDragAudioSource",
                                    "VehicleAudio.softDragAudioSource", "VehicleAudio.windAudioSource"};

static void hearFrom(SoundSource& source) {
    source.level = Level::Effects;
    source.spatial = 1;
    source.nearest = 6;
    source.farthest = 80;
}

void VehicleAudio::onEnable() {
    car_ = object()->get<VehicleController>();
    object()->events().listen("OnVehicleImpact", this, "OnVehicleImpact");
    // Shift puts all speeds beyond first gear into gear 2 or higher; with a limit of 1 its formula
    // would add a whole span to the revs.
    engine.gears = std::max(engine.gears, 2);
    rpmChangeRate_ = engine.gearUpRpmRate;
    wheelsRpm_ = 0;
    // The speakers outlive onDisable, so a second enabling reuses them instead of adding eight
    // more loops.
    if (speakers_) return;
    speakers_ = makeObject("Sounds", object());
    for (int i = 0; i < Loops; i++) {
        loops_[i] = speakers_->add<SoundSource>();
        loops_[i]->clip = Clip::find(clips[i]);
        loops_[i]->loop = true;
        loops_[i]->volume = 0;
        hearFrom(*loops_[i]);
    }
}

void VehicleAudio::onDisable() {
    object()->events().ignore("OnVehicleImpact", this, "OnVehicleImpact");
    Silence();
}

// Stops the loops only; single shots have their own objects and run out by themselves. The next
// PlayAt that is loud enough starts a loop again.
void VehicleAudio::Silence() {
    for (auto& loop : loops_)
        if (loop && loop->playing()) loop->stop();
}

// Blends pitch and volume by the same share, which callers work out from rpm, slip or speed. The
// minimum may exceed the maximum: a skid goes from pitch .9 down to .8. A loop that falls below
// .01 is stopped, yet its new pitch and volume are still stored.
void VehicleAudio::PlayAt(Loop loop, float share, float minPitch, float maxPitch, float minVolume, float maxVolume) {
    constexpr float heard = .01f;
    auto& source = loops_[loop];
    if (!source) return;
    source->pitch = lerp(minPitch, maxPitch, share);
    source->volume = lerp(minVolume, maxVolume, share);
    if (source->volume < heard) return source->playing() ? source->stop() : void();
    if (!source->playing()) source->play();
}

/// Below its slowest speed it fades in out of nothing.
void VehicleAudio::PlayBySpeed(Loop loop, float speed, float cutout, const Range& it) {
    // The branches meet at minSpeed, so there is no jump. With the default drags, speed 1 gives a
    // share near .5 and a volume near .4, speed 2 gives .8, and speed 11 gives .9.
    if (speed < cutout) PlayAt(loop, 0, 0, 0, 0, 0);
    else if (speed < it.minSpeed) PlayAt(loop, inverseLerp(cutout, it.minSpeed, speed), 0, it.minPitch, 0, it.minVolume);
    else PlayAt(loop, inverseLerp(it.minSpeed, it.maxSpeed, speed), it.minPitch, it.maxPitch, it.minVolume, it.maxVolume);
}

// Each shot gets an object of its own at the place it is heard from, so shots can overlap without
// disturbing the loops.
void VehicleAudio::PlayOnce(const char* clip, Vec3 at, float volume, float pitch) {
    constexpr float heard = .01f;
    auto sound = Clip::find(clip);
    if (!sound || volume < heard) return;
    auto place = makeObject("One shot audio", object());
    place->setPosition(at);
    auto source = place->add<SoundSource>();
    source->clip = sound;
    source->volume = volume;
    // Pitch also divides the playing time below, so it must stay above 0. A 2 s clip at pitch .5
    // lasts 4 s, and its object goes after that.
    source->pitch = std::max(pitch, .1f);
    hearFrom(*source);
    source->play();
    place->destroy(sound->seconds / source->pitch);
}

// ---- Each frame ----

void VehicleAudio::onStep() {
    float seconds = Time::step();
    // HearExtras divides by this time, so a step of 0 must not get through.
    if (!car_ || seconds <= 0) return;
    if (car_->paused()) return Silence();
    Shift(seconds);
    HearEngine(seconds);
    HearExtras(seconds);
    HearDrags();
    auto body = object()->get<Body>();
    PlayAt(WindLoop, inverseLerp(wind.minSpeed, wind.maxSpeed, body ? length(body->velocity()) : 0), wind.minPitch, wind.maxPitch, 0, wind.maxVolume);
    HearWheels(seconds);
    // Saved last: Shift and HearExtras both compare with the frame before, and saving earlier
    // would hide a change of gear from them.
    previousGear_ = gear_;
    lastThrottle_ = car_->throttleInput;
}

/// Nobody shifts: from each gear's top the engine falls back to where the next one pulls.
void VehicleAudio::Shift(float seconds) {
    float turns = 0, driven = 0;
    for (size_t i = 0; i < car_->wheels.size(); i++)
        if (car_->wheels[i].drive) turns += car_->wheelData()[i].angularVelocity, driven++;
    // Radians a second become degrees, and 6 degrees a second are one turn a minute: 10 rad/s is
    // about 95.5.
    float mean = driven > 0 ? degrees(turns / driven) / 6 : 0;             // turns a minute
    wheelsRpm_ = moveTowards(wheelsRpm_, mean, wheelsRpmChangeRateLimit * seconds);

    float turned = wheelsRpm_ * engine.wheelsToEngineRatio, wanted = std::abs(turned) + engine.idleRpm;
    // With the defaults, first gear covers turned from 0 to 4400 and each later one another 2500.
    // gearUpRpm must be above gearDownRpm, because span is a divisor.
    float first = engine.gearUpRpm - engine.idleRpm, span = engine.gearUpRpm - engine.gearDownRpm;
    if (std::abs(wheelsRpm_) < 1) gear_ = 0;
    else if (turned < 0) gear_ = -1;
    else if (turned < first) gear_ = 1;
    else {
        // At turned 5000, 600 past first gear, this gives gear 2 and 3100 rpm; at 7000 it gives
        // gear 3 and 2600. The top gear has no next one, so there the revs climb on until the
        // clamp at maxRpm.
        gear_ = std::min(static_cast<int>((turned - first) / span) + 2, engine.gears);
        wanted = engine.gearDownRpm + turned - first - span * static_cast<float>(gear_ - 2);
    }
    // The rate chosen at a change stays in force until the next change.
    if (gear_ != previousGear_) rpmChangeRate_ = gear_ > previousGear_ ? engine.gearUpRpmRate : engine.gearDownRpmRate;
    rpm_ = lerp(rpm_, std::clamp(wanted, 10.f, engine.maxRpm), rpmChangeRate_ * seconds);
    // The pedal's boost is kept apart from rpm_: HearEngine adds it to the sound, while the turbo
    // goes by rpm_ alone.
    rpmBoost_ = lerp(rpmBoost_, car_->throttleInput * engine.throttleRpmBoost, rpmChangeRate_ * seconds);
}

// Eases the engine's volume from what its source has now, so the source itself holds the state.
// The finished value goes to PlayAt as both minimum and maximum, which leaves the share to set
// only the pitch. With the defaults, 3300 rpm is a share of .5 and a pitch of .875; the volume
// aims for .5, or .9 at full throttle.
void VehicleAudio::HearEngine(float seconds) {
    auto& source = loops_[EngineLoop];
    if (!source) return;
    float pull = inverseLerp(engine.idleRpm, engine.maxRpm, rpm_ + rpmBoost_), before = source->volume;
    float loud = lerp(engine.idleVolume, engine.maxVolume, pull) + std::abs(car_->throttleInput) * engine.throttleVolumeBoost;
    loud = lerp(before, loud, (loud > before ? engine.volumeChangeRateUp : engine.volumeChangeRateDown) * seconds);
    PlayAt(EngineLoop, pull, engine.idlePitch, engine.maxPitch, loud, loud);
}

/// A turbo whistles, and sighs when its driver shifts up or lifts the foot.
void VehicleAudio::HearExtras(float seconds) {
    auto& it = engineExtras;
    // The transmission goes by wheel turns and not by gear, so its pitch rises evenly through the
    // shifts; with the defaults its full share is at 6000 * 5 * .9, or 27000.
    float gas = car_->throttleInput, most = engine.maxRpm * static_cast<float>(engine.gears) * it.transmissionMaxRatio;
    float whistles = inverseLerp(it.turboMinRpm, it.turboMaxRpm, rpm_) * (it.turboRequiresThrottle ? clamp01(gas) : 1);
    turboRatio_ = lerp(turboRatio_, it.hasTurbo ? whistles : 0, turboRatioChangeRate * seconds);
    PlayAt(Turbo, turboRatio_, it.turboMinPitch, it.turboMaxPitch, 0, it.turboMaxVolume);
    PlayAt(Transmission, std::abs(wheelsRpm_ * engine.wheelsToEngineRatio) / most, it.transmissionMinPitch, it.transmissionMaxPitch,
           it.transmissionMinVolume, it.transmissionMaxVolume);

    constexpr float foot = .5f, fast = -20, released = .2f;                // of the pedal, and a second
    // Must be taken before lastLowThrottle_ is renewed: it tells how long the pedal has been at .2
    // or more. The other way round, a full release would find 0 here and never bring a sigh.
    double now = Time::now(), pressed = now - lastLowThrottle_;
    if (gas < released) lastLowThrottle_ = now;
    // Leaving neutral or reverse is no upshift. A lift needs a fast drop: from 1 to .4 within .02
    // s is -30 a second and counts, within .05 s it is -12 and doesn't.
    bool shifts = previousGear_ > 0 && gear_ > previousGear_, lifts = gas < foot && (gas - lastThrottle_) / seconds < fast;
    if (!it.hasTurbo || !(shifts || lifts) || rpm_ <= it.turboDumpMinRpm) return;
    if (now - lastTurboDump_ <= it.turboDumpMinInterval || pressed <= it.turboDumpMinThrottleTime) return;
    lastTurboDump_ = now;
    PlayOnce("VehicleAudio.turboDumpClip", object()->position(), it.turboDumpVolume, 1);
}

void VehicleAudio::HearDrags() {
    auto& scrape = car_->scrape();
    float fast = length(scrape.velocity);
    Range range{drags.minSpeed, drags.maxSpeed, drags.minPitch, drags.maxPitch, drags.minVolume, drags.maxVolume};
    PlayBySpeed(HardDrag, scrape.hard ? fast : 0, dragCutoutSpeed, range);
    // The loop for the other kind of ground gets speed 0, which is below the default cutout, and
    // so stops at once.
    PlayBySpeed(SoftDrag, scrape.hard ? 0 : fast, dragCutoutSpeed, range);
    // The chance is drawn each frame: at .02 and 50 frames a second, about one draw a second
    // succeeds, and the interval below holds back those that follow too soon.
    if (fast <= drags.scratchMinSpeed || !scrape.hard || Chance::value() >= drags.scratchRandomThreshold) return;
    if (Time::now() - lastScratch_ <= drags.scratchMinInterval) return;
    lastScratch_ = Time::now();
    PlayOnce("VehicleAudio.scratchAudioClip", object()->toWorld(scrape.at), Chance::range(drags.scratchMinVolume, drags.scratchMaxVolume),
             Chance::range(drags.scratchMinPitch, drags.scratchMaxPitch));
}

/// Tyres squeal on hard ground and rumble over soft one.
void VehicleAudio::HearWheels(float seconds) {
    float skids = 0, rumbles = 0, soft = 0;
    for (auto& wheel : car_->wheelData()) {
        // Rumble is averaged over wheels on soft ground, while skids are added up over the others,
        // including wheels in the air.
        if (wheel.grounded && GroundMaterialManager::isSoft(wheel.ground)) rumbles += length(wheel.contactVelocity) + std::abs(wheel.tireSlip.y), soft++;
        else skids += inverseLerp(wheels.skidMinSlip, wheels.skidMaxSlip, wheel.combinedTireSlip);
    }
    skidRatio_ = lerp(skidRatio_, skids, skidRatioChangeRate * seconds);
    offroadSpeed_ = lerp(offroadSpeed_, soft > 1 ? rumbles / soft : 0, offroadSpeedChangeRate * seconds);
    PlayAt(Skid, skidRatio_, wheels.skidMinPitch, wheels.skidMaxPitch, 0, wheels.skidMaxVolume);
    PlayBySpeed(Offroad, offroadSpeed_, offroadCutoutSpeed,
                {wheels.offroadMinSpeed, wheels.offroadMaxSpeed, wheels.offroadMinPitch, wheels.offroadMaxPitch, wheels.offroadMinVolume, wheels.offroadMaxVolume});
}

// ---- Bumps ----

void VehicleAudio::onPhysicsStep() {
    // Measured for each wheel by itself, so one wheel's bump doesn't mute another's.
    constexpr double soonest = .03;
    if (!car_ || car_->paused()) return;
    auto& all = car_->wheelData();
    if (wheelStates_.size() != all.size()) wheelStates_.assign(all.size(), {});
    for (size_t i = 0; i < all.size(); i++) {
        auto& state = wheelStates_[i];
        // The new load is stored even if no bump follows, so two neighbouring steps are compared.
        // With the defaults, going from 3000 to 8000 N is 5000 harder, a share of .1875 and a
        // volume of .275.
        float harder = all[i].downforce - std::exchange(state.lastDownforce, all[i].downforce);
        if (harder <= wheels.bumpMinForceDelta || Time::now() - state.lastBumpTime <= soonest) continue;
        state.lastBumpTime = Time::now();
        PlayOnce("VehicleAudio.bumpAudioClip", all[i].hit.point, lerp(wheels.bumpMinVolume, wheels.bumpMaxVolume, inverseLerp(wheels.bumpMinForceDelta, wheels.bumpMaxForceDelta, harder)), 1);
    }
}

// Goes by lastImpact() and leaves the passed speed aside. With the defaults, speed 5.05 is a share
// of .5, so the volume lies between .65 and 1.05 and the pitch between .25 and .65.
void VehicleAudio::OnVehicleImpact(float) {
    auto& hit = car_->lastImpact();
    float speed = length(hit.velocity), hard = inverseLerp(impacts.minSpeed, impacts.maxSpeed, speed);
    if (speed <= impacts.minSpeed) return;
    PlayOnce(hit.hard ? "VehicleAudio.hardImpactAudioClip" : "VehicleAudio.softImpactAudioClip", object()->toWorld(hit.at),
             lerp(impacts.minVolume, impacts.maxVolume, hard) + Chance::range(-impacts.randomVolume, impacts.randomVolume),
             lerp(impacts.minPitch, impacts.maxPitch, hard) + Chance::range(-impacts.randomPitch, impacts.randomPitch));
}
