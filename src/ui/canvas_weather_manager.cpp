/*
 * Turns clicks into weather: what falls, the sky, the light, wet ground, filters on the camera and
 * a rainbow. The tables at the end reach the window through Instance and call its setters. RainObj
 * and SnowObj are made on first use and destroyed when their weather ends, and they also serve as
 * the state from which showAir works out haze, dust and gloom, so it has to run after either has
 * changed. Sky, light and wetness are shared by several setters, and each must spare what another
 * still needs.
 */
#include "ui/canvas_weather_manager.hpp"

#include "core/string_buffer.hpp"
#include "looks/material_manager.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/show.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_memory.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_sky.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/toggle_setting.hpp"

static const Register<CanvasWeatherManager> type("CanvasWeatherManager", [](Fields<CanvasWeatherManager>& it) {
    it.field("mainscroll", &CanvasWeatherManager::mainscroll);
    it.field("SnowCoverToggle", &CanvasWeatherManager::SnowCoverToggle);
    it.field("SnowLevelText", &CanvasWeatherManager::SnowLevelText);
    it.field("RainFilterDistanceText", &CanvasWeatherManager::RainFilterDistanceText);
    it.field("SnowFilterDistanceText", &CanvasWeatherManager::SnowFilterDistanceText);
    it.field("FogText", &CanvasWeatherManager::FogText);
    it.field("RealFogText", &CanvasWeatherManager::RealFogText);
    it.field("RealFogSpeedText", &CanvasWeatherManager::RealFogSpeedText);
    it.field("RainFilterDistancePanel", &CanvasWeatherManager::RainFilterDistancePanel);
    it.field("SnowFilterDistancePanel", &CanvasWeatherManager::SnowFilterDistancePanel);
    it.field("FogColourShown", &CanvasWeatherManager::FogColourShown);
    it.field("FogToggle", &CanvasWeatherManager::FogToggle);
    it.field("RealFogToggle", &CanvasWeatherManager::RealFogToggle);
});

constexpr float Wet = 1, DimLight = .5f;
// Used in two ways: SetRainbow takes it as a position in the world, RainbowResetPos as an offset
// from the player.
static const Vec3 RainbowPlace{0, -12.8f, -204.2f};

void CanvasWeatherManager::onWake() {
    Instance = this;
    object()->setActive(false);
}

void CanvasWeatherManager::Show() {
    object()->setActive(true);
    show(mainscroll, true);
    Time::setScale(1);
    if (TownCamera::here()) TownCamera::now().SetDragThreshold_ScrollView();
}

// ---- What lies over the picture ----

static Camera::Filter* lens(const char* name, bool add = false) {
    // Gives null without a camera, and also for an unknown name unless add is set. The pointer
    // leads into the camera's own list, so use it before the next lens or wipe changes that list.
    auto camera = TownCamera::here() ? TownCamera::now().m_Camera : Ref<Camera>();
    if (!camera) return nullptr;
    auto& all = camera->filters;
    auto  found = std::ranges::find(all, name, &Camera::Filter::name);
    if (found != all.end()) return &*found;
    return add ? &all.emplace_back(Camera::Filter{name, {}}) : nullptr;
}

static void wipe(const char* name) {
    // The filter's values go with it, so the next lens of that name begins at its starting
    // distance again.
    if (auto camera = TownCamera::here() ? TownCamera::now().m_Camera : Ref<Camera>())
        std::erase_if(camera->filters, [&](auto& one) { return one.name == name; });
}

/// Steps end on tenths, and never nearer than the lens.
static void stepped(Camera::Filter& filter, float start, float more, Ref<Text> shown) {
    // The start only counts while the filter has no distance yet; later calls go on from the
    // stored one.
    float& distance = filter.values.try_emplace("distance", start).first->second;
    // From .32, a step of .1 gives .42, which is rounded to .4, and the next gives .5. A step of 0
    // skips the rounding, so the .32 of the flakes stays and is merely shown.
    if (more != 0) distance = std::max(0.f, std::nearbyint((distance + more) * 10) / 10);
    if (shown) shown->text = StringBuffer().Append(distance).ToString();
}

constexpr float NearDrops = 0, NearFlakes = .32f;

void CanvasWeatherManager::SetDistanceHeavyRainFilter(float more) {
    if (auto drops = lens("RainOnTheLens", true)) stepped(*drops, NearDrops, more, RainFilterDistanceText);
}

