#include "characters/character_status.hpp"
#include "characters/hand_ik_manager.hpp"
#include "core/system_manager.hpp"
#include "platform/animation.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "talk/talk_manager.hpp"
#include "tests/test_world.hpp"

namespace {
constexpr int PutArmAround = 11, TakeHand = 14;        // options of the talk menu

/// The player on the street before the school, with somebody who likes them.
struct Pals {
    TestWorld          town;
    Ref<SystemManager> game;
    Ref<Object>        me, pal;

    Pals() {
        Scenes::load("Hollowmere");
        town.run(.5f);
        game = SystemManager::Instance;
        me = game->m_Character;
    }
    void meet(const char* who) {
        if (pal) pal->setActive(false);
        for (auto& one : World::all<CharacterStatus>(true))
            if (one->name().find(who) != std::string::npos) pal = one->object();
        pal->setActive(true);
        pal->get<CharacterStatus>()->AddLike(game->m_CharacterStatus->ID, 10);
        town.run(.5f);
        pal->get<RigidbodyCharacterController>()->SetPosition(me->position() + me->forward() * .9f);
    }
    void choose(int option) {
        game->m_CharacterStatus->GiveChara = pal;
        game->ShowTalk();
        game->ChoiceSentakusi = option;
        town.frames(2);
    }
    Vec3 of(const Ref<Object>& who, Bone bone) const { return who->get<Animator>()->bone(bone)->position(); }
};
}

TEST(Pals, PutAnArmAroundEachOther) {
    Pals two;
    for (auto* who : {"Haruto Kuwabara", "GirlChild1"}) {
        two.meet(who);
        two.choose(PutArmAround);
        two.town.run(1.2f);
        Vec3 to = two.me->toLocal(two.pal->position());
        EXPECT_NEAR(to.x, 0.37f, 0.07f) << who;
        EXPECT_LT(distance(two.of(two.me, Bone::RightHand), two.of(two.pal, Bone::Neck)), 0.3f) << who;
        two.town.run(2);
    }
}

TEST(Pals, WalkHandInHandWhateverTheirSize) {
    Pals two;
    for (auto* who : {"Hina Tsuruga", "GirlChild1", "Haruto Kuwabara", "nekoSituji"}) {
        two.meet(who);
        two.choose(TakeHand);
        two.town.run(1);
        auto palm = [&](const Ref<Object>& body, Bone hand, float side) {
            auto wrist = body->get<Animator>()->bone(hand);
            return wrist->position() + wrist->rotation() * Vec3{side * 0.06f, 0, 0};
        };
        EXPECT_LT(distance(palm(two.me, Bone::RightHand, 1), palm(two.pal, Bone::LeftHand, -1)), 0.05f) << who;
        EXPECT_LT(two.of(two.me, Bone::RightHand).y, two.of(two.me, Bone::RightArm).y - 0.2f) << who << ": the arm hangs";
        HandIKManager::Instance->EndHoldHands();
    }
}
