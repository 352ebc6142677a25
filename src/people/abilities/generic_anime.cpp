#include "people/abilities/generic_anime.hpp"

#include "inventory/inventory.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<GenericAnime, Ability> type("GenericAnime", [](Fields<GenericAnime>& it) {
    it.field("m_BaseStateName", &GenericAnime::m_BaseStateName);
    it.field("m_UpperBodyStateName", &GenericAnime::m_UpperBodyStateName);
    it.field("m_RightArmStateName", &GenericAnime::m_RightArmStateName);
    it.field("m_LeftArmStateName", &GenericAnime::m_LeftArmStateName);
    it.field("m_FaceStateName", &GenericAnime::m_FaceStateName);
    it.field("m_StopOnStateComplete", &GenericAnime::m_StopOnStateComplete);
    it.field("m_StopOnStateCompleteLayer", &GenericAnime::m_StopOnStateCompleteLayer);
    it.field("m_ID", &GenericAnime::m_ID);
    it.field("CanMove", &GenericAnime::CanMove);
    it.handler("SuberiInvokeLoop", &GenericAnime::SuberiInvokeLoop);
    it.handler("StopGenericAnime", &GenericAnime::StopGenericAnime);
});

constexpr int StepsBeforeEnd = 30;             // the state before may still look complete

void GenericAnime::onWake() {
    Ability::onWake();
    m_Fall = object()->get<Fall>();
    m_Inv = mInventory;
    m_StartType = AbilityStartType::Manual;
}

void GenericAnime::onEnable() {
    if (std::exchange(ReplayOnActive, false)) StartAbility();
}

void GenericAnime::onDisable() {
    ReplayOnActive = m_Active;
    StopAbility();
    Ability::onDisable();
}

void GenericAnime::SetAnimeStart(const std::string& Base, const std::string& Upper, const std::string& RightArm, const std::string& LeftArm,
                                 const std::string& Face, bool CanHaveItem, bool canMove, bool AutoStop, bool rigidbodyRecoverly) {
    if (m_Active) StopAbility();
    m_BaseStateName = Base;
    m_UpperBodyStateName = Upper;
    m_RightArmStateName = RightArm;
    m_LeftArmStateName = LeftArm;
    m_FaceStateName = Face;
    m_CanHaveItemEquipped = CanHaveItem;
    CanMove = canMove;
    m_StopOnStateComplete = AutoStop;
    RigidbodyRecoverly = RigidbodyRecoverly || rigidbodyRecoverly;
    StartAbility();
}

void GenericAnime::ResetState() {
    for (auto name : {&m_BaseStateName, &m_UpperBodyStateName, &m_RightArmStateName, &m_LeftArmStateName}) name->clear();
}

std::string GenericAnime::GetDestinationState(int layer) {
    switch (layer) {
    case AnimatorMonitor::RightArmLayerIndex: return m_RightArmStateName;
    case AnimatorMonitor::LeftArmLayerIndex: return m_LeftArmStateName;
    case AnimatorMonitor::OverRideLayerIndex: return m_FaceStateName;
    default: return PlayedStates::GetDestinationState(layer);
    }
}

void GenericAnime::AbilityStarted() {
    if (m_Controller) m_Controller->TryStopAbility(m_Fall);
    if (m_Animator) m_Animator->setEnabled(true);
    Ability::AbilityStarted();
    if (m_Controller) m_Controller->StopMovement();
    m_WaitForTransition = 0;
}

bool GenericAnime::Move() {
    if (!m_StopOnStateComplete || m_WaitForTransition++ < StepsBeforeEnd) return CanMove;
    m_WaitForTransition = StepsBeforeEnd;
    if (IsComplete()) StopAbility();
    return CanMove;
}

void GenericAnime::AbilityStopped() {
    Ability::AbilityStopped();
    if (auto ride = object()->get<SegwayRide>(); ride && ride->m_Active) RigidbodyRecoverly = false;
    auto body = object()->get<Body>();
    if (std::exchange(RigidbodyRecoverly, false) && body && body->isKinematic()) {
        body->setKinematic(false);
        body->setFreeze(Body::Rotation);
    }
    if (auto status = object()->get<CharacterStatus>()) status->DeleteAllItem();
}

void GenericAnime::SuberiInvokeLoop() {
    if (m_AnimatorMonitor) {
        m_AnimatorMonitor->SetForwardInputValue(1);
        m_AnimatorMonitor->SetHorizontalInputValue(0);
        m_AnimatorMonitor->SetYawValue(0);
    }
    if (Suberi) later("SuberiInvokeLoop", 0.01f);
}
