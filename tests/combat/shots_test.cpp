#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/item.hpp"
#include "combat/projectile.hpp"
#include "combat/weapon_manager.hpp"
#include "inventory/inventory.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "player/camera_controller.hpp"
#include "player/weapon_monitor.hpp"
#include "tests/people/walker.hpp"
#include "town/town_camera.hpp"
#include "town/town_player.hpp"

namespace {
constexpr auto Toys = {"Pistol", "Shotgun", "AssaultRifle", "SniperRifle", "RocketLauncher", "BeamLauncher"};

/// Two on the beach at night, with every toy: the player, close before a friend, and a boy.
struct Duel : TestWorld {
    Ref<Object> girl, boy, friendly;
    Vec3        beach;

    Duel() : TestWorld("02:00") {
        Scenes::load("Hollowmere");
        run(1);
        girl = TownPlayer::now().m_Character;
        boy = TownPlayer::now().ChangeCharacter[0];
        friendly = World::find("People")->allInChildren<CharacterStatus>()[0]->object();
        beach = {23, -5.18f, -256};                    // with nothing in the way
        for (auto& who : {girl, boy}) {
            who->setActive(true);
            for (std::string toy : Toys)
                for (auto& kind : {toy, toy + "Bullet"}) who->get<Inventory>()->PickupItem(WeaponManager::Instance->Named(kind)->m_ID, 999, false, true);
        }
    }
    static void stand(const Ref<Object>& who, Vec3 at, float turn) {
        who->get<RigidbodyCharacterController>()->SetPosition(at);
        who->get<RigidbodyCharacterController>()->SetRotation(Quat::angles(0, turn, 0));
        who->get<CapsuleCollider>()->setEnabled(true);
        who->get<Health>()->SetHealthAmount(who->get<Health>()->m_MaxHealth);
    }
    void face(float away) {
        stand(girl, beach, 90);
        stand(boy, beach + Vec3{away, 0, 0}, -90);
        stand(friendly, beach - Vec3{1, 0, 0}, 90);
        for (auto& who : {boy, friendly}) who->get<CharacterAI>()->setEnabled(false);
        TownCamera::now().m_CameraController->ImmediatePosition();
        run(.5f);
        runUntil([&] { return !isDown(girl) && !isDown(boy); }, 8);
    }
    void shoot() {
        TouchControls::keyDown("J");
        frames(2);
        TouchControls::keyUp("J");
    }
    static bool hurt(const Ref<Object>& who) { return who->get<Health>()->m_CurrentHealth < who->get<Health>()->m_MaxHealth; }
};
}

/// From where the camera usually is, and with nothing but the button; and back from an opponent.
TEST(Shots, GoWhereTheMiddleOfThePicturePoints) {
    Duel it;
    for (auto toy : Toys)
        for (float away : {10.f, 15.f, 28.f})
            for (auto& who : {it.girl, it.boy}) {
                it.face(away);
                auto& other = who == it.girl ? it.boy : it.girl;
                auto  bag = who->get<Inventory>();
                bag->EquipItem(WeaponManager::Instance->Named(toy));
                it.run(.5f);
                it.boy->get<CharacterAI>()->SetAttacker0(it.girl);
                if (who == it.girl) it.shoot();
                else bag->GetCurrentItem(Inventory::Kind::Primary)->TryUse();
                it.run(2.5f);
                EXPECT_TRUE(it.hurt(other)) << toy << " from " << away << " m, shot by " << who->name();
                EXPECT_FALSE(it.hurt(it.friendly)) << "who only stands behind her";
            }
}

TEST(Shots, ReachTheArcheryTargetFromItsLine) {
    for (auto toy : Toys) {
        Duel it;
        Vec3 line = World::find("Kyudo_Line_3")->position(), target = World::find("Archery target")->position();
        it.stand(it.girl, line, 90);
        it.girl->get<Inventory>()->EquipItem(WeaponManager::Instance->Named(toy));
        auto& camera = *TownCamera::now().m_CameraController;
        camera.ImmediatePosition();
        camera.Turn(0, Quat::looking(target - camera.object()->position()).angles().x - camera.m_Pitch);
        it.run(.5f);
        auto& count = *World::first<WeaponMonitor>(true)->m_Count;
        auto  before = count.text;
        it.shoot();
        it.run(2);
        EXPECT_NE(count.text, before) << "one sees how many are left of " << toy;
        EXPECT_TRUE(TrophyManager::Instance->MissionCheck(TrophyID::KyudoMato)) << toy;
    }
}

TEST(Shots, OfACrewSpareItsOwnAndWaitForAFreeLine) {
    Duel it;
    it.face(20);
    auto wall = block(it.beach + Vec3{5, 2, 0}, {.3f, 8, 16});
    Ref<CharacterAI> crew[] = {it.make<CharacterAI>("Enemy/Yakuza2_FBX_LOD3Botangumi", it.beach + Vec3{.8f, 0, .8f}),
                               it.make<CharacterAI>("Enemy/Yakuza2_FBX_LOD3Botangumi", it.beach + Vec3{9, 0, 0})};
    for (auto& one : crew) one->m_EnemyType = EnemyType::YakuzaBotan;
    it.run(.5f);
    crew[0]->setEnabled(false);
    crew[1]->AttackStart(it.girl);
    EXPECT_FALSE(it.runUntil([&] { return !World::all<Projectile>().empty(); }, 2)) << "into the wall";
    wall->destroy();
    EXPECT_TRUE(it.runUntil([&] { return it.hurt(it.girl); }, 10));
    EXPECT_FALSE(it.hurt(crew[0]->object()));
}
