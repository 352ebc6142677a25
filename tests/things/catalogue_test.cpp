/*
 * Makes things of the catalogue's kinds and measures how they lie in hands, on seats and tables
 * and in pictures. Most tests go through Shelf, which gives a thing to a holder and lets one frame
 * pass so that its place is settled before it is measured. Places are judged by the visible
 * shapes, not by the origin of the thing. Where many are made in a loop they are destroyed at
 * once, so that one does not get in the way of the next.
 */
#include "inventory/goods.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/sheet.hpp"
#include "tests/platform/ui_picture.hpp"
#include "tests/test_world.hpp"
#include "things/desk_obj_manager.hpp"
#include "things/kinds.hpp"
#include "things/thing_picture.hpp"

#include <map>
#include <set>

using Kind = DeskObjType;

namespace {
struct Shelf {
    TestWorld           town;
    Ref<DeskObjManager> things = town.add<DeskObjManager>("Catalogue");

    Ref<Object> give(Ref<Object> holder, Kind kind) {
        auto thing = things->GetObj(holder, kind, true, 1);
        town.frames(1);
        return thing;
    }
};

// Takes one box around the shapes together, because a thing's origin may lie at its edge or
// outside it.
Vec3 middleOf(const Ref<Object>& thing) {
    Bounds box;
    for (auto& shape : thing->allInChildren<Shape>()) box.add(shape->bounds());
    return box.middle();
}
}

TEST(Catalogue, HasAThingForEveryKindButThePlaceholders) {
    Shelf shelf;
    int   number = 0;
    for (auto& [name, kind] : EnumNames<Kind>::all()) {
        auto thing = shelf.things->GetObj({}, kind, false, 0);
        // find() == 0 asks for the beginning of the name; the same letters further inside do not
        // make a placeholder.
        bool placeholder = name.find("aaa") == 0 || name.find("bbb") == 0 || name.find("ccc") == 0 || name.find("ddd") == 0 || name == "Empty";
        EXPECT_EQ(thing.alive(), !placeholder) << name;
        if (thing) thing->destroyNow();
        number++;
    }
    // A fixed count, so a kind added or lost shows up here; change the number together with the
    // enum.
    EXPECT_EQ(number, 698);
    // A kind without a thing must leave a line in the log as well as come back empty.
    EXPECT_NE(shelf.town.logged().find("gobj==null m_type=Empty"), std::string::npos);
}

TEST(Catalogue, WhatLiesAboutInTownLooksLikeWhatItIs) {
    TestWorld town("10:00");
    Scenes::load("Hollowmere");
    town.frames(3);
    auto look = [](Object& thing) {
        auto shape = thing.inChildren<Shape>(true);
        return shape ? shape->mesh.get() : nullptr;
    };
    // Kinds may share a mesh, so a look leads to a set of kinds and any of them will do.
    std::map<const Mesh*, std::set<Kind>> looks;
    for (auto& good : Good::all())
        if (good.kind != Kind::None) looks[look(*copy(Resources::object(pathOf(good.kind))))].insert(good.kind);
    int known = 0;
    for (auto& one : World::all<ItemGetTrigger>(true)) {
        auto item = one->object()->get<ItemSub>();
        auto like = item && item->objType != Kind::None ? looks.find(look(*one->object())) : looks.end();
        // Passes over things without an item, with a look no good has, or without a mesh. The last
        // would otherwise all match each other under the null key.
        if (like == looks.end() || !like->first) continue;
        EXPECT_TRUE(like->second.contains(item->objType)) << one->name() << " is " << enumName(item->objType);
        known++;
    }
    // Without this the test would pass even if the loop had skipped everything.
    EXPECT_GT(known, 2);
}

