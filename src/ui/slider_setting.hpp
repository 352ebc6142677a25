#pragma once
#include "platform/component.hpp"

/// What the volume sliders change.
class SliderSetting : public Component {
public:
    void OnSlideBGM(float value);
    void OnSlideSE(float value);
    void OnSlideVoice(float value);
};
