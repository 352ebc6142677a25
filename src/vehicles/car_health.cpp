/*
 * Carries a vehicle from its first scratch to a wreck and back. Damage lets the base class take
 * the health off, then shows flash, smoke, fire and sounds by what is left, and at zero sets off
 * the explosion and BecomeWreck. That empties the seat, stops the parts that drive, and for all
 * but the player's own cars sets a timer for HideCar. Heal is the way back, and calls the timer
 * off. The flag wreck_ joins both ways: it keeps a vehicle from being wrecked twice and tells Heal
 * whether an agent has to take over again.
 */
#include "vehicles/car_health.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "town/town_music.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/street_ai_car.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_audio.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_standard_input.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

// A kind that is added to CarKind needs its word here too, or data cannot name it.
static const RegisterEnum<CarKind> kinds({{"None", CarKind::None}, {"MyCar", CarKind::MyCar}, {"MobCar", CarKind::MobCar},
                                          {"MobBike", CarKind::MobBike}, {"PatrolCar", CarKind::PatrolCar}, {"Heli", CarKind::Heli}});
// The handlers are called by these very words: later() uses RestoreMetallic and HideCar, and
// CarManager sends Repair. Whoever renames one must change the callers as well.
static const Register<CarHealth, Health> type("CarHealth", [](Fields<CarHealth>& it) {
    it.field("DamagedEffectON", &CarHealth::DamagedEffectON);
    it.field("DamageSE_ON", &CarHealth::DamageSE_ON);
    it.field("DamageVOICE_ON", &CarHealth::DamageVOICE_ON);
    it.field("DamageMaterialMetalic", &CarHealth::DamageMaterialMetalic);
    it.field("isEnemyRobot", &CarHealth::isEnemyRobot);
    it.field("DamageSE", &CarHealth::DamageSE);
    it.field("DamageVOICE", &CarHealth::DamageVOICE);
    it.field("BrokenSE", &CarHealth::BrokenSE);
    it.field("BrokenVOICE", &CarHealth::BrokenVOICE);
    it.field("DamageSmokeTrm", &CarHealth::DamageSmokeTrm);
    it.field("DamageFireTrm", &CarHealth::DamageFireTrm);
    it.field("BrokenFireTrm", &CarHealth::BrokenFireTrm);
    it.field("cartype", &CarHealth::cartype);
    it.field("OfThePolice", &CarHealth::OfThePolice);
    it.handler("Repair", &CarHealth::Repair);
    it.handler("RestoreMetallic", &CarHealth::RestoreMetallic);
    it.handler("HideCar", &CarHealth::HideCar);
});

// A part the vehicle lacks is passed over, so cars, bikes and helicopters can go through the same
// calls.
template<class T> static void enable(const Object& car, bool on) {
    if (auto part = car.get<T>()) part->setEnabled(on);
}

void CarHealth::onWake() {
    Health::onWake();
    visibility_ = object()->inChildren<IsRendered>(true);
}

void CarHealth::onStart() {
    auto cars = CarManager::Instance;
    if (!cars) return;
    // A vehicle of kind None is turned away by AddCar and stays unlisted.
    cars->AddCar(cartype, object());
    if (LoadResObjFlag && SettingManager::Instance && SettingManager::Instance->ContinueFlag) cars->LoadColor(object());
}

// ---- Hits ----

void CarHealth::Damage(float amount, Vec3 position, Vec3 force, float radius, Ref<Object> attacker, Ref<Object> hitObject) {
    // Without an IsRendered below it the vehicle counts as seen and can be hurt anywhere.
    if (visibility_ && !visibility_->isRendered && !isEnemyRobot) return;
    // Must come first: the flash, the smoke and the end are all decided by the health that is left
    // afterwards.
    Health::Damage(amount, position, force, radius, attacker, hitObject);
    if (DamageMaterialMetalic && m_CurrentHealth > 0 && !m_Invincible) FlashPaint();
    if (!DamagedEffectON) return;
    ShowDamage();
    auto sounds = SoundManager::Instance();
    if (sounds && DamageSE_ON && !DamageSE.empty()) sounds->PlaySeAtPoint(DamageSE, object()->position());
    if (DamageVOICE_ON) LetDriverCry(DamageVOICE);
    if (auto agent = object()->get<AgentController>(); agent && attacker && attacker->tag() == "Player") agent->Provoke(attacker);
    if (m_CurrentHealth > 0) return;
    // Further hits on a wreck explode again with the same effect, but wreck_ lets the rest happen
    // once. The explosion goes first because the cry in it needs the driver, whom BecomeWreck
    // throws out.
    ExplosionStart(false);
    if (!wreck_) BecomeWreck(attacker);
}

