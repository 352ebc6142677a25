// The names by which data files and clips call things.
#include "combat/enemy_type.hpp"
#include "combat/item.hpp"
#include "combat/projectile.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<EnemyType>             crews;
static const RegisterMembers<ItemAnimationPriority> priorities;
static const RegisterMembers<ProjectileType>        projectiles;
