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
    town.run(1);
    town.press("ResetFacialButton");
    town.press("SetAngerBrows");
    town.press("SetSmileMouth");
    town.run(1);
    EXPECT_EQ(town.shows(face.ShapeKey_EyeBrowAnger), 100);
    EXPECT_EQ(town.shows(face.ShapeKey_MouthSmile), 100);
}

TEST(PoseFace, EyesHoldOneExpressionAtATime) {
    FaceStudio town;
    auto&      face = *town.canvas->EditCharaStatus;
    auto       held = [&] { return std::to_string(face.PoseEyeSmile) + std::to_string(face.PoseEyeSmile50) + std::to_string(face.PoseEyeClose50) +
                                   std::to_string(face.PoseEyeClose100) + std::to_string(face.PoseEyeSmall); };
    struct { const char* button; const char* held; } presses[] = {{"SetSmileEyes", "10000"}, {"SetEyeClose", "00010"}, {"SetEyeSmall", "00001"},
                                                                  {"SetSmileEyes50", "01001"}, {"SetEyeSmall", "00001"}, {"ResetFacialButton", "00000"}};
    for (auto& [button, expected] : presses) {
        town.press(button);
        EXPECT_EQ(held(), expected) << button;
    }
    town.press("SetSmileEyes");
    town.run(2);                                       // no blink takes it away
    EXPECT_GT(town.shows(face.ShapeKey_EyeSmile), 50);
}
