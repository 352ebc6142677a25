// The names by which data files and clips call things.
#include "online/adverts.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<AdsUnlockKind> kinds;
