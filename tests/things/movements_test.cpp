// Placed things that open, wave, swing and fall apart.
#include "combat/impulse.hpp"
#include "save/setting_manager.hpp"
#include "tests/editor/building.hpp"
#include "things/flag_cloth.hpp"
#include "things/movements.hpp"
#include "things/placed_text.hpp"
#include "things/stands_still.hpp"
#include "zones/door_open.hpp"
#include "zones/household.hpp"
#include "zones/switch_select_trigger.hpp"

// Takes five pieces of furniture as a builder places them and checks that the first drawer or door
// really comes forward.
TEST(Movements, WhatOneBuildsOpensTowardsWhoStandsBeforeIt) {
    enum { Fridge = 10110, Microwave = 10119, Rack = 10122, Chest = 10199, Dresser = 10197 };
    Meadow meadow;
    for (int item : {Fridge, Microwave, Rack, Chest, Dresser}) {
        auto thing = meadow.put(item);
        thing->setPose({0, 0, 0}, {});
        StandsStill::settle(*thing);                   // as it is when nobody edits it
        auto chest = thing->get<HikidasiOpen>();
        ASSERT_TRUE(chest) << item;
        EXPECT_EQ(thing->get<SwitchSelectTrigger>()->Atype, ActionSwitchType::Hikidasi) << item;
        meadow.town.run(2);
        auto drawer = chest->HikidasiTrm[0]->get<Shape>();
        // Settling may leave a shape switched off; the drawer has to keep its own, or its movement
        // could not be seen.
        ASSERT_TRUE(drawer && drawer->enabled()) << item << " would open unseen";
        // The front edge is remembered while shut, because only its way forward counts: more than
        // 15 cm along z.
        float shut = drawer->bounds().high.z;
        chest->ActionStart();
        meadow.town.run(1.5f);
        EXPECT_GT(drawer->bounds().high.z, shut + .15f) << item;
        meadow.editor->SetItemObj(0, 0);
    }
}

TEST(Movements, BuiltDoorsSlideOrTurnAsTheyAreCalled) {
    enum { Room = 10094, Fusuma = 10097, Wood = 10098, Sliding = 10099, School = 10104 };
    for (auto [item, slides] : {std::pair{Sliding, true}, {School, true}, {Fusuma, true}, {Room, false}, {Wood, false}}) {
        Meadow meadow;
        auto door = meadow.put(item)->inChildren<DoorOpen>(true);
        ASSERT_TRUE(door) << item;
        meadow.town.frames(2);
        // Some doors have only one leaf, and it may be on either side.
        auto leaf = door->DoorL ? door->DoorL : door->DoorR;
        auto [at, turn] = std::pair{leaf->localPosition(), leaf->localRotation()};
        door->OpenStart({}, true);
        // The door is moved by hand here, one DoorAnime after each frame.
        for (int frame = 0; frame < 40; frame++) meadow.town.frames(1), door->DoorAnime();
        // A sliding leaf must shift by more than 0.3 and keep its direction. A turning one must do
        // the reverse: a dot product below 0.7 means a turn of more than about 45 degrees.
        EXPECT_EQ(distance(leaf->localPosition(), at) > .3f, slides) << item;
        EXPECT_EQ(dot(leaf->localRotation() * Forward, turn * Forward) < .7f, !slides) << item;
    }
}

TEST(Movements, ABuiltHouseFallsApartAndStandsAgain) {
    for (int item : {10155, 10057, 10162}) {
        Meadow meadow;
        auto house = meadow.put(item);
        house->setPose({}, {});
        meadow.town.frames(2);
        // From 12 m away at 14 m/s the box needs less than a second, well within the 3 allowed.
        auto car = meadow.town.throwBox({0, 1, 12}, {0, 0, -14});
        // Without gravity it keeps its height of 1 and does not drop before it arrives.
        car->get<Body>()->setUsesGravity(false);
        EXPECT_TRUE(meadow.town.runUntil([&] { return !house->active(); }, 3)) << item;
        EXPECT_TRUE(World::find("Piece 1"));
        meadow.town.run(11);
        // The pieces are gone by now, but the house is only hidden: it still counts as built and
        // can be set up again.
        EXPECT_FALSE(World::find("Piece 1"));
        EXPECT_EQ(meadow.count(), 1) << "nothing built is lost";
        setUpAgain(meadow.editor->PropslistObjs.items());
        EXPECT_TRUE(house->active());
    }
}

TEST(Movements, FlagsFlyWhereTheWindBlows) {
    Meadow meadow;
    auto settings = meadow.town.add<SettingManager>("Settings");
    auto flag = meadow.put(10067);
    flag->setPose({}, {});
    Ref<Object> tip = flag->inChildren<FlagCloth>()->object();
    // Goes down from fold to fold to the last one, the free end, where the wind shows most.
    for (auto next = tip->findBelow("Fold"); next; next = next->find("Fold")) tip = next;
    float reach[2];
    for (short power : {1, 6}) {
        settings->windPower = power;
        // At 90 the wind blows towards +x, which is why the tip's x alone is measured.
        settings->windRotation = 90;
        // A second for the cloth to settle into the new wind before anything is added up.
        meadow.town.run(1);
        // Power 1 fills reach[0] and power 6 reach[1]; the sum starts at 0 here.
        float& all = reach[power == 6] = 0;            // it waves: only all its moments together tell
        for (int i = 0; i < 300; i++) {
            meadow.town.frames(1);
            all += tip->position().x;
        }
        EXPECT_GT(tip->position().x, .5f) << power;
    }
    EXPECT_GT(reach[1], reach[0]) << "stronger wind, straighter cloth";
}

TEST(Movements, TheArrowToALayoutTellsItsMetres) {
    Meadow meadow;
    auto eye = makeObject("Eye");
    eye->add<Camera>();
    eye->setTag("MainCamera");
    // The layout lies 130 m away, but the arrow floats a little nearer to it, so either of two
    // rounded numbers may be shown.
    meadow.editor->Visited = meadow.put(10062, {0, 0, 130});
    meadow.editor->SharePropsShowPosition(false);
    ASSERT_TRUE(meadow.editor->Yaji);
    meadow.town.run(.5f);
    auto words = meadow.editor->Yaji->inChildren<PlacedText>();
    ASSERT_TRUE(words);
    // More than .99 allows the arrow to be off by about 8 degrees at most.
    EXPECT_GT(dot(meadow.editor->Yaji->forward(), normalised(meadow.editor->Visited->position() - meadow.editor->Yaji->position())), .99f) << "it points elsewhere";
    EXPECT_TRUE(words->text() == "128m" || words->text() == "129m") << words->text();
    // The same call as before, with the same argument, so it has to work as a toggle.
    meadow.editor->SharePropsShowPosition(false);
    meadow.town.frames(2);
    EXPECT_FALSE(meadow.editor->Yaji) << "the same button takes it away";
}
