/*
 * Makes a person's values and callbacks reachable by text, so that data, clips, buttons and
 * delayed calls can name them. A single static `Register` object hands a table to the lambda,
 * which pairs each string with a member pointer: `field` for values, `handler` for methods.
 * Nothing here touches a living character; the pointers are applied to one later. The strings are
 * the contract: a C++ member may be renamed freely while its string stays, but a changed string
 * loses whatever still uses the old one.
 */
#include "characters/character_status.hpp"

#include "inventory/item_sub.hpp"
#include "npc/character_ai.hpp"
#include "npc/is_rendered.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "player/die.hpp"
#include "player/health.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/sit_object.hpp"
#include "player/weapons.hpp"
#include "talk/chat_event.hpp"

using Status = CharacterStatus;
// `type` is never used by name; constructing it is what does the registering. As a static object
// it does so during start-up, without any call from this file.
static const Register<Status> type("CharacterStatus", [](Fields<Status>& it) {
    // What templates and the cast say
    it.field("mBoneType", &Status::mBoneType); it.field("ID", &Status::ID); it.field("ActiveOnVisible", &Status::ActiveOnVisible);
    it.field("Sex", &Status::Sex); it.field("Age", &Status::Age); it.field("Stature", &Status::Stature); it.field("Name", &Status::Name);
    // `NameChange` belongs with `Name`: it decides whether that text is a key of the name table or
    // was typed by the player, so setting one without the other would show the wrong thing.
    it.field("NameChange", &Status::NameChange); it.field("ClassRoom", &Status::ClassRoom); it.field("MySeat", &Status::MySeat);
    it.field("JoinedClub", &Status::JoinedClub); it.field("WantEat", &Status::WantEat); it.field("isPersonality", &Status::isPersonality);
    it.field("Revenge", &Status::Revenge); it.field("Muteki", &Status::Muteki); it.field("FaceNum", &Status::FaceNum);
    it.field("LookAt", &Status::LookAt); it.field("LookAt_BodyRotate", &Status::LookAt_BodyRotate);
    it.field("LookAt_HeadRotate", &Status::LookAt_HeadRotate); it.field("LookAt_EyeRotate", &Status::LookAt_EyeRotate);
    it.field("HomePoint", &Status::HomePoint); it.field("DefaultPoint", &Status::DefaultPoint);
    it.field("KickColliderL", &Status::KickColliderL); it.field("KickColliderR", &Status::KickColliderR);
    it.field("HideDistance", &Status::HideDistance); it.field("HideDistanceLong", &Status::HideDistanceLong);
    it.field("AutoRecoverON", &Status::AutoRecoverON); it.field("LoadStatusOnInstantiate", &Status::LoadStatusOnInstantiate);
    it.field("AddListNoneSaveResChara", &Status::AddListNoneSaveResChara);
    // The flags for the kind of body come from the template. `isAnimal`, `isMotionDrivenChara` and
    // `beChild` are not in this table, so data cannot set them by name and they start from their
    // defaults in the class.
    it.field("isCatB", &Status::isCatB); it.field("isCat", &Status::isCat); it.field("isDog", &Status::isDog);
    it.field("isChild", &Status::isChild); it.field("isHorse", &Status::isHorse); it.field("isPig", &Status::isPig);
    it.field("isCow", &Status::isCow); it.field("isChicken", &Status::isChicken); it.field("isSheepBaby", &Status::isSheepBaby);
    it.field("isTeddy", &Status::isTeddy); it.field("isBaby", &Status::isBaby); it.field("isInfant", &Status::isInfant);
    it.field("isPregnant", &Status::isPregnant); it.field("isNPCboneMale", &Status::isNPCboneMale);
    it.field("isNPCboneFemale", &Status::isNPCboneFemale); it.field("isBasePosCenter", &Status::isBasePosCenter);
    // What a copy of somebody has too
    it.field("HP", &Status::HP); it.field("HPMax", &Status::HPMax); it.field("Money", &Status::Money); it.field("isMood", &Status::isMood);
    it.field("Hungry", &Status::Hungry); it.field("Intelligence", &Status::Intelligence); it.field("ArmStrength", &Status::ArmStrength);
    // `Likability` is indexed by roster ID and starts with 150 entries, so data for it must keep
    // that order. `items` holds references that several owners may share; replace an entry and
    // leave the item itself unchanged.
    it.field("LegStrength", &Status::LegStrength); it.field("Likability", &Status::Likability); it.field("items", &Status::items);

    // What clips, buttons and delayed calls name
    it.handler("ApplyPendingPosition", &Status::ApplyPendingPosition); it.handler("MoodParticleCheck", &Status::MoodParticleCheck);
    it.handler("RemoveEmotes", &Status::RemoveEmotes); it.handler("TimeBarrierStart", &Status::TimeBarrierStart);
    it.handler("ShrinkStep", &Status::ShrinkStep); it.handler("GrowStep", &Status::GrowStep); it.handler("BigFaceStep", &Status::BigFaceStep);
    // Handlers do not share one signature. `EatEnd` takes nothing while `EatEndInvoke` takes
    // seconds, so whoever names a handler must supply the argument its method expects.
    it.handler("EatEnd", &Status::EatEnd); it.handler("EatEndInvoke", &Status::EatEndInvoke); it.handler("OnDrinkChat", &Status::OnDrinkChat);
    it.handler("DrinkEnd", &Status::DrinkEnd); it.handler("GiveEnd", &Status::GiveEnd); it.handler("HugEnd", &Status::HugEnd);
    it.handler("ByebyeEnd", &Status::ByebyeEnd); it.handler("OnKickAttackStart", &Status::OnKickAttackStart);
    it.handler("OnKickAttackEnd", &Status::OnKickAttackEnd); it.handler("OnAnimeEat", &Status::OnAnimeEat);
    it.handler("OnAnimeAttackEffect_HeadButt", &Status::OnAnimeAttackEffect_HeadButt);
    it.handler("OnAnimeAttackEffect_TukueBanban", &Status::OnAnimeAttackEffect_TukueBanban);
    // `OnAnimeAgonyEnd` takes nothing, but the two generic endings, here and on the next line,
    // take an int that tells which kind has ended.
    it.handler("OnAnimeAgonyEnd", &Status::OnAnimeAgonyEnd); it.handler("OnGenericAnimeEnd", &Status::OnGenericAnimeEnd);
    it.handler("OnGenericActionEnd", &Status::OnGenericActionEnd); it.handler("RagdollReset", &Status::RagdollReset);
    it.handler("SkillStart", &Status::SkillStart); it.handler("SoundPlaySE", &Status::SoundPlaySE);
    it.handler("SoundPlaySEplace", &Status::SoundPlaySEplace); it.handler("SetWeaponImpact", &Status::SetWeaponImpact);
    it.handler("ResetWeaponImpact", &Status::ResetWeaponImpact); it.handler("DeleteGetItemInstant", &Status::DeleteGetItemInstant);
    it.handler("DeleteGetItemInstantInvoke", &Status::DeleteGetItemInstantInvoke);
    it.handler("DeleteEquipItemTrue", &Status::DeleteEquipItemTrue); it.handler("OnDied", &Status::OnDied);
    it.handler("MouthTalkEnd", &Status::MouthTalkEnd); it.handler("SetEyeBlink", &Status::SetEyeBlink);
    // `SetShapeReset` is overloaded, so its bare address would be ambiguous; the cast picks the
    // version without arguments, which resets with effects.
    it.handler("SetShapeReset", static_cast<void (Status::*)()>(&Status::SetShapeReset));
    // Stands in for `SetShapeReset(false)`, giving callers that know only a name a way to reset
    // the face without the effects.
    it.handler("SetShapeResetFalse", &Status::SetShapeResetFalse); it.handler("SetShapeSmile", &Status::SetShapeSmile);
    it.handler("ResetShapeSmile", &Status::ResetShapeSmile); it.handler("SetShapeSkirtReset", &Status::SetShapeSkirtReset);
    it.handler("SetShapeEyeClose", &Status::SetShapeEyeClose); it.handler("SetShapeEyeResetSize", &Status::SetShapeEyeResetSize);
    // The default of 0 seconds is not part of a member pointer's type, so through the table this
    // is a method that takes a float. A value above 0 brings the usual face back after that time;
    // 0 leaves the shape on.
    it.handler("SetShapeMouthOpen", &Status::SetShapeMouthOpen); it.handler("SetShapeMouthSmile", &Status::SetShapeMouthSmile);
    it.handler("SetShapeSadMouth", &Status::SetShapeSadMouth); it.handler("SetShapeAnger", &Status::SetShapeAnger);
    it.handler("SetShapeSadEyeBrows", &Status::SetShapeSadEyeBrows);
    it.handler("SetShapeAfraidEyeBrows", &Status::SetShapeAfraidEyeBrows);
});
