/*
 * Drives a motorbike by keeping its own pace_ and writing the body's velocity and rotation from
 * it. Each physics step reads the rider, picks gear and boost, changes pace_, and then steers,
 * follows the ground, leaves marks and looks for water, in that order, since the later parts use
 * what the earlier ones set. onStep only shows the result: wheels, lamps, flames and engine
 * sounds. Take switches between ridden and parked, and a parked one is kinematic, which ends the
 * physics step at once.
 */
#include "vehicles/bike_control.hpp"

#include "combat/health.hpp"
#include "combat/simple_turret.hpp"
#include "music/sound_manager.hpp"
#include "platform/physics.hpp"
#include "platform/show.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "town/town_hours.hpp"
#include "vehicles/footing.hpp"
#include "vehicles/ground_material.hpp"
#include "vehicles/handling.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/tire_marks_renderer.hpp"
#include "vehicles/tire_particle_emitter.hpp"

static const Register<BikeControl> type("BikeControl", [](Fields<BikeControl>& it) {
    using B = BikeControl;
    it.field("bikePower", &B::bikePower);
    it.field("brakePower", &B::brakePower);
    it.field("shiftPower", &B::shiftPower);
    it.field("gears", &B::gears);
    it.field("automaticGear", &B::automaticGear);
    it.field("shiftUpRPM", &B::shiftUpRPM);
    it.field("shiftDownRPM", &B::shiftDownRPM);
    it.field("idleRPM", &B::idleRPM);
    it.field("LimitForwardSpeed", &B::LimitForwardSpeed);
    it.field("LimitBackwardSpeed", &B::LimitBackwardSpeed);
    it.field("grip", &B::grip);
    it.field("turnRadius", &B::turnRadius);
    it.field("maxTurn", &B::maxTurn);
    it.field("maxWheelie", &B::maxWheelie);
    it.field("WheelBase", &B::WheelBase);
    it.field("enginePitch", &B::enginePitch);
    it.field("hasSiren", &B::hasSiren);
    it.field("AnimeState", &B::AnimeState);
    it.field("handling", &B::handling);
    it.field("speed", &B::speed);
    it.field("currentGear", &B::currentGear);
    it.field("NeutralGear", &B::NeutralGear);
    it.field("activeControl", &B::activeControl);
    it.field("BrokenFlag", &B::BrokenFlag);
    it.field("AttackButtonON", &B::AttackButtonON);
    it.field("Siren", &B::Siren);
    it.field("HeadLamp", &B::HeadLamp);
    it.handler("StopVehicle", &B::StopVehicle);
    it.handler("HeadLampONOFF", &B::HeadLampONOFF);
});

void BikeControl::onWake() {
    body_ = object()->get<Body>();
    bikeSteer = object()->findBelow("bikeSteer");
    headLightMesh = object()->findBelow("headLightMesh");
    brakeLightMesh = object()->findBelow("brakeLightMesh");
    SirenLamp = object()->findBelow("SirenLamp");
    // The order is front, then rear: onStep turns the first with the handlebar and only rolls the
    // second.
    wheels = {object()->findBelow("TireFL"), object()->findBelow("TireRL")};
    show(SirenLamp, false);
}

void BikeControl::Take(bool on) {
    activeControl = on;
    accelFwd = accelBack = steerAmount = 0;
    stops = inWater = false;
    if (on) {
        // The place of getting on counts as the first dry one, so getting off has somewhere to put
        // the motorbike even before StayDry has found another.
        dry_ = {object()->position(), object()->rotation()};
        currentGear = 1;
        NeutralGear = false;
        setEnabled(true);
    } else {
        Footing::putDown(*object(), dry_);
        SirenOFF();
        setEnabled(false);
        // What is left of the ride goes too, or the next rider would start with the old pace and
        // lean.
        pace_ = turns_ = steer_ = lean_ = tilt_ = wheelie_ = speed = 0;
    }
    if (body_) body_->setKinematic(!on);
}

void BikeControl::StopVehicle() {
    // pace_ has to go as well as the body's velocity, because the next step writes the velocity
    // anew from it.
    pace_ = turns_ = accelFwd = accelBack = steerAmount = 0;
    if (!body_) return;
    body_->setVelocity({});
    body_->setAngularVelocity({});
}

