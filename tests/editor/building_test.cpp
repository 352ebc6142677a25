/*
 * Drives the prop editor as its buttons would and then looks at the things themselves: where they
 * stand, what mesh they wear, how they collide. Things are addressed by their index in
 * PropslistObjs, and SelectedPropsNum holds the indices that are picked, so taking a thing away
 * renumbers those behind it. A thing that was just put is picked at once, which is why many tests
 * reset the selection before they pick for themselves. The second argument of
 * ResetMultiSelectProps chooses between a group and a single pick; in a group, picking a member
 * again lets it go.
 */
#include "core/table_text_loader.hpp"
#include "tests/editor/building.hpp"
#include "tests/town/resting_town.hpp"
#include "town/town_player.hpp"

#include "looks/edit_type.hpp"
#include "platform/ui/named_call.hpp"
#include "things/color_changed_script.hpp"
#include "things/placed_text.hpp"
#include "ui/button_setting.hpp"
#include "ui/toggle_setting.hpp"

#include <map>

using Indices = std::vector<int16_t>;

TEST(Building, ThingsAppearBeforeTheBuilderSquareToTheMap) {
    Meadow meadow;
    // The thing faces the builder, rounded to the nearest eighth of a turn. Turned by 20 the
    // opposite is 200, which is nearer to 180 than to 225; turned by 25 it is 205, and that goes
    // to 225.
    struct { float turned, yaw; } cases[] = {{0, 180}, {20, 180}, {25, 225}, {100, 270}, {-10, 180}};
    for (auto [turned, yaw] : cases) {
        meadow.builder->setPose({5, 0, 5}, Quat::angles(0, turned, 0));
        meadow.editor->SetItemObj(Chair, 0);
        auto chair = meadow.editor->PropslistObjs[meadow.count() - 1];
        // The remainder folds the difference into -180 to 180, so that -135 and 225 count as the
        // same direction.
        EXPECT_NEAR(std::abs(std::remainder(chair->angles().y - yaw, 360)), 0, .1f) << turned;
        float away = distance(chair->position(), meadow.builder->position());
        EXPECT_TRUE(away >= .9f && away < 2) << away;
        EXPECT_GT(dot(chair->position() - meadow.builder->position(), meadow.builder->forward()), .5f) << "it is behind one's back";
        EXPECT_EQ(chair->get<ItemSub>()->value, Chair);
        EXPECT_EQ(meadow.editor->SelectedPropsNum.items(), (Indices{static_cast<int16_t>(meadow.count() - 1)}));
    }
    meadow.editor->SetItemObj(10013, 0);               // there is no such thing
    // One chair came from each of the five cases, so the unknown number has added nothing.
    EXPECT_EQ(meadow.count(), 5);
}

// Seen over the builder's shoulder, beside the page: whatever stands there already, one finds what one has just made.
TEST(Building, NothingAppearsInsideAnotherThing) {
    for (int item : {Letters, Chair, Ball}) {
        Meadow meadow;
        for (int i = 0; i < 5; i++) meadow.editor->SetItemObj(item, 0);
        auto& all = meadow.editor->PropslistObjs;
        // Each pair is compared once. The distance is between positions, so .25 means clearly
        // apart, not that the shapes have no contact.
        for (int i = 0; i < 5; i++)
            for (int j = 0; j < i; j++) EXPECT_GT(distance(all[i]->position(), all[j]->position()), .25f) << item;
        if (item == Letters) { EXPECT_GT(std::abs(all[1]->position().y - all[0]->position().y), .25f) << "a line of its own"; }
    }
}

TEST(Building, NothingAppearsInsidePeople) {
    Meadow meadow;
    meadow.editor->SetItemObj(Chair, 0);
    // The first chair only tells which place the editor prefers. It is removed and a person is put
    // on that very spot, so the second chair, with the same builder and an empty list, has to move
    // aside.
    Vec3 free = meadow.editor->PropslistObjs[0]->position();
    meadow.editor->DestroyItemProps(true, false);
    meadow.town.add<CharacterStatus>("Somebody")->object()->setPosition(free);
    meadow.editor->SetItemObj(Chair, 0);
    EXPECT_GT(distance(meadow.editor->PropslistObjs[0]->position(), free), .4f);
}

