#pragma once
#include "platform/component.hpp"

class RigidbodyCharacterController;
class Text;

/// Tells above the action button what that would do now: sit down, eat, play the piano; and marks what the player aims at.
class AbilityMonitor : public Component {
public:
    Ref<Object> m_Prompt;                              ///< shown while there is anything
    Ref<Text>   m_Text;
    Ref<Object> m_AimMark;                             ///< in the middle of the picture, where a shot goes

    void AttachCharacter(Ref<Object> character);
    void OnControllerAim(bool aims);
    void ShowPrompt();                                 ///< what can be done has changed

    void onStep() override;

private:
    bool Offers() const;                               ///< whether the action button would do anything

    bool offered_ = true;
    Ref<RigidbodyCharacterController> m_Controller;
};