// ---- The step ----

void BikeControl::onPhysicsStep() {
    if (!body_ || body_->isKinematic()) return;
    float step = Time::step();
    ReadInput();
    ChangeGear();
    Boost(step);

    // A wall or a car that it ran into took some of its pace.
    float went = dot(flat(body_->velocity() - drift_), normalised(flat(object()->forward())));
    // Drift is taken off first, so that a moving floor doesn't count as driving. With a pace_ of
    // 20 and only 10 left in the body, 10 is below 16 and becomes the new pace; smaller losses are
    // ignored.
    if (std::abs(went) < std::abs(pace_) * .8f) pace_ = went;
    // Getting off brakes fully, whatever the pedal says. Rolling on hard ground at 20 metres a
    // second costs .25 + .24 = .49 metres a second in a second.
    float brakes = stops ? 1 : accelBack, rolls = .25f + softDrag_ + .0006f * pace_ * pace_;
    float back = WantsBack();
    // The same pedal brakes and reverses, so it is no brake while WantsBack answers with more than
    // 0.
    brakes_ = brakes > .1f && back == 0;
    // The usual 9 km/h are 2.5 metres a second, reached from standing in one second.
    if (back > 0) pace_ = moveTowards(pace_, -LimitBackwardSpeed / 3.6f * back, 2.5f * step);
    else if (brakes_) pace_ = moveTowards(pace_, 0, brakePower * softGrip_ * brakes * step);
    else {
        if (grounded) pace_ += Pull() / body_->mass() * accelFwd * step;
        // Gas while it rolls backwards first stops it with the strength of the brakes; otherwise
        // it just rolls out.
        pace_ = moveTowards(pace_, 0, (pace_ < 0 && accelFwd > 0 ? brakePower : rolls) * step);
    }
    speed = std::abs(pace_) * 3.6f;
    // Steer sets turns_, lean_ and wheelie_ for FollowGround, which in turn sets the ground for
    // Skid and StayDry. The grip that Steer uses is thus that of the step before.
    Steer(step);
    FollowGround(step);
    Skid();
    StayDry();
}

void BikeControl::ReadInput() {
    if (!activeControl) {
        accelFwd = accelBack = steerAmount = 0;
        return;
    }
    float both = TouchControls::axis("Vertical");
    // The axis and the button work side by side, and the stronger of the two wins.
    accelFwd = std::max(clamp01(both), clamp01(TouchControls::axis("Fire2")));
    accelBack = std::max(clamp01(-both), clamp01(TouchControls::axis("Fire3")));
    steerAmount = std::clamp(TouchControls::axis("Horizontal"), -1.f, 1.f);
    // The handling is looked up again once a second of real time, and only while somebody rides.
    if (Time::real() - tuned_ < 1) return;
    tuned_ = Time::real();
    Handling::refresh(*object(), handling);
}

/// By the brake once it stands; who changes gear by hand does it by the gas.
float BikeControl::WantsBack() const {
    constexpr float touched = .1f, rolls = .3f;
    // With automatic gears the brake asks for it, by hand the gas in reverse. Above .3 metres a
    // second forwards the answer is 0, so the automatic one brakes first.
    float pedal = automaticGear ? accelBack : currentGear == 0 && !NeutralGear ? accelFwd : 0;
    return !stops && pedal > touched && pace_ <= rolls ? pedal : 0;
}

