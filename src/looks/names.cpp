// The names by which data files and clips call things.
#include "looks/cloth_type.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<ClothType> outfits;
