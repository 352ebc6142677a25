#include "platform/per_scene.hpp"
#include "platform/picture.hpp"
#include "platform/sight/present.hpp"
#include "platform/town_wear.hpp"

static const RegisterEnum<Light::Kind> kinds({{"Sun", Light::Sun}, {"Lamp", Light::Lamp}, {"Spot", Light::Spot}});
static const Register<Light> light("Light", [](Fields<Light>& it) {
    it.field("kind", &Light::kind);
    it.field("colour", &Light::colour);
    it.field("intensity", &Light::intensity);
    it.field("range", &Light::range);
    it.field("angle", &Light::angle);
    it.field("shadows", &Light::shadows);
});

void Light::onEnable() { Present<Light>::join(*this); }
void Light::onDisable() { Present<Light>::leave(*this); }

Surroundings& Surroundings::now() {
    static Surroundings now;
    return now;
}

// Each scene begins by day. Only what the screen is covered with stays until whoever covered it takes it away.
static const EndsWithScene surroundings([] {
    Colour cover = Surroundings::now().cover;
    Surroundings::now() = {};
    Surroundings::now().cover = cover;
});

TownWear& TownWear::now() {
    static TownWear now;
    return now;
}
static const EndsWithScene townWear([] { TownWear::now() = {}; });

static int   width = 1280, height = 720, limit = 0;
static float scale = 1;

int   Screen::width() { return ::width; }
int   Screen::height() { return ::height; }
float Screen::renderScale() { return scale; }
int   Screen::textureLimit() { return limit; }
void  Screen::setRenderScale(float wanted) { scale = std::clamp(wanted, .1f, 1.f); }
void  Screen::setTextureLimit(int steps) { limit = std::clamp(steps, 0, 3); }

void Screen::setSize(int wide, int high) {
    ::width = std::max(wide, 1);
    ::height = std::max(high, 1);
}
