/*
 * Moves or carries characters that enter a zone, in three separate ways. The stage and the carrier
 * make the guest a child of their own object, so that it moves along, and hand it back through
 * goHome when it leaves. The pool only corrects a height, once, on entering. All three sort their
 * guests with isOneOf.
 */
#include "zones/carriers.hpp"

#include "people/abilities/hand_ik_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<RollingEnterTrigger> stage("RollingEnterTrigger", [](Fields<RollingEnterTrigger>& it) {
    it.field("Local", &RollingEnterTrigger::Local);
    it.field("plus", &RollingEnterTrigger::plus);
    it.field("loop", &RollingEnterTrigger::loop);
    it.field("reverse", &RollingEnterTrigger::reverse);
    it.field("KaitenJiku", &RollingEnterTrigger::KaitenJiku);
    it.field("RotateV", &RollingEnterTrigger::RotateV);
    it.field("speed", &RollingEnterTrigger::speed);
});
static const Register<SetParentTrigger> carrier("SetParentTrigger");
static const Register<PoolTransformUp>  pool("PoolTransformUp", [](Fields<PoolTransformUp>& it) {
    it.field("py", &PoolTransformUp::py);
    it.field("Player", &PoolTransformUp::Player);
});

// Triggers do not count, so a character's own zones neither board nor leave. The player passes
// only where the caller asks for it.
static bool isOneOf(const Contact& guest, bool player) {
    if (!guest.other || guest.other->isTrigger() || !guest.otherObject) return false;
    auto& tag = guest.otherObject->tag();
    return tag == "Character 1" || tag == "Enemy" || (player && tag == "Player");
}

// Without a CharacterStatus there is no parent to go back to, and the object is left with none.
static void goHome(Object& who) {
    auto status = who.get<CharacterStatus>();
    who.setParent(status ? status->DefaultParent : Ref<Object>());
}

// ---- A turning stage ----

void RollingEnterTrigger::onStart() {
    start_ = object()->localAngles();
    // The sign of speed is the direction from here on; a reversing stage flips it again at each
    // end.
    if (!plus) speed = -speed;
    setEnabled(false);
}

void RollingEnterTrigger::onTriggerEnter(const Contact& guest) {
    static constexpr Vec3 places[]{{0, 0, 0},        {0.5f, 0, 0},  {0.5f, 0, 0.5f},  {0, 0, 0.5f},    {-0.5f, 0, 0},
                                   {-0.5f, 0, -0.5f}, {0, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}};
    auto motor = isOneOf(guest, false) ? guest.otherObject->get<RigidbodyCharacterController>() : nullptr;
    // cnt is the index into places, so it must stay below nine. The search keeps a character with
    // several solid colliders from taking a second place.
    if (!motor || cnt >= static_cast<int>(std::size(places)) || std::ranges::find(riders, motor, &Rider::who) != riders.end()) return;
    guest.otherObject->setParent(object());
    guest.otherObject->setLocalPosition(places[cnt++]);
    riders.push_back({motor, motor->play(Motion::whole("RollingStage"))});
    setEnabled(true);
}

void RollingEnterTrigger::onTriggerLeave(const Contact& guest) {
    // The rider is looked up by its object, so a guest that never got a place leaves without any
    // effect.
    auto rider = isOneOf(guest, true) ? std::ranges::find_if(riders, [&](auto& one) { return one.who && one.who->object() == guest.otherObject.get(); }) : riders.end();
    if (rider == riders.end()) return;
    goHome(*guest.otherObject);
    rider->dance.end();
    riders.erase(rider);
    cnt--;
    // The stage halts where it is: angle is kept, and the next rider sets it going from there.
    if (cnt <= 0) setEnabled(false);
}

void RollingEnterTrigger::onPhysicsStep() {
    constexpr float degrees = 130;
    angle += speed * Time::step() * degrees;
    // With speed 0.7 the stage turns 91 degrees a second. When looping, the excess is carried
    // over: 361.3 with a limit of 359.9 becomes 1.4, and -361.3 becomes -1.4. When reversing, the
    // angle is set to the limit itself, so that the next step leads back inside instead of
    // flipping the speed again. With neither, the angle just grows.
    if (std::abs(angle) > RotateV) {
        float end = std::copysign(RotateV, angle);
        if (reverse) speed = -speed;
        angle = reverse ? end : loop ? angle - end : angle;
    }
    Vec3 turned{KaitenJiku == 0 ? angle : 0, KaitenJiku == 1 ? angle : 0, KaitenJiku == 2 ? angle : 0};
    if (Local) object()->setLocalAngles(start_ + turned);
    else object()->setAngles({start_.x + turned.x, 0, -90});
}

// ---- A moving thing ----

constexpr const char* Place = "dummy";

static bool walksHandInHand(const Object& who) { return who.get<HoldHandsMobMove>().alive(); }

void SetParentTrigger::onTriggerEnter(const Contact& guest) {
    // Each guest gets a holder of its own below the carrier, which onTriggerLeave knows by its
    // name.
    if (isOneOf(guest, true) && !walksHandInHand(*guest.otherObject)) guest.otherObject->setParent(makeObject(Place, object()));
}

void SetParentTrigger::onTriggerLeave(const Contact& guest) {
    if (!isOneOf(guest, true) || walksHandInHand(*guest.otherObject)) return;
    // The holder must be read before goHome replaces the parent. The name is checked because the
    // guest may have been given another parent meanwhile, which must not be destroyed.
    auto place = guest.otherObject->parent();
    goHome(*guest.otherObject);
    if (place && place->name() == Place) place->destroy();
}

// ---- The pool ----

void PoolTransformUp::onTriggerEnter(const Contact& guest) {
    if (!isOneOf(guest, Player)) return;
    Vec3 at = guest.otherObject->position();
    auto motor = guest.otherObject->get<RigidbodyCharacterController>();
    // Only the height changes: a guest at 1.2 is put at 1.919 with the default py, and one already
    // higher is left alone.
    if (at.y < py && motor) motor->SetPosition({at.x, py, at.z});
}
