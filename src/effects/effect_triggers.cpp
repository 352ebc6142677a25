/*
 * Begins and ends effects at places in the town: fires and steam when their object starts, playing
 * or resting as the player enters and leaves, splashes when something falls in. New effects come
 * from ParticleManager::Instance, and the places that need it do nothing without it. A shower
 * keeps the water and the washing movement it got on entry, because leaving and destruction have
 * to undo them. FollowStep and RemoveHighlight are run by name through later(), so they are
 * registered as handlers.
 */
#include "effects/effect_triggers.hpp"

#include "effects/particle_manager.hpp"
#include "music/sound_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/guest.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "things/color_changed_script.hpp"
#include "things/placed_text.hpp"
#include "town/town_player.hpp"
#include "zones/household.hpp"

static const Register<FirePos> fire("FirePos", [](Fields<FirePos>& it) {
    it.field("AutoMake", &FirePos::AutoMake);
    it.field("Smoke", &FirePos::Smoke);
    it.field("Kind", &FirePos::Kind);
});
static const Register<YugePos> steam("YugePos", [](Fields<YugePos>& it) {
    it.field("AutoMake", &YugePos::AutoMake);
    it.field("YugeFuro", &YugePos::YugeFuro);
    it.field("YugeShort", &YugePos::YugeShort);
});
static const Register<ParticleONOFFTrigger> onOff("ParticleONOFFTrigger", [](Fields<ParticleONOFFTrigger>& it) {
    it.field("ON", &ParticleONOFFTrigger::ON);
    it.field("Exit", &ParticleONOFFTrigger::Exit);
});
static const Register<ParticleStopTrigger> rests("ParticleStopTrigger");
static const Register<ParticleParentSetStartTrigger> shower("ParticleParentSetStartTrigger", [](Fields<ParticleParentSetStartTrigger>& it) {
    it.field("ParticleObj", &ParticleParentSetStartTrigger::ParticleObj);
    it.field("pType", &ParticleParentSetStartTrigger::pType);
    it.field("MakeForce", &ParticleParentSetStartTrigger::MakeForce);
});
static const Register<WaterSurface> water("WaterSurface");
static const RegisterMembers<FollowTargetType> targets;
static const Register<FollowTarget> follow("FollowTarget", [](Fields<FollowTarget>& it) {
    it.field("mTargetType", &FollowTarget::mTargetType);
    it.handler("FollowStep", &FollowTarget::FollowStep);
});
static const Register<DeleteHighlightEffect> highlight("DeleteHighlightEffect", [](Fields<DeleteHighlightEffect>& it) {
    it.field("DelayTime", &DeleteHighlightEffect::DelayTime);
    it.handler("RemoveHighlight", &DeleteHighlightEffect::RemoveHighlight);
});

// ---- Fire and steam ----

void FirePos::onStart() {
    if (!AutoMake) return;
    // With a DanroActionTrigger among the parents, that one is told to make the fire, and this
    // method leaves before Smoke can change Kind.
    if (auto fireplace = object()->inParents<DanroActionTrigger>()) return fireplace->Make();
    // Smoke replaces whatever Kind was set, but only on this path: a direct call of Make() takes
    // Kind as it stands.
    if (Smoke) Kind = ParticleKind::YugeFuro;
    Make();
}

void FirePos::Make() {
    if (auto maker = ParticleManager::Instance) maker->MakeParticle(object(), Kind, false, false);
}

void YugePos::onStart() {
    // Without AutoMake the maker is left null, so one test below covers both reasons to make
    // nothing.
    auto maker = AutoMake ? ParticleManager::Instance : nullptr;
    auto made = maker ? maker->MakeParticle(object(), YugeFuro ? ParticleKind::YugeFuro : ParticleKind::Yuge, false, false) : nullptr;
    // Steam is a fresh copy and not from a pool, so thinning it here changes neither the template
    // nor other steam.
    if (auto grains = made && YugeShort ? made->get<Particles>() : nullptr) grains->rate = grains->size = 0.6f;
}

// ---- As the player comes ----

static void play(Object& from, bool on) {
    if (auto grains = from.get<Particles>()) on ? grains->play() : grains->stop();
}

void ParticleONOFFTrigger::onTriggerEnter(const Contact& guest) {
    if (isPlayer(guest)) play(*object(), ON);
}
void ParticleONOFFTrigger::onTriggerLeave(const Contact& guest) {
    // With ON and Exit both true, coming plays and leaving stops; with ON false it is the other
    // way round. Without Exit the effect stays as the entry left it.
    if (Exit && isPlayer(guest)) play(*object(), !ON);
}

