#pragma once
#include "platform/component.hpp"

#include <array>
#include <vector>

class Text;
class Toggle;

/// The title: its music, the three save slots, the way to the settings.
class TitleManager : public Component {
public:
    static inline Ref<TitleManager> Instance;

    Ref<Object> NewButton, LoadButton, CostumeButton;
    Ref<Object> CanvasSystem, CanvasHajimekara, CanvasMemorySaveSetting, CanvasOldStatusCheck;
    Ref<Object> PanelVehicleONOFF;                     ///< holds the toggles of the vehicles
    Ref<Text>   StudentNumText;
    Ref<Toggle> TextureImageFull;
    std::vector<Ref<Text>>   SlotStatusText;           ///< who stands in each slot, with how much money
    std::vector<Ref<Toggle>> SlotToggles;
    bool SavedFlag = false;                            ///< none of the three slots holds a game
    bool TitleLoaded = false;                          ///< its toggles no longer stand where the data left them, but where the player did

    void ViewSlotData();
    void ViewSlotDataInvoke();
    void SelectSlot(int slot);
    void ShowSystemSetting(bool open);
    void HideTitleCanvas();
    /// -1 turns memory saving off; 0 to 2 turn it on, with more and more cars and pupils.
    void MemorySaveSet(int preset);

    void onWake() override;
    void onStart() override;

private:
    static constexpr int ShownSlots = 3;

    Routine ViewSlotDataRoutine();
    void    ViewSlot(int slot);
    void    MarkTitleLoaded();
    void    ShowStartButtons();
    friend struct TitleRegistration;

    std::vector<Ref<Toggle>> vehicleToggles;
};
