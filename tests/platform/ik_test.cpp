/*
 * Tests limbs, gaze, whole bodies and hanging chains on an animated test body. The animation poses
 * the bones in each frame and the components correct that pose afterwards, so a test sets targets
 * and weights, lets frames pass and then measures the bones. bendLimb is the exception: it is
 * called directly and works at once.
 */
#include "platform/ik.hpp"
#include "platform/physics.hpp"
#include "tests/platform/animated_body.hpp"

TEST(Limbs, ReachTheirGoalAndBendTheWayTheyAreTold) {
    TestWorld town;
    auto body = makeBody(town);
    body->play("Move.Idle", Animator::Base, 0);
    // The hint is the direction in which the elbow or knee has to point, here down, back, outward
    // and forward.
    const struct { Bone upper, lower, end; Vec3 goal, hint; } cases[]{
        {Bone::RightArm, Bone::RightForearm, Bone::RightHand, {.25f, 1.1f, .3f}, -Up},
        {Bone::RightArm, Bone::RightForearm, Bone::RightHand, {.3f, 1.4f, .1f}, -Forward},
        {Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand, {-.1f, 1.35f, .15f}, {-1, 0, 0}},
        {Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot, {-.1f, .35f, .2f}, Forward},
    };
    for (auto& [upper, lower, end, goal, hint] : cases) {
        // A new frame lets the animation pose the limb afresh, so one bend does not build on the
        // last.
        town.frames(1);
        Object &a = *body->bone(upper), &b = *body->bone(lower), &c = *body->bone(end);
        Vec3 before = c.position();
        float first = distance(a.position(), b.position()), second = distance(b.position(), c.position());
        bendLimb(a, b, c, goal, hint);
        EXPECT_LT(distance(c.position(), goal), 1e-3f) << boneName(end);
        // Compares the middle joint with the midpoint between the ends: it has to lie on the side
        // of the hint.
        EXPECT_GT(dot(b.position() - (a.position() + c.position()) * .5f, hint), 0) << boneName(end);
        // A limb turns at its joints and does not stretch, so both bone lengths stay as they were.
        EXPECT_NEAR(distance(a.position(), b.position()), first, 1e-4f);
        EXPECT_NEAR(distance(b.position(), c.position()), second, 1e-4f);

        town.frames(1);
        before = c.position();
        bendLimb(a, b, c, goal, hint, .5f);
        // With a weight of one half, the end stops midway between where it was and the goal.
        EXPECT_LT(distance(c.position(), (before + goal) * .5f), 2e-3f) << "half way: " << boneName(end);
        // Several metres off, out of reach: the arm or leg has to be all but straight, at over 99
        // percent of its two lengths.
        bendLimb(a, b, c, {5, 1, 5}, hint);
        EXPECT_GT(distance(a.position(), c.position()), (first + second) * .99f) << "stretched when it is too far: " << boneName(end);
    }
}

TEST(LookAtIK, HeadFollowsATargetAndComesBack) {
    TestWorld town;
    auto body = makeBody(town);
    body->play("Below", Animator::Base, 0);
    auto look = body->object()->add<LookAtIK>();
    look->headWeight = 1;
    auto friendly = makeObject("Friend");
    auto head = body->bone(Bone::Head);
    // The angle in degrees between where the head points and where the friend is; 0 is a straight
    // look.
    auto off = [&] { return angleBetween(head->forward(), friendly->position() - head->position()); };

    friendly->setPosition({1.5f, 1.5f, 1});
    town.run(2);
    EXPECT_NEAR(head->angles().y, 0, .1f) << "without a target it looks ahead";
    look->target = friendly;
    // A single frame leaves more than 30 degrees to go, which shows that the turn takes its time.
    town.frames(1);
    EXPECT_GT(off(), 30) << "no head snaps round";
    town.run(2);
    EXPECT_LT(off(), 2);

    look->headWeight = .5f;                                // then the eyes go the rest of the way, or some of it
    look->eyesWeight = 1;
    look->leftEye = makeObject("LeftEye", head);
    town.run(1);
    EXPECT_GT(look->leftEye->forward().x, head->forward().x + .05f) << "they look past who is there";
    look->headWeight = 1;

    // Behind the body, so following it fully would twist the neck; the head must stay within 60
    // degrees of straight ahead.
    friendly->setPosition({.1f, 1.3f, -2});
    town.run(2);
    EXPECT_LT(angleBetween(head->forward(), Forward), 60) << "what is behind is not stared at";

    friendly->setPosition({-1, 1.2f, 1});
    town.run(2);
    EXPECT_LT(off(), 2);
    // After 0.3 seconds the component is already off while the head is still more than 20 degrees
    // away, so the way back has to go on without it.
    look->OFF(.2f);
    town.run(.3f);
    EXPECT_FALSE(look->enabled());
    EXPECT_GT(angleBetween(head->forward(), Forward), 20) << "it turns back gently";
    town.run(1);
    EXPECT_NEAR(angleBetween(head->forward(), Forward), 0, .1f);
}

