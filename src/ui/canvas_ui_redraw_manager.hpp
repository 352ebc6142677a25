#pragma once
#include "platform/component.hpp"

#include <vector>

class LocalizeUI;

/// Redraws the interface after the language has changed.
class CanvasUIRedrawManager : public Component {
public:
    static inline Ref<CanvasUIRedrawManager> Instance;

    std::vector<Ref<::LocalizeUI>> LocalizeUI;

    static void RedrawUILocalize();

    void onWake() override { Instance = this; }
};
