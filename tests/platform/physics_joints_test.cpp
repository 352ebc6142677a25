/*
 * Checks joints by where the tied bodies end up after some simulated seconds: pushed against their
 * limits, fallen as a ragdoll, or hanging from the world or another body. Each test builds boxes
 * with bodies, ties them together and sets the limits it needs before the first run. The joint
 * sits on the object of the body that is tied, and its anchor is a point in that object's own
 * space.
 */
#include "platform/physics.hpp"
#include "tests/test_world.hpp"

static Ref<Body> limb(const char* name, Vec3 at, Vec3 size, Ref<Object> parent = {}) {
    auto made = makeObject(name, parent);
    made->setPosition(at);
    made->add<BoxCollider>()->setSize(size);
    return made->add<Body>();
}

// A null body to tie to means a fixed point in the world. Limits are left to the caller.
static Ref<Joint> tie(Ref<Body> own, Ref<Body> to, Vec3 anchor) {
    auto joint = own->object()->add<Joint>();
    joint->connected = to;
    joint->anchor = anchor;
    return joint;
}

// An arm that is pushed about its shoulder's three axes, always farther than the shoulder lets it.
TEST(Joints, TwistAndSwingWithinTheirLimits) {
    TestWorld town;
    struct { const char* what; Vec3 push; Vec3 end; } cases[] = {
        {"twist up", {1, 0, 0}, {50, 0, 0}}, {"twist down", {-1, 0, 0}, {-20, 0, 0}},
        {"first swing", {0, 1, 0}, {0, 40, 0}}, {"second swing", {0, 0, -1}, {0, 0, -30}}};
    for (auto [what, push, end] : cases) {
        auto body = limb("Chest", {100, 5, 50}, {.4f, .5f, .3f});
        body->setKinematic(true);
        auto arm = limb("Arm", {100.5f, 5, 50}, {.6f, .1f, .1f}, body->object());
        // Without gravity only the push turns the arm, and the drag keeps it from swinging about
        // at its limit.
        arm->setUsesGravity(false);
        arm->setAngularDrag(5);
        // The arm is .6 long with its middle at 100.5, so the anchor lies at its near end, x =
        // 100.2, right on the chest's side.
        auto joint = tie(arm, body, {-.3f, 0, 0});
        // Twist has a low and a high end of its own, while a swing has one number for both
        // directions: pushed about -z, the arm stops at -30 because swing2 is 30.
        joint->lowTwist = -20;
        joint->highTwist = 50;
        joint->swing1 = 40;
        joint->swing2 = 30;
        for (int i = 0; i < 100; i++) {
            arm->spin(push * 3.f, Body::Push::Acceleration);
            town.run(.02f);
        }
        EXPECT_LT(angleBetween(arm->object()->rotation(), Quat::angles(end)), 6) << what;
        EXPECT_LT(distance(arm->object()->toWorld({-.3f, 0, 0}), {100.2f, 5, 50}), .02f) << what;
        body->object()->destroyNow();
    }
}

// A ragdoll made on bones that hang below each other falls as one, lies still, and comes apart when it is taken back.
TEST(Joints, HoldARagdollTogether) {
    TestWorld town;
    town.ground();
    auto hips = limb("Hips", {0, 1, 0}, {.3f, .2f, .2f});
    auto chest = limb("Chest", {0, 1.35f, 0}, {.35f, .4f, .2f}, hips->object());
    auto head = limb("Head", {0, 1.7f, 0}, {.2f, .2f, .2f}, chest->object());
    auto leg = limb("Leg", {.1f, .6f, 0}, {.12f, .5f, .12f}, hips->object());
    // The anchors lie between the bones: chest at 1.35 - .2 = 1.15, head at 1.7 - .12 = 1.58, leg
    // at .6 + .27 = .87.
    Ref<Joint> joints[] = {tie(chest, hips, {0, -.2f, 0}), tie(head, chest, {0, -.12f, 0}), tie(leg, hips, {0, .27f, 0})};
    for (auto& joint : joints) {
        joint->highTwist = joint->swing1 = joint->swing2 = 30;
        joint->lowTwist = -30;
    }
    hips->push({2, 0, 3}, Body::Push::Impulse);
    town.run(6);
    EXPECT_LT(head->object()->position().y, .5f);
    EXPECT_GT(head->object()->position().y, 0);
    for (auto& joint : joints) {
        Vec3 own = joint->object()->toWorld(joint->anchor);
        // Turning about the anchor does not change its distance to the other bone's middle, which
        // starts at .15, .23 and about .16. More than .4 means that the joint has been pulled
        // apart.
        EXPECT_LT(length(own - joint->connected->object()->position()), .4f) << joint->name();
    }
    EXPECT_TRUE(head->asleep() && leg->asleep());

    // Taken apart from the outer bones inwards, and on each bone the joint goes before the body
    // that it ties. The hips have no joint, hence the question. The run afterwards shows that the
    // world goes on without them.
    for (auto& body : {head, chest, leg, hips}) {
        body->object()->get<Joint>() ? body->object()->get<Joint>()->destroyNow() : void();
        body->object()->get<Collider>()->destroyNow();
        body->destroyNow();
    }
    town.run(.1f);
}

TEST(Joints, AreTiedToTheWorldUnlessTheirOtherBodyIsGone) {
    TestWorld town;
    auto lamp = limb("Lamp", {0, 5, 0}, {.2f, .2f, .2f}), sign = limb("Sign", {3, 5, 0}, {.2f, .2f, .2f}), post = limb("Post", {3, 6, 0}, {.2f, .2f, .2f});
    post->setKinematic(true);
    tie(lamp, nullptr, {0, 1, 0});
    tie(sign, post, {0, 1, 0});
    town.run(1);
    EXPECT_NEAR(lamp->object()->position().y, 5, .02f);
    EXPECT_NEAR(sign->object()->position().y, 5, .02f);
    // The joint must not take its lost body for the null that means the world: the sign has to
    // fall, and not hang where the post was.
    post->object()->destroy();
    lamp->object()->get<Joint>()->setEnabled(false);
    town.run(1);
    // One second of falling takes both from 5 to about .1.
    EXPECT_LT(sign->object()->position().y, 2);
    EXPECT_LT(lamp->object()->position().y, 2);
}
