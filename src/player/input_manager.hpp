#pragma once
#include "platform/component.hpp"

#include <optional>
#include <string>

class TextField;

/// Passes on what the player has typed into the field on its object.
class InputManager : public Component {
public:
    Ref<TextField> inputField;
    int            typenum = 0;                        ///< 0 to 2 position, 3 to 5 turn, 6 to 8 size

    /// Digits with a point, whatever the country. Nothing that is no number, or none that a place can have.
    static std::optional<float> NumberIn(const std::string& text);

    void InputName();
    void InputChatText();
    void InputTransform();
    void InputPropsSaveTitleName();

    void onWake() override;
};