TEST(LookAtIK, WhoeverIsTalkedToLooksAtOneThoughTimeStands) {
    TestWorld town;
    auto body = makeBody(town);
    body->play("Below", Animator::Base, 0);
    auto look = body->object()->add<LookAtIK>();
    auto friendly = makeObject("Friend");
    friendly->setPosition({1, 1.5f, 1});
    auto head = body->bone(Bone::Head);
    auto off = [&] { return angleBetween(head->forward(), friendly->position() - head->position()); };
    // The look has to work for a component that is switched off as well.
    for (bool enabled : {true, false}) {
        look->setEnabled(enabled);
        town.run(1);
        look->LookWhileTimeStands(friendly);
        // At scale 0 no game time passes, so a turn measured in game time would never arrive; here
        // the head is there in the first frame.
        Time::setScale(0);
        for (int frame = 0; frame < 3; frame++) {
            town.frames(1);
            EXPECT_LT(off(), 2) << frame;
        }
        Time::setScale(1);
        town.run(1);
        EXPECT_NEAR(angleBetween(head->forward(), Forward), 0, .1f) << "and has forgotten it";
    }
}

TEST(FullBodyIK, TwoPeopleHoldHands) {
    TestWorld town;
    auto leader = makeBody(town), partner = makeBody(town, {.6f, 0, 0});
    auto meet = makeObject("Hands");
    // Midway between the two bodies, which stand 0.6 apart, and tilted, so that position and
    // rotation are both put to the test.
    meet->setPose({.3f, .75f, .1f}, Quat::angles(0, 0, -80));
    for (auto& [who, hand] : {std::pair{leader, FullBodyIK::RightHand}, std::pair{partner, FullBodyIK::LeftHand}}) {
        who->play("Move.Walk", Animator::Base, 0);
        auto ik = who->object()->add<FullBodyIK>();
        ik->limb[hand].target = meet;
        ik->limb[hand].positionWeight = ik->limb[hand].rotationWeight = 1;
        ik->reach[hand] = .05f;
    }
    // Checked in each of 40 frames, because walking moves the arms all the time and the hands must
    // not drift apart in between.
    for (int i = 0; i < 40; i++) {
        town.frames(1);
        for (auto hand : {leader->bone(Bone::RightHand), partner->bone(Bone::LeftHand)}) {
            EXPECT_LT(distance(hand->position(), meet->position()), 2e-3f);
            EXPECT_LT(angleBetween(hand->rotation(), meet->rotation()), .1f);
        }
    }
}

