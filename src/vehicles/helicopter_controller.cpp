/*
 * Flies a helicopter by its physics body. Each physics step smooths the stick into turn and ahead,
 * makes pushes and a rotation of these and the engine's force, and then sees to the burner. The
 * engine's force changes in one method, which takes rotors, blade disc and sounds along. Getting
 * in or out switches the body between moving and kinematic; while it is kinematic or the craft is
 * broken, the steps do nothing.
 */
#include "vehicles/helicopter_controller.hpp"

#include "combat/simple_turret.hpp"
#include "music/sound_manager.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/footing.hpp"
#include "vehicles/riding_abilities.hpp"

// A helicopter's flight: lift, turning, thrust and tilt, and how it meets the ground.

static const Register<HeliRotorController> rotor("HeliRotorController", [](Fields<HeliRotorController>& it) { it.field("Reverse", &HeliRotorController::Reverse); });
static const Register<HelicopterController> type("HelicopterController", [](Fields<HelicopterController>& it) {
    using H = HelicopterController;
    it.field("CameraOffset", &H::CameraOffset);
    it.field("CameraDownWhenFreeCamera", &H::CameraDownWhenFreeCamera);
    it.field("HasUpForceBurner", &H::HasUpForceBurner);
    it.field("TurnForce", &H::TurnForce);
    it.field("ForwardForce", &H::ForwardForce);
    it.field("ForwardTiltForce", &H::ForwardTiltForce);
    it.field("TurnTiltForce", &H::TurnTiltForce);
    it.field("turnTiltForcePercent", &H::turnTiltForcePercent);
    it.field("IsOnGround", &H::IsOnGround);
    it.field("BrokenFlag", &H::BrokenFlag);
    it.field("AttackButtonON", &H::AttackButtonON);
    it.field("activeControl", &H::activeControl);
    it.field("BurnerParticle", &H::BurnerParticle);
    it.field("Light", &H::Light);
    it.field("HeliLight", &H::HeliLight);
    it.field("CameraTargetFPS", &H::CameraTargetFPS);
    it.field("Pilot", &H::Pilot);
    it.field("MainRotorController", &H::MainRotorController);
    it.field("SubRotorController", &H::SubRotorController);
    it.handler("BurnerCheck", &H::BurnerCheck);
});
static const Register<HeliEnterTrigger, VehicleTrigger> zone("HeliEnterTrigger");

void HeliRotorController::onStep() {
    constexpr float hangs = 5, flies = 720, seen = .05f;       // degrees, and degrees a second from which they are straight
    if (speed_ > 0) object()->turn({0, (Reverse ? -speed_ : speed_) * Time::step(), 0});
    // The hang fades with speed: 5 degrees at rest, 2.5 at 360 degrees a second, none from 720 on.
    float bend = hangs * (1 - clamp01(speed_ / flies));
    // Once the bend is steady, the children need not be gone through on each step.
    if (std::abs(bend - bend_) < seen) return;
    bend_ = bend;
    for (auto& blade : object()->children())
        if (blade->name().starts_with("Blade")) blade->setLocalAngles({bend, blade->localAngles().y, 0});
}

bool HeliEnterTrigger::Invites() {
    auto heli = object()->inParents<HelicopterController>(true);
    return heli && !heli->BrokenFlag && !heli->activeControl;
}

static void keepBladesOffPeople() {
    // Layer rules hold for the whole physics world, so the first helicopter to wake sets them for
    // all.
    static const bool done = [] {
        for (auto* people : {"Player", "Enemy", "CharacterCollider", "Ragdoll"}) Physics::ignoreLayers(layerNamed("CarCol"), layerNamed(people));
        return true;
    }();
    (void)done;
}

void HelicopterController::onWake() {
    body_ = object()->get<Body>();
    keepBladesOffPeople();
    if (auto disc = object()->findBelow("RotorDisc")) blades_ = disc->get<Collider>();
    // Remembered before anything moves the view, so that ResetCameraFPS can bring it back.
    if (CameraTargetFPS) seat_ = {CameraTargetFPS->localPosition(), CameraTargetFPS->localRotation()};
    if (auto cars = CarManager::Instance; cars && object()->active()) cars->AddCar(CarKind::Heli, object());
}

