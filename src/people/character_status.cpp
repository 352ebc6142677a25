/*
 * Carries a person of the town through its time on a body: waking, starting, loading, being copied
 * and being destroyed. onWake puts it on the list behind everybody() and finds its parts; onStart
 * fills in what is still missing and may load saved values; DeepCopy takes over another's record.
 * onLateStep runs only while a charm, a held pose face or recovery gives a reason, so whatever
 * starts one of these has to enable the component. Changed values reach the save through the queue
 * of SaveGameManager.
 */
#include "people/character_status.hpp"

#include "combat/health.hpp"
#include "combat/weapons.hpp"
#include "inventory/item_sub.hpp"
#include "looks/character_base_manager.hpp"
#include "looks/markers.hpp"
#include "looks/now_chara_making.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/everybody.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/frame_slots.hpp"
#include "town/roster.hpp"
#include "town/town_menus.hpp"
#include "town/town_places.hpp"

using Status = CharacterStatus;
// The strings are what counts outside: later() and event listeners find a handler by its name
// here, as SetPosH does with ApplyPendingPosition and wakeBody with OnDied. A member can be
// renamed freely as long as its string stays in step with those uses.
static const Register<Status> type("CharacterStatus", [](Fields<Status>& it) {
    // What templates and the cast say
    it.field("ID", &Status::ID); it.field("ActiveOnVisible", &Status::ActiveOnVisible);
    it.field("Sex", &Status::Sex); it.field("Age", &Status::Age); it.field("Stature", &Status::Stature); it.field("Name", &Status::Name);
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
    it.field("isCatB", &Status::isCatB); it.field("isCat", &Status::isCat); it.field("isDog", &Status::isDog);
    it.field("isChild", &Status::isChild); it.field("isHorse", &Status::isHorse); it.field("isPig", &Status::isPig);
    it.field("isCow", &Status::isCow); it.field("isChicken", &Status::isChicken); it.field("isSheepBaby", &Status::isSheepBaby);
    it.field("isTeddy", &Status::isTeddy); it.field("isBaby", &Status::isBaby); it.field("isInfant", &Status::isInfant);
    it.field("isPregnant", &Status::isPregnant);
    // What a copy of somebody has too
    it.field("HP", &Status::HP); it.field("HPMax", &Status::HPMax); it.field("Money", &Status::Money); it.field("isMood", &Status::isMood);
    it.field("Hungry", &Status::Hungry); it.field("Intelligence", &Status::Intelligence); it.field("ArmStrength", &Status::ArmStrength);
    it.field("LegStrength", &Status::LegStrength); it.field("Likability", &Status::Likability); it.field("items", &Status::items);

    // What clips, buttons and delayed calls name
    it.handler("ApplyPendingPosition", &Status::ApplyPendingPosition); it.handler("MoodParticleCheck", &Status::MoodParticleCheck);
    it.handler("RemoveEmotes", &Status::RemoveEmotes); it.handler("TimeBarrierStart", &Status::TimeBarrierStart);
    it.handler("ShrinkStep", &Status::ShrinkStep); it.handler("GrowStep", &Status::GrowStep); it.handler("BigFaceStep", &Status::BigFaceStep);
    it.handler("OnEatChat", &Status::OnEatChat); it.handler("EatEnd", &Status::EatEnd); it.handler("EatEndInvoke", &Status::EatEndInvoke); it.handler("OnDrinkChat", &Status::OnDrinkChat);
    it.handler("DrinkEnd", &Status::DrinkEnd); it.handler("GiveEnd", &Status::GiveEnd); it.handler("HugEnd", &Status::HugEnd);
    it.handler("ByebyeEnd", &Status::ByebyeEnd); it.handler("OnKickAttackStart", &Status::OnKickAttackStart);
    it.handler("OnKickAttackEnd", &Status::OnKickAttackEnd); it.handler("OnAnimeEat", &Status::OnAnimeEat);
    it.handler("OnAnimeAttackEffect_HeadButt", &Status::OnAnimeAttackEffect_HeadButt);
    it.handler("OnAnimeAttackEffect_TukueBanban", &Status::OnAnimeAttackEffect_TukueBanban);
    it.handler("OnAnimeAgonyEnd", &Status::OnAnimeAgonyEnd);
    it.handler("OnGenericActionEnd", &Status::OnGenericActionEnd); it.handler("RagdollReset", &Status::RagdollReset);
    it.handler("SkillStart", &Status::SkillStart); it.handler("SoundPlaySE", &Status::SoundPlaySE);
    it.handler("SoundPlaySEplace", &Status::SoundPlaySEplace); it.handler("SetWeaponImpact", &Status::SetWeaponImpact);
    it.handler("ResetWeaponImpact", &Status::ResetWeaponImpact); it.handler("DeleteGetItemInstant", &Status::DeleteGetItemInstant);
    it.handler("DeleteGetItemInstantInvoke", &Status::DeleteGetItemInstantInvoke);
    it.handler("DeleteEquipItemTrue", &Status::DeleteEquipItemTrue); it.handler("OnDied", &Status::OnDied);
    it.handler("MouthTalkEnd", &Status::MouthTalkEnd); it.handler("SetEyeBlink", &Status::SetEyeBlink);
    // The cast picks the overload without arguments; the bare name would be ambiguous.
    it.handler("SetShapeReset", static_cast<void (Status::*)()>(&Status::SetShapeReset));
    it.handler("SetShapeResetFalse", &Status::SetShapeResetFalse); it.handler("SetShapeSmile", &Status::SetShapeSmile);
    it.handler("ResetShapeSmile", &Status::ResetShapeSmile); it.handler("SetShapeSkirtReset", &Status::SetShapeSkirtReset);
    it.handler("SetShapeEyeClose", &Status::SetShapeEyeClose); it.handler("SetShapeEyeResetSize", &Status::SetShapeEyeResetSize);
    it.handler("SetShapeMouthOpen", &Status::SetShapeMouthOpen); it.handler("SetShapeMouthSmile", &Status::SetShapeMouthSmile);
    it.handler("SetShapeSadMouth", &Status::SetShapeSadMouth); it.handler("SetShapeAnger", &Status::SetShapeAnger);
    it.handler("SetShapeSadEyeBrows", &Status::SetShapeSadEyeBrows);
    it.handler("SetShapeAfraidEyeBrows", &Status::SetShapeAfraidEyeBrows);
});