/// The engine's turns follow the wheels' through the gear; each gear hands over before it runs out of breath.
void BikeControl::ChangeGear() {
    // At least one ratio has to be there: without it top is -1 and gears.back() has nothing to
    // give.
    int top = static_cast<int>(gears.size()) - 1;
    currentGear = std::clamp(currentGear, 0, top);
    if (automaticGear && pace_ < -.1f) currentGear = 0;
    else if (automaticGear && currentGear == 0) currentGear = 1;
    // With the usual ratios first gear reaches 3300 turns at about 33.4 km/h. Second then turns
    // 2200, well above the 1500 for shifting down, so it doesn't jump back. In neutral the gas
    // alone sets the turns.
    auto turns = [&](int gear) { return (NeutralGear ? accelFwd : speed / LimitForwardSpeed * gears[static_cast<size_t>(gear)] / gears.back()) * 5000; };
    // The engine follows by a tenth a step, while the shifting below goes by the turns themselves
    // and doesn't wait for it.
    motorRPM = motorRPM * .9f + std::clamp(turns(currentGear), idleRPM, 5500.f) * .1f;
    if (!automaticGear) return;
    if (currentGear && turns(currentGear) > shiftUpRPM && accelFwd > 0) ShiftUp();
    else if (currentGear > 1 && turns(currentGear) < shiftDownRPM) ShiftDown();
}

void BikeControl::ShiftUp() {
    if (Time::now() < nextShift_ || currentGear + 1 >= static_cast<int>(gears.size())) return;
    // By hand the way up from reverse has a stop in neutral: the first call only sets NeutralGear
    // and leaves gear 0, the second clears it and goes to first.
    NeutralGear = !automaticGear && currentGear == 0 && !NeutralGear;
    if (!NeutralGear) currentGear++;
    nextShift_ = Time::now() + .35f;
    PlayOnce("BikeControl.switchGear", .7f);
}

void BikeControl::ShiftDown() {
    // The automatic one stops at first here; ChangeGear puts it into reverse by its pace.
    if (Time::now() < nextShift_ || (currentGear == 0 && !NeutralGear) || (automaticGear && currentGear == 1)) return;
    // From first it comes to gear 0 in neutral, and the next call only clears NeutralGear, which
    // leaves reverse.
    if (!std::exchange(NeutralGear, false)) NeutralGear = --currentGear == 0;
    nextShift_ = Time::now() + .1f;
    PlayOnce("BikeControl.switchGear", .5f);
}

/// Ten seconds of it, and then it has to gather.
void BikeControl::Boost(float step) {
    constexpr float fast = 50, again = 20, burns = 10, gathers = 5;    // km/h; shares of 100, and a second
    // An empty boost stays off until more than 20 have gathered, which takes four seconds at 5 a
    // second. Without that gap it would stutter on and off near 0.
    if (powerShift <= 0) spent_ = true;
    else if (powerShift > again) spent_ = false;
    boosts_ = !spent_ && accelFwd > 0 && currentGear > 1 && speed > fast && TouchControls::held("Boost");
    powerShift = moveTowards(powerShift, boosts_ ? 0 : 100, (boosts_ ? burns : gathers) * step);
}

/// Newtons at full throttle. Every 250 turns of the engine have their own breath.
float BikeControl::Pull() const {
    static constexpr float breath[] = {.6f, .65f, .7f, .75f, .8f, .85f, .9f, 1, 1, .95f, .8f, .7f, .6f, .5f, .45f, .4f, .36f, .33f, .3f, .2f, .1f, .05f};
    // Reverse gets nothing from here, since onPhysicsStep moves it backwards by itself.
    if (speed >= LimitForwardSpeed || currentGear == 0) return 0;
    // 3300 turns give row 13 and a breath of .5. The engine may reach 5500, which would be row 22,
    // one past the last, hence the limit.
    auto row = std::min(static_cast<size_t>(motorRPM / 250), std::size(breath) - 1);
    return bikePower * (boosts_ ? shiftPower : 1) * gears[static_cast<size_t>(currentGear)] * breath[row] * softGrip_;
}

