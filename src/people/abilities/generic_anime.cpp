/*
 * Plays one Motion at a time on a body and hands out a Playing through which the caller can end it
 * or hold it back. begin ends the previous motion, copies the new state names, counts number_ up
 * and starts; a Playing with an older number no longer has any effect. WaitForClip sets a timer
 * for clips that end, and ClipOver checks on the animator before it ends the motion. A motion cut
 * off by switching the body off starts again when the body is back.
 */
#include "people/abilities/generic_anime.hpp"

#include "people/abilities/jump_and_fall.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/riding_abilities.hpp"

// A named struct and not a lambda, because GenericAnime makes it a friend and the handlers end and
// ClipOver are private.
struct GenericAnimeRegistration {
    static void describe(Fields<GenericAnime>& it) {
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
        it.handler("StopGenericAnime", &GenericAnime::end);
        it.handler("ClipOver", &GenericAnime::ClipOver);
    }
};
static const Register<GenericAnime, Ability> type("GenericAnime", GenericAnimeRegistration::describe);

void GenericAnime::onWake() {
    Ability::onWake();
    m_Fall = object()->get<Fall>();
    m_StartType = AbilityStartType::Manual;
}

void GenericAnime::onEnable() {
    if (std::exchange(ReplayOnActive, false)) StartAbility();
}

void GenericAnime::onDisable() {
    // Noted before StopAbility clears m_Active. Calling end here would lose the note, as it resets
    // ReplayOnActive; the number stays the same, so the caller's Playing remains valid meanwhile.
    ReplayOnActive = m_Active;
    StopAbility();
    Ability::onDisable();
}

// ---- One motion after the other ----

Playing::Playing(GenericAnime& body, int number) : body_(&body), number_(number) {}

bool Playing::goesOn() const { return body_ && body_->number_ == number_ && (body_->m_Active || body_->ReplayOnActive); }

void Playing::end() {
    if (goesOn()) body_->end();
}

void Playing::holdBack(bool on) {
    // HasAnimatorControl depends on heldBack_, so the states are determined anew, but only if the
    // flag has really changed.
    if (!goesOn() || std::exchange(body_->heldBack_, on) == on || !body_->m_AnimatorMonitor) return;
    body_->m_AnimatorMonitor->DetermineStates();
}

Playing GenericAnime::begin(const Motion& motion) {
    end();
    m_BaseStateName = motion.base;
    m_UpperBodyStateName = motion.upper;
    m_RightArmStateName = motion.rightArm;
    m_LeftArmStateName = motion.leftArm;
    m_FaceStateName = motion.face;
    m_CanHaveItemEquipped = motion.keepsItem;
    CanMove = motion.walks;
    m_StopOnStateComplete = motion.once;
    heldBack_ = false;
    // Counted before the start, so that older handles are already void when the new motion begins.
    // If the start is refused, goesOn is false for this one too.
    Playing begun(*this, ++number_);
    StartAbility();
    return begun;
}

void GenericAnime::end() {
    ReplayOnActive = false;
    StopAbility();
}

/// The first part that it names tells its end. Whoever sits takes no steps in which that could be counted.
void GenericAnime::WaitForClip() {
    using States = AnimatorMonitor;
    for (int layer : {States::BaseLayerIndex, States::UpperLayerIndex, States::RightArmLayerIndex, States::LeftArmLayerIndex, States::OverRideLayerIndex}) {
        auto name = GetDestinationState(layer);
        if (name.empty() || !m_Animator) continue;
        auto clip = m_Animator->beginning(name, layer);
        m_StopOnStateCompleteLayer = layer;
        // A looping clip gets no timer unless the motion is to play once; it then lasts until
        // something ends it.
        if (m_StopOnStateComplete || !clip.loops) later("ClipOver", clip.length);
        return;
    }
}

/// Some play more slowly than their clip was made. Whom nobody sees, and whose arm holds a weapon there, does not wait for it.
void GenericAnime::ClipOver() {
    int  layer = m_StopOnStateCompleteLayer;
    // During a blend the state being blended in is the one that matters, since the current one is
    // on its way out.
    auto shown = m_Animator->blending(layer) ? m_Animator->next(layer) : m_Animator->current(layer);
    bool goesOn = m_Animator->enabled() && shown.name == GetDestinationState(layer) && shown.time < 1;
    // At time 0.75 of a clip 2 seconds long, (1 - 0.75) * 2 = 0.5 seconds are left, and it looks
    // again after that.
    if (goesOn) later("ClipOver", (1 - shown.time) * shown.length);
    else end();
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
    WaitForClip();
}

void GenericAnime::AbilityStopped() {
    // A timer left over from this motion could otherwise fire during the next one.
    cancel("ClipOver");
    Ability::AbilityStopped();
    if (auto status = object()->get<CharacterStatus>()) status->DeleteAllItem();
}

void GenericAnime::SuberiInvokeLoop() {
    if (m_AnimatorMonitor) {
        m_AnimatorMonitor->SetForwardInputValue(1);
        m_AnimatorMonitor->SetHorizontalInputValue(0);
        m_AnimatorMonitor->SetYawValue(0);
    }
    // Calls itself again for as long as Suberi is set, so that other input values do not last;
    // clearing the flag ends the chain.
    if (Suberi) later("SuberiInvokeLoop", 0.01f);
}
