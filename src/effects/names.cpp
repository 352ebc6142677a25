// The names by which data files and clips call things.
#include "effects/particle_kind.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<ParticleKind> effects;
