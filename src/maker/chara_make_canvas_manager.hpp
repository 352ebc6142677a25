#pragma once
#include "platform/component.hpp"

#include <string>

/// The maker's lists of what can be worn.
class CharaMakeCanvasManager : public Component {
public:
    static inline Ref<CharaMakeCanvasManager> Instance;

    void Refresh();                                    ///< shows what is worn, locked and coloured now
    void ButtonAdsMarkRefresh(const std::string& category, int chara);

    void onWake() override { Instance = this; }
};