TEST(FullBodyIK, TheTrunkGoesAlongAndTheFeetStay) {
    TestWorld town;
    auto body = makeBody(town);
    body->play("Move.Idle", Animator::Base, 0);
    town.frames(1);
    auto  ik = body->object()->add<FullBodyIK>();
    auto& hand = ik->limb[FullBodyIK::RightHand];
    hand.position = {.2f, .9f, .72f};                      // an arm's length and a bit
    Vec3  chest = body->bone(Bone::UpperChest)->position(), looks = body->bone(Bone::Head)->forward();
    float far = distance(body->bone(Bone::RightArm)->position(), hand.position);
    // The two lengths add up to 0.443. The goal is further away than that, so the arm alone cannot
    // get there and the chest has to follow.
    ASSERT_GT(far, .234f + .209f);
    hand.positionWeight = 1;
    town.frames(1);
    EXPECT_GT(body->bone(Bone::UpperChest)->position().z, chest.z + .03f);
    // Though the trunk leans, the face keeps its direction.
    EXPECT_LT(angleBetween(body->bone(Bone::Head)->forward(), looks), 3);

    // Without the pull, one frame brings back the plain pose, from which the foot is then
    // measured.
    hand.positionWeight = 0;
    town.frames(1);
    Vec3 foot = body->bone(Bone::LeftFoot)->position();
    // Lowers the hips by 0.25. With the feet held in place, the knees can only give way.
    ik->body.position = body->bone(Bone::Hips)->position() - Vec3{0, .25f, 0};
    ik->body.positionWeight = 1;
    town.frames(1);
    EXPECT_NEAR(body->bone(Bone::Hips)->position().y, ik->body.position.y, 1e-3f);
    EXPECT_LT(distance(body->bone(Bone::LeftFoot)->position(), foot), .01f);
    EXPECT_GT(body->bone(Bone::LeftShin)->position().z, .1f) << "knees go forward";
}

TEST(SpringChain, LagsBehindAndComesToRest) {
    TestWorld town;
    auto tail = town.add<SpringChain>("Tail");
    // Starts at the root and moves down one link in each round: three links of 0.2 put the tip at
    // -0.6.
    Ref<Object> tip = tail->object();
    for (int i = 0; i < 3; i++) {
        tip = makeObject("Link", tip);
        tip->setLocalPosition({0, -.2f, 0});
    }
    town.run(1);
    EXPECT_LT(distance(tip->position(), {0, -.6f, 0}), 1e-3f);

    // Five steps of 0.05 make 0.25, which is where the tip has to hang in the end.
    for (int i = 0; i < 5; i++) {
        tail->object()->move({.05f, 0, 0});
        town.frames(1);
    }
    float behind = tail->object()->position().x - tip->position().x;
    EXPECT_GT(behind, .05f);
    // The chain is 0.6 long, so a tip further behind than that would have torn off.
    EXPECT_LT(behind, .6f);
    town.run(4);
    EXPECT_LT(distance(tip->position(), {.25f, -.6f, 0}), .01f);

    // Far more than a step, so the chain is set down anew instead of being dragged 50 units along.
    tail->object()->setPosition({50, 0, 0});
    town.frames(1);
    EXPECT_LT(distance(tip->position(), {50, -.6f, 0}), .01f) << "nothing swings after a leap";
}

TEST(FullBodyIK, FeetStandOnAStep) {
    TestWorld town;
    town.ground();
    auto step = makeObject("Step")->add<BoxCollider>();
    step->setSize({.5f, .2f, 1});
    // 0.5 wide around 0.28, it reaches from 0.03 to 0.53 and so leaves out the left foot.
    step->object()->setPosition({.28f, 0, 0});             // its top at 0.1, under the right foot only
    auto body = makeBody(town);
    body->play("Below", Animator::Base, 0);
    town.run(.2f);
    // Heights of the bare animation, taken before the component is added, as the measure for both
    // feet.
    float left = body->bone(Bone::LeftFoot)->position().y, right = body->bone(Bone::RightFoot)->position().y;

    body->object()->add<FullBodyIK>()->feetOnGround = true;
    town.run(1);
    EXPECT_NEAR(body->bone(Bone::RightFoot)->position().y, right + .1f, .005f);
    EXPECT_NEAR(body->bone(Bone::LeftFoot)->position().y, left, .005f);
}
