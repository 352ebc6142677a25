/*
 * Plays clips on a test body and measures where the bones end up. Early tests compare single
 * moments with known places, then look at layers, blending, copies, root motion, face shapes and
 * bodies out of sight. Later ones go through the whole store of motions and hold it to physical
 * rules: feet neither skate nor sink, and hands reach the mouth. Time moves either by update on
 * the animator alone or by frames of the test world, and a pose is read only after one of these.
 */
#include "platform/picture.hpp"
#include "tests/platform/animated_body.hpp"

#include <set>

// Where the viewer that the clips were made with puts the same bones.
TEST(AnimationPose, StandsAsTheClipsWereDrawn) {
    struct Place { Bone bone; Vec3 at; };
    const struct { const char* clip; float seconds; std::vector<Place> places; } cases[]{
        {"Move.Walk", .3f, {{Bone::RightHand, {.1757f, .7475f, .1121f}}, {Bone::LeftFoot, {-.0490f, .1584f, .0605f}}, {Bone::Head, {.0118f, 1.2526f, .0044f}}}},
        {"Move.Walk", .77f, {{Bone::LeftHand, {-.1794f, .7471f, .1050f}}, {Bone::RightFoot, {.0490f, .1584f, .0605f}}, {Bone::Head, {-.0128f, 1.2526f, .0053f}}}},
        {"greet_02", .7f, {{Bone::RightHand, {.2963f, 1.3989f, .0915f}}, {Bone::Head, {-.0148f, 1.2557f, -.0266f}}, {Bone::LeftHand, {-.2148f, .7467f, .0402f}}}},
        {"sit_agura", 1.3f, {{Bone::LeftHand, {-.1989f, .2276f, .2263f}}, {Bone::LeftFoot, {.0484f, .0799f, .1881f}}, {Bone::RightFoot, {-.0485f, .0894f, .2615f}}}},
        {"Dancing", 2.9f, {{Bone::RightHand, {.2849f, .9226f, .1892f}}, {Bone::LeftFoot, {-.0687f, .0763f, -.0117f}}, {Bone::Head, {.0373f, 1.2153f, .0320f}}}},
        {"bed_06", 3.3f, {{Bone::Head, {.1545f, .2301f, -.4637f}}, {Bone::LeftHand, {.2485f, .0644f, -.4568f}}, {Bone::RightFoot, {.0305f, .1203f, .5974f}}}},
        {"arm_cross_boy", 1, {{Bone::LeftHand, {.0344f, .9478f, .1609f}}, {Bone::RightHand, {-.0708f, 1.0072f, .2166f}}, {Bone::Head, {-.0007f, 1.2569f, -.0286f}}}},
    };
    TestWorld town;
    // The body stands away from the origin, and the same offset is added to the expected places,
    // so a pose written without regard to the object would miss by metres.
    auto body = makeBody(town, {5, 0, 3});
    for (auto& [clip, seconds, places] : cases) {
        // A blend of 0 leaves nothing of the row before, and play begins at the start of the clip,
        // so one update lands on the time given. The second Move.Walk row thus means .77 s and not
        // .3 + .77.
        body->play(clip, Animator::Base, 0);
        body->update(seconds);
        for (auto& [bone, at] : places)
            EXPECT_LT(distance(body->bone(bone)->position(), at + Vec3{5, 0, 3}), 6e-4f) << clip << " " << seconds << " " << boneName(bone);
    }
}

