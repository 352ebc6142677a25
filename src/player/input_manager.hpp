#pragma once
#include "platform/component.hpp"

class TextField;

/// Passes on what the player has typed into the field on its object.
class InputManager : public Component {
public:
    Ref<TextField> inputField;
    int            typenum = 0;                        ///< 0 to 2 position, 3 to 5 turn, 6 to 8 size

    void InputName();
    void InputChatText();
    void InputTransform();
    void InputPropsSaveTitleName();

    void onWake() override;
};