void CarHealth::FlashPaint() {
    auto body = object()->get<Shape>();
    // An empty list means the vehicle wears its own paint, flash_ that it is flashing already. Any
    // other material laid over it is left alone.
    if (!body || (!body->shared.empty() && body->shared[0] != flash_)) return;
    if (!flash_) flash_ = std::make_shared<Material>();
    body->shared = {flash_};
    glint_ = 1;
    // A beat still waiting from the last hit would run beside the new one, and the flash would
    // fade twice as fast.
    cancel("RestoreMetallic");
    RestoreMetallic();
}

void CarHealth::RestoreMetallic() {
    // The light starts at 1 + .8 = 1.8 and loses .08 with each beat, so the flash lasts about ten
    // beats, or .2 seconds. Then the list is emptied and the own paint shows again.
    constexpr float beat = .02f, fades = .1f, brightest = .8f;
    auto body = object()->get<Shape>();
    if (!body || body->shared.empty() || body->shared[0] != flash_) return;
    float light = 1 + brightest * glint_;
    flash_->setColour({light, light, light, 1});
    if (glint_ <= 0) return body->shared.clear();
    glint_ -= fades;
    later("RestoreMetallic", beat);
}

static Ref<Particles> effectOn(const Ref<Object>& original, const Ref<Object>& place, Object& vehicle) {
    if (!original) return {};
    constexpr Vec3 bonnet{0, .9f, 1.4f};
    // On a given place the effect sits at its very middle. Without one it hangs on the vehicle
    // itself, moved to where a bonnet would be.
    auto made = copy(original, place ? place : Ref<Object>(&vehicle));
    made->setLocalPosition(place ? Vec3{} : bonnet);
    auto grains = made->inChildren<Particles>(true);
    if (grains) grains->loop = true;
    return grains;
}

/// Smoke from a third of its strength down, fire from a tenth.
void CarHealth::ShowDamage() {
    auto effects = ParticleManager::Instance;
    if (!effects) return;
    auto show = [&](Ref<Particles>& effect, const Ref<Object>& original, const Ref<Object>& place, float share) {
        // With 300 at most, smoke begins below 100 and fire below 30. Heal asks the same question,
        // and so puts them out.
        bool on = m_CurrentHealth < m_MaxHealth * share;
        if (on && !effect) effect = effectOn(original, place, *object());
        // Only a change is passed on, so that smoke already rising does not start anew at each
        // hit.
        if (effect && on != effect->playing()) on ? effect->play() : effect->stop();
    };
    show(smoke_, effects->CarSmoke, DamageSmokeTrm, 1 / 3.f);
    show(fire_, effects->Fire, DamageFireTrm, .1f);
}

void CarHealth::ExplosionStart(bool newEffect) {
    auto effects = ParticleManager::Instance;
    // One effect is kept and used again, unless the caller wants a new one.
    if (effects && (!explosion_ || newEffect)) {
        explosion_ = effectOn(effects->ExplosiveShare, BrokenFireTrm ? BrokenFireTrm : DamageFireTrm, *object());
        if (explosion_) explosion_->loop = false;
    }
    if (explosion_) {
        // Chosen anew each time: the effect hangs on nothing after its first use and would
        // otherwise burst where it burst before.
        auto place = BrokenFireTrm ? BrokenFireTrm : DamageFireTrm ? DamageFireTrm : Ref<Object>(object());
        explosion_->object()->setParent({});           // it stays where the vehicle was
        explosion_->object()->setPosition(place->position() + Up * .8f);
        explosion_->play();
    }
    auto sounds = SoundManager::Instance();
    if (sounds) sounds->PlaySeAtPoint(BrokenSE.empty() ? "fireboo2" : BrokenSE, object()->position());
    LetDriverCry(BrokenVOICE);
}

void CarHealth::LetDriverCry(const std::string& voice) const {
    auto hits = object()->get<CarAttack>();
    // Either somebody other than the vehicle itself is named as driver, or a ChatEvent hangs below
    // it. Without a CarAttack nobody cries.
    bool driven = hits && (hits->m_Originator != object() || object()->inChildren<ChatEvent>());          // by a person, or for the town
    if (auto sounds = SoundManager::Instance(); sounds && driven && !voice.empty()) sounds->PlayVoiceAtPoint(voice, object()->position());
}

