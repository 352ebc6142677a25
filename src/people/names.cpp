// The names by which data files and clips call things.
#include "people/abilities/ability.hpp"
#include "people/abilities/character_height_type.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/generic_action_type.hpp"
#include "people/abilities/jet_pack.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/bone_script_animation.hpp"
#include "people/body/movement_type.hpp"
#include "people/body/ragdoll_type.hpp"
#include "people/charm_type.hpp"
#include "people/club.hpp"
#include "people/personality.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<AbilityStartType>                starts;
static const RegisterMembers<AbilityStopType>                 stops;
static const RegisterMembers<BoneAnime>                       poses;
static const RegisterMembers<CharacterHeightTypeID>           heights;
static const RegisterMembers<CharmType>                       charms;
static const RegisterMembers<Club>                            clubs;
static const RegisterMembers<DamageVisualization::DamageType> hits;
static const RegisterMembers<GenericActionType>               actions;
static const RegisterMembers<JetPackFire::JetKind>            jets;
static const RegisterMembers<MovementConstraint>              constraints;
static const RegisterMembers<MovementType>                    movements;
static const RegisterMembers<Personality>                     tempers;
static const RegisterMembers<RagdollType>                     bodies;
static const RegisterMembers<SitObject::SitObjType>           seats;
static const RegisterMembers<SleepObject::SleepType>          beds;
