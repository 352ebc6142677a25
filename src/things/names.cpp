// The names by which data files and clips call things.
#include "platform/enum_members.hpp"
#include "things/desk_obj_type.hpp"
#include "things/pointers.hpp"
#include "things/sushi_plate.hpp"

static const RegisterMembers<DeskObjType> kinds;
static const RegisterMembers<HeadAxis>    axes;
static const RegisterMembers<SushiPlate>  plates;
