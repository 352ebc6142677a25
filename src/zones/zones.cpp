#include "zones/zones.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/town_scenery.hpp"
#include "zones/zone_guests.hpp"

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

// ---- Somewhere else ----

void WarpTrigger::onTriggerEnter(const Contact& guest) {
    auto motor = isPlayer(guest) ? guest.otherObject->get<RigidbodyCharacterController>() : nullptr;
    auto there = trm.empty() ? nullptr : World::find(trm);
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
    if (Exit) show(guest, !In_Active);
}

void EnterArea::onTriggerEnter(const Contact& eye) {
    if (isEye(eye)) TownScenery::VisibleArea(AreaName, num, true);
}
void EnterArea::onTriggerLeave(const Contact& eye) {
    if (isEye(eye)) TownScenery::VisibleArea(AreaName, num, false);
}
