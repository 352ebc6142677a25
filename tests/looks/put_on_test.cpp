/*
 * Puts glasses, masks, hats, wings, tails, bags and hair on bodies of different build and measures
 * where they end up. The Dressing calls for worn things return the object, or nothing if there is
 * none for that number, and a later call of the same kind replaces the earlier piece. Things on
 * the head are measured in the space of the head bone, so neither height nor place of the body
 * matters; what hangs behind is measured in the world.
 */
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "npc/school_bag.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "shapes/person_objects.hpp"
#include "tests/test_world.hpp"

namespace {
// Takes the origin of the worn thing and not its middle, so it tells where the piece is attached.
Vec3 fromHead(const Ref<Object>& body, const Ref<Object>& worn) { return body->get<Animator>()->bone(Bone::Head)->toLocal(worn->position()); }
}

TEST(PuttingOn, EverythingLiesWhereItBelongsOnEveryHead) {
    TestWorld town;
    for (auto* who : {"Cast/8", "Cast/48", "Cast/100", "Cast/144"}) {
        auto body = copy(Resources::object(who));
        town.frames(1);
        auto animator = body->get<Animator>();
        // The head bone counts as the chin, at 0, and the crown is what is left of the body's
        // height above it: with a height of 1.6 and the bone at 1.35, the crown is at 0.25.
        float chin = 0, crown = body->get<PersonLooks>()->look.height - (animator->bone(Bone::Head)->position().y - body->position().y);
        auto glasses = fromHead(body, Dressing::ChangeGlasses(body, 3)), mask = fromHead(body, Dressing::ChangeMask(body, 1)), hat = fromHead(body, Dressing::ChangeHairAcce(body, 19));
        EXPECT_GT(mask.y, chin - 0.08f) << who;
        EXPECT_LT(mask.y, glasses.y) << who;
        EXPECT_LT(glasses.y, hat.y) << who;
        EXPECT_LT(hat.y, crown) << who;
        EXPECT_GT(glasses.z, 0.03f) << who << ": before the eyes";
        EXPECT_NEAR(glasses.x, 0, 0.01f) << who;
        auto tail = Dressing::ChangeTail(body, 1), wings = Dressing::ChangeWings(body, 1);
        EXPECT_LT(fromHead(body, tail).y, fromHead(body, wings).y - 0.15f) << who;
        // Wings and tail must hang from different places, as a tail fixed where the wings are
        // would follow the shoulders.
        EXPECT_FALSE(tail->parent() == wings->parent()) << who << ": it would swing with the shoulders";
    }
}

/// Measured by how far an eye is from the middle of its face, and from its height.
TEST(PuttingOn, EveryPieceOfTheWardrobeSitsOnItsPartOfTheHead) {
    struct Kind {
        const LookTable& all;
        Ref<Object> (*wear)(const Ref<Object>& body, int number);
        // Each pair is a range with its smallest and largest value: for the lower end, the upper
        // end, the width and the foremost point.
        Vec2 below, above, wide, front;                // from and to
    } const kinds[] = {
        {LookData::GlassesResStrs, [](auto& body, int i) { return Dressing::ChangeGlasses(body, i); }, {-1.2f, -.4f}, {.4f, 3.4f}, {4.3f, 6}, {2.2f, 4.5f}},
        {LookData::MaskResStrs, [](auto& body, int i) { return Dressing::ChangeMask(body, i); }, {-5.1f, -.5f}, {-1.3f, 3.8f}, {.8f, 5}, {2.3f, 7.6f}},
        {LookData::HairAcceStr, [](auto& body, int i) { return Dressing::ChangeHairAcce(body, i); }, {-2.7f, 5.2f}, {2.7f, 8.3f}, {.4f, 11.4f}, {.3f, 5.9f}},
    };
    TestWorld town;
    for (auto* who : {"Cast/8", "Cast/48", "Cast/100", "Cast/144"}) {
        auto body = copy(Resources::object(who));
        town.frames(1);
        auto head = body->get<Animator>()->bone(Bone::Head);
        // The eye gives both the zero of height and the unit of length, so one set of ranges fits
        // large and small heads.
        Vec3 eye = head->toLocal(body->findBelow("RightEye")->position());
        for (auto& [all, wear, below, above, wide, front] : kinds)
            for (int i = 1; i < all.size(); i++) {
                auto worn = wear(body, i);
                // A number may have no piece to wear; there is nothing to measure then.
                if (!worn) continue;
                // Every corner goes from the piece through the world into the head's space, is
                // lowered by the eye's height and divided by the eye's distance from the middle.
                // With that distance at 0.03, glasses 0.15 wide measure 5, which lies within 4.3
                // to 6.
                Bounds box;
                for (auto& shape : worn->allInChildren<Shape>())
                    for (auto& corner : shape->mesh->vertices) box.add((head->toLocal(shape->object()->toWorld(corner.at)) - Vec3{0, eye.y, 0}) / std::abs(eye.x));
                auto within = [&](const char* what, float is, Vec2 range) { EXPECT_TRUE(is > range.x && is < range.y) << all[i] << " on " << who << ": " << what << " " << is; };
                within("its lower end", box.low.y, below);
                within("its upper end", box.high.y, above);
                within("its width", box.size().x, wide);
                within("its front", box.high.z, front);
            }
        body->destroyNow();
    }
}

