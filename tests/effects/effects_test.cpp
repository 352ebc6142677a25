/*
 * Sets off particle effects in a small test world and checks where they appear, which way they
 * face and when they are gone. All tests but the one for the glint set up the managers first. Some
 * then ask the shared ParticleManager for an effect directly, while others let a blow, a fall or a
 * splash bring it about. Simulated time has to run between cause and check, and the helper that
 * finds a playing effect by name serves the last test.
 */
#include "combat/weapons.hpp"
#include "effects/fire_works_manager.hpp"
#include "effects/particle_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "tests/people/person.hpp"

TEST(Effects, OfAFightAreUsedAgain) {
    TestWorld town;
    town.managers();
    auto maker = ParticleManager::Instance;
    // Eleven hits land at x = 0 to 10, but the pool stops at ten sparks. The last hit therefore
    // takes the spark at index 0 and moves it from x = 0 to x = 10.
    for (int hit = 0; hit < 11; hit++) maker->MakeParticle({static_cast<float>(hit), 0, 0}, {}, ParticleKind::AttackSpark);
    ASSERT_EQ(maker->Pool_AttackSpark1.made.size(), 10u);
    EXPECT_EQ(maker->Pool_AttackSpark1.made[0]->position().x, 10) << "the eleventh is the first one again";
    EXPECT_TRUE(maker->Pool_AttackSpark1.made[0]->get<Particles>()->playing());
}

TEST(Effects, FloatOverWhoeverLikesYouMore) {
    TestWorld town;
    town.managers();
    town.ground();
    auto girl = town.make<CharacterStatus>("Cast/4");
    town.frames(2);
    girl->m_IsRendered->isRendered = true;
    // The pointer to member lets one loop body read LikeUpEmote after a gain of 5 and
    // LikeDownEmote after a loss of 5.
    struct { int delta; Ref<Object> CharacterStatus::* mark; } cases[] = {{5, &CharacterStatus::LikeUpEmote}, {-5, &CharacterStatus::LikeDownEmote}};
    for (auto [delta, mark] : cases) {
        girl->AddLike(8, delta);
        auto shown = girl.get()->*mark;
        ASSERT_TRUE(shown) << delta;
        EXPECT_GT(shown->inChildren<Particles>()->object()->position().y, girl->Stature / 100) << "above the hair";
        EXPECT_EQ(shown->inChildren<Particles>()->effect, delta > 0 ? "ArrowUp" : "ArrowDown");
        town.run(2.1f);
        EXPECT_FALSE(girl.get()->*mark) << delta;
    }
}

TEST(Effects, LieOnFacesOfAnySizeAndFloatOverHeads) {
    TestWorld town;
    town.managers();
    town.ground();
    struct { const char* who; ParticleKind kind; float overEyes; } cases[] = {
        {"Cast/4", ParticleKind::Blush, 0}, {"Cast/2", ParticleKind::Tongue, 0}, {"Cast/100", ParticleKind::Sweat, 0}, {"Cast/4", ParticleKind::ZZZ, .35f}, {"Cast/2", ParticleKind::Giddy, .18f},
    };
    for (auto [path, kind, overEyes] : cases) {
        auto who = town.make<CharacterStatus>(path);
        town.frames(2);
        // The new effect is fetched by the old child count, which works because it is added as the
        // last child of the head.
        int before = who->Headtrm->childCount();
        ParticleManager::Instance->MakeParticle(who->object(), kind, true, false);
        ASSERT_EQ(who->Headtrm->childCount(), before + 1) << path;
        auto effect = who->Headtrm->child(before);
        EXPECT_GT(effect->up().y, .8f) << path << ": it stands on its head";
        // The height is measured from the right eye, so one tolerance of 0.1 fits heads of
        // different sizes: 0 for effects on the face, .35 or .18 for those above it.
        EXPECT_NEAR(effect->child(0)->position().y, who->Headtrm->find("RightEye")->position().y + overEyes, 0.1f) << path;
        if (kind == ParticleKind::Giddy) {
            ParticleManager::Instance->EndGiddy(*who->object());
            EXPECT_FALSE(effect->active()) << "stars go on round a clear head";
        }
        who->object()->destroyNow();
    }
}

