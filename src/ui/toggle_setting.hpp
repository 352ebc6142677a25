#pragma once
#include "platform/component.hpp"

#include <string>

/// What the game's toggles show and change.
class ToggleSetting : public Component {
public:
    int num = 0;                                       ///< which vehicle, 0 to 13, which save slot or which language

    void SetValueModelOFF();
    void SelectSlot(bool on);
    void SelectLanguage(bool on);
};

/// Marks an on/off label of the system settings.
class ButtonONOFF : public Component {
public:
    std::string Words, Shown;                          ///< without and with "ON" or "OFF"
};