TEST(AnimationPose, LayersMoveTheirOwnPartOfTheBody) {
    TestWorld town;
    auto body = makeBody(town);
    // Each bone has its own angle, to tell which ones a layer reached. An arm that no clip moves
    // hangs at 78 degrees, so a key of 0 on the arms shows as well.
    body->replaceClip("Spread", clipFrom("clip \"A\" seconds 1 loop layers base,upper\nkey 0 Head 40 0 0 LeftArm 0 0 0 RightArm 0 0 0 RightHand 0 30 0 LeftThigh -90 0 0"));
    auto angle = [&](Bone bone) { return angleBetween(body->bone(bone)->localRotation(), Quat{}); };

    // The clip names only base and upper as its layers, yet it can be played on the others. The
    // layer played on decides which bones move.
    struct { int layer; bool arms, legs, head, grip; } cases[]{
        {Animator::Base, true, true, true, true},      {Animator::UpperBody, true, false, true, true},
        {Animator::RightArm, true, false, false, true}, {Animator::RightHand, false, false, false, true},
        {Animator::LeftHand, false, false, false, false}, {Animator::OverRide, false, false, true, false},
    };
    for (auto& [layer, arms, legs, head, grip] : cases) {
        // Drops what the last row left playing; otherwise the full pose from Base would still show
        // through the narrower layers.
        body->rebind();
        body->play("Spread", layer, 0);
        town.frames(1);
        EXPECT_NEAR(angle(Bone::RightArm), arms ? 0 : 78, .1f) << layer;
        EXPECT_NEAR(angle(Bone::LeftThigh), legs ? 90 : 0, .1f) << layer;
        EXPECT_NEAR(angle(Bone::Head), head ? 40 : 0, .1f) << layer;
        EXPECT_NEAR(angle(Bone::RightHand), grip ? 30 : 0, .1f) << layer;
    }

    // The last row left Spread on OverRide, and the head has nothing else turning it: half of 40
    // degrees is 20.
    body->setLayerWeight(Animator::OverRide, .5f);
    town.frames(1);
    EXPECT_NEAR(angle(Bone::Head), 20, .1f) << "by half its weight";
    // An empty name clears the layer. That fades too, so the pose is read only after .3 s.
    body->play("", Animator::OverRide);
    town.run(.3f);
    EXPECT_NEAR(angle(Bone::Head), 0, .1f) << "an emptied layer lets go";
}

TEST(AnimationPose, BlendsFromWhereItIs) {
    TestWorld town;
    auto body = makeBody(town);
    body->replaceClip("Up", clipFrom("clip \"Up\" seconds 1 loop layers base\nkey 0 Head 0 0 0"));
    // A straight line from 0 to 80 degrees in 2 s, or 40 degrees a second, which makes the angle
    // at each moment easy to reckon.
    body->replaceClip("Down", clipFrom("clip \"Down\" seconds 2 once layers base\nkey 0 line Head 0 0 0\nkey 2 Head 80 0 0"));
    auto nod = [&] { return angleBetween(body->bone(Bone::Head)->localRotation(), Quat{}); };
    body->play("Up", Animator::Base, 0);
    town.frames(1);

    // The fourth argument is a share of the clip's length, not seconds: .5 of 2 s is 1 s. Until
    // the blend is over, the state being left counts as the current one and the new one is next.
    body->play("Down", Animator::Base, .4f, .5f);          // starts at 40 degrees
    EXPECT_TRUE(body->blending());
    EXPECT_TRUE(body->is("Up"));
    EXPECT_EQ(body->next().name, "Down");
    body->update(.2f);
    // After .2 s Down has reached 48 degrees and Up is still at 0. Half of the .4 s blend is done,
    // so the head is at 24.
    EXPECT_NEAR(nod(), (40 + 8) / 2.f, .1f) << "half way";

    float broken = nod();
    body->play("Up", Animator::Base, .4f);
    // An update of 0 writes the pose without moving time, so a jump caused by the new play alone
    // would be seen. The blend has to start from the mixed pose, not from either clip.
    body->update(0);
    EXPECT_NEAR(nod(), broken, .1f) << "a broken blend does not jump";
    body->update(.4f);
    EXPECT_FALSE(body->blending());
    EXPECT_NEAR(nod(), 0, .1f);

    body->play("Down", Animator::Base, 0, .5f);
    body->update(3);
    EXPECT_NEAR(nod(), 80, .1f) << "stays at its end";
    // Time is counted in lengths of the clip: from 1 s on, 3 s more make 4 s, which is 2 lengths.
    // It runs past 1 although the pose of a clip played once stays at its last key.
    EXPECT_NEAR(body->current().time, 2, 1e-3f) << "while its time goes on";
}

