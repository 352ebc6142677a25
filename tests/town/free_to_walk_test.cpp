// Whatever one did last, the stick moves one's body.
#include "combat/health.hpp"
#include "combat/respawner.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/made_item.hpp"
#include "editor/worn_item.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/touch_controls.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/events/visit.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_warps.hpp"

#include <set>

namespace {
struct Stroll : TestWorld {
    Stroll() {
        lookWithCameras();
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("Hollowmere");
        run(3);
    }
    static RigidbodyCharacterController& motor() { return *TownPlayer::now().m_CharacterController; }

    /// How far the stick moves the player, whichever way is free.
    float walked() {
        Vec3  from = TownPlayer::now().m_Character->position();
        float most = 0;
        for (auto key : {"W", "S", "A", "D"}) {
            TouchControls::keyDown(key);
            runUntil([&] {
                most = std::max(most, length(flat(TownPlayer::now().m_Character->position() - from)));
                return most > 1;
            }, 1.5f);
            TouchControls::keyUp(key);
            if (most > 1) break;
        }
        run(.2f);
        return most;
    }
    void press(const std::string& path) {
        auto control = World::find(path);
        ASSERT_TRUE(control) << path;
        if (auto toggle = control->get<Toggle>()) toggle->onClick();
        else control->get<Button>()->click();
        frames(2);
    }
};
}

TEST(FreeToWalk, IsWhomeverOneChoosesAtTenMomentsOfASchoolDay) {
    constexpr int catButler = 4;
    Stroll town;
    auto& player = TownPlayer::now();
    for (float hour : {7.6f, 8.8f, 9.6f, 10.7f, 11.9f, 12.6f, 13.4f, 14.5f, 15.6f, 18.f}) {
        player.ChangeSelectCharacter(catButler, true);                 // the others live their day meanwhile
        TownHours::now().GameTime = (hour - .05f) * 3600;
        TownMessages::now().AItime_UpdateFlagON();
        town.run(.05f * 3600 / 15);
        for (int chara : {0, 1, 2, 3}) {
            player.ChangeSelectCharacter(chara, true);
            town.run(.5f);
            EXPECT_GT(town.walked(), 1) << player.m_Character->name() << " at " << hour << ", " << player.m_Character->position().x << " "
                                        << player.m_Character->position().y << " " << player.m_Character->position().z;
        }
    }
}

TEST(FreeToWalk, IsWhoeverTookAThingFromTheBuildingPageAndHoldsItStill) {
    Stroll town;
    auto& player = TownPlayer::now();
    Vec3  start = player.m_Character->position();
    std::set<std::string> ways;                        // one thing for each way of holding
    for (int number = 1; number < 60; number++) {
        auto item = MadeItem::of(number);
        if (!item || !ways.insert(item->pose).second) continue;
        TownMenus::now().ShowGameSetting();
        town.press("/Screens/Menu/Page/Paper/Buttons/Props");
        auto& canvas = *CanvasCharaEditManager::Instance;
        canvas.ChangeItemParent(ItemParentType::WristR);
        canvas.SetItemObj(number, 0);
        town.press("/Screens/Props/Page/Paper/Close");
        town.run(.5f);
        EXPECT_GT(town.walked(), 1) << enumName(item->kind);
        EXPECT_TRUE(WornItem::on(player.m_Character, ItemParentType::WristR) || WornItem::on(player.m_Character, ItemParentType::WristL)) << enumName(item->kind);
        Stroll::motor().SetPosition(start);
    }
}

TEST(FreeToWalk, IsWhoeverHasLeftAPoseASeatADanceOrTheFloor) {
    Stroll town;
    auto& player = TownPlayer::now();
    Vec3  start = player.m_Character->position();
    struct { const char* way; std::function<void()> does; } ways[] = {
        {"a pose", [&] {
             TownMenus::now().ShowGameSetting();
             town.press("/Screens/Menu/Page/Paper/Buttons/Pose");
             town.run(.5f);
             town.press("/Screens/Pose/Page/Paper/PoseMode/Poses/List/Content/Flower Face");
             town.run(1);
             town.press("/Screens/Pose/Page/Paper/Close");
         }},
        {"a journey in the middle of a dance", [&] {
             Stroll::motor().play(Motion::whole("DanceRotate"));
             town.run(1);
             TownWarps::now().Warp(World::find("Warp_Beach"));
         }},
        {"a seat", [&] {
             auto seat = player.m_CharacterStatus->MySeat;
             Stroll::motor().SetPosition(seat->object()->position() + Vec3{0, 0, .8f});
             player.m_Sit->SetSitObject(seat);
             EXPECT_TRUE(Stroll::motor().TryStartAbility(player.m_Sit));
             town.run(2);
         }},
        {"a fall", [&] {
             player.m_Character->get<RagdollGenerater>()->RagdollON(1, false);
             town.run(3);
         }},
        {"a knock-out", [&] {
             player.m_Character->get<Health>()->Damage(10000, player.m_Character->position(), Up);
             town.run(3);
             player.m_Character->get<CharacterRespawner>()->SpawnThere();
             town.run(2);
         }},
    };
    for (auto& [way, does] : ways) {
        Stroll::motor().SetPosition(start);
        does();
        town.run(.5f);
        EXPECT_GT(town.walked(), 1) << way;
    }
}
