/*
 * Trigger zones that act on whoever crosses their border: they move the player elsewhere, show or
 * hide objects, switch parts of the scenery for the eye, or darken the fog. All but the fog do
 * their work at once on entering or leaving. FogTrigger only notes the crossing in inside_ and
 * lets onStep move share_ towards 1 or 0, then switches itself off once the fog is back.
 */
#include "events/zones.hpp"

#include "core/town_scenery.hpp"
#include "events/zone_guests.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "player/guest.hpp"
#include "player/rigidbody_character_controller.hpp"

static const Register<WarpTrigger> warp("WarpTrigger", [](Fields<WarpTrigger>& it) {
    it.field("trm", &WarpTrigger::trm);
    it.field("Pos", &WarpTrigger::Pos);
});
static const Register<EnterVisibleTrigger> visible("EnterVisibleTrigger", [](Fields<EnterVisibleTrigger>& it) {
    it.field("Obj", &EnterVisibleTrigger::Obj);
    it.field("OnStartVisible", &EnterVisibleTrigger::OnStartVisible);
    it.field("UnVisible", &EnterVisibleTrigger::UnVisible);
});
static const Register<EnterTriggerObjActive> several("EnterTriggerObjActive", [](Fields<EnterTriggerObjActive>& it) {
    it.field("Tag", &EnterTriggerObjActive::Tag); it.field("objs", &EnterTriggerObjActive::objs); it.field("In", &EnterTriggerObjActive::In);
    it.field("Exit", &EnterTriggerObjActive::Exit); it.field("In_Active", &EnterTriggerObjActive::In_Active);
});
static const Register<EnterArea> area("EnterArea", [](Fields<EnterArea>& it) {
    it.field("num", &EnterArea::num);
    it.field("AreaName", &EnterArea::AreaName);
});
static const Register<FogTrigger> fog("FogTrigger", [](Fields<FogTrigger>& it) { it.field("EndDis", &FogTrigger::EndDis); });

// ---- Somewhere else ----

void WarpTrigger::onTriggerEnter(const Contact& guest) {
    auto motor = isPlayer(guest) ? guest.otherObject->get<RigidbodyCharacterController>() : nullptr;
    auto there = trm.empty() ? nullptr : World::find(trm);
    // A trm that isn't found stops the warp; Pos is used only when trm is empty.
    if (!motor || (!trm.empty() && !there)) return;
    getOff(*guest.otherObject);
    motor->SetPosition((there ? there->position() : Pos) + Up);
}

// ---- Shown and hidden ----

void EnterVisibleTrigger::onStart() {
    if (Obj && !OnStartVisible) Obj->setActive(false);
}
void EnterVisibleTrigger::onTriggerEnter(const Contact& guest) {
    if (Obj && isPlayer(guest)) Obj->setActive(!UnVisible);
}
void EnterVisibleTrigger::onTriggerLeave(const Contact& guest) {
    if (Obj && isPlayer(guest)) Obj->setActive(UnVisible);
}

void EnterTriggerObjActive::show(const Contact& guest, bool on) {
    if (!guest.otherObject || guest.otherObject->tag() != Tag) return;
    for (auto& one : objs)
        if (one) one->setActive(on);
}
void EnterTriggerObjActive::onTriggerEnter(const Contact& guest) {
    if (In) show(guest, In_Active);
}
void EnterTriggerObjActive::onTriggerLeave(const Contact& guest) {
    // Leaving sets the opposite of entering: with In_Active false, the objects go on entry and
    // come back on exit. In and Exit turn each half on separately.
    if (Exit) show(guest, !In_Active);
}

void EnterArea::onTriggerEnter(const Contact& eye) {
    if (isEye(eye)) TownScenery::VisibleArea(AreaName, num, true);
}
void EnterArea::onTriggerLeave(const Contact& eye) {
    if (isEye(eye)) TownScenery::VisibleArea(AreaName, num, false);
}

// ---- Into the dark ----

static bool drivesOrWalks(const Contact& guest) {
    // A car counts only with a RigidbodyCharacterController somewhere inside it, so an empty one
    // leaves the fog alone.
    return isPlayer(guest) || (guest.otherObject && guest.otherObject->tag() == "Car" && guest.otherObject->inChildren<RigidbodyCharacterController>());
}

void FogTrigger::onTriggerEnter(const Contact& guest) {
    if (!drivesOrWalks(guest)) return;
    inside_ = true;
    setEnabled(true);
}
void FogTrigger::onTriggerLeave(const Contact& guest) {
    // The step stays on, since the fog still has to fade back.
    if (drivesOrWalks(guest)) inside_ = false;
}

void FogTrigger::onStep() {
    constexpr float whole = 0.8f;              // seconds
    auto& now = Surroundings::now();
    // Only at 0 is the fog the outer one. Saving it when someone comes back halfway through the
    // fade would take a half-dark mix for the original.
    if (share_ == 0) {
        if (!inside_) return setEnabled(false);
        colour_ = now.fogColour;
        from_ = now.fogFrom;
        to_ = now.fogTo;
        most_ = now.fogMost;
    }
    // A full change takes 0.8 seconds: a step of 0.02 adds 0.025, and leaving at a share of 0.5
    // takes 0.4 seconds back.
    become(std::clamp(share_ + (inside_ ? Time::step() : -Time::step()) / whole, 0.f, 1.f));
}

void FogTrigger::become(float share) {
    constexpr Colour dark{0.03f, 0.03f, 0.05f, 1};
    auto& now = Surroundings::now();
    share_ = share;
    now.fogColour = lerp(colour_, dark, share);
    now.fogFrom = lerp(from_, 4.f, share);
    now.fogTo = lerp(to_, EndDis, share);
    now.fogMost = lerp(most_, 1.f, share);
}

void FogTrigger::onDisable() {
    // Switched off halfway, the zone has to put the outer fog back at once, as no further step
    // will.
    if (share_ > 0) become(0);
    inside_ = false;
}