TEST(Building, ThereIsRoomFor320Things) {
    Meadow meadow;
    meadow.editor->PropsRebuilding = true;
    // Ten more than there is room for: the surplus calls must leave the count at 320.
    for (int i = 0; i < 330; i++) meadow.editor->MakeProp(Cube, false);
    meadow.editor->PropsRebuilding = false;
    EXPECT_EQ(meadow.count(), 320);
    // The group has to start empty, because picking a member a second time would drop it, and the
    // dustbin would then leave it standing.
    meadow.editor->ResetMultiSelectProps(false, true);
    for (int i = 0; i < 320; i++) meadow.editor->SetSelectedProps(i, false, true);
    meadow.editor->SetItemObj(0, 0);                   // the dustbin takes all that is picked
    EXPECT_EQ(meadow.count(), 0);
}

TEST(Building, TheDustbinTakesWhatIsPickedAndNothingElse) {
    // Picked and left are indices from before the removal, then is the selection afterwards, with
    // -1 for none. A group leaves nothing picked. A single pick moves to the thing before it, so 4
    // gives 3, while 0 has none before it and stays 0, which is now the former 1.
    struct { bool several; Indices picked, left, then; } cases[] = {
        {true, {2, 5, 3}, {0, 1, 4}, {-1}}, {false, {4}, {0, 1, 2, 3, 5}, {3}}, {false, {0}, {1, 2, 3, 4, 5}, {0}}, {false, {-1}, {0, 1, 2, 3, 4, 5}, {-1}},
    };
    for (auto& [several, picked, left, then] : cases) {
        Meadow meadow;
        // The things are remembered themselves, since their indices shift as soon as one is gone.
        std::vector<Ref<Object>> all;
        for (int i = 0; i < 6; i++) all.push_back(meadow.put(Cube, {float(i) * 3, 0, 0}));
        meadow.editor->ResetMultiSelectProps(false, several);
        for (int16_t one : picked) meadow.editor->SetSelectedProps(one, false, true);
        meadow.editor->SetItemObj(0, 0);
        ASSERT_EQ(meadow.count(), int(left.size()));
        // Those left close up and keep their order: without 2, 5 and 3 the list holds the former
        // 0, 1 and 4.
        for (size_t i = 0; i < left.size(); i++) EXPECT_EQ(meadow.editor->PropslistObjs[i], all[size_t(left[i])]);
        EXPECT_EQ(meadow.editor->SelectedPropsNum.items(), then);
    }
}

// Looking at a thing must not change it, and a newcomer to a group keeps its own ways.
TEST(Building, PickingAThingChangesNothingAboutIt) {
    Meadow meadow;
    // Three different states, so that one thing's settings carried over to the next would show:
    // the chair is held in place, the ball may fall, and the cube is free but without weight.
    auto fixed = meadow.put(Chair), loose = meadow.put(Ball, {0, 3, 4}), floating = meadow.put(Cube, {4, 5, 0});
    meadow.editor->SetItemPropsPhysics(true, loose);
    meadow.editor->SetItemPropsPhysics(true, floating);
    floating->get<Body>()->setUsesGravity(false);
    meadow.editor->SetItemPropsHitCamera(true, fixed);
    for (auto toggle : {meadow.editor->togglePhysics, meadow.editor->toggleCollision, meadow.editor->toggleTrigger, meadow.editor->AvoidCamera})
        toggle->changed = "CanvasCharaEditManager.OutlineOff";         // whatever it is, it must not be called
    for (bool several : {false, true}) {
        meadow.editor->ResetMultiSelectProps(false, several);
        // As a group, the second 0 and the second 2 let those things go again, so joining and
        // leaving are both covered. With single picks, each one takes the place of the one before.
        for (int16_t one : {0, 1, 2, 0, 2}) meadow.editor->SetSelectedProps(one, false, true);
        EXPECT_TRUE(fixed->get<Body>()->isKinematic());
        EXPECT_FALSE(loose->get<Body>()->isKinematic());
        EXPECT_FALSE(floating->get<Body>()->isKinematic());
        EXPECT_EQ(layerName(fixed->layer()), "PropsHitCamera");
        EXPECT_EQ(layerName(loose->layer()), "Props");
    }
}

