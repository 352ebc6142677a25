#include "platform/picture/frame_light.hpp"

#include "platform/picture.hpp"
#include "platform/picture/programs.hpp"
#include "platform/town_wear.hpp"
#include "platform/world.hpp"

constexpr Colour NightFog{0, 0, 0, 1};

static Vec3 rgb(Colour c) { return {c.r, c.g, c.b}; }
static Vec3 asSeen(Vec3 light) {
    auto seen = [](float l) { return std::sqrt(1 - std::exp(-1.32f * l)); };
    return {seen(light.x), seen(light.y), seen(light.z)};
}
static Vec3 share(Vec3 a, Vec3 b) { return {a.x / b.x, a.y / b.y, a.z / b.z}; }

// What the programs make of white walls at noon; people are painted for that light and follow the hour by their share of it.
static const Vec3 noonSky = Vec3{.42f, .48f, .60f} * Vec3{1, 1.03f, 1.06f};
static const Vec3 noonSun = Vec3{.94f, .914f, .84f} * Vec3{.94f, .914f, .84f} * 1.75f;

/// The clock's evening is one pink. The sun turns it to gold, the sky to lilac, and the violet of the night to blue.
static Vec3 ofSun(Vec3 clock) {
    float pink = std::max(0.f, clock.x - clock.y), blue = std::max(0.f, clock.z - clock.x) * .6f;
    return clock + Vec3{.1f * pink - blue, .45f * pink, blue - .1f * pink};
}
static Vec3 ofSky(Vec3 clock) {
    float pink = std::max(0.f, clock.x - clock.y), night = std::max(0.f, clock.z - clock.x);
    return clock + Vec3{-.25f * night, .25f * pink + .1f * night, .3f * pink};
}

static Vec3 sunLight() {
    const Surroundings& now = Surroundings::now();
    Vec3 colour = ofSun(rgb(now.sunColour));
    return colour * colour * lerp(1.75f, .9625f, now.lamps / .4f);   // it sinks while the lamps come on
}

float darkness() { return clamp01((.75f - dot(sunLight(), {.3f, .6f, .1f})) / .45f); }

// Away from the sun and under it, at sunset, at nightfall and under the moon.
struct Evening {
    Vec3 sky, horizon[2], clouds[2], shade;
};
static const Evening sunset{{1.30f, .86f, .90f}, {{.88f, .68f, .76f}, {1, .76f, .42f}}, {{1, .76f, .74f}, {1, .86f, .62f}}, {.84f, .68f, .94f}};
static const Evening nightfall{{1.45f, .80f, .76f}, {{.95f, .70f, .62f}, {1, .70f, .34f}}, {{1, .72f, .64f}, {1, .80f, .52f}}, {.86f, .66f, .78f}};
static const Evening moonlit{{.20f, .28f, .42f}, {{.22f, .34f, .56f}, {.33f, .44f, .62f}}, {{.36f, .46f, .66f}, {.56f, .66f, .82f}}, {.22f, .32f, .52f}};

/// Weather, water or a photo's fog; what the hour brings is haze.
static bool liesInFog() {
    const Colour& fog = Surroundings::now().fogColour;
    return fog != Surroundings{}.fogColour && fog != NightFog;
}

/// 1: it is so thick that neither sky nor sun come through. Tunnels bring it step by step.
static float veil() { return liesInFog() ? inverseLerp(600, 150, Surroundings::now().fogTo) : 0; }

/// No evening is pink there: light is grey, and blue at night.
static Vec3 underClouds(Vec3 light) {
    float grey = dot(light, {.3f, .6f, .1f});
    return {grey * .97f, grey, grey * 1.06f + std::max(0.f, light.z - light.x)};
}