// ---- The wreck ----

void CarHealth::BecomeWreck(Ref<Object> attacker) {
    float burns = object()->get<AgentController>() ? 30 : 60;
    wreck_ = true;
    auto heli = object()->get<HelicopterController>();
    if (heli) heli->BreakBody();                       // it falls from where it is
    // Has to come before the parts are switched off, as the driver is known through CarAttack.
    ThrowOutDriver(attacker);
    if (auto traffic = object()->get<StreetAICar>(); traffic && traffic->enabled()) {
        traffic->JumpOut("Oh!My car was broken!", attacker);
        traffic->setEnabled(false);
    }
    // Everything but a helicopter is held where it stands. That one needs its moving body to fall.
    if (auto body = object()->get<Body>(); body && !heli) body->setKinematic(true);
    if (auto car = object()->get<VehicleController>()) {
        // Heal takes back this flag, but does not switch the controller on.
        car->BrokenFlag = true;
        car->setEnabled(false);
    }
    if (auto bike = object()->get<BikeControl>()) {
        bike->BrokenFlag = true;
        bike->setEnabled(false);
    }
    letAgentDrive(*object(), false);                   // nobody stays in a fire
    enable<CarAttack>(*object(), false);
    enable<VehicleStandardInput>(*object(), false);
    enable<VehicleAudio>(*object(), false);
    if (auto lamps = object()->get<VehicleTireEffects>()) {
        lamps->SirenOFF();
        lamps->setEnabled(false);
    }
    if (TownMusic::here()) TownMusic::now().BattleCntAdd(object(), false);
    // The player's own car stays as a wreck until it is mended. The timer is set only if none is
    // running.
    if (!object()->get<IsMyCar>() && !waitsFor("HideCar")) later("HideCar", burns);
}

/// Whoever sits in it gets out and runs, whatever it was.
void CarHealth::ThrowOutDriver(Ref<Object> attacker) {
    auto hits = object()->get<CarAttack>();
    // Kept in a variable of its own, because SetAttacker below clears the one in CarAttack while
    // the driver is still needed.
    auto driver = hits ? hits->m_Originator : Ref<Object>();
    if (!driver || driver == object()) return;
    hits->ChatOFF();
    hits->SetAttacker({});
    // The driver may have several of these abilities, but only one that is active is stopped.
    for (Ref<RidingAbility> ability : {Ref<RidingAbility>(driver->get<DriveOmbraVehicle>()), Ref<RidingAbility>(driver->get<RideBike>()), Ref<RidingAbility>(driver->get<RideHeli>())})
        if (ability && ability->IsActive()) ability->StopAbility(true);
    if (driver->tag() == "Player") return;
    if (auto speech = driver->get<ChatEvent>()) speech->Chat(Localize::FindChat("Oh!My car was broken!"), 4);
    // Someone knocked out stays lying. The others learn of the attacker before they start to run.
    if (auto mind = driver->get<CharacterAI>(); mind && !knockedOut(*mind)) {
        if (attacker) mind->AttackerAdd(attacker);
        mind->ChangeMoveMode(MoveMode::Runaway, true, true);
    }
}

void CarHealth::HideCar() {
    // Only switched off and not destroyed, so that a repair can bring it back.
    if (wreck_) object()->setActive(false);
}

// ---- And back ----

void CarHealth::Heal(float amount) {
    Health::Heal(amount);
    // Healing that leaves nothing above zero does not end a wreck, but a single point above it
    // does.
    if (!DamagedEffectON || m_CurrentHealth <= 0) return;
    ShowDamage();
    cancel("HideCar");
    if (auto car = object()->get<VehicleController>()) car->BrokenFlag = false;
    if (auto bike = object()->get<BikeControl>()) bike->BrokenFlag = false;
    if (auto heli = object()->get<HelicopterController>(); heli && heli->BrokenFlag) {
        heli->BrokenFlag = false;
        // In the air it must not tip over, so the rotation is held again before it is taken up.
        if (auto body = object()->get<Body>()) body->setFreeze(Body::Rotation);
        heli->Take(false);                             // it had fallen somewhere
    }
    // Read and cleared in one step. An agent gets the vehicle back only if it was a wreck, so
    // healing a scratch does not change who drives.
    if (std::exchange(wreck_, false)) letAgentDrive(*object(), true);
    enable<CarAttack>(*object(), true);
    enable<VehicleTireEffects>(*object(), true);
}
