// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "characters/animation_starts.hpp"
#include "characters/bone_script_animation.hpp"
#include "characters/character_base_manager.hpp"
#include "characters/character_setup.hpp"
#include "characters/dance_generic.hpp"
#include "characters/equipper.hpp"
#include "characters/hand_ik_manager.hpp"
#include "characters/item_ik.hpp"
#include "characters/pointers.hpp"
#include "characters/seat_triggers.hpp"
#include "characters/status_manager.hpp"
#include "characters/yure_manager.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

// Gives bodies to the declared members of the character classes, so that callers and the tables
// that take a method's address can link. The members fall into two main kinds. Hooks whose names
// begin with on are empty, so waking, stepping, seeing and touching have no effect from here.
// Operations pass their own qualified name to notBuilt, and those with a result return what it
// hands back; the one coroutine simply ends. No state is read or written, and no method here calls
// another of these classes.
void SimpleAnimeTestAnimator::onStart() {}
void SimpleAnimeTestAnimator::onStep() {}

void AnimeGenericPlayTest::onStart() {}
void AnimeGenericPlayTest::onStep() {}
// The text repeats class and method by hand. The compiler does not compare it with the function,
// so a rename has to change both.
void AnimeGenericPlayTest::play() { notBuilt("AnimeGenericPlayTest::play"); }

void AnimePlayFromTheMiddle::onStart() {}

void AnimeStartParent::AnimeStart() { notBuilt("AnimeStartParent::AnimeStart"); }

void GenericAnimeStartOnEnable::StartAnime() { notBuilt("GenericAnimeStartOnEnable::StartAnime"); }
// Does not call StartAnime, so coming into view starts nothing; only a direct call to StartAnime
// reaches notBuilt.
void GenericAnimeStartOnEnable::onSeen() {}

void TestTeddyDanceGenericStart::StartDance() { notBuilt("TestTeddyDanceGenericStart::StartDance"); }
void TestTeddyDanceGenericStart::onSeen() {}
void TestTeddyDanceGenericStart::onUnseen() {}

// When a class gets its own file, its lines here have to go with it: two definitions of the same
// member clash at link time, and a member that is called but defined in neither place fails there
// too.
void BoneScriptAnimation::ResetPose() { notBuilt("BoneScriptAnimation::ResetPose"); }
void BoneScriptAnimation::onWake() {}
void BoneScriptAnimation::onPhysicsStep() {}

// The parameters are unnamed because the body does not use them, but their types and order must
// still match the header. The four trailing bools look alike to the compiler, so swapping two in a
// call raises no error. The result of notBuilt has to convert to bool here, and to std::string,
// Ref and float further down.
bool CharacterBaseManager::ChangeCloth(Ref<Object>, ClothType, Ref<Object>, bool, bool, bool, bool) { return notBuilt("CharacterBaseManager::ChangeCloth"); }
std::string CharacterBaseManager::OutfitPath(ClothType, int) { return notBuilt("CharacterBaseManager::OutfitPath"); }
void CharacterBaseManager::ReplaceHideDistanceChara(Ref<CharacterStatus>, Ref<CharacterStatus>) { notBuilt("CharacterBaseManager::ReplaceHideDistanceChara"); }
void CharacterBaseManager::ReplaceRosterEntry(Ref<CharacterStatus>) { notBuilt("CharacterBaseManager::ReplaceRosterEntry"); }
void CharacterBaseManager::FixPupilNextFrame(Ref<Object>) { notBuilt("CharacterBaseManager::FixPupilNextFrame"); }
void CharacterBaseManager::CopyBodyMesh(Ref<Object>, Ref<Object>) { notBuilt("CharacterBaseManager::CopyBodyMesh"); }
// Registered as a handler in registration.cpp, which takes its address. It therefore needs a body
// and takes no argument, unlike ChangeToNPC, which is told whom to change.
void CharacterBaseManager::ChangeToNPCInvoke() { notBuilt("CharacterBaseManager::ChangeToNPCInvoke"); }
void CharacterBaseManager::ChangeToNPC(Ref<Object>) { notBuilt("CharacterBaseManager::ChangeToNPC"); }
Ref<Object> CharacterBaseManager::templateOf(const std::string&) { return notBuilt("CharacterBaseManager::templateOf"); }
// The co_return is what makes this a coroutine; with an empty body the function would run off its
// end without returning a Routine. Once run it finishes at once, and it does not go through
// notBuilt.
Routine CharacterBaseManager::seatPupil(Ref<Object>) { co_return; }

void CharacterActiveManager::onWake() {}
void CharacterActiveManager::onStep() {}

void CharacterFreezeOnStart::onWake() {}
void CharacterFreezeOnStart::onStart() {}
void CharacterFreezeOnStart::onStep() {}
// This and ColliderONInvoke are the two handlers registered for the class, so their names also
// live as strings in registration.cpp.
void CharacterFreezeOnStart::IsRenderOFFInvoke() { notBuilt("CharacterFreezeOnStart::IsRenderOFFInvoke"); }
void CharacterFreezeOnStart::ColliderONInvoke() { notBuilt("CharacterFreezeOnStart::ColliderONInvoke"); }

void CharacterUnActiveOnStart::onStep() {}