void CanvasWeatherManager::SetDistanceSnowFilter(float more) {
    auto flakes = lens("SnowOnTheLens", true);
    if (!flakes) return;
    stepped(*flakes, NearFlakes, more, SnowFilterDistanceText);
    float& size = flakes->values.try_emplace("size", 1.f).first->second;
    // The size moves by the same step but not below 1: from 1, a plus gives 1.1, while a minus
    // leaves it at 1 even though the distance shrinks.
    size = std::max(1.f, size + more);
}

// ---- Sky and ground ----

static void light(float strength) {
    if (TownSky::here() && TownSky::now().m_light) TownSky::now().m_light->intensity = strength;
}

static void freeMemory() {
    if (TownMemory::here()) TownMemory::now().MemoryFreeInvoke();
}

void CanvasWeatherManager::SetSkyCloudy() { Surroundings::now().sky = "Sky/Sky_Overcast"; }

void CanvasWeatherManager::clearSky() {
    auto& now = Surroundings::now().sky;
    // A sky that is already the usual one needs nothing, and this also keeps the midnight fog from
    // being set again at every call.
    if (now == Surroundings{}.sky) return;
    now = Surroundings{}.sky;
    if (SaveGameManager::MidnightFog && TownHours::here() && TownHours::now().isMidnight()) TownSky::now().NightFog(true);
}

// ---- What falls. Rain and snow never do at once ----

static Ref<Object> falling(Ref<Object>& made, const char* path) {
    // Made once and kept in the caller's member, so going from one strength to another keeps the
    // same object.
    if (!made) made = copy(Resources::object(path), nullptr);
    return made;
}

static void fall(Ref<Object> made, float intensity) {
    for (auto& grains : made->allInChildren<Particles>(true)) {
        grains->loop = true;
        grains->rate = std::sqrt(intensity);           // a tenth of a downpour is no tenth to the eye
        // Grains that already play are not started again; a new rate takes over without a break in
        // the rain.
        if (!grains->playing()) grains->play();
    }
}

static void end(Ref<Object>& made) {
    // With nothing there, this returns before freeing memory, so the setters can call it without
    // asking first.
    if (!made) return;
    made->destroy();
    made = nullptr;
    freeMemory();
}

/// What is far grows pale behind all that falls and drifts, and snow leaves a white dust.
void CanvasWeatherManager::showAir() {
    constexpr float least = .45f, dust = .85f;          // of the lightest rain; of snow, however it falls
    auto& town = TownWear::now();
    // Something absent has a share of 0; otherwise the rate of the first grains is laid between
    // .45 and 1. Rain level 4 has intensity .5 and so a rate of about .71, which makes .45 + .55 *
    // .71, about .84.
    auto  share = [](const Ref<Object>& made) {
        auto grains = made ? made->allInChildren<Particles>(true) : std::vector<Ref<Particles>>();
        return grains.empty() ? 0 : lerp(least, 1, grains[0]->rate);
    };
    // The thickest of the three decides; they are not added up.
    town.haze = std::max({share(RainObj), share(SnowObj), share(realFog_)});
    town.dusting = SnowObj ? dust : 0;
    town.gloomy = RainObj || SnowObj || foggy();
}

void CanvasWeatherManager::DestroyRainObj() {
    // This has to come before showAir, which would otherwise still count the rain and keep its
    // haze.
    end(RainObj);
    showAir();
    wipe("RainOnTheLens");
    show(RainFilterDistancePanel, false);
}

void CanvasWeatherManager::DestroySnowObj() {
    end(SnowObj);
    showAir();
    wipe("SnowOnTheLens");
    wipe("Blizzard");
    show(SnowFilterDistancePanel, false);
}

void CanvasWeatherManager::SetRain(int level) {
    // Level 3 reads .1, level 4 reads .5, and levels 5 and 6 both read 1: they differ only in the
    // drops on the camera.
    constexpr float intensities[]{.1f, .5f, 1, 1};     // from level 3 on
    auto& ground = TownWear::now();
    bool  rains = level >= 3;
    if (rains) {
        DestroySnowObj();
        auto rain = falling(RainObj, "Weather/Rain");
        // The bound keeps the index within the four entries; level 6 reads the last.
        if (level <= 6) fall(rain, intensities[level - 3]);
    } else {
        DestroyRainObj();
    }
    // Level 1 does no more than wet the ground: sky, light and falling snow stay as they are.
    // Level 2 dries it again.
    ground.wet = rains || level == 1 ? Wet : 0;
    if (level == 0) {
        clearSky();
        DestroySnowObj();
        light(1);
    } else if (level != 1) {
        SetSkyCloudy();
        if (rains) light(DimLight);
    }
    showAir();
    wipe("RainOnTheLens");                             // and anew, as near as at first
    // A step of 0 creates the filter at its starting distance and writes that into the label.
    if (level == 6) SetDistanceHeavyRainFilter(0);
    show(RainFilterDistancePanel, level == 6);
}

