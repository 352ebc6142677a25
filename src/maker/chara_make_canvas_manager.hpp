#pragma once
#include "platform/component.hpp"

#include <string>

/// The maker's lists of what can be worn.
class CharaMakeCanvasManager : public Component {
public:
    static inline Ref<CharaMakeCanvasManager> Instance;

    void ButtonAdsMarkRefresh(const std::string& category, int chara);

    void onWake() override { Instance = this; }
};