TEST(Catalogue, PutsEverythingIntoTheHandOfWhoeverHoldsIt) {
    Shelf shelf;
    for (auto* who : {"Cast/8", "Cast/48", "Cast/100", "Cast/144"}) {
        auto body = copy(Resources::object(who), {0, 0, 5}, {});
        shelf.town.frames(1);
        for (Bone side : {Bone::LeftHand, Bone::RightHand})
            for (Kind kind : {Kind::Onigiri, Kind::ColaCan, Kind::Enpitu, Kind::SoftCream, Kind::Obj_Apple, Kind::KitchenKnife, Kind::Obj_Mandarin}) {
                // The bone itself is the holder, so the thing's local place is measured from the
                // hand.
                auto hand = body->get<Animator>()->bone(side);
                auto thing = shelf.give(hand, kind);
                EXPECT_LT(distance(middleOf(thing), hand->position()), 0.26f) << who << " " << enumName(kind);
                // A collider in the hand could push against the one who carries it.
                EXPECT_FALSE(thing->inChildren<Collider>()) << enumName(kind);
                thing->destroyNow();
            }
        auto lunch = shelf.things->GetObj(body->get<Animator>()->bone(Bone::LeftHand), Kind::Bentou, true, 1, {}, {}, false, false);
        EXPECT_FALSE(lunch->get<ItemSub>()->CoverObj->activeSelf()) << "nobody eats through the lid";
        lunch->destroyNow();
        for (Kind kind : {Kind::Umbrella, Kind::Obj_Hata, Kind::HandFan, Kind::SoftCream, Kind::BalloonDog, Kind::TennisRacket}) {
            auto hand = body->get<Animator>()->bone(Bone::RightHand);
            auto thing = shelf.give(hand, kind);
            // Measured in the hand's own space: the middle has to lie more than 2 cm along its z
            // axis, whichever way the arm hangs.
            EXPECT_GT(hand->toLocal(middleOf(thing)).z, .02f) << enumName(kind) << " is held by its upper end";
            thing->destroyNow();
        }
        body->destroyNow();
    }
}

TEST(Catalogue, TheLeftHandHoldsEverythingAsTheRightOneDoesInAMirror) {
    Shelf shelf;
    auto  body = copy(Resources::object("Cast/8"), {0, 0, 5}, {})->get<Animator>();
    shelf.town.frames(1);
    // Left and right differ in the sign of x alone.
    auto mirrored = [](Vec3 it) { return Vec3{-it.x, it.y, it.z}; };
    for (Kind kind : {Kind::Enpitu, Kind::GuitarPick, Kind::SmartPhone, Kind::Obj_HandBag1, Kind::KitchenKnife, Kind::TennisRacket, Kind::ColaCan, Kind::CoffeeBlackCup}) {
        auto left = shelf.give(body->bone(Bone::LeftHand), kind), right = shelf.give(body->bone(Bone::RightHand), kind);
        // Turned directions are compared and not the quaternions, since a mirrored turn is no
        // plain copy and q and -q mean the same turn. Two axes are enough to fix a rotation.
        for (Vec3 way : {Up, Forward}) EXPECT_LT(distance(left->localRotation() * way, mirrored(right->localRotation() * way)), .01f) << enumName(kind);
        EXPECT_LT(distance(left->localPosition(), mirrored(right->localPosition())), .05f) << enumName(kind);
        left->destroyNow();
        right->destroyNow();
    }
}

TEST(Catalogue, AGuitarsNeckPointsUpToTheLeft) {
    Shelf shelf;
    auto  hips = copy(Resources::object("Cast/8"))->get<Animator>()->bone(Bone::Hips);
    auto  guitar = shelf.give(hips, Kind::EguitarEquip);
    // Each starts far beyond the opposite side, so the first corner already replaces both.
    Vec3  left{9, 0, 0}, right{-9, 0, 0};
    for (auto& shape : guitar->allInChildren<Shape>())
        for (auto& corner : shape->mesh->vertices) {
            // Corners are stored in their mesh's space; only in the world can those of several
            // pieces be compared.
            Vec3 at = shape->object()->toWorld(corner.at);
            if (at.x < left.x) left = at;
            if (at.x > right.x) right = at;
        }
    EXPECT_GT(left.y, right.y + .1f);
    EXPECT_GT(std::abs(left.x), std::abs(right.x)) << "the body of it hangs on the right";
}

