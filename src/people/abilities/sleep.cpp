/*
 * Lays a character down in a bed and gets it up again. BedToTake picks the bed, CanStartAbility
 * tests it, and AbilityStarted fixes it in m_SleepObject, switches off what would disturb a lying
 * body, moves the body there and marks the bed as taken. AbilityStopped undoes this with what was
 * noted at the start: CIK_ON, stoodAt_ and the bed itself. Somebody who brings a baby to a baby
 * bed goes another way, through PutToBed, which starts the baby's own Sleep instead.
 */
#include "people/abilities/sleep.hpp"

#include "core/localize.hpp"
#include "effects/effect_ends.hpp"
#include "effects/particle_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/room_beside.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/character_footsteps.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/seen.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "town/added_abilities.hpp"
#include "town/picture_quality.hpp"
#include "town/town_messages.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"

#include <utility>

// Lying down and getting up.

struct SleepRegistration {
    static void describe(Fields<Sleep>& it) {
        it.field("AnimeName", &Sleep::AnimeName);
        it.field("Zure", &Sleep::Zure);
        it.handler("DefenderSleepInvoke", &Sleep::DefenderSleepInvoke);
    }
};
static const Register<Sleep, Ability> type("Sleep", SleepRegistration::describe);

void Sleep::onWake() {
    Ability::onWake();
    m_Sit = object()->get<Sit>();
}

void Sleep::SetSleepObject(Ref<SleepObject> sleepObj) {
    // Both references are set, because BedToTake prefers the event's bed and an old one left there
    // would win. Clearing SleepChara keeps a baby that is laid down from taking the PutToBed way
    // itself.
    m_SleepObject = m_SleepEventObject = sleepObj;
    SleepChara = nullptr;
}

Ref<Object> Sleep::Target() const {
    auto bed = BedToTake();
    return bed ? bed->object() : nullptr;
}

void Sleep::SetTarget(const Ref<Object>& bed) { SetSleepObject(bed ? bed->get<SleepObject>() : nullptr); }

bool Sleep::CanStartAbility() {
    constexpr float near = 2.5f;               // metres: zones do not always tell that somebody has left
    auto bed = BedToTake();
    if (!bed || !bed->CanSleep(*object())) return false;
    // Only the player is measured, against the bed's object and not the place to lie: 2.4 metres
    // will do, 2.5 will not.
    return object()->tag() != "Player" || distance(bed->object()->position(), object()->position()) < near;
}

Ref<SleepObject> Sleep::BedToTake() const { return m_SleepEventObject ? m_SleepEventObject : m_SleepObject; }

std::string Sleep::GetDestinationState(int layer) {
    return layer == AnimatorMonitor::BaseLayerIndex || layer == AnimatorMonitor::UpperLayerIndex ? isAnimeName : std::string();
}

bool Sleep::IsPlainAnimal() const {
    auto status = object()->get<CharacterStatus>();
    return status && status->isAnimal && !m_Animator->isHuman();
}

// ---- Down ----

/// Nobody sleeps with a school bag over the shoulder.
static void bagAside(const Object& who, bool aside) {
    auto behaviour = who.get<CharacterAI>();
    if (behaviour && behaviour->KabanTrm && behaviour->KabanTrm->isBelow(&who)) behaviour->KabanTrm->setActive(!aside);
}

void Sleep::ShowMark() const {
    auto who = object()->get<CharacterStatus>();
    auto mark = who && who->Headtrm ? who->Headtrm->inChildren<ParticleRemoverOnActiveFalse>() : nullptr;
    // m_Active decides, so this has to run after the base class's AbilityStarted or
    // AbilityStopped. A mark that is found while wanted is left alone, so that a second one is not
    // piled on it.
    bool wanted = m_Active && SaveGameManager::ZZZVisible;
    if (mark && !wanted) mark->object()->setActive(false);
    if (!mark && wanted && ParticleManager::Instance) ParticleManager::Instance->MakeParticle(object(), ParticleKind::ZZZ, true, false);
}

