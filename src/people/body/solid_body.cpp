/*
 * Works out one Grip for a body from everything that lays claim to it, and writes that to its
 * rigid body and colliders. holdBody, letGoOfBody and slipThrough change the HeldBody record and
 * then have settleBody apply the result. gripOn takes the first claim that answers, so two claims
 * are not mixed. slipPast works apart from this: it makes the capsule ignore one collider, and the
 * repeated EndSlips takes that back once the two are clear of each other.
 */
#include "people/body/solid_body.hpp"

#include "combat/condition.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_setup.hpp"
#include "vehicles/riding_abilities.hpp"

#include <optional>

// The name must stay the one that slipPast repeats and EndSlips cancels.
static const Register<HeldBody> type("HeldBody", [](Fields<HeldBody>& it) { it.handler("EndSlips", &HeldBody::EndSlips); });

bool drives(const Object& body) { return does<DriveOmbraVehicle>(body) || does<RideBike>(body) || does<RideHeli>(body); }

// ---- By what it does ----

/// Some seats move, or stand for their guest.
static Grip onSeat(const Sit& guest, const SitObject& seat) {
    // A kinematic seat pins only a guest with a ride ID. With m_RideID 0 the body stays pushable,
    // and only seat.Freeze holds more than its rotation.
    bool there = guest.m_RideID != 0, fixed = there && seat.IsKinematicON;
    return {.pushed = !fixed, .falls = false, .freeze = fixed || seat.Freeze ? Body::All : Body::Rotation, .solid = seat.ColliderON};
}

// Unlike on a seat, the body is frozen altogether even where the bed leaves it pushable.
static Grip inBed(const SleepObject& bed) { return {.pushed = !bed.IsKinematicON, .falls = false, .freeze = Body::All, .solid = bed.ColliderON}; }

// No value means that this ability has no say, and gripOn asks the next. That goes for sitting or
// sleeping without a seat or bed, too.
static std::optional<Grip> gripOf(const Ability& deed) {
    if (auto sit = dynamic_cast<const Sit*>(&deed)) return sit->m_SitObject ? std::optional(onSeat(*sit, *sit->m_SitObject)) : std::nullopt;
    if (auto sleep = dynamic_cast<const Sleep*>(&deed)) return sleep->m_SleepObject ? std::optional(inBed(*sleep->m_SleepObject)) : std::nullopt;
    // Fields left out keep the defaults of Grip, so this rider stays solid, unlike the one below.
    if (dynamic_cast<const SegwayRide*>(&deed)) return Grip{.pushed = false};
    if (dynamic_cast<const RidingAbility*>(&deed)) return Grip{.pushed = false, .solid = false};       // it bumps into nothing of its vehicle
    if (dynamic_cast<const Afloat*>(&deed) || dynamic_cast<const Fly*>(&deed)) return Grip{.falls = false};
    return {};
}

// ---- All together ----

static Grip gripOn(const Object& body, const RigidbodyCharacterController& motor, const HeldBody* held) {
    // The latest holder wins. If A holds and then B, the grip of B counts, and that of A comes
    // back when B lets go.
    if (held && !held->by.empty()) return held->by.back().grip;
    bool fallen = isFallen(body);
    // With its motor off a body is pinned before any ability is asked. A fallen one goes on, since
    // an active ability outranks the floor.
    if (!motor.enabled() && !fallen) return {.pushed = false, .falls = false, .freeze = Body::All, .solid = false};
    for (auto& one : motor.m_Abilities)                // the strongest first
        if (auto grip = one && one->m_Active ? gripOf(*one) : std::nullopt) return *grip;
    // Without colliders nothing would carry it, so its position is frozen along with its rotation.
    if (fallen) return {.freeze = Body::All, .solid = false};
    // Triggers rest on no floor: it has to be kinematic, or it would drop through the ground while
    // it slips.
    if (held && held->slips) return {.pushed = false, .passes = true};
    auto mind = body.get<CharacterAI>();
    return {.falls = !mind || mind->UseGravity};
}