TEST(Effects, ABoxOfFireworksIsGoneOnceItIsEmpty) {
    TestWorld town;
    town.managers();
    auto box = town.add<FireWorksManager>("Box");
    box->StartFire(true);
    town.run(60);
    EXPECT_TRUE(box);
    town.run(15);
    // One check covers both, as it fails if either the box or an object named Hanabi is left after
    // 75 seconds in all.
    EXPECT_FALSE(box || World::find("Hanabi"));
}

/// The one effect of its kind that plays now.
static Ref<Object> playing(const char* effect) {
    // Effects without a living particle are passed over, so a finished one that still exists does
    // not count. The first match wins, and the result is empty if there is none.
    for (auto& one : World::all<Particles>())
        if (one->effect == effect && one->anyAlive()) return one->object();
    return {};
}

TEST(Effects, AGlintIsSeenFromEverySide) {
    TestWorld town;
    auto eye = makeObject("Eye");
    eye->setTag("MainCamera");
    eye->add<Camera>();
    auto glint = copy(Resources::object("Pickup/Shield"))->findBelow("Glint");
    auto mesh = glint->get<Shape>()->mesh;
    for (Vec3 from : {Vec3{0, 1, 4}, {4, 2, 0}, {-3, 1, -3}}) {
        eye->setPosition(from);
        town.run(.2f);
        // The normal is turned into world space before it is compared with the direction to the
        // camera. A dot product above .9 allows about 25 degrees between them.
        EXPECT_GT(dot(glint->rotation() * Vec3(mesh->vertices[0].normal), normalised(from - glint->position())), .9f) << from.x << " " << from.z;
    }
}

TEST(Effects, ShowWhatHappens) {
    TestWorld town;
    town.managers();
    town.ground();
    auto girl = town.make<CharacterStatus>("Cast/4"), boy = town.make<CharacterStatus>("Cast/2", {0, 0, 0.8f});
    town.run(0.3f);
    ASSERT_TRUE(girl->object()->inChildren<MeleeWeapon>(true)->TryUse());
    town.run(0.3f);
    auto spark = playing("AttackSpark");
    ASSERT_TRUE(spark);
    EXPECT_LT(distance(spark->position(), boy->object()->position() + Up), 0.7f) << "where the fist met somebody";

    Vec3 wall{0, 1, 9};
    ParticleManager::Hit(wall, -Forward, town.ground(-5).get());
    for (const char* trace : {"SparkSmoke1", "Decal"}) {
        auto left = playing(trace);
        ASSERT_TRUE(left) << trace;
        EXPECT_GT(dot(left->forward(), -Forward), .9f) << trace << " looks into the wall";
        // The wall faces towards smaller z, so a trace at z = 9 or less lies on its near side.
        EXPECT_LE(left->position().z, wall.z) << trace;
    }

    // No dust may be about beforehand, or the check after the fall could find an older cloud.
    EXPECT_FALSE(playing("Dust"));
    copy(Resources::object("CharaPlayerGirl/vovuziItokoBody(Player"), {20, 3, 0}, {});
    ASSERT_TRUE(town.runUntil([] { return playing("Dust") != nullptr; }, 2)) << "who comes down from the roof";
    EXPECT_NEAR(playing("Dust")->position().y, 0, 0.1f);

    town.make<Collider>("Water/Area", {40, 2, 0})->object()->setLocalScale({6, 2, 6});
    town.throwBox({40, 5, 0}, {});
    ASSERT_TRUE(town.runUntil([] { return playing("WaterSplashShare") != nullptr; }, 2));
    EXPECT_NEAR(playing("WaterSplashShare")->position().y, 2, 0.01f) << "on the water, not in it";
}
