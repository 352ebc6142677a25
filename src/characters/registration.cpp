// The names under which scenes, templates and delayed calls know this folder's small parts.
#include "characters/animation_starts.hpp"
#include "characters/bone_script_animation.hpp"
#include "characters/character_base_manager.hpp"
#include "characters/character_setup.hpp"
#include "characters/character_status.hpp"
#include "characters/dance_generic.hpp"
#include "characters/equipper.hpp"
#include "characters/hand_ik_manager.hpp"
#include "characters/item_ik.hpp"
#include "characters/pointers.hpp"
#include "characters/seat_triggers.hpp"
#include "characters/status_manager.hpp"
#include "characters/yure_manager.hpp"
#include "npc/is_rendered.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "player/sit_object.hpp"
#include "player/sleep_object.hpp"
#include "props/placed_text.hpp"

// Builds constant objects at program start whose constructors do the work: RegisterMembers takes
// an enum, Register a class with its text name and, where needed, a function that fills a Fields
// table. In that table, field pairs a string with a data member, handler pairs a string with a
// method, and lateOrder places the class among the late steps. Nothing here uses the objects
// again. Being static they are private to this file, so short names such as bone cannot clash with
// another file's. They are built from top to bottom, but in no fixed order against objects in
// other files.
static const RegisterMembers<BoneAnime, BoneAnime::Die2>             poses;
static const RegisterMembers<BoneType, BoneType::NewBone2020>        builds;
static const RegisterMembers<CharmType, CharmType::Barrier>          charms;
static const RegisterMembers<ClothType, ClothType::Baby2Devil>       outfits;
static const RegisterMembers<Club, Club::Kyudo>                      clubs;
static const RegisterMembers<HeadAxis, HeadAxis::z>                  axes;
// The second argument is fixed at compile time, so renaming or removing that enumerator stops the
// build here. Adding an enumerator raises no error, so look at this argument whenever the enum
// grows.
static const RegisterMembers<Personality, Personality::Kougeki>      tempers;

static const Register<CharacterBaseManager> wardrobe("CharacterBaseManager", [](Fields<CharacterBaseManager>& it) {
    // The string is what a call by name looks for. Renaming the method alone breaks the build at
    // the member pointer, but changing the string alone compiles and leaves callers with a name
    // that no longer matches.
    it.handler("ChangeToNPCInvoke", &CharacterBaseManager::ChangeToNPCInvoke);
});
static const Register<StatusManager> panel("StatusManager", [](Fields<StatusManager>& it) {
    // Text name and member name are the same throughout this list, but nothing enforces it. To
    // rename a member without touching stored scenes, change the pointer and leave the string as
    // it is.
    it.field("textName", &StatusManager::textName); it.field("textClassroom", &StatusManager::textClassroom);
    it.field("textLife", &StatusManager::textLife); it.field("textMood", &StatusManager::textMood);
    it.field("textMoney", &StatusManager::textMoney); it.field("textCondition", &StatusManager::textCondition);
    it.field("textHungry", &StatusManager::textHungry); it.field("textIntelligence", &StatusManager::textIntelligence);
    it.field("textWantEat", &StatusManager::textWantEat); it.field("textArmStrength", &StatusManager::textArmStrength);
    it.field("textLegStrength", &StatusManager::textLegStrength); it.field("textLike", &StatusManager::textLike);
    it.field("textHate", &StatusManager::textHate); it.field("textRelationship", &StatusManager::textRelationship);
    it.field("textCharm", &StatusManager::textCharm); it.field("textRelationshipTitle", &StatusManager::textRelationshipTitle);
    // The spelling textClasRoomTitle is part of the key. Data that uses it stops matching if only
    // the string here is altered.
    it.field("textClasRoomTitle", &StatusManager::textClasRoomTitle); it.field("textCharmTitle", &StatusManager::textCharmTitle);
    it.field("TextNotSaved", &StatusManager::TextNotSaved);
});

