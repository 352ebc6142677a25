/*
 * Puts a walker and a copy of the player's camera into small built scenes and checks where the
 * camera comes to stand and what its picture shows. Walls, posts and rails are blocks placed
 * around a walker at the origin, who looks along +z unless turned, so the camera belongs at
 * negative z. Time must run before a position is read, since the camera finds its place frame by
 * frame. Where it looks through something, the lens's subject tells which wall is left out and
 * whether the body is hidden.
 */
#include "platform/picture.hpp"
#include "player/camera_controller.hpp"
#include "tests/people/walker.hpp"

/// The player's own camera behind a walker.
struct Follower {
    // Each Follower copies the prefab, so turns and offsets of one test do not reach the next.
    Ref<CameraController> camera = copy(Resources::object("Camera/Player"))->get<CameraController>();

    explicit Follower(const Walker& girl) { camera->SetCharacter(girl.body); }
    Vec3 at() const { return camera->object()->position(); }
};

TEST(Camera, StandsBehindAndShowsTheWholeBody) {
    TestWorld town;
    town.ground();
    Walker girl;
    // A yaw of 90 degrees makes her face +x, so behind her is negative x.
    girl.body->setAngles({0, 90, 0});
    Follower follower(girl);
    town.run(0.5f);
    EXPECT_LT(follower.at().x, -2.5f);
    EXPECT_NEAR(follower.at().z, 0, 0.1f);
    auto lens = follower.camera->object()->get<Camera>();
    // Feet and head height are both projected, and both must fall between 10 and 85 percent of the
    // picture's height.
    for (float height : {0.f, 1.6f}) {
        Vec3 seen = lens->toScreen(girl.at() + Up * height);
        EXPECT_NEAR(seen.x, lens->size().x / 2, 30);
        EXPECT_GT(seen.y, lens->size().y * 0.1f) << height;
        EXPECT_LT(seen.y, lens->size().y * 0.85f) << height;
    }
}

TEST(Camera, NeverStandsInOrBehindAWall) {
    TestWorld town;
    town.ground();
    block({0, 2, -1.5f}, {10, 4, 0.3f});
    block({1.1f, 2, 0}, {0.3f, 4, 10});
    block({0, 2.3f, 0}, {10, 0.3f, 10});
    Walker girl;
    Follower follower(girl);
    for (int i = 0; i < 60; i++) {
        // Sixty turns of 7 degrees make 420, more than once round, while the pitch swings up and
        // down every ten frames. So the camera is pushed against the back wall, the side wall and
        // the ceiling at many angles.
        follower.camera->Turn(7, i % 20 < 10 ? 9.f : -9.f);
        town.frames(1);
        Vec3 at = follower.at(), way = at - (girl.at() + Up * 1.1f);
        EXPECT_FALSE(Physics::touches(at, 0.1f, QueryLayers, Triggers::Ignore, girl.body)) << i;
        // Clear space around the camera is not enough: it could stand free beyond the wall. The
        // ray from her chest finds that case.
        EXPECT_FALSE(Physics::ray(girl.at() + Up * 1.1f, way, nullptr, length(way), QueryLayers, Triggers::Ignore, girl.body)) << i;
    }
}

TEST(Camera, LooksThroughAWallThatLeavesItNoRoom) {
    TestWorld town;
    town.ground();
    block({0, 2, -0.5f}, {10, 4, 0.2f});
    Walker girl;
    Follower follower(girl);
    town.frames(2);
    // Start a quarter turn aside, where there is room; the sixty turns of 1.5 degrees below add up
    // to the 90 that bring it back towards the wall.
    follower.camera->Turn(-90, 0);
    town.run(1);
    for (int i = 0; i < 60; i++) {             // slowly to where the player wants it
        follower.camera->Turn(1.5f, 0);
        town.frames(1);
    }
    town.run(1);
    auto lens = follower.camera->object()->get<Camera>();
    EXPECT_LT(follower.at().z, -1);
    ASSERT_TRUE(lens->subject);
    EXPECT_GT(lens->subject->inwards.z, 0.9f);
    // The block is 0.2 m thick around z = -0.5, so the face towards her lies at -0.4; inwards
    // points from there to her side.
    EXPECT_NEAR(lens->subject->wall.z, -0.4f, 0.01f);
}