TEST(PuttingOn, WingsTailsAndBagsHangBehindOrBesideTheBody) {
    // The two bones bound the height at which the middle may lie: wings between hips and head, a
    // tail anywhere from the left foot to the head.
    struct { const char* what; const LookTable* all; Ref<Object> (*wear)(const Ref<Object>& body, int number); Bone below, above; } const kinds[] = {
        {"wings", &LookData::WingsResStrs, [](auto& body, int i) { return Dressing::ChangeWings(body, i); }, Bone::Hips, Bone::Head},
        {"tail", &LookData::TailResStrs, [](auto& body, int i) { return Dressing::ChangeTail(body, i); }, Bone::LeftFoot, Bone::Head},
    };
    TestWorld town;
    for (auto* who : {"Cast/8", "Cast/100"}) {
        auto body = copy(Resources::object(who));
        town.frames(1);
        auto high = [&](Bone bone) { return body->get<Animator>()->bone(bone)->position().y; };
        // Takes the middle of the box around all shapes, because the origin says little about
        // where a long tail or a wide wing hangs.
        auto middle = [&](const Ref<Object>& worn) {
            Bounds box;
            for (auto& shape : worn->allInChildren<Shape>()) box.add(shape->bounds());
            return box.middle();
        };
        for (auto& [what, all, wear, below, above] : kinds)
            for (int i = 1; i < all->size(); i++) {
                auto worn = wear(body, i);
                if (!worn) continue;
                Vec3 at = middle(worn);
                // The bodies look along positive z, as the glasses before the eyes show, so behind
                // is negative.
                EXPECT_LT(at.z, -.05f) << (*all)[i] << " on " << who;
                EXPECT_TRUE(at.y > high(below) && at.y < high(above)) << (*all)[i] << " on " << who << " at " << at.y;
            }
        auto bag = copy(Resources::object("SchoolBag/Pink"));
        wearSchoolBag(*bag, body->get<Animator>()->bone(Bone::UpperChest));
        // The bag is fastened to the upper chest but has to hang at the height of the hips, give
        // or take 0.2.
        EXPECT_NEAR(middle(bag).y, high(Bone::Hips), .2f) << who << " has the bag elsewhere";
        body->destroyNow();
    }
}

TEST(PuttingOn, OneOfEachKindAndNeverInsteadOfTheOutfits) {
    TestWorld town;
    auto officer = copy(Resources::object("CharaPlayerGirl/vovuziItokoKeikan(Player"));
    town.frames(1);
    // The hat that belongs to the outfit. It is switched off while a chosen one is worn and not
    // destroyed, so it can come back.
    auto own = officer->inChildren<BoushiScript>()->object();
    Dressing::ChangeHairAcce(officer, 5);
    EXPECT_TRUE(officer->get<PersonLooks>()->wanted().hat) << "her hair comes through the hat";
    auto second = Dressing::ChangeHairAcce(officer, 9);
    EXPECT_FALSE(officer->get<PersonLooks>()->wanted().hat) << "headphones press no hair";
    // The replaced hat may need a frame to go, so the count comes after it.
    town.frames(1);
    EXPECT_EQ(officer->allInChildren<HairAcceScript>(true).size(), 1u);
    EXPECT_FALSE(own->active());
    // A number beyond the list gives nothing and leaves the hat that is worn in place.
    EXPECT_FALSE(Dressing::ChangeHairAcce(officer, 99)) << "there is no such hat";
    EXPECT_TRUE(second);
    // Number 0 takes the chosen hat off. After SetClothOptionPos and one frame, the officer's own
    // must be on again.
    Dressing::ChangeHairAcce(officer, 0);
    Dressing::SetClothOptionPos(officer, 1, 0);
    town.frames(1);
    EXPECT_FALSE(second);
    EXPECT_TRUE(own->active());
}

TEST(PuttingOn, AnotherHairTakesThePlaceOfTheOld) {
    TestWorld town;
    auto girl = copy(Resources::object("Cast/8"));
    town.frames(1);
    // Held through all three changes: the hair object stays and gets another mesh.
    auto hair = girl->inChildren<HairScript>();
    auto before = hair->object()->get<SkinnedShape>()->mesh;
    for (int number : {7, 30, 0}) {
        Dressing::ChangeHair(girl, number);
        town.frames(2);
        EXPECT_EQ(girl->allInChildren<HairScript>(true).size(), 1u);
        EXPECT_EQ(girl->inChildren<HairScript>()->Num, number);
    }
    // The last change was to hair 0, which has to differ from the hair she came with.
    EXPECT_NE(hair->object()->get<SkinnedShape>()->mesh, before);
}