TEST(AnimationPose, ACopyOfSomebodySittingStandsUpAsTall) {
    TestWorld town;
    auto body = makeBody(town);
    body->play("Sit.Movement", Animator::Base, 0);
    town.frames(1);
    // The copy is taken while the sitting clip holds the hips away from their rest. If the copy
    // took that pose for its rest, its hips would not come back to .7614 m.
    auto other = copy(body->object())->get<Animator>();
    other->play("Below", Animator::Base, 0);
    town.frames(1);
    EXPECT_NEAR(other->bone(Bone::Hips)->position().y, .7614f, 1e-4f);
}

TEST(AnimationPose, WalksAsFastAsItsFeet) {
    TestWorld town;
    auto body = makeBody(town);
    // With this on, the object itself is carried forward, so a standing foot should stay put in
    // the world.
    body->RootMotion = true;
    body->play("Move.Walk", Animator::Base, 0);
    Vec3 foot, hips;
    float slid = 0, walked = 0;
    for (int i = 0; i < 60; i++) {
        Vec3 before = body->bone(Bone::LeftFoot)->position();
        town.frames(1);
        foot = body->bone(Bone::LeftFoot)->position();
        // A foot counts as standing if it is below 6 cm both before and after the frame; its joint
        // rests at .7614 - .02 - .3576 - .3318 = .052 m. The largest slip within a single frame is
        // kept.
        if (foot.y < .06f && before.y < .06f) slid = std::max(slid, distance(flat(foot), flat(before)));
        walked = body->object()->position().z;
    }
    // Sixty frames are 2 s. The clip's 1.18 m/s holds for hips at .83 m and shrinks with the legs:
    // 1.18 * .7614 / .83 is about 1.08 m/s, or 2.17 m in all.
    EXPECT_NEAR(walked, 2 * 1.18f * .7614f / .83f, .01f);
    EXPECT_LT(slid, .012f) << "the standing foot keeps its place";
}

TEST(AnimationFace, ClipsMoveItsShapesAndLeaveWhatCodeSets) {
    TestWorld town;
    auto body = makeBody(town);
    auto mesh = std::make_shared<Mesh>();
    for (auto* name : {"EyeClose", "EyeOpen", "MouthOpen", "SkirtSit"}) mesh->shapes.push_back({name, {}, {}, {}});
    auto face = makeObject("Face", body->object())->add<SkinnedShape>();
    face->mesh = mesh;
    // Used as indices of the shapes, so the order must be the same as in the list of names above.
    enum { EyeClose, EyeOpen, MouthOpen, SkirtSit };

    body->play("EyeOpen", Animator::OverRide);
    town.run(.5f);
    // Set while EyeOpen is playing. Shapes that this clip does not move must keep what code gave
    // them.
    face->setWeight(EyeClose, 60);
    face->setWeight(MouthOpen, 50);
    town.run(.5f);
    EXPECT_EQ(face->weight(EyeClose), 60);
    EXPECT_EQ(face->weight(MouthOpen), 50);

    // No layer is passed, as the first word of the name picks it. The blink does move EyeClose, so
    // it overrides the 60 set above and leaves 0 behind, not 60.
    body->play("OverRide.EyeBlink");
    float most = 0;
    for (int i = 0; i < 10; i++) {
        town.frames(1);
        most = std::max(most, face->weight(EyeClose));
    }
    EXPECT_GT(most, 90) << "a blink closes the eye";
    EXPECT_EQ(face->weight(EyeClose), 0);
    town.run(.3f);
    EXPECT_TRUE(body->is("EyeOpen", Animator::OverRide)) << "then the eyes go on";

    EXPECT_EQ(face->weight(SkirtSit), 0);
    body->play("Sit.Movement");
    town.run(.5f);
    EXPECT_EQ(face->weight(SkirtSit), 100);
}

