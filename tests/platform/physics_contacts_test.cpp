/*
 * Checks what colliders report about each other: zones that tell enter, stay and leave, solid
 * boxes that tell when they meet and part, and pairs or layers that ignore each other. A test sets
 * up its objects, lets a TestWorld run for some simulated seconds, changes something and runs
 * again, then compares what was written down. Zones carry no body and movers carry a kinematic
 * one, which matters because two colliders without a body tell nothing. The expected lines lean on
 * order: the teller's own collider comes first in a line, and lines stand in the order in which
 * they were told.
 */
#include "platform/physics.hpp"
#include "tests/test_world.hpp"

// Writes down what its object is told: "enter Own Other".
struct Diary : Component {
    // Oldest first. Most tests compare the whole list, so a message told twice or in the wrong
    // order fails as surely as a missing one.
    std::vector<std::string> lines;
    // A copy of the latest contact, overwritten by each message; what must outlast the next one
    // has to be taken out in time.
    Contact last;
    // Runs after the line and the contact are stored, so it can use both, and it runs inside the
    // message itself. Left empty, nothing more happens.
    std::function<void()> then;

    // The names are those of the two colliders in the contact, not of the object that holds the
    // diary. A diary on a camera therefore writes "enter Eye Shop" when the collider sits on its
    // child Eye.
    void write(const char* what, const Contact& contact) {
        lines.push_back(std::string(what) + " " + contact.own->name() + " " + contact.other->name());
        last = contact;
        if (then) then();
    }
    int count(const std::string& line) const { return static_cast<int>(std::count(lines.begin(), lines.end(), line)); }

    void onTriggerEnter(const Contact& contact) override { write("enter", contact); }
    void onTriggerLeave(const Contact& contact) override { write("leave", contact); }
    void onCollisionEnter(const Contact& contact) override { write("bump", contact); }
    void onCollisionLeave(const Contact& contact) override { write("part", contact); }
};

// With a single visitor of one collider, the count of stays is a count of physics steps.
struct Patient : Component {
    int steps = 0;
    void onTriggerStay(const Contact&) override { steps++; }
};

using Lines = std::vector<std::string>;

// A zone gets no body, so its visitor has to bring one. The position is one in the world even
// under a parent: Eye, given {20, 0, 0} below a camera at {20, 0, 0}, lies on the camera and not
// at 40.
static Ref<Object> zone(const char* name, Vec3 at, Vec3 size, Ref<Object> parent = {}) {
    auto made = makeObject(name, parent);
    made->setPosition(at);
    auto box = made->add<BoxCollider>();
    box->setSize(size);
    box->setTrigger(true);
    return made;
}

// The body lets zones notice it, and being kinematic it stays where code puts it instead of
// falling out of the zone.
static Ref<Object> mover(const char* name, Vec3 at) {
    auto made = makeObject(name);
    made->setPosition(at);
    made->add<BoxCollider>();
    made->add<Body>()->setKinematic(true);
    return made;
}

TEST(Physics, ABodyFallsThroughAZoneAndBothAreTold) {
    TestWorld town;
    auto place = zone("Zone", {0, 5, 0}, {4, 1, 4});
    auto seen = place->add<Diary>();
    auto box = town.throwBox({0, 8, 0}, {});
    auto felt = box->add<Diary>();
    // A free fall covers about 4.9 t². After .4 s the box is near 7.2, above the zone's top at
    // 5.5; after .8 s near 4.9 and inside; after 1.8 s far below the zone's bottom at 4.5.
    town.run(.4f);
    EXPECT_EQ(seen->lines, Lines{});
    town.run(.4f);
    EXPECT_EQ(seen->lines, Lines{"enter Zone Box"});
    town.run(1);
    EXPECT_EQ(seen->lines, (Lines{"enter Zone Box", "leave Zone Box"}));
    EXPECT_EQ(felt->lines, (Lines{"enter Box Zone", "leave Box Zone"}));
}