static void setSky(Vec3 clock, float night, bool covered) {
    const Surroundings& now = Surroundings::now();
    float dusk = clamp01((clock.x - clock.y) / std::max(clock.x, .05f) * 2.6f) * now.skyBrightness, late = clamp01((1 - clock.x) / .45f);
    bool  fog = liesInFog();
    float grey = dot(clock, {.3f, .6f, .1f});
    Vec3  inAir = Vec3{.97f, 1, 1.05f} * lerp(grey, std::sqrt(grey), .6f);       // fog is pale in the dusk, too, and never pink
    auto  at = [&](Vec3 noon, Vec3 first, Vec3 last, Vec3 moon) { return lerp(lerp(noon, lerp(first, last, late), dusk), moon, night); };
    Vec3  tint = at(ofSky(clock), sunset.sky, nightfall.sky, moonlit.sky), level = (covered ? Vec3{.78f, .81f, .84f} : Vec3{.80f, .91f, .965f}) * tint, air = rgb(now.fogColour) * lerp(inAir, moonlit.horizon[1], night);
    float glow = std::max(dusk * .85f, night * .8f);
    const char* const names[][3] = {{"horizonAway", "fogColour", "cloudAway"}, {"horizonSunwards", "fogSunwards", "cloudSunwards"}};
    for (int i = 0; i < 2; i++) {
        Vec3 horizon = at(level, sunset.horizon[i], nightfall.horizon[i], moonlit.horizon[i]);
        Programs::set(names[i][0], horizon, glow);
        Programs::set(names[i][1], fog ? air : lerp(level, horizon, glow), lerp(.10f, 2.2f, veil()));
        Programs::set(names[i][2], at(tint, sunset.clouds[i], nightfall.clouds[i], moonlit.clouds[i]));
    }
    Programs::set("cloudShade", at(tint, sunset.shade, nightfall.shade, moonlit.shade));
    Programs::set("skyTint", tint, 1);
}

/// How low the sun stands, as pink as the clock's sky is, and how far the night has come.
struct Hour {
    float low, night;
    explicit Hour(Vec3 tint) : low(clamp01((tint.x - tint.y) * 4)), night(clamp01(tint.z / std::max(tint.x, .01f) * 1.5f - 1.65f)) {}
    Vec3  of(Vec3 noon, Vec3 evening, Vec3 late) const { return lerp(lerp(noon, evening, low), late, night); }
};

/// White at noon, gold while the sun is low, blue shade at night. In the evening the lamps are only just on. What people have of it.
static Vec3 setRooms(const Hour& hour, Vec3 sky, Vec3 sun, bool covered) {
    const float lamps = Surroundings::now().lamps, day = clamp01((sky.z / .6f - .22f) / .7f), lit = lamps * (1 - .4f * hour.low);
    Vec3 around = hour.of({1.14f, 1.08f, .99f}, {1.12f, .74f, .54f}, {.49f, .66f, 1.08f}) * day;
    Programs::set("roomSky", around);
    Programs::set("roomWindows", hour.of(Vec3{.55f, .56f, .52f} * day, {1.9f, .80f, .25f}, sky * 2.6f));
    Programs::set("roomSun", sun * ((1.8f + .4f * hour.low * lamps) * (1 - hour.night)));      // lamps outshine the moon
    Programs::set("panes", hour.of({}, {1, .56f, .30f}, {.05f, .09f, .24f}), lamps * .6f);
    Programs::set("overcast", Vec3{covered ? 1.f : 0.f, lit, Surroundings::now().hour}, TownWear::now().roomLight);
    return around * .95f + Vec3{.85f, .67f, .45f} * lit;
}

static void setSnow() {
    const TownWear& now = TownWear::now();
    auto lies = [&](TownWear::Ground on) { return now.snowy[on] ? now.snowLies() : 0.f; };
    Programs::set("snowGround", Ogre::Vector4(lies(TownWear::Roads), lies(TownWear::Sand), lies(TownWear::Concrete), lies(TownWear::Tiles)));
    Programs::set("snowElse", Ogre::Vector4(lies(TownWear::Grass), lies(TownWear::Lines), lies(TownWear::Rooms), now.snowLies()));
}