TEST(AnimationPose, WhoIsNotSeenKeepsTimeButNoPose) {
    TestWorld town;
    auto body = makeBody(town);
    makeObject("Mesh", body->object())->add<SkinnedShape>();
    body->play("Move.Walk", Animator::Base, 0);
    town.frames(2);
    town.see(body->object(), false);
    auto hand = [&] { return body->bone(Bone::RightHand)->position(); };
    Vec3 before = hand();
    float time = body->current().time;
    town.frames(5);
    // Compared exactly, because an unseen body's bones are not written at all, while its clip time
    // goes on.
    EXPECT_EQ(hand(), before);
    EXPECT_GT(body->current().time, time);

    body->UpdateWhenUnseen = true;
    // Still out of sight. One frame is enough for a clear change, since the pose catches up with
    // the time that was kept.
    town.frames(1);
    EXPECT_GT(distance(hand(), before), .001f);
}

TEST(AnimationPose, AnAnimalDancesUpright) {
    TestWorld town;
    // Only some bones, without right limbs: a skeleton need not be complete to be animated. At
    // rest the head is .58 m ahead of the hips, and the hand is .05 m above the ground.
    const struct { const char* name; int parent; Vec3 offset; } bones[]{
        {"Hips", -1, {0, .5f, -.28f}}, {"Spine", 0, {0, .02f, .18f}}, {"Chest", 1, {0, .01f, .18f}}, {"Neck", 2, {0, .06f, .1f}}, {"Head", 3, {0, .12f, .12f}},
        {"LeftArm", 2, {-.08f, -.08f, .04f}}, {"LeftForearm", 5, {0, -.2f, -.03f}}, {"LeftHand", 6, {0, -.2f, .03f}},
        {"LeftThigh", 0, {-.08f, -.05f, 0}}, {"LeftShin", 8, {0, -.19f, .05f}}, {"LeftFoot", 9, {0, -.19f, -.09f}}};
    Person dog;
    for (auto& bone : bones)
        dog.bones.push_back({bone.name, bone.parent, bone.offset + (bone.parent < 0 ? Vec3{} : dog.bones[static_cast<size_t>(bone.parent)].at)});
    auto body = town.add<Animator>("Dog");
    body->setSkeleton("animal");
    makeSkeleton(dog, body->object());
    auto at = [&](Bone bone) { return body->bone(bone)->position(); };

    body->play("Move.Idle", Animator::Base, 0);
    town.frames(1);
    EXPECT_GT(at(Bone::Head).z, at(Bone::Hips).z + .4f);
    EXPECT_LT(at(Bone::LeftHand).y, .1f) << "on four legs";

    // The same bones now take human clips, though they were built lying level. The trunk has to be
    // raised without tipping the face up with it, hence the check on the head's forward direction.
    body->setSkeleton("human");
    body->play("banzai", Animator::Base, 0);
    body->update(.5f);
    EXPECT_GT(at(Bone::Head).y, at(Bone::Hips).y + .4f) << "on two";
    EXPECT_GT(at(Bone::LeftHand).y, at(Bone::Chest).y + .3f) << "arms up";
    EXPECT_GT(body->bone(Bone::Head)->forward().z, .9f);
}

TEST(AnimationPose, DoorsOpenByTheirFlag) {
    TestWorld town;
    auto door = town.add<Animator>("Door");
    auto leaf = makeObject("DoorL", door->object());
    // The leaf rests at 10 degrees and away from its parent's origin, so that closing must bring
    // back this pose and not zeros.
    leaf->setLocalPose({-.4f, 0, 0}, Quat::angles(0, 10, 0));
    door->setSkeleton("door");
    door->setBool("Open", true);
    town.run(1.5f);
    EXPECT_NEAR(leaf->localAngles().y, 105, .1f);
    door->setBool("Open", false);
    town.run(.5f);
    // Half a second after the flag changes the leaf must be on its way; a door that snaps shut or
    // has not moved fails here.
    EXPECT_TRUE(leaf->localAngles().y > 15 && leaf->localAngles().y < 100);
    town.run(1);
    EXPECT_NEAR(leaf->localAngles().y, 10, .1f);
    EXPECT_EQ(leaf->localPosition(), (Vec3{-.4f, 0, 0}));
}

