/*
 * Checks what the pose canvas does with the characters around the player: they take over pose and
 * face, turn, look at the camera, follow and are sent home. The tests place characters with
 * friendAt, call the canvas and read the state of the characters' own components. Several calls
 * take a flag that starts something with true and takes it back with false, while SendHome ends
 * both looking at the camera and following.
 */
#include "looks/markers.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/tongue_script.hpp"
#include "platform/ik.hpp"
#include "tests/editor/studio.hpp"
#include "town/town_camera.hpp"

TEST(PoseFriends, WhoeverLikesThePlayerAndIsNearTakesThePose) {
    Studio town;
    auto&  it = *town.canvas;
    // The indifferent one is as near as the friendly one, 2 away, so it is the 0 that keeps it
    // out. The far one has 500, as friends in other tests do, and is kept out by its distance of
    // 12.
    auto   friendly = town.friendAt({2, 0, 0}), indifferent = town.friendAt({-2, 0, 0}, 0, "Cast/10"), far = town.friendAt({0, 0, 12}, 500, "Cast/11");
    it.SamePoseBestFriends(true);                      // nobody shows one yet
    EXPECT_FALSE(friendly->PoseMode);

    it.PoseCateSet(1);
    // An unusual speed, so that it shows whether the friend takes over the player's speed along
    // with the pose.
    town.player->get<Animator>()->Speed = 0.5f;
    it.SamePoseBestFriends(true);
    town.frames(2);
    EXPECT_TRUE(friendly->PoseMode);
    EXPECT_EQ(friendly->m_Controller->m_GenericAnime->GetBaseState(), it.GetPoseAnimeBase(true));
    EXPECT_EQ(friendly->m_Animator->Speed, 0.5f);
    EXPECT_FALSE(indifferent->PoseMode);
    EXPECT_FALSE(far->PoseMode);

    it.SamePoseBestFriends(false);
    EXPECT_FALSE(friendly->PoseMode);
    EXPECT_FALSE(friendly->m_Controller->m_GenericAnime->IsActive());
}

TEST(PoseFriends, FacesAreCopiedAndTurnRound) {
    Studio town;
    auto&  it = *town.canvas;
    auto   friendly = town.friendAt({0, 0, 3});
    // Two flags are set and PoseEyeClose100 is not, which shows that the copy follows the source
    // instead of switching on whatever it can.
    it.EditCharaStatus->PoseEyeSmile = it.EditCharaStatus->PoseMouthSad = true;
    it.SameFaceFriends(true);
    EXPECT_TRUE(friendly->PoseModeFace && friendly->PoseEyeSmile && friendly->PoseMouthSad);
    EXPECT_FALSE(friendly->PoseEyeClose100);
    it.SameFaceFriends(false);
    EXPECT_FALSE(friendly->PoseModeFace);
    auto effects = [](const CharacterStatus& who) {
        auto& head = *who.Headtrm;
        return std::array{bool(head.inChildren<ShadowFaceScript>()), bool(head.inChildren<SweatScript>()), bool(head.inChildren<TearsScript>()), bool(head.inChildren<TongueScript>())};
    };
    for (auto make : {&CharacterAI::MakeShadowFace, &CharacterAI::MakeSweat, &CharacterAI::MakeTears, &CharacterAI::MakeTongue}) {
        // Clears the mark of the pass before, so that the count of one belongs to the function
        // called next. The friend has to lose its old mark as well, or the two arrays would
        // differ.
        it.EditCharaStatus->ResetFaceEffect();
        town.frames(2);
        (it.EditCharaStatus->m_CharacterAI.get()->*make)();
        it.SameFaceFriends(true);
        town.frames(2);
        EXPECT_EQ(std::ranges::count(effects(*it.EditCharaStatus), true), 1);
        EXPECT_EQ(effects(*friendly), effects(*it.EditCharaStatus)) << "who cries does not sweat";
    }
    it.SameFaceFriends(false);

    it.SameDirectionFriends(0);
    // The friend stands at z = 3, so -Z points back to the origin. A dot product above 0.99 allows
    // about 8 degrees.
    EXPECT_GT(dot(friendly->object()->forward(), {0, 0, -1}), 0.99f);
    // Four to the right of the friend, so that facing the camera means facing Right.
    TownCamera::now().m_Camera->object()->setPosition(friendly->object()->position() + Right * 4);
    it.SameDirectionFriends(2);
    EXPECT_GT(dot(friendly->object()->forward(), Right), 0.99f) << "to the camera";
    it.SameDirectionFriends(1);
    EXPECT_GT(dot(friendly->object()->forward(), town.player->forward()), 0.99f);
}