TEST(Camera, LooksPastAPostAndShowsWhoStandsBehindIt) {
    TestWorld town;
    town.ground();
    Walker girl;
    Follower follower(girl);
    auto lens = follower.camera->object()->get<Camera>();
    town.run(0.5f);
    // The distance without any obstacle is the measure for the posts below: a thin one may hide
    // her, but must not pull the camera in.
    float free = follower.at().z;
    ASSERT_TRUE(lens->subject);
    EXPECT_FALSE(lens->subject->hidden);

    auto post = block({0, 2, -1.5f}, {0.15f, 4, 0.15f});
    town.run(0.5f);
    EXPECT_NEAR(follower.at().z, free, 0.05f);
    EXPECT_TRUE(lens->subject->hidden);
    post->setPosition({0.5f, 2, -0.9f});
    post->get<BoxCollider>()->setSize({0.38f, 4, 0.38f});
    town.run(0.5f);
    EXPECT_NEAR(follower.at().z, free, 0.05f) << "a microphone beside its way";
    post->setPosition({0, 2, -1.5f});
    post->get<BoxCollider>()->setSize({3, 4, 0.15f});      // no post any more
    town.run(0.5f);
    // Now 3 m wide, the block is too broad to look past, so the camera has to come in front of it.
    EXPECT_GT(follower.at().z, -1.5f);
}

TEST(Camera, ShowsWhomOneTalksToFromWhereNoPostHidesTheirFace) {
    for (float post : {0.14f, -0.14f}) {
        TestWorld town;
        town.ground();
        Walker girl, boy;
        boy.body->setPose({0, 0, 1.1f}, Quat::angles(0, 180, 0));
        block({post, 2, 0.4f}, {0.1f, 4, 0.1f});
        Follower follower(girl);
        town.frames(2);
        follower.camera->ShowPartner(boy.body);
        // The place must be found while the clock stands still, so no step of the camera's may
        // depend on scaled time here.
        Time::setScale(0);
        town.frames(2);
        Time::setScale(1);
        // The product is negative only if camera and post are on opposite sides, which covers both
        // passes with one check.
        EXPECT_LT(follower.at().x * post, 0);
    }
}

TEST(Camera, ShowsWhoStandsBeforeAWallWholeUnlessTheyTurnedIt) {
    for (bool turned : {false, true}) {
        TestWorld town;
        town.ground();
        block({0, 2, -1.5f}, {10, 4, 0.3f});
        Walker girl;
        Follower follower(girl);
        town.frames(2);
        if (turned) follower.camera->Turn(1, 0);
        town.run(4);
        // The wall's near face is 1.35 m behind her, so more than 1.8 m over the ground cannot be
        // had straight back in front of it. A single degree turned by the player is enough to keep
        // the camera from seeking that room.
        EXPECT_EQ(length(flat(follower.at() - girl.at())) > 1.8f, !turned) << turned;
    }
}

TEST(Camera, StaysBeforeALowWallWhereThereIsRoom) {
    TestWorld town;
    town.ground();
    block({0, 0.6f, -1.7f}, {10, 1.2f, 0.2f});
    Walker girl;
    Follower follower(girl);
    town.run(2);
    EXPECT_GT(follower.at().z, -1.6f);
    EXPECT_FALSE(follower.camera->object()->get<Camera>()->subject->hidden);
}

TEST(Camera, LooksOverARailAndComesRoundAWallAtTheirBack) {
    struct { float high; bool turns; } cases[] = {{0.75f, false}, {1.35f, true}};
    for (auto [high, turns] : cases) {
        TestWorld town;
        town.ground();
        block({0, high / 2, -0.8f}, {10, high, 0.1f});
        Walker girl;
        Follower follower(girl);
        town.run(4);
        // Behind the rail of 0.75 m the camera stays beyond z = -0.8 and looks over it; at 1.35 m
        // it must come to her side instead. In neither case may it cut a hole.
        EXPECT_EQ(follower.at().z > -0.8f, turns) << high;
        EXPECT_FALSE(follower.camera->object()->get<Camera>()->subject->hidden) << high << ": a hole in it";
    }
}

