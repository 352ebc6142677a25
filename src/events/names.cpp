// The names that data files use.
#include "core/action_switch_type.hpp"
#include "events/door_open.hpp"
#include "platform/enum_members.hpp"

// Nothing here uses these three objects by name afterwards; constructing them during static
// initialisation is their whole purpose.
static const RegisterMembers<DoorOpenType, DoorOpenType::Slide> doors;
static const RegisterMembers<DoorAxis, DoorAxis::Z>             axes;
static const RegisterMembers<ActionSwitchType, ActionSwitchType::Ukiwa> switches;