void Sleep::AbilityStarted() {
    m_SleepObject = BedToTake();
    SleepObject& bed = *m_SleepObject;
    if (bed.mSleeptype == SleepObject::SleepType::BabyBed && SleepChara) return PutToBed(*SleepChara);
    if (auto behaviour = object()->get<CharacterAI>()) behaviour->UnEquip();

    // Steps on before choosing, so with two names the second comes first: 0 becomes 1, then 1
    // becomes 0. A single name stays at 0.
    AnimeNum = AnimeNum + 1 < static_cast<int>(AnimeName.size()) ? AnimeNum + 1 : 0;
    isAnimeName = AnimeName.empty() ? "bed_01" : AnimeName[static_cast<size_t>(AnimeNum)];
    if (bed.mSleeptype == SleepObject::SleepType::BabyBed) isAnimeName = "upset_insect";
    if (IsPlainAnimal()) isAnimeName = object()->get<CharacterStatus>()->isCat ? "Lie" : "Sit";

    auto ik = object()->get<CharacterIK>();
    // Remembered so that AbilityStopped does not switch on an IK that was off before.
    CIK_ON = ik && ik->enabled();
    if (ik) ik->setEnabled(false);
    m_Controller->m_ForceRootMotion = true;
    m_Animator->setEnabled(true);
    m_Controller->TryStopAbility(m_Controller->m_Fall, true);
    // Has to come before SetPosition, or the body would be put into a bed it still collides with.
    MeetBed(false);
    Ability::AbilityStarted();
    bagAside(*object(), true);
    if (auto face = object()->get<CharacterStatus>()) face->SetShapeReset();
    ShowMark();
    if (IsPlainAnimal()) m_Animator->play(isAnimeName);

    // Must be read before the move; AbilityStopped tries this spot first when getting up.
    stoodAt_ = object()->position();
    Ref<Object> place = bed.GetSitPosition(m_Sit ? m_Sit->CharacterHeightType : CharacterHeightTypeID::None);
    m_Controller->SetPosition(place->position() + place->right() * Zure);
    m_Controller->SetRotation(place->rotation());
    InPosition();

    if (auto action = object()->get<GenericAction>(); action && bed.ActionType != GenericActionType::None) {
        action->type = bed.ActionType;
        action->StopOnSitEnd = true;
    }
    if (!FallON && m_Controller->m_Fall) m_Controller->m_Fall->setEnabled(false);
    bed.SleepHuman = object();
    if (!IsPlainAnimal()) bed.Cover(place->position());
    later("DefenderSleepInvoke", 1);
    if (!TownOutfits::here() || object()->tag() != "Player") return;
    TownOutfits::now().BlobShadowONOFF(false);
    static bool told = false;
    // The flag is shared by all sleepers and lasts as long as the program runs; exchange gives
    // back its old value, so the message comes once.
    if (!std::exchange(told, true)) TownMessages::now().MessageAdd(Localize::FindMessage("First night"), 3);
}

/// A baby that is carried is laid down and looked at.
void Sleep::PutToBed(Object& baby) {
    // A baby without the ability gets it here; if that fails, nobody lies down, yet the carrier
    // still stops and turns.
    auto sleep = baby.get<Sleep>();
    if (!sleep)
        sleep = AddedAbilities::AddAbility(baby.get<RigidbodyCharacterController>(), "Sleep", "", AbilityStartType::Manual, AbilityStopType::Manual)
                    ? baby.get<Sleep>() : nullptr;
    if (sleep) {
        sleep->SetSleepObject(m_SleepObject);
        sleep->StartAbility();
    }
    StopAbility(true);
    Vec3 way = flat(baby.position() - object()->position());
    if (way != Vec3{}) m_Controller->SetRotation(Quat::looking(way));
}

void Sleep::InPosition() {
    m_AnimatorMonitor->DetermineStates();
    if (m_SleepObject->ParentSet) object()->setParent(m_SleepObject->object());
}