namespace {
// Healing and charm checks each wait for their own value of FrameCnt, so they don't run in every
// frame and don't fall into the same one.
constexpr int AutoRecoverSlot = 8;                     // of the frame's slots
constexpr int CharmSlot = 7;

}

// ---- Waking and starting ----

static std::vector<Ref<CharacterStatus>> awake;

// Empty entries are dropped only when somebody wakes, so callers must expect some in between.
// Those who woke without a body are on the list too.
const std::vector<Ref<CharacterStatus>>& everybody() { return awake; }

void CharacterStatus::onWake() {
    std::erase(awake, nullptr);
    awake.push_back(this);
    // While a character is being made, this one is listed but looks for no parts and stays
    // switched off.
    if (NowCharaMaking::Instance) return setEnabled(false);
    m_CapsuleCollider = object()->get<CapsuleCollider>();
    m_Rigidbody = object()->get<Body>();
    if (m_Rigidbody) wakeBody();                       // else it only keeps somebody's values
}

void CharacterStatus::wakeBody() {
    findParts();
    GetShape();
    // With HPMax at 0 or less nobody listens for the death, and OnDied is not called through this
    // event.
    if (HPMax > 0) object()->events().listen("OnDeathDetails", this, "OnDied");
    // A list that is too short is replaced here and its values are dropped, unlike in DeepCopy,
    // which keeps them and adds the missing places.
    if (Likability.size() < Roster::MaxCharacter) Likability = List<int16_t>(Roster::MaxCharacter);

    if (AddListNoneSaveResChara) {
        std::string name = object()->name();
        // Seven is the length of "(Clone)": "Dog(Clone)" has the mark at 3 and becomes "Dog". The
        // name is put right before the object is handed to the crowd.
        if (auto mark = name.find("(Clone)"); mark != std::string::npos) object()->setName(name.erase(mark, 7));
        if (StudentManager::Instance) StudentManager::Instance->AddLoadedMob(object());
    }
}

