// Who likes the player, and who attacks.
#include "music/music_areas.hpp"
#include "npc/student_manager.hpp"
#include "player/health.hpp"
#include "tests/core/small_town.hpp"

TEST(Popularity, AsksEverybodyOnceAndMakesNobody) {
    SmallTown town;
    auto& school = *StudentManager::Instance;
    school.Students1_1[0] = town.person(1, 70)->object();
    school.Students1_1[6] = town.person(7, 30)->object();
    school.Students3_2[15] = town.person(96, 23)->object();
    size_t before = World::objectCount();
    for (int pass = 0; pass < 3; pass++) {
        town.centre->PopCalcBegin();
        town.frames(31);
    }
    EXPECT_FALSE(town.centre->PopularityCalcFlag);
    EXPECT_FLOAT_EQ(town.centre->PopularitySum, 12.3f);
    EXPECT_EQ(town.centre->FriendCount, 1);
    EXPECT_EQ(town.centre->BestFriendCount, 1);
    EXPECT_EQ(town.centre->BestFriendObj[1].Objects.size(), 1);
    EXPECT_EQ(World::objectCount(), before);

    school.Students1_1[0]->get<CharacterStatus>()->Likability[8] = 69;
    town.centre->PopCalcDelete();
    EXPECT_TRUE(town.centre->BestFriendObj[1].Objects.empty());
}

TEST(Battle, TheMusicFollowsTheAttackers) {
    SmallTown town;
    auto& centre = *town.centre;
    auto  enemy = town.add<Health>("Enemy")->object(), other = town.add<Health>("Other")->object();
    centre.BattleCntAdd(enemy, true);
    centre.BattleCntAdd(enemy, true);
    centre.BattleCntAdd(town.player, true);
    EXPECT_EQ(centre.BattleCnt[1], 1);
    EXPECT_TRUE(centre.BattleMode);
    EXPECT_EQ(centre.Sound_BGM_MainID, BGMTrack::Battle1);

    centre.BattleCntAdd(other, true);
    enemy->get<Health>()->m_CurrentHealth = 0;
    centre.BattleCntAdd(other, false);         // the beaten one before it goes too
    EXPECT_EQ(centre.BattleCnt[1], 0);
    EXPECT_FALSE(centre.BattleMode);
    EXPECT_EQ(centre.Sound_BGM_MainID, BGMTrack::main_Morning);

    centre.BattleCntAdd(other, true);
    other->setActive(false);
    centre.BattleCheckBGM();
    EXPECT_FALSE(centre.BattleMode);
}

TEST(Music, FollowsHourPlaceAndFeast) {
    SmallTown town;
    auto& centre = *town.centre;
    struct { float time; CharaPlace place; bool feast; BGMTrack track; } cases[] = {
        {43'200, CharaPlace::None, false, BGMTrack::main_Morning},     {43'201, CharaPlace::None, false, BGMTrack::main_Afternoon},
        {54'001, CharaPlace::None, false, BGMTrack::main_AfterShool},  {3'600, CharaPlace::None, false, BGMTrack::main_AfterShool},
        {30'000, CharaPlace::Mizuumi, true, BGMTrack::Mizuumi},        {30'000, CharaPlace::None, true, BGMTrack::Matsuri},
    };
    for (auto& it : cases) {
        centre.GameTime = it.time;
        centre.m_CharaPlace = it.place;
        centre.BGM_MatsuriON = it.feast;
        centre.Play_BGM_Main(false);
        EXPECT_EQ(centre.Sound_BGM_MainID, it.track) << it.time;
    }
}

TEST(Music, TheParkHasItsOwn) {
    SmallTown town;
    auto park = town.add<BGM_Trigger_Yuenchi>("Park", {500, 0, 500});
    auto edge = park->object()->add<BoxCollider>();
    edge->setTrigger(true);
    edge->setSize({20, 20, 20});
    auto camera = copy(Resources::object("Camera/Player"));
    camera->get<CameraController>()->setEnabled(false);
    camera->setPosition({500, 0, 500});
    town.run(.2f);
    EXPECT_EQ(town.centre->Sound_BGM_MainID, BGMTrack::Yuenchi);
    camera->setPosition({600, 0, 500});
    town.run(.2f);
    EXPECT_EQ(town.centre->Sound_BGM_MainID, BGMTrack::main_Morning);
}
