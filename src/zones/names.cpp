// The names by which data files and clips call things.
#include "platform/enum_members.hpp"
#include "zones/door_open.hpp"

static const RegisterMembers<DoorAxis>     axes;
static const RegisterMembers<DoorOpenType> doors;