void CharacterStatus::onStart() {
    bool player = object()->tag() == "Player";
    if (!DeepCopiedSize) OriginalSize = object()->localScale().y;
    // A child gets this even if its own Muteki flag is false, unless it is the player.
    if (Muteki || (isChild && !player)) SetMuteki(true);
    m_IsRendered = m_IsRendered ? m_IsRendered : object()->inChildren<IsRendered>(true);
    m_MeleeWeapon = m_MeleeWeapon ? m_MeleeWeapon : object()->inChildren<MeleeWeapon>(true);
    // For these three the weapon is kept but its damage and impact go to 0. Everybody else takes
    // the weapon found above for m_MeleeWeaponImpact if none was set.
    if (isBaby || isInfant || isPregnant) {
        SetMuteki(true);
        if (m_MeleeWeapon) m_MeleeWeapon->m_DamageAmount = m_MeleeWeapon->m_ImpactForce = m_MeleeWeapon->OriginalImpact = 0;
    } else if (!m_MeleeWeaponImpact) m_MeleeWeaponImpact = m_MeleeWeapon;

    if (player) {
        // Any link from here to the head may be missing; then the player simply gets no target to
        // look at.
        auto friendly = m_CharacterAI ? m_CharacterAI->DefendCharacter : nullptr;
        auto animator = friendly ? friendly->get<Animator>() : nullptr;
        if (animator) SetLookAtTarget(animator->bone(HeadBone));
    } else if (object()->tag() == "Character 1" && m_CharacterAI && !DefaultPoint) rememberPlace();

    keepUsualFace();
    if (m_Animator && m_SkinnedMeshRendererFace) m_Animator->play("EyeOpen", Animator::OverRide, 0, Chance::value());     // nobody blinks in time with others
    // A driver's parent of the moment is not noted as the default one.
    bool drives = m_CharacterAI && m_CharacterAI->isCarDrive;
    if (!DefaultParent && !drives) DefaultParent = object()->parent();
    // Comes after the places were noted, because DeepCopy falls back on this object's own places
    // where the loaded record has none. A negative ID loads nothing.
    if (LoadStatusOnInstantiate && ID >= 0) loadSaved();
    if (HideDistance && TownPlaces::here()) TownPlaces::now().HideDistanceCharas.add(this);
}

/// Who has no plans for the day stays where it stands, and comes back there.
void CharacterStatus::rememberPlace() {
    auto day = object()->get<CharacterAI_Time>();
    bool plans = day && (day->GetNextMoveCnt() > 0 || day->m_CharacterAI_Set);
    // m_CharacterAI is used without a test here; onStart calls this only after checking it.
    if (plans || m_CharacterAI->isCarDrive) return;
    // An object of its own and not a child, so it stays put when the person walks away. onDestroy
    // removes it.
    DefaultPoint = makeObject(name() + "_Trm");
    DefaultPoint->setPose(object()->position(), object()->rotation());
}

/// Whoever was out of the world for a while has changes that only wait to be saved.
void CharacterStatus::loadSaved() {
    auto saves = SaveGameManager::Instance;
    // A copy in the queue holds changes the save slot doesn't have yet, so it goes first. Only
    // without one is the slot read, and then only if there is no save manager or the slot is ours.
    if (auto kept = saves ? saves->CopyInQueue(this) : nullptr) {
        DeepCopy(kept, false, false, true, false, false);
        // Taken off the queue before its object is destroyed, so the queue is not left with a dead
        // entry.
        saves->DeleteSaveStatus(kept);
        kept->object()->destroy();
    } else if (auto settings = SettingManager::Instance; settings && (!saves || saves->SlotIsOurs)) {
        List<Ref<CharacterStatus>> me{Ref<CharacterStatus>(this)};
        settings->LoadStatusAll(me, settings->Slot);
    }
    SettingManager::HoseiChara(this);
    // Queued again, because the copy just removed may have held changes that were never written.
    changed();

    if (!StudentManager::Instance) return;
    auto& crowd = StudentManager::Instance->MobResources;
    // An older object with the same ID gives way to this one. The loop stops right after removeAt,
    // so the shifted indexes are not used any more.
    for (int i = 0; i < crowd.size(); i++) {
        auto other = crowd[i] ? crowd[i]->get<CharacterStatus>() : nullptr;
        if (!other || other == this || other->ID != ID) continue;
        crowd[i]->destroy();
        crowd.removeAt(i);
        break;
    }
    crowd.add(object());
}

