/*
 * Tests what the pose canvas does to the picture: steps of the camera, time that runs briefly
 * during a pause, falling petals, and camera filters. The canvas gets its labels and toggles from
 * the test and works on the shared TownCamera, so controller or camera are set there before the
 * first call. What a label says is then compared with the state behind it.
 */
#include "effects/effect_triggers.hpp"
#include "platform/town_wear.hpp"
#include "platform/ui/controls.hpp"
#include "platform/world.hpp"
#include "tests/editor/studio.hpp"
#include "town/town_camera.hpp"
#include "ui/button_setting.hpp"

TEST(PoseCamera, StepsAreShownAndNobodyIsSeenFromBelow) {
    Studio town;
    auto&  it = *town.canvas;
    auto   camera = TownCamera::now().m_CameraController = World::first<CameraController>();
    // Adding the difference to the present offset makes the start exactly (0, 0, -3.4), whatever
    // it was.
    camera->AddCameraOffset(Vec3{0, 0, -3.4f} - camera->GetCameraOffset());
    it.CameraDistanceXText = town.label();
    it.CameraDistanceYText = town.label();
    it.CameraDistanceZText = town.label();
    it.SetDistanceCameraX(true);
    it.SetDistanceCameraZ(true);
    it.CameraDistanceSpdDown = true;
    it.SetDistanceCameraX(true);
    it.SetDistanceCameraY(true);
    // A plain step is .1 sideways and .5 in depth, a slowed one .01. So x is .1 + .01, y is .01,
    // and z is -3.4 + .5 = -2.9, shown without its sign.
    EXPECT_EQ(it.CameraDistanceXText->text + " " + it.CameraDistanceYText->text + " " + it.CameraDistanceZText->text, "0.11 0.01 2.9");
    town.player->setLocalScale(Ones * 4);
    town.frames(2);
    EXPECT_NEAR(camera->GetCameraOffset().z, -2.9f, 0.01f) << "another seat or size leaves the picture alone";
    town.player->setLocalScale(Ones);

    it.CameraDistanceSpdDown = false;
    // Forty steps of .5 would lead to about 17, so a limit has to stop the camera.
    for (int i = 0; i < 40; i++) it.SetDistanceCameraZ(true);
    EXPECT_LT(camera->GetCameraOffset().z, 2);
    for (int i = 0; i < 40; i++) it.SetDistanceCameraY(false);
    EXPECT_GT(camera->GetCameraVerticalOffset(), -0.35f);
    // The pitch is set past the canvas; the frames that follow must lift it back to level.
    camera->m_Pitch = -10;
    town.frames(2);
    EXPECT_GE(camera->m_Pitch, 0);
}

TEST(PoseCamera, AStepInPausedTimeShowsForASecond) {
    Studio town;
    Time::setScale(0);
    town.canvas->SetDistanceCameraX(true);
    EXPECT_EQ(Time::scale(), 1);
    town.frames(40);
    EXPECT_EQ(Time::scale(), 0);
    town.canvas->SetDistanceCameraX(true);
    // The canvas goes while time is running for the step, so the pause must not come back and the
    // scale stays 1.
    town.canvas->object()->setActive(false);           // who leaves within that second stays free
    town.frames(40);
    EXPECT_EQ(Time::scale(), 1);

    for (bool leaves : {false, true}) {                // so it is when a pose ends
        town.canvas->object()->setActive(true);
        Time::setScale(0);
        town.add<ButtonSetting>()->object()->send("ResetPose");
        town.canvas->object()->setActive(!leaves);
        town.frames(40);
        // The flag serves as the expected scale: 1 if the canvas was left, 0 if it stayed and the
        // pause returned.
        EXPECT_EQ(Time::scale(), leaves);
    }
}

TEST(PoseFilter, PetalsAndLeavesAreWhatIsWrittenBesideThem) {
    Studio town;
    auto&  it = *town.canvas;
    it.peluneCameraTargetText = town.label();
    it.TreeColorText = town.label();
    it.PeluneChange(1);
    for (const char* follows : {"Camera", "Player"}) {
        // Switches only if the label does not say so yet, so the test does not depend on which
        // target comes first.
        if (it.peluneCameraTargetText->text != follows) it.CameraPeluneChange();
        EXPECT_EQ(it.peluneCameraTargetText->text, follows);
        EXPECT_EQ(enumName(it.PeluneObj->get<FollowTarget>()->mTargetType), follows);
    }
    it.TreeColorToggles = {town.add<Toggle>()};
    it.TreeColorToggles[0]->setSilently(true);
    const std::pair<const char*, Colour> colours[] = {{"Yellow", {1, 1, 0, 1}}, {"Orange", {1, .5f, 0, 1}}, {"Red", {1, 0, 0, 1}}, {"Green", {0, 1, 0, 1}}};
    for (size_t i = 0; i < std::size(colours); i++) {
        it.TreesChangePresetColor();
        Colour now = TownWear::now().blossoms;
        auto   away = [&](auto& one) { return length(Vec3{one.second.r - now.r, one.second.g - now.g, one.second.b - now.b}); };
        // The name must be that of the nearest colour. For (1, .5, 0) Orange is 0 away, Yellow and
        // Red .5 each. Which colour comes first is left open.
        EXPECT_EQ(it.TreeColorText->text, std::ranges::min_element(colours, {}, away)->first);
    }
}

TEST(PoseFilter, OneAtATimeWithItsOwnValues) {
    Studio town;
    auto&  it = *town.canvas;
    auto   camera = TownCamera::now().m_Camera = Camera::main();
    // This filter is not the canvas's own. It has to outlast each change, and it keeps the chosen
    // one at index 1.
    camera->filters = {{"SnowFilter", {}}};
    auto names = [&] {
        std::string all;
        for (auto& filter : camera->filters) all += filter.name + " ";
        return all;
    };
    it.ChangeCameraFilter(15);
    it.ChangeCameraFilterPara(1);
    EXPECT_EQ(names(), "SnowFilter CameraFilter15 ");
    // One step of .1 above the 1.3 it begins with, as the fresh choice below shows.
    EXPECT_NEAR(camera->filters[1].values["brightness"], 1.4f, 1e-5);
    it.ChangeCameraFilter(15);                         // chosen again it begins anew
    EXPECT_NEAR(camera->filters[1].values["brightness"], 1.3f, 1e-5);

    it.ChangeCameraFilter(44);
    it.ChangeCameraFilterPara(3);
    it.ChangeCameraFilterPara(3);
    it.ChangeCameraFilterPara(3);                      // only while it is below 1
    EXPECT_NEAR(camera->filters[1].values["intensity"], 1, 1e-5);
    it.ChangeCameraFilterPara(5);                      // has no third value

    it.ChangeCameraFilter(45);
    it.ChangeCameraFilterPara(Colour{0, 1, 0.5f, 1});
    EXPECT_EQ(camera->filters[1].values["green"], 1);
    // Both numbers stand for no filter. The second finds none to take away and must still leave
    // the snow alone.
    for (int none : {3, 0}) {
        it.ChangeCameraFilter(none);
        EXPECT_EQ(names(), "SnowFilter ") << none;
    }
}
