// Fog to the horizon, and fog that drifts past.
#include "core/string_buffer.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_sky.hpp"
#include "ui/canvas_weather_manager.hpp"

// Sets two kinds of fog: one that the surroundings draw out to the horizon, and one of particles
// made on its own object. Both take their colour from FogColorNum, so a step of colour made for
// one is also what the other uses at its next refresh. Each has a distance setter and a refresh
// that call each other: a change other than zero leads to the refresh, and the refresh comes back
// with zero, which only writes the values. Buttons' toggles are then brought in line with what is
// drawn.
constexpr int BlackFog = 8;
// BlackFog is the index of the last entry. foggy() looks for an exact match here, so a fog from
// elsewhere with one of these colours would count as this one.
static const Colour FogColors[]{{.82f, .84f, .85f, 1}, {.75f, .2f, .2f, 1}, {.25f, .7f, .3f, 1}, {.25f, .35f, .8f, 1}, {.6f, .3f, .65f, 1},
                                {.75f, .7f, .3f, 1}, {.3f, .65f, .65f, 1}, {.5f, .25f, .22f, 1}, {.001f, .001f, .001f, 1}};      // black itself is the night's

static std::string metres(float distance) { return StringBuffer().Append(distance).Append("m").ToString(); }

static void tell(const Ref<Toggle>& toggle, bool on) {
    if (toggle && toggle->isOn() != on) toggle->setSilently(on);
}

/// Night, water and photos have fog of their own, which takes the place of this one.
bool CanvasWeatherManager::foggy() { return std::ranges::find(FogColors, Surroundings::now().fogColour) != std::end(FogColors); }

void CanvasWeatherManager::onStep() { tell(FogToggle, foggy()); }

void CanvasWeatherManager::FogOFF() {
    Surroundings& now = Surroundings::now();
    tell(FogToggle, false);
    // With the default colour in place nothing else is touched, neither distances nor sky.
    if (now.fogColour == Surroundings{}.fogColour) return;
    const Surroundings usual;                          // until the sun's next move
    now.fogColour = usual.fogColour;
    now.fogFrom = usual.fogFrom;
    now.fogTo = usual.fogTo;
    now.fogMost = usual.fogMost;
    now.skyBrightness = 1;
    showAir();
    if (SaveGameManager::MidnightFog && TownHours::here() && TownHours::now().isMidnight()) TownSky::now().NightFog(true);
}

void CanvasWeatherManager::SetFogDistance(float more) {
    constexpr float nearest = 60, perStep = 60, blackNearest = 10, blackPerStep = 10, veil = 8;
    // Steps run from 0 to 5. At 2 a coloured fog ends at 2 * 60 + 60 = 180 and the black one at 2
    // * 10 + 10 = 30.
    FogDistance = std::clamp(FogDistance + more, 0.f, 5.f);
    Surroundings& now = Surroundings::now();
    bool black = FogColorNum == BlackFog;
    now.fog = true;
    now.fogMost = 1;
    // Even at 5 this is 2.5 - 8 = -5.5, so the fog has already begun where the camera stands.
    now.fogFrom = FogDistance * .5f - veil;
    now.fogTo = black ? FogDistance * blackPerStep + blackNearest : FogDistance * perStep + nearest;
    if (FogText) FogText->text = metres(FogDistance);
    // False keeps the refresh from calling back here; a call with 0 comes from the refresh itself
    // and ends here.
    if (more != 0) SetFogRefresh(false);
}

void CanvasWeatherManager::SetFogRefresh(bool distanceToo) {
    Surroundings& now = Surroundings::now();
    tell(FogToggle, true);
    now.fogColour = FogColors[FogColorNum];
    // Any other colour puts the sky back to 1, so stepping away from black lights it again.
    now.skyBrightness = FogColorNum == BlackFog ? .02f : 1;
    if (FogColourShown) FogColourShown->colour = FogColors[FogColorNum];
    if (distanceToo) SetFogDistance(0);
    showAir();
}

void CanvasWeatherManager::stepColour(bool next) {
    constexpr int all = static_cast<int>(std::size(FogColors));
    // Backwards adds 8 rather than taking 1, as a remainder below zero would be no index: 0 goes
    // to 8, and forwards 8 goes to 0.
    FogColorNum = (FogColorNum + (next ? 1 : all - 1)) % all;
}

void CanvasWeatherManager::SetFogColorChange(bool next) {
    stepColour(next);
    SetFogRefresh(true);
}

// ---- It drifts round the camera ----

void CanvasWeatherManager::SetRealFogDistance(float more) {
    RealFogDistance = std::clamp(RealFogDistance + more, 0.f, 5.f);
    if (RealFogText) RealFogText->text = metres(RealFogDistance);
    // The refresh returns here with 0 and sets the rate then, so a change of distance also starts
    // a fog that was off.
    if (more != 0) return SetRealFogRefresh();
    // The rate is 1 at distance 0, 1 / 1.5 = .67 at 2 and 1 / 2.25 = .44 at 5.
    if (realFog_) realFog_->get<Particles>()->rate = 1 / (1 + .25f * RealFogDistance);        // the farther one sees, the thinner it is
    showAir();
}

void CanvasWeatherManager::SetRealFogRefresh() {
    std::string profile = "CanvasWeatherManager.fogprofile[" + std::to_string(FogColorNum) + "]";
    if (!realFog_) realFog_ = makeObject("Fog");
    // It has to go at once: the next line asks for the component again and must not find the one
    // with the old colour.
    if (auto old = realFog_->get<Particles>(); old && old->effect != profile) old->destroyNow();
    auto fog = realFog_->get<Particles>();
    if (!fog) {
        fog = realFog_->add<Particles>();
        fog->effect = profile;
        fog->loop = true;
    }
    fog->speed = fogSpeed_;
    // Comes after the component exists, because the rate is written to it without a check.
    SetRealFogDistance(0);
    fog->play();
    tell(RealFogToggle, true);
    if (FogColourShown) FogColourShown->colour = FogColors[FogColorNum];
}

void CanvasWeatherManager::RealFogONOFF(bool on) {
    if (on) return SetRealFogRefresh();
    tell(RealFogToggle, false);
    if (realFog_) realFog_->destroy();
    realFog_ = nullptr;
    showAir();
}

void CanvasWeatherManager::SetRealFogColorChange(bool next) {
    stepColour(next);
    SetRealFogRefresh();
}

void CanvasWeatherManager::ReafFogSpeed(bool faster) {
    constexpr float step = .3f;
    // Rounding to tenths keeps errors of .3 from adding up. From .1 a slower step gives -.2, which
    // is held at 0.
    fogSpeed_ = std::max(0.f, std::nearbyint((fogSpeed_ + (faster ? step : -step)) * 10) / 10);
    if (RealFogSpeedText) RealFogSpeedText->text = StringBuffer().Append(fogSpeed_).ToString();
    if (realFog_) realFog_->get<Particles>()->speed = fogSpeed_;
}
