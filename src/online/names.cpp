// The names that data files use.
#include "online/adverts.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<AdsUnlockKind, AdsUnlockKind::None> kinds;
