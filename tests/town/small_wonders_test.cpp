// What stands about in town and answers whoever comes near.
#include "combat/health.hpp"
#include "combat/weapon_manager.hpp"
#include "inventory/inventory.hpp"
#include "inventory/item_get_trigger.hpp"
#include "music/played_sound.hpp"
#include "npc/student_manager.hpp"
#include "platform/navigation.hpp"
#include "platform/sound.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_places.hpp"
#include "zones/door_open.hpp"

TEST(SmallWonders, ComeAndGoWithTheirVisitor) {
    struct { const char *where, *what; Vec3 near; bool shown; } all[] = {
        {"/Finds/Campfire", "Fire", {-126.3f, -5.1f, -263.4f}, true},
        {"/Finds/Tunnel mushrooms", "Morel", {165, .1f, 386}, true},
        {"/Zones", "Hikers from afar", {-347, 27.8f, 522}, false},
    };
    Driver it;
    for (auto& [where, what, near, shown] : all) {
        auto thing = World::find(where)->find(what);
        ASSERT_TRUE(thing) << what;
        // Far, near and far again, so that both the coming and the going are seen.
        for (bool there : {false, true, false}) {
            it.stand(there ? near : Vec3{56.6f, .1f, -100}, 0);
            it.run(1.5f);
            // One comparison serves both kinds. The campfire (true) is seen from near and not from
            // far; the hikers (false) are the other way about, as false == false from afar gives
            // true.
            EXPECT_EQ(thing->activeSelf(), there == shown) << what << (there ? " from close by" : " from far away");
        }
    }
    // The loop ends far away, where the morel is switched off, so the visitor comes back to it.
    // Its place is noted before it dies, to look for the coin there.
    it.stand({165, .1f, 386}, 0);
    auto morel = World::find("/Finds/Tunnel mushrooms")->find("Morel");
    Vec3 at = morel->position();
    morel->get<Health>()->InstantDeath();
    it.run(.3f);
    auto coins = World::all<ItemGetTrigger>();
    EXPECT_TRUE(std::ranges::any_of(coins, [&](auto& coin) { return distance(coin->object()->position(), at) < 1.5f; })) << "it leaves a coin";
    TownPlaces::now().HideTunnelEnemies();
    for (auto& one : StudentManager::Instance->EnemysTunnel) EXPECT_FALSE(one->activeSelf()) << one->name();
}

TEST(SmallWonders, WhatIsInAClosetIsTakenOnceItIsOpen) {
    Driver it;
    auto   closet = World::find("LostProperty");
    ASSERT_TRUE(closet);
    auto coin = closet->findBelow("Coin");
    // .95 in front of the closet, whichever way it is turned, and half a turn round so as to face
    // it.
    it.stand(closet->toWorld({0, .05f, .95f}), closet->angles().y + 180);
    it.run(.5f);
    EXPECT_TRUE(coin) << "not through its doors";
    it.press("E", .1f);
    // The coin may be gone altogether or just switched off; either counts as taken.
    EXPECT_TRUE(it.runUntil([&] { return !coin || !coin->active(); }, 5));
}

TEST(SmallWonders, ThePolicesHammerHangsFromTheBeltUntilItIsDrawn) {
    TestWorld town;
    town.ground();
    auto kinds = town.add<WeaponManager>();
    kinds->Katana = town.add<HeldItemType>();
    auto bag = town.make<Inventory>("Cast/136");
    town.run(.3f);
    auto hammer = bag->object()->findBelow("BodyAcce");
    ASSERT_TRUE(hammer);
    EXPECT_TRUE(hammer->activeSelf());
    // No frame runs before the next check, so equipping must hide the hammer at once.
    bag->EquipItem(kinds->Katana);
    EXPECT_FALSE(hammer->activeSelf());
}

TEST(SmallWonders, InstrumentsArePlayedFromWhereOneCanStandAndSound) {
    constexpr float shoulders = 1.2f, wide = .25f;
    static const uint32_t walls = layerMask({"Default", "Building", "Room", "Stairs", "Fence"});
    Driver it;
    auto   all = World::all<PlayedSound>();
    EXPECT_GT(all.size(), 8u);
    for (auto& one : all) {
        Vec3 at = one->object()->position();
        std::array<Ref<Collider>, 4> wall;
        // Tries a space of .25 at shoulder height against those layers. The instrument's own
        // parent is left out, or it would count as its own wall. ADD_FAILURE does not stop the
        // test, so one run names all the places that fail.
        if (Physics::overlap(at + Up * shoulders, wide, wall, walls, Triggers::Ignore, one->object()->parent()))
            ADD_FAILURE() << one->object()->parent()->name() << " at " << at.x << " " << at.y << " " << at.z << " is played from inside " << wall[0]->object()->name();
        EXPECT_TRUE(Navigation::nearest(at, 1.5f, nullptr)) << "nobody gets to " << one->object()->parent()->name() << " at " << at.x << " " << at.y << " " << at.z;
        EXPECT_TRUE(Clip::known(one->Sound)) << one->Sound;
    }
}
