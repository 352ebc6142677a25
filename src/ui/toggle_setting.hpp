#pragma once
#include "platform/component.hpp"

#include <string>

/// What the game's toggles show and change.
class ToggleSetting : public Component {
public:
    int num = 0;                                       ///< which vehicle, 0 to 13

    void SetValueModelOFF();
};

/// Marks an on/off label of the system settings.
class ButtonONOFF : public Component {
public:
    std::string Words, Shown;                          ///< without and with "ON" or "OFF"
};
