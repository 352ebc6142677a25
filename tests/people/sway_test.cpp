#include "people/body/is_rendered.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_status.hpp"
#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "tests/test_world.hpp"

namespace {
struct Ribbon {
    TestWorld        town;
    Ref<YureManager> all;
    Ref<YureBone>    bone;

    Ribbon() {
        auto root = makeObject("Ribbon");
        root->setActive(false);
        auto top = makeObject("Top", root);
        auto end = makeObject("End", top);
        end->setLocalPosition({0, -0.2f, 0});
        bone = top->add<YureBone>();
        bone->child = end;
        bone->springForce = {};
        all = root->add<YureManager>();
        root->setActive(true);
        town.frames(2);
    }
};
}

TEST(SwayingParts, HangStillAndFollowLate) {
    Ribbon ribbon;
    ribbon.town.frames(30);
    EXPECT_NEAR(angleBetween(ribbon.bone->object()->rotation(), {}), 0, 0.1f);
    ribbon.all->object()->move({0.1f, 0, 0});
    ribbon.town.frames(1);
    EXPECT_GT(angleBetween(ribbon.bone->object()->rotation(), {}), 10);
    ribbon.town.frames(300);
    EXPECT_LT(angleBetween(ribbon.bone->object()->rotation(), {}), 1);
}

TEST(SwayingParts, RecoverFromATipOnTheBone) {
    Ribbon ribbon;
    auto&  bone = *ribbon.bone;
    bone.currTipPos = bone.prevTipPos = bone.object()->position();
    bone.stiffnessForce = 0;
    ribbon.town.frames(3);
    EXPECT_NEAR(distance(bone.currTipPos, bone.object()->position()), 0.2f, 0.001f);
}

TEST(SwayingParts, APonytailLagsBehindAndShortHairStays) {
    TestWorld town;
    auto      swings = town.make<CharacterStatus>("Cast/1"), still = town.make<CharacterStatus>("Cast/2", {3, 0, 0});
    town.frames(30);
    auto tail = swings->object()->inChildren<YureBone>();
    ASSERT_TRUE(tail);
    EXPECT_FALSE(still->object()->inChildren<YureBone>());
    Quat before = tail->object()->localRotation();
    swings->object()->move({0, 0, 0.15f});
    town.frames(1);
    EXPECT_GT(angleBetween(tail->object()->localRotation(), before), 5);
}

static Vec3 hangsTowards(YureBone& hair) { return normalised(hair.child->position() - hair.object()->position()); }

TEST(SwayingParts, HairHangsDownWhateverTheBodyDid) {
    TestWorld town;
    auto      who = town.make<CharacterStatus>("Cast/1", {0, 5, 0});
    auto      view = who->object()->inChildren<IsRendered>();
    auto      tail = who->object()->inChildren<YureBone>();
    town.frames(30);
    view->onUnseen();
    town.frames(1);
    who->object()->move({0, -0.5f, 0});                 // she kneels down while nobody looks
    view->onSeen();
    town.frames(1);
    EXPECT_LT(hangsTowards(*tail).y, -0.95f);
    who->object()->setRotation(Quat::angles(150, 0, 0));
    town.frames(60);
    EXPECT_LT(hangsTowards(*tail).y, -0.5f);
}

TEST(SwayingParts, HairAndRibbonsFlyWithTheWind) {
    TestWorld town;
    auto      tail = town.make<CharacterStatus>("Cast/1", {0, 5, 0})->object()->inChildren<YureBone>();
    for (float side : {1.f, -1.f}) {
        TownWear::now().wind = {side, 0, 0};
        town.frames(60);
        float blown = 0;                                // over a second: it comes in gusts
        for (int i = 0; i < 30; i++) {
            town.frames(1);
            blown += hangsTowards(*tail).x * side / 30;
        }
        EXPECT_GT(blown, .05f) << side;
    }
    TownWear::now() = {};
}

TEST(SwayingParts, LongHairStaysOnTheBackOfWhoeverBends) {
    TestWorld town;
    auto      who = town.make<CharacterStatus>("Cast/36", {0, 5, 0});
    auto      head = who->object()->findBelow("Head");
    auto      hair = head->findBelow("BackHair")->get<YureBone>();
    who->object()->setRotation(Quat::angles(80, 0, 0));
    town.frames(60);
    EXPECT_LT(dot(hangsTowards(*hair), head->forward()), 0.2f);
}
