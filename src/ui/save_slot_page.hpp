#pragma once
#include "platform/component.hpp"

/// Asks where the game is to be saved. Time stands still meanwhile.
class SaveSlotPage : public Component {
public:
    void Choose(bool on);                              ///< the slot whose toggle is on
    void SaveHere();
    void Close();

    void onEnable() override;

private:
    void leave();
    int chosen = 0;                                    ///< the game stays in its own slot until it is saved there
};
