/*
 * Registers the component and makes its light and switch trigger available as fields under their
 * member names.
 */
#include "events/school_events.hpp"
#include "platform/object.hpp"
#include "zones/switch_select_trigger.hpp"

static const Register<EventObjManager> type("EventObjManager", [](Fields<EventObjManager>& it) {
    it.field("ZeimuKakusiLight", &EventObjManager::ZeimuKakusiLight);
    it.field("ZeimuKakusiSwitchTrigger", &EventObjManager::ZeimuKakusiSwitchTrigger);
});