/// Slow, the handlebar sets the circle; fast, the tyres do.
void BikeControl::Steer(float step) {
    constexpr float hands = 5;
    steer_ = moveTowards(steer_, steerAmount, hands * step);
    // In radians a second: at 2 metres a second the circle allows 2 / 2.6 = .77, at 20 the grip
    // allows 9 / 20 = .45, and the smaller one counts. The floor of .1 keeps a standing motorbike
    // from dividing by zero.
    float fast = std::max(std::abs(pace_), .1f), most = std::min(fast / turnRadius, grip * softGrip_ / fast);
    // Rolling backwards, the same handlebar turns it the other way.
    turns_ = degrees(steer_ * most) * (pace_ < 0 ? -1.f : 1.f);
    // The lean balances the pull of the curve against gravity: 9 metres a second squared give
    // about 42.5 degrees, cut to the usual 42.
    float pull = radians(turns_) * pace_, wanted = std::clamp(degrees(std::atan(pull / 9.81f)), -maxTurn, maxTurn);
    lean_ += (wanted - lean_) * clamp01(7 * step);
    bool pullsAway = currentGear == 1 && accelFwd > .9f && pace_ > 2 && pace_ < 11, lifts = (boosts_ || pullsAway) && grounded && std::abs(steer_) < .3f;
    // The front comes down twice as fast as it goes up.
    wheelie_ += ((lifts ? maxWheelie : 0) - wheelie_) * clamp01((lifts ? 3 : 6) * step);
}

void BikeControl::FollowGround(float step) {
    constexpr float settles = 14, most = 5;
    float yaw = object()->angles().y + turns_ * step;
    Vec3  ahead = Quat::angles(0, yaw, 0) * Forward;
    auto  feet = Footing::of(*object(), object()->position(), ahead, WheelBase);
    grounded = feet.grounded;
    // Set back before each look, so a ground without a material drives like a hard one and nothing
    // soft lingers from the last step.
    softGrip_ = 1;
    softDrag_ = 0;
    soft_ = false;
    ground_ = feet.ground ? groundBelow(*feet.ground, object()->position()) : GroundKind::Hard;
    if (auto ground = GroundMaterialManager::GetGroundMaterial(ground_)) {
        softGrip_ = ground->grip;
        softDrag_ = ground->drag * ground->grip;
        soft_ = ground->surfaceType == SurfaceType::Soft;
    }
    tilt_ += (feet.slope - tilt_) * clamp01(settles * step);
    // Lifting the front about the rear wheel raises the middle by half the wheelbase times the
    // sine. The slope adds climbing speed: 10 metres a second up 10 degrees climb about 1.8.
    float lifted = std::sin(radians(wheelie_)) * WheelBase / 2, rises = std::tan(radians(feet.slope)) * pace_;
    Vec3  velocity = ahead * pace_;
    // Over a crest it flies on: the ground only pushes up.
    float follows = rises + (feet.height + lifted - object()->position().y) * settles, falls = body_->velocity().y + Physics::gravity().y * step;
    // On the ground the climb stays within 5 metres a second either way, which softens steps and
    // bumps; in the air the fall has no such limit.
    velocity.y = grounded ? std::clamp(std::max(follows, falls), -most, most) : falls;
    object()->setRotation(Quat::angles(-tilt_ - wheelie_, yaw, 0) * Quat::angles(0, 0, -lean_));
    drift_ = feet.drift;
    body_->setVelocity(velocity + drift_);
    // The rotation is set by hand above, so any spin left by a knock would turn it a second time.
    body_->setAngularVelocity({});
}

/// Who rides into the sea swims; the motorbike stands on the shore.
void BikeControl::StayDry() {
    constexpr int every = 10;
    // Looking for water is done in one step out of ten.
    if (++looked_ < every) return;
    looked_ = 0;
    inWater = !Footing::isDry(object()->position());
    // Only the yaw is kept, so that Take puts it down upright and not leaning as it was in the
    // curve.
    if (!inWater && grounded) dry_ = {object()->position(), Quat::angles(0, object()->angles().y, 0)};
}

// ---- What it leaves behind, shows and sounds like ----

void BikeControl::Skid() {
    constexpr float fast = 5, wide = .12f, black = .6f;
    // Three things leave marks: a full brake above 25 km/h, soft ground above 5, and full gas in
    // first gear between 2 and 14.
    bool skids = grounded && ((brakes_ && accelBack > .9f && speed > 25) || (soft_ && speed > fast) || (currentGear == 1 && accelFwd > .9f && speed < 14 && speed > 2));
    Vec3 at = object()->toWorld({0, 0, -WheelBase / 2});
    auto ground = skids ? GroundMaterialManager::GetGroundMaterial(ground_) : nullptr;
    // The number of the last mark belongs to the renderer of its ground, so other ground starts a
    // new line. Not skidding also sets it to -1, which leaves a gap between two skids.
    if (ground_ != markedGround_) lastMark_ = -1;
    markedGround_ = ground_;
    lastMark_ = ground && ground->marksRenderer ? ground->marksRenderer->AddMark(at, Up, 1, black, wide, lastMark_) : -1;
    lastSmoke_ = ground && ground->particleEmitter ? ground->particleEmitter->EmitParticle(at, {}, {}, 1, black, lastSmoke_) : -1;
    skids_ = skids;
}

