/*
 * Builds things with the editor, saves them, removes or spoils something, loads again and compares
 * what stands. Room is a furnished meadow that can describe itself as text, so before and after
 * are compared as strings. With ItemPropsSaveLoad the first argument chooses saving or loading and
 * the second whether loaded things replace those present; SaveSlotNum picks the file, ItemProps0
 * for slot 0. Loading is spread over frames while isLoading is set, so a test has to let frames
 * run before it looks at the result.
 */
#include "tests/editor/building.hpp"

#include "editor/layout_file.hpp"
#include "editor/made_item.hpp"
#include "effects/anime_rotate.hpp"
#include "platform/files.hpp"
#include "platform/heap.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "tests/town/resting_town.hpp"
#include "things/color_changed_script.hpp"
#include "things/placed_text.hpp"
#include "things/pointers.hpp"
#include "things/prop_shape.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "zones/household.hpp"

#include <csignal>
#include <sys/resource.h>

namespace {
/// A meadow with a room of six things on it.
struct Room : Meadow {
    // The text of the dialog, where tests read what the player is told.
    Ref<Text> told;

    Room() {
        auto dialog = town.add<CanvasSerihuLongManager>("Dialog");
        told = dialog->Sname = makeObject("Words")->add<Text>();
        town.frames(1);
        auto chair = put(Chair, {1.25f, 0, 3});
        chair->setAngles({0, 33, 0});
        chair->setLocalScale({-1, 2, 1});
        // No prop is named here, so the call works on the one put last. The calls with an empty
        // object below work on the cube in the same way.
        editor->SetItemColor({0, .5f, 1, 1});
        auto sign = put(Letters, {0, 2, 0});
        sign->inChildren<PlacedText>()->setText("[ColOFF] ようこそ");
        auto ball = put(Ball, {4, .5f, 0});
        editor->SetItemPropsPhysics(true, ball);
        editor->SetItemPropsHitCamera(true, ball);
        editor->ChangeMaterial(put(Cube, {0, 0, 5}), static_cast<int>(PropsMateType::WoodMokume03));
        editor->ChangeMaterialUV({}, 2, 3, false);
        editor->ChangeMaterialUVoffset({}, .5f, 0, false);
        put(Beam, {3, 0, 5})->inChildren<AnimeRotate>(true)->speed = 7;
        put(Pole, {6, 0, 5});
        editor->ChangeDeformationAmount(true);
        editor->PropsTitles[0] = "Room";
    }
    // Describes the props in list order, so a changed order counts as a difference too. Positions
    // and sizes are rounded to three decimals and the turn to one, which hides the small errors of
    // a round trip. Adding 0.f turns a negative zero into zero, which would otherwise print as
    // -0.000.
    std::string stands() const {
        std::string all;
        // Position and size are those in the world, so moving a prop below another parent does not
        // change its line as long as it stays where it is.
        for (auto& prop : editor->PropslistObjs) {
            Vec3 at = prop->position(), size = prop->scale();
            char line[200];
            std::snprintf(line, sizeof line, "%d at %.3f %.3f %.3f turned %.1f size %.3f %.3f %.3f %s %d%s\n", prop->get<ItemSub>()->value, at.x + 0.f, at.y + 0.f, at.z + 0.f,
                          prop->angles().y + 0.f, size.x, size.y, size.z, layerName(prop->layer()).c_str(),
                          prop->get<Body>() && !prop->get<Body>()->isKinematic(), prop->inChildren<PlacedText>() ? prop->inChildren<PlacedText>()->text().c_str() : "");
            all += line;
            if (auto paint = prop->get<ColorChanged2Script>()) {
                std::snprintf(line, sizeof line, "material %d %d laid %.2f %.2f from %.2f %.2f\n", paint->MateChanged, static_cast<int>(paint->mateType), paint->Tiling.x, paint->Tiling.y, paint->Offset.x, paint->Offset.y);
                all += line;
            }
            if (auto shape = prop->get<PropShape>()) all += "bent by " + std::to_string(shape->weight) + "\n";
            if (auto spin = prop->inChildren<AnimeRotate>(true)) all += "spins at " + std::to_string(spin->speed) + "\n";
        }
        return all;
    }
    // Gives up after 200 frames, so a load that does not end fails the test instead of hanging it.
    // Afterwards the clock has to run at normal speed again.
    void load(bool replace = true) {
        editor->ItemPropsSaveLoad(false, replace);
        for (int i = 0; i < 200 && editor->isLoading; i++) town.frames(1);
        EXPECT_FALSE(editor->isLoading);
        EXPECT_EQ(Time::scale(), 1);
    }
};
}

