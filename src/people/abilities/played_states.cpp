/*
 * Answers questions about an ability's layers from its fields: which state to play, whether IK may
 * run and whether the state is over.
 */
#include "people/abilities/played_states.hpp"

#include "people/body/animator_monitor.hpp"
#include "platform/animation.hpp"

std::string PlayedStates::GetDestinationState(int layer) {
    if (layer == AnimatorMonitor::BaseLayerIndex) return m_BaseStateName;
    return layer == AnimatorMonitor::UpperLayerIndex ? m_UpperBodyStateName : std::string();
}

bool PlayedStates::CanUseIK(int layer) const {
    return (layer == AnimatorMonitor::BaseLayerIndex && m_UseLowerBodyIK) || (layer == AnimatorMonitor::UpperLayerIndex && m_UseUpperBodyIK);
}

/// Who only moves their arms may walk meanwhile.
bool PlayedStates::IsComplete() const {
    // With no base state of its own, the end of whatever the base layer plays would say nothing
    // about this ability.
    int layer = m_BaseStateName.empty() && m_StopOnStateCompleteLayer == AnimatorMonitor::BaseLayerIndex ? AnimatorMonitor::UpperLayerIndex : m_StopOnStateCompleteLayer;
    return !m_Animator->blending(layer) && m_Animator->current(layer).time > 1;
}
