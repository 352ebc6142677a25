// Whatever one did last, the stick moves one's body.
#include "combat/health.hpp"
#include "combat/respawner.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/made_item.hpp"
#include "editor/worn_item.hpp"
#include "effects/anime_rotate.hpp"
#include "events/timed_events.hpp"
#include "music/live_music_manager.hpp"
#include "online/song_dl_trigger.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/everybody.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/touch_controls.hpp"
#include "start/runtime_initializer.hpp"
#include "talk/sentakusi_command_manager.hpp"
#include "tests/events/visit.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_music.hpp"
#include "town/town_warps.hpp"
#include "zones/park.hpp"
#include "zones/rides.hpp"

#include <set>

namespace {
// A player in the whole town, steered by keys as in the game.
struct Stroll : TestWorld {
    Stroll() {
        // The cameras and the start-up code come before the scene, which then has three seconds to
        // settle before anybody is moved.
        lookWithCameras();
        RuntimeInitializer::InitializeBeforeSceneLoad();
        Scenes::load("Hollowmere");
        run(3);
    }
    static RigidbodyCharacterController& motor() { return *TownPlayer::now().m_CharacterController; }

    /// How far the stick moves the player, whichever way is free.
    float walked() {
        // Kept for all four keys, so a little way in one direction isn't forgotten when the next
        // is tried.
        Vec3  from = TownPlayer::now().m_Character->position();
        float most = 0;
        for (auto key : {"W", "S", "A", "D"}) {
            TouchControls::keyDown(key);
            runUntil([&] {
                // The farthest point counts, not the last, so being pushed back by a wall or a
                // passer-by takes nothing away.
                most = std::max(most, length(flat(TownPlayer::now().m_Character->position() - from)));
                return most > 1;
            }, 1.5f);
            // Let go before the loop is left, or the key would stay down for the rest of the test.
            // Somebody who can't move at all costs four times 1.5 seconds.
            TouchControls::keyUp(key);
            if (most > 1) break;
        }
        run(.2f);
        return most;
    }
    // Two frames down and two up, so that both the press and the release are there for a whole
    // frame to notice.
    void tap(const char* key) {
        TouchControls::keyDown(key);
        frames(2);
        TouchControls::keyUp(key);
        frames(2);
    }
    // The player is put at the seat first and the seat is handed over before the ability starts,
    // as it needs to know where to sit. False means that nobody sat within four seconds.
    bool board(const Ref<Object>& ride) {
        auto& sit = *TownPlayer::now().m_Sit;
        auto  seat = ride->inChildren<SitObject>(true);
        motor().SetPosition(seat->object()->position());
        frames(2);
        sit.SetSitObject(seat);
        motor().TryStartAbility(&sit);
        return runUntil([&] { return sit.isSat; }, 4);
    }
    void press(const std::string& path) {
        auto control = World::find(path);
        // This ends only press itself; the test goes on and reports what follows from the missing
        // control.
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
        // While somebody else is played, the other four are left to their plans, so each is taken
        // over in the middle of whatever the hour has them do.
        player.ChangeSelectCharacter(catButler, true);                 // the others live their day meanwhile
        TownHours::now().GameTime = (hour - .05f) * 3600;
        TownMessages::now().AItime_UpdateFlagON();
        // The clock was set back by .05 hours, 180 seconds of town time. At a pace of 15 that
        // takes 12 seconds, which ends at the hour under test.
        town.run(.05f * 3600 / 15);
        for (int chara : {0, 1, 2, 3, catButler}) {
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
        // Skips numbers without an item and those held in a way already tried; insert reports
        // whether the pose was new.
        if (!item || !ways.insert(item->pose).second) continue;
        TownMenus::now().ShowGameSetting();
        town.press("/Screens/Menu/Page/Paper/Buttons/Props");
        auto& canvas = *CanvasCharaEditManager::Instance;
        // The place is chosen before the item, which is then put there.
        canvas.ChangeItemParent(ItemParentType::WristR);
        canvas.SetItemObj(number, 0);
        town.press("/Screens/Props/Page/Paper/Close");
        town.run(.5f);
        EXPECT_GT(town.walked(), 1) << enumName(item->kind);
        // The right wrist was asked for, but some things may end up in the left hand, so either
        // will do.
        EXPECT_TRUE(WornItem::on(player.m_Character, ItemParentType::WristR) || WornItem::on(player.m_Character, ItemParentType::WristL)) << enumName(item->kind);
        // Back to where there is room, or the walks would add up and lead into a wall.
        Stroll::motor().SetPosition(start);
    }
}

TEST(FreeToWalk, IsWhoeverHasLeftAPoseASeatADanceOrTheFloor) {
    Stroll town;
    auto& player = TownPlayer::now();
    Vec3  start = player.m_Character->position();
    // Each entry brings the player into a state and out of it again; the loop below then asks only
    // whether the stick still works.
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
             // The dance is still running when the journey begins a second later, so the warp
             // itself has to end it.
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
             // Getting up is left to the body: nothing here ends the fall but the three seconds of
             // waiting.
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

TEST(FreeToWalk, IsWhoeverHasLeftTheStageARideOrAFight) {
    Stroll town;
    auto& player = TownPlayer::now();
    Vec3  start = player.m_Character->position();
    auto  sing = [&] {
        Vec3        hall = World::find("Live_Floor_1")->position();
        Ref<Object> stand;
        // Of all the stands, the one nearest to the stage is taken; the first found is accepted
        // without a comparison.
        for (auto& one : World::all<SongDLTrigger>())
            if (!stand || distance(one->object()->position(), hall) < distance(stand->position(), hall)) stand = one->object();
        Stroll::motor().SetPosition(stand->position() + Up * .05f);
        Stroll::motor().SetRotation(stand->rotation());
        town.run(.5f);
        town.tap("E");
        // The key opens a list of choices, and the first of them starts the song.
        TownTalk::now().m_CanvasCommand->inChildren<SentakusiCommandManager>(true)->Sentakusi.at(0)->click();
        town.run(4);
        EXPECT_TRUE(TownMusic::now().mLiveMusicManager->enabled());
    };
    auto neighbour = [&] {
        Ref<Object> nearest;
        for (auto& one : everybody()) {
            auto who = one ? Ref<Object>(one->object()) : nullptr;
            // The nearest to the start among those who are active and tagged as townspeople. The
            // tag leaves out the player, who would otherwise be the nearest.
            if (who && who->active() && who->tag() == "Character 1" && (!nearest || distance(who->position(), start) < distance(nearest->position(), start))) nearest = who;
        }
        // A little behind them and turned the same way, so that a blow straight ahead meets their
        // back.
        Stroll::motor().SetPosition(nearest->position() - nearest->forward() * .8f);
        Stroll::motor().SetRotation(nearest->rotation());
        return nearest;
    };
    struct { const char* way; std::function<void()> does; } ways[] = {
        {"the stage in the middle of a song", [&] { sing(), town.tap("E"); }},
        {"a cup that turns", [&] {
             // If boarding fails, only this lambda ends. The loop still tries to walk, so a player
             // stuck halfway into the seat is reported too.
             ASSERT_TRUE(town.board(World::first<YuenchiSwitchSpeedTrigger>()->m_AnimeRotate[0]->object()->inChildren<RideCarriage>(true)->object()));
             town.run(3);
             town.tap("E");
         }},
        {"a swan in the middle of the pond", [&] {
             Stroll::motor().SetPosition({-196, 7.9f, -84});
             auto boat = SwanManager::Instance->SwanS[0];
             // The boat may not be there until the player is near, so it is waited for before
             // boarding.
             town.runUntil([&] { return boat->active(); }, 3);
             ASSERT_TRUE(town.board(boat));
             town.run(8);
             town.tap("E");
         }},
        {"a fight that one began", [&] {
             neighbour();
             for (int i = 0; i < 3; i++) town.tap("J"), town.run(.3f);
         }},
        {"a fight that somebody else began", [&] {
             auto them = neighbour();
             // Three hits of 12 with a pause after each, all naming the neighbour as the one who
             // struck, so the player is drawn into a fight without a key being pressed.
             for (int i = 0; i < 3; i++) player.m_Character->get<Health>()->Damage(12, player.m_Character->position() + Up, them->forward() * 4, 0, them), town.run(.4f);
         }},
    };
    for (auto& [way, does] : ways) {
        // Each way starts from the same place, whatever the one before did, with a moment to come
        // to rest.
        Stroll::motor().SetPosition(start);
        town.run(.3f);
        does();
        town.run(1);
        EXPECT_GT(town.walked(), 1) << way;
    }
}
