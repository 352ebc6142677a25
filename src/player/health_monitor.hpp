#pragma once
#include "platform/component.hpp"

class Health;
class Slider;

/// Shows the controlled body's health on the play screen.
class HealthMonitor : public Component {
public:
    Ref<Slider> m_Slider, m_ShieldSlider;

    void AttachCharacter(Ref<Object> character);       ///< none: nobody's
    void ShowBars();

    void onStep() override;

private:
    Ref<Health> m_Health;
};
