// The names that scenes use.
#include "platform/enum_members.hpp"
#include "player/ability.hpp"
#include "player/camera_state.hpp"
#include "player/character_height_type.hpp"
#include "player/die.hpp"
#include "player/generic_action_type.hpp"
#include "player/item.hpp"
#include "player/jet_pack.hpp"
#include "player/movement_type.hpp"
#include "player/projectile.hpp"
#include "player/sit_object.hpp"
#include "player/sleep_object.hpp"

static const RegisterMembers<AbilityStartType, AbilityStartType::DoublePress>            starts;
static const RegisterMembers<AbilityStopType, AbilityStopType::ButtonToggle>             stops;
static const RegisterMembers<CameraViewMode, CameraViewMode::Pseudo3D>                   views;
static const RegisterMembers<CharacterHeightTypeID, CharacterHeightTypeID::None>         heights;
static const RegisterMembers<DamageVisualization::DamageType, DamageVisualization::DamageType::Fire> hits;
static const RegisterMembers<GenericActionType, GenericActionType::MicStand04>           actions;
static const RegisterMembers<ItemAnimationPriority, ItemAnimationPriority::High>         priorities;
static const RegisterMembers<JetPackFire::JetKind, JetPackFire::Foot>                    jets;
static const RegisterMembers<MovementConstraint, MovementConstraint::RestrictXZ>         constraints;
static const RegisterMembers<MovementType, MovementType::FourLegged>                     movements;
static const RegisterMembers<ProjectileType, ProjectileType::UpAndFall>                  projectiles;
static const RegisterMembers<SitObject::SitObjType, SitObject::SitObjType::WaterSlider>  seats;
static const RegisterMembers<SleepObject::SleepType, SleepObject::SleepType::BabyBed>    beds;