TEST(PropsLayouts, ARoomComesBackAsItWas) {
    Room room;
    auto stood = room.stands();
    for (int again = 0; again < 2; again++) {          // also what was saved twice, or while it was paused
        Time::setScale(0);
        room.editor->ItemPropsSaveLoad(true, true);
        room.editor->ItemPropsSaveLoad(true, true);
        Time::setScale(1);
        // The meadow is emptied first, so what stands after the load cannot be left over from
        // before.
        room.editor->DestroyItemProps(true, false);
        EXPECT_EQ(room.count(), 0);
        room.load();
        EXPECT_EQ(room.stands(), stood);
        EXPECT_TRUE(room.editor->PropslistObjs[0]->get<ColorChanged2Script>()->Changed);
    }
    // Without replacing, the six things stay and the loaded ones follow them in the list, so the
    // description is the same text twice.
    room.load(false);
    EXPECT_EQ(room.stands(), stood + stood) << "kept, and the same once more";
}

// Everything made larger at once comes back as large.
TEST(PropsLayouts, WhatGrewTogetherComesBackAsLarge) {
    Room room;
    auto& it = *room.editor;
    // From here on, scaling and turning work on the whole room at once. The size that has to come
    // back is the one in the world, which stands reads with scale().
    it.PropsAllEdit = true;
    it.PropsParentTrmSetPlayerPos();
    for (int i = 0; i < 20; i++) it.SetItemScaleXYZ(-1, true, false, {});
    it.SetItemRotateAdd(0, 450, 0);
    auto stood = room.stands();
    it.ItemPropsSaveLoad(true, true);
    EXPECT_EQ(room.stands(), stood) << "saving moves nothing";
    room.load();
    EXPECT_EQ(room.stands(), stood);
}

TEST(PropsLayouts, CurtainsStayShutAndBeamsKeepTheirStyle) {
    constexpr int curtain = 10074;
    Meadow meadow;
    auto& it = *meadow.editor;
    meadow.put(curtain)->get<CurtainOpen>()->CloseInstant();
    meadow.put(Beam, {3, 0, 0});
    // Gives the beam another style. The size of its cover is measured after that, as the sign by
    // which the style is recognised once it is loaded.
    it.ChangeItemPropsObjType(2, 1);
    Vec3 cone = it.PropslistObjs[1]->get<ItemSub>()->CoverObj->localScale();
    it.ItemPropsSaveLoad(true, true);
    it.ItemPropsSaveLoad(false, true);
    for (int i = 0; i < 200 && it.isLoading; i++) meadow.town.frames(1);
    ASSERT_EQ(meadow.count(), 2);
    EXPECT_FALSE(it.PropslistObjs[0]->get<CurtainOpen>()->Open);
    EXPECT_LT(distance(it.PropslistObjs[1]->get<ItemSub>()->CoverObj->localScale(), cone), .001f);
    it.ItemPropsObjTypeNumText = meadow.town.add<Text>("Style");
    // Index 1 is the beam, which was put second. Selecting it shows its style number, so the
    // number has to be restored along with the look.
    it.SetSelectedProps(1, false, true);
    EXPECT_EQ(it.ItemPropsObjTypeNumText->text, "2");
}

