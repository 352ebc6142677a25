// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "combat/ragdoll_generater.hpp"
#include "combat/weapon_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/is_rendered.hpp"
#include "platform/ik.hpp"
#include "platform/navigation.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/sound_source.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/text_field.hpp"
#include "player/ability.hpp"
#include "player/animator_monitor.hpp"
#include "player/camera_controller.hpp"
#include "player/camera_handler.hpp"
#include "player/carry.hpp"
#include "player/character_footsteps.hpp"
#include "player/character_health.hpp"
#include "player/character_ik.hpp"
#include "player/controller_handler.hpp"
#include "player/destructable.hpp"
#include "player/die.hpp"
#include "player/fly.hpp"
#include "player/generic.hpp"
#include "player/generic_action.hpp"
#include "player/generic_anime.hpp"
#include "player/health.hpp"
#include "player/inventory.hpp"
#include "player/item.hpp"
#include "player/item_pickup.hpp"
#include "player/jet_pack.hpp"
#include "player/jump_and_fall.hpp"
#include "player/nav_mesh_agent_bridge.hpp"
#include "player/object_pool.hpp"
#include "player/projectile.hpp"
#include "player/respawner.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/simple_turret.hpp"
#include "player/sit.hpp"
#include "player/sit_object.hpp"
#include "player/sleep.hpp"
#include "player/sleep_object.hpp"
#include "player/small_abilities.hpp"
#include "player/swim_and_dive.hpp"
#include "player/weapons.hpp"
#include "talk/chat_event.hpp"

