#pragma once
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "platform/routine.hpp"
#include "town/town_side.hpp"

#include <memory>
#include <string>
#include <vector>

class Light;
class Object;
struct Material;

/// Sun, sky and lamps by the hour, the black fog of the night, and light in rooms.
class TownSky : public TownSide<TownSky> {
public:
    int    skyboxID = 0;
    bool   LightFadeOn = false, SkyFadeOn = false;
    Colour LightColorTarget, SkyTintTarget;
    float  LightFadeRate = 0, SkyFadeRate = 2;
    bool   FogBU = false, LightChanged = false, LightRoomON = false, LightRoomONForce = false, isMidnightOn = false;
    Ref<Light>                m_light;
    std::shared_ptr<Material> skyboxMaterial_Morning;
    std::vector<Ref<Object>>  Lights_Night, Lights_Midnight;
    Ref<Object> LightsObj, LightsMidnightObj, LightsLineYuenchiObj, YuenchiKanranLight, SpotLightShow;
    std::string LightsObjRes = "Building/Light/Lights", LightsMidnightRes = "Building/Light/Lights_Midnight",
                LightsLineYuenchiRes = "Building/Light/LightLineYuenchi";

    Colour GetLightTimeColor() const;
    Colour GetSkyboxTimeColor() const;
    void LightUpDown(Colour c, float rate);
    void SkyboxUpDown(Colour c, float rate);
    void LightReset(float rate);
    void SetLightAngle(float x, float y);
    void NightFog(bool on);
    void FogOFF();
    void CarHeadLampONOFF(bool on);
    void RoomLightCheck();
    Routine NightLightsOn();
    Routine MidnightLightsOn();

protected:
    void SwitchTimeBand();
    void FadeLightAndSky();
};
