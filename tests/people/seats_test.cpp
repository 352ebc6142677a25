#include "people/abilities/seated_feet.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/people/walker.hpp"
#include "tests/town/small_town.hpp"

static Ref<SitObject> makeChair(Vec3 at) {
    auto chair = block(at + Up * 0.4f, {0.45f, 0.8f, 0.45f});
    auto seat = makeObject("Seat", chair);
    seat->setActive(false);
    seat->setPosition(at);
    seat->setAngles({0, 180, 0});
    seat->setLayer("Sit");
    seat->add<BoxCollider>()->setTrigger(true);
    seat->add<SitObject>()->ChairParent = chair;
    seat->setActive(true);
    return seat->get<SitObject>();
}

TEST(Seats, ThePlayerSitsDownAndGetsUpWithEverythingAsItWas) {
    TestWorld town;
    town.ground();
    auto seat = makeChair({0, 0, 1});
    auto girl = Walker::with<Sit>();
    girl.body->setTag("Player");
    girl.body->get<Sit>()->m_StartType = AbilityStartType::Manual;
    town.run(0.3f);

    auto sit = girl.body->get<Sit>();
    ASSERT_TRUE(girl.motor->TryStartAbility(sit));
    EXPECT_FALSE(seat->CanSit());
    EXPECT_TRUE(town.runUntil([&] { return sit->isSat; }, 4));
    EXPECT_TRUE(girl.body->get<Animator>()->is("Sit.Movement"));
    EXPECT_LT(length(flat(girl.at() - Vec3{0, 0, 1})), 0.02f);
    EXPECT_NEAR(girl.body->angles().y, 180, 1);

    girl.motor->TryStopAbility(sit);
    EXPECT_TRUE(seat->CanSit());
    girl.push(0, -1);
    town.run(1);
    EXPECT_NEAR(girl.at().y, 0, 0.03f);
    EXPECT_LT(girl.at().z, -0.5f);
    girl.body->setPose({0, 0, -1.5f}, {});
    girl.push(0, 1);                           // the chair is solid again
    town.run(1.5f);
    EXPECT_LT(girl.at().z, 0.7f);
}

TEST(Seats, FeetThatReachedForTheFloorAreLetGo) {
    TestWorld town;
    town.ground();
    auto seat = makeChair({0, 0, 1});
    seat->ChairParent->setPosition({0, .2f, 1});
    seat->object()->setPosition({0, 0, 1});
    auto girl = Walker::with<Sit>();
    auto sit = girl.body->get<Sit>();
    sit->m_StartType = AbilityStartType::Manual;
    sit->SetSitObject(seat);
    town.run(.3f);
    ASSERT_TRUE(girl.motor->TryStartAbility(sit));
    town.run(1);
    auto feet = girl.body->get<SeatedFeet>();
    ASSERT_TRUE(feet);
    EXPECT_NE(feet->over, 0);
    girl.motor->TryStopAbility(sit);
    EXPECT_EQ(feet->over, 0);
}

TEST(Seats, AreLeftByWalkingOffOnceTheStickHasRested) {
    TestWorld town;
    town.ground();
    makeChair({0, 0, 1})->ColliderON = true;
    auto girl = Walker::with<Sit>();
    girl.body->setTag("Player");
    auto sit = girl.body->get<Sit>();
    sit->m_StartType = AbilityStartType::Manual;
    town.run(0.3f);
    girl.push(0, 1);
    ASSERT_TRUE(girl.motor->TryStartAbility(sit));
    ASSERT_TRUE(town.runUntil([&] { return sit->isSat; }, 4));
    town.run(0.5f);
    EXPECT_TRUE(sit->IsActive());
    girl.push(0, 0);
    town.run(0.1f);
    girl.push(1, 0);
    town.run(0.1f);
    EXPECT_FALSE(sit->IsActive());
}

TEST(Seats, AreSolidAgainAlsoForWhoGoesOnToTheNextOne) {
    TestWorld town;
    town.ground();
    auto girl = Walker::with<Sit>();
    auto sit = girl.body->get<Sit>();
    sit->m_StartType = AbilityStartType::Manual;
    town.run(0.3f);
    for (auto seat : {makeChair({0, 0, 1}), makeChair({2, 0, 1})}) {
        sit->SetSitObject(seat);
        ASSERT_TRUE(girl.motor->TryStartAbility(sit));
        ASSERT_TRUE(town.runUntil([&] { return sit->isSat; }, 4));
        girl.motor->TryStopAbility(sit);
    }
    girl.push(0, -1);
    town.run(1);
    girl.body->setPose({0, 0, -1.5f}, {});
    girl.push(0, 1);
    town.run(1.5f);
    EXPECT_LT(girl.at().z, 0.7f);
}

TEST(Seats, AreTakenByOneAndLookedAtByEverybody) {
    TestWorld town;
    town.ground();
    auto seat = makeChair({0, 0, 1}), other = makeChair({2, 0, 1});
    auto first = Walker::with<Sit>().body->get<Sit>(), second = Walker::with<Sit>({0, 0, 2}).body->get<Sit>();
    for (auto& one : {first, second}) one->SetSitObject(seat);
    EXPECT_TRUE(second->CanStartAbility());
    first->StartAbility();
    town.run(1);
    EXPECT_FALSE(second->CanStartAbility());
    second->StartAbility();                    // without asking
    EXPECT_FALSE(second->IsActive());

    second->m_SitEventObject = other;
    EXPECT_TRUE(second->CanStartAbility());
    EXPECT_EQ(second->m_SitObject, seat);      // asking changes nothing
}

