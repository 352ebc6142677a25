// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "events/school_events.hpp"
#include "events/switch_select_trigger.hpp"
#include "platform/object.hpp"

static const Register<EventObjManager> eventObjManagerType("EventObjManager", [](Fields<EventObjManager>& it) {
    it.field("ZeimuKakusiLight", &EventObjManager::ZeimuKakusiLight);
    it.field("ZeimuKakusiSwitchTrigger", &EventObjManager::ZeimuKakusiSwitchTrigger);
});
