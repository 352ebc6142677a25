#pragma once
#include "platform/component.hpp"

#include <string>

/// The wardrobe.
class ChangeClothCanvasManager : public Component {
public:
    static inline Ref<ChangeClothCanvasManager> Instance;

    bool        NowPlayer = true;                      ///< the player dresses, not the person in front
    Ref<Object> MobObj, ResetButton, ResetButtonHat;

    void Show(bool forPlayer);
    void ButtonAdsMarkRefresh(const std::string& category, int bodyKind);

    void onWake() override { Instance = this; }
};
