#pragma once
#include "platform/component.hpp"
#include "save/setting_manager.hpp"

class Button;

/// The quality of the picture, and the four buttons for it where a page shows them.
class ResolutionManager : public Component {
public:
    static inline Ref<ResolutionManager> Instance;

    Ref<Button> bLow, bMiddle, bHigh, bVhigh;
    SettingManager::ScreenResolution cResolution, resoNow;             ///< the device's, and the one drawn

    void SetResolution(int width);
    void HideButtonVHigh();
    void HideButtonHigh();
    void ButtonAllWhite();
    void ButtonRefresh();

    void onWake() override { Instance = this; }
    void onStart() override;
};
