// The names by which data files and clips call things.
#include "catalogue/desk_obj_type.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<DeskObjType, DeskObjType::Basketball> kinds;
