// Whatever the player does, and however large they are: the picture is about them.
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "player/ability_monitor.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_buttons.hpp"
#include "town/town_talk.hpp"
#include "vehicles/vehicle_base_controller.hpp"

namespace {
struct Look : Driver {
    Ref<Camera> eye = Camera::main();

    CharacterStatus& who() { return *body().get<CharacterStatus>(); }
    /// How much of the picture's height the body takes from head to hips, less than nothing if a part lies outside.
    float shown() {
        auto bones = body().get<Animator>();
        Vec3 head = eye->toScreen(bones->bone(Bone::Head)->position()), hips = eye->toScreen(bones->bone(Bone::Hips)->position());
        for (Vec3 at : {head, hips})
            if (at.z <= 0 || at.x < 0 || at.y < 0 || at.x > eye->size().x || at.y > eye->size().y) return -1;
        return length(Vec3{head.x - hips.x, head.y - hips.y, 0}) / eye->size().y;
    }
    Vec3 from() { return eye->object()->position() - body().position(); }
};
const Vec3 street{56.6f, 0, -100};
}

TEST(View, IsAboutWhoIsPlayed) {
    constexpr float least = 0.05f, most = 0.5f;        // of the picture's height
    Look it;
    it.make<SitObject>("Seat/bench", street + Vec3{0, 0, 0.6f});
    enum { Tiny, Usual, Giant, Changes };
    auto alice = [&](const char* key) {
        for (auto& button : TownButtons::now().TouchRig_ChangeSizes) button->setActive(true);
        it.press(key, .05f);
    };
    struct { const char* when; std::function<void()> begin; float lasts; int size = Usual; } const moments[] = {
        {"standing", [&] { it.stand(street, 0); }, 1},
        {"on a bench", [&] { it.press("E", .1f); }, 3},
        {"tiny on a bench", [&] { alice(","); }, 3, Tiny},
        {"tiny on foot", [&] { it.press("E", .1f); }, 3, Tiny},
        {"usual again", [&] { alice("."); }, 3},
        {"growing", [&] { it.stand({81.7f, 0, 18}, 0), alice("."); }, .9f, Changes},
        {"a giant", [] {}, 4, Giant},
        {"shrinking", [&] { alice(","); }, 1.5f, Changes},
        {"as before", [] {}, 4},
        {"limp", [&] { it.body().get<RagdollGenerater>()->RagdollON(3, false); }, 2},
        {"up again", [] {}, 5},
    };
    for (auto& [when, begin, lasts, size] : moments) {
        begin();
        it.run(lasts);
        EXPECT_GT(it.shown(), least) << when;
        EXPECT_LT(it.shown(), most) << when;
        float tall = it.body().localScale().y;
        EXPECT_TRUE(size == Changes || size == (tall < .5f ? Tiny : tall > 1.5f ? Giant : Usual)) << when << ": " << tall;
    }
}

TEST(View, IsLeftAloneByWhateverHappensToOthers) {
    Look it;
    it.stand(street, 0);
    it.run(2);
    Vec3 before = it.from();
    it.takeFriend(street + Vec3{2, 0, 6}).get<CharacterStatus>()->ChangeSizeSmall();
    it.run(2);
    EXPECT_LT(distance(it.from(), before), .05f);
}

TEST(View, StaysThatOfWhoeverAimsAlsoWhenTheyGetUp) {
    Look it;
    float usual = it.eye->fieldOfView;
    it.make<SitObject>("Seat/bench", street + Vec3{0, 0, 0.6f});
    it.stand(street, 0);
    it.press("E", .1f);
    ASSERT_TRUE(it.runUntil([&] { return it.body().get<Sit>()->isSat; }, 4));
    it.press("Z", .1f);
    it.press("E", .1f);
    it.run(2);
    ASSERT_FALSE(it.body().get<Sit>()->IsActive());
    EXPECT_LT(it.eye->fieldOfView, usual - 10);
    it.press("Z", .1f);
    EXPECT_EQ(it.eye->fieldOfView, usual);
    EXPECT_FALSE(World::first<AbilityMonitor>(true)->m_AimMark->activeSelf());
}

/// What one rides is not in the camera's way.
TEST(View, StaysAsFarFromWhoRollsAsFromWhoWalks) {
    Look it;
    it.stand({88.9f, 0, 14.4f}, 180);
    it.run(1);
    float before = length(it.from());
    it.press("E", .1f);
    ASSERT_TRUE(TownVehicles::now().m_VehicleBase);
    it.press("W", 2);
    EXPECT_GT(length(it.from()), before * .9f);
}

TEST(View, IsThatOfTheAudienceForWhoeverPlays) {
    constexpr float hems = .95f, near = 2;             // metres
    struct { const char* what; Vec3 at; float turn; } const places[] = {{"a guitar", {352.6f, 5.65f, 127}, 0}, {"a microphone", {354.8f, 5.65f, 130}, 90}};
    for (auto& [what, at, turn] : places) {
        Look it;
        it.stand(at, turn);
        TouchControls::keyDown("E");
        it.frames(2);
        TouchControls::keyUp("E");
        it.frames(2);                                  // the choice of songs stops the time
        ASSERT_TRUE(TownVehicles::now().m_VehicleBase) << what << " on the stage";
        if (auto page = TownTalk::now().m_CanvasCommand; page->active()) page->inChildren<SentakusiCommandManager>(true)->Sentakusi.at(0)->click();
        it.run(3);
        EXPECT_GT(dot(normalised(flat(it.from())), it.body().forward()), .7f) << what;
        EXPECT_GT(it.shown(), .08f) << what;
        EXPECT_GT(it.from().y, hems) << what;
        EXPECT_GT(length(it.from()), near) << what;
    }
}

TEST(View, LooksOverWhoeverSitsBehindUntilOneLooksAbout) {
    constexpr float overHeads = 1.8f;                  // metres
    Look it;
    it.make<SitObject>("Seat/bench", street + Vec3{0, 0, 0.6f});
    it.stand(street, 0);
    it.press("E", .1f);
    it.run(3);
    ASSERT_TRUE(it.body().get<Sit>()->IsActive());
    EXPECT_GT(it.from().y, overHeads);
    it.press("Up", 1);
    it.run(1);
    EXPECT_LT(it.from().y, overHeads) << "to watch the sky";
}
