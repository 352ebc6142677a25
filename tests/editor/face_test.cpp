/*
 * Presses the facial buttons by name and checks what the edited character's face then shows.
 * FaceStudio adds a ButtonSetting to the Studio; press sends it a message, and shows reads a
 * shape's weight from the face mesh of the canvas's EditCharaStatus. Besides weights, the tests
 * look at effect objects below the head and at the pose flags that keep an expression in place.
 */
#include "looks/markers.hpp"
#include "people/tongue_script.hpp"
#include "platform/picture.hpp"
#include "tests/editor/studio.hpp"
#include "ui/button_setting.hpp"

namespace {
struct FaceStudio : Studio {
    Ref<ButtonSetting> button = add<ButtonSetting>("Button");
    float shows(int shape) { return canvas->EditCharaStatus->m_SkinnedMeshRendererFace->weight(shape); }
    void  press(const char* what) { button->object()->send(what); }
};
}

TEST(PoseFace, WhatIsSetAfterANeutralFaceStays) {
    FaceStudio town;
    auto&      face = *town.canvas->EditCharaStatus;
    town.press("SetAfraidEyeBrows");
    // The afraid brows get time to show, so the reset has something to undo. The new choices then
    // follow without a frame in between, and a reset that took effect late would wipe them out.
    town.run(1);
    town.press("ResetFacialButton");
    town.press("SetAngerBrows");
    town.press("SetSmileMouth");
    town.run(1);
    EXPECT_EQ(town.shows(face.ShapeKey_EyeBrowAnger), 100);
    EXPECT_EQ(town.shows(face.ShapeKey_MouthSmile), 100);
}

TEST(PoseFace, EachButtonMakesItsFace) {
    FaceStudio town;
    auto&      face = *town.canvas->EditCharaStatus;
    struct { const char* button; const char* shape; float weight; } const looks[] = {
        {"SetSmileEyes", "EyeSmile", 100}, {"SetAngerEyes", "Eyeanger", 100}, {"SetSadnessEyes", "Eyesadness", 100}, {"SetEyeOpen", "EyeOpen", 100}, {"SetEyeClose", "EyeClose", 100}, {"SetEyeClose50", "EyeClose", 50},
        {"SetAngerBrows", "EyeBrowAnger", 100}, {"SetSadEyeBrows", "EyeBrowDown", 100}, {"SetAfraidEyeBrows", "EyeBrowAfraid", 100}, {"SetSmileMouth", "MouthSmile", 100}, {"SetSadMouth", "MouthAfraid", 100},
        {"SetSadMouth50", "MouthAfraid", 50}, {"SetMouthOpen", "MouthOpen", 50}, {"SetMouthOpen100", "MouthOpen", 100}, {"SetMouthOpenBig", "MouthOpenBig", 100}};
    for (auto& [button, shape, weight] : looks) {
        // Without this reset the EyeClose weight of 100 from SetEyeClose would still stand when
        // the next row expects less than 50 before its press.
        town.press("ResetFacialButton");
        int key = face.m_SkinnedMeshRendererFace->shapeNamed(shape);
        // A negative key means that the mesh has no shape of this name, and there would be no
        // weight to read.
        ASSERT_GE(key, 0) << shape;
        EXPECT_LT(town.shows(key), weight) << button;
        town.press(button);
        // No frame has run since the press, so the button has to set the full weight at once.
        EXPECT_EQ(town.shows(key), weight) << button;
    }
    struct { const char* button; std::function<bool()> shown; } const marks[] = {
        {"SetBlush", [&] { return face.Headtrm->inChildren<BlushFace>().alive(); }}, {"SetSweat", [&] { return face.Headtrm->inChildren<SweatScript>().alive(); }},
        {"SetTears", [&] { return face.Headtrm->inChildren<TearsScript>().alive(); }}, {"SetTongue", [&] { return face.Headtrm->inChildren<TongueScript>().alive(); }},
        {"SetShadowFace", [&] { return face.Headtrm->inChildren<ShadowFaceScript>().alive(); }}};
    for (auto& [button, shown] : marks) {
        EXPECT_FALSE(shown()) << button;
        town.press(button);
        EXPECT_TRUE(shown()) << button;
    }
    face.SetShapeReset();
    // The marks get one frame to disappear after the reset.
    town.frames(1);
    for (auto& [button, shown] : marks) EXPECT_FALSE(shown()) << button << " lasts for good";
}

TEST(PoseFace, EyesHoldOneExpressionAtATime) {
    FaceStudio town;
    auto&      face = *town.canvas->EditCharaStatus;
    // The digits stand for smile, half smile, half closed, closed and small, in this order. So
    // 01001 means that the half smile is held together with small eyes.
    auto       held = [&] { return std::to_string(face.PoseEyeSmile) + std::to_string(face.PoseEyeSmile50) + std::to_string(face.PoseEyeClose50) +
                                   std::to_string(face.PoseEyeClose100) + std::to_string(face.PoseEyeSmall); };
    struct { const char* button; const char* held; } presses[] = {{"SetSmileEyes", "10000"}, {"SetEyeClose", "00010"}, {"SetEyeSmall", "00001"},
                                                                  {"SetSmileEyes50", "01001"}, {"SetEyeSmall", "00001"}, {"ResetFacialButton", "00000"}};
    // There is no reset between the rows: a press has to clear what the one before it held, as
    // when 01001 becomes 00001.
    for (auto& [button, expected] : presses) {
        town.press(button);
        EXPECT_EQ(held(), expected) << button;
    }
    town.press("SetSmileEyes");
    town.run(2);                                       // no blink takes it away
    EXPECT_GT(town.shows(face.ShapeKey_EyeSmile), 50);
}