// Registers the folder's types under text names, tying further names to their fields and handler
// methods, and gives those types method bodies to link against. The Register constants are built
// during static initialisation, in order from top to bottom. The bodies come in two kinds: methods
// called to do or answer something pass their own name to notBuilt, while component callbacks such
// as onWake, onStep and onTriggerEnter are empty and return at once. The two halves share no
// variables; they are joined by the handler pointers, which lead from a name in a record to a body
// further down.
static const Register<CharacterFootTrigger> characterFootTriggerType("CharacterFootTrigger");
// The text and the member pointer are tied together only here. After a rename in the class the
// compiler insists on a new pointer, but it cannot see that the text still carries the old name.
// The lambda stands outside the class, so it can name only members it has access to; making a
// listed field private stops this line from compiling.
static const Register<CharacterFootsteps> characterFootstepsType("CharacterFootsteps", [](Fields<CharacterFootsteps>& it) {
    it.field("m_Feet", &CharacterFootsteps::m_Feet); it.field("m_Footsteps", &CharacterFootsteps::m_Footsteps);
});
// The second type argument names the base class, here Ability; records such as CharacterFootsteps
// give none. It is written apart from the class definition, so a change of base there has to be
// repeated here. When a class moves to its own file, its record must leave with its bodies. A body
// left in both places fails to link, but a copied static constant is private to each file, so both
// copies would be built and the type registered twice without a linker error.
static const Register<GenericAction, Ability> genericActionType("GenericAction", [](Fields<GenericAction>& it) {
    it.field("type", &GenericAction::type); it.field("StopOnSitEnd", &GenericAction::StopOnSitEnd);
    it.field("m_BaseStateName", &GenericAction::m_BaseStateName); it.field("m_UpperBodyStateName", &GenericAction::m_UpperBodyStateName);
    it.field("m_StopOnStateComplete", &GenericAction::m_StopOnStateComplete);
    it.field("m_StopOnStateCompleteLayer", &GenericAction::m_StopOnStateCompleteLayer);
    it.field("m_CanHaveItemEquipped", &GenericAction::m_CanHaveItemEquipped);
    it.field("m_CanInteractItem", &GenericAction::m_CanInteractItem); it.field("m_UseLowerBodyIK", &GenericAction::m_UseLowerBodyIK);
    it.field("m_UseUpperBodyIK", &GenericAction::m_UseUpperBodyIK);
    it.field("m_ColliderHeightAdjustment", &GenericAction::m_ColliderHeightAdjustment);
    it.field("m_TextIndicator", &GenericAction::m_TextIndicator); it.field("m_text", &GenericAction::m_text);
    it.field("DisableObject", &GenericAction::DisableObject); it.field("ObjectDeleteOnEnd", &GenericAction::ObjectDeleteOnEnd);
    it.field("Sit", &GenericAction::Sit); it.field("StopOnMove", &GenericAction::StopOnMove);
    it.field("SitTrmBoy", &GenericAction::SitTrmBoy); it.field("SitTrmGirl", &GenericAction::SitTrmGirl);
    it.field("SitTrmChild", &GenericAction::SitTrmChild); it.field("SitTrmCat", &GenericAction::SitTrmCat);
    it.field("LifeArmCnt", &GenericAction::LifeArmCnt); it.field("LifeLegCnt", &GenericAction::LifeLegCnt);
    it.field("LifeInteliCnt", &GenericAction::LifeInteliCnt); it.field("DeskActionNum", &GenericAction::DeskActionNum);
    it.field("DeskActionAnimes", &GenericAction::DeskActionAnimes); it.field("m_GenericAnime", &GenericAction::m_GenericAnime);
    // Handlers are methods bound to a name, and the ones bound in this file take no arguments and
    // return nothing. ChangeIndicator takes a bool, and Move and CanStartAbility return one, so
    // they have a different shape. The name AbilityStarted recurs in many records; each binds it
    // to the method of its own class.
    it.handler("ChatTired", &GenericAction::ChatTired); it.handler("AbilityStarted", &GenericAction::AbilityStarted);
    it.handler("AbilityStopped", &GenericAction::AbilityStopped);
});
static const Register<SitObject> sitObjectType("SitObject", [](Fields<SitObject>& it) {
    it.field("sitObjType", &SitObject::sitObjType); it.field("ActionType", &SitObject::ActionType);
    it.field("isSitObjGroup", &SitObject::isSitObjGroup); it.field("sitObjGroup", &SitObject::sitObjGroup);
    it.field("SitPosition", &SitObject::SitPosition); it.field("PositionBig1", &SitObject::PositionBig1);
    it.field("PositionBig2", &SitObject::PositionBig2); it.field("PositionMiddle1", &SitObject::PositionMiddle1);
    it.field("PositionMiddle2", &SitObject::PositionMiddle2); it.field("PositionMiddle3", &SitObject::PositionMiddle3);
    it.field("PositionSmall1", &SitObject::PositionSmall1); it.field("PositionSmall2", &SitObject::PositionSmall2);
    // SitPosition and SitPosition_ are two fields, and so are Sitting and SittingON, SitPoints and
    // SitPointsBU, CameraYdown and CameraYdown2. If text and pointer are crossed between two
    // fields of the same type, the code still compiles and the value lands in the wrong one, so
    // compare both halves of an entry when editing it.
    it.field("PositionCatButler", &SitObject::PositionCatButler); it.field("SitPosition_", &SitObject::SitPosition_);
    it.field("HowManyChair", &SitObject::HowManyChair); it.field("Sitting", &SitObject::Sitting);
    it.field("SittingON", &SitObject::SittingON); it.field("SitPoints", &SitObject::SitPoints);
    it.field("SitPointsBU", &SitObject::SitPointsBU); it.field("Pos", &SitObject::Pos); it.field("Rotate", &SitObject::Rotate);
    it.field("ChairParent", &SitObject::ChairParent); it.field("MoveInstant", &SitObject::MoveInstant);
    it.field("IsKinematicON", &SitObject::IsKinematicON); it.field("Freeze", &SitObject::Freeze);
    it.field("ParentSet", &SitObject::ParentSet); it.field("ParentSet_SitPosition", &SitObject::ParentSet_SitPosition);
    it.field("ColliderON", &SitObject::ColliderON); it.field("FallON", &SitObject::FallON);
    it.field("HairPhysicsOFF", &SitObject::HairPhysicsOFF); it.field("ScaleReset", &SitObject::ScaleReset);
    it.field("FreeFallPose", &SitObject::FreeFallPose); it.field("SeizaPose", &SitObject::SeizaPose);
    it.field("DrivePassengerSeatPose", &SitObject::DrivePassengerSeatPose); it.field("SisoPose", &SitObject::SisoPose);
    it.field("TaiikuZuwariPoze", &SitObject::TaiikuZuwariPoze); it.field("HorsePose", &SitObject::HorsePose);
    it.field("FuroLie", &SitObject::FuroLie); it.field("KyukyuSya", &SitObject::KyukyuSya); it.field("Bike", &SitObject::Bike);
    it.field("Heli", &SitObject::Heli); it.field("RotateChair", &SitObject::RotateChair);
    it.field("isMySeatGirl", &SitObject::isMySeatGirl); it.field("isMySeatBoy", &SitObject::isMySeatBoy);
    it.field("isKotatsu", &SitObject::isKotatsu); it.field("CameraBehind", &SitObject::CameraBehind);
    it.field("CameraVehicleBehind", &SitObject::CameraVehicleBehind); it.field("CameraFollowQuick", &SitObject::CameraFollowQuick);
    it.field("CameraAnchorNeck", &SitObject::CameraAnchorNeck); it.field("CameraAnchorUpperBody", &SitObject::CameraAnchorUpperBody);
    it.field("CameraAnchorSitObj", &SitObject::CameraAnchorSitObj); it.field("CameraYdown", &SitObject::CameraYdown);
    it.field("CameraYdown2", &SitObject::CameraYdown2); it.field("CameraYup", &SitObject::CameraYup);
    it.field("CameraPitchLimit", &SitObject::CameraPitchLimit); it.field("CameraTarget", &SitObject::CameraTarget);
    it.field("CameraTargetFPS", &SitObject::CameraTargetFPS); it.field("CameraDefaultPosition", &SitObject::CameraDefaultPosition);
    it.field("TrophySitCheck", &SitObject::TrophySitCheck); it.field("SitNearDefender", &SitObject::SitNearDefender);
    it.field("ShowIndicator", &SitObject::ShowIndicator); it.field("AI_WaitMode", &SitObject::AI_WaitMode);
    it.field("SitEventON", &SitObject::SitEventON); it.field("SitEventInstantON", &SitObject::SitEventInstantON);
    it.field("SitEventNPC", &SitObject::SitEventNPC); it.field("SitEventEnemy", &SitObject::SitEventEnemy);
    // m_Event is a field and SitEventStart a method, so they go through different calls although
    // both concern the sit event. SitEventStart is the single method bound for SitObject;
    // KotatsuONOFF and ResetSittingNum need an argument and are called from code.
    it.field("m_Event", &SitObject::m_Event); it.handler("SitEventStart", &SitObject::SitEventStart);
});
// SitObject lists sitObjGroup and this type lists sitObjs. They are separate fields, and no code
// in this file fills one from the other, so setting one leaves the other as it was.
static const Register<SitObjGroup> sitObjGroupType("SitObjGroup", [](Fields<SitObjGroup>& it) {
    it.field("sitObjs", &SitObjGroup::sitObjs);
});
// Many names here, such as ActionType, PositionBig1, Pos, Rotate, ParentSet and TrophySitCheck,
// also stand in the record of SitObject. The two types have no common base in their records, and
// the pointers go to separate members, so a field added to one does not appear in the other.
static const Register<SleepObject> sleepObjectType("SleepObject", [](Fields<SleepObject>& it) {
    it.field("mSleeptype", &SleepObject::mSleeptype); it.field("ActionType", &SleepObject::ActionType);
    it.field("SleepPosition", &SleepObject::SleepPosition); it.field("PositionBig1", &SleepObject::PositionBig1);
    it.field("PositionBig2", &SleepObject::PositionBig2); it.field("PositionMiddle1", &SleepObject::PositionMiddle1);
    it.field("PositionMiddle2", &SleepObject::PositionMiddle2); it.field("PositionMiddle3", &SleepObject::PositionMiddle3);
    it.field("PositionSmall1", &SleepObject::PositionSmall1); it.field("PositionSmall2", &SleepObject::PositionSmall2);
    it.field("PositionCatButler", &SleepObject::PositionCatButler); it.field("Pos", &SleepObject::Pos);
    it.field("Rotate", &SleepObject::Rotate); it.field("HowManyBed", &SleepObject::HowManyBed);
    it.field("SleepCnt", &SleepObject::SleepCnt); it.field("Sleeping", &SleepObject::Sleeping);
    it.field("SleepingON", &SleepObject::SleepingON); it.field("SleepHuman", &SleepObject::SleepHuman);
    it.field("MoveInstant", &SleepObject::MoveInstant); it.field("IsKinematicON", &SleepObject::IsKinematicON);
    it.field("Freeze", &SleepObject::Freeze); it.field("ParentSet", &SleepObject::ParentSet);
    it.field("ColliderON", &SleepObject::ColliderON); it.field("TrophySitCheck", &SleepObject::TrophySitCheck);
    it.field("SleepNearDefender", &SleepObject::SleepNearDefender); it.field("CanSoine", &SleepObject::CanSoine);
});
static const Register<Sit, Ability> sitType("Sit", [](Fields<Sit>& it) {
    // CharacterHeightOriginal and HeightOriginal are different fields, as are m_SitObject and
    // m_SitEventObject further on. Setting one of a pair does not change the other.
    it.field("CharacterHeightType", &Sit::CharacterHeightType); it.field("CharacterHeightOriginal", &Sit::CharacterHeightOriginal);
    it.field("HeightOriginal", &Sit::HeightOriginal); it.field("m_SitLayer", &Sit::m_SitLayer);
    it.field("m_MountDistance", &Sit::m_MountDistance); it.field("m_MinMoveToTargetSpeed", &Sit::m_MinMoveToTargetSpeed);
    it.field("m_SitObject", &Sit::m_SitObject); it.field("m_SitEventObject", &Sit::m_SitEventObject); it.field("Sitting", &Sit::Sitting);
    it.field("m_RideID", &Sit::m_RideID); it.field("isSat", &Sit::isSat); it.field("SatOnFlag", &Sit::SatOnFlag);
    it.field("FallON", &Sit::FallON); it.field("CIK_ON", &Sit::CIK_ON); it.field("SitCharas", &Sit::SitCharas);
    it.field("ParentBU", &Sit::ParentBU); it.field("DisableObject", &Sit::DisableObject); it.field("Cscale", &Sit::Cscale);
    // Sleep binds CameraSet too, to a method of its own. The two bodies are independent, so a
    // change to how sitting places the camera has to be considered for sleeping as well.
    it.handler("CameraSet", &Sit::CameraSet); it.handler("AbilityStarted", &Sit::AbilityStarted);
    it.handler("AbilityStopped", &Sit::AbilityStopped);
});
// Sleep lists m_Sit, while the record of Sit has no field for Sleep. The link named in these
// records therefore runs one way, from sleeping to sitting.
static const Register<Sleep, Ability> sleepType("Sleep", [](Fields<Sleep>& it) {
    it.field("m_SleepObject", &Sleep::m_SleepObject); it.field("m_SleepEventObject", &Sleep::m_SleepEventObject);
    it.field("SleepChara", &Sleep::SleepChara); it.field("AnimeName", &Sleep::AnimeName); it.field("AnimeNum", &Sleep::AnimeNum);
    it.field("isAnimeName", &Sleep::isAnimeName); it.field("Soine", &Sleep::Soine); it.field("SoineNum", &Sleep::SoineNum);
    it.field("Zure", &Sleep::Zure); it.field("FallON", &Sleep::FallON); it.field("CIK_ON", &Sleep::CIK_ON);
    it.field("SleepOnFlag", &Sleep::SleepOnFlag); it.field("m_Sit", &Sleep::m_Sit); it.handler("CameraSet", &Sleep::CameraSet);
    it.handler("AbilityStarted", &Sleep::AbilityStarted); it.handler("AbilityStopped", &Sleep::AbilityStopped);
});
static const Register<Swim, Ability> swimType("Swim", [](Fields<Swim>& it) {
    it.field("m_SwimDepth", &Swim::m_SwimDepth); it.handler("AbilityStarted", &Swim::AbilityStarted);
    it.handler("AbilityStopped", &Swim::AbilityStopped);
});
// Swim has its m_SwimDepth and Dive its m_MinDiveDepth, on two separate abilities. Neither record
// relates the two numbers, so tuning one calls for a look at the other.
static const Register<Dive, Ability> diveType("Dive", [](Fields<Dive>& it) {
    it.field("m_MinDiveDepth", &Dive::m_MinDiveDepth); it.field("m_ColliderHeightAdjustment", &Dive::m_ColliderHeightAdjustment);
    it.handler("AbilityStarted", &Dive::AbilityStarted); it.handler("AbilityStopped", &Dive::AbilityStopped);
});
static const Register<Carry, Ability> carryType("Carry", [](Fields<Carry>& it) {
    it.field("m_CarryObject", &Carry::m_CarryObject); it.field("AnimeNum", &Carry::AnimeNum);
    it.handler("AbilityStarted", &Carry::AbilityStarted); it.handler("AbilityStopped", &Carry::AbilityStopped);
});
// This Die is an ability class. Health has a method of the same name, so a search for Die finds
// two unrelated things, and the handlers bound here are those of the ability.
static const Register<Die, Ability> dieType("Die", [](Fields<Die>& it) {
    it.field("m_UseRagdoll", &Die::m_UseRagdoll); it.field("m_RagdollGenerater", &Die::m_RagdollGenerater);
    it.field("m_DieSound", &Die::m_DieSound); it.field("mCharaType", &Die::mCharaType);
    it.field("RagdollBonePositions", &Die::RagdollBonePositions); it.handler("AbilityStarted", &Die::AbilityStarted);
    it.handler("AbilityStopped", &Die::AbilityStopped);
});
static const Register<DamageVisualization, Ability> damageVisualizationType("DamageVisualization", [](Fields<DamageVisualization>& it) {
    it.field("m_DamageType", &DamageVisualization::m_DamageType); it.handler("AbilityStarted", &DamageVisualization::AbilityStarted);
});
static const Register<PickupItem, Ability> pickupItemType("PickupItem", [](Fields<PickupItem>& it) {
    it.handler("AbilityStarted", &PickupItem::AbilityStarted);
});
static const Register<SpeedChange, Ability> speedChangeType("SpeedChange", [](Fields<SpeedChange>& it) {
    it.field("m_SpeedChangeMultiplier", &SpeedChange::m_SpeedChangeMultiplier);
});
// GenericAction and Dive each have a field called m_ColliderHeightAdjustment as well. They are
// three members of three classes, so a value set for one ability does not carry over to the
// others.
static const Register<HeightChange, Ability> heightChangeType("HeightChange", [](Fields<HeightChange>& it) {
    it.field("m_ColliderHeightAdjustment", &HeightChange::m_ColliderHeightAdjustment);
});
static const Register<Fly, Ability> flyType("Fly", [](Fields<Fly>& it) {
    // The spelling changes between JetPack, jetpack and Jetpack within this list, and C++
    // identifiers are case-sensitive. The texts copy each member as it stands, so bringing them to
    // one spelling would alter the registered names and not merely the code.
    it.field("m_JetPackFire", &Fly::m_JetPackFire); it.field("m_JetPack", &Fly::m_JetPack); it.field("jetpackTrm", &Fly::jetpackTrm);
    it.field("m_FlySpeed", &Fly::m_FlySpeed); it.field("OriginalSpeed", &Fly::OriginalSpeed);
    it.field("m_RecurrenceDelay", &Fly::m_RecurrenceDelay); it.field("m_LandTime", &Fly::m_LandTime);
    it.field("m_Flying", &Fly::m_Flying); it.field("JumpON", &Fly::JumpON); it.field("JumpUP", &Fly::JumpUP);
    it.field("Flied", &Fly::Flied); it.field("BigFlag", &Fly::BigFlag); it.field("OriginalColRadius", &Fly::OriginalColRadius);
    it.field("BoostBai", &Fly::BoostBai); it.field("BoostY", &Fly::BoostY); it.field("MajoFlag", &Fly::MajoFlag);
    it.field("MadoshiFlag", &Fly::MadoshiFlag); it.field("WingsFlag", &Fly::WingsFlag); it.field("JetpackFlag", &Fly::JetpackFlag);
    it.handler("OnStartFly", &Fly::OnStartFly); it.handler("AbilityStarted", &Fly::AbilityStarted);
    it.handler("AbilityStopped", &Fly::AbilityStopped);
});
static const Register<JetPackFire> jetPackFireType("JetPackFire", [](Fields<JetPackFire>& it) {
    it.field("jetType", &JetPackFire::jetType); it.field("state", &JetPackFire::state); it.field("m_JetPack", &JetPackFire::m_JetPack);
    it.field("jetL", &JetPackFire::jetL); it.field("jetR", &JetPackFire::jetR); it.field("BoostL", &JetPackFire::BoostL);
    it.field("BoostR", &JetPackFire::BoostR); it.field("m_JetFirePosition", &JetPackFire::m_JetFirePosition);
    it.field("JetLStart", &JetPackFire::JetLStart); it.field("JetRStart", &JetPackFire::JetRStart);
    it.field("IsTwinJet", &JetPackFire::IsTwinJet); it.handler("AnimeStart", &JetPackFire::AnimeStart);
    it.handler("AnimeWeekLoop", &JetPackFire::AnimeWeekLoop); it.handler("AnimeStrongLoop", &JetPackFire::AnimeStrongLoop);
    it.handler("AnimeStop", &JetPackFire::AnimeStop); it.handler("HideFlame", &JetPackFire::HideFlame);
});
// This type lists m_JetPackFire, JetPackFire lists m_JetPack, and Fly lists both names. Those are
// separate fields on separate components, and changing one does not reach the rest. SetJetPack on
// Fly takes a JetPackFire and a JetPackOpenClose together, so the two are handed over as a pair.
static const Register<JetPackOpenClose> jetPackOpenCloseType("JetPackOpenClose", [](Fields<JetPackOpenClose>& it) {
    it.field("m_JetPackFire", &JetPackOpenClose::m_JetPackFire); it.field("PackMesh", &JetPackOpenClose::PackMesh);
    it.field("Open", &JetPackOpenClose::Open); it.field("Close", &JetPackOpenClose::Close);
    it.field("Visible", &JetPackOpenClose::Visible); it.field("OpenWeight", &JetPackOpenClose::OpenWeight);
    it.handler("OpenStart", &JetPackOpenClose::OpenStart); it.handler("CloseStart", &JetPackOpenClose::CloseStart);
    it.handler("Reset", &JetPackOpenClose::Reset);
});
static const Register<Health> healthType("Health", [](Fields<Health>& it) {
    it.field("m_Invincible", &Health::m_Invincible); it.field("m_Muteki", &Health::m_Muteki);
    it.field("m_MaxHealth", &Health::m_MaxHealth); it.field("m_MaxShield", &Health::m_MaxShield);
    // The current amounts are listed beside the maxima as independent numbers. The list states no
    // bound between them: a health of 150 with a maximum of 100 is simply two values under two
    // names, and any limit has to come from the code that uses them.
    it.field("m_CurrentHealth", &Health::m_CurrentHealth); it.field("m_CurrentShield", &Health::m_CurrentShield);
    it.field("m_ShieldRegenerativeInitialWait", &Health::m_ShieldRegenerativeInitialWait);
    it.field("m_ShieldRegenerativeAmount", &Health::m_ShieldRegenerativeAmount);
    it.field("m_ShieldRegenerativeWait", &Health::m_ShieldRegenerativeWait);
    it.field("m_DamageMultipliers", &Health::m_DamageMultipliers); it.field("m_SpawnedObjectsOnDeath", &Health::m_SpawnedObjectsOnDeath);
    it.field("m_DestroyedObjectsOnDeath", &Health::m_DestroyedObjectsOnDeath);
    it.field("m_DeactivateOnDeath", &Health::m_DeactivateOnDeath); it.field("m_DestroyOnDeath", &Health::m_DestroyOnDeath);
    it.field("m_DeactivateOnDeathDelay", &Health::m_DeactivateOnDeathDelay); it.field("m_DeathLayer", &Health::m_DeathLayer);
    it.field("m_TimeInvincibleAfterSpawn", &Health::m_TimeInvincibleAfterSpawn);
    it.field("SmallAnimeOnDestroy", &Health::SmallAnimeOnDestroy); it.field("IsBarrierLife", &Health::IsBarrierLife);
    it.field("SpawnedObjTrm", &Health::SpawnedObjTrm); it.field("BigFlag", &Health::BigFlag);
    it.field("ChangeDropMoney", &Health::ChangeDropMoney); it.handler("InstantDeath", &Health::InstantDeath);
    it.handler("SmallAnimeInvoke", &Health::SmallAnimeInvoke);
});
// The maxima and current amounts stay in the record of Health; only what CharacterHealth adds is
// listed here. In C++ a pointer written as &CharacterHealth::m_MaxHealth would still have the type
// of a pointer to a member of Health. The constant for Health stands higher up and is therefore
// built first. That order holds only inside one file, since the language promises none between
// ordinary static constants of different files.
static const Register<CharacterHealth, Health> characterHealthType("CharacterHealth", [](Fields<CharacterHealth>& it) {
    it.field("m_UseFallDamage", &CharacterHealth::m_UseFallDamage);
    it.field("m_MinFallDamageHeight", &CharacterHealth::m_MinFallDamageHeight);
    it.field("m_DeathHeight", &CharacterHealth::m_DeathHeight); it.field("m_MinFallDamage", &CharacterHealth::m_MinFallDamage);
    it.field("m_MaxFallDamage", &CharacterHealth::m_MaxFallDamage); it.field("m_DamageSound", &CharacterHealth::m_DamageSound);
    it.field("m_AudioSource", &CharacterHealth::m_AudioSource); it.handler("SoundPlay", &CharacterHealth::SoundPlay);
});
static const Register<Respawner> respawnerType("Respawner", [](Fields<Respawner>& it) {
    it.field("m_RespawnTime", &Respawner::m_RespawnTime); it.field("m_StartPosition", &Respawner::m_StartPosition);
    it.field("m_StartRotation", &Respawner::m_StartRotation); it.handler("Spawn", &Respawner::Spawn);
});
// No fields are listed, because the respawn time and the start position and rotation belong to the
// record of Respawner. Spawn is named in both records, and here it is bound to the body that
// CharacterRespawner defines for itself.
static const Register<CharacterRespawner, Respawner> characterRespawnerType("CharacterRespawner", [](Fields<CharacterRespawner>& it) {
    it.handler("Spawn", &CharacterRespawner::Spawn); it.handler("SpawnThere", &CharacterRespawner::SpawnThere);
    it.handler("SpawnStartPosition", &CharacterRespawner::SpawnStartPosition);
    it.handler("HealthStart", &CharacterRespawner::HealthStart);
});
static const Register<DestructableS> destructableSType("DestructableS", [](Fields<DestructableS>& it) {
    it.field("m_DamageAmount", &DestructableS::m_DamageAmount); it.field("m_ImpactForce", &DestructableS::m_ImpactForce);
    it.field("m_DamageEvent", &DestructableS::m_DamageEvent); it.field("m_Explosion", &DestructableS::m_Explosion);
    it.field("m_DefaultDecal", &DestructableS::m_DefaultDecal); it.field("m_DefaultDust", &DestructableS::m_DefaultDust);
});
// m_DamageAmount and m_ImpactForce also occur in DestructableS, but Explosion names no base here,
// so these are its own. An object of the other type with an m_Explosion has two sets of numbers to
// tune: its own and those on the explosion.
static const Register<Explosion> explosionType("Explosion", [](Fields<Explosion>& it) {
    it.field("m_DamageAmount", &Explosion::m_DamageAmount); it.field("m_ImpactForce", &Explosion::m_ImpactForce);
    it.field("m_Radius", &Explosion::m_Radius); it.field("m_Lifespan", &Explosion::m_Lifespan);
});
static const Register<NavMeshAgentBridge> navMeshAgentBridgeType("NavMeshAgentBridge", [](Fields<NavMeshAgentBridge>& it) {
    it.field("m_WalkSpeed", &NavMeshAgentBridge::m_WalkSpeed);
});
// AIAgent has a record but no method bodies further down, so this constant is the whole of what
// has to move with it.
static const Register<AIAgent> aIAgentType("AIAgent", [](Fields<AIAgent>& it) {
    it.field("TargetTransform", &AIAgent::TargetTransform);
});
static const Register<CharacterIK> characterIKType("CharacterIK", [](Fields<CharacterIK>& it) {
    it.field("FootIKON", &CharacterIK::FootIKON); it.field("m_HandIKWeight", &CharacterIK::m_HandIKWeight);
    it.field("m_LookAtHeadWeight", &CharacterIK::m_LookAtHeadWeight); it.field("m_LookAtEyesWeight", &CharacterIK::m_LookAtEyesWeight);
});
static const Register<Item> itemType("Item", [](Fields<Item>& it) {
    it.field("m_ItemType", &Item::m_ItemType); it.field("m_ItemName", &Item::m_ItemName); it.field("m_Character", &Item::m_Character);
    // Each of the three state fields is a full AnimationSet with a Low, a Medium and a High list,
    // so three names cover nine lists. An entry in a list gives a layer, a state name and an
    // ability. A change to the shape of AnimationSet therefore reaches aiming, using and idling at
    // once.
    it.field("m_Inventory", &Item::m_Inventory); it.field("m_CanAim", &Item::m_CanAim); it.field("m_AimStates", &Item::m_AimStates);
    it.field("m_UseStates", &Item::m_UseStates); it.field("m_IdleStates", &Item::m_IdleStates);
    // Despite the ONOFF in its name this method takes no argument, unlike KotatsuONOFF and
    // BoostONOFF, which take a bool. That is why it has the shape of the other handlers and those
    // two do not.
    it.handler("SetFistZoomONOFF", &Item::SetFistZoomONOFF);
});
static const Register<MeleeWeapon, Item> meleeWeaponType("MeleeWeapon", [](Fields<MeleeWeapon>& it) {
    it.field("m_AttackSound", &MeleeWeapon::m_AttackSound); it.field("m_InUse", &MeleeWeapon::m_InUse);
    it.field("m_Recoil", &MeleeWeapon::m_Recoil); it.field("FinalAttackStrongImpact", &MeleeWeapon::FinalAttackStrongImpact);
    it.field("AllowKick", &MeleeWeapon::AllowKick); it.field("m_DamageAmount", &MeleeWeapon::m_DamageAmount);
    it.field("m_ImpactForce", &MeleeWeapon::m_ImpactForce); it.field("OriginalImpact", &MeleeWeapon::OriginalImpact);
    it.field("m_AttackRate", &MeleeWeapon::m_AttackRate); it.field("m_AttackHitboxes", &MeleeWeapon::m_AttackHitboxes);
    it.field("m_Collider", &MeleeWeapon::m_Collider); it.field("m_DefaultDust", &MeleeWeapon::m_DefaultDust);
    // Item declares EndUse as virtual with an empty body and does not bind it, so the name first
    // appears in the records of the two weapon types. Calling a virtual method through a member
    // pointer still picks the override of the object's actual class.
    it.field("m_DefaultDecal", &MeleeWeapon::m_DefaultDecal); it.handler("EndUse", &MeleeWeapon::EndUse);
    it.handler("ForceAttack", &MeleeWeapon::ForceAttack);
});
// The hitbox lists m_Weapon and the weapon lists m_AttackHitboxes. Nothing in this file derives
// one from the other, so a hitbox added to the weapon's list does not get its m_Weapon from that.
static const Register<MeleeWeaponHitbox> meleeWeaponHitboxType("MeleeWeaponHitbox", [](Fields<MeleeWeaponHitbox>& it) {
    it.field("m_Weapon", &MeleeWeaponHitbox::m_Weapon);
});
static const Register<ShootableWeapon, Item> shootableWeaponType("ShootableWeapon", [](Fields<ShootableWeapon>& it) {
    it.field("m_FireSound", &ShootableWeapon::m_FireSound); it.field("m_Projectile", &ShootableWeapon::m_Projectile);
    it.field("m_FirePoint", &ShootableWeapon::m_FirePoint); it.field("m_ConsumableItemType", &ShootableWeapon::m_ConsumableItemType);
    it.field("m_FireRate", &ShootableWeapon::m_FireRate); it.field("m_FireRange", &ShootableWeapon::m_FireRange);
    // Damage is listed in two places for shooting: m_HitscanDamageAmount here, and m_DamageAmount
    // in DestructableS, the base of Projectile. They are different numbers on different
    // components, so rebalancing a weapon means checking both.
    it.field("m_Spread", &ShootableWeapon::m_Spread); it.field("m_HitscanDamageAmount", &ShootableWeapon::m_HitscanDamageAmount);
    it.field("m_HitscanImpactForce", &ShootableWeapon::m_HitscanImpactForce); it.field("m_FireCount", &ShootableWeapon::m_FireCount);
    it.field("m_ClipSize", &ShootableWeapon::m_ClipSize); it.handler("EndUse", &ShootableWeapon::EndUse);
});
// Damage, impact force, explosion, decal and dust are in the record of the base, DestructableS,
// which stands higher up. m_Lifespan is not among them: Projectile, Grenade and Explosion each
// list one of their own, and a change to one leaves the other two alone.
static const Register<Projectile, DestructableS> projectileType("Projectile", [](Fields<Projectile>& it) {
    it.field("m_ProjectileType", &Projectile::m_ProjectileType); it.field("m_InitialSpeed", &Projectile::m_InitialSpeed);
    it.field("m_Speed", &Projectile::m_Speed); it.field("m_Lifespan", &Projectile::m_Lifespan);
    it.field("m_DestroyOnCollision", &Projectile::m_DestroyOnCollision); it.field("isPlayer", &Projectile::isPlayer);
    it.field("fadeoutScale", &Projectile::fadeoutScale); it.field("EnemyTypeNoHitFlag", &Projectile::EnemyTypeNoHitFlag);
    it.field("m_EnemyType", &Projectile::m_EnemyType); it.field("enemyList", &Projectile::enemyList);
    it.field("m_SeekTag", &Projectile::m_SeekTag); it.field("SizeY", &Projectile::SizeY);
});
static const Register<Grenade, DestructableS> grenadeType("Grenade", [](Fields<Grenade>& it) {
    it.field("m_Lifespan", &Grenade::m_Lifespan); it.handler("Burst", &Grenade::Burst);
});
static const Register<SimpleTurret> simpleTurretType("SimpleTurret", [](Fields<SimpleTurret>& it) {
    it.field("m_RotationSpeed", &SimpleTurret::m_RotationSpeed); it.field("m_SqrFireRange", &SimpleTurret::m_SqrFireRange);
    it.field("m_FireDelay", &SimpleTurret::m_FireDelay); it.field("FireRangeON", &SimpleTurret::FireRangeON);
    it.field("m_TargetTransform", &SimpleTurret::m_TargetTransform); it.field("m_Transform", &SimpleTurret::m_Transform);
    it.field("m_Projectile", &SimpleTurret::m_Projectile); it.field("m_FireLocation", &SimpleTurret::m_FireLocation);
    // RotateTowardsTarget and CheckForAttack take no arguments and can be bound by name.
    // AttackStart needs the object to attack, so it is left out of the list and called from code.
    it.field("Originater", &SimpleTurret::Originater); it.handler("RotateTowardsTarget", &SimpleTurret::RotateTowardsTarget);
    it.handler("CheckForAttack", &SimpleTurret::CheckForAttack);
});
static const Register<Inventory> inventoryType("Inventory", [](Fields<Inventory>& it) {
    it.field("IsSwitchEquipCnt", &Inventory::IsSwitchEquipCnt); it.field("IsSwitchUnEquipCnt", &Inventory::IsSwitchUnEquipCnt);
    it.field("m_DefaultLoadout", &Inventory::m_DefaultLoadout); it.field("m_ItemOrder", &Inventory::m_ItemOrder);
    it.field("m_UnlimitedAmmo", &Inventory::m_UnlimitedAmmo);
    // m_CanSwitchToUnequippedItemType and m_UnequippedItemType differ only at the front, one
    // asking whether and the other naming which. The counters above write UnEquip with a capital E
    // while the indices below write Unequip, so copy these names rather than typing them.
    it.field("m_CanSwitchToUnequippedItemType", &Inventory::m_CanSwitchToUnequippedItemType);
    it.field("m_DropItems", &Inventory::m_DropItems); it.field("m_InventoryLoaded", &Inventory::m_InventoryLoaded);
    it.field("m_UnequippedItemType", &Inventory::m_UnequippedItemType);
    it.field("m_DroppedItemsParent", &Inventory::m_DroppedItemsParent); it.field("m_EquipIndex", &Inventory::m_EquipIndex);
    it.field("m_UnequipIndex", &Inventory::m_UnequipIndex);
    it.handler("RestartEvent", &Inventory::RestartEvent); it.handler("DeleteEvent", &Inventory::DeleteEvent);
});
// ItemPickup is a component without a base in its record, whereas PickupItem above is an ability.
// The names hold the same two words in reverse order, and Inventory has a method called PickupItem
// as well, so check which of the three is meant before changing a use.
static const Register<ItemPickup> itemPickupType("ItemPickup", [](Fields<ItemPickup>& it) {
    it.field("m_ItemList", &ItemPickup::m_ItemList);
});
// No lambda is passed, so the type gets a name and no list of fields or handlers, as with
// CharacterFootTrigger. The pool's methods below all take arguments, apart from the onWake
// callback.
static const Register<ObjectPool> objectPoolType("ObjectPool");

