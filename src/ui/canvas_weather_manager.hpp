#pragma once
#include "platform/component.hpp"

class Image;
class Text;
class Toggle;

/// The window in which the player makes the weather. None of it is saved.
class CanvasWeatherManager : public Component {
public:
    static inline Ref<CanvasWeatherManager> Instance;

    Ref<Object> mainscroll;
    Ref<Toggle> SnowCoverToggle;                       ///< snow lies
    Ref<Text>   SnowLevelText, RainFilterDistanceText, SnowFilterDistanceText, FogText, RealFogText, RealFogSpeedText;
    Ref<Object> RainFilterDistancePanel, SnowFilterDistancePanel;      ///< only with drops or flakes on the camera
    Ref<Image>  FogColourShown;
    Ref<Toggle> FogToggle, RealFogToggle;              ///< which fog there is: their other buttons bring it, too

    void Show();

    // ---- Rain 0 clear, 1 wet ground, 2 cloudy, 3 to 5 rain, 6 with drops on the camera. Snow 1 and 2 falls, 3 on the camera, 4 a blizzard ----
    Ref<Object> RainObj, SnowObj, RainbowObj;
    void SetRain(int level);
    void SetSnow(int level);
    void SetSkyCloudy();
    void DestroyRainObj();
    void DestroySnowObj();
    void SetDistanceHeavyRainFilter(float more);
    void SetDistanceSnowFilter(float more);

    void SetRainbow(int mode);                         ///< 0 none, above 0 where it usually stands
    void SetRainbowPos(float x, float y, float z, bool relative);

    // ---- Fog to the horizon, and fog that drifts. Both have the same colour ----
    float FogDistance = 0, RealFogDistance = 0;        ///< 0 to 5
    int   FogColorNum = 0;
    void FogOFF();
    void SetFogDistance(float more);
    void SetFogRefresh(bool distanceToo);
    void SetFogColorChange(bool next);
    void SetRealFogDistance(float more);
    void SetRealFogRefresh();
    void RealFogONOFF(bool on);
    void SetRealFogColorChange(bool next);
    void ReafFogSpeed(bool faster);

    void onWake() override;
    void onStep() override;

private:
    void showAir();
    static bool foggy();
    void clearSky();
    void stepColour(bool next);
    Ref<Object> realFog_;
    float       fogSpeed_ = 1;
};
