// The names that data files use.
#include "combat/particle_kind.hpp"
#include "combat/ragdoll_type.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<ParticleKind, ParticleKind::Shower>    effects;
static const RegisterMembers<RagdollType, RagdollType::RoboKyousi>  bodies;