// An empty callback says nothing when it runs. A foot may touch things as often as it likes
// without notBuilt being called, so the absence of a report does not show that the callback was
// not reached.
void CharacterFootTrigger::onTriggerEnter(const Contact&) {}

// Parameters without names are allowed in a definition and raise no warning about unused ones.
// Types and order alone match a definition to its declaration, so a body that needs the values can
// name them here without a change to the header. The text given to notBuilt is typed by hand, so a
// renamed method needs its text changed too.
void CharacterFootsteps::ActiveTrigger(bool) { notBuilt("CharacterFootsteps::ActiveTrigger"); }
void CharacterFootsteps::Step(Ref<Object>) { notBuilt("CharacterFootsteps::Step"); }

void GenericAction::ChatTired() { notBuilt("GenericAction::ChatTired"); }
void GenericAction::ChangeIndicator(bool) { notBuilt("GenericAction::ChangeIndicator"); }
bool GenericAction::CanStartAbility() { return notBuilt("GenericAction::CanStartAbility"); }
// The same call serves as a std::string here, a bool in the line above, and a Ref<Object>, an int
// and a plain pointer further down, so its result has to convert to each of them. A method with a
// new return type compiles in this form only if that result converts to it as well.
std::string GenericAction::GetDestinationState(int) { return notBuilt("GenericAction::GetDestinationState"); }
// The const is part of the signature. Leaving it off here would define a function the class does
// not declare, and the compiler would refuse it.
bool GenericAction::CanUseIK(int) const { return notBuilt("GenericAction::CanUseIK"); }
void GenericAction::AbilityStarted() { notBuilt("GenericAction::AbilityStarted"); }
void GenericAction::AbilityStopped() { notBuilt("GenericAction::AbilityStopped"); }
bool GenericAction::Move() { return notBuilt("GenericAction::Move"); }