static const Register<HandIKManager> hands("HandIKManager", [](Fields<HandIKManager>& it) {
    it.field("HandsTarget", &HandIKManager::HandsTarget); it.field("HoldHands_MoveTarget", &HandIKManager::HoldHands_MoveTarget);
});
static const Register<HoldingHands> rig("HoldingHands", [](Fields<HoldingHands>& it) {
    it.field("rightHandTarget", &HoldingHands::rightHandTarget); it.field("leftHandTarget", &HoldingHands::leftHandTarget);
    it.field("speed", &HoldingHands::speed);
    // Lower numbers run first, so -1 comes before the 1 given to YureManager: the hand targets are
    // placed, the arms reach for them, and the swaying follows. With a later place the arms would
    // reach for where the targets were a frame ago.
    it.lateOrder(-1);                                  // the arms reach afterwards
});
// With no function passed, this class and the next are known by class name alone; a field added to
// either is not reachable by name until a list is added here.
static const Register<HoldHandsMobMove>          follower("HoldHandsMobMove");
static const Register<HoldHandsMoveTargetScript> carrier("HoldHandsMoveTargetScript");
static const Register<ItemIK> worn("ItemIK", [](Fields<ItemIK>& it) {
    // A field left out of such a list still compiles and keeps the value its class gives it, so a
    // new member that scenes should set needs its own entry.
    it.field("vtype", &ItemIK::vtype); it.field("IKPoints", &ItemIK::IKPoints); it.field("trigger", &ItemIK::trigger);
    it.field("AnimeState", &ItemIK::AnimeState); it.field("AnimeBase", &ItemIK::AnimeBase); it.field("AnimeUpper", &ItemIK::AnimeUpper);
    it.field("AnimeArmL", &ItemIK::AnimeArmL); it.field("AnimeArmR", &ItemIK::AnimeArmR);
    it.field("ParentUpperBody", &ItemIK::ParentUpperBody); it.field("ParentLowerBody", &ItemIK::ParentLowerBody);
    it.field("ParentWristL", &ItemIK::ParentWristL); it.field("ParentWristR", &ItemIK::ParentWristR);
    it.field("ParentHead", &ItemIK::ParentHead);
});
static const Register<LookAtUpdate> pointer("LookAtUpdate", [](Fields<LookAtUpdate>& it) {
    it.field("Target", &LookAtUpdate::Target); it.field("DestroyTimerNear", &LookAtUpdate::DestroyTimerNear);
    it.field("ShowDistance", &LookAtUpdate::ShowDistance); it.field("distanceText", &LookAtUpdate::distanceText);
});
static const Register<RotateHeadScript> turned("RotateHeadScript", [](Fields<RotateHeadScript>& it) {
    it.field("mJiku", &RotateHeadScript::mJiku);
});

static const Register<YureBone> bone("YureBone", [](Fields<YureBone>& it) {
    // The strings belong to one class at a time: YureBone and YureCollider both use radius, and
    // AnimatorOFF and AnimeState also occur under two classes each.
    it.field("child", &YureBone::child); it.field("radius", &YureBone::radius); it.field("stiffnessForce", &YureBone::stiffnessForce);
    it.field("dragForce", &YureBone::dragForce); it.field("springForce", &YureBone::springForce);
    it.field("TouchPlayer", &YureBone::TouchPlayer);
});
static const Register<YureCollider> ball("YureCollider", [](Fields<YureCollider>& it) { it.field("radius", &YureCollider::radius); });
static const Register<YureManager> sway("YureManager", [](Fields<YureManager>& it) {
    it.field("ON", &YureManager::ON); it.field("isKite", &YureManager::isKite); it.field("isPlayer", &YureManager::isPlayer);
    it.field("isSkirt", &YureManager::isSkirt); it.field("UpdateOnIsRendered", &YureManager::UpdateOnIsRendered);
    it.field("isRendered", &YureManager::isRendered);
    // Handlers in this file are methods without arguments. StopYure takes a bool and is not in the
    // table, so it is called from C++ only.
    it.handler("RefreshBones", &YureManager::RefreshBones);
    // The sway has to start from the final pose of the frame. Run earlier, it would work on bones
    // that the arms and other late steps then move again.
    it.lateOrder(1);                                   // after all that bends bodies
});
// The only registration with a second type, SpringChain. It passes no list of its own, so a field
// declared in SpringManager itself is not named here.
static const Register<SpringManager, SpringChain> springs("SpringManager");