TEST(AnimationPose, ABigHeadStaysBigWhileClipsPlay) {
    TestWorld town;
    auto body = makeBody(town);
    body->play("Move.Walk", Animator::Base, 0);
    town.frames(2);
    // Set between frames, as game code would. Clips turn the bone on each frame but must leave its
    // scale alone.
    body->bone(Bone::Head)->setLocalScale(Ones * 4);
    town.frames(2);
    EXPECT_EQ(body->bone(Bone::Head)->localScale().x, 4);
}

/// How fast the ground goes by under the foot that stands on it: neither walked backwards nor skated.
TEST(AnimationPose, EveryGaitGoesAsFastAsItsFeetAndTheSameWay) {
    constexpr float frame = .01f, low = .012f;             // seconds; metres over its lowest that a foot still stands
    TestWorld town;
    auto      body = makeBody(town);
    int       walked = 0;
    for (auto& [key, motion] : Motions::all().motions) {
        auto& clip = *motion->parts[0].clip;
        // A mix has several parts with paces of their own, and a clip without a pace makes no
        // claim to test. The first part is read before this check, so each motion in the store
        // needs one with a clip.
        if (!key.starts_with("human/") || motion->parts.size() > 1 || !clip.loops || clip.pace == Vec3{}) continue;
        body->play(motion->name, Animator::Base, 0);
        std::vector<std::array<Vec3, 2>> all;
        for (float at = 0; at < clip.seconds; at += frame) {
            body->update(frame);
            // Root motion is off, so the body stays in place and its standing foot slides
            // backwards. The speed of that slide is the speed of the ground.
            all.push_back({body->bone(Bone::LeftFoot)->position(), body->bone(Bone::RightFoot)->position()});
        }
        float lowest = 9;
        for (auto& [left, right] : all) lowest = std::min({lowest, left.y, right.y});
        Vec3  sum;
        int   count = 0;
        for (size_t i = 1; i < all.size(); i++)
            for (size_t foot : {0, 1})
                if (Vec3 was = all[i - 1][foot], now = all[i][foot]; std::max(was.y, now.y) < lowest + low) sum += flat(was - now) / frame, count++;
        // The count is at least 1 to avoid dividing by zero. If no foot ever stood, the speed
        // comes out as 0 and a real pace fails the comparison.
        Vec3 gone = sum / static_cast<float>(std::max(count, 1)), says = clip.pace * (.7614f / AnimationClip::PaceHips);
        if (lowest > .1f || motion->name == "Move.Climb") continue;        // nobody stands in water or on rungs
        // A fixed 5 cm/s plus 5 %: at 1 m/s, 10 cm/s may be missing.
        EXPECT_LT(distance(gone, says), .05f + .05f * length(says)) << motion->name << " goes " << gone.x << " " << gone.z;
        walked++;
    }
    // Keeps the test from passing because the filter let nothing through.
    EXPECT_GE(walked, 10);
}