bool SitObject::CanSit() const { return notBuilt("SitObject::CanSit"); }
bool SitObject::isSitting() const { return notBuilt("SitObject::isSitting"); }
// Two bools follow each other here, so the compiler cannot notice if a caller swaps them. This
// method is not const, while PlaceFor, which takes the height type alone, is; someone holding a
// const SitObject can call PlaceFor but not this one.
Ref<Object> SitObject::GetSitPosition(CharacterHeightTypeID, bool, bool) { return notBuilt("SitObject::GetSitPosition"); }
void SitObject::ResetSittingNum(int) { notBuilt("SitObject::ResetSittingNum"); }
void SitObject::SitEventStart() { notBuilt("SitObject::SitEventStart"); }
void SitObject::KotatsuONOFF(bool) { notBuilt("SitObject::KotatsuONOFF"); }
void SitObject::onWake() {}
Ref<Object> SitObject::PlaceFor(CharacterHeightTypeID) const { return notBuilt("SitObject::PlaceFor"); }

// SitObject has a CanSit of its own with the same shape. The records give the two types no common
// base, so the group's answer does not follow from a seat's answer unless the body asks the seats.
bool SitObjGroup::CanSit() const { return notBuilt("SitObjGroup::CanSit"); }
Ref<SitObject> SitObjGroup::GetSitObj() const { return notBuilt("SitObjGroup::GetSitObj"); }

