/*
 * Plays one animation state until it is told to stop, the player pushes a direction or, if so set,
 * the state is complete. While active it listens for two stop events on its own object;
 * AbilityStarted and AbilityStopped must keep those subscriptions paired. Move checks for walking
 * off and for completion.
 */
#include "people/abilities/generic.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/animation.hpp"
#include "platform/events.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"

static const Register<Generic, Ability> type("Generic", [](Fields<Generic>& it) {
    it.field("GenericName", &Generic::GenericName);
    it.field("m_BaseStateName", &Generic::m_BaseStateName);
    it.field("m_UpperBodyStateName", &Generic::m_UpperBodyStateName);
    it.field("m_StopOnStateComplete", &Generic::m_StopOnStateComplete);
    it.field("m_StopOnStateCompleteLayer", &Generic::m_StopOnStateCompleteLayer);
    it.field("m_ID", &Generic::m_ID);
    it.handler("StopGenericAbility", &Generic::StopGenericAbility);
    it.handler("StopGenericAbilityID", &Generic::StopGenericAbilityID);
    it.handler("StopGenericAbilityName", &Generic::StopGenericAbilityName);
});

Generic::Generic() {
    constexpr int last = 60;
    m_Index = last;
    m_StartType = AbilityStartType::ButtonDown;
}

void Generic::SetStateName(std::string name) { m_BaseStateName = GenericName = std::move(name); }

void Generic::StopGenericAbilityID(int id) {
    // m_ID begins at -1, so a call with -1 also stops an ability that was given no ID.
    if (id == m_ID) StopAbility();
}

void Generic::StopGenericAbilityName(std::string gname) {
    logInformation("StopGenericAbilityName(" + gname + ")");
    if (gname == GenericName) StopAbility();
}

void Generic::AbilityStarted() {
    if (m_Animator) m_Animator->setEnabled(true);
    Ability::AbilityStarted();
    m_Controller->StopMovement();
    object()->events().listen("OnGenericAbilityStop", this, "StopGenericAbility");
    object()->events().listen("OnGenericAbilityStopID", this, "StopGenericAbilityID");
}

// A push counts only if the ability has both an input name and a base state. CanStartAbility asks
// the same question, so nothing starts that the push would end at once.
bool Generic::WalksOff() const { return !m_InputName.empty() && !m_BaseStateName.empty() && m_Controller->m_InputVector != Vec3{}; }

bool Generic::Move() {
    if (WalksOff() || (m_StopOnStateComplete && IsComplete())) StopAbility();
    return true;
}

void Generic::AbilityStopped() {
    Ability::AbilityStopped();
    object()->events().ignore("OnGenericAbilityStop", this, "StopGenericAbility");
    object()->events().ignore("OnGenericAbilityStopID", this, "StopGenericAbilityID");
}
