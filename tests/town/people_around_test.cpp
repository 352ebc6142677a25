// Who likes the player, and who attacks.
#include "combat/health.hpp"
#include "music/music_areas.hpp"
#include "npc/student_manager.hpp"
#include "platform/physics.hpp"
#include "tests/town/small_town.hpp"
#include "town/town_hours.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"
#include "town/town_popularity.hpp"
#include "ui/canvas_info_manager.hpp"

TEST(Popularity, AsksEverybodyOnceAndMakesNobody) {
    SmallTown town;
    auto& popularity = TownPopularity::now();
    auto& school = *StudentManager::Instance;
    // These three people stand in slots of the school's lists, and the count below is about them
    // alone. The second number given to each is the liking that the sum is made of.
    school.Students1_1[0] = town.person(1, 70)->object();
    school.Students1_1[6] = town.person(7, 30)->object();
    school.Students3_2[15] = town.person(96, 23)->object();
    size_t before = World::objectCount();
    // Three full rounds, each begun anew, must leave the same result as one; nothing may add up
    // from round to round.
    for (int pass = 0; pass < 3; pass++) {
        popularity.PopCalcBegin();
        town.frames(31);
    }
    EXPECT_FALSE(popularity.PopularityCalcFlag);
    // 70 + 30 + 23 is 123, and the sum is a tenth of that.
    EXPECT_FLOAT_EQ(popularity.PopularitySum, 12.3f);
    EXPECT_EQ(popularity.FriendCount, 1);
    EXPECT_EQ(popularity.BestFriendCount, 1);
    EXPECT_EQ(popularity.BestFriendObj[1].Objects.size(), 1);
    EXPECT_EQ(World::objectCount(), before);

    // One below the 70 that made a best friend, so the entry has to go when the list is cleared
    // out.
    school.Students1_1[0]->get<CharacterStatus>()->Likability[8] = 69;
    popularity.PopCalcDelete();
    EXPECT_TRUE(popularity.BestFriendObj[1].Objects.empty());
}

TEST(Battle, TheMusicFollowsTheAttackers) {
    SmallTown town;
    auto& music = TownMusic::now();
    auto  enemy = town.add<Health>("Enemy")->object(), other = town.add<Health>("Other")->object();
    auto  strip = town.add<CanvasInfoManager>("Strip");
    strip->Text_Enemy = town.add<Text>("Attackers");
    music.BattleCntAdd(enemy, true);
    // The same enemy again, and then the player, must not count: three calls leave one attacker.
    music.BattleCntAdd(enemy, true);
    music.BattleCntAdd(town.player, true);
    EXPECT_EQ(music.BattleCnt[1], 1);
    EXPECT_EQ(strip->Text_Enemy->text, "1");
    EXPECT_TRUE(music.BattleMode);
    EXPECT_EQ(music.Sound_BGM_MainID, BGMTrack::Battle1);

    music.BattleCntAdd(other, true);
    // Nobody tells the music of this defeat. It has to notice when the next attacker leaves, so
    // the count falls from two to none in one call.
    enemy->get<Health>()->m_CurrentHealth = 0;
    music.BattleCntAdd(other, false);          // the beaten one before it goes too
    EXPECT_EQ(music.BattleCnt[1], 0);
    EXPECT_EQ(strip->Text_Enemy->text, "0") << "the number of attackers falls as it rises";
    EXPECT_FALSE(music.BattleMode);
    EXPECT_EQ(music.Sound_BGM_MainID, BGMTrack::main_Morning);

    music.BattleCntAdd(other, true);
    // This attacker vanishes without being taken off, and BattleCheckBGM has to find that out by
    // itself.
    other->setActive(false);
    music.BattleCheckBGM();
    EXPECT_FALSE(music.BattleMode);
}

TEST(Music, FollowsHourPlaceAndFeast) {
    SmallTown town;
    // Times are seconds of the day. 43'200 is noon and still morning music, one second later it is
    // afternoon; 54'001 is just past 15:00, and 01:00 shares that track. At 30'000, or 08:20, the
    // lake's own music wins over the feast.
    struct { float time; CharaPlace place; bool feast; BGMTrack track; } cases[] = {
        {43'200, CharaPlace::None, false, BGMTrack::main_Morning},     {43'201, CharaPlace::None, false, BGMTrack::main_Afternoon},
        {54'001, CharaPlace::None, false, BGMTrack::main_AfterShool},  {3'600, CharaPlace::None, false, BGMTrack::main_AfterShool},
        {30'000, CharaPlace::Mizuumi, true, BGMTrack::Mizuumi},        {30'000, CharaPlace::None, true, BGMTrack::Matsuri},
    };
    // All three conditions are set anew for each case, so none leaks into the next.
    for (auto& it : cases) {
        TownHours::now().GameTime = it.time;
        TownPlaces::now().m_CharaPlace = it.place;
        TownMusic::now().BGM_MatsuriON = it.feast;
        TownMusic::now().Play_BGM_Main(false);
        EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, it.track) << it.time;
    }
}

TEST(Music, EveryMissionKeepsItsOwn) {
    SmallTown town;
    auto&     music = TownMusic::now();
    struct { BGMTrack track; void (TownMusic::*play)(); } cases[] = {
        {BGMTrack::BattleUFO, &TownMusic::Play_BGM_BattleUFO},                 {BGMTrack::BattleUFOmissionA, &TownMusic::Play_BGM_BattleUFOmissionA},
        {BGMTrack::BattleUFOmissionB, &TownMusic::Play_BGM_BattleUFOmissionB}, {BGMTrack::Scrub, &TownMusic::Play_BGM_ScrubMission},
        {BGMTrack::Matsuri, &TownMusic::Play_BGM_Matsuri},
    };
    for (auto& [track, play] : cases) {
        (music.*play)();
        // These hours lie on both sides of noon and 15:00, where the everyday music changes, so a
        // clock that meddled would show.
        for (float hour : {11.f, 13.f, 16.f}) town.at(hour * 3600);
        EXPECT_EQ(music.Sound_BGM_MainID, track) << "the clock leaves it alone";
    }
}

TEST(Music, TheParkHasItsOwn) {
    SmallTown town;
    auto park = town.add<BGM_Trigger_Yuenchi>("Park", {500, 0, 500});
    auto edge = park->object()->add<BoxCollider>();
    // The box marks an area and blocks nothing.
    edge->setTrigger(true);
    edge->setSize({20, 20, 20});
    auto camera = copy(Resources::object("Camera/Player"));
    // Switched off so that it cannot move the camera away from where the test puts it. It is the
    // camera that enters the park here, not the player.
    camera->get<CameraController>()->setEnabled(false);
    camera->setPosition({500, 0, 500});
    town.run(.2f);
    EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::Yuenchi);
    // A hundred away from the middle of a box 20 wide, so well outside; the everyday track has to
    // come back.
    camera->setPosition({600, 0, 500});
    town.run(.2f);
    EXPECT_EQ(TownMusic::now().Sound_BGM_MainID, BGMTrack::main_Morning);
}
