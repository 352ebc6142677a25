/*
 * Checks the town's clock and the light that follows it. A test sets the time of day, lets frames
 * pass and reads the hours, the chime, the sky and the surroundings. Colours and lamps fade over
 * seconds, so after a jump the tests wait 5 to 12 seconds before they judge a level, whereas
 * switches such as the skybox are read at once. Times are mostly set one second past the hour, to
 * be clearly on its far side.
 */
#include "music/sound_manager.hpp"
#include "platform/town_wear.hpp"
#include "tests/town/small_town.hpp"
#include "town/frame_slots.hpp"
#include "town/town_clock.hpp"
#include "town/town_hours.hpp"
#include "town/town_sky.hpp"

#include <set>

// GameTime counts seconds from midnight, so 16 * Hour is four in the afternoon.
constexpr float Hour = 3600;

TEST(Clock, AWeekGoesByWithItsChimesAndItsLight) {
    SmallTown town;
    int   rang = 0, last = TownClock::now().ChimeState, nights = 0;
    bool  lit = false;
    std::set<int> bands;
    // The four frames follow from 30 frames a second: each moves the clock by 450 / 30 = 15
    // seconds, and a minute has four of those. At a much faster pace a chime could begin and end
    // between two looks and be missed in the count.
    TownHours::now().ClockFactor = 450;        // thirty times the usual pace: a chime's minute still has four frames
    while (TownHours::now().day < 7) {
        // Put back before each frame, so that each starts from the same count however long the
        // week takes.
        FrameSlots::FrameCnt = 0;
        town.frames(1);
        // Counts changes of the state, not frames in it. The state at the start was stored
        // beforehand and doesn't count as a ring.
        rang += TownClock::now().ChimeState != last;
        last = TownClock::now().ChimeState;
        bands.insert(TownSky::now().skyboxID);
        bool night = TownSky::now().YuenchiKanranLight->active();
        // Only the step from dark to lit counts, so a night is one however many frames it lasts.
        nights += night && !lit;
        lit = night;
    }
    EXPECT_EQ(rang, 7 * 12);
    EXPECT_EQ(nights, 7);
    EXPECT_EQ(bands.size(), 6u);
    EXPECT_EQ(TownHours::now().week, 1);       // Monday again
}

TEST(Clock, RollsOverAtMidnight) {
    SmallTown town;
    auto& hours = TownHours::now();
    // At the usual pace a frame adds about half a second, which leads from 86,399.9 past midnight
    // to about 0.4. The day goes up by one while the weekday wraps from 6 to 0.
    hours.GameTime = 86'399.9f;
    hours.week = 6;
    town.frames(1);
    EXPECT_LT(hours.GameTime, 1);
    EXPECT_EQ(hours.day, 1);
    EXPECT_EQ(hours.week, 0);
    Time::setScale(0);
    float stopped = hours.GameTime;
    town.frames(5);
    EXPECT_EQ(hours.GameTime, stopped);
}

TEST(Clock, NextTimeGoesToTheNextLessonOrHour) {
    SmallTown town;
    auto& hours = TownHours::now();
    // 26,500 is 7:21:40 and goes to 7:30; 7:30 itself goes on to 8:40 instead of staying. From
    // 23:00 onwards the next stop is midnight, with a new day. 86,400 is already the end of the
    // day and is left alone, so the day isn't counted twice.
    struct { float from, to; int days; } cases[] = {{26'500, 27'000, 0}, {27'000, 31'200, 0}, {82'799, 82'800, 0}, {82'800, 0, 1}, {84'600, 0, 1}, {86'400, 86'400, 0}};
    for (auto [from, to, days] : cases) {
        hours.GameTime = from;
        hours.day = 0;
        TownClock::now().NextTime();
        EXPECT_EQ(hours.GameTime, to) << from;
        EXPECT_EQ(hours.day, days) << from;
    }
}

TEST(Clock, TheTextTellsDayTimeAndMoney) {
    SmallTown town;
    town.player->get<CharacterStatus>()->Money = 1234;
    town.at(15 * Hour + 1);
    EXPECT_NE(TownClock::now().m_CanvasTimeText->text.find("15:00 ￥ 1234"), std::string::npos) << TownClock::now().TimeText;
}

TEST(Light, FollowsTheHour) {
    SmallTown town;
    auto& sky = TownSky::now();
    town.at(16 * Hour + 1);
    EXPECT_EQ(sky.skyboxID, 1);
    EXPECT_TRUE(sky.LightFadeOn);
    // Taken right after the jump, while the fade has hardly begun, so that five seconds later
    // there is a difference to see.
    float blue = sky.m_light->colour.b;
    town.run(5);
    EXPECT_LT(sky.m_light->colour.b, blue);
    EXPECT_EQ(Surroundings::now().sunColour, sky.m_light->colour);
    EXPECT_EQ(Surroundings::now().lamps, 0);

    town.at(17 * Hour + 1);
    town.run(10);
    EXPECT_GT(sky.m_light->colour.r, 1.4f * sky.m_light->colour.b) << "the sun sets red";

    town.at(18 * Hour + 1);
    town.run(10);
    EXPECT_NEAR(Surroundings::now().lamps, .8f, .01f);
    town.at(20 * Hour + 1);
    town.run(10);
    EXPECT_EQ(Surroundings::now().fogColour, (Colour{0, 0, 0, 1}));
    // The call has to leave the night's fog distance as it is.
    sky.FogOFF();                              // not at night
    EXPECT_EQ(Surroundings::now().fogTo, 70);
    // The wheel's light and the black fog end with the change of hour itself, while the lamps stay
    // on until five.
    town.at(4 * Hour + 1);
    EXPECT_FALSE(sky.YuenchiKanranLight->active());
    EXPECT_NE(Surroundings::now().fogColour, (Colour{0, 0, 0, 1}));
    town.run(12);
    EXPECT_GT(Surroundings::now().lamps, 0) << "rooms have light until dawn";
    town.at(5 * Hour + 1);
    town.run(12);
    EXPECT_EQ(Surroundings::now().lamps, 0);
}