// The camera's own trigger drives half of the world: trigger on trigger, moved by code, under a kinematic body.
TEST(Physics, TriggersMeetTriggersIfOneBelongsToABody) {
    TestWorld town;
    auto shop = zone("Shop", {0, 0, 0}, {4, 4, 4})->add<Diary>();
    auto wall = makeObject("Wall");
    wall->add<BoxCollider>();
    auto camera = makeObject("Camera");
    camera->setPosition({20, 0, 0});
    camera->add<Body>()->setKinematic(true);
    auto eye = zone("Eye", {20, 0, 0}, {1, 1, 1}, camera);
    auto own = eye->add<Diary>(), body = camera->add<Diary>();
    // Shop and Wall overlap from the start, and the camera is still 20 away, so a line here could
    // only come from two colliders without a body.
    town.run(.2f);
    EXPECT_EQ(shop->lines, Lines{}) << "a wall and a zone are both fixed";

    // Eye moves along as a child and now spans .5 to 1.5 in x, inside the shop, which reaches 2
    // from the origin.
    camera->setPosition({1, 0, 0});
    town.run(.1f);
    EXPECT_EQ(shop->lines, Lines{"enter Shop Eye"});
    // The line names the collider's object, Eye, but otherObject is the object of the body that
    // the collider belongs to.
    EXPECT_EQ(shop->last.otherObject, camera);
    EXPECT_EQ(own->count("enter Eye Shop"), 1);
    EXPECT_EQ(body->lines, own->lines) << "the body's object is told with its child's collider in hand";
    camera->setPosition({20, 0, 0});
    town.run(.1f);
    EXPECT_EQ(shop->lines.back(), "leave Shop Eye");
}

TEST(Physics, AZoneThatIsSwitchedOnReportsWhoStandsInItAndSwitchedOffNothing) {
    TestWorld town;
    struct { const char* what; std::function<void(Ref<Object>, bool)> set; } cases[] = {
        {"the collider", [](Ref<Object> zone, bool on) { zone->get<Collider>()->setEnabled(on); }},
        {"the object", [](Ref<Object> zone, bool on) { zone->setActive(on); }},
    };
    auto box = mover("Box", {});
    town.run(3);                               // it dozes, and is found all the same
    for (auto& [what, set] : cases) {
        auto place = zone("Zone", {}, {2, 2, 2});
        auto diary = place->add<Diary>();
        set(place, false);
        // The zone was switched off before its first step, so it has not met the box yet.
        town.run(.1f);
        EXPECT_EQ(diary->lines, Lines{}) << what;
        set(place, true);
        town.run(.1f);
        EXPECT_EQ(diary->lines, Lines{"enter Zone Box"}) << what;
        set(place, false);
        town.run(.1f);
        set(place, true);
        town.run(.1f);
        // Going off wrote no leave for the zone itself, but it did forget the box, so coming back
        // on tells a second enter.
        EXPECT_EQ(diary->lines, (Lines{"enter Zone Box", "enter Zone Box"})) << what;
        place->destroyNow();
    }
    auto diary = zone("Zone", {}, {2, 2, 2})->add<Diary>();
    town.run(.1f);
    // Now the visitor goes while the zone stays on, and this time the zone does hear a leave.
    box->destroy();
    town.run(.1f);
    EXPECT_EQ(diary->lines, (Lines{"enter Zone Box", "leave Zone Box"})) << "who is gone has left";
}

TEST(Physics, OneStaysInsideWhateverChangesAboutIt) {
    TestWorld town;
    auto diary = zone("Zone", {}, {8, 8, 8})->add<Diary>();
    auto box = mover("Box", {});
    town.run(.1f);
    auto collider = box->get<BoxCollider>();
    for (auto change : std::initializer_list<std::function<void()>>{
             [&] { collider->setSize({1, .5f, 1}); }, [&] { collider->setTrigger(true); }, [&] { collider->setTrigger(false); },
             [&] { box->setLocalScale({2, 2, 2}); }, [&] { box->setLayer(7); }, [&] { box->get<Body>()->setKinematic(false); },
             [&] { makeObject("Parent")->add<Body>(); box->setParent(World::find("Parent")); }, [&] { box->add<SphereCollider>(); }}) {
        // Every change gets a run of its own, so that a false leave and enter cannot hide behind
        // the next change. Once the body is no longer kinematic it falls for three runs, .12 s or
        // about .07, which keeps it well inside a zone that reaches 4 from its middle.
        change();
        town.run(.04f);
    }
    // One enter is for the box collider and one for the sphere; both read the same because they
    // share an object.
    EXPECT_EQ(diary->count("enter Zone Box"), 2) << "the ball that came last is a collider of its own";
    EXPECT_EQ(diary->count("leave Zone Box"), 0);
}

TEST(Physics, HandlersMayEndAnything) {
    TestWorld town;
    auto coin = zone("Coin", {}, {1, 1, 1})->add<Diary>();
    coin->then = [&] { coin->object()->setActive(false); };
    auto bomb = zone("Bomb", {}, {1, 1, 1})->add<Diary>();
    bomb->then = [&] { bomb->last.otherObject->destroyNow(); };
    auto later = zone("Later", {}, {1, 1, 1})->add<Diary>();
    auto player = makeObject("Player");
    player->add<Body>()->setKinematic(true);
    // Two colliders on one body give each zone two possible enters, so the first handler can act
    // while the second is still to come.
    player->add<SphereCollider>();
    player->add<SphereCollider>();
    town.run(.1f);
    EXPECT_EQ(coin->lines.size(), 1u) << "taken once, though two colliders touched it";
    // The first enter destroys the player, so the second sphere gets no enter, but the one that
    // was told still gets its leave.
    EXPECT_EQ(bomb->lines, (Lines{"enter Bomb Player", "leave Bomb Player"}));
    // A Ref turns false once its object is destroyed.
    EXPECT_FALSE(player);
    // Later overlaps the player as well and hears nothing, because the player is gone before its
    // turn. This needs Bomb to be told before Later, which was made after it.
    EXPECT_EQ(later->lines.size(), 0u);
}