void ParticleStopTrigger::onTriggerEnter(const Contact& guest) {
    if (isPlayer(guest)) play(*object(), false);
}
void ParticleStopTrigger::onTriggerLeave(const Contact& guest) {
    if (isPlayer(guest)) play(*object(), true);
}

using Rain = ParticleParentSetStartTrigger;

void Rain::onTriggerEnter(const Contact& guest) {
    auto maker = ParticleManager::Instance;
    if (!isPlayer(guest) || !maker) return;
    // Chosen once and kept for later visits. Water set beforehand is used as it is; another pType
    // with no water set ends at the next line.
    if (!ParticleObj && pType == ParticleKind::Shower) ParticleObj = MakeForce ? copy(Resources::object("Particle/ShowerWater03")) : maker->SharedShower();
    if (!ParticleObj) return;
    // Has to follow the choice of water. The true reaches hidden parts too, as the water may still
    // be inactive here.
    if (auto paint = object()->inParents<ColorChangedScript>(); paint && paint->Changed)
        for (auto& water : ParticleObj->allInChildren<Particles>(true)) water->colour = paint->color;
    // Shared water moves to the shower that was entered last, so another one may lose it while
    // somebody still stands there.
    ParticleObj->setParent(object(), Object::Keep::Local);
    ParticleObj->setLocalPose({}, {});
    ParticleObj->setActive(true);
    play(*ParticleObj, true);
    // The handle is kept so that leaving can end the movement; a guest without this controller
    // just gets wet.
    if (auto motor = guest.otherObject->get<RigidbodyCharacterController>()) washes_ = std::make_shared<Playing>(motor->play({.upper = "shower_otoko", .walks = true}));
}

/// What has left the shower head still falls.
void Rain::onTriggerLeave(const Contact& guest) {
    if (!isPlayer(guest) || !ParticleObj) return;
    // Shared water may hang from another shower by now, and stopping it would turn that one off.
    // The washing below ends in either case.
    if (ParticleObj->parent() == object()) play(*ParticleObj, false);
    if (washes_) washes_->end();
}

void Rain::onDestroy() {
    // Shared water is taken off and hidden before this object goes, so the next shower can use it.
    // Water of its own stays attached.
    if (MakeForce || !ParticleObj || ParticleObj->parent() != object()) return;
    ParticleObj->setParent({});
    ParticleObj->setActive(false);
}

// ---- Water ----

void WaterSurface::onTriggerEnter(const Contact& falling) {
    constexpr float drop = 2, usual = 0.5f;            // metres a second; metres across
    auto maker = ParticleManager::Instance;
    // Upwards is positive: a body at -3 splashes, one wading in at -1 does not. Triggers and
    // colliders without a body are passed over.
    if (!maker || !falling.own || !falling.other || falling.other->isTrigger() || !falling.otherBody || falling.otherBody->velocity().y > -drop) return;
    Bounds body = falling.other->bounds();
    Vec3   at = body.middle();
    // The splash belongs on top of the water, not at the middle of what fell.
    at.y = falling.own->bounds().high.y;
    // A body 1 m across gives scale 2; one of 0.1 m would give 0.2 and is held at 0.4, one of 3 m
    // would give 6 and is held at 4.
    if (auto splash = maker->Play(maker->WaterSplashShare, at)) splash->setLocalScale(Ones * std::clamp(body.size().x / usual, 0.4f, 4.f));
    if (auto sounds = SoundManager::Instance()) sounds->PlaySeAtPoint("WaterSplashShare", at);
}

// ---- Over one's head ----

void FollowTarget::FollowStep() {
    // Asked for first, so the following goes on even while there is no camera or player yet.
    later("FollowStep", 0.1f);
    auto player = TownPlayer::here();
    auto camera = Camera::main();
    if (mTargetType == FollowTargetType::Camera && camera) {
        object()->setPose(camera->object()->position() + Up * 1.4f, camera->object()->rotation());
        // Added to the local position, so this metre runs along the parent's axes. It does not
        // pile up, because setPose starts afresh in each round.
        object()->setLocalPosition(object()->localPosition() + Forward);
    } else if (mTargetType == FollowTargetType::Player && player && player->m_Charactertransform)
        object()->setPosition(player->m_Charactertransform->position() + Up * 3);
}

void DeleteHighlightEffect::RemoveHighlight() {
    if (auto letters = object()->inChildren<PlacedText>(true)) letters->setPicked({});
    // Hidden parts are included, so none shows its line again when it is switched on later.
    for (auto& one : object()->allInChildren<Renderer>(true)) one->border = {0, 0, 0, 0};
    destroy();
}