TEST(Building, OnlyWhatIsPickedGlows) {
    Meadow meadow;
    auto&  it = *meadow.editor;
    it.PropsSelectEffectShow = it.PropsSelectEffectLoop = true;
    for (int i = 0; i < 3; i++) meadow.put(Cube, {float(i) * 3, 0, 0});
    // Reads the glow from the border's opacity on the renderer, not from the editor's own list, so
    // the two can be held against each other.
    auto glowing = [&] {
        Indices all;
        for (int i = 0; i < 3; i++)
            if (it.PropslistObjs[i]->inChildren<Renderer>()->border.a > 0) all.push_back(static_cast<int16_t>(i));
        return all;
    };
    EXPECT_EQ(glowing(), (Indices{2}));
    it.SetSelectedProps(0, false, true);
    EXPECT_EQ(glowing(), (Indices{0}));
    it.ResetMultiSelectProps(false, true);
    // The second 1 takes the middle cube out of the group, and its glow must go with it.
    for (int16_t one : {0, 1, 2, 1}) it.SetSelectedProps(one, false, true);
    EXPECT_EQ(glowing(), (Indices{0, 2}));
    it.ResetMultiSelectProps(false, false);
    EXPECT_EQ(glowing(), Indices{});
}

TEST(Building, AGroupTurnsAboutTheThingPickedLast) {
    Meadow meadow;
    for (int i = 0; i < 8; i++) meadow.put(Cube, {float(i), 0, 0});
    auto& it = *meadow.editor;
    it.ResetMultiSelectProps(false, true);
    for (int one : {4, 2, 7}) it.SetSelectedProps(one, false, true);
    EXPECT_EQ(it.SelectedPropsNum.items(), (Indices{4, 2, 7}));
    // The pivot is thing 7 at x = 7. Thing 4 stands 3 to its left, at (-3, 0, 0) from the pivot,
    // and a quarter turn brings that to (0, 0, 3), hence (7, 0, 3). Thing 3 is not picked and
    // stays.
    it.SetItemRotateAdd(0, 90, 0);
    EXPECT_LT(distance(it.PropslistObjs[7]->position(), {7, 0, 0}), .001f);
    EXPECT_LT(distance(it.PropslistObjs[4]->position(), {7, 0, 3}), .001f);
    EXPECT_LT(distance(it.PropslistObjs[3]->position(), {3, 0, 0}), .001f);
    // With true as the first argument the thing picked last stays picked. The others go back under
    // PropsParent and must keep the place they were turned to.
    it.ResetMultiSelectProps(true, false);
    EXPECT_EQ(it.SelectedPropsNum.items(), (Indices{7}));
    EXPECT_EQ(it.PropslistObjs[4]->parent(), it.PropsParent);
    EXPECT_LT(distance(it.PropslistObjs[4]->position(), {7, 0, 3}), .001f);
}

TEST(Building, ThingsMoveTurnGrowAndMirror) {
    Meadow meadow;
    auto  cube = meadow.put(Cube);
    auto& it = *meadow.editor;
    it.SetItemPosAdd(.1f, 0, -.2f);
    EXPECT_LT(distance(cube->position(), {.1f, 0, -.2f}), .001f);
    cube->setAngles({0, 90, 0});
    // Steps now follow the thing's own axes. Turned by 90 its forward is the world's x, so one
    // step forward takes x from .1 to 1.1 and leaves z alone.
    it.PropsLocalMove = true;
    it.SetItemPosAdd(0, 0, 1);
    EXPECT_LT(distance(cube->position(), {1.1f, 0, -.2f}), .001f);
    it.SetItemMirror({});
    it.ItemScaleSpd = .1f;
    // An axis of -1 means all three. The step goes to the size and not to the signed number, so
    // the mirrored x grows from -1 to -1.1.
    it.SetItemScaleXYZ(-1, true, false, {});
    EXPECT_LT(distance(cube->localScale(), {-1.1f, 1.1f, 1.1f}), .001f);
    // Each axis gets at least 13 steps of .1 down from 1.1, enough to pass zero if nothing held
    // it. Passing zero would also undo the mirroring, which is why the sign of x is checked
    // afterwards.
    for (int i = 0; i < 40; i++) it.SetItemScaleXYZ(i % 3, false, false, {});
    for (int axis = 0; axis < 3; axis++) EXPECT_GT(std::abs(cube->localScale()[axis]), .0001f) << "nothing shrinks to nothing";
    EXPECT_LT(cube->localScale().x, 0);
    it.SetItemMirror({});
    EXPECT_GT(cube->localScale().x, 0);
}

