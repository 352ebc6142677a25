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

bool PlayedStates::IsComplete() const { return !m_Animator->blending() && m_Animator->current(m_StopOnStateCompleteLayer).time > 1; }