TEST(Seats, HaveTheirPlacesForEveryHeight) {
    TestWorld town;
    auto seat = town.add<SitObject>("Chair");
    seat->PositionSmall1 = makeObject("Small", seat->object());
    seat->SitPosition = makeObject("Usual", seat->object());
    EXPECT_EQ(seat->GetSitPosition(CharacterHeightTypeID::Small1, false, false), seat->PositionSmall1);
    EXPECT_EQ(seat->GetSitPosition(CharacterHeightTypeID::Big1, false, false), seat->SitPosition);
    seat->HowManyChair = 0;
    EXPECT_TRUE(seat->CanSit());
}

TEST(Beds, AreFreeAgainWhenSomebodyGetsUp) {
    TestWorld town;
    town.ground();
    auto bed = town.add<SleepObject>("Bed", {3, 0.4f, 0});
    bed->SleepPosition = bed->object();
    bed->PositionSmall1 = makeObject("Small", bed->object());
    EXPECT_EQ(bed->GetSitPosition(CharacterHeightTypeID::Small2), bed->PositionSmall1);

    auto girl = Walker::with<Sleep>();
    auto sleep = girl.body->get<Sleep>();
    sleep->m_StartType = AbilityStartType::Manual;
    sleep->SetSleepObject(bed);
    ASSERT_TRUE(girl.motor->TryStartAbility(sleep));
    town.run(0.5f);
    EXPECT_EQ(bed->SleepHuman, girl.body);
    EXPECT_LT(distance(girl.at(), {3, 0.4f, 0}), 0.01f);
    EXPECT_TRUE(girl.body->get<Animator>()->is("bed_01"));
    sleep->StopAbility();
    EXPECT_FALSE(bed->SleepHuman);
    town.run(1);
    EXPECT_NEAR(girl.at().y, 0, 0.03f);
}

TEST(Beds, HaveTheirPillowsUnderTheHead) {
    for (const char* path : {"Obj/Bed1", "Obj/Obj_Futon1", "Obj/Obj_Futon2"})
        for (const char* who : {"Cast/8", "Cast/48", "Cast/100"}) {
            TestWorld town;
            town.managers();
            town.ground();
            auto bed = copy(Resources::object(path), {0, 0, 0}, Quat::angles(0, 90, 0));
            auto sleeper = town.make<Sleep>(who, {0, 0, 1.2f});
            town.run(.3f);
            sleeper->SetSleepObject(bed->inChildren<SleepObject>(true));
            ASSERT_TRUE(sleeper->object()->get<RigidbodyCharacterController>()->TryStartAbility(sleeper)) << path << who;
            town.run(1.5f);
            Vec3 head = bed->toLocal(sleeper->object()->get<Animator>()->bone(Bone::Head)->position());
            EXPECT_TRUE(head.z < -.35f && head.z > -1) << path << " " << who << " " << head.z;
            EXPECT_NEAR(head.x, 0, .3f) << path << " " << who;
        }
}

TEST(Seats, ChairsBenchesAndBedsOfTheTownOfferTheirs) {
    TestWorld town;
    town.ground();
    auto bench = copy(Resources::object("Obj/ChairBenchPark"), Vec3{0, 0, 1.2f}, Quat::angles(0, 180, 0));
    EXPECT_EQ(bench->inChildren<SitObject>()->HowManyChair, 3);
    EXPECT_TRUE(copy(Resources::object("Obj/Bed1"), Vec3{20, 0, 0}, Quat{})->inChildren<SleepObject>());

    auto girl = Walker::with<Sit>({0, 0, -1});
    girl.body->setTag("Player");
    auto sit = girl.body->get<Sit>();
    sit->m_StartType = AbilityStartType::Manual;
    town.run(0.2f);
    EXPECT_FALSE(girl.motor->TryStartAbility(sit));
    girl.push(0, 1);
    town.run(1.2f);
    girl.push(0, 0);
    ASSERT_TRUE(girl.motor->TryStartAbility(sit));
    ASSERT_TRUE(town.runUntil([&] { return sit->isSat; }, 4));
    Vec3 hips = girl.body->get<Animator>()->bone(Bone::Hips)->position();
    EXPECT_NEAR(hips.y, 0.45f + 0.07f, 0.03f); // the bench, and what one sits on
    EXPECT_LT(girl.body->get<Animator>()->bone(Bone::LeftFoot)->position().y, 0.1f);   // the ankle of a foot on its toes
    EXPECT_NEAR(girl.body->angles().y, 180, 1);
}

TEST(Seats, TheActionButtonSitsThePlayerDownAndUpAgain) {
    SmallTown town("", "CharaPlayerGirl/vovuziItokoBody(Player");
    town.player->setPosition({});
    town.ground();
    copy(Resources::object("Interface/Play"));
    copy(Resources::object("Obj/ChairBenchPark"), Vec3{0, 0, 1.6f}, Quat::angles(0, 180, 0));
    auto sit = town.player->get<Sit>();
    town.run(0.3f);
    TouchControls::keyDown("W");
    town.run(1);
    TouchControls::keyUp("W");
    town.run(0.5f);
    for (bool sits : {true, false}) {
        TouchControls::keyDown("E");
        town.frames(2);
        TouchControls::keyUp("E");
        town.run(2.5f);
        EXPECT_EQ(sit->m_Active, sits);
        EXPECT_EQ(sit->isSat, sits);
    }
}