void CanvasWeatherManager::SetSnow(int level) {
    constexpr int onTheLens = 3, blizzard = 4;
    if (level > 0) {
        DestroyRainObj();
        auto snow = falling(SnowObj, "Weather/Snow");
        if (level <= 2) fall(snow, level == 1 ? .5f : 1);
        // At levels 3 and 4 the object stays but is inactive, as the camera filter shows the snow
        // instead. showAir still finds it, so the dust and the gloom remain.
        snow->setActive(level != onTheLens && level != blizzard);
        TownWear::now().wet = 0;
        SetSkyCloudy();
        light(DimLight);
    } else if (SnowObj) {
        // Reached only if there is snow to take away. Level 0 during rain therefore leaves the
        // rain's sky, light and wet ground alone.
        clearSky();
        light(1);
        TownWear::now().wet = 0;
        DestroySnowObj();
    }
    showAir();
    wipe("SnowOnTheLens");
    if (level == onTheLens) SetDistanceSnowFilter(0);
    show(SnowFilterDistancePanel, level == onTheLens);
    // This filter has no distance or size to set, so adding it by name is enough.
    if (level == blizzard) lens("Blizzard", true);
    else wipe("Blizzard");
}

// ---- The rainbow ----

/// It spans the part of the sky that one looks at.
static void place(Object& rainbow, Vec3 at) {
    auto eye = Camera::main();
    // Only the camera's turn about the y axis is taken over, so the arch stays upright when one
    // looks up or down. Without a camera it is not turned.
    rainbow.setPose(at, Quat::angles(0, eye ? eye->object()->angles().y : 0, 0));
}

void CanvasWeatherManager::SetRainbow(int mode) {
    if (mode == 0) {
        // Rain keeps its wet ground when the rainbow goes.
        if (!RainObj) TownWear::now().wet = 0;
        end(RainbowObj);
    } else if (mode > 0) {
        // One that is already there is used again and merely put back in its place. A negative
        // mode does nothing.
        if (!RainbowObj) RainbowObj = copy(Resources::object("Sky/Full_Rainbow"), nullptr);
        TownWear::now().wet = Wet;
        place(*RainbowObj, RainbowPlace);
    }
}

void CanvasWeatherManager::SetRainbowPos(float x, float y, float z, bool relative) {
    // Makes sure that there is a rainbow to move, which also wets the ground.
    if (!RainbowObj) SetRainbow(1);
    // The step follows the turn the rainbow got when it was placed, not where the camera looks
    // now: after a quarter turn about y, an x step runs along the world's z axis.
    if (relative) RainbowObj->move(RainbowObj->rotation() * Vec3{x, y, z});        // as one looks at it
    else place(*RainbowObj, {x, y, z});
}

// ---- The window's buttons ----

template<class... A> static auto weather(void (CanvasWeatherManager::*act)(A...)) {
    // Wraps a method for a button: the sound comes first, and without a window it is all that
    // happens. The given values are converted to the method's own parameter types.
    return [act](A... given) {
        ButtonSetting::PlayButtonSound();
        if (auto window = CanvasWeatherManager::Instance) ((*window).*act)(given...);
    };
}

static void moveRainbow(Vec3 way) { weather(&CanvasWeatherManager::SetRainbowPos)(way.x, way.y, way.z, true); }

/// The window tells of snow that its other buttons have laid.
static void showLyingSnow(const MaterialManager& town) {
    auto window = CanvasWeatherManager::Instance;
    if (!window) return;
    // Set silently, as a change that is announced could run a handler such as ChangeSnowCover and
    // lay the snow once more.
    if (window->SnowCoverToggle) window->SnowCoverToggle->setSilently(true);
    if (window->SnowLevelText) window->SnowLevelText->text = std::to_string(town.SnowLevelNum);
}

