// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "events/door_open.hpp"
#include "events/elevator.hpp"
#include "events/enter_area.hpp"
#include "events/impulse.hpp"
#include "events/park.hpp"
#include "events/school_events.hpp"
#include "events/shows.hpp"
#include "events/switch_select_trigger.hpp"
#include "platform/animation.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<EnterArea> enterAreaType("EnterArea", [](Fields<EnterArea>& it) {
    it.field("num", &EnterArea::num); it.field("AreaName", &EnterArea::AreaName);
});
static const Register<SuberidaiTrigger> suberidaiTriggerType("SuberidaiTrigger", [](Fields<SuberidaiTrigger>& it) {
    it.field("StartTrm", &SuberidaiTrigger::StartTrm);
});
static const Register<EventObjManager> eventObjManagerType("EventObjManager", [](Fields<EventObjManager>& it) {
    it.field("ZeimuKakusiLight", &EventObjManager::ZeimuKakusiLight);
    it.field("ZeimuKakusiSwitchTrigger", &EventObjManager::ZeimuKakusiSwitchTrigger);
});
static const Register<MikoshiIkPoints> mikoshiIkPointsType("MikoshiIkPoints", [](Fields<MikoshiIkPoints>& it) {
    it.field("Mirror", &MikoshiIkPoints::Mirror);
});