bool SleepObject::CanSleep() const { return notBuilt("SleepObject::CanSleep"); }
// It shares its name with the method on SitObject but takes a position first and then the height
// type, with no bools. The two cannot stand in for each other, even though both return a
// Ref<Object>.
Ref<Object> SleepObject::GetSitPosition(Vec3, CharacterHeightTypeID) { return notBuilt("SleepObject::GetSitPosition"); }
Ref<Object> SleepObject::PosAdjust(CharacterHeightTypeID, Ref<Object>) { return notBuilt("SleepObject::PosAdjust"); }
void SleepObject::ResetSleeping(CharacterHeightTypeID) { notBuilt("SleepObject::ResetSleeping"); }
void SleepObject::onWake() {}

// The method receives a SitObject, and the class lists both m_SitObject and m_SitEventObject. The
// body touches neither field, so after a call both hold what they held before.
void Sit::SetSitObject(Ref<SitObject>) { notBuilt("Sit::SetSitObject"); }
void Sit::SetHeight(CharacterHeightTypeID, bool) { notBuilt("Sit::SetHeight"); }
void Sit::SetSmall(bool) { notBuilt("Sit::SetSmall"); }
void Sit::CameraSet() { notBuilt("Sit::CameraSet"); }
void Sit::AddTorque(float) { notBuilt("Sit::AddTorque"); }
bool Sit::CanStartAbility() { return notBuilt("Sit::CanStartAbility"); }
void Sit::AbilityStarted() { notBuilt("Sit::AbilityStarted"); }
void Sit::AbilityStopped() { notBuilt("Sit::AbilityStopped"); }
std::string Sit::GetDestinationState(int) { return notBuilt("Sit::GetDestinationState"); }
bool Sit::Move() { return notBuilt("Sit::Move"); }
void Sit::onWake() {}
void Sit::InPosition() { notBuilt("Sit::InPosition"); }
void Sit::AnimeOFFInvoke() { notBuilt("Sit::AnimeOFFInvoke"); }
// This is a method, while isSat in the record is a field. It returns nothing and so cannot be
// tested in a condition; code that wants to know the state has to read a field such as isSat.
void Sit::isSatON() { notBuilt("Sit::isSatON"); }
void Sit::isSatON_Mob() { notBuilt("Sit::isSatON_Mob"); }
void Sit::SetParentNull() { notBuilt("Sit::SetParentNull"); }