// Riders are let off before the object they ride is gone.
void HelicopterController::onDestroy() { RidingAbility::LetEverybodyOff(*object()); }

// ---- The engine ----

static Ref<SoundSource> speaker(Object& on, const char* clip) {
    auto made = makeObject(clip, &on)->add<SoundSource>();
    made->clip = Clip::find(clip);
    made->loop = true;
    made->volume = 0;
    made->level = Level::Effects;
    made->spatial = 1;
    made->nearest = 10;
    made->farthest = 160;
    return made;
}

// The speakers are made at the first switching on; switching off before that does nothing. The
// rotor starts silent, and SetEngineForce fades it in.
void HelicopterController::PlaySound(bool on) {
    if (!engine_ && on) {
        engine_ = speaker(*object(), "HelicopterController.EngineSound");
        rotor_ = speaker(*object(), "HelicopterController.HelicopterSound");
    }
    if (!engine_) return;
    engine_->volume = on;
    rotor_->volume = 0;
    on ? engine_->play() : engine_->stop();
    if (!on) rotor_->stop();
}

/// The engine whines until the rotor drowns it.
void HelicopterController::SetEngineForce(float force) {
    constexpr float flies = 5;
    // At a force of 9 the main rotor gets 720 degrees a second, just enough for straight blades;
    // the small one would get 3600 and is held at 3000.
    if (MainRotorController) MainRotorController->SetRotarSpeed(force * 80);
    if (SubRotorController) SubRotorController->SetRotarSpeed(force * 400);
    engineForce = force;
    // The disc can be hit only while the blades turn fast enough.
    if (blades_) blades_->setEnabled(force > flies);
    if (!engine_) return;
    // Volume a second: from a force of 5 on the rotor needs some 3.3 seconds to fade in fully,
    // below 5 it is gone in two thirds of a second.
    float quick = 1.5f * Time::step(), slow = .3f * Time::step();
    auto  fade = [](SoundSource& sound, float to, float by) {
        sound.volume = moveTowards(sound.volume, to, by);
        // A silent sound is stopped and not left running; it starts again as soon as its volume
        // rises.
        if (sound.volume <= 0 && sound.playing()) sound.stop();
        else if (sound.volume > 0 && !sound.playing()) sound.play();
    };
    fade(*engine_, force < flies, force < flies ? quick : slow);
    fade(*rotor_, force >= flies, force < flies ? quick : slow);
    // In a hover, at 9.81, the engine's pitch is about 1.6, or 2.5 with a burner, and the rotor's
    // about 1.
    engine_->pitch = HasUpForceBurner ? std::clamp(force * .25f, 1.f, 5.f) : std::clamp(force / 6, .2f, 5.f);
    rotor_->pitch = HasUpForceBurner ? std::clamp(force / 10, .3f, 1.f) : std::clamp(force / 10, .5f, 1.2f);
}

/// Its flames answer at once and burn as long as the throttle is held.
void HelicopterController::Burn() {
    constexpr float least = .25f;              // seconds
    if (!HasUpForceBurner || BurnerCnt != 3 || (BurnerParticle && BurnerParticle->playing())) return;
    if (!BurnerParticle) {
        BurnerParticle = makeObject("Burner", object())->add<Particles>();
        BurnerParticle->effect = "HelicopterController.BurnerParticle";
        BurnerParticle->loop = true;
    }
    BurnerParticle->play();
    later("BurnerCheck", least);
}

void HelicopterController::BurnerCheck() {
    constexpr float again = .2f;
    // Each check uses up the 3. If the throttle has not set it again by the next check, .2 seconds
    // later, the flames go out.
    if (std::exchange(BurnerCnt, 2) == 3) return later("BurnerCheck", again);
    if (BurnerParticle) BurnerParticle->stop();
}

// ---- In the air ----

