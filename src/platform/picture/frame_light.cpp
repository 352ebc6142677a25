#include "platform/picture/frame_light.hpp"

#include "platform/picture.hpp"
#include "platform/picture/programs.hpp"
#include "platform/world.hpp"

static Vec3 rgb(Colour c) { return {c.r, c.g, c.b}; }
static Vec3 asSeen(Vec3 light) {
    auto seen = [](float l) { return std::sqrt(1 - std::exp(-1.32f * l)); };
    return {seen(light.x), seen(light.y), seen(light.z)};
}
static Vec3 share(Vec3 a, Vec3 b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }

// What the programs make of white walls at noon; people are painted for that light and follow the hour by their share of it.
static const Vec3 noonSky = Vec3{.42f, .48f, .60f} * Vec3{1, 1.03f, 1.06f};
static const Vec3 noonSun = Vec3{.94f, .914f, .84f} * Vec3{.94f, .914f, .84f} * 1.75f;

static Vec3 sunLight() {
    const Surroundings& now = Surroundings::now();
    return rgb(now.sunColour) * rgb(now.sunColour) * lerp(1.75f, .9625f, now.lamps / .4f);   // it sinks while the lamps come on
}

float darkness() { return clamp01((.75f - dot(sunLight(), {.3f, .6f, .1f})) / .45f); }

void setFrameLight() {
    const Surroundings& now = Surroundings::now();
    bool  evening = now.lamps > 0;
    Vec3  tint = rgb(now.skyTint) * 2 * now.skyBrightness, sun = sunLight();
    Vec3  sky = Vec3{.42f, .48f, .60f} * tint, air = rgb(now.fogColour) * tint;
    bool  black = now.fogColour == Colour{0, 0, 0, now.fogColour.a};

    bool  covered = now.sky.find("Overcast") != now.sky.npos;

    Programs::set("sunDirection", normalised(now.sunDirection), evening || covered ? 0 : 1);
    Programs::set("overcast", Vec3{covered ? 1.f : 0.f, 0, 0});
    Programs::set("sunLight", sun);
    Programs::set("skyLight", sky);
    Programs::set("skyTint", tint, 1);
    Programs::set("fog", Ogre::Vector4(now.fogFrom, std::max(now.fogTo, now.fogFrom + 1), now.fog ? now.fogMost : 0, black ? 0 : .85f));
    Programs::set("fogColour", air, black ? 0 : 1);
    Programs::set("lamps", Ogre::Vector4(now.lamps, 1.9f * darkness(), 0, 0));

    Vec3 inSun = share(asSeen(sky * 1.12f + sun), asSeen(noonSky * 1.12f + noonSun)), inShade = share(asSeen(sky), asSeen(noonSky));
    Programs::set("personSun", Vec3{1.04f, 1.01f, .96f} * inSun, 1);
    Programs::set("personShade", Vec3{.83f, .76f, .88f} * inShade, 1);
    Vec3 room = Vec3{.98f, .95f, .91f} * std::min(sky.z / .6f, 1.f) + Vec3{.78f, .68f, .52f} * now.lamps;      // as the walls have it
    Programs::set("personRoom", Vec3{1.04f, 1.01f, .96f} * share(asSeen(room), asSeen(noonSky * 1.12f + noonSun)), 1);
    Programs::set("personSky", Vec3{.80f, .90f, 1} * tint, 1);
}