void Sleep::SetSleepObject(Ref<SleepObject>) { notBuilt("Sleep::SetSleepObject"); }
void Sleep::CameraSet() { notBuilt("Sleep::CameraSet"); }
bool Sleep::CanStartAbility() { return notBuilt("Sleep::CanStartAbility"); }
void Sleep::AbilityStarted() { notBuilt("Sleep::AbilityStarted"); }
void Sleep::AbilityStopped() { notBuilt("Sleep::AbilityStopped"); }
std::string Sleep::GetDestinationState(int) { return notBuilt("Sleep::GetDestinationState"); }
void Sleep::onWake() {}
void Sleep::InPosition() { notBuilt("Sleep::InPosition"); }
void Sleep::DefenderSleepInvoke() { notBuilt("Sleep::DefenderSleepInvoke"); }

bool Swim::CanStartAbility() { return notBuilt("Swim::CanStartAbility"); }
// Swim and Dive define both questions, whether they may start and whether they may stop, as Jump
// and Fall do in their header. The bool comes from the conversion of notBuilt's result and not
// from m_SwimDepth, so changing that depth has no effect on the answer.
bool Swim::CanStopAbility() { return notBuilt("Swim::CanStopAbility"); }
void Swim::AbilityStarted() { notBuilt("Swim::AbilityStarted"); }
void Swim::AbilityStopped() { notBuilt("Swim::AbilityStopped"); }
std::string Swim::GetDestinationState(int) { return notBuilt("Swim::GetDestinationState"); }

bool Dive::CanStartAbility() { return notBuilt("Dive::CanStartAbility"); }
bool Dive::CanStopAbility() { return notBuilt("Dive::CanStopAbility"); }
void Dive::AbilityStarted() { notBuilt("Dive::AbilityStarted"); }
void Dive::AbilityStopped() { notBuilt("Dive::AbilityStopped"); }
std::string Dive::GetDestinationState(int) { return notBuilt("Dive::GetDestinationState"); }

bool Carry::CanStartAbility() { return notBuilt("Carry::CanStartAbility"); }
void Carry::AbilityStarted() { notBuilt("Carry::AbilityStarted"); }
void Carry::AbilityStopped() { notBuilt("Carry::AbilityStopped"); }
std::string Carry::GetDestinationState(int) { return notBuilt("Carry::GetDestinationState"); }

// EnableRagdoll takes a bool and is not bound by name. The handlers listed for Die are only its
// start and its stop, so switching the ragdoll is a matter for code that holds the ability itself.
void Die::EnableRagdoll(bool) { notBuilt("Die::EnableRagdoll"); }
void Die::AbilityStarted() { notBuilt("Die::AbilityStarted"); }
void Die::AbilityStopped() { notBuilt("Die::AbilityStopped"); }
std::string Die::GetDestinationState(int) { return notBuilt("Die::GetDestinationState"); }