void CharacterStatus::changed() {
    // ID -1 stands for nobody in particular, and such a person is never queued.
    if (ID != -1 && SaveGameManager::Instance) SaveGameManager::Instance->AddWaitSaveStatus(this, false);
}

// ---- Each frame, as long as there is a reason ----

void CharacterStatus::onLateStep() {
    // The rest of this call still runs. A reason that ends further down, such as the last charm
    // running out, therefore switches the component off one step later.
    if (!TimeCharmON && !PoseModeFace && !isAutoRecover) setEnabled(false);
    if (FrameSlots::FrameCnt == CharmSlot) TimeMinusCharm();
    if (PoseModeFace) holdPoseFace();
    if (!isAutoRecover || FrameSlots::FrameCnt != AutoRecoverSlot) return;
    // Asks for 2 points each time the slot comes round. The round that finds the health full, or
    // alive() false, ends the recovery.
    if (alive() && m_Health->m_CurrentHealth < m_Health->m_MaxHealth) m_Health->Heal(2);
    else isAutoRecover = false;
}

// ---- Its end ----

void CharacterStatus::onDestroy() {
    if (DefaultPoint) DefaultPoint->destroy();
    // Cleared before the record is kept, so that the record doesn't point to the destroyed marker.
    DefaultPoint = {};
    auto town = TownMenus::here();
    // On the way back to the title no record is kept.
    if (town && !town->NowBackToTheTitle && SaveGameManager::Instance) SaveGameManager::Instance->KeepRecord(this);
}

// ---- The same person on another body ----

void CharacterStatus::DeepCopy(Ref<CharacterStatus> source, bool copyFace, bool sameIdOnly, bool forceId, bool copyHideDistance,
                               bool copyInvincible) {
    // Nothing has changed yet when this refuses. It does so if this person's own Sex lies outside
    // 0 to 100 or, with sameIdOnly, if the IDs differ, such as 12 and 15.
    if (Sex < 0 || Sex > 100 || (sameIdOnly && ID != source->ID)) return;
    auto&              from = *source;
    // Must be taken before the assignment, which overwrites the whole record. The lines below
    // fetch from it what should not be lost.
    const PersonRecord own = *this;
    PersonRecord::operator=(from);
    // A person with ID 12 that copies from one with -1 stays 12; with forceId it becomes -1.
    if (from.ID == -1 && !forceId) ID = own.ID;
    for (auto place : {&PersonRecord::HomePoint, &PersonRecord::DefaultPoint, &PersonRecord::DefaultParent})
        if (!(this->*place)) this->*place = own.*place;                // no file knows places
    if (!MySeat) MySeat = own.MySeat;
    // What was set on either side stays set.
    MovedFlag |= own.MovedFlag;
    if (Likability.size() < Roster::MaxCharacter) {
        // Copied before it grows, so the resize cannot reach the list of the source.
        Likability = Likability.copy();
        Likability.resize(Roster::MaxCharacter);
    }

    // The source's health is borrowed only if this body has none of its own.
    if (!m_Health) m_Health = from.m_Health;
    if (copyInvincible) SetMuteki(Muteki = from.Muteki);
    // These two can only be switched on by a copy: a child stays a child even if the source is
    // none.
    isCat |= from.isCat;
    isChild |= from.isChild;
    if (copyFace) {
        copyFaceOf(from);
        // The flags come from own, since the assignment has already replaced this person's by
        // those of the source.
        takeSize(from, own.isSmall, own.isBig);
    }
    if (TimeCharmON) setEnabled(true);                 // else nobody looks when it ends
    if (!copyHideDistance) return;
    HideDistance = from.HideDistance;
    // This person takes the place of the source in the manager's list.
    if (HideDistance && CharacterBaseManager::Instance) CharacterBaseManager::ReplaceHideDistanceChara(source, this);
}

void CharacterStatus::SetPosH(Vec3 position) {
    // There is only one pending position: after two quick calls both delayed ones use the second.
    PendingPosition = position;
    later("ApplyPendingPosition", 0.02f);
}

void CharacterStatus::ApplyPendingPosition() { put(*object(), PendingPosition); }

bool CharacterStatus::HasEquipSubItem() const { return object()->inChildren<Kaban>(true).alive(); }