void settleBody(Object& body) {
    auto motor = body.get<RigidbodyCharacterController>();
    auto still = body.get<CharacterFreezeOnStart>();
    if (!motor || body.dying() || (still && still->enabled() && still->RigidbodyFreeze)) return;             // as its template has it, until its first frame
    auto held = body.get<HeldBody>();
    // A holder that no longer exists cannot let go, so its entry is dropped before gripOn looks at
    // the last one.
    if (held) std::erase_if(held->by, [](auto& one) { return !one.who; });
    Grip grip = gripOn(body, *motor, held.get());
    if (auto mass = body.get<Body>()) {
        mass->setKinematic(!grip.pushed);
        mass->setUsesGravity(grip.falls);
        mass->setFreeze(grip.freeze);
    }
    auto settle = [&](auto& part) {
        if (!part) return;
        part->setEnabled(grip.solid);
        part->setTrigger(grip.passes);
    };
    settle(motor->m_CapsuleCollider);
    for (auto& trunk : motor->m_LinkedColliders) settle(trunk);
}

// ---- By others, and by itself ----

static HeldBody& heldBody(Object& body) {
    auto held = body.get<HeldBody>();
    return held ? *held : *body.add<HeldBody>();
}

void holdBody(Object& body, Ref<Object> by, Grip how) {
    heldBody(body).by.push_back({by, how});
    settleBody(body);
}

// Takes out every entry of that holder, so one call undoes several holds. If there was none, the
// body is not settled again.
void letGoOfBody(Object& body, const Object& by) {
    auto held = body.get<HeldBody>();
    if (held && std::erase_if(held->by, [&](auto& one) { return one.who == &by; })) settleBody(body);
}

bool isHeld(const Object& body) {
    auto held = body.get<HeldBody>();
    // Entries of holders that are gone stay until the next settleBody, so a list that is not empty
    // proves nothing.
    return held && std::ranges::any_of(held->by, [](auto& one) { return one.who.alive(); });
}

void slipThrough(Object& body, bool on) {
    // Comparing first spares a needless settling, and switching off somebody without a record does
    // not create one.
    if (on != (body.get<HeldBody>() && body.get<HeldBody>()->slips)) heldBody(body).slips = on, settleBody(body);
}

void slipPast(Object& body, Ref<Collider> other) {
    constexpr float often = 1;                 // seconds
    auto motor = body.get<RigidbodyCharacterController>();
    // A pair that is ignored already is left alone. Otherwise it could be listed twice, or
    // EndSlips would end what was set up elsewhere.
    if (!motor || !motor->m_CapsuleCollider || motor->m_CapsuleCollider->ignores(*other)) return;
    motor->m_CapsuleCollider->ignore(other);
    auto& held = heldBody(body);
    // Has to come before the push: only the first entry starts the timer, which then serves the
    // whole list.
    if (held.past.empty()) held.repeat("EndSlips", often, often);
    held.past.push_back(other);
}

void HeldBody::EndSlips() {
    constexpr float still = .05f, apart = .05f;        // metres
    auto capsule = object()->get<RigidbodyCharacterController>()->m_CapsuleCollider;
    Vec3 at = object()->position(), chest = at + Up * .8f;
    bool stands = distance(std::exchange(stood_, at), at) < still;
    std::erase_if(past, [&](auto& one) {
        if (!one) return true;
        bool touches = length(flat(one->closestPoint(chest) - chest)) < capsule->radius() * object()->scale().x + apart;
        // Near means within the capsule's scaled radius plus .05: with radius .3 at scale 1, under
        // .35. Such a collider stays ignored, unless this body has hardly moved since the last
        // look and the other has a motor. Then the two collide again although they still touch.
        if (touches && !(stands && one->object()->template get<RigidbodyCharacterController>())) return false;
        capsule->ignore(one, false);
        return true;
    });
    if (past.empty()) cancel("EndSlips");
}