TEST(Catalogue, SetsADishOnWhateverTableStandsBeforeTheSeat) {
    // The height 0 belongs to the case without a table and is not used for scaling.
    struct { float height; bool set; } cases[] = {{0.70f, true}, {0.34f, true}, {1.05f, true}, {0, false}};
    for (auto [height, there] : cases) {
        Shelf shelf;
        auto  seat = makeObject("ChairDiningM");
        seat->setLayer("Sit");
        // The seat is raised by 0.1 and turned by 90 degrees, so what lies before it is found
        // along x: 0.45 ahead of x = 3 is 3.45.
        seat->setPose({3, 0.1f, 2}, Quat::angles(0, 90, 0));
        if (there) {
            auto table = copy(Resources::object("Obj/Obj_LowTableA"), seat->toWorld({0, 0, 0.45f}), {});
            // The table is 0.38 high unscaled, so 0.70 asks for a stretch of about 1.84 in height
            // alone.
            table->setLocalScale({1, height / 0.38f, 1});
            shelf.town.frames(1);
        }
        auto dish = shelf.give(seat, Kind::ShortCake);
        // The seat's 0.1 is taken off, since the table stands on that level too. With no table the
        // dish rests 0.57 above it.
        EXPECT_NEAR(dish->position().y - 0.1f, there ? height : 0.57f, 0.03f) << height;
        EXPECT_NEAR(dish->position().x, there ? 3.45f : 3.26f, 0.02f) << "in the lap where there is no table";
    }
}

// Builds a flat square of side 1 from two triangles that share the corners 0 and 2. The one piece
// has to cover the six indices, and measure() comes last because it needs the finished corners.
static MeshRef boardOf(Colour colour) {
    auto mesh = std::make_shared<Mesh>();
    for (Vec3 at : {Vec3{-.5f, -.5f, 0}, {-.5f, .5f, 0}, {.5f, .5f, 0}, {.5f, -.5f, 0}}) mesh->vertices.push_back({at, Forward, packed(colour), 0, 0, 0, 9});
    mesh->indices = {0, 2, 1, 0, 3, 2};
    mesh->pieces = {{Surface::Solid, 0, 6}};
    mesh->measure();
    return mesh;
}

TEST(Catalogue, AThingInAListIsNotMirrored) {
    TestWorld world;
    auto      thing = makeObject("Thing");
    for (auto [paint, x] : {std::pair{"#ff0000", -1.f}, {"#0000ff", 1.f}}) {       // whoever stands before it has its x on the left
        auto half = makeObject(paint, thing);
        half->setLocalPosition({x, 0, 0});
        half->add<Shape>()->mesh = boardOf(Colour::hex(paint));
    }
    auto list = world.add<ThingPicture>();
    list->Show(*thing);
    Sheet   sheet;
    Painter painter{sheet};
    painter.start(1);
    painter.clip = {0, 0, 100, 100};
    Spot spot;
    spot.size = {100, 100};
    list->paint(painter, spot);
    UiPicture picture(painter.triangles, sheet.texels, 100, 100, {0, 0, 0, 1});
    // The samples lie in the middle of each half: red, placed at x = -1, must come out on the
    // right, and blue on the left.
    EXPECT_GT(picture.at(75, 50).r, .4f);
    EXPECT_GT(picture.at(25, 50).b, .4f);
}

TEST(Catalogue, TheCarShopsDrinksAreCountedByThemselves) {
    Shelf shelf;
    auto  sold = shelf.give({}, Kind::CarShopCoffee), cafes = shelf.give({}, Kind::CoffeeBlackCup);
    // The kind is read back from the thing made, so a coffee from the car shop must not come back
    // as the café's cup.
    EXPECT_EQ(shelf.things->GetObjType(sold), Kind::CarShopCoffee);
    EXPECT_EQ(sold->get<ItemSub>()->value, 0);
    EXPECT_EQ(shelf.things->GetObjType(cafes), Kind::CoffeeBlackCup);
}