void BikeControl::onStep() {
    constexpr float radius = .31f, blinks = .2f, lock = 30;
    float seconds = Time::step();
    if (activeControl && !automaticGear && TouchControls::pressed("GearUp")) ShiftUp();
    if (activeControl && !automaticGear && TouchControls::pressed("GearDown")) ShiftDown();
    // Kept within one turn, or the angle would grow without end and lose its precision.
    spin_ = std::fmod(spin_ + degrees(pace_ / radius) * seconds, 360.f);
    // The bar turns less the faster it goes: 30 degrees standing, 15 at 20 km/h, 7.5 at 60.
    bar_ += (steer_ * lock / (1 + speed / 20) - bar_) * clamp01(10 * seconds);
    if (wheels[0]) wheels[0]->setLocalRotation(Quat::angles(0, bar_, 0) * Quat::angles(spin_, 0, 0));
    if (wheels[1]) wheels[1]->setLocalRotation(Quat::angles(spin_, 0, 0));
    if (bikeSteer) bikeSteer->setLocalRotation(Quat::angles(0, bar_, 0));
    // It also glows while the motorbike stands, without any braking.
    show(brakeLightMesh, brakes_ || speed < 1);
    if (Siren && (flash_ += seconds) > blinks) {
        flash_ = 0;
        show(SirenLamp, !SirenLamp || !SirenLamp->activeSelf());
    }
    BurnBoost(seconds);
    PlayEngine();
}

void BikeControl::BurnBoost(float seconds) {
    constexpr float blazes = 10, seen = .05f;
    burns_ += ((boosts_ ? 1 : 0) - burns_) * clamp01(blazes * seconds);
    for (auto* flame : {&shiftParticle1, &shiftParticle2}) {
        // The flames are made at the first boost, so a motorbike that has not boosted yet has none
        // to look after.
        if (!*flame && !boosts_) return;
        if (!*flame) {
            auto exhaust = makeObject("Exhaust", object());
            exhaust->setLocalPose({flame == &shiftParticle1 ? -.16f : .16f, .26f, -.8f}, {});
            *flame = exhaust->add<Particles>();
            (*flame)->effect = flame == &shiftParticle1 ? "BikeControl.shiftParticle1" : "BikeControl.shiftParticle2";
        }
        (*flame)->rate = burns_;
        bool burns = burns_ > seen;
        // Called only on a change, so a burning flame isn't started anew in each frame.
        if (burns != (*flame)->playing()) burns ? (*flame)->play() : (*flame)->stop();
    }
}

