#include "events/school_events.hpp"
#include "events/switch_select_trigger.hpp"
#include "platform/object.hpp"

static const Register<EventObjManager> type("EventObjManager", [](Fields<EventObjManager>& it) {
    it.field("ZeimuKakusiLight", &EventObjManager::ZeimuKakusiLight);
    it.field("ZeimuKakusiSwitchTrigger", &EventObjManager::ZeimuKakusiSwitchTrigger);
});