void setFog(float sheltered, bool seen) {
    // The black fog of the night is blue air here, through which the town is still seen.
    constexpr float indoorsClear = 20;         // metres
    const Surroundings& now = Surroundings::now();
    float haze = TownWear::now().haze, near = now.fogFrom * (1 - haze), far = now.fogTo * (now.fogColour == NightFog ? 24 : 1);
    far = lerp(far, std::min(far, 240.f), haze) + indoorsClear * sheltered;
    near += indoorsClear * sheltered;
    Programs::set("fog", Ogre::Vector4(near, std::max(far, near + 1), now.fog && seen ? lerp(now.fogMost, 1, haze) : 0, lerp(.85f, 1, veil())));
}

void setFrameLight(float sheltered) {
    setSnow();
    Programs::set("wind", TownWear::now().wind, length(TownWear::now().wind));
    const Surroundings& now = Surroundings::now();
    bool  evening = now.lamps > 0, covered = now.sky.find("Overcast") != now.sky.npos;
    Vec3  tint = rgb(now.skyTint) * 2 * now.skyBrightness, sun = sunLight(), towards = normalised(now.sunDirection), flatly = normalised(flat(towards));
    if (covered) tint = underClouds(tint), sun = underClouds(sun);
    Hour  hour(tint);
    sun += Vec3{1.5f, .72f, .22f} * (hour.low * now.lamps) + Vec3{.10f, .17f, .25f} * hour.night;        // the last of the day, while lamps come on; the moon
    Vec3  sky = Vec3{.42f, .48f, .60f} * ofSky(tint) * (1 + .4f * hour.low * now.lamps);
    sky = lerp(sky, Ones * dot(sky, {.3f, .6f, .1f}) * 1.1f, clamp01(tint.x - tint.y) * .8f);                 // less of its lilac lies on things

    Vec3 room = setRooms(hour, sky, sun, covered);       // as the walls have it
    sky += sun * (.3f * hour.night);           // the moon's shadows are soft
    sun *= 1 - .55f * hour.night;

    float soft = covered ? 1 : veil();         // the sun lights all of the sky then, and hardly a shadow is left
    sky += sun * (.32f * soft);
    sun *= 1 - .88f * soft;

    setSky(tint, hour.night * now.skyBrightness, covered);
    Programs::set("moon", normalised(Vec3{towards.x, towards.y * .42f, towards.z}), covered ? 0 : hour.night * now.skyBrightness);       // lower than it shines from, so that one sees it
    Programs::set("sunDirection", towards, evening || covered ? 0 : 1);
    Programs::set("sunLight", sun);
    Programs::set("skyLight", sky);
    setFog(sheltered, true);
    Programs::set("lamps", Ogre::Vector4(now.lamps, 1.9f * darkness(), flatly.x, flatly.z));

    Vec3 inSun = share(asSeen(sky * 1.12f + sun), asSeen(noonSky * 1.12f + noonSun)), inShade = share(asSeen(sky), asSeen(noonSky));
    // In the dark, lit windows and pavements give faces a soft warm light from all around.
    Programs::set("personSun", lerp(Vec3{1.04f, 1.01f, .96f} * inSun, {.90f, .83f, .78f}, now.lamps * .8f), 1);
    Programs::set("personShade", lerp(Vec3{.83f, .76f, .88f} * inShade, {.81f, .69f, .63f}, now.lamps * .9f), .4f + .3f * now.lamps);
    Programs::set("personRoom", Vec3{1.04f, 1.01f, .96f} * share(asSeen(room), asSeen(noonSky * 1.12f + noonSun)), 1 - hour.night);
    Programs::set("personSky", Vec3{.80f, .90f, 1} * tint);
    const TownWear& wear = TownWear::now();
    Programs::set("bloomPaint", rgb(wear.blossoms), wear.blossoms.a);
    Programs::set("leafPaint", rgb(wear.leaves), wear.leaves.a);
    Programs::set("grassPaint", rgb(wear.meadows), wear.meadows.a);
}
