/*
 * Changes things and people when they touch an object: pushes them, smooths them, carries them
 * along, alters their size or ends their swim. The handlers first check who or what came, then act
 * at once. AddScale is the exception, as it works by steps and needs no contact. The mists share
 * one handler in MistTrigger, which decides who is affected and leaves the effect to Change.
 */
#include "combat/touch_triggers.hpp"

#include "characters/character_status.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "player/swim_and_dive.hpp"

static const Register<AddForceTrigger> force("AddForceTrigger", [](Fields<AddForceTrigger>& it) {
    it.field("Tags", &AddForceTrigger::Tags);
    it.field("Force", &AddForceTrigger::Force);
});
static const Register<AddScale> growth("AddScale", [](Fields<AddScale>& it) {
    it.field("MaxSize", &AddScale::MaxSize);
    it.field("Speed", &AddScale::Speed);
});
static const Register<ColliderToFrictionLess> smooth("ColliderToFrictionLess");
static const Register<OnCollisionParent> floorType("OnCollisionParent");
static const Register<SmallTrigger> smaller("SmallTrigger");
static const Register<BigFaceTrigger> bigHeads("BigFaceTrigger");
static const Register<SwimUnActive> ashore("SwimUnActive");

void AddForceTrigger::onTriggerEnter(const Contact& guest) {
    // Needs a body to push, and a tag from the list; with an empty list nobody is thrown.
    if (guest.otherBody && std::find(Tags.begin(), Tags.end(), guest.otherObject->tag()) != Tags.end()) guest.otherBody->push(Force);
}

void AddScale::onStep() {
    // Adds the same amount on all axes, but only x is compared. The last step may go a little
    // beyond: at Speed 1 and steps of 0.02 seconds, 0.99 becomes 1.01 and then stays.
    if (object()->localScale().x < MaxSize) object()->setLocalScale(object()->localScale() + Ones * (Speed * Time::step()));
}

void ColliderToFrictionLess::onCollisionEnter(const Contact& other) {
    // Both colliders must be known. The other one keeps this material after the contact ends.
    if (other.own && other.other) other.other->setMaterial(other.own->material());
}

// ---- A moving floor ----

static Ref<CharacterStatus> playerOf(const Contact& rider) {
    // Asks for the CharacterStatus already on boarding, because leaving needs its DefaultParent.
    return rider.otherObject && rider.otherObject->tag() == "Player" ? rider.otherObject->get<CharacterStatus>() : nullptr;
}

void OnCollisionParent::onCollisionEnter(const Contact& rider) {
    if (playerOf(rider)) rider.otherObject->setParent(object());
}
void OnCollisionParent::onCollisionLeave(const Contact& rider) {
    // Goes back to the usual parent, not to the one held just before boarding.
    if (auto who = playerOf(rider)) rider.otherObject->setParent(who->DefaultParent);
}

// ---- Mists ----

void MistTrigger::onTriggerEnter(const Contact& guest) {
    constexpr float lasts = 7;
    // The first touch by anything at all, even the player, starts the mist and its seven seconds;
    // later touches do not prolong them.
    if (!std::exchange(spreads_, true)) {
        if (auto mist = object()->get<Particles>()) mist->play();
        object()->destroy(lasts);
    }
    // Triggers are left out, so only a solid part of somebody counts.
    bool somebody = guest.other && !guest.other->isTrigger() && guest.otherObject && guest.otherObject->tag() != "Player";
    auto who = somebody ? guest.otherObject->get<CharacterStatus>() : nullptr;
    // A person may enter with several colliders or come back; the list makes sure that each is
    // changed once by this mist.
    if (!who || std::find(done_.begin(), done_.end(), guest.otherObject) != done_.end()) return;
    done_.push_back(guest.otherObject);
    Change(*who);
}

void SmallTrigger::Change(CharacterStatus& who) { who.ChangeSizeSmall(); }
void BigFaceTrigger::Change(CharacterStatus& who) { who.BigFaceStart(); }

// ---- Water ----

void SwimUnActive::onTriggerEnter(const Contact& swimmer) {
    auto swim = swimmer.otherObject ? swimmer.otherObject->get<Swim>() : nullptr;
    // Walking ashore without swimming touches this as well, so only an active swim is stopped.
    if (swim && swim->IsActive()) swim->StopAbility(true);
}
