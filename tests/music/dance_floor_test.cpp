/*
 * Checks that a dance hands back what it took. One test follows the SoundManager's clip through
 * morning, dance, fight and morning again. The other lets two people walk onto a floor in the
 * loaded town, looks at them while they dance, and ends it once by DanceEnd() and once by a blow.
 */
#include "combat/health.hpp"
#include "looks/markers.hpp"
#include "music/dance_trigger.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/sound_source.hpp"
#include "start/runtime_initializer.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

/// Whoever ends a dance in the middle of a fight has the fight's music, and the day's after it.
TEST(DanceFloor, GivesTheMusicBack) {
    SmallTown town;
    auto  enemy = town.add<Health>("Enemy")->object();
    auto  floor = town.add<DanceTrigger>("Floor");
    auto  heard = [] { return SoundManager::Instance()->object()->get<SoundSource>()->clip; };
    TownMusic::now().Play_BGM_Main(true);
    auto morning = heard();
    // Nobody has walked in here, so the dance is marked as started by hand before its song begins.
    floor->Started = true;
    floor->StartDanceSong();
    auto dance = heard();
    // A fight that begins now is counted, but its music has to wait for DanceEnd().
    TownMusic::now().BattleCntAdd(enemy, true);
    EXPECT_EQ(heard(), dance);
    floor->DanceEnd();
    EXPECT_TRUE(heard() && heard() != dance && heard() != morning);
    TownMusic::now().BattleCntAdd(enemy, false);
    EXPECT_EQ(heard(), morning);
}

/// A mist in town: who walks in dances, and with the end of the song, or a blow, all is as before.
TEST(DanceFloor, TakesPeopleInAndGivesThemBack) {
    TestWorld town("16:30");
    RuntimeInitializer::InitializeBeforeSceneLoad();
    Scenes::load("Hollowmere");
    town.frames(5);
    auto player = TownPlayer::now().m_Character;
    player->get<RigidbodyCharacterController>()->SetPosition(World::find("Live_Floor_4")->position());
    Vec3 middle = World::find("Live_Floor_6")->position();
    std::vector<Ref<CharacterAI>> dancers;
    for (const char* name : {"Haruto Kuwabara", "Hina Tsuruga"})
        for (auto& who : World::all<CharacterAI>(true)) {
            if (who->name().find(name) == std::string::npos) continue;
            who->object()->setActive(true);
            dancers.push_back(who);
            break;
        }
    ASSERT_EQ(dancers.size(), 2u);

    for (bool struck : {false, true}) {
        // They set off for another place first, so that the floor appears while neither of them is
        // on the way to it.
        for (auto& who : dancers) who->MoveWithNavMesh(World::find("Warp_Meadow")->position());
        auto floor = copy(Resources::object("Stage/DanceFloor"), middle, Quat{})->get<DanceTrigger>();
        town.run(0.5f);
        EXPECT_TRUE(!floor->Started || struck) << "the player may walk in; later guests come by";
        for (size_t i = 0; i < 2; i++) {
            // Whatever they are busy with is stopped before they get their new way. Their goals
            // lie one unit apart, so they do not head for the same spot.
            dancers[i]->m_RigidbodyCC->TryStopAllAbilities(true);
            dancers[i]->MoveWithNavMesh(middle + Vec3{static_cast<float>(i), 0, 0.5f});
        }
        town.run(1);
        EXPECT_TRUE(floor->Started);
        for (auto& who : dancers) {
            EXPECT_FALSE(who->enabled()) << who->name();
            EXPECT_TRUE(who->m_Animator->is("dance_floor_01")) << who->name();
            // Patrol, a speed and a last shift that is long ago give onSeen() good reason to move
            // them along, were the dance not to hold them.
            who->Patrol = true;
            who->idSpeed = 3;
            who->m_IsRendered->LastGridShiftTime = -1e9f;
            Vec3 place = who->object()->position();
            who->m_IsRendered->onSeen();
            EXPECT_LT(distance(who->object()->position(), place), 0.1f) << who->name() << " dances on the spot, however the class walks";
        }
        auto& first = *dancers[0]->object();
        // The first round ends the floor itself, the second strikes one dancer with the player as
        // the cause. Both dancers have to be released either way.
        struck ? first.get<Health>()->Damage(5, first.position() + Up, Forward, 0, player) : floor->DanceEnd();
        town.run(0.5f);
        EXPECT_FALSE(DanceTrigger::Instance) << "the floor is gone";
        for (auto& who : dancers) {
            EXPECT_TRUE(who->enabled()) << who->name();
            EXPECT_TRUE(who->m_IsRendered->enabled()) << who->name() << " rests when nobody looks";
            EXPECT_EQ(who->m_Animator->Speed, 1) << who->name();
            EXPECT_FALSE(who->m_CharacterStatus->HandRtrm->inChildren<ItemEquipHandR>()) << who->name() << " has put the glow stick away";
        }
    }
}
