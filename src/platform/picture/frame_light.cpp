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

/// How far the lamps have taken the day's place. In bad weather they are lit long before.
static float eveningLamps() {
    const Surroundings& now = Surroundings::now();
    return TownWear::now().gloomy ? now.lamps * clamp01((.8f - 2 * dot(rgb(now.skyTint), {.3f, .6f, .1f})) / .35f) : now.lamps;
}

static Vec3 sunLight() {
    const Surroundings& now = Surroundings::now();
    Vec3 colour = ofSun(rgb(now.sunColour));
    return colour * colour * lerp(1.75f, .9625f, eveningLamps() / .4f);   // it sinks while the lamps come on
}

float darkness() { return clamp01((.75f - dot(sunLight(), {.3f, .6f, .1f})) / .45f); }

// Away from the sun and under it, at sunset, at nightfall and under the moon.
struct Evening {
    Vec3 sky, horizon[2], clouds[2], shade;
};
static const Evening sunset{{1.30f, .86f, .90f}, {{.88f, .68f, .76f}, {1, .76f, .42f}}, {{1, .76f, .74f}, {1, .86f, .62f}}, {.84f, .68f, .94f}};
static const Evening nightfall{{1.45f, .80f, .76f}, {{.95f, .70f, .62f}, {1, .70f, .34f}}, {{1, .72f, .64f}, {1, .80f, .52f}}, {.86f, .66f, .78f}};
static const Evening moonlit{{.20f, .28f, .42f}, {{.22f, .34f, .56f}, {.33f, .44f, .62f}}, {{.36f, .46f, .66f}, {.56f, .66f, .82f}}, {.22f, .32f, .52f}};

// What the air and the sky are like in bad weather: away from the sun and under it, then the clouds' light and dark sides.
struct Air {
    Vec3 level[2], light, shade;
};
struct Weather {
    Air noon, sunset, nightfall, moonlit, morning;
};
static const Weather inFog{{{{.83f, .89f, .95f}, {.99f, .96f, .88f}}, {}, {}}, {{{.84f, .77f, .82f}, {1, .83f, .64f}}, {}, {}}, {{{.74f, .61f, .68f}, {1, .73f, .53f}}, {}, {}}, {{{.25f, .32f, .51f}, {.44f, .50f, .66f}}, {}, {}},
                           {{{.90f, .84f, .88f}, {1, .89f, .68f}}, {}, {}}};
static const Weather inRain{{{{.78f, .87f, .95f}, {1, .96f, .85f}}, {.77f, .84f, .92f}, {.47f, .58f, .74f}},
                            {{{.66f, .65f, .77f}, {1, .80f, .62f}}, {.62f, .63f, .76f}, {.40f, .43f, .58f}},
                            {{{.44f, .44f, .60f}, {.98f, .64f, .44f}}, {.38f, .41f, .58f}, {.21f, .25f, .41f}},
                            {{{.36f, .35f, .54f}, {.56f, .46f, .54f}}, {.20f, .25f, .43f}, {.08f, .13f, .27f}},
                            {{{.87f, .85f, .91f}, {1, .88f, .68f}}, {.80f, .84f, .93f}, {.48f, .57f, .75f}}};
static const Weather inSnow{{{{.86f, .91f, .97f}, {1, .96f, .90f}}, {.84f, .89f, .96f}, {.64f, .72f, .85f}},
                            {{{.82f, .78f, .90f}, {1, .84f, .72f}}, {.80f, .76f, .88f}, {.56f, .57f, .76f}},
                            {{{.58f, .54f, .72f}, {1, .70f, .56f}}, {.52f, .50f, .70f}, {.31f, .34f, .54f}},
                            {{{.38f, .38f, .58f}, {.56f, .48f, .60f}}, {.29f, .33f, .54f}, {.15f, .20f, .38f}},
                            {{{.94f, .90f, .96f}, {1, .91f, .78f}}, {.90f, .90f, .98f}, {.67f, .73f, .89f}}};

/// Weather, water or a photo's fog; what the hour brings is haze.
static bool liesInFog() {
    const Colour& fog = Surroundings::now().fogColour;
    return fog != Surroundings{}.fogColour && fog != NightFog;
}