static const Calls<ButtonSetting> calls{
    {"OnClickWeather", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        TownMenus::now().SettingBack();
        if (auto window = CanvasWeatherManager::Instance) window->Show();
    }},
    {"RainSet", [](ButtonSetting&, int level) { weather(&CanvasWeatherManager::SetRain)(level); }},
    {"SnowSet", [](ButtonSetting&, int level) { weather(&CanvasWeatherManager::SetSnow)(level); }},
    {"SetDistanceHeavyRainFilter", [](ButtonSetting&, bool plus) { weather(&CanvasWeatherManager::SetDistanceHeavyRainFilter)(plus ? .1f : -.1f); }},
    {"SetDistanceSnowFilter", [](ButtonSetting&, bool plus) { weather(&CanvasWeatherManager::SetDistanceSnowFilter)(plus ? .1f : -.1f); }},
    {"RainbowONOFF", [](ButtonSetting&, int mode) { weather(&CanvasWeatherManager::SetRainbow)(mode); }},
    {"RainbowSetPosX", [](ButtonSetting&, float step) { moveRainbow({step, 0, 0}); }},
    {"RainbowSetPosY", [](ButtonSetting&, float step) { moveRainbow({0, step, 0}); }},
    {"RainbowSetPosZ", [](ButtonSetting&, float step) { moveRainbow({0, 0, step}); }},
    {"RainbowResetPos", [](ButtonSetting&) {
        // With the player at (10, 0, 5) the rainbow goes to (10, -12.8, -199.2), so it keeps its
        // usual distance wherever the player has walked.
        Vec3 at = TownPlayer::now().cPos + RainbowPlace;
        weather(&CanvasWeatherManager::SetRainbowPos)(at.x, at.y, at.z, false);
    }},
    {"ChangeSnowLevel", [](ButtonSetting&) {
        auto town = MaterialManager::Instance;
        if (!town) return;
        town->ChangeSnowLevel();
        // After the change, so that the text gets the new level.
        showLyingSnow(*town);
    }},

    {"FogONOFF", [](ButtonSetting&, bool on) {
        // The drifting fog goes before this one comes; RealFogONOFF does the same the other way
        // round.
        if (on) weather(&CanvasWeatherManager::RealFogONOFF)(false);
        on ? weather(&CanvasWeatherManager::SetFogRefresh)(true) : weather(&CanvasWeatherManager::FogOFF)();
    }},
    {"FogSet", [](ButtonSetting&, float step) { weather(&CanvasWeatherManager::SetFogDistance)(step); }},
    {"FogColorChange", [](ButtonSetting&, bool next) { weather(&CanvasWeatherManager::SetFogColorChange)(next); }},
    {"RealFogONOFF", [](ButtonSetting&, bool on) {
        if (on) weather(&CanvasWeatherManager::FogOFF)();
        weather(&CanvasWeatherManager::RealFogONOFF)(on);
    }},
    {"RealFogSetDistance", [](ButtonSetting&, float step) { weather(&CanvasWeatherManager::SetRealFogDistance)(step); }},
    {"RealFogColorChange", [](ButtonSetting&, bool next) { weather(&CanvasWeatherManager::SetRealFogColorChange)(next); }},
    {"RealFogSpeedPlusMinus", [](ButtonSetting&, bool faster) { weather(&CanvasWeatherManager::ReafFogSpeed)(faster); }},
};

/// One kind of ground, by the toggle's number; the snow comes at once.
static void coverGround(ToggleSetting& toggle, bool on) {
    // The order is that of the toggles' numbers: 0 is SnowRoom, 6 is SnowLine. Moving an entry
    // would tie a toggle to another ground.
    bool MaterialManager::* const kinds[]{&MaterialManager::SnowRoom, &MaterialManager::SnowConcrete, &MaterialManager::SnowRoad, &MaterialManager::SnowSand,
                                          &MaterialManager::SnowTileBlock, &MaterialManager::SnowGrass, &MaterialManager::SnowLine};
    ButtonSetting::PlayButtonSound();
    auto town = MaterialManager::Instance;
    if (!town) return;
    // The cast turns a negative number into a huge one, so -1 fails the test just as 7 does, and
    // no flag is changed.
    if (static_cast<size_t>(toggle.num) < std::size(kinds)) (*town).*kinds[toggle.num] = on;
    town->ChangeSnowCate();
    // True even when this toggle goes off, as it takes out one kind of ground and not the whole
    // cover; that is for ChangeSnowCover.
    town->ChangeSnow(true);
    showLyingSnow(*town);
}

static const Calls<ToggleSetting> toggles{
    {"ChangeSnow", coverGround},
    {"ChangeSnowCover", [](ToggleSetting&, bool on) {
        ButtonSetting::PlayButtonSound();
        // The state goes straight on, and showLyingSnow is not called: it would set the cover
        // toggle to on even when the snow is being taken away.
        if (auto town = MaterialManager::Instance) town->ChangeSnow(on);
    }},
};
