/*
 * Presses the weather window's own buttons and checks that the sky, the ground, what falls and
 * what people say of it agree. Each test makes a world with its managers, puts a copy of the
 * window into it and shows it before anything is pressed; mainscroll then leads to the rows. The
 * results are read from Surroundings, TownWear and the window's own objects. These carry over from
 * one press to the next, so the order of steps is part of what is tested.
 */
#include "ui/canvas_weather_manager.hpp"

#include "looks/material_manager.hpp"
#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "talk/sayings.hpp"
#include "tests/test_world.hpp"
#include "town/town_light.hpp"

// The window's own buttons are pressed, one weather after the other.
TEST(Weather, ChangesFromAnyToAny) {
    TestWorld world;
    world.managers();
    copy(Resources::object("Interface/Weather"), nullptr);
    auto window = CanvasWeatherManager::Instance;
    window->Show();
    // The order is the point: each row starts from the weather left by the one before, so rain has
    // to give way to snow, snow to rain, and snow to a clear sky. RainSet(1) wets the ground
    // though nothing falls.
    struct { const char* button; bool overcast, wet, rains, snows; } steps[] = {
        {"Sky/Low/Kinds/RainSet(5)", true, true, true, false},
        {"Sky/Low/Kinds/RainSet(1)", true, true, false, false},
        {"Snow/Kinds/SnowSet(2)", true, false, false, true},
        {"Sky/Low/Kinds/RainSet(4)", true, true, true, false},
        {"Snow/Kinds/SnowSet(4)", true, false, false, true},
        {"Snow/Kinds/SnowSet(0)", false, false, false, false},
        {"Sky/Low/Kinds/RainSet(2)", true, false, false, false},
        {"Sky/Low/Clear", false, false, false, false},
    };
    for (auto& it : steps) {
        window->mainscroll->find(it.button)->get<Button>()->click();
        world.frames(2);
        EXPECT_EQ(Surroundings::now().sky != Surroundings{}.sky, it.overcast) << it.button;
        EXPECT_EQ(TownWear::now().wet > 0, it.wet) << it.button;
        EXPECT_EQ(bool(window->RainObj), it.rains) << it.button;
        EXPECT_EQ(bool(window->SnowObj), it.snows) << it.button;
        // Dry means here that nothing falls, not that the ground is dry: after RainSet(1) it holds
        // although wet is above 0.
        for (auto [what, on] : {std::pair("rain", it.rains), {"snow", it.snows}, {"dry", !it.rains && !it.snows}}) EXPECT_EQ(Sayings::isWeather(what), on) << "people talk of " << what << " after " << it.button;
    }
    for (auto& kinds : {std::vector{"Sky/Low/Kinds/RainSet(3)", "Sky/Low/Kinds/RainSet(4)", "Sky/Low/Kinds/RainSet(5)"}, {"Snow/Kinds/SnowSet(1)", "Snow/Kinds/SnowSet(2)"}}) {
        float before = 0;
        for (auto* heavier : kinds) {
            window->mainscroll->find(heavier)->get<Button>()->click();
            // Rain is asked first, so no RainObj may be left by the time a snow button's click
            // returns; no frame runs in between.
            float now = (window->RainObj ? window->RainObj : window->SnowObj)->inChildren<Particles>(true)->rate;
            EXPECT_GT(now, before) << heavier;
            before = now;
        }
    }
}

TEST(Weather, TheWindowTellsWhatSnowLies) {
    TestWorld world;
    world.managers();
    world.add<MaterialManager>();
    copy(Resources::object("Interface/Weather"), nullptr);
    auto window = CanvasWeatherManager::Instance;
    window->Show();
    auto sheet = window->mainscroll->find("Snow");
    sheet->find("Lying snow")->get<Button>()->click();
    EXPECT_GT(TownWear::now().snow, 0);
    EXPECT_TRUE(window->SnowCoverToggle->isOn());
    EXPECT_EQ(window->SnowLevelText->text, "6");
    window->SnowCoverToggle->set(false);
    EXPECT_EQ(TownWear::now().snow, 0);
    for (auto& kind : sheet->find("Rows/Content")->children())         // each says where snow lies, and a tap changes that
        if (int number = 0; std::sscanf(kind->name().c_str(), "ChangeSnow(%d)", &number) == 1) {
            // The number in the name is the index: ChangeSnow(3) would stand for snowy[3].
            // Children without such a name are passed over.
            auto toggle = kind->find("Switch")->get<Toggle>();
            bool was = toggle->isOn();
            EXPECT_EQ(TownWear::now().snowy[static_cast<size_t>(number)], was) << kind->name();
            toggle->onClick();
            EXPECT_EQ(TownWear::now().snowy[static_cast<size_t>(number)], !was) << kind->name();
        }
    // The cover was turned off above; picking a place for the snow has to turn it on again.
    EXPECT_TRUE(window->SnowCoverToggle->isOn());
}

