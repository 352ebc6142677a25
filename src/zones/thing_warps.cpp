/*
 * Moves objects when the camera enters or leaves a zone, or when a marker goes out of sight. The
 * lists belong together by index, and the lists of places may be shorter than Obj.
 */
#include "zones/thing_warps.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "zones/zone_guests.hpp"

static const Register<EnterTriggerObjWarp> zone("EnterTriggerObjWarp", [](Fields<EnterTriggerObjWarp>& it) {
    it.field("Obj", &EnterTriggerObjWarp::Obj);
    it.field("MoveTrm", &EnterTriggerObjWarp::MoveTrm);
    it.field("ReturnTrm", &EnterTriggerObjWarp::ReturnTrm);
    it.field("MovePos", &EnterTriggerObjWarp::MovePos);
    it.field("MoveRotation", &EnterTriggerObjWarp::MoveRotation);
    it.field("ResetScale", &EnterTriggerObjWarp::ResetScale);
    it.field("ReturnOnExit", &EnterTriggerObjWarp::ReturnOnExit);
});
static const Register<WarpObjOnVisibleDummy> marker("WarpObjOnVisibleDummy", [](Fields<WarpObjOnVisibleDummy>& it) { it.field("WarpObj", &WarpObjOnVisibleDummy::WarpObj); });

static Ref<Object> placeOf(const std::vector<Ref<Object>>& places, size_t i) { return i < places.size() ? places[i] : Ref<Object>(); }

// An empty thing or place changes nothing. The index must lie within Obj.
void EnterTriggerObjWarp::put(size_t i, const Ref<Object>& place) {
    if (!Obj[i] || !place) return;
    Obj[i]->setPose(place->position(), place->rotation());
    if (ResetScale) Obj[i]->setLocalScale(place->localScale());
}

void EnterTriggerObjWarp::onTriggerEnter(const Contact& eye) {
    if (!isEye(eye)) return;
    for (size_t i = 0; i < Obj.size(); i++) {
        // A place object goes before MovePos. With three things, one MoveTrm and two MovePos, the
        // first takes its place, the second MovePos[1], and the third stays.
        if (auto place = placeOf(MoveTrm, i)) put(i, place);
        else if (Obj[i] && i < MovePos.size()) Obj[i]->setPose(MovePos[i], i < MoveRotation.size() ? Quat::angles(MoveRotation[i]) : Obj[i]->rotation());
    }
}

void EnterTriggerObjWarp::onTriggerLeave(const Contact& eye) {
    // Earlier poses are not remembered: without a ReturnTrm a thing stays where it was put.
    if (!isEye(eye) || !ReturnOnExit) return;
    for (size_t i = 0; i < Obj.size(); i++) put(i, placeOf(ReturnTrm, i));
}

void WarpObjOnVisibleDummy::onUnseen() {
    if (WarpObj) WarpObj->setPosition(object()->position());
}