TEST(Building, EachButtonOfASizeChangesThatSide) {
    Meadow meadow;
    auto  cube = meadow.put(Cube);
    auto  button = meadow.town.add<Button>();
    button->object()->add<ButtonSetting>();
    const std::map<std::string, Vec3> sides{{"Size", Ones}, {"Width", Right}, {"Height", Up}, {"Depth", Forward}};
    size_t found = 0;
    // The calls are taken from the table the interface itself is described in, so a wrong entry
    // there fails here. Column 0 names the side, 2 and 3 say which way the two buttons go, and 8
    // and 9 hold their calls.
    auto   rows = TableTextLoader::LoadRecords("interface/props/turns").value();
    for (auto& row : rows) {
        auto side = sides.find(row[0]);
        if (side == sides.end()) continue;
        found++;
        for (size_t i : {0, 1}) {
            Vec3 before = cube->localScale();
            button->press = row[8 + i];
            button->click();
            // Shrinking is turned round, so both buttons can be measured as growth along the side.
            Vec3 grown = (cube->localScale() - before) * (row[2 + i] == "big" ? 1.f : -1.f);
            EXPECT_GT(dot(grown, side->second), 0) << row[0] << " " << row[2 + i];
            // Takes away the part of the change that lies along the side; what is left must be
            // nothing. For Size, a growth of (.1, .1, .1) gives .3 / 3 = .1 times (1, 1, 1), which
            // is the growth itself.
            EXPECT_LT(distance(grown, side->second * (dot(grown, side->second) / dot(side->second, side->second))), 1e-5f) << row[0] << " changes another side";
        }
    }
    // Rows with other names are skipped, so without this count a renamed row would go untested and
    // unnoticed.
    EXPECT_EQ(found, sides.size());
}

TEST(Building, BallsRollAndWhatIsSwitchedOffIsNoObstacle) {
    Meadow meadow;
    auto ball = meadow.put(Ball, {0, 3, 0}), chair = meadow.put(Chair, {5, 3, 0});
    meadow.town.run(1);
    EXPECT_NEAR(ball->position().y, 3, .01f) << "things stay where they are put";
    meadow.editor->SetItemPropsPhysics(true, ball);
    // The lower edge is watched, not the middle, so the ball's size does not matter.
    EXPECT_TRUE(meadow.town.runUntil([&] { return ball->get<Collider>()->bounds().low.y < .05f; }, 4));
    meadow.editor->SetItemPropsCollision(false, chair);
    // From a height of 6 the ray reaches down to 2: far enough for the chair at 3, too short for
    // the ground, which would otherwise count as a hit.
    EXPECT_FALSE(Physics::ray({5, 6, 0}, -Up, nullptr, 4));
    meadow.editor->SetItemPropsCollision(true, chair);
    EXPECT_TRUE(Physics::ray({5, 6, 0}, -Up, nullptr, 4));
}

TEST(Building, ThingsTakeColoursAndMaterialsAndGiveThemBack) {
    Meadow meadow;
    auto& it = *meadow.editor;
    auto  chair = meadow.put(Chair);
    auto  own = chair->get<Shape>()->mesh;
    auto  twin = meadow.put(Chair, {2, 0, 0});
    auto  sparks = chair->add<Particles>();
    it.EdittingType = EditType::EquipItem;
    // The twin was put last and is therefore the one picked, so the first chair must keep its
    // mesh.
    it.SetItemColor({1, 0, 0, 1});
    EXPECT_NE(twin->get<Shape>()->mesh, own);
    EXPECT_EQ(chair->get<Shape>()->mesh, own) << "only what is picked";
    it.SetSelectedProps(0, false, true);
    it.SetItemColor({1, 0, 0, 1});
    // Compares the pointers: the same colour on the same shape has to yield the very same mesh,
    // not an equal one.
    EXPECT_EQ(chair->get<Shape>()->mesh, twin->get<Shape>()->mesh) << "what looks alike is one mesh, and drawn together";
    EXPECT_EQ(sparks->colour, (Colour{1, 0, 0, 1}));

    it.ChangeMaterial(static_cast<int>(PropsMateType::WoodMokume03));
    EXPECT_TRUE(chair->get<ColorChanged2Script>()->MateChanged);
    auto wood = chair->get<Shape>()->mesh;
    it.ChangeMaterialUV({}, .5f, .5f, true);
    EXPECT_NE(chair->get<Shape>()->mesh, wood);
    it.ChangeMaterial(0);
    EXPECT_EQ(chair->get<Shape>()->mesh, own) << "the first material is its own";
    EXPECT_EQ(sparks->colour, Colour{});
    // A scale of 1 on its own material changes nothing, so no new mesh may be made for it.
    it.ChangeMaterialUV({}, 1, 1, true);
    EXPECT_EQ(chair->get<Shape>()->mesh, own);
}