static const Register<BoneScriptAnimation> limbs("BoneScriptAnimation", [](Fields<BoneScriptAnimation>& it) {
    using Limbs = BoneScriptAnimation;
    // Limbs only shortens the member pointers and does not enter the strings. Left and right parts
    // come in pairs, and a string such as ArmL_T set against the ArmR_T member would compile if
    // both have the same type, so check both halves of an entry when editing.
    it.field("animeID", &Limbs::animeID); it.field("m_Renderer", &Limbs::m_Renderer); it.field("swingAngle", &Limbs::swingAngle);
    it.field("swingSpeed", &Limbs::swingSpeed); it.field("swingLimit", &Limbs::swingLimit); it.field("Head_T", &Limbs::Head_T);
    it.field("Neck_T", &Limbs::Neck_T); it.field("Hip_T", &Limbs::Hip_T); it.field("Chest_T", &Limbs::Chest_T);
    it.field("Chest2_T", &Limbs::Chest2_T); it.field("UpperBody_T", &Limbs::UpperBody_T); it.field("ShoulderL_T", &Limbs::ShoulderL_T);
    it.field("ShoulderR_T", &Limbs::ShoulderR_T); it.field("ArmL_T", &Limbs::ArmL_T); it.field("ArmR_T", &Limbs::ArmR_T);
    it.field("Arm2L_T", &Limbs::Arm2L_T); it.field("Arm2R_T", &Limbs::Arm2R_T); it.field("HandL_T", &Limbs::HandL_T);
    it.field("HandR_T", &Limbs::HandR_T); it.field("LegL_T", &Limbs::LegL_T); it.field("LegR_T", &Limbs::LegR_T);
    it.field("KneeL_T", &Limbs::KneeL_T); it.field("KneeR_T", &Limbs::KneeR_T); it.field("FootL_T", &Limbs::FootL_T);
    it.field("FootR_T", &Limbs::FootR_T);
});
static const Register<DanceGeneric> dancer("DanceGeneric", [](Fields<DanceGeneric>& it) {
    it.field("HumanoidAvatar", &DanceGeneric::HumanoidAvatar); it.field("HumanoidColHeight", &DanceGeneric::HumanoidColHeight);
    // Two pairs belong together here: the collider's height and position for the humanoid form,
    // and the sit ids for the original and the humanoid form. A change to one usually concerns its
    // partner.
    it.field("HumanoidColYpos", &DanceGeneric::HumanoidColYpos); it.field("OriginalSitID", &DanceGeneric::OriginalSitID);
    it.field("HumanoidSitID", &DanceGeneric::HumanoidSitID);
});
static const Register<Equipper> equipment("Equipper", [](Fields<Equipper>& it) { it.field("equipmentRenderer", &Equipper::equipmentRenderer); });

static const Register<SitTrigger> seats("SitTrigger", [](Fields<SitTrigger>& it) {
    it.field("Sitobj", &SitTrigger::Sitobj); it.field("SitEventInstant", &SitTrigger::SitEventInstant);
    it.field("SitObjCopy", &SitTrigger::SitObjCopy); it.field("NPC_ON", &SitTrigger::NPC_ON); it.field("Enemy_ON", &SitTrigger::Enemy_ON);
    it.field("VisibleON", &SitTrigger::VisibleON); it.field("VisibleOFF", &SitTrigger::VisibleOFF);
    it.field("VisibleObjs", &SitTrigger::VisibleObjs);
});
static const Register<SitEndOnAnimeEnd> standUp("SitEndOnAnimeEnd", [](Fields<SitEndOnAnimeEnd>& it) {
    it.field("AnimatorOFF", &SitEndOnAnimeEnd::AnimatorOFF); it.field("DestroyMe", &SitEndOnAnimeEnd::DestroyMe);
    // The method can be reached by this name as well as by a direct call, so a search for C++
    // callers alone does not show every use.
    it.handler("SitEnd", &SitEndOnAnimeEnd::SitEnd);
});
static const Register<SleepTrigger> beds("SleepTrigger", [](Fields<SleepTrigger>& it) { it.field("m_SleepObject", &SleepTrigger::m_SleepObject); });