/// 1: it is so thick that neither sky nor sun come through. Tunnels bring it step by step.
static float veil() { return liesInFog() ? inverseLerp(600, 150, Surroundings::now().fogTo) : 0; }

float thickAir() { return std::max(veil(), TownWear::now().haze * .5f); }

/// No evening is pink there: light is grey, and blue at night.
static Vec3 underClouds(Vec3 light) {
    float grey = dot(light, {.3f, .6f, .1f});
    return {grey * .97f, grey, grey * 1.06f + std::max(0.f, light.z - light.x)};
}

/// 1 from five o'clock on, 0 from nine.
static float morning() {
    const float hour = Surroundings::now().hour;
    return clamp01((9 - hour) / 1.5f) * clamp01(hour - 4);
}

/// Over the ground, in the morning, in the evening and at night.
static float mist(float dusk, float night) { return std::max({.26f * dusk, .30f * night, .34f * morning()}); }

static void setSky(Vec3 clock, float night, bool covered) {
    constexpr Vec3 paleFog{.82f, .84f, .85f};
    const Surroundings& now = Surroundings::now();
    float dusk = clamp01((clock.x - clock.y) / std::max(clock.x, .05f) * 2.6f) * now.skyBrightness, late = clamp01((1 - clock.x) / .45f);
    bool  fog = liesInFog();
    auto  at = [&](Vec3 noon, Vec3 first, Vec3 last, Vec3 moon) { return lerp(lerp(noon, lerp(first, last, late), dusk), moon, night); };
    Vec3  tint = at(ofSky(clock), sunset.sky, nightfall.sky, moonlit.sky), level = Vec3{.80f, .91f, .965f} * tint, dye = share(rgb(now.fogColour), paleFog) * now.skyBrightness;
    float glow = std::max(dusk * .85f, night * .8f);
    const Weather& clouds = TownWear::now().snowLies() > 0 ? inSnow : inRain;
    const float early = morning();
    auto  of = [&](const Weather& weather, auto part) { return at(lerp(part(weather.noon), part(weather.morning), early), part(weather.sunset), part(weather.nightfall), part(weather.moonlit)); };
    const char* const names[][3] = {{"horizonAway", "fogColour", "cloudAway"}, {"horizonSunwards", "fogSunwards", "cloudSunwards"}};
    for (int i = 0; i < 2; i++) {
        auto levelOf = [i](const Air& air) { return air.level[i]; };
        Vec3 horizon = covered ? of(clouds, levelOf) : at(level, sunset.horizon[i], nightfall.horizon[i], moonlit.horizon[i]);
        Programs::set(names[i][0], horizon, glow);
        Programs::set(names[i][1], fog ? of(inFog, levelOf) * dye : covered ? horizon : lerp(level, horizon, glow), i ? mist(dusk, night) : lerp(.10f, 2.2f, veil()));
        Programs::set(names[i][2], covered ? of(clouds, [](const Air& air) { return air.light; }) : at(tint, sunset.clouds[i], nightfall.clouds[i], moonlit.clouds[i]));
    }
    Programs::set("cloudShade", covered ? of(clouds, [](const Air& air) { return air.shade; }) : at(tint, sunset.shade, nightfall.shade, moonlit.shade));
    Programs::set("skyTint", covered ? underClouds(tint) : tint, 1);
}

/// How low the sun stands, as pink as the clock's sky is, and how far the night has come.
struct Hour {
    float low, night;
    explicit Hour(Vec3 tint) : low(clamp01((tint.x - tint.y) * 4)), night(clamp01(tint.z / std::max(tint.x, .01f) * 1.5f - 1.65f)) {}
    Vec3  of(Vec3 noon, Vec3 evening, Vec3 late) const { return lerp(lerp(noon, evening, low), late, night); }
};

