#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "tests/people/person.hpp"
#include "town/town_player.hpp"

namespace {
/// A leader and a friend who follows her, on a wide floor.
struct Walk {
    TestWorld town;
    Ref<SystemManager>   clock = clockOnly(town);
    Ref<CharacterStatus> leader, companion;
    Ref<CharacterAI>     mind;

    Walk() {
        town.ground();
        leader = town.make<CharacterStatus>("Cast/4");
        leader->object()->setTag("Player");
        companion = town.make<CharacterStatus>("Cast/20", {0.8f, 0, 0});
        TownPlayer::now().m_Character = TownPlayer::now().m_Charactertransform = leader->object();
        TownPlayer::now().m_CharacterStatus = leader;
        town.run(0.2f);
        mind = companion->m_CharacterAI;
        mind->VisibleAlways = true;
        mind->DefendStart(leader->object(), true, true);
        town.run(0.2f);
    }

    Ref<SitObject> chair(Vec3 at) {
        auto place = makeObject("Chair");
        place->setPosition(at);
        place->setLayer("Sit");
        place->add<BoxCollider>()->setTrigger(true);
        return place->add<SitObject>();
    }
    template<class T> static void begin(CharacterStatus& who, Ref<T> ability) { who.m_Controller->TryStartAbility(ability); }
};
}

TEST(Companions, WalkAtTheSideOfTheirLeader) {
    Walk walk;
    Object& leader = *walk.leader->object(), &companion = *walk.companion->object();
    walk.town.runUntil([&] {
        leader.move({0, 0, 0.03f});
        return leader.position().z > 6;
    }, 10);
    EXPECT_GT(companion.position().x - leader.position().x, 0.7f);
    EXPECT_LT(distance(companion.position(), leader.position()), 3.5f);
}

TEST(Companions, KeepAtArmsLengthFromWhoeverStandsThere) {
    Walk walk;
    walk.town.run(1);
    Object& companion = *walk.companion->object();
    auto stranger = walk.town.make<CharacterStatus>("Cast/30", companion.position() + Vec3{.4f, 0, 0});
    walk.town.run(4);
    EXPECT_GT(distance(flat(companion.position()), flat(stranger->object()->position())), .8f);
    EXPECT_LT(distance(companion.position(), walk.leader->object()->position()), 3.5f);
}

TEST(Companions, SitDownBesideTheirLeaderAndGetUpWhenSheLeaves) {
    Walk walk;
    auto hers = walk.chair({0, 0, 0.5f}), beside = walk.chair({1, 0, 0.5f});
    walk.town.frames(2);
    auto sit = walk.leader->object()->get<Sit>(), sitsToo = walk.companion->object()->get<Sit>();
    sit->SetSitObject(hers);
    Walk::begin<Ability>(*walk.leader, sit);
    EXPECT_TRUE(walk.town.runUntil([&] { return sitsToo->isSat; }, 8));
    EXPECT_EQ(sitsToo->m_SitObject, beside);

    sit->StopAbility(true);
    walk.leader->m_Controller->SetPosition({0, 0, -9});
    EXPECT_TRUE(walk.town.runUntil([&] { return !sitsToo->IsActive(); }, 4));
}

TEST(Companions, LieDownInABedOfTheirOwn) {
    Walk walk;
    auto bed = [&](Vec3 at) {
        auto place = makeObject("Bed");
        place->setPosition(at);
        place->setLayer("Sit");
        place->add<BoxCollider>()->setTrigger(true);
        return place->add<SleepObject>();
    };
    auto hers = bed({0, 0.3f, 1}), other = bed({1.6f, 0.3f, 1});
    walk.town.frames(2);
    auto sleep = walk.leader->object()->get<Sleep>(), sleepsToo = walk.companion->object()->get<Sleep>();
    sleep->SetSleepObject(hers);
    Walk::begin<Ability>(*walk.leader, sleep);
    EXPECT_TRUE(walk.town.runUntil([&] { return sleepsToo->IsActive(); }, 8));
    EXPECT_EQ(sleepsToo->m_SleepObject, other);
}