// A named struct in place of a lambda: a class can name such a struct as a friend and so open its
// private members to it, which it cannot do for a lambda. Rename it only together with any friend
// declaration that mentions it.
struct CharacterSetupRegistration {
    static void freeze(Fields<CharacterFreezeOnStart>& it) {
        using Freeze = CharacterFreezeOnStart;
        it.field("RigidbodyFreeze", &Freeze::RigidbodyFreeze); it.field("AnimatorOFF", &Freeze::AnimatorOFF);
        it.field("RigidbodyCCOFF", &Freeze::RigidbodyCCOFF); it.field("AIOFF", &Freeze::AIOFF);
        it.field("ColliderONAfterStart", &Freeze::ColliderONAfterStart); it.field("IsRenderOFF", &Freeze::IsRenderOFF);
        it.field("MeshON", &Freeze::MeshON); it.field("GenericAnimeON", &Freeze::GenericAnimeON);
        it.field("CharacterIK_OFF", &Freeze::CharacterIK_OFF); it.field("MaxFriction", &Freeze::MaxFriction);
        it.field("GenericAnimeBase", &Freeze::GenericAnimeBase); it.field("GenericAnimeUpper", &Freeze::GenericAnimeUpper);
        // Both handlers are meant to be called by name after a delay, so the strings must stay
        // equal to those the delayed calls use.
        it.handler("IsRenderOFFInvoke", &Freeze::IsRenderOFFInvoke); it.handler("ColliderONInvoke", &Freeze::ColliderONInvoke);
    }
};
// Passes the static function itself. It has the same shape as the lambdas elsewhere, taking the
// Fields table by reference and returning nothing.
static const Register<CharacterFreezeOnStart> frozen("CharacterFreezeOnStart", CharacterSetupRegistration::freeze);
static const Register<CharacterActiveManager> arrivals("CharacterActiveManager", [](Fields<CharacterActiveManager>& it) {
    it.field("ActiveCharacters", &CharacterActiveManager::ActiveCharacters);
});
static const Register<CharacterUnActiveOnStart> hidden("CharacterUnActiveOnStart");

static const Register<SimpleAnimeTestAnimator> simple("SimpleAnimeTestAnimator", [](Fields<SimpleAnimeTestAnimator>& it) {
    it.field("state", &SimpleAnimeTestAnimator::state); it.field("Change", &SimpleAnimeTestAnimator::Change);
});
static const Register<AnimeGenericPlayTest> generic("AnimeGenericPlayTest", [](Fields<AnimeGenericPlayTest>& it) {
    it.field("GenericAnime", &AnimeGenericPlayTest::GenericAnime); it.field("GenericName", &AnimeGenericPlayTest::GenericName);
    it.field("ReplayON", &AnimeGenericPlayTest::ReplayON);
});
static const Register<AnimePlayFromTheMiddle> middle("AnimePlayFromTheMiddle", [](Fields<AnimePlayFromTheMiddle>& it) {
    it.field("AnimeState", &AnimePlayFromTheMiddle::AnimeState); it.field("NormalizedTime", &AnimePlayFromTheMiddle::NormalizedTime);
});
static const Register<AnimeStartParent> scene("AnimeStartParent", [](Fields<AnimeStartParent>& it) {
    it.field("stateName", &AnimeStartParent::stateName); it.field("LayerChangeObj", &AnimeStartParent::LayerChangeObj);
    // DanceGeneric also has an AnimeStart, but that one takes a string and is not registered; this
    // name under AnimeStartParent leads to the version without arguments.
    it.handler("AnimeStart", &AnimeStartParent::AnimeStart);
});
static const Register<GenericAnimeStartOnEnable> seen("GenericAnimeStartOnEnable", [](Fields<GenericAnimeStartOnEnable>& it) {
    // Only fields are listed. StartAnime has no handler entry, so a call by name does not find it
    // through this table.
    it.field("BaseAnimeName", &GenericAnimeStartOnEnable::BaseAnimeName);
    it.field("UpperAnimeName", &GenericAnimeStartOnEnable::UpperAnimeName); it.field("Blush", &GenericAnimeStartOnEnable::Blush);
    it.field("DestroyOnStart", &GenericAnimeStartOnEnable::DestroyOnStart);
});
static const Register<TestTeddyDanceGenericStart> teddy("TestTeddyDanceGenericStart");