// Cars stay cars, and a mushroom that fights goes on fighting.
TEST(PropsLayouts, EverythingThatCanBePlacedComesBackAsThat) {
    // Describes one prop by what its page can change and by how it collides. Its position is left
    // out, so a copy may stand elsewhere and still give the same text.
    auto state = [](const Object& prop) {
        auto        body = prop.get<Body>();
        std::string all = prop.tag() + " on " + layerName(prop.layer()) + (body ? body->isKinematic() ? ", still" : ", loose" : "") + (body && body->enabled() ? ", moves" : "");
        for (auto& part : prop.allInChildren<Collider>()) all += part->enabled() ? part->isTrigger() ? " zone" : " solid" : " off";
        // Rounds to hundredths, so a speed of .7 is written as 70 and small float errors make no
        // difference.
        auto tell = [&](const char* what, float value) { all += std::string(", ") + what + " " + std::to_string(std::lround(value * 100)); };
        if (auto& cover = prop.get<ItemSub>()->CoverObj) tell("covered", cover->activeSelf());
        if (auto head = prop.inChildren<RotateHeadScript>(true)) tell("looks", head->GetRotate());
        if (auto spin = prop.inChildren<AnimeRotate>(true)) tell("spins", spin->speed);
        if (auto moves = prop.get<Animator>()) tell("moves", moves->Speed);
        if (auto text = prop.inChildren<PlacedText>(true)) all += text->text() + (text->outlined() ? " outlined" : ""), tell("written in", text->colour().g);
        tell("turned", prop.forward().x);
        tell("wide", prop.scale().x);
        // Without a second colour this writes -100, which no green between 0 and 1 can give.
        if (auto paint = prop.get<ColorChanged2Script>(); paint->Changed) tell("first colour", paint->color.g), tell("second colour", paint->hasColor2 ? paint->color2.g : -1);
        return all;
    };
    auto change = [](const Object& prop) {             // as its page could
        if (auto& cover = prop.get<ItemSub>()->CoverObj) cover->setActive(!cover->activeSelf());
        if (auto head = prop.inChildren<RotateHeadScript>(true)) {
            Vec3 angles = head->object()->localAngles();
            // mJiku serves as the index of the axis to change; the other two angles stay as they
            // are.
            angles[static_cast<int>(head->mJiku)] = 30;
            head->object()->setLocalAngles(angles);
        }
        if (auto spin = prop.inChildren<AnimeRotate>(true)) spin->speed = .7f;
        if (auto moves = prop.get<Animator>()) moves->Speed = .5f;
        auto paint = prop.get<ColorChanged2Script>();
        // A sign has its colour in PlacedText, other props in ColorChanged2Script; the else
        // belongs to this if.
        if (auto text = prop.inChildren<PlacedText>(true)) text->setText("Hello"), text->setOutlined(true), text->setColour({0, .8f, 0, 1});
        else paint->Changed = paint->hasColor2 = true, paint->color = {1, .4f, 0, 1}, paint->color2 = {0, .6f, 1, 1};
        // The casts are valid because the props themselves are not const, just the reference
        // passed in.
        const_cast<Object&>(prop).setAngles({0, 35, 0});
        const_cast<Object&>(prop).setLocalScale(prop.localScale() * 1.2f);
    };
    constexpr int half = 10'200;                       // there is no room for all at once
    // The second range ends before SwimRing, and numbers without a MadeItem are passed over.
    for (auto [from, to] : {std::pair(10'000, half), std::pair(half, static_cast<int>(MadeItem::SwimRing))}) {
        Meadow                               meadow;
        std::vector<std::pair<int, std::string>> stood;
        for (int number = from; number < to; number++)
            if (MadeItem::of(number)) {
                // Spaced by how many stand already and not by number, so gaps in the numbering
                // leave no gaps in the row.
                auto prop = meadow.put(number, {0, 0, 200 * static_cast<float>(stood.size())});
                if (auto& cover = prop->get<ItemSub>()->CoverObj)
                    for (bool on : {false, true}) {
                        meadow.editor->SetItemCover(on);
                        EXPECT_EQ(cover->activeSelf(), on) << number;
                    }
                // Takes the size of a spin without its sign, since faster backwards is faster too.
                // A prop with neither spin nor animator gives 0 and skips the check below.
                auto pace = [&] {
                    auto spin = prop->inChildren<AnimeRotate>(true);
                    return spin ? std::abs(spin->speed) : prop->get<Animator>() ? prop->get<Animator>()->Speed : 0;
                };
                if (float before = pace(); before > 0) {
                    meadow.editor->ChangeRotateSpeedItem(true);
                    EXPECT_GT(pace(), before) << number;
                }
                change(*prop);
                // Recorded after the change, so the copy and the loaded prop have to carry values
                // that differ from a fresh one.
                stood.emplace_back(number, state(*prop));
                meadow.editor->DuplicatePropsItem();
                meadow.editor->PutPropsCopy();
                auto& all = meadow.editor->PropslistObjs;
                EXPECT_EQ(state(*all[all.size() - 1]), stood.back().second) << "a copy of " << number;
                // The copy must not stay: the count after loading is compared with stood, which
                // has one entry per number.
                meadow.editor->SetItemObj(0, 0);
            }
        meadow.editor->ItemPropsSaveLoad(true, true);
        meadow.editor->ItemPropsSaveLoad(false, true);
        for (int i = 0; i < 200 && meadow.editor->isLoading; i++) meadow.town.frames(1);
        ASSERT_EQ(meadow.count(), static_cast<int>(stood.size()));
        for (int i = 0; i < meadow.count(); i++)
            EXPECT_EQ(state(*meadow.editor->PropslistObjs[i]), stood[static_cast<size_t>(i)].second) << stood[static_cast<size_t>(i)].first;
    }
}

// With the game, too, though then nothing waits for it: neither the clock nor whoever opens and closes the page.
TEST(PropsLayouts, ATowerComesBackWhileTheTownGoesOn) {
    Meadow meadow;
    meadow.town.make<SettingManager>("SettingManager");
    auto& it = *meadow.editor;
    it.SetItemPropsPhysics(true, meadow.put(Ball, {0, 20, 0}));
    constexpr int high = 60;
    // The list begins with the loose ball, and the cubes follow from the top down: 19, 18.75 and
    // so on to 4.25. Whatever is rebuilt first therefore has nothing below it yet.
    for (int i = 0; i < high; i++) meadow.put(Cube, {0, 19.f - static_cast<float>(i) / 4, 0});
    it.SaveWithGame();
    it.DestroyItemProps(true, false);
    it.LoadWithGame(*meadow.list);
    // Twenty frames for 61 things: loading has to be still under way before the last of them and
    // finished after it.
    for (int i = 0; i < high / 3; i++) {
        // The page is open in one frame out of four, so loading has to go on while the editor's
        // object is inactive.
        it.object()->setActive(i % 4 == 0);
        EXPECT_TRUE(it.isLoading) << "the game is not saved before all stand";
        EXPECT_EQ(Time::scale(), 1);
        meadow.town.frames(1);
    }
    EXPECT_FALSE(it.isLoading);
    ASSERT_EQ(meadow.count(), high + 1);
    meadow.town.run(1);
    EXPECT_NEAR(it.PropslistObjs[0]->position().y, 20, .1f) << "nothing falls before what it lies on is there";
    EXPECT_FALSE(it.PropslistObjs[0]->get<Body>()->isKinematic());
}

TEST(PropsLayouts, WhatSomebodyHasTakenIsNotLeftInTheAir) {
    constexpr int bicycle = 10201;
    Meadow meadow;
    auto   ring = meadow.put(Ball), cake = meadow.put(Chair), ridden = meadow.put(bicycle, {9, 0, 0});
    auto   wearer = meadow.town.add<CharacterStatus>("Wearer")->object();
    wearer->setPosition({5, 0, 0});
    // As if worn: it hangs on the wearer, 1.2 up, and its colliders are off. None of this may be
    // found on the loaded one.
    ring->setParent(wearer);
    ring->setLocalPosition({0, 1.2f, 0});
    for (auto& part : ring->allInChildren<Collider>()) part->setEnabled(false);
    cake->setParent({});                               // into a bag
    cake->setActive(false);
    // As if ridden: there is a rider and the body is loose, but it has to come back still.
    ridden->get<VehicleBaseController>()->RidingCharacter = wearer;
    ridden->get<Body>()->setKinematic(false);
    meadow.editor->ItemPropsSaveLoad(true, true);
    meadow.editor->ItemPropsSaveLoad(false, true);
    // A fixed number of frames, which covers the loading and leaves time for things to come to
    // rest.
    for (int i = 0; i < 90; i++) meadow.town.frames(1);
    // The cake in the bag is left out, so the ball is at index 0 and the bicycle at index 1.
    ASSERT_EQ(meadow.count(), 2);
    EXPECT_TRUE(meadow.editor->PropslistObjs[1]->get<Body>()->isKinematic()) << "a bicycle is parked";
    auto again = meadow.editor->PropslistObjs[0];
    EXPECT_LT(length(flat(again->position() - wearer->position())), .5f);
    EXPECT_LT(again->position().y, .7f) << "it lies on the ground";
    EXPECT_TRUE(again->inChildren<Collider>()->enabled());
}

// Whatever is wrong with a slot, what stands there goes on standing, and the player is told.
TEST(PropsLayouts, NothingBuiltIsLostToABadFile) {
    // The harm is done to slot 0 after a good save. One case puts the bytes of slot 7 there, a
    // sound layout whose key does not fit the file; the last writes a proper tagged file that
    // holds a string and no layout.
    struct { const char* what; std::function<void()> harm; } cases[] = {
        {"cut", [] { files::write("ItemProps0", files::read("ItemProps0").substr(0, 90)); }},
        {"foreign", [] { files::write("ItemProps0", "This is a letter to my aunt."); }},
        {"empty", [] { files::write("ItemProps0", ""); }},
        {"another slot's", [] { files::write("ItemProps0", files::read("ItemProps7")); }},
        {"of other kinds", [] { files::remove("ItemProps0"); TaggedFile::Save(std::string("x"), "ItemProps0"); }},
    };
    for (auto& [what, harm] : cases) {
        Room room;
        room.editor->ItemPropsSaveLoad(true, true);
        // Slot 7 is filled as the source for the case that copies it. The number has to go back to
        // 0, because the harm and the load concern that slot.
        room.editor->SaveSlotNum = 7;
        room.editor->ItemPropsSaveLoad(true, true);
        room.editor->SaveSlotNum = 0;
        auto stood = room.stands();
        harm();
        room.load();
        EXPECT_EQ(room.stands(), stood) << what;
        EXPECT_FALSE(room.told->text.empty()) << what;
        // A spoilt slot has to stay usable: the next save replaces it and loads as usual.
        room.editor->ItemPropsSaveLoad(true, true);
        room.load();
        EXPECT_EQ(room.stands(), stood) << what << ", and saved over";
    }
}

TEST(PropsLayouts, AFullDiskLeavesTheOldLayout) {
    Room room;
    room.town.make<SettingManager>("SettingManager");
    restingTown(room.town);
    room.editor->ItemPropsSaveLoad(true, true);
    auto stood = room.stands();
    // Makes the second save differ from the first, so that if it got through, the load would bring
    // one cube too many.
    room.put(Cube);
    // Writing past the file size limit raises this signal, which by default ends the process. With
    // the signal ignored the write fails with an error, much as on a full disk.
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Lowers the soft limit to 100 bytes and keeps the hard one, so that the old limit can be set
    // again.
    rlimit full{100, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    room.editor->ItemPropsSaveLoad(true, true);
    // Restored before the next frames, since the limit holds for every file this process writes.
    setrlimit(RLIMIT_FSIZE, &before);
    room.town.frames(3);
    EXPECT_EQ(room.told->text, "The disk is full.");
    room.load();
    EXPECT_EQ(room.stands(), stood);
}

TEST(PropsLayouts, AnEmptySlotClearsNothing) {
    Room room;
    // Nothing has been saved to this slot, so there is no layout to load. Even a load that
    // replaces must then leave the room alone.
    room.editor->SaveSlotNum = 50;
    int stood = room.count();
    room.load(false);
    EXPECT_EQ(room.count(), stood);
    room.load(true);
    EXPECT_EQ(room.count(), stood);
    room.editor->DestroyItemProps(true, false);
    room.editor->ItemPropsSaveLoad(true, true);
    EXPECT_FALSE(files::exists("ItemProps50")) << "nothing is no layout";
}

// What somebody shares may stop no foot and no wheel. What people build is what it was.
TEST(PropsLayouts, NoLayoutIsTooHeavyForTheTown) {
    constexpr int duck = 10371;                        // drives
    // The last three numbers are how many of 320 things must keep a solid collider, have a loose
    // body and be in a heap; apart is their distance along x. Giants from somebody else lose
    // collider and body, yet all 320 still stand. The two rows that end in false are one's own,
    // and there platforms 300 wide and balls 25 wide stay solid.
    struct { const char* what; int item; Vec3 size; float apart; bool loose; int solid, rolling, heaped; bool shared = true; } cases[] = {
        {"a wall", Cube, {1, 1, 1}, 1, false, 320, 0, 0},
        {"a floor of slanting planks", Cube, {12, .1f, .2f}, .3f, false, 320, 0, 0},
        {"a lot of balls", Ball, {1, 1, 1}, 1, true, 320, 320, 0},
        {"loose planks", Cube, {12, .1f, .2f}, .3f, true, 320, 320, 320},
        {"a heap in one place", Chair, {1, 1, 1}, 0, true, 320, 320, 320},
        {"all the ducks of the pond in one place", duck, {1, 1, 1}, .01f, false, 320, 0, 320},
        {"giants", Cube, {1000, 1000, 1000}, 0, true, 0, 0, 0},
        {"one's own platforms in the sky", Cube, {300, .1f, 300}, 1, false, 320, 0, 0, false},
        {"one's own giant balls", Ball, {25, 25, 25}, 30, true, 320, 320, 0, false},
    };
    for (auto& it : cases) {
        Room   room;
        Layout layout;
        for (size_t i = 0; i < Layout::MostThings; i++) {
            PlacedThing thing;
            thing.item = it.item;
            thing.place.position = {static_cast<float>(i) * it.apart, 5, 0};
            thing.place.rotation = Quat::around({0, 1, 0}, 45);
            thing.place.scale = it.size;
            thing.hasBody = true;
            thing.loose = it.loose;
            layout.things.push_back(thing);
        }
        room.editor->Rebuild(std::move(layout), true, it.shared, true);
        for (int i = 0; i < 200 && room.editor->isLoading; i++) room.town.frames(1);
        // Counts in the order of the table: things with an enabled collider that is no trigger,
        // things with a body that is not kinematic, and things whose body isInHeap.
        auto stand = [&] {
            std::array<int, 3> all{};
            for (auto& prop : room.editor->PropslistObjs) {
                auto colliders = prop->allInChildren<Collider>();
                auto body = prop->get<Body>();
                all[0] += std::ranges::any_of(colliders, [](auto& one) { return !one->isTrigger() && one->enabled(); });
                all[1] += body && !body->isKinematic();
                all[2] += body && isInHeap(*body);
            }
            return all;
        };
        EXPECT_EQ(room.count(), 320) << it.what;
        EXPECT_EQ(stand(), (std::array{it.solid, it.rolling, it.heaped})) << it.what;
        // Loading from a slot treats the layout as one's own, so what was decided for a shared one
        // has to come through the save to give the same counts.
        room.editor->ItemPropsSaveLoad(true, true);
        room.load();
        EXPECT_EQ(stand(), (std::array{it.solid, it.rolling, it.heaped})) << it.what << ", saved as one's own";
    }
}

// A meal is part of its table: one may lay as many as one has.
TEST(PropsLayouts, EveryMealComesBack) {
    constexpr int chairs = 40, cubes = 260, dish = 1000;
    Layout layout;
    for (int i = 0; i < cubes + 2 * chairs; i++) {
        PlacedThing thing;
        // 260 cubes, then 40 chairs, then 40 dishes: 340 entries, of which 300 are not dishes.
        // Reading one's own slot returns them all, while readBytes stops at MostThings.
        thing.item = i < cubes ? Cube : i < cubes + chairs ? Chair : dish;
        layout.things.push_back(thing);
    }
    layout.save("ItemProps5");
    EXPECT_EQ(Layout::read("ItemProps5").things.size(), layout.things.size());
    EXPECT_EQ(Layout::readBytes(files::read("ItemProps5"), "ItemProps5").things.size(), Layout::MostThings) << "a stranger's keeps its limit";
}

// Whatever keeps the file from being read, the next save must not be the end of it.
TEST(PropsLayouts, WhatCannotBeReadIsKeptAside) {
    Room room;
    room.town.make<SettingManager>("SettingManager");
    restingTown(room.town);
    room.editor->SaveWithGame();
    auto file = "ItemProps" + SettingManager::Instance->SlotStr(), built = files::read(file);
    TaggedFileWriter odd(file);
    // The file stays a proper tagged file, but a string now stands where the list of transforms
    // belongs, so the layout in it cannot be read.
    odd.Write(std::string("no list"), file + "Transform");
    odd.Save();
    // Read again, because it is the damaged bytes that have to turn up under the other name, not
    // the good ones.
    built = files::read(file);
    room.editor->DestroyItemProps(true, false);
    room.editor->LoadWithGame(*room.list);
    room.town.frames(3);
    EXPECT_EQ(room.told->text, "Saved data was damaged");
    // This save writes to the same slot, so the unreadable file has to be set aside unchanged
    // before it is replaced.
    room.editor->SaveWithGame();
    EXPECT_EQ(files::read(file + ".damaged"), built);
}
