#include "combat/ragdoll_generater.hpp"
#include "look/pose_set.hpp"
#include "npc/character_ai.hpp"
#include "platform/animation.hpp"
#include "platform/physics.hpp"
#include "player/carry.hpp"
#include "player/character_health.hpp"
#include "player/respawner.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "talk/chat_event.hpp"
#include "tests/player/player_half.hpp"

/// Somebody of the town on level ground, and what people fall by.
struct Fall {
    TestWorld town;
    Ref<CharacterHealth>  health;
    Ref<RagdollGenerater> limbs;

    Fall() {
        town.ground();
        auto templates = town.add<RagdollManager>();
        templates->RagdollGirl = templates->RagdollBoy = Resources::object("Ragdoll/Person");
        health = town.make<CharacterHealth>("Cast/1");
        limbs = health->object()->get<RagdollGenerater>();
        body().get<CharacterAI>()->m_CharacterStatus = body().get<CharacterStatus>();
        town.run(0.3f);
    }
    Object& body() { return *health->object(); }
    float   head() { return limbs->Head_T->position().y; }
    int     lyingDead() {
        std::array<Ref<Collider>, 10> found;
        return Physics::overlap(limbs->Hip_T->position(), 2, found, layerMask({"Ragdoll"}));
    }
};

TEST(Ragdolls, WhoIsThrownFallsLimpAndGetsUpAgain) {
    Fall it;
    float tall = it.head();
    it.health->Damage(1, it.body().position() + Vec3{0, 1, 0.5f}, {0, 0, -9});
    ASSERT_TRUE(it.limbs->isRagDoll);
    it.town.run(2);
    EXPECT_LT(it.head(), 0.5f);
    EXPECT_GT(it.head(), 0);
    EXPECT_LT(it.limbs->Hip_T->position().z, -0.4f);
    EXPECT_LT(distance(it.limbs->Head_T->position(), it.limbs->Hip_T->position()), 0.8f);
    EXPECT_EQ(it.lyingDead(), 0);

    ASSERT_TRUE(it.town.runUntil([&] { return !it.limbs->isRagDoll; }, 1.2f));
    it.town.run(3);
    EXPECT_NEAR(it.head(), tall, 0.1f);
    EXPECT_NEAR(it.body().position().y, 0, 0.05f);
    EXPECT_FALSE(it.limbs->isRagdollCheck());
    EXPECT_TRUE(it.body().get<RigidbodyCharacterController>()->enabled());
}

TEST(Ragdolls, TheKnockedOutStayDownUntilTheyAreHelped) {
    Fall it;
    it.health->Damage(1000, it.body().position() + Vec3{0, 1, 0.5f}, {0, 0, -9});
    it.town.run(5);
    EXPECT_TRUE(it.limbs->isRagDoll);
    EXPECT_EQ(it.lyingDead(), 1);
    Vec3 lay = it.limbs->Hip_T->position();
    auto speech = it.body().get<ChatEvent>();
    speech->isDied = true;
    it.body().get<CharacterRespawner>()->SpawnThere();
    EXPECT_FALSE(speech->isDied) << "it never greets again";
    it.town.run(2);
    EXPECT_FALSE(it.limbs->isRagDoll);
    EXPECT_EQ(it.health->m_CurrentHealth, it.health->m_MaxHealth);
    EXPECT_GT(it.head(), 1);
    EXPECT_LT(distance(flat(lay), flat(it.body().position())), 0.5f);
    EXPECT_EQ(it.lyingDead(), 0);
}

TEST(Ragdolls, TheKnockedOutCanBeCarriedAndLaidDown) {
    Fall it;
    it.health->Damage(1000, {}, {});
    it.town.run(1.5f);
    auto friendly = it.town.make<Carry>("Cast/2", {0, 0, 1});
    it.town.run(0.3f);
    auto motor = friendly->object()->get<RigidbodyCharacterController>();
    friendly->m_CarryObject = &it.body();
    ASSERT_TRUE(motor->TryStartAbility(friendly));
    it.town.run(1);
    EXPECT_TRUE(it.body().isBelow(friendly->object()));
    EXPECT_GT(it.limbs->Hip_T->position().y, 0.6f);
    EXPECT_FALSE(it.limbs->isRagdollCheck());
    friendly->StopAbility();
    it.town.run(2);
    EXPECT_LT(it.head(), 0.5f);
    EXPECT_EQ(it.lyingDead(), 1);
}

TEST(Ragdolls, ADriverTakesTheWheelInTheFirstFrameAndIsLeftAlone) {
    Fall it;
    it.body().get<Animator>()->setEnabled(false);
    it.body().add<PoseSet>();
    it.town.frames(2);
    Vec3 hips = it.limbs->Hip_T->position();
    for (auto& ahead : {it.limbs->KneeL_T, it.limbs->KneeR_T, it.limbs->HandL_T, it.limbs->HandR_T})
        EXPECT_GT(ahead->position().z - hips.z, 0.2f) << ahead->name();
    it.limbs->Head_T->setLocalRotation({});
    it.town.frames(2);
    EXPECT_LT(length(it.limbs->Head_T->localRotation() * Up - Up), 0.01f);
}
