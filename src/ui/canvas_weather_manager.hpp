#pragma once
#include "platform/component.hpp"

/// The window in which the player makes the weather.
class CanvasWeatherManager : public Component {
public:
    static inline Ref<CanvasWeatherManager> Instance;

    void Show();
    void SetRain(int level);
    void SetSnow(int level);
    void SetRainbow(int mode);
    void SetSkyCloudy();
    void FogOFF();

    void onWake() override { Instance = this; }
};
