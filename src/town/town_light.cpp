#include "town/town_light.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "platform/world.hpp"
#include "town/town_hours.hpp"
#include "town/town_sky.hpp"

static const Register<TownLight> type("TownLight");

// Where the sun, or at night the moon, stands and how far one sees. Between two rows it is on its way.
struct Sky {
    float hour;
    Vec3  sun;
    float hazeFrom, hazeTo, hazeMost;
};
static const Sky skies[] = {
    {0, {-.50f, .62f, -.62f}, 40, 700, .90f},
    {4.5f, {-.50f, .62f, -.62f}, 40, 700, .90f},
    {6, {.70f, .30f, -.62f}, 60, 1200, .85f},
    {7.5f, {.56f, .50f, -.62f}, 60, 1500, .80f},
    {12, {-.46f, .80f, -.42f}, 70, 1700, .74f},
    {17, {-.46f, .30f, -.78f}, 60, 1500, .75f},
    {18.5f, {-.70f, .42f, -.50f}, 50, 1300, .82f},
    {21, {-.50f, .62f, -.62f}, 40, 700, .90f},
    {24, {-.50f, .62f, -.62f}, 40, 700, .90f},
};

constexpr float SunStep = 60;                  // game seconds: each move draws all shadows anew
constexpr float EveningLamps = .8f, NightLamps = 1, LampsPerSecond = .1f;
constexpr float NightFogTo = 70, FogPerSecond = .15f;
constexpr Colour Black{0, 0, 0, 1};
constexpr float OpenSky = 60;                  // metres above a lamp that stands outside

static Sky skyAt(float hour) {
    auto  next = std::find_if(std::begin(skies) + 1, std::end(skies) - 1, [hour](const Sky& sky) { return sky.hour > hour; });
    auto& a = next[-1];
    auto& b = *next;
    float share = inverseLerp(a.hour, b.hour, hour);
    return {hour, lerp(a.sun, b.sun, share), lerp(a.hazeFrom, b.hazeFrom, share), lerp(a.hazeTo, b.hazeTo, share), lerp(a.hazeMost, b.hazeMost, share)};
}

static void showHaze(const Sky& sky) {
    Surroundings& now = Surroundings::now();
    now.fogFrom = sky.hazeFrom;
    now.fogTo = sky.hazeTo;
    now.fogMost = sky.hazeMost;
}

void TownLight::onStart() {
    byTheClock_ = turned_ = SunTurned();
    FindStreetLamps();
    ShowNightFog(false);
    if (TownHours::now().isNight()) BeginAtNight();
    Surroundings::now().lamps = LampsWanted();
}

void TownLight::FindStreetLamps() {
    for (auto& light : World::all<Light>()) {
        if (light->kind != Light::Lamp || Physics::ray(light->object()->position(), Up, nullptr, OpenSky)) continue;
        TownSky::now().Lights_Night.push_back(light->object());
        light->object()->setActive(false);
    }
}

// The game may begin at any hour: what the evening would have lit is lit.
void TownLight::BeginAtNight() {
    auto& sky = TownSky::now();
    if (sky.YuenchiKanranLight) sky.YuenchiKanranLight->setActive(true);
    for (auto& lamp : sky.Lights_Night) lamp->setActive(true);
    start(sky.NightLightsOn());
    if (TownHours::now().isMidnight()) start(sky.MidnightLightsOn());
    if (Surroundings::now().fogColour == Black) Surroundings::now().fogMost = 1;
}

void TownLight::ShowNightFog(bool on) {
    Surroundings& now = Surroundings::now();
    if (!on) {
        now.fogColour = Surroundings{}.fogColour;
        showHaze(skyAt(TownHours::now().GameTime / 3600));
    } else if (now.fogColour != Black) {
        now.fog = true;
        now.fogColour = Black;
        now.fogFrom = 0;
        now.fogTo = NightFogTo;
        now.fogMost = 0;                       // it rises slowly
    }
}

/// The street's go out while it is still dark: who is in a room then has light there.
float TownLight::LampsWanted() const {
    constexpr HoursOfDay beforeDawn{4 * 3600, 5 * 3600};
    auto& sky = TownSky::now();
    if (early_ || beforeDawn.holds(TownHours::now().GameTime)) return EveningLamps;
    if (!sky.YuenchiKanranLight || !sky.YuenchiKanranLight->active()) return 0;
    return sky.isMidnightOn ? NightLamps : EveningLamps;
}

/// In rain, snow and fog the street is lit by day, too.
void TownLight::LightEarly() {
    constexpr HoursOfDay day{5 * 3600, 18.1f * 3600};              // the evening's own lamps come within that
    auto& sky = TownSky::now();
    bool  was = std::exchange(early_, TownWear::now().gloomy && day.holds(TownHours::now().GameTime));
    bool  night = sky.YuenchiKanranLight && sky.YuenchiKanranLight->active();
    if (night || sky.Lights_Night.empty() || !sky.Lights_Night[0] || (!was && !early_) || sky.Lights_Night[0]->activeSelf() == early_) return;
    for (auto& lamp : sky.Lights_Night)
        if (lamp) lamp->setActive(early_);
}

void TownLight::onLateStep() {
    auto sky = TownSky::here();
    if (!sky) return;
    Surroundings& now = Surroundings::now();
    if (sky->m_light) ShowLight();
    if (sky->skyboxMaterial_Morning) now.skyTint = sky->skyboxMaterial_Morning->colour("_Tint");
    LightEarly();
    now.lamps = moveTowards(now.lamps, LampsWanted(), Time::step() * LampsPerSecond);
    if (now.fogColour == Black) now.fogMost = moveTowards(now.fogMost, 1, Time::step() * FogPerSecond);
    float time = TownHours::now().GameTime;
    now.hour = time / 3600;
    if (std::abs(time - shownAt) > SunStep || SunTurned() != turned_) MoveSun();
}

/// What lights a room by night is no sun: outside its windows it stays as late as it is.
void TownLight::ShowLight() {
    constexpr float follows = 2;               // a second
    auto& sky = TownSky::now();
    if (sky.LightRoomON || !sky.LightFadeOn) inRoom_ = sky.LightRoomON;
    Surroundings& now = Surroundings::now();
    Colour light = (inRoom_ ? sky.GetLightTimeColor() : sky.m_light->colour) * std::sqrt(sky.m_light->intensity);
    now.sunColour = inRoom_ && shownAt >= 0 ? lerp(now.sunColour, light, Time::step() * follows) : light;
    float& rooms = TownWear::now().roomLight;
    rooms = moveTowards(rooms, sky.LightRoomON ? 1 : 0, Time::step());
}

Quat TownLight::SunTurned() const {
    auto& sun = TownSky::now().m_light;
    return sun ? sun->object()->rotation() : Quat{};
}

void TownLight::MoveSun() {
    shownAt = TownHours::now().GameTime;
    Surroundings& now = Surroundings::now();
    Sky sky = skyAt(shownAt / 3600);
    turned_ = SunTurned();
    constexpr float alike = 1, lowest = .1f;           // degrees; the sine of the lowest sun
    Vec3 chosen = turned_ * -Forward;
    bool stays = chosen.y > lowest && angleBetween(turned_, byTheClock_) > alike;
    now.sunDirection = stays ? chosen : normalised(sky.sun);
    if (now.fogColour == Surroundings{}.fogColour) showHaze(sky);      // else it is fog of the night or of the weather
}