TEST(AnimationPose, EveryMotionStandsOnTheFloorUnlessItHangs) {
    // The name flat hides the function flat in this test. The head's joint is at 1.258 m when the
    // body stands straight, so 1.1 allows for a slight stoop.
    constexpr float sole = .052f, flat = .024f, upright = 1.1f;            // metres from a foot's joint down, from a hand's, and of a head
    // Compared with the motion's name, not with its key in the store, so renaming a motion means
    // changing it here too.
    const std::set<std::string> hangs{                     // or is carried, swims, jumps or stands on tiptoe
        "Attack Pirouette", "Caught Sneaking", "DanceRotate", "Fly.Fly Start", "HoneoIdle1", "Move.CarriedOnArms", "Move.CarriedOnShoulder", "Move.Fall", "Move.Swim",
        "Move.SwimIdle", "Nearly Lifted by a Balloon", "Skipping Rope", "Slipping on a Banana Peel", "Swinging the Legs on a High Seat", "bar_play_01_boy", "heli_ride_hang",
        "pole_spin_01_boy"};
    TestWorld town;
    auto      body = makeBody(town);
    int       standing = 0;
    for (auto& [key, motion] : Motions::all().motions) {
        auto& clip = *motion->parts[0].clip;
        // A clip that does not turn the hips, such as one for an arm or the face, says nothing
        // about how the body stands.
        bool  moves = std::ranges::any_of(clip.turns, [](auto& it) { return it.number == static_cast<int>(Bone::Hips); });
        if (!key.starts_with("human/") || motion->parts.size() > 1 || !moves) continue;
        body->play(motion->name, Animator::Base, 0);
        float feet = 9, hands = 9, head = 9;               // their lowest
        auto  lowest = [&](float& of, std::initializer_list<Bone> bones) {
            for (Bone bone : bones) of = std::min(of, body->bone(bone)->position().y);
        };
        for (float at = 0; at < clip.seconds; at += .1f) {
            body->update(.1f);
            lowest(feet, {Bone::LeftFoot, Bone::RightFoot});
            lowest(hands, {Bone::LeftHand, Bone::RightHand});
            lowest(head, {Bone::Head});
        }
        // Feet may go down to .052 - .04 = .012 m, as a foot on its toes or a bent one brings its
        // joint lower. This and the check on hands hold for those that sit or hang as well.
        EXPECT_GT(feet, sole - .04f) << motion->name << " sinks into the floor";
        EXPECT_GT(hands, flat) << motion->name << " has a hand in the floor";
        // One moment with the head below 1.1 m marks the motion as sitting, lying or bending,
        // where the feet may be off the floor. The others must bring a foot down to .072 m at
        // least once.
        if (head < upright || hangs.contains(motion->name)) continue;
        EXPECT_LT(feet, sole + .02f) << motion->name << " floats";
        standing++;
    }
    EXPECT_GT(standing, 100);
}

TEST(AnimationPose, WhoEatsOrDrinksHasAHandAtTheMouth) {
    TestWorld town;
    auto      body = makeBody(town);
    int       meals = 0;
    for (auto& [key, motion] : Motions::all().motions) {
        if (!std::ranges::any_of(std::array{"human/eat", "human/Eat", "human/drink"}, [&](auto* word) { return key.starts_with(word); })) continue;
        // One smallest distance for both layers and both hands, so a single moment near the mouth
        // is enough.
        float nearest = 9;
        for (int layer : {Animator::Base, Animator::UpperBody}) {
            body->play("Move.Idle", Animator::Base, 0);
            body->play(motion->name, layer, 0);
            for (float at = 0; at < motion->parts[0].clip->seconds; at += .05f) {
                body->update(.05f);
                // A point 4 cm above and 10 cm in front of the head's joint, in the head's own
                // space, so it follows a nod.
                Vec3 mouth = body->bone(Bone::Head)->toWorld({0, .04f, .1f});
                // The hand's joint is the wrist, so 8 cm are added towards the fingers. The arms
                // point outwards along x, to minus on the left and plus on the right.
                for (auto [hand, fingers] : {std::pair{Bone::LeftHand, -.08f}, {Bone::RightHand, .08f}}) nearest = std::min(nearest, distance(body->bone(hand)->toWorld({fingers, 0, 0}), mouth));
            }
        }
        EXPECT_LT(nearest, .18f) << motion->name;
        meals++;
    }
    EXPECT_GE(meals, 12);
}
