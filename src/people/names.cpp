// The names by which data files and clips call things.
#include "people/abilities/ability.hpp"
#include "people/abilities/character_height_type.hpp"
#include "people/abilities/die.hpp"
#include "people/abilities/generic_action_type.hpp"
#include "people/abilities/jet_pack.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/bone_script_animation.hpp"
#include "people/body/bone_type.hpp"
#include "people/body/movement_type.hpp"
#include "people/body/ragdoll_type.hpp"
#include "people/charm_type.hpp"
#include "people/club.hpp"
#include "people/personality.hpp"
#include "platform/enum_members.hpp"

static const RegisterMembers<AbilityStartType, AbilityStartType::DoublePress>                        starts;
static const RegisterMembers<AbilityStopType, AbilityStopType::ButtonToggle>                         stops;
static const RegisterMembers<BoneAnime, BoneAnime::Die2>                                             poses;
static const RegisterMembers<BoneType, BoneType::NewBone2020>                                        builds;
static const RegisterMembers<CharacterHeightTypeID, CharacterHeightTypeID::None>                     heights;
static const RegisterMembers<CharmType, CharmType::Barrier>                                          charms;
static const RegisterMembers<Club, Club::Kyudo>                                                      clubs;
static const RegisterMembers<DamageVisualization::DamageType, DamageVisualization::DamageType::Fire> hits;
static const RegisterMembers<GenericActionType, GenericActionType::MicStand04>                       actions;
static const RegisterMembers<JetPackFire::JetKind, JetPackFire::Foot>                                jets;
static const RegisterMembers<MovementConstraint, MovementConstraint::RestrictXZ>                     constraints;
static const RegisterMembers<MovementType, MovementType::FourLegged>                                 movements;
static const RegisterMembers<Personality, Personality::Kougeki>                                      tempers;
static const RegisterMembers<RagdollType, RagdollType::RoboKyousi>                                   bodies;
static const RegisterMembers<SitObject::SitObjType, SitObject::SitObjType::WaterSlider>              seats;
static const RegisterMembers<SleepObject::SleepType, SleepObject::SleepType::BabyBed>                beds;
