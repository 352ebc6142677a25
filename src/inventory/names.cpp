// The names by which data files and clips call things.
#include "inventory/item_list_manager.hpp"
#include "inventory/item_type.hpp"
#include "inventory/trophy_id.hpp"
#include "platform/animation.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<ItemAction> uses;
static const RegisterMembers<ItemType>   kinds;
static const RegisterMembers<TrophyID>   trophies;
static const RegisterMembers<Bone>       bones;
