// The names by which data files and clips call things.
#include "inventory/item_list_manager.hpp"
#include "inventory/item_type.hpp"
#include "inventory/trophy_id.hpp"
#include "platform/animation.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<ItemAction, ItemAction::Dispose>    uses;
static const RegisterMembers<ItemType, ItemType::Glasses>        kinds;
static const RegisterMembers<TrophyID, TrophyID::ZeimusyoKinkai> trophies;
static const RegisterMembers<Bone, Bone::RightFingers>           bones;