TEST(PoseFriends, AllOfThemLookAtTheCameraUntilThePictureIsTaken) {
    Studio town;
    Ref<CharacterStatus> friends[] = {town.friendAt({2, 0, 0}), town.friendAt({-2, 0, 0}, 500, "Cast/10"), town.friendAt({0, 0, 2}, 500, "Cast/11")};
    town.canvas->SetLookAtCamera(true);
    for (auto& one : friends) {
        EXPECT_TRUE(one->m_LookAtSolver->enabled()) << one->Name;
        EXPECT_EQ(one->m_LookAtSolver->target, TownCamera::now().m_Camera->object()) << one->Name;
    }
    for (bool on : {true, false}) {
        town.canvas->SetAI_ONOFF(on);
        for (auto& one : friends) EXPECT_EQ(one->m_CharacterAI->enabled(), on) << one->Name;
    }
    // Switched on so that SendHome has something to undo; the boxes below show whether it did.
    town.canvas->IgnoreCollision(true);
    town.canvas->SendHome();
    for (auto& one : friends) EXPECT_FALSE(one->m_LookAtSolver->enabled()) << one->Name;
    // Two boxes on the Player layer take the place of two people. One stays at y = 1 and the other
    // drops onto it from y = 3; if the layer still ignored itself, the upper box would fall
    // through and end below 1.2.
    Ref<Object> shoulders = town.add<BoxCollider>("Shoulders", {30, 1, 0})->object(), foot = town.throwBox({30, 3, 0}, {});
    for (auto& one : {shoulders, foot}) one->setLayer("Player");
    town.run(1.5f);
    EXPECT_GT(foot->position().y, 1.2f) << "nobody goes through anybody any more";
}

TEST(PoseFriends, WhoeverFollowsForThePictureGoesHomeAfterIt) {
    Studio town;
    auto&  it = *town.canvas;
    auto   before = town.friendAt({2, 0, 0}), forIt = town.friendAt({-2, 0, 0}, 500, "Cast/10");
    // This one follows before the canvas asks anybody, so the canvas has to tell those it asked
    // itself from those who came along already.
    before->m_CharacterAI->DefendStart(town.player, true, true);
    it.PosemodeFollowMe(true);
    EXPECT_EQ(forIt->m_CharacterAI->DefendCharacter, town.player);
    it.PosemodeFollowMe(false);
    EXPECT_TRUE(forIt->m_CharacterAI->WaitMode);
    EXPECT_FALSE(before->m_CharacterAI->WaitMode) << "it follows without being asked here";
    it.SendHome();
    EXPECT_FALSE(forIt->m_CharacterAI->DefendHuman);
    EXPECT_TRUE(before->m_CharacterAI->DefendHuman) << "came along already";
}

TEST(PoseFriends, TheirCircleHasNoEndButABeginning) {
    Studio town;
    auto&  it = *town.canvas;
    it.PoseFriendDistanceText = town.label();
    // Twelve steps down end at 1. If steps below that were counted silently, the single step up
    // would not show 2.
    for (int i = 0; i < 12; i++) it.SetDistancePoseModeSamePoseBestFriend(false);
    EXPECT_EQ(it.PoseFriendDistanceText->text, "1");
    it.SetDistancePoseModeSamePoseBestFriend(true);
    EXPECT_EQ(it.PoseFriendDistanceText->text, "2");
}