bool DanceGeneric::CheckHumanoid() const { return notBuilt("DanceGeneric::CheckHumanoid"); }
void DanceGeneric::ChangeHumanoid() { notBuilt("DanceGeneric::ChangeHumanoid"); }
void DanceGeneric::ChangeHumanoidCol() { notBuilt("DanceGeneric::ChangeHumanoidCol"); }
void DanceGeneric::ResetAvatar() { notBuilt("DanceGeneric::ResetAvatar"); }
void DanceGeneric::AnimeStart(const std::string&) { notBuilt("DanceGeneric::AnimeStart"); }
void DanceGeneric::Naku(DancePose) { notBuilt("DanceGeneric::Naku"); }
void DanceGeneric::onStart() {}

// The map comes by value, so the callee owns its copy and may change it without touching the
// caller's.
void Equipper::Equip(Ref<Object>, std::map<std::string, Ref<Object>>) { notBuilt("Equipper::Equip"); }
void Equipper::RebindToBody() { notBuilt("Equipper::RebindToBody"); }
void Equipper::TransplantUniqueEquipmentBones() { notBuilt("Equipper::TransplantUniqueEquipmentBones"); }
void Equipper::onDestroy() {}

void HandIKManager::SetHoldHands(Ref<Object>, Ref<Object>) { notBuilt("HandIKManager::SetHoldHands"); }
void HandIKManager::EndHoldHands() { notBuilt("HandIKManager::EndHoldHands"); }
Ref<FullBodyIK> HandIKManager::GetOrAddBodyIK(Ref<Object>) { return notBuilt("HandIKManager::GetOrAddBodyIK"); }
void HandIKManager::onWake() {}

void HoldingHands::InitHand() { notBuilt("HoldingHands::InitHand"); }
void HoldingHands::onStart() {}
void HoldingHands::onLateStep() {}

void HoldHandsMobMove::SetTarget(Ref<Object>) { notBuilt("HoldHandsMobMove::SetTarget"); }
void HoldHandsMobMove::onWake() {}
void HoldHandsMobMove::onPhysicsStep() {}

void ItemIK::Init(Ref<Object>, bool) { notBuilt("ItemIK::Init"); }
void ItemIK::End(bool) { notBuilt("ItemIK::End"); }
void ItemIK::PlayAnime(Ref<Object>) { notBuilt("ItemIK::PlayAnime"); }
void ItemIK::OFF() { notBuilt("ItemIK::OFF"); }
void ItemIK::onTriggerEnter(const Contact&) {}
void ItemIK::onTriggerLeave(const Contact&) {}
void ItemIK::onDestroy() {}

void LookAtUpdate::SetDistanceText() { notBuilt("LookAtUpdate::SetDistanceText"); }
void LookAtUpdate::onStart() {}
void LookAtUpdate::onPhysicsStep() {}

float RotateHeadScript::GetRotate() const { return notBuilt("RotateHeadScript::GetRotate"); }

void SitTrigger::onWake() {}
void SitTrigger::onTriggerEnter(const Contact&) {}
void SitTrigger::onTriggerLeave(const Contact&) {}
void SitTrigger::onDisable() {}
// The contact hooks above are empty and do not ask this, so walking through a seat does not reach
// notBuilt.
bool SitTrigger::counts(const Contact&) const { return notBuilt("SitTrigger::counts"); }

void SitEndOnAnimeEnd::SitEnd() { notBuilt("SitEndOnAnimeEnd::SitEnd"); }

void SleepTrigger::ExitChara(Ref<Object>) { notBuilt("SleepTrigger::ExitChara"); }
void SleepTrigger::onWake() {}
void SleepTrigger::onTriggerEnter(const Contact&) {}
void SleepTrigger::onTriggerLeave(const Contact&) {}

void StatusManager::ShowStatus(Ref<Object>) { notBuilt("StatusManager::ShowStatus"); }
void StatusManager::RestoreControls() { notBuilt("StatusManager::RestoreControls"); }
std::string StatusManager::GetName(Ref<CharacterStatus>) { return notBuilt("StatusManager::GetName"); }
std::string StatusManager::GetPlayerNameFromIDnum(int) const { return notBuilt("StatusManager::GetPlayerNameFromIDnum"); }
void StatusManager::onWake() {}
void StatusManager::onStep() {}

void YureBone::Refresh() { notBuilt("YureBone::Refresh"); }
void YureBone::Reset() { notBuilt("YureBone::Reset"); }
// Takes the manager by reference, so the caller must have a live one; there is no null case to
// handle.
void YureBone::Sway(YureManager&) { notBuilt("YureBone::Sway"); }
void YureBone::onWake() {}
void YureBone::onStart() {}
void YureBone::keepLength() { notBuilt("YureBone::keepLength"); }

void YureManager::StopYure(bool) { notBuilt("YureManager::StopYure"); }
bool YureManager::CheckDisable() const { return notBuilt("YureManager::CheckDisable"); }
void YureManager::RefreshAll() { notBuilt("YureManager::RefreshAll"); }
// Registered as a handler, while RefreshAll is not: a call by name can find this one through that
// table, RefreshAll only through C++.
void YureManager::RefreshBones() { notBuilt("YureManager::RefreshBones"); }
void YureManager::onWake() {}
void YureManager::onStart() {}
void YureManager::onLateStep() {}

void SpringManager::StopYure(bool) { notBuilt("SpringManager::StopYure"); }
void SpringManager::onStart() {}
