#pragma once
#include "platform/component.hpp"

/// Redraws the interface after the language has changed.
class CanvasUIRedrawManager : public Component {
public:
    static inline Ref<CanvasUIRedrawManager> Instance;

    static void RedrawUILocalize();

    void onWake() override { Instance = this; }
};