TEST(Building, LettersHaveABorderIfTheyAreToHaveOne) {
    Meadow meadow;
    auto letters = meadow.put(Letters)->inChildren<PlacedText>();
    letters->setText("Café");
    // White letters, so that dark pixels can come only from the border.
    letters->setColour({1, 1, 1, 1});
    letters->setPicked({});                            // that has a border of its own
    for (bool border : {true, false}) {
        letters->setOutlined(border);
        auto picture = letters->object()->get<Shape>()->shared[0]->pictures["_MainTex"].texture;
        int  dark = 0;
        // Four bytes a pixel. The last one must be nearly opaque, or the empty ground, which may
        // be black as well, would be counted.
        for (size_t at = 0; at < picture->pixels.size(); at += 4) dark += picture->pixels[at] < 99 && picture->pixels[at + 3] > 200;
        EXPECT_EQ(dark > 0, border);
    }
}

TEST(Building, CopiesHaveAllThatTheOriginalHas) {
    Meadow meadow;
    auto& it = *meadow.editor;
    auto  letters = meadow.put(Letters, {3, 1, 0});
    letters->inChildren<PlacedText>()->setText("Café");
    letters->inChildren<PlacedText>()->setOutlined(true);
    auto ball = meadow.put(Ball, {5, 0, 0});
    ball->setLocalScale({2, 2, 2});
    it.SetItemPropsPhysics(true, ball);
    it.SetItemPropsHitCamera(true, ball);
    it.ResetMultiSelectProps(false, true);
    it.SetSelectedProps(0, false, true);
    it.SetSelectedProps(1, false, true);
    it.DuplicatePropsItem();
    it.PutPropsCopy();
    ASSERT_EQ(meadow.count(), 4);
    EXPECT_EQ(it.SelectedPropsNum.items(), (Indices{2, 3})) << "the copies are the new group";
    // Copies are added behind the originals in the order of picking: 2 is the letters, 3 the ball.
    auto text = it.PropslistObjs[2]->inChildren<PlacedText>();
    EXPECT_EQ(text->text(), "Café");
    EXPECT_TRUE(text->outlined());
    auto rolls = it.PropslistObjs[3];
    EXPECT_LT(distance(rolls->scale(), {2, 2, 2}), .001f);
    EXPECT_FALSE(rolls->get<Body>()->isKinematic());
    EXPECT_EQ(layerName(rolls->layer()), "PropsHitCamera");
    // The letters stood at (3, 1, 0) and the ball at (5, 0, 0), so the ball must again be (2, -1,
    // 0) from the letters, wherever the group was put.
    Vec3 apart = rolls->position() - it.PropslistObjs[2]->position();
    EXPECT_LT(distance(apart, {2, -1, 0}), .001f) << "the group stands as it stood";

    it.ResetMultiSelectProps(false, false);
    ball->destroyNow();                                // a source that is gone costs only itself
    it.PropslistObjs.removeAt(1);
    // What was taken for copying is still remembered after the first time. Three things are left
    // and only the letters can be copied again, which makes four.
    it.PutPropsCopy();
    EXPECT_EQ(meadow.count(), 4);
}

TEST(Building, TheNearestThingIsFoundAlsoWhenItIsTheOnlyOne) {
    Meadow meadow;
    restingTown(meadow.town);
    TownPlayer::now().cPos = {};
    meadow.put(Cube, {1.5f, 0, 0});
    // Putting the cube has picked it already; without this reset the test would pass even if
    // nothing were searched.
    meadow.editor->ResetMultiSelectProps(false, false);
    meadow.editor->AutoSelectProps();
    EXPECT_EQ(meadow.editor->SelectedPropsNum.items(), (Indices{0}));
    meadow.put(Cube, {-1, 0, 0});
    meadow.put(Cube, {1, 0, 0});
    meadow.editor->ResetMultiSelectProps(false, false);
    meadow.editor->AutoSelectProps();
    // The distances are 1.5, 1 and 1, so a later thing must be strictly nearer to win.
    EXPECT_EQ(meadow.editor->SelectedPropsNum.items(), (Indices{1})) << "of two as near, the first one placed";
}