TEST(Light, GoesRoundFromEastToWestWithoutAJump) {
    SmallTown town;
    Vec3      last;
    for (float hour = 6; hour < 19; hour += .5f) {
        town.at(hour * Hour + 1);
        // A single frame is enough here: the direction must fit the hour at once and not trail
        // behind like the colours.
        town.frames(1);
        Vec3 sun = Surroundings::now().sunDirection;
        EXPECT_GT(sun.y, .25f) << hour;
        // The first hour has nothing before it to be compared with. From then on x may only fall,
        // give or take .01, and half an hour may turn the sun by less than 15.
        if (hour > 6) {
            EXPECT_LT(sun.x, last.x + .01f) << hour;
            EXPECT_LT(angleBetween(sun, last), 15) << hour;
        }
        last = sun;
    }
}

TEST(Light, IsBrightestAtNoonAndDarkestAtNight) {
    SmallTown town;
    float     last = 0;
    for (float hour : {12.f, 16.5f, 18.2f, 20.f}) {
        town.at(hour * Hour + 1);
        town.run(12);
        auto  sum = [](Colour c) { return c.r + c.g + c.b; };
        float sun = sum(Surroundings::now().sunColour), sky = sum(Surroundings::now().skyTint);
        EXPECT_GT(sun, sky) << hour;
        // Each sky must be at least 3% darker than the one before, so that noise can't pass for
        // dusk. The first, at noon, only sets the mark.
        if (last > 0) { EXPECT_LT(sky, last * .97f) << hour; }
        last = sky;
    }
}

TEST(Light, LampsComeOnOneAfterAnother) {
    SmallTown town;
    auto& sky = TownSky::now();
    auto& lights = sky.Lights_Night;
    for (int i = 0; i < 40; i++) {
        lights.push_back(makeObject("Lamp"));
        lights.back()->setActive(false);
    }
    auto lit = [&] { return std::count_if(lights.begin(), lights.end(), [](auto& one) { return one->active(); }); };
    town.at(18 * Hour + 1);
    auto first = lit();
    // Setting the time may already have spent a frame or two, so the count starts from what is lit
    // now. After that it is one lamp a frame: ten frames, ten lamps.
    EXPECT_LE(first, 2);
    town.frames(10);
    EXPECT_EQ(lit(), first + 10);
    town.frames(40);
    EXPECT_EQ(lit(), 40);
    EXPECT_TRUE(sky.LightsObj && sky.LightsLineYuenchiObj);                    // and what is only there at night
    town.at(9 * Hour);                         // slept through the rest
    // Unlike the lighting, putting out isn't spread: one frame darkens all 40 and removes the
    // night's objects.
    town.frames(1);
    EXPECT_FALSE(sky.LightsObj);
    EXPECT_EQ(lit(), 0);
}

TEST(Light, LampsAreLitByDayAsLongAsTheWeatherIsBad) {
    SmallTown town("12:00");
    auto lamp = makeObject("Lamp");
    lamp->setActive(false);
    TownSky::now().Lights_Night.push_back(lamp);
    auto lit = [&] {
        town.run(10);
        // The lamp object and the lamp level of the surroundings are driven by the same decision
        // and must agree each time.
        EXPECT_EQ(Surroundings::now().lamps > 0, lamp->active());
        return lamp->active();
    };
    EXPECT_FALSE(lit());
    TownWear::now().gloomy = true;
    EXPECT_TRUE(lit());
    TownWear::now().gloomy = false;
    EXPECT_FALSE(lit());
    TownWear::now().gloomy = true;
    // From here on both the hour and the weather ask for light, so the clearing sky alone mustn't
    // put the lamp out.
    town.at(18 * Hour + 1);
    EXPECT_TRUE(lit());
    TownWear::now().gloomy = false;            // it clears up after dark
    EXPECT_TRUE(lit());
}

TEST(Light, RoomsAreLitInTheDarkHours) {
    SmallTown town("21:00");
    struct { Vec3 at; bool lit; } walk[] = {
        {{100, 0, 50}, false}, {{25, 1, -100}, true}, {{25, 1, -112}, false}, {{-10, 65, 1080}, true}, {{-10, 65, 1050}, true /* held */}, {{0, 0, 0}, false}};
    // The order of the walk counts: the fifth place is lit because the player comes to it from the
    // fourth, already in the light.
    for (auto& [at, lit] : walk) {
        town.player->setPosition(at);
        town.frames(1);
        EXPECT_EQ(TownSky::now().LightRoomON, lit) << at.x << " " << at.z;
    }

    // Taken outdoors, where the walk ended, to compare with the sun seen from inside a lit room.
    Colour night = Surroundings::now().sunColour;
    town.player->setPosition(walk[1].at);
    town.run(10);
    EXPECT_EQ(TownWear::now().roomLight, 1);
    EXPECT_NEAR(Surroundings::now().sunColour.r, night.r, .01f) << "behind the window";
}
