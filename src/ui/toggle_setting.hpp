#pragma once
#include "platform/component.hpp"

#include <string>

/// Stands on the game's toggles; what they change is told by tables of `Calls`, see ui/calls.hpp.
class ToggleSetting : public Component {
public:
    int num = 0;                                       ///< which vehicle, 0 to 13, save slot, language or use of a thing

    void SetValueModelOFF();                           ///< shows whether the vehicle stands in the town
};

/// Marks an on/off label of the system settings.
class ButtonONOFF : public Component {
public:
    std::string Words, Shown;                          ///< without and with "ON" or "OFF"
};