TEST(Camera, RisesUntilACrestHidesNoFeetButNotOnWhoLooksUp) {
    TestWorld town;
    block({0, -0.5f, 5}, {10, 1, 10})->setLayer("Ground");
    block({0, 0.3f, -5.5f}, {10, 1.2f, 10})->setLayer("Ground");       // 0.9 m higher, just behind her
    Walker girl;
    girl.body->setPosition({0, 0, 0.3f});
    Follower follower(girl);
    town.run(2);
    // Measured a little above the soles, so that the ray does not start in the ground she stands
    // on.
    Vec3 shins = girl.at() + Up * 0.2f;
    EXPECT_FALSE(Physics::ray(shins, follower.at() - shins, nullptr, distance(shins, follower.at()), layerMask({"Ground"})));
    follower.camera->Turn(0, -60);
    town.run(2);
    EXPECT_LT(follower.at().y, 1.3f);
}

TEST(Camera, StaysAboveHemsAlsoBehindTheSmallest) {
    // The height above ground is the same limit for a body scaled to 0.45, so it may not shrink
    // with her.
    for (float size : {1.f, 0.45f}) {
        TestWorld town;
        town.ground();
        Walker girl;
        girl.body->setLocalScale({size, size, size});
        Follower follower(girl);
        town.frames(2);
        follower.camera->Turn(0, -60);
        town.run(1);
        EXPECT_GT(follower.at().y, 0.9f) << size;
    }
}

TEST(Camera, ShowsThemBesideAPageWhateverStandsThere) {
    TestWorld town;
    town.ground();
    Walker girl;
    Follower follower(girl);
    follower.camera->Aside = 0.4f;
    auto lens = follower.camera->object()->get<Camera>();
    for (bool car : {false, true}) {
        if (car) block({0.8f, 1, 0}, {0.3f, 2, 10});
        town.run(1);
        // Aside counts in picture heights, not widths: at 0.4 and a height of 1,000 pixels she
        // stands 400 to the left of the middle.
        EXPECT_NEAR(lens->toScreen(girl.at() + Up).x, lens->size().x / 2 - 0.4f * lens->size().y, 30) << car;
    }
}

TEST(Camera, ComesRoundBehindWhoWalksOnUnlessTheyTurnedIt) {
    TestWorld town;
    town.ground();
    Walker girl;
    Follower follower(girl);
    girl.push(1, 0);                           // to the right, as the test's steering sees it
    town.run(4);
    EXPECT_LT(follower.at().x, girl.at().x - 2);

    follower.camera->Turn(-90, 0);
    // Kept short on purpose of the check: right after a turn by hand the camera has to stay where
    // it was put, though she walks on towards +x.
    town.run(0.4f);
    EXPECT_LT(follower.at().z, girl.at().z - 2);
}

TEST(Camera, IsPosedWithinItsLimits) {
    TestWorld town;
    Walker girl;
    Follower follower(girl);
    auto camera = follower.camera;
    struct { Vec3 delta; bool fits; } cases[] = {{{0.5f, 0, 1}, true}, {{0.5f, 0, 6}, false}, {{0, 12, 0}, false}, {{0, -1, 0}, false}, {{0, 0, -9}, true}};
    for (auto [delta, fits] : cases) {
        camera->ForgetPosed();
        Vec3 before = camera->GetCameraOffset();
        camera->AddCameraOffset(delta);
        // An offset that does not fit is refused whole, not cut to the limit: the factor is 1 or
        // 0, so the old offset must come back unchanged.
        EXPECT_EQ(camera->GetCameraOffset(), before + delta * static_cast<float>(fits)) << delta.y << " " << delta.z;
    }
}
