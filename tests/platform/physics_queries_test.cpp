/*
 * Checks the questions that code can ask of the physics world: rays and balls sent along a
 * direction, balls that look for what they overlap, and what a single collider says about itself.
 * The blocks are placed so that the right distance or name can be worked out by hand. Most tests
 * ask without letting the world run first, so an answer has to follow from the poses as they stand
 * at that moment.
 */
#include "platform/physics.hpp"
#include "tests/test_world.hpp"

static Ref<Collider> block(const char* name, Vec3 at, Vec3 size = {1, 1, 1}) {
    auto made = makeObject(name);
    made->setPosition(at);
    made->add<BoxCollider>()->setSize(size);
    return made->get<Collider>();
}

// A base of 2 by 2 at height 0 with its tip at 1, so the sides slope at 45 degrees and the surface
// at x = .5 is at height .5. The corners of each triangle are ordered so that the cross product of
// its edges from the first corner points outwards.
static MeshRef pyramid() {
    auto mesh = std::make_shared<Mesh>();
    for (Vec3 at : {Vec3{-1, 0, -1}, Vec3{1, 0, -1}, Vec3{1, 0, 1}, Vec3{-1, 0, 1}, Vec3{0, 1, 0}}) mesh->vertices.emplace_back().at = at;
    mesh->indices = {0, 4, 1, 1, 4, 2, 2, 4, 3, 3, 4, 0, 0, 1, 2, 0, 2, 3};
    mesh->measure();
    return mesh;
}

// Every shape, seen from above by a point and by a ball.
TEST(Queries, FindTheSurfaceOfEveryShape) {
    TestWorld town;
    // Ray and ball are the distances travelled down from height 10, and a negative ray is a miss.
    // At the box's edge the ball's middle passes .3 beside the side; with radius .5 it touches
    // when it is sqrt(.25 - .09) = .4 above the top, at 1.4, hence 8.6. On the mesh's slope the
    // middle stays .5 * sqrt(2) above the surface.
    struct { const char* what; std::function<void(Object&)> add; float x, ray, ball; } cases[] = {
        {"box", [](Object& o) { o.add<BoxCollider>()->setSize({2, 2, 2}); }, .5f, 9, 8.5f},
        {"box's edge", [](Object& o) { o.add<BoxCollider>()->setSize({2, 2, 2}); }, 1.3f, -1, 8.6f},
        {"sphere", [](Object& o) { o.add<SphereCollider>()->setRadius(1); }, .6f, 9.2f, 10 - std::sqrt(1.5f * 1.5f - .36f)},
        {"capsule", [](Object& o) { o.add<CapsuleCollider>()->setHeight(4); }, 0, 8, 7.5f},
        {"lying capsule", [](Object& o) { o.add<CapsuleCollider>()->setHeight(4); o.get<CapsuleCollider>()->setDirection(0); }, 1.2f, 9.5f, 9},
        {"scaled box", [](Object& o) { o.setLocalScale({1, 3, 1}); o.add<BoxCollider>(); }, 0, 8.5f, 8},
        {"turned box", [](Object& o) { o.setAngles({0, 0, 45}); o.add<BoxCollider>()->setSize({2, 2, 2}); }, 0, 10 - std::sqrt(2.f), 9.5f - std::sqrt(2.f)},
        {"mesh", [](Object& o) { o.add<MeshCollider>()->setMesh(pyramid()); }, .5f, 9.5f, 9.5f - .5f * std::sqrt(2.f)},
        {"mesh on a body", [](Object& o) { o.add<Body>()->setKinematic(true); o.add<MeshCollider>()->setMesh(pyramid()); }, .5f, 9.5f, 9.5f - .5f * std::sqrt(2.f)},
    };
    for (auto& [what, add, x, ray, ball] : cases) {
        auto object = makeObject("Thing");
        object->setPosition({100, 0, 700});
        add(*object);
        RayHit hit;
        EXPECT_EQ(Physics::ray({100 + x, 10, 700}, -Up, &hit), ray > 0) << what;
        if (ray > 0) {
            EXPECT_NEAR(hit.distance, ray, .002f) << what;
            EXPECT_NEAR(hit.point.y, 10 - ray, .002f) << what;
            EXPECT_GT(hit.normal.y, .5f) << what;
        }
        ASSERT_TRUE(Physics::sphere({100 + x, 10, 700}, .5f, -Up, &hit)) << what;
        EXPECT_NEAR(hit.distance, ball, .002f) << what;
        // The point lies on the surface that was hit, so it is one radius away from where the
        // ball's middle stopped.
        EXPECT_NEAR(distance(hit.point, {100 + x, 10 - ball, 700}), .5f, .002f) << what;
        object->destroyNow();
    }
}