/// White at noon, gold while the sun is low, blue shade at night. In the evening the lamps are only just on. What people have of it.
static Vec3 setRooms(const Hour& hour, Vec3 sky, Vec3 sun, bool covered) {
    const float lamps = eveningLamps(), day = clamp01((sky.z / .6f - .22f) / .7f), lit = lamps * (1 - .4f * hour.low);
    Vec3 around = hour.of({1.14f, 1.08f, .99f}, {1.12f, .74f, .54f}, {.49f, .66f, 1.08f}) * day;
    Programs::set("roomSky", around);
    Programs::set("roomWindows", hour.of(Vec3{.55f, .56f, .52f} * day, {1.9f, .80f, .25f}, sky * 2.6f));
    Programs::set("roomSun", sun * ((1.8f + .4f * hour.low * lamps) * (1 - hour.night)));      // lamps outshine the moon
    Programs::set("panes", hour.of({.30f, .34f, .46f}, {1, .56f, .30f}, {.05f, .09f, .24f}), lamps * .6f);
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
    const float lamps = eveningLamps();
    bool  evening = lamps > (TownWear::now().gloomy ? .5f : 0), covered = now.sky.find("Overcast") != now.sky.npos;
    Vec3  tint = rgb(now.skyTint) * 2 * now.skyBrightness, sun = sunLight(), towards = normalised(now.sunDirection), flatly = normalised(flat(towards));
    const Vec3 clock = tint;
    if (covered) {
        float dusk = clamp01((.95f - dot(tint, {.3f, .6f, .1f})) / .4f);       // clouds and snow spread what light there is
        tint = underClouds(tint) * (1.1f + (TownWear::now().snowLies() > 0 ? .9f : .4f) * dusk);
        sun = underClouds(sun);
    }
    Hour  hour(tint);
    sun += Vec3{1.5f, .72f, .22f} * (hour.low * lamps) + Vec3{.15f, .27f, .52f} * hour.night;        // the last of the day, while lamps come on; the moon
    Vec3  sky = Vec3{.42f, .48f, .60f} * ofSky(tint) * (1 + .4f * hour.low * lamps);
    sky = lerp(sky, Ones * dot(sky, {.3f, .6f, .1f}) * 1.1f, clamp01(tint.x - tint.y) * .8f);                 // less of its lilac lies on things

    Vec3 room = setRooms(hour, sky, sun, covered);       // as the walls have it
    sky += sun * (.16f * hour.night);          // the moon's shadows are soft
    sun *= 1 - .35f * hour.night;

    float soft = covered ? 1 : veil();         // the sun lights all of the sky then, and hardly a shadow is left
    sky += sun * (.32f * soft);
    sun *= 1 - .88f * soft;

    setSky(clock, hour.night * now.skyBrightness, covered);
    Programs::set("moon", normalised(Vec3{towards.x, towards.y * .42f, towards.z}), covered ? 0 : hour.night * now.skyBrightness);       // lower than it shines from, so that one sees it
    Programs::set("sunDirection", towards, evening || covered ? 0 : 1);
    Programs::set("sunLight", sun);
    Programs::set("skyLight", sky);
    setFog(sheltered, true);
    float early = covered ? clamp01((dot(clock, {.3f, .6f, .1f}) - .4f) / .3f) : 0;           // it is still day behind the clouds
    Programs::set("lamps", Ogre::Vector4(now.lamps, 1.9f * darkness() * (1 - .5f * early), flatly.x, flatly.z));

    Vec3 inSun = share(asSeen(sky * 1.12f + sun), asSeen(noonSky * 1.12f + noonSun)), inShade = share(asSeen(sky), asSeen(noonSky));
    // In the dark, lit windows and pavements give faces a soft warm light from all around.
    Programs::set("personSun", lerp(Vec3{1.04f, 1.01f, .96f} * inSun, {.90f, .83f, .78f}, lamps * .8f), 1);
    Programs::set("personShade", lerp(Vec3{.83f, .76f, .88f} * inShade, {.81f, .69f, .63f}, lamps * .9f), .4f + .3f * lamps);
    Programs::set("personRoom", Vec3{1.04f, 1.01f, .96f} * share(asSeen(room), asSeen(noonSky * 1.12f + noonSun)), 1 - hour.night);
    Programs::set("personSky", Vec3{.80f, .90f, 1} * tint * (1 + 1.2f * hour.night));        // the moon draws a rim
    const TownWear& wear = TownWear::now();
    Programs::set("bloomPaint", rgb(wear.blossoms), wear.blossoms.a);
    Programs::set("leafPaint", rgb(wear.leaves), wear.leaves.a);
    Programs::set("grassPaint", rgb(wear.meadows), wear.meadows.a);
}
