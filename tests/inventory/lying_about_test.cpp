// Things and coins that lie about in the true town: taken once, and gone in the saved game too.
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/pickup_item_active_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/save/played_game.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "zones/door_open.hpp"

namespace {
struct Finder : PlayedGame {
    CharacterStatus& me() { return *TownPlayer::now().m_CharacterStatus; }
    // Sets the player down on the thing itself, without a walk, then lets 0.4 seconds pass.
    // Callers look at the result at once, so a touch must have worked by then.
    void goTo(const Object& thing) {
        TownPlayer::now().m_CharacterController->SetPosition(thing.position());
        run(0.4f);
    }
    void press(const char* key) {
        TouchControls::keyDown(key);
        frames(2);
        TouchControls::keyUp(key);
        run(0.2f);
    }
};

/// The safe that it lies in, if any: it opens once and for all.
Ref<DoorOpen> safeAround(const Object& thing) {
    // Only doors with TriggerOFF_AfterOpen set count, and only within 0.3 of the thing. The first
    // match is returned; an empty Ref means that no safe is around it.
    for (auto& door : World::all<DoorOpen>())
        if (door->TriggerOFF_AfterOpen && distance(door->object()->position(), thing.position()) < 0.3f) return door;
    return {};
}

/// On the ground, where feet get to; in a safe, before its door.
void expectInReach(const Object& thing) {
    Vec3   foothold, from = thing.position();
    RayHit ground;
    // A thing in a safe is judged from 0.6 before it; the foothold must then be within 0.8 of that
    // spot.
    if (auto safe = safeAround(thing)) from += safe->object()->forward() * 0.6f;
    EXPECT_TRUE(Navigation::nearest(from, 0.8f, &foothold)) << "nobody gets there";
    // The ray starts above the thing, so one sunk into the floor is noticed too. A failed ASSERT
    // leaves only this helper, and the caller goes on to the next thing.
    ASSERT_TRUE(Physics::ray(thing.position() + Up, -Up, &ground, 4));
    EXPECT_NEAR(ground.point.y, thing.position().y, 0.06f) << ground.object->name() << " stands there";
}
}

TEST(LyingAbout, IsFoundTakenAndStaysTaken) {
    Finder town;
    town.enter("New");
    // These lists are copies from the town as it is now. After loading they are fetched again, and
    // their order must be the same, because the later checks go by index.
    auto coins = MoneyActiveManager::Instance->Moneys;
    auto things = PickupItemActiveManager::Instance->Items;
    ASSERT_GE(coins.size(), 10u);
    ASSERT_GE(things.size(), 8u);
    for (auto& all : {coins, things})
        for (auto& thing : all) {
            SCOPED_TRACE(thing->name());
            expectInReach(*thing);
        }

    // Takes numbers 1, 4, 7 and so on, those with i % 3 == 1; the check after loading relies on
    // the same rule.
    for (size_t i = 1; i < coins.size(); i += 3) {     // the others stay where they are
        int had = town.me().Money;
        town.goTo(*coins[i]);
        EXPECT_EQ(town.me().Money - had, coins[i]->get<ItemGetTrigger>()->amount) << coins[i]->name();
        EXPECT_FALSE(coins[i]->active());
    }
    for (size_t i = 0; i < 5; i++) {
        auto item = things[i]->get<ItemSub>();
        town.goTo(*things[i]);
        // What a touch has already taken is inactive by now; E is for those still lying there.
        if (things[i]->active()) town.press("E");
        EXPECT_FALSE(things[i]->active()) << things[i]->name();
        EXPECT_EQ(std::ranges::count(town.me().items, item), 1) << things[i]->name();
    }
    TrophyManager::Instance->MissionClear(TrophyID::SitMySeat);
    town.saveAndLeave();

    town.enter("Load");
    coins = MoneyActiveManager::Instance->Moneys;
    things = PickupItemActiveManager::Instance->Items;
    for (size_t i = 0; i < coins.size(); i++) EXPECT_EQ(coins[i]->active(), i % 3 != 1) << coins[i]->name();
    for (size_t i = 0; i < things.size(); i++) EXPECT_EQ(things[i]->active(), i >= 5) << things[i]->name();
    EXPECT_EQ(town.me().items.size(), 5);
    EXPECT_TRUE(TrophyManager::Instance->MissionCheck(TrophyID::SitMySeat));
}

TEST(LyingAbout, WhatIsInASafeIsTakenOnceItIsOpen) {
    Finder town;
    town.enter("New");
    auto& coins = MoneyActiveManager::Instance->Moneys;
    auto  coin = std::ranges::find_if(coins, [](auto& one) { return static_cast<bool>(safeAround(*one)); });
    ASSERT_NE(coin, coins.end());
    auto safe = safeAround(**coin);
    // Puts the player a given distance before the safe, along its forward direction, and lets a
    // touch take effect.
    auto stepUp = [&](float before) {
        TownPlayer::now().m_CharacterController->SetPosition(safe->object()->position() + safe->object()->forward() * before);
        town.run(0.4f);
    };
    stepUp(0.95f);
    EXPECT_TRUE((*coin)->active()) << "through the door";
    safe->OpenStart(TownPlayer::now().m_Character, true);
    town.run(3);
    stepUp(0.7f);
    EXPECT_FALSE((*coin)->active());
}

TEST(LyingAbout, APrizeWaitsOnTheSchoolRoofForWhoeverDrivesThere) {
    // A car that is not being driven wins nothing, just like a player on foot. With a driven car,
    // wonBefore decides which of the two objects appears: MoneyObj the first time, MoneyObjAfter
    // later.
    struct { const char* tag; bool drives, wonBefore, first, later; } cases[] = {
        {"Player", false, false, false, false}, {"Car", false, false, false, false}, {"Car", true, false, true, false}, {"Car", true, true, false, true},
    };
    for (auto& it : cases) {
        SCOPED_TRACE(it.tag + std::to_string(it.drives) + std::to_string(it.wonBefore));
        SmallTown town;
        auto      roof = town.add<BoxCollider>("Roof", {0, 50, 0});
        roof->setTrigger(true);
        auto prize = roof->object()->add<MoneyActiveTrigger>();
        prize->CarOnly = true;
        // The loop goes over pointers so that the new objects land in the trigger's own fields.
        // Both start inactive, so one that is active at the end was switched on by the trigger.
        for (auto money : {&prize->MoneyObj, &prize->MoneyObjAfter}) {
            *money = makeObject("Money");
            (*money)->setActive(false);
        }
        if (it.wonBefore) TrophyManager::Instance->MissionClear(TrophyID::CarSchoolRoof);
        TownVehicles::now().DriveModeNow = it.drives;
        town.throwBox({0, 50.2f, 0}, {})->setTag(it.tag);
        town.run(0.2f);
        EXPECT_EQ(prize->MoneyObj->active(), it.first);
        EXPECT_EQ(prize->MoneyObjAfter->active(), it.later);
    }
}
