// The names by which data files and clips call things.
#include "platform/enum_members.hpp"
#include "town/action_switch_type.hpp"
#include "town/chara_place.hpp"

static const RegisterMembers<ActionSwitchType> switches;
static const RegisterMembers<CharaPlace>       places;