void DamageVisualization::AbilityStarted() { notBuilt("DamageVisualization::AbilityStarted"); }
bool DamageVisualization::CanStopAbility() { return notBuilt("DamageVisualization::CanStopAbility"); }
std::string DamageVisualization::GetDestinationState(int) { return notBuilt("DamageVisualization::GetDestinationState"); }

bool PickupItem::CanStartAbility() { return notBuilt("PickupItem::CanStartAbility"); }
void PickupItem::AbilityStarted() { notBuilt("PickupItem::AbilityStarted"); }
std::string PickupItem::GetDestinationState(int) { return notBuilt("PickupItem::GetDestinationState"); }

// SpeedChange lists a multiplier but the body does not read it, so the value in
// m_SpeedChangeMultiplier makes no difference to what this returns.
bool SpeedChange::UpdateMovement() { return notBuilt("SpeedChange::UpdateMovement"); }

bool HeightChange::CanStopAbility() { return notBuilt("HeightChange::CanStopAbility"); }
std::string HeightChange::GetDestinationState(int) { return notBuilt("HeightChange::GetDestinationState"); }

void Fly::SetJetPack(Ref<JetPackFire>, Ref<JetPackOpenClose>) { notBuilt("Fly::SetJetPack"); }
void Fly::ChangeColSize(bool) { notBuilt("Fly::ChangeColSize"); }
void Fly::Boost(bool) { notBuilt("Fly::Boost"); }
void Fly::OnStartFly() { notBuilt("Fly::OnStartFly"); }
void Fly::OnGrounded(bool) { notBuilt("Fly::OnGrounded"); }
std::string Fly::GetDestinationState(int) { return notBuilt("Fly::GetDestinationState"); }
// The parameter makes this a different function from the CanStartAbility without arguments that
// Jump and Fall override. It does not override that one, and a caller asking the question without
// an argument does not arrive here.
bool Fly::CanStartAbility(Ability&) { return notBuilt("Fly::CanStartAbility"); }
bool Fly::CheckGround() { return notBuilt("Fly::CheckGround"); }
bool Fly::CheckMovement() { return notBuilt("Fly::CheckMovement"); }
bool Fly::UpdateMovement() { return notBuilt("Fly::UpdateMovement"); }
void Fly::AbilityStarted() { notBuilt("Fly::AbilityStarted"); }
void Fly::AbilityStopped() { notBuilt("Fly::AbilityStopped"); }
// JetPackFire and JetPackOpenClose have empty callbacks too, so none of the jet pack fields is
// filled in at wake or start by this code. They keep what the class or the data gave them.
void Fly::onWake() {}

void JetPackFire::AnimeStart() { notBuilt("JetPackFire::AnimeStart"); }
void JetPackFire::AnimeWeekLoop() { notBuilt("JetPackFire::AnimeWeekLoop"); }
void JetPackFire::AnimeStrongLoop() { notBuilt("JetPackFire::AnimeStrongLoop"); }
void JetPackFire::AnimeStop() { notBuilt("JetPackFire::AnimeStop"); }
void JetPackFire::BoostONOFF(bool) { notBuilt("JetPackFire::BoostONOFF"); }
void JetPackFire::HideFlame() { notBuilt("JetPackFire::HideFlame"); }
void JetPackFire::onWake() {}
void JetPackFire::onStart() {}

void JetPackOpenClose::OpenStart() { notBuilt("JetPackOpenClose::OpenStart"); }
void JetPackOpenClose::CloseStart() { notBuilt("JetPackOpenClose::CloseStart"); }
void JetPackOpenClose::Reset() { notBuilt("JetPackOpenClose::Reset"); }
void JetPackOpenClose::onStart() {}
void JetPackOpenClose::onPhysicsStep() {}

// Five overloads share this name and pass the same text on, so a report of Health::Damage does not
// tell which was called. They differ in the arguments after the two vectors: none, a float, a
// float and an object, two objects, or a float and two objects. None forwards to another, so a
// change to one body leaves the other four as they are.
void Health::Damage(float, Vec3, Vec3) { notBuilt("Health::Damage"); }
void Health::Damage(float, Vec3, Vec3, float) { notBuilt("Health::Damage"); }
void Health::Damage(float, Vec3, Vec3, float, Ref<Object>) { notBuilt("Health::Damage"); }
void Health::Damage(float, Vec3, Vec3, Ref<Object>, Ref<Object>) { notBuilt("Health::Damage"); }
void Health::Damage(float, Vec3, Vec3, float, Ref<Object>, Ref<Object>) { notBuilt("Health::Damage"); }
void Health::InstantDeath() { notBuilt("Health::InstantDeath"); }
void Health::Heal(float) { notBuilt("Health::Heal"); }
void Health::SetHealthAmount(float) { notBuilt("Health::SetHealthAmount"); }
void Health::SetShieldAmount(float) { notBuilt("Health::SetShieldAmount"); }
void Health::DeepCopy(Ref<Health>) { notBuilt("Health::DeepCopy"); }
// Inside Health the bare name Die means this method. To speak of the ability class there, write
// class Die or ::Die.
void Health::Die(Vec3, Vec3, Ref<Object>) { notBuilt("Health::Die"); }
void Health::SmallAnimeInvoke() { notBuilt("Health::SmallAnimeInvoke"); }
void Health::onWake() {}

// Only the overload with six parameters is defined for CharacterHealth. In C++ a name declared in
// a derived class hides all the base's overloads of it, so the shorter forms of Damage are not
// found through a CharacterHealth unless a using declaration brings them in. Through a Health
// reference all five are visible.
void CharacterHealth::Damage(float, Vec3, Vec3, float, Ref<Object>, Ref<Object>) { notBuilt("CharacterHealth::Damage"); }
void CharacterHealth::Heal(float) { notBuilt("CharacterHealth::Heal"); }
void CharacterHealth::HealWithSound(float) { notBuilt("CharacterHealth::HealWithSound"); }
void CharacterHealth::SoundPlay() { notBuilt("CharacterHealth::SoundPlay"); }
void CharacterHealth::SetMaxHealth(float) { notBuilt("CharacterHealth::SetMaxHealth"); }
void CharacterHealth::AddMaxHealth(float) { notBuilt("CharacterHealth::AddMaxHealth"); }
void CharacterHealth::SetMaxShield(float) { notBuilt("CharacterHealth::SetMaxShield"); }
void CharacterHealth::AddMaxShield(float) { notBuilt("CharacterHealth::AddMaxShield"); }
// The capital letter matters when reading this file: OnCharacterLand, like OnStartFly and
// OnGrounded on Fly, is an ordinary method that goes through notBuilt. The empty callbacks begin
// with a small on, as onWake does.
void CharacterHealth::OnCharacterLand(float) { notBuilt("CharacterHealth::OnCharacterLand"); }
void CharacterHealth::onWake() {}
void CharacterHealth::onEnable() {}
void CharacterHealth::onDisable() {}

void Respawner::Spawn() { notBuilt("Respawner::Spawn"); }
void Respawner::onWake() {}

void CharacterRespawner::Spawn() { notBuilt("CharacterRespawner::Spawn"); }
// It needs a position and a rotation, so it is not bound by name; SpawnThere and
// SpawnStartPosition take nothing and are. NavMeshAgentBridgeCancel and RagdollOFFInvoke take
// nothing either, yet they are absent from the record and are reached from code.
void CharacterRespawner::SpawnLocal(Vec3, Quat) { notBuilt("CharacterRespawner::SpawnLocal"); }
void CharacterRespawner::SpawnThere() { notBuilt("CharacterRespawner::SpawnThere"); }
void CharacterRespawner::SpawnStartPosition() { notBuilt("CharacterRespawner::SpawnStartPosition"); }
void CharacterRespawner::HealthStart() { notBuilt("CharacterRespawner::HealthStart"); }
void CharacterRespawner::NavMeshAgentBridgeCancel() { notBuilt("CharacterRespawner::NavMeshAgentBridgeCancel"); }
void CharacterRespawner::RagdollOFFInvoke() { notBuilt("CharacterRespawner::RagdollOFFInvoke"); }