void HelicopterController::onPhysicsStep() {
    if (!body_ || body_->isKinematic() || BrokenFlag) return;
    float step = Time::step();
    // Comes first, so that the force it picks already lifts in this same step.
    if (lands) ComeDown();
    ReadStick(step);
    Fly(step);
    Burn();
    // The look for water is made on each tenth step only.
    if (++looked_ < 10) return;
    looked_ = 0;
    inWater = !Footing::isDry(object()->position());
    // Only a dry stand is remembered, with its heading but no tilt; Take puts the craft back there
    // when the pilot leaves.
    if (IsOnGround && !inWater) dry_ = {object()->position(), Quat::angles(0, object()->angles().y, 0)};
}

bool HelicopterController::wantsUp() { return TouchControls::held("Boost") || TouchControls::held("Fire2"); }

bool HelicopterController::wantsToGoOn() const {
    return std::abs(TouchControls::axis("Horizontal")) > .1f || std::abs(TouchControls::axis("Vertical")) > .1f || wantsUp();
}

/// A stick that is let go comes back to the middle by itself.
void HelicopterController::ReadStick(float step) {
    float x = activeControl && !lands ? std::clamp(TouchControls::axis("Horizontal"), -1.f, 1.f) : 0;
    float y = activeControl && !lands ? std::clamp(TouchControls::axis("Vertical"), -1.f, 1.f) : 0;
    // On the ground the stick neither turns nor pushes it; only the engine's force gets it off.
    if (IsOnGround) x = y = 0;
    // Full turn takes .63 seconds to build up and .42 to fade; ahead takes .83 and .56.
    turn_ = moveTowards(turn_, x, step * (x ? 1.6f : 2.4f));
    ahead_ = moveTowards(ahead_, y, step * (y ? 1.2f : 1.8f));
}

void HelicopterController::Fly(float step) {
    static constexpr struct { float force, drag; } air[] = {{2, 0}, {4, .1f}, {6, .2f}, {8, .5f}, {9, .7f}, {15, .9f}, {1e9f, 1}};
    float drag = 0;
    // The first row whose force lies above the engine's counts: 5 gives a drag of .2, 9.81 gives
    // .9. The last row catches all the rest.
    for (auto& row : air)
        if (engineForce < row.force) {
            drag = row.drag;
            break;
        }
    body_->setDrag(drag);
    // It leaves the ground only with more force than its weight and nothing left below. Until then
    // it is held upright.
    if (IsOnGround && engineForce > 9.9f && !IsGroundCheck()) IsOnGround = false;
    float mass = body_->mass(), push = ahead_ * ForwardForce * mass;
    // Upright lift: a tilt shows where it goes, it does not let it fall. Near its weight it hovers.
    constexpr float weight = 9.81f, holds = .35f;
    // Between 9.46 and 10.16 the lift carries the weight and brakes any rise or fall: sinking at 2
    // metres a second it becomes 12.81.
    bool hovers = !IsOnGround && std::abs(engineForce - weight) < holds;
    body_->push({0, (hovers ? weight - body_->velocity().y * 1.5f : engineForce) * mass, 0});
    // Heading alone, without the tilt, so that the thrust stays level. Backwards it has half the
    // strength.
    Quat level = Quat::angles(0, object()->angles().y, 0);
    body_->push(level * Vec3{0, 0, ahead_ > 0 ? push : push * .5f});
    // With the default 1.5, full speed ahead halves the turn, half speed leaves it as it is, and
    // flying backwards does not change it.
    float turn = lerp(turn_, turn_ * (turnTiltForcePercent - std::abs(ahead_)), std::max(0.f, ahead_));
    // Yaw is in degrees a second: full stick aims at 60 with the default TurnForce. The clamp
    // keeps a long step from overshooting.
    yaw_ += (TurnForce * turn * 20 - yaw_) * clamp01(step * TurnForce);
    roll_ += (turn_ * TurnTiltForce - roll_) * clamp01(2 * step);
    pitch_ += (ahead_ * ForwardTiltForce - pitch_) * clamp01(2 * step);
    if (IsOnGround) roll_ = pitch_ = yaw_ = 0;
    object()->setRotation(Quat::angles(pitch_, object()->angles().y + yaw_ * step, -roll_));
    // The rotation is set outright above; a spin left over from a collision would turn it further.
    body_->setAngularVelocity({});
}

