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
    void IsBeaten(Ref<Object> by);
    void GetsUp();                                     ///< after the first lost fight it hears where toys lie

    void onStep() override;

private:
    Ref<Health> m_Health;
    bool        lost_ = false, told_ = false;
};