// Two objects and then two vectors follow each other with the same types, so swapped arguments
// compile without a word. Keep to the order in the declaration and name the parameters once the
// body uses them.
void DestructableS::Collide(Ref<Object>, Ref<Object>, Vec3, Vec3, bool) { notBuilt("DestructableS::Collide"); }

void Explosion::Explode(Ref<Object>) { notBuilt("Explosion::Explode"); }

// Both bodies here are callbacks, so this type runs without calling notBuilt at all. m_WalkSpeed
// is registered but is not read by either of them.
void NavMeshAgentBridge::onWake() {}
void NavMeshAgentBridge::onPhysicsStep() {}

void CharacterIK::onStart() {}
// The same holds here: FootIKON and the weights in the record are not read by these three
// callbacks, and stepping the component changes nothing.
void CharacterIK::onStep() {}
void CharacterIK::onDisable() {}


std::string Item::ItemName() const { return notBuilt("Item::ItemName"); }
void Item::SetFistZoomONOFF() { notBuilt("Item::SetFistZoomONOFF"); }
// TryUse is virtual in Item and both weapons define their own, so a call through a Ref<Item> to a
// weapon ends in the weapon's body. This one is for items whose class has no version of its own.
bool Item::TryUse() { return notBuilt("Item::TryUse"); }
// ItemAnimationPriority is nested in Item, yet needs no prefix, because names after Item:: are
// looked up inside the class. A nested type used as the return type comes before that point and
// would have to be written with Item:: in front. The result is a pointer, not a copy, so whoever
// returns a real entry must point at something that outlives the call, such as an element of one
// of the item's lists.
const AnimatorItemStateData* Item::GetState(ItemAnimationPriority, int) const { return notBuilt("Item::GetState"); }

bool MeleeWeapon::TryUse() { return notBuilt("MeleeWeapon::TryUse"); }
void MeleeWeapon::EndUse() { notBuilt("MeleeWeapon::EndUse"); }
void MeleeWeapon::ForceAttack() { notBuilt("MeleeWeapon::ForceAttack"); }
// Both weapon types have a SetFireSound, but Item declares none, so code holding a Ref<Item> must
// know the concrete weapon before it can call it. The matching fields are named differently:
// m_AttackSound here and m_FireSound on ShootableWeapon.
void MeleeWeapon::SetFireSound(ClipRef) { notBuilt("MeleeWeapon::SetFireSound"); }
// It takes the same Contact that the callbacks of MeleeWeaponHitbox receive, so a contact can be
// handed on unchanged. Those callbacks are empty, and no contact comes here from them.
void MeleeWeapon::HitboxCollision(const Contact&) { notBuilt("MeleeWeapon::HitboxCollision"); }
void MeleeWeapon::onWake() {}
void MeleeWeapon::onCollisionEnter(const Contact&) {}

void MeleeWeaponHitbox::onCollisionEnter(const Contact&) {}
void MeleeWeaponHitbox::onTriggerEnter(const Contact&) {}

bool ShootableWeapon::TryUse() { return notBuilt("ShootableWeapon::TryUse"); }
void ShootableWeapon::EndUse() { notBuilt("ShootableWeapon::EndUse"); }
void ShootableWeapon::SetFireSound(ClipRef) { notBuilt("ShootableWeapon::SetFireSound"); }

// Both vectors come first, then two objects, so a swap inside either pair goes unnoticed by the
// compiler. The body stores nothing: isPlayer, m_EnemyType and the speeds stay as they were before
// the call.
void Projectile::Initialize(Vec3, Vec3, Ref<Object>, Ref<Object>, bool, EnemyType) { notBuilt("Projectile::Initialize"); }
void Projectile::onPhysicsStep() {}
void Projectile::onCollisionEnter(const Contact&) {}

void Grenade::ApplyThrowForce(Ref<Object>, Vec3, Vec3) { notBuilt("Grenade::ApplyThrowForce"); }
void Grenade::Burst() { notBuilt("Grenade::Burst"); }

void SimpleTurret::AttackStart(Ref<Object>) { notBuilt("SimpleTurret::AttackStart"); }
void SimpleTurret::RotateTowardsTarget() { notBuilt("SimpleTurret::RotateTowardsTarget"); }
void SimpleTurret::CheckForAttack() { notBuilt("SimpleTurret::CheckForAttack"); }
void SimpleTurret::onWake() {}
void SimpleTurret::onStep() {}

Ref<Item> Inventory::GetCurrentItem(Kind) const { return notBuilt("Inventory::GetCurrentItem"); }
Ref<Item> Inventory::GetItem(Ref<HeldItemType>) const { return notBuilt("Inventory::GetItem"); }
int Inventory::GetItemCount(Ref<HeldItemType>, bool) const { return notBuilt("Inventory::GetItemCount"); }
void Inventory::SetItemCount(Ref<HeldItemType>, int, int) { notBuilt("Inventory::SetItemCount"); }
// The answer is meant to travel through the caller's vector, which is why a const method can still
// take a list it may change. This body does not touch it, so entries already in the vector remain
// and an empty one stays empty.
void Inventory::GetAvailableItems(std::vector<Ref<HeldItemType>>&) const { notBuilt("Inventory::GetAvailableItems"); }
// Two ints and two bools in a row can be swapped without an error, and the same goes for the pair
// of bools in SwitchItem. Within Inventory the bare name PickupItem means this method and not the
// ability class.
void Inventory::PickupItem(int, int, bool, bool) { notBuilt("Inventory::PickupItem"); }
void Inventory::SwitchItem(bool, bool) { notBuilt("Inventory::SwitchItem"); }
void Inventory::EquipItem(Ref<HeldItemType>) { notBuilt("Inventory::EquipItem"); }
// The two forms pass on the same text, so a report does not show which one ran. Giving the bool in
// the other form a default value would make a call without arguments ambiguous.
void Inventory::UnequipCurrentItem() { notBuilt("Inventory::UnequipCurrentItem"); }
void Inventory::UnequipCurrentItem(bool) { notBuilt("Inventory::UnequipCurrentItem"); }
void Inventory::RestartEvent() { notBuilt("Inventory::RestartEvent"); }
void Inventory::DeleteEvent() { notBuilt("Inventory::DeleteEvent"); }
void Inventory::onWake() {}
void Inventory::onStart() {}

void ItemPickup::SetAmount(int) { notBuilt("ItemPickup::SetAmount"); }
// The inventory is passed in rather than looked up, so this can be called for any inventory. The
// trigger callback below is empty, so touching the pickup does not lead here by itself.
bool ItemPickup::PickUpItems(Ref<Inventory>) { return notBuilt("ItemPickup::PickUpItems"); }
void ItemPickup::onTriggerEnter(const Contact&) {}

Ref<Object> ObjectPool::Instantiate(Ref<Object>, Vec3, Quat) { return notBuilt("ObjectPool::Instantiate"); }
// It takes the same three arguments as Instantiate and one object more. Neither calls the other,
// so a change to how objects are handed out has to be made in both.
Ref<Object> ObjectPool::Spawn(Ref<Object>, Vec3, Quat, Ref<Object>) { return notBuilt("ObjectPool::Spawn"); }
void ObjectPool::Destroy(Ref<Object>) { notBuilt("ObjectPool::Destroy"); }
// Destroy takes a reference to the object, while this takes a plain unsigned number. Negative
// values passed here wrap round to large ones without an error, as C++ defines for unsigned types,
// so -1 arrives as 4294967295.
void ObjectPool::DeleteObject(uint32_t) { notBuilt("ObjectPool::DeleteObject"); }
void ObjectPool::onWake() {}