TEST(Physics, StayingIsToldEveryStep) {
    TestWorld town;
    auto pool = zone("Pool", {}, {2, 2, 2})->add<Patient>();
    auto box = mover("Box", {});
    town.run(1);
    // One second holds about 50 steps of .02 s, and 49 fits if the first of them tells enter
    // instead of stay.
    EXPECT_NEAR(pool->steps, 49, 2);
    box->setPosition({9, 0, 0});
    int before = pool->steps;
    town.run(1);
    // The pool reaches only 1 from the origin, so a box at x = 9 is well out of it; one more stay
    // is allowed for the step that notices.
    EXPECT_LE(pool->steps, before + 1);
}

TEST(Physics, ACollisionKnowsItsPointsItsNormalAndItsSpeed) {
    TestWorld town;
    auto floor = town.ground()->add<Diary>();
    auto box = town.throwBox({0, 3, 0}, {0, -5, 0});
    auto felt = box->add<Diary>();
    Vec3 speed;
    // Only the first message counts, since a later bump or part would overwrite the contact and
    // its speed.
    felt->then = [&] { if (felt->lines.size() == 1) speed = felt->last.relativeVelocity; };
    town.run(.6f);
    ASSERT_EQ(floor->count("bump Ground Box"), 1);
    ASSERT_EQ(felt->count("bump Box Ground"), 1);
    // The box falls from 3 until its middle is .2 above the floor, which is 2.8 at a starting
    // speed of 5: sqrt(25 + 54.9) is about 8.9. The sign is positive because the speed is the
    // other's as seen from one's own side.
    EXPECT_NEAR(speed.y, std::sqrt(25 + 2 * 9.81f * 2.8f), .4f) << "the floor came up at the box";
    ASSERT_FALSE(floor->last.points.empty());
    // The normal points from the other collider towards one's own: down for the floor, up for the
    // box.
    EXPECT_NEAR(floor->last.points[0].normal.y, -1, .01f);
    EXPECT_NEAR(felt->last.points[0].normal.y, 1, .01f);
    EXPECT_NEAR(felt->last.points[0].at.y, 0, .05f);
    // The ground has no body, so there is none to hand over.
    EXPECT_EQ(felt->last.otherBody, nullptr);

    town.run(5);
    EXPECT_TRUE(box->get<Body>()->asleep());
    EXPECT_EQ(felt->lines.size(), 1u) << "it lies still";
    box->setPosition({0, 9, 0});
    town.run(.1f);
    EXPECT_EQ(felt->lines.back(), "part Box Ground");

    // From 9 the box needs about 1.3 s to land, so it touches the floor again by now. Landing may
    // have added partings of its own, hence the count before and after.
    town.run(2);
    auto parted = floor->count("part Ground Box");
    box->get<Collider>()->setEnabled(false);
    town.run(.1f);
    EXPECT_EQ(floor->count("part Ground Box"), parted + 1) << "who is switched off stands on nothing";
}

TEST(Physics, PairsAndLayersCanIgnoreEachOther) {
    TestWorld town;
    auto floor = town.ground()->get<Collider>();
    auto box = town.throwBox({0, 2, 0}, {});
    box->get<Collider>()->ignore(floor);
    box->setActive(false);
    box->setActive(true);
    town.run(1);
    // In one second it would fall 4.9, from 2 to about -2.9, if the floor lets it through.
    EXPECT_LT(box->position().y, -1) << "it outlives switching";

    // Both start resting on the floor. Only ghost changes its layer, and solid shows that the
    // others still stand.
    auto ghost = town.throwBox({3, .2f, 0}, {}), solid = town.throwBox({6, .2f, 0}, {});
    ghost->setLayer(9);
    town.run(1);
    EXPECT_NEAR(ghost->position().y, .2f, .02f);
    Physics::ignoreLayers(9, 0);
    town.run(1);
    EXPECT_LT(ghost->position().y, -1) << "also what lies on it already";
    EXPECT_NEAR(solid->position().y, .2f, .02f);
    // Undone with the numbers swapped and then asked the other way round: the pair of layers has
    // no order.
    Physics::ignoreLayers(0, 9, false);
    EXPECT_FALSE(Physics::layersIgnored(9, 0));
}