TEST(Queries, CountOnlyWhatIsAskedFor) {
    TestWorld town;
    auto near = block("Near", {0, 0, 2}), far = block("Far", {0, 0, 4});
    // Gives the name of the nearest hit, or an empty text if there is none.
    auto ask = [&](uint32_t layers = QueryLayers, Triggers triggers = Triggers::Ignore, Ref<Object> except = {}) {
        RayHit hit;
        return Physics::ray({}, Forward, &hit, 100, layers, triggers, except) ? hit.object->name() : "";
    };
    EXPECT_EQ(ask(), "Near");
    // Near's front is at z = 1.5, just beyond 1.4. One who only wants yes or no may pass no hit.
    EXPECT_FALSE(Physics::ray({}, Forward, nullptr, 1.4f));
    near->setTrigger(true);
    EXPECT_EQ(ask(), "Far");
    EXPECT_EQ(ask(QueryLayers, Triggers::Count), "Near");
    near->setTrigger(false);
    near->object()->setLayer("NoQuery");
    EXPECT_EQ(ask(), "Far");
    EXPECT_EQ(ask(~0u), "Far") << "layer 2 is left out, whatever the mask says";
    near->object()->setLayer("Tree");
    EXPECT_EQ(ask(layerMask({"Tree"})), "Near");
    EXPECT_EQ(ask(~layerMask({"Tree"})), "Far");
    auto player = makeObject("Player");
    // What is left out is the parent, so the exception has to reach down to the colliders of its
    // children.
    near->object()->setParent(player);
    EXPECT_EQ(ask(QueryLayers, Triggers::Ignore, player), "Far");
    far->object()->setActive(false);
    EXPECT_EQ(ask(QueryLayers, Triggers::Ignore, player), "");
}

TEST(Queries, LeaveOutWhatHoldsTheStartAndComeInAStableOrder) {
    TestWorld town;
    block("Around", {}, {2, 2, 2});
    auto second = block("Second", {0, 0, 5}), first = block("First", {0, 0, 3}), twin = block("Twin", {0, 0, 5});
    RayHit hits[8];
    // Around holds the start and is missing from the count. The others come by distance, whatever
    // order they were made in.
    ASSERT_EQ(Physics::rayAll({}, Forward, hits), 3);
    EXPECT_EQ(hits[0].collider, first);
    EXPECT_EQ(hits[1].collider, second) << "of two at one place the older one";
    EXPECT_EQ(hits[2].collider, twin);
    // The room given limits the count too: three would be hit, two are told.
    EXPECT_EQ(Physics::rayAll({}, Forward, std::span(hits, 2)), 2);

    RayHit hit;
    block("Ground", {0, -3, 0}, {9, 1, 9});
    block("Touched", {1.4f, 0, 0}, {1, 9, 1});
    // The wall begins at x = .9, so a ball of .95 overlaps it from the start. It is left out, and
    // the ball goes on down to the ground, whose top is at -2.5.
    ASSERT_TRUE(Physics::sphere({0, 0, 0}, .95f, -Up, &hit)) << "a ball may start against a wall";
    EXPECT_EQ(hit.collider->name(), "Ground");

    Ref<Collider> found[8];
    // The ball spans 3.4 to 4.6 and just reaches First, which ends at 3.5, and the two that begin
    // at 4.5. Overlaps come in the order in which the blocks were made, not by distance.
    ASSERT_EQ(Physics::overlap({0, 0, 4}, .6f, found), 3);
    EXPECT_EQ(found[0], second);
    EXPECT_EQ(found[1], first);
    EXPECT_EQ(found[2], twin);
    // The farthest blocks end at z = 5.5, which is 1.5 away.
    EXPECT_FALSE(Physics::touches({0, 0, 7}, 1.4f));
    EXPECT_TRUE(Physics::touches({0, 0, 7}, 1.6f));
}

TEST(Queries, CountPosesThatCodeHasJustWritten) {
    TestWorld town;
    auto parent = makeObject("Lift");
    auto box = block("Box", {0, 0, 50});
    box->object()->setParent(parent);
    // Lets the physics world take in the old pose. Nothing runs after this, so each answer below
    // has to pick up a change by itself.
    town.run(.1f);
    EXPECT_FALSE(Physics::touches({0, 30, 50}, .1f));
    parent->setPosition({0, 30, 0});
    EXPECT_TRUE(Physics::touches({0, 30, 50}, .1f));
    // The parent's scale acts on the child's place too: 50 * .5 = 25, and below 80 * .5 = 40.
    parent->setLocalScale({1, 1, .5f});
    EXPECT_TRUE(Physics::touches({0, 30, 25}, .1f));
    box->object()->setLocalPosition({0, 0, 80});
    EXPECT_TRUE(Physics::touches({0, 30, 40}, .1f));
    static_cast<BoxCollider&>(*box).setCenter({9, 0, 0});
    EXPECT_TRUE(Physics::touches({9, 30, 40}, .1f));
}

TEST(Queries, ACollidersOwnAnswersWorkWhileItIsOff) {
    TestWorld town;
    auto box = block("Box", {10, 0, 0}, {2, 4, 2});
    box->object()->setAngles({0, 90, 0});
    // Both turns want the same answers, so they must come from shape and pose and not from taking
    // part in the world. Turned by 90 degrees, the box still spans 9 to 11, -2 to 2 and -1 to 1.
    for (bool on : {true, false}) {
        box->object()->setActive(on);
        EXPECT_TRUE(box->holds({10.9f, 1.9f, 0}));
        EXPECT_FALSE(box->holds({10, 2.1f, 0}));
        EXPECT_LT(distance(box->closestPoint({10, 9, 0}), {10, 2, 0}), 1e-4f);
        EXPECT_LT(distance(box->bounds().high, {11, 2, 1}), 1e-3f);
    }
}
