// Sun, sky and lamps by the hour, the black fog of the night, and light in rooms.
#include "town/town_sky.hpp"

#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_buttons.hpp"
#include "town/town_hours.hpp"
#include "town/town_light.hpp"
#include "town/town_memory.hpp"
#include "town/town_player.hpp"
#include "town/town_scenery.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

static constexpr Colour rgb(float r, float g, float b) { return {r / 255, g / 255, b / 255, 1}; }

struct Hour {
    float  after;                              // GameTime
    Colour light, sky;
};

constexpr Colour LightColorNight = rgb(85, 95, 104), LightColorDusk = rgb(120, 120, 120), LightColorRed = rgb(200, 123, 124),
                 LightColorOrange = rgb(230, 153, 124), LightColorWarm = rgb(240, 203, 184), LightColorDay = rgb(240, 233, 214);
constexpr Colour SkyTintNight = rgb(28, 28, 49), SkyTintDusk = rgb(66, 40, 60), SkyTintRed = rgb(127, 60, 70), SkyTintRose = rgb(127, 80, 90),
                 SkyTintPale = rgb(127, 100, 110), SkyTintDay = rgb(127, 131, 135);

// The latest first.
constexpr Hour hours[] = {
    {68'400, LightColorNight, SkyTintNight},   // 19:00
    {64'800, LightColorDusk, SkyTintDusk},
    {61'200, LightColorRed, SkyTintRed},
    {59'400, LightColorOrange, SkyTintRose},
    {57'600, LightColorWarm, SkyTintPale},     // 16:00
    {25'200, LightColorDay, SkyTintDay},       // 7:00
    {21'600, LightColorOrange, SkyTintRose},
    {19'800, LightColorRed, SkyTintRed},
    {18'000, LightColorDusk, SkyTintDusk},     // 5:00
    {-1, LightColorNight, SkyTintNight},
};

// The light that each band fades to. Mornings run ahead of the hours above by one step.
constexpr Colour bandLights[] = {LightColorDay, LightColorWarm, LightColorOrange, LightColorRed, LightColorDusk, LightColorNight};
struct Band {
    float after;
    int   band;
};
constexpr Band bands[] = {{68'400, 5}, {64'800, 4}, {61'200, 3}, {59'400, 2}, {57'600, 1}, {25'200, 0}, {21'600, 1}, {19'800, 2}, {18'000, 3}, {14'400, 4}};

constexpr float EndOfNight = 14'400, Evening = 64'800, LateEvening = 72'000;
constexpr float RoomFade = 1, BandFade = .1f, SkyBandFade = .5f;

// Rooms that are lit in the dark hours, and places in them where the light stays as it is. The first that holds a point counts.
struct Room {
    Vec3 low, high;
    bool lit = true;
};
static const Room rooms[] = {
    {{-44.13f, -1, 163.86f}, {-5.3f, 13.58f, 176.22f}},            // gang office
    {{93.57f, 0, -30.54f}, {104.27f, 3.35f, -21.15f}},             // sushi shop
    {{104.125f, 0, -27.175f}, {107.19f, 3.35f, -21.295f}},
    {{-20.2f, 0, -39.7f}, {-.59f, 5, -5}},                         // convenience store
    {{132.43f, 2.9f, -178.43f}, {184.29f, 12, -159.96f}},          // hospital
    {{28.9f, -.1f, 139.24f}, {58.7f, 14, 194.1f}},                 // gym
    {{714.363f, 22, 1476.993f}, {722.89f, 27.76f, 1487.867f}},     // lake cabin
    {{20.052f, -.1f, -108.34f}, {30.81f, 3.48f, -91.072f}},        // the player's home
    {{-40.8f, 61.99f, 1009.53f}, {-22, 70.341f, 1040}},            // palace: five rooms around open galleries
    {{-22, 61.99f, 1009.53f}, {8, 70.341f, 1040}},
    {{8, 61.99f, 1009.53f}, {25.01f, 70.341f, 1040}},
    {{-40.8f, 61.99f, 1066}, {-8, 70.341f, 1096.39f}},
    {{-8, 61.99f, 1066}, {25.01f, 70.341f, 1096.39f}},
    {{-40.8f, 61.99f, 1009.53f}, {25.01f, 70.341f, 1096.39f}, false},
    {{-94.47f, 9.35f, 480.77f}, {-79.7f, 14.39f, 486.47f}},        // northern house: room, terrace, the rest
    {{-94.47f, 9.35f, 462.61f}, {-79.7f, 16.22f, 486.47f}, false},
    {{-94.47f, 9.35f, 462.61f}, {-66.94f, 16.22f, 486.47f}},
};

static Ref<DriveOmbraVehicle> driving(const Ref<Object>& who) {
    auto drive = who ? who->get<DriveOmbraVehicle>() : Ref<DriveOmbraVehicle>();
    return drive && drive->IsActive() ? drive : Ref<DriveOmbraVehicle>();
}

static Ref<RideBike> riding(const Ref<Object>& who) {
    auto ride = who ? who->get<RideBike>() : Ref<RideBike>();
    return ride && ride->IsActive() ? ride : Ref<RideBike>();
}

static const Hour& hourOf(float time) {
    for (auto& hour : hours)
        if (time > hour.after) return hour;
    return hours[std::size(hours) - 1];
}

Colour TownSky::GetLightTimeColor() const { return hourOf(TownHours::now().GameTime).light; }
Colour TownSky::GetSkyboxTimeColor() const { return hourOf(TownHours::now().GameTime).sky; }

void TownSky::LightUpDown(Colour c, float rate) {
    LightColorTarget = c;
    LightFadeOn = true;
    LightFadeRate = rate;
}

void TownSky::SkyboxUpDown(Colour c, float rate) {
    SkyTintTarget = c;
    SkyFadeOn = true;
    SkyFadeRate = rate;
}

void TownSky::LightReset(float rate) {
    LightUpDown(GetLightTimeColor(), rate);
    LightChanged = false;
}

void TownSky::SetLightAngle(float x, float y) {
    if (m_light) m_light->object()->setAngles({x, y, m_light->object()->angles().z});
}

// ---- The day's course ----

static void destroyIfMade(Ref<Object>& made) {
    if (!made) return;
    made->setActive(false);
    made->destroy();
    made = {};
}

static void cleanUpNight(TownSky& sky) {
    if (sky.YuenchiKanranLight) sky.YuenchiKanranLight->setActive(false);
    for (auto* lights : {&sky.Lights_Night, &sky.Lights_Midnight})
        for (auto& light : *lights)
            if (light) light->setActive(false);
    if (auto cars = CarManager::Instance; cars && cars->SpotLight) cars->SpotLight->setActive(false);
    if (auto button = TownButtons::now().TouchRig_CarLight) button->setActive(false);
    sky.CarHeadLampONOFF(false);
    sky.NightFog(false);
    sky.isMidnightOn = false;
    for (auto* made : {&sky.LightsObj, &sky.LightsLineYuenchiObj, &sky.LightsMidnightObj}) destroyIfMade(*made);
    TownMemory::now().FreeMemoryFlag = true;
}

void TownSky::SwitchTimeBand() {
    auto& hours = TownHours::now();
    if (hours.GameTime > LateEvening && !isMidnightOn) hub().start(MidnightLightsOn());
    // However the morning came: a night may have been slept through.
    bool lit = isMidnightOn || (YuenchiKanranLight && YuenchiKanranLight->activeSelf());
    if (lit && hours.GameTime > EndOfNight && hours.GameTime <= Evening) cleanUpNight(*this);

    const Band* now = std::find_if(std::begin(bands), std::end(bands), [&](const Band& band) { return hours.GameTime > band.after; });
    if (now == std::end(bands) || now->band == skyboxID) return;

    bool evening = hours.GameTime > Evening;
    auto& obstacles = TownScenery::now().AfterSchoolObstacles;
    if (evening && !obstacles.empty() && obstacles[0] && obstacles[0]->activeSelf())
        for (auto& obstacle : obstacles)
            if (obstacle) obstacle->setActive(false);

    skyboxID = now->band;
    LightUpDown(bandLights[skyboxID], BandFade);
    SkyboxUpDown(GetSkyboxTimeColor(), SkyBandFade);

    if (skyboxID != 4 || !evening) return;
    if (YuenchiKanranLight) YuenchiKanranLight->setActive(true);
    hub().start(NightLightsOn());
}

// Colours that differ by less cannot be told apart.
static bool alike(Colour a, Colour b) {
    return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) + std::abs(a.a - b.a) < 1e-5f;
}

static Colour towards(Colour from, Colour to, float share) { return lerp(from, to, clamp01(share)); }

void TownSky::FadeLightAndSky() {
    if (!LightFadeOn) return;
    if (m_light && !alike(m_light->colour, LightColorTarget)) {
        m_light->colour = towards(m_light->colour, LightColorTarget, Time::step() * LightFadeRate);
        if (alike(m_light->colour, LightColorTarget)) LightFadeOn = false;
    }
    if (!SkyFadeOn || !skyboxMaterial_Morning) return;
    Colour tint = towards(skyboxMaterial_Morning->colour("_Tint"), SkyTintTarget, Time::step() * SkyFadeRate);
    skyboxMaterial_Morning->setColour(tint, "_Tint");
    if (alike(tint, SkyTintTarget)) SkyFadeOn = false;
}

static void makeOnce(Ref<Object>& made, const std::string& path) {
    if (made) return;
    if (auto original = Resources::object(path)) made = copy(original);
}

static bool hourWithin(float from, float to) {
    float hour = TownHours::now().GameTime;
    return hour > from && hour < to;
}

// One lamp a frame: a town full of them at once would be felt.
Routine TownSky::NightLightsOn() {
    for (size_t i = 0; i < Lights_Night.size() && YuenchiKanranLight && YuenchiKanranLight->active(); i++) {
        if (hourWithin(EndOfNight, Evening)) break;
        if (!Lights_Night[i] || Lights_Night[i]->activeSelf()) continue;
        Lights_Night[i]->setActive(true);
        co_await nextFrame();
    }
    CarHeadLampONOFF(true);
    makeOnce(LightsObj, LightsObjRes);
    makeOnce(LightsLineYuenchiObj, LightsLineYuenchiRes);
}

Routine TownSky::MidnightLightsOn() {
    if (YuenchiKanranLight && !YuenchiKanranLight->activeSelf()) {
        YuenchiKanranLight->setActive(true);
        hub().start(NightLightsOn());
    }
    if (SaveGameManager::MidnightFog) {
        isMidnightOn = true;
        for (size_t i = 0; i < Lights_Midnight.size(); i++) {
            if (hourWithin(EndOfNight, LateEvening)) co_return;
            if (Lights_Midnight[i]) Lights_Midnight[i]->setActive(true);
            co_await nextFrame();
        }
        NightFog(true);
        auto& player = TownPlayer::now().m_Character;
        if (auto button = TownButtons::now().TouchRig_CarLight; button && (driving(player) || riding(player))) button->setActive(true);
    }
    makeOnce(LightsMidnightObj, LightsMidnightRes);
}

void TownSky::NightFog(bool on) { TownLight::ShowNightFog(on); }

void TownSky::FogOFF() {
    if (!isMidnightOn) NightFog(false);
}

void TownSky::CarHeadLampONOFF(bool on) {
    auto& player = TownPlayer::now();
    auto& vehicles = TownVehicles::now();
    if (auto car = driving(player.m_Character)) {
        if (car->m_VehicleController) car->m_VehicleController->object()->send("HeadLampONOFF", on);
    } else if (auto bike = riding(player.m_Character)) {
        if (bike->m_BikeController) bike->m_BikeController->HeadLampONOFF(on);
    } else if (vehicles.m_Heli) vehicles.m_Heli->HeadLampONOFF(on);
}

// ---- Rooms ----

void TownSky::RoomLightCheck() {
    auto& player = TownPlayer::now();
    const Room* room = std::find_if(std::begin(rooms), std::end(rooms), [&](const Room& room) { return Bounds{room.low, room.high}.holds({player.Mx, player.My, player.Mz}); });
    bool found = room != std::end(rooms);
    if (LightRoomONForce || (found && room->lit)) {
        LightRoomON = true;
        LightUpDown(LightColorDay, RoomFade);
    } else if (!found && LightRoomON) {
        LightReset(RoomFade);
        LightRoomON = false;
    }
}