/// Deep while it idles or slows down, bright while it pulls.
void BikeControl::PlayEngine() {
    static constexpr const char* clips[] = {"BikeControl.IdleEngine", "BikeControl.LowEngine", "BikeControl.HighEngine", "BikeControl.nitro",
                                          "BikeControl.brakeSound", "BikeControl.groundSound", "VehicleTireEffects.SirenSound"};
    // Idle stands for the whole set: it is empty before the first step and again after onDisable,
    // and then all the speakers are made.
    if (!sounds_[Idle]) {
        auto speakers = makeObject("Sounds", object());
        for (size_t i = 0; i < Sounds; i++) {
            sounds_[i] = speakers->add<SoundSource>();
            sounds_[i]->clip = Clip::find(clips[i]);
            sounds_[i]->loop = true;
            sounds_[i]->volume = i == Whine ? 1 : 0;
            sounds_[i]->level = Level::Effects;
            sounds_[i]->spatial = 1;
            sounds_[i]->nearest = i == Whine ? 12 : 5;
            sounds_[i]->farthest = i == Whine ? 200 : 80;
            // The loops run silently from the start and are only turned up and down; the siren
            // waits for SireONOFF.
            if (i != Whine) sounds_[i]->play();
        }
    }
    float revs = inverseLerp(idleRPM, shiftUpRPM, motorRPM), change = clamp01(8 * Time::step());
    // An upshift blocks the next one for .35 seconds, so the pulling sound drops out for the first
    // .2 of them. A downshift blocks for .1 and leaves no gap.
    bool  pulls = accelFwd > 0 && Time::now() >= nextShift_ - .15f;
    // One volume for each sound from Idle to Ground, in the order of the enum. Halfway up, at 1900
    // turns, revs is .5: idling wants .3 and pulling .9.
    float wanted[] = {1 - revs * 1.4f, revs > .05f && !pulls ? .7f : 0, revs > .05f && pulls ? .9f : 0, boosts_ ? .8f : 0, skids_ && !soft_ ? .7f : 0, soft_ && grounded && speed > 5 ? .6f : 0};
    for (size_t i = Idle; i <= Ground; i++) {
        sounds_[i]->volume += (clamp01(wanted[i]) - sounds_[i]->volume) * change;
        sounds_[i]->pitch = i >= Nitro ? 1 : enginePitch * (i == Idle ? 1 : lerp(.8f, 2, revs));
    }
}

void BikeControl::onDisable() {
    burns_ = 0;
    for (auto& flame : {shiftParticle1, shiftParticle2})
        if (flame) flame->stop();
    for (auto& sound : sounds_)
        if (sound) sound->stop();
    // Emptied so that PlayEngine makes new ones once the motorbike runs again; the old ones go
    // with their object below.
    for (size_t i = Idle; i <= Ground; i++) sounds_[i] = {};
    if (auto speakers = object()->find("Sounds")) speakers->destroy();
}

void BikeControl::onDestroy() { RidingAbility::LetEverybodyOff(*object()); }

void BikeControl::PlayOnce(const char* clip, float volume) {
    // Dividing makes up for the loudness of the engine sound that shares this source; the floor of
    // .1 keeps a silent one from dividing by zero.
    if (sounds_[High]) sounds_[High]->playOneShot(Clip::find(clip), volume / std::max(sounds_[High]->volume, .1f));
}

void BikeControl::HeadLampONOFF(bool on) {
    show(headLightMesh, on);
    show(HeadLamp, on);
}

void BikeControl::SireONOFF() {
    if (!hasSiren) {
        if (auto sounds = SoundManager::Instance()) sounds->PlaySe("car_horn1");
        return;
    }
    if (Siren) return SirenOFF();
    Siren = true;
    show(SirenLamp, true);
    if (sounds_[Whine]) sounds_[Whine]->play();
}

void BikeControl::SirenOFF() {
    // Take calls this for those whose siren is off too, and then the lamps must stay as they are.
    if (!std::exchange(Siren, false)) return;
    show(SirenLamp, false);
    if (sounds_[Whine]) sounds_[Whine]->stop();
    // By day the headlight goes out with the siren; at night it stays on.
    if (auto town = TownHours::here(); town && !town->isNight()) HeadLampONOFF(false);
}

void BikeControl::Attack() {
    if (auto turret = AttackButtonON ? object()->inChildren<SimpleTurret>(true) : nullptr) turret->CheckForAttack();
}

void BikeControl::onCollisionEnter(const Contact& hit) {
    constexpr float hard = 31.6f, hurts = 200, pause = .4f, soft = 1.5f;       // metres a second
    if (!enabled() || hit.speed() < soft || Time::now() < nextCrash_) return;
    // The pause holds for sound and damage alike, so one crash with several contacts hurts once.
    nextCrash_ = Time::now() + pause;
    PlayOnce("BikeControl.lowCrash", clamp01(hit.speed() / 12));
    auto health = object()->get<Health>();
    // 31.6 metres a second are about 114 km/h; slower crashes are only heard. A hit without points
    // counts at the motorbike's own position.
    if (health && hit.speed() > hard) health->Damage(hurts, hit.points.empty() ? object()->position() : hit.points[0].at, {}, 0, hit.otherObject, {});
}