TEST(Weather, ARainbowSpansTheSkyThatOneLooksAt) {
    TestWorld world;
    world.managers();
    copy(Resources::object("Interface/Weather"), nullptr);
    auto window = CanvasWeatherManager::Instance;
    window->Show();
    auto eye = world.add<Camera>()->object();
    eye->setTag("MainCamera");
    // Two headings, since at 0 alone the view's axes might pass for the world's. The tilt of 10
    // shows that the rainbow stays level when one looks up or down.
    for (float yaw : {0.f, 130.f}) {
        eye->setAngles({10, yaw, 0});
        window->mainscroll->find("Rainbow/Low/On")->get<Button>()->click();
        EXPECT_LT(angleBetween(window->RainbowObj->forward(), flat(eye->forward())), 1);
        struct { const char* arrow; Vec3 way; } const arrows[] = {
            {"RainbowSetPosX Y/A less", -eye->right()}, {"RainbowSetPosX Y/A more", eye->right()}, {"RainbowSetPosX Y/B less", -Up}, {"RainbowSetPosX Y/B more", Up},
            {"RainbowSetPosZ/A less", -flat(eye->forward())}, {"RainbowSetPosZ/A more", flat(eye->forward())}};
        for (auto& [arrow, way] : arrows) {
            // Read anew for each arrow, so a move is judged by itself. Its direction counts, its
            // length does not.
            Vec3 before = window->RainbowObj->position();
            window->mainscroll->find("Rainbow/Low")->find(arrow)->get<Button>()->click();
            EXPECT_LT(angleBetween(window->RainbowObj->position() - before, way), 1) << arrow << " at " << yaw;
        }
    }
    for (bool rains : {false, true}) {
        if (rains) window->mainscroll->find("Sky/Low/Kinds/RainSet(5)")->get<Button>()->click();
        // In the second round the rainbow is gone already, and Off must still leave the ground wet
        // under the rain.
        window->mainscroll->find("Rainbow/Low/Off")->get<Button>()->click();
        EXPECT_EQ(TownWear::now().wet > 0, rains) << "the ground dries, unless it still rains";
        EXPECT_FALSE(window->RainbowObj);
    }
}

TEST(Weather, FogsTakeTurnsAndGo) {
    TestWorld world;
    world.managers();
    copy(Resources::object("Interface/Weather"), nullptr);
    auto window = CanvasWeatherManager::Instance;
    window->Show();
    auto rows = window->mainscroll->find("Fog/Rows/Content");
    auto press = [&](const char* name) { rows->find(name)->get<Button>()->click(); };
    auto turn = [&](const char* name, bool on) { rows->find(name)->get<Toggle>()->set(on); };
    // A copy, as later checks compare against the air before any fog.
    const Surroundings clear = Surroundings::now();
    turn("FogONOFF/Switch", true);
    float near = Surroundings::now().fogTo;
    EXPECT_LT(near, clear.fogTo);
    press("FogSet/Steps/More");
    EXPECT_GT(Surroundings::now().fogTo, near);
    press("FogColorChange/Steps/Less");
    EXPECT_EQ(window->FogColorNum, 8);
    auto isOn = [&](const char* name) { return rows->find(name)->get<Toggle>()->isOn(); };
    // Counted while the plain fog is on, so whatever that fog brings is not put down to the real
    // one, which must add exactly one.
    const size_t others = World::all<Particles>().size();
    turn("RealFogONOFF/Switch", true);
    EXPECT_FALSE(isOn("FogONOFF/Switch"));
    EXPECT_EQ(Surroundings::now().fogColour, clear.fogColour);
    EXPECT_EQ(World::all<Particles>().size(), others + 1);
    turn("RealFogONOFF/Switch", false);
    world.frames(2);
    EXPECT_EQ(World::all<Particles>().size(), others);
    // The real fog had put the plain one out and is now off itself. Asking for another colour is
    // enough to bring the plain one back.
    press("FogColorChange/Steps/More");
    EXPECT_TRUE(isOn("FogONOFF/Switch"));
    EXPECT_FALSE(isOn("RealFogONOFF/Switch"));
    TownLight::ShowNightFog(true);
    world.frames(2);
    EXPECT_FALSE(isOn("FogONOFF/Switch")) << "night has taken its place";
}