// Walks over a copy, so that what does() sets off may change DefenderChara meanwhile; empty
// entries and those without CharacterAI are skipped.
template<class Does> static void forFriends(const Object& body, Does does) {
    if (auto status = body.get<CharacterStatus>())
        for (auto& one : status->DefenderChara.copy())
            if (auto behaviour = one ? one->get<CharacterAI>() : nullptr) does(*one, *behaviour);
}

void Sleep::DefenderSleepInvoke() {
    // This runs delayed from AbilityStarted, and the sleeper may be up again by then; without the
    // check the companions would be told of a sleep that is over.
    if (m_Active) forFriends(*object(), [](Object&, CharacterAI& behaviour) { behaviour.isDefendCharaSleep = true; });
}

// ---- Up ----

void Sleep::AbilityStopped() {
    if (!m_Active) return;
    Ability::AbilityStopped();
    bagAside(*object(), false);
    if (auto face = object()->get<CharacterStatus>()) face->SetShapeReset();
    ShowMark();
    if (!m_SleepObject) return;
    SleepObject& bed = *m_SleepObject;
    bool         player = object()->tag() == "Player";
    if (bed.SleepHuman == object()) bed.SleepHuman = nullptr;
    bed.Uncover();
    if (auto ik = object()->get<CharacterIK>(); ik && CIK_ON) ik->setEnabled(true);
    if (auto view = viewOf(*object()); view && !view->isRendered && !player) m_Animator->setEnabled(false);
    if (bed.ParentSet) object()->setParent(nullptr);
    m_Controller->m_ForceRootMotion = false;
    m_Controller->SetPhysicMaterialMaxFriction();
    constexpr float beside = 2.5f, lower = 0.1f;       // metres
    Vec3 lay = object()->position();
    // The old spot counts if it is near and more than 10 centimetres lower: from a mattress at 0.5
    // one goes back to the floor at 0, one metre away. For a mat at 0.05 roomBeside has to find a
    // place, and if it finds none the body stays where it lay.
    bool stoodBeside = distance(stoodAt_, lay) < beside && stoodAt_.y < lay.y - lower;
    if (auto room = stoodBeside ? stoodAt_ : roomBeside(*object(), *object())) m_Controller->SetPosition(*room);
    // Keeps the heading alone, so that nobody stands up tilted like the bed.
    m_Controller->SetRotation(Quat::angles(0, object()->angles().y, 0));
    MeetBed(true);
    // Otherwise the event's bed would go on outranking m_SleepObject in BedToTake.
    m_SleepEventObject = nullptr;
    if (!FallON && m_Controller->m_Fall) m_Controller->m_Fall->setEnabled(true);
    if (auto action = object()->get<GenericAction>(); action && bed.ActionType != GenericActionType::None && action->StopOnSitEnd) {
        action->StopAbility();
        action->type = GenericActionType::None;
    }
    if (bed.mSleeptype != SleepObject::SleepType::BabyBed)
        forFriends(*object(), [](Object& one, CharacterAI& behaviour) {
            behaviour.isDefendCharaSleep = false;
            if (auto sleep = one.get<Sleep>()) sleep->StopAbility();
        });
    if (auto feet = object()->get<CharacterFootsteps>(); feet && player) feet->ActiveTrigger(true);
    auto town = TownPlayer::here();
    if (!player || !town) return;
    town->isCharacterSitting = town->isCharacterSat = false;
    TownOutfits::now().BlobShadowONOFF(PictureQuality::ShadowCircle);
}

void Sleep::MeetBed(bool on) {
    auto mine = object()->allInChildren<Collider>();
    // Pairs each of the body's colliders with each solid part of the bed; triggers are left out,
    // so their contacts with the body stay as they are.
    for (auto& part : m_SleepObject->object()->allInChildren<Collider>(true))
        if (!part->isTrigger())
            for (auto& own : mine) part->ignore(own, !on);
}