TEST(Physics, ReachesWhoIsSwitchedOffAndWhoComesAfterAFailure) {
    TestWorld town;
    auto place = zone("Zone", {}, {4, 4, 4});
    // clumsy is added first, so its exception comes before resting has been told. resting must
    // hear the enter in spite of that, and although it is disabled.
    auto clumsy = place->add<Diary>(), resting = place->add<Diary>();
    clumsy->then = [] { throw std::runtime_error("dropped the pen"); };
    resting->setEnabled(false);
    mover("Box", {});
    town.run(.1f);
    EXPECT_EQ(resting->lines, Lines{"enter Zone Box"});
    // The exception does not leave run(); its text ends up in the log.
    EXPECT_NE(town.logged().find("dropped the pen"), std::string::npos);
}

TEST(Physics, AZoneIsToldThatItsVisitorHasGoneForWhateverReason) {
    using Way = void (*)(Ref<Object> visitor);
    const std::pair<const char*, Way> ways[] = {{"its collider is switched off", [](Ref<Object> it) { it->get<Collider>()->setEnabled(false); }},
                                                {"it is put away", [](Ref<Object> it) { it->setActive(false); }},
                                                {"it is destroyed", [](Ref<Object> it) { it->destroy(); }},
                                                {"at once", [](Ref<Object> it) { it->destroyNow(); }}};
    for (auto& [how, go] : ways) {
        // A world for each way, so that no visitor or zone of an earlier turn can add a line.
        TestWorld town;
        auto      told = zone("Zone", {}, {4, 4, 4})->add<Diary>();
        auto      box = mover("Box", {});
        town.run(.1f);
        go(box);
        town.run(.1f);
        EXPECT_EQ(told->lines, (Lines{"enter Zone Box", "leave Zone Box"})) << how;
    }
}

TEST(Physics, WhoIsSwitchedOffAndOnAgainHasLeftAndComesAnew) {
    TestWorld town;
    auto told = zone("Zone", {}, {4, 4, 4})->add<Diary>();
    auto box = mover("Box", {});
    town.run(.1f);
    // No step runs between off and on, so the next one finds the box just where it was. The switch
    // itself must count as leaving, and the leave must be told before the new enter.
    box->setActive(false);
    box->setActive(true);
    town.run(.1f);
    EXPECT_EQ(told->lines, (Lines{"enter Zone Box", "leave Zone Box", "enter Zone Box"}));
}

// A cart with a rider: the rider's hand is the rider's, not the cart's.
TEST(Physics, ACollidersBodyIsTheNextOneAbove) {
    TestWorld town;
    // The zone spans 4.5 to 5.5 in height. Cart and rider end at .5 and 2.5, so only the hand
    // reaches it.
    auto diary = zone("Zone", {0, 5, 0}, {1, 1, 1})->add<Diary>();
    auto cart = mover("Cart", {}), rider = mover("Rider", {0, 2, 0});
    auto own = cart->add<Diary>(), told = rider->add<Diary>();
    rider->setParent(cart);
    auto hand = makeObject("Hand", rider);
    hand->setPosition({0, 5, 0});
    hand->add<SphereCollider>();
    town.run(.1f);
    ASSERT_EQ(diary->lines, Lines{"enter Zone Hand"});
    // Going up from Hand, the rider's body comes first. The cart is further up and hears nothing,
    // though the rider is its child.
    EXPECT_EQ(diary->last.otherObject, rider);
    EXPECT_EQ(told->lines, Lines{"enter Hand Zone"});
    EXPECT_EQ(own->lines, Lines{});
}

// As the limbs of somebody who falls limp and gets up again.
TEST(Physics, WhatIsABodyByItselfForAWhileMeetsItsOwnerOnlyThen) {
    TestWorld town;
    auto girl = mover("Girl", {});
    // The foot lies inside the girl's box, but without a body of its own it belongs to hers, and
    // colliders of one body do not meet.
    auto foot = zone("Foot", {}, {.2f, .2f, .2f}, girl);
    auto told = foot->add<Diary>();
    for (bool limp : {false, true, false, true, false}) {
        if (limp) foot->add<Body>()->setKinematic(true);
        else if (auto own = foot->get<Body>()) own->destroy();
        town.run(.1f);
        // The exchange empties the diary for the next turn. last.own is unset until a first
        // message has come, so the first turn expects nothing; after that enter and leave
        // alternate with limp.
        EXPECT_EQ(std::exchange(told->lines, {}), told->last.own ? Lines{limp ? "enter Foot Girl" : "leave Foot Girl"} : Lines{});
    }
}
