/*
 * Checks how a pose is split over the parts of the body, chosen by category, number or name, and
 * played at a speed the player sets. The canvas keeps the category and number, while the
 * character's generic anime holds the state that is really playing, so both are looked at.
 */
#include "people/abilities/generic_anime.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "tests/editor/studio.hpp"

TEST(Pose, EachMovesThePartsThatItIsMeantFor) {
    struct { const char* pose; EditPoses::Parts moved; } cases[] = {
        {"shake_head", {"", "", "", "shake_head"}}, {"mic", {"", "", "mic", ""}},           {"mic_stand", {"mic_stand", "mic_stand", "", ""}},
        {"talk_greet", {"", "talk_greet", "", ""}}, {"peace01_boy", {"", "peace01_boy", "", ""}}, {"Flower Face", {"Flower Face", "Flower Face", "", ""}}};
    for (auto& [pose, moved] : cases) {
        auto [base, upper, rightArm, face] = EditPoses::PartsMoved(pose);
        // The four parts are joined with bars so that a state in the wrong place shows: mic has to
        // give "||mic|".
        EXPECT_EQ(base + "|" + upper + "|" + rightArm + "|" + face, moved.base + "|" + moved.upper + "|" + moved.rightArm + "|" + moved.face) << pose;
    }
}

TEST(Pose, StepsGoRoundTheirCategoryAndAreHeld) {
    Studio town;
    auto&  it = *town.canvas;
    it.PoseTitleText = town.label();
    it.mtext = town.label();
    auto gesture = town.player->get<RigidbodyCharacterController>()->m_GenericAnime;

    EXPECT_EQ(it.GetPoseAnimeBase(true), "");
    it.PoseAnimeSet(true, town.player, false);         // a thing in the hand asks for a pose before there is one
    EXPECT_FALSE(gesture->IsActive());

    it.PoseCateSet(2);
    EXPECT_EQ(it.PoseTitleText->text, "Pose Sitting 0");
    EXPECT_TRUE(town.player->get<CharacterStatus>()->PoseMode);
    // A step back from number 0 lands on the last pose of the category, and a step on from there
    // returns to 0.
    it.PoseAnimeSet(false);
    EXPECT_EQ(it.PoseNum, static_cast<int>(it.PoseCategories[2].Names.size()) - 1);
    it.PoseAnimeSet(true);
    EXPECT_EQ(it.PoseNum, 0);
    town.run(3);
    EXPECT_TRUE(gesture->IsActive());
    EXPECT_EQ(gesture->GetBaseState(), it.PoseCategories[2].Names[0]);

    it.SelectPoseByName(it.PoseCategories[4].Names[3]);                // category 0 has it too
    EXPECT_EQ(it.CateNum, 4);
    EXPECT_EQ(it.PoseNum, 3);
    // An unknown name leaves the last choice as it was.
    it.SelectPoseByName("nothing of that name");
    EXPECT_EQ(it.PoseNum, 3);
}

TEST(Pose, ItsSpeedHasTenthsAndLimits) {
    Studio town;
    town.canvas->AnimeSpeedText = town.label();
    // Speed runs from 0 to 5 in steps of 0.1 and stops at both ends. The text is compared as well,
    // so that 0.3 less a tenth reads "0.2" without a tail of rounding.
    struct { float before; bool faster; float after; const char* shown; } cases[] = {
        {1, true, 1.1f, "1.1"}, {0, false, 0, "0"}, {0.1f, false, 0, "0"}, {4.9f, true, 5, "5"}, {5, true, 5, "5"}, {0.3f, false, 0.2f, "0.2"}};
    for (auto& [before, faster, after, shown] : cases) {
        town.player->get<Animator>()->Speed = before;
        town.canvas->ShowAnimeSpeed();
        town.canvas->PoseAnimeSpeedSet(faster);
        EXPECT_FLOAT_EQ(town.player->get<Animator>()->Speed, after);
        EXPECT_EQ(town.canvas->AnimeSpeedText->text, shown);
    }
}
