#pragma once
#include "platform/component.hpp"

#include <string>

/// What the game's toggles show and change.
class ToggleSetting : public Component {
public:
    int num = 0;                                       ///< which vehicle, 0 to 13, save slot, language or use of a thing

    void SelectSlot(bool on);
    void SelectLanguage(bool on);
    void ChangeItemUseType(bool on);                   ///< what a tap on a carried thing does

    // ---- Saving memory, on the title ----
    void MemorySave(bool on);
    void TexutureImageSizeSetFull(bool on);
    void MemorySaveModelOFF(bool on);                  ///< whether the vehicle stands in the town
    void SetValueModelOFF();                           ///< shows whether it does
};

/// Marks an on/off label of the system settings.
class ButtonONOFF : public Component {
public:
    std::string Words, Shown;                          ///< without and with "ON" or "OFF"
};
