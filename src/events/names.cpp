// The names that data files use.
#include "events/door_open.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<DoorOpenType, DoorOpenType::Slide> doors;
static const RegisterMembers<DoorAxis, DoorAxis::Z>             axes;