/// Straight down, gently, until it stands.
void HelicopterController::ComeDown() {
    constexpr float sinks = -5, near = -1.6f, close = 6;
    // Once down, the engine runs out by .2 a step, from 5 to nothing in 25 steps.
    if (IsOnGround) return SetEngineForce(std::max(engineForce - .2f, 0.f));
    bool  low = Physics::ray(object()->position(), -Up, nullptr, close, Footing::layers(), Triggers::Ignore, object());
    float wanted = low ? near : sinks, now = body_->velocity().y;
    // Corrects the force by twice the error in speed. Sinking at 5 with ground close asks for
    // 16.61 and gets 14; hanging still high up gets the least, 5.
    SetEngineForce(std::clamp(9.81f + (wanted - now) * 2, 5.f, 14.f));
}

// ---- The ground ----

bool HelicopterController::IsGroundCheck() const {
    constexpr float radius = 1, reach = 1.817f;
    // The ball starts 1.4 above the origin, so its underside gets to about 1.42 below it.
    return Physics::sphere(object()->position() + Up * 1.4f, radius, -Up, nullptr, reach, Footing::layers(), Triggers::Ignore, const_cast<Object*>(object()));
}

void HelicopterController::onCollisionEnter(const Contact& hit) {
    if (!body_ || body_->isKinematic()) return;
    std::string tag = hit.other->object()->tag();
    // Bumping into people is no landing, nor is touching a wall with nothing to stand on below.
    if (tag == "Player" || tag == "Character 1" || tag == "Enemy" || !IsGroundCheck()) return;
    Land(hit.speed());
}

void HelicopterController::Land(float speed) {
    constexpr float hard = 14;                 // metres a second
    // Without this, a last touch of the ground at take-off would stop it and set it down again.
    if (engineForce > 10.5f && body_->velocity().y > -.5f) return;            // it is just taking off
    IsOnGround = true;
    StopRigidbody();
    // The exchange must come first, as it notes each landing. Hits at 15 and then 16 thump once; a
    // soft one in between lets the next hard one sound again.
    if (std::exchange(thumped_, speed > hard) || speed <= hard) return;
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe("don2");
}

void HelicopterController::StopRigidbody() {
    // The smoothed stick goes too, or it would push on after the stop.
    turn_ = ahead_ = 0;
    if (!body_) return;
    body_->setVelocity({});
    body_->setAngularVelocity({});
}

// ---- Whose it is ----

void HelicopterController::Take(bool on) {
    activeControl = on;
    lands = inWater = false;
    if (on) {
        // A first place to go back to, in case the pilot gets out before any dry landing.
        dry_ = {object()->position(), object()->rotation()};
        IsOnGround = IsGroundCheck();
        setEnabled(true);
    } else if (!BrokenFlag) {
        // Left whole, it goes back to its last dry stand, falls still and is switched off until
        // somebody takes it again.
        Footing::putDown(*object(), dry_);
        SetEngineForce(0);
        if (BurnerParticle) BurnerParticle->stop();
        IsOnGround = true;
        setEnabled(false);
    }
    // A wreck stays movable, so that it can go on falling after the pilot has left.
    if (body_) body_->setKinematic(!on && !BrokenFlag);
}

void HelicopterController::BreakBody() {
    // From here on the physics steps return early, so nothing holds it upright any more; with its
    // freezes lifted the body tumbles freely, even if it was parked.
    BrokenFlag = true;
    SetEngineForce(0);
    activeControl = false;
    if (!body_) return;
    body_->setKinematic(false);
    body_->setFreeze(Body::None);
}

void HelicopterController::SetFPSMode(bool on, bool withLamp) {
    if (withLamp) HeadLampONOFF(!on);
}

void HelicopterController::ResetCameraFPS() {
    if (CameraTargetFPS) CameraTargetFPS->setLocalPose(seat_.at, seat_.turn);
}

void HelicopterController::HeadLampONOFF(bool on) {
    if (Light) Light->setActive(on);
}

void HelicopterController::Attack() {
    if (auto turret = AttackButtonON ? object()->inChildren<SimpleTurret>(true) : nullptr) turret->CheckForAttack();
}
