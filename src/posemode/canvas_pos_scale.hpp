#pragma once
#include "platform/component.hpp"

/// Takes typed numbers for where and how big something is.
class CanvasPosScale : public Component {
public:
    static inline Ref<CanvasPosScale> Instance;

    void SetTransformPos(float value, int field);
    void SetTransformRotate(float value, int field);
    void SetTransformScale(float value, int field);

    void onWake() override { Instance = this; }
};
