// The gang's office, dancers who do not like to be bumped into, two boxers and eight bears.
#include "combat/barrier_script.hpp"
#include "combat/health.hpp"
#include "events/bystanders.hpp"
#include "events/dance_troupe.hpp"
#include "events/gang_attack.hpp"
#include "events/gangs.hpp"
#include "events/shows.hpp"
#include "events/ufo_ai.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "talk/sentaku_manager.hpp"
#include "tests/events/visit.hpp"
#include "town/town_hours.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_sky.hpp"
#include "town/town_warps.hpp"
#include "zones/switch_select_trigger.hpp"

namespace {
// Counts who is there, active and has health left; empty entries are passed over.
int standing(const std::vector<Ref<Object>>& all) {
    return static_cast<int>(std::count_if(all.begin(), all.end(), [](auto& one) { return one && one->active() && one->template get<Health>()->m_CurrentHealth > 0; }));
}
// Asks only whether they attack, and not for health as `standing()` does.
int fighting(const std::vector<Ref<Object>>& all) {
    return static_cast<int>(std::count_if(all.begin(), all.end(), [](auto& one) { return one && one->template get<CharacterAI>()->isAttacker(); }));
}
// Far more damage than anybody has health, with the player as the one who strikes.
void beat(const Ref<Object>& who) { who->get<Health>()->Damage(10'000, {}, {}, TownPlayer::now().m_Character, {}); }
}

TEST(GangOffice, FillsRoomByRoomAndIsSweptOnceAWeek) {
    Visit it;
    auto& office = *YakuzaEventManager::Instance;
    const Vec3 yard{-25.6f, 0.1f, 140}, hall{-26, 0.1f, 168}, upstairs{-38, 4.4f, 170}, top{-22, 9, 170}, street{-2, 0.1f, 110};
    // The size of the gang depends on the day: ten in the yard on day 0, twenty later.
    TownHours::now().day = 0;
    auto atWork = [] { return std::ranges::count_if(StudentManager::Instance->Clerks, [](auto& one) { return one && one->activeSelf(); }); };
    // Counted before the first visit, to be compared after the fight.
    auto clerks = atWork();
    it.go(yard);
    EXPECT_EQ(standing(office.DestroyObj), 10) << "half of them on the first day";
    EXPECT_EQ(fighting(office.DestroyObj), 0) << "all are polite outside";
    // Leaving and returning must not add to the list, so its size is checked and not only who
    // stands.
    it.go(street);
    it.go(yard);
    EXPECT_EQ(office.DestroyObj.size(), 10u) << "nobody comes twice";

    it.go(hall);
    EXPECT_TRUE(it.runUntil([&] { return fighting(office.DestroyObj) == 10; }, 20)) << "all are up for it";
    // Four more wait upstairs, which makes 14 with the ten from below.
    it.go(upstairs);
    EXPECT_EQ(standing(office.DestroyObj), 14);
    // The boss exists only once the player has come to the top, so he cannot be beaten from
    // further down.
    it.go(top);
    ASSERT_TRUE(office.KumityouObj);
    EXPECT_FALSE(it.won(TrophyID::Event_Yakuza));
    beat(office.KumityouObj);
    EXPECT_TRUE(it.won(TrophyID::Event_Yakuza));

    it.go(street);
    EXPECT_GE(atWork(), clerks) << "whoever was far away is back";
    // Moves on to the next weekday, 6 being followed by 0. That alone has to clear the office
    // while the player is in the street.
    TownHours::now().week = (TownHours::now().week + 1) % 7;
    it.run(2);
    EXPECT_EQ(standing(office.DestroyObj), 0);
    it.go(yard);
    EXPECT_EQ(standing(office.DestroyObj), TownHours::now().day == 0 ? 10 : 20);
}

/// Grown men against a pupil who falls, and a small boy among them.
TEST(GangOffice, WaitsForWhoFellAndOnlyLaughsAtSmallChildren) {
    Visit it;
    auto& office = *YakuzaEventManager::Instance;
    auto& player = TownPlayer::now();
    const Vec3 yard{-25.6f, 0.1f, 140}, hall{-26, 0.1f, 168};
    auto healthOf = [](const Object& who) { return who.get<Health>()->m_CurrentHealth; };
    // Measures to the hip and not to the object, because a body that falls as a ragdoll can come
    // to lie away from it.
    auto nearest = [&] {
        float least = 1e9f;
        for (auto& one : office.DestroyObj) least = std::min(least, distance(one->position(), player.m_Character->get<RagdollGenerater>()->Hip_T->position()));
        return least;
    };
    it.go(yard, 16.8f);
    // Half a second only, so that the first blow falls during the wait below and not before it.
    it.go(hall, 16.8f, 0.5f);
    auto pupil = player.m_Character;
    ASSERT_TRUE(it.runUntil([&] { return healthOf(*pupil) < 100; }, 15)) << "they are up for it";
    pupil->get<RagdollGenerater>()->RagdollON(6, false);
    float left = healthOf(*pupil);
    it.run(4);
    EXPECT_EQ(healthOf(*pupil), left) << "nobody strikes who lies on the floor";
    EXPECT_GT(nearest(), 1.4f) << "they make room";
    it.run(8);
    // More health than before is allowed, as she may recover while nobody strikes her.
    EXPECT_GE(healthOf(*pupil), left) << "nor whoever does not strike back";
    left = healthOf(*pupil);
    // One point of damage by the pupil ends the truce. Her health was read again just before, so
    // any loss after it comes from the new fight.
    office.DestroyObj[1]->get<Health>()->Damage(1, {}, {}, pupil, {});
    EXPECT_TRUE(it.runUntil([&] { return healthOf(*pupil) < left; }, 15)) << "it goes on once she does";

    player.ChangeSelectCharacter(2, true);
    auto boy = player.m_Character;
    // Without a real change of character the rest would test the pupil again.
    ASSERT_NE(boy, pupil);
    boy->get<RigidbodyCharacterController>()->SetPosition(hall);
    it.run(2);
    auto& man = *office.DestroyObj[0];
    // Read before the boy's blow, so the last check shows that his ten points of damage did
    // nothing.
    float his = healthOf(man);
    man.get<Health>()->Damage(10, {}, {0, 0, 9}, 0, boy, {});
    it.run(10);
    EXPECT_EQ(fighting(office.DestroyObj), 0);
    EXPECT_EQ(healthOf(*boy), boy->get<Health>()->m_MaxHealth);
    EXPECT_FALSE(boy->get<RagdollGenerater>()->isRagDoll);
    EXPECT_EQ(healthOf(man), his) << "nor does he strike anybody down";
}

// The three helpers from here on share one visit. An `ASSERT` that fails leaves only its own
// helper, and the next fight is still tried.
static void bumpIntoDancers(Visit& it) {
    auto& troupe = *BlackSheckersManager::Instance;
    it.go({-165, 7.9f, 62});
    ASSERT_EQ(standing(troupe.EnemyObj), 5);
    EXPECT_EQ(fighting(troupe.EnemyObj), 0);
    troupe.EnemyObj[2]->get<Health>()->Damage(1, {}, {}, TownPlayer::now().m_Character, {});
    EXPECT_TRUE(it.runUntil([&] { return fighting(troupe.EnemyObj) == 5; }, 5)) << "all of them";
    // The first five are beaten and nine take their place within two and a half seconds. After
    // those nobody comes, and only then is the trophy won.
    for (int wave : {0, 1}) {
        EXPECT_FALSE(it.won(TrophyID::BlackSheckerLV1)) << wave;
        // A copy, since the troupe's list may change while its members fall.
        for (auto& one : std::vector(troupe.EnemyObj)) beat(one);
        it.run(2.5f);
        EXPECT_EQ(standing(troupe.EnemyObj), wave == 0 ? 9 : 0);
    }
    EXPECT_TRUE(it.won(TrophyID::BlackSheckerLV1));
}

static void climbIntoTheRing(Visit& it) {
    auto& match = *KickBoxingManager::Instance;
    it.go({-26, 0.1f, 33});
    ASSERT_EQ(standing({match.Members.begin(), match.Members.end()}), 2);
    // Takes one boxer out for a moment to show that `EventStart()` does not begin with a gap in
    // the pair. He is put back before anything else happens.
    auto late = std::exchange(match.Members[1], nullptr);
    match.EventStart();
    EXPECT_FALSE(match.Engaged) << "one alone does not fight";
    match.Members[1] = late;
    it.go({-26, 1, 40}, 12, 1);
    match.Invite();
    it.run(.2f);
    // More than .5 means that each faces the player to within 60 degrees.
    for (auto& one : match.Members) EXPECT_GT(dot(one->forward(), normalised(flat(TownPlayer::now().cPos - one->position()))), .5f) << "a bow with the back";
    it.run(5);
    EXPECT_EQ(fighting({match.Members.begin(), match.Members.end()}), 0) << "they strike whoever only looks round";
    // Striking one boxer has to bring in both.
    match.Members[0]->get<Health>()->Damage(1, {}, {}, TownPlayer::now().m_Character, {});
    it.run(1);
    EXPECT_EQ(fighting({match.Members.begin(), match.Members.end()}), 2) << "both are up for it";
    beat(match.Members[0]);
    // The trophy needs both to fall; after the first, two frames pass to show that it does not
    // come early.
    it.frames(2);
    EXPECT_FALSE(it.won(TrophyID::KickBox));
    beat(match.Members[1]);
    it.frames(2);
    EXPECT_TRUE(it.won(TrophyID::KickBox));
}

static void joinTheTeddies(Visit& it) {
    auto& show = *Event_TeddyShowBegin::Instance;
    const Vec3 stage{-103.5f, 8.8f, -79}, far{-60, 7.9f, -116};
    // Twice, as the show must be ready to start again. The first round ends by walking away, the
    // second by a warp, and both have to clear the bears and the lights.
    for (int time : {0, 1}) {
        SCOPED_TRACE(time);
        // After 2.2 seconds just two of the eight have come, so beating these must not count as a
        // win yet.
        it.go(stage, 20, 2.2f);
        ASSERT_EQ(standing(show.Teddies), 2);
        EXPECT_TRUE(TownSky::now().LightChanged);
        for (auto& one : std::vector(show.Teddies)) beat(one);
        // In the second round the trophy is already there from the first, so this can be asked
        // only at time 0.
        EXPECT_FALSE(it.won(TrophyID::Event_TeddyShowClear) && time == 0) << "more are to come";
        it.run(5);
        EXPECT_EQ(show.Teddies.size(), 8u);
        EXPECT_TRUE(TownSky::now().SpotLightShow->active());
        for (auto& one : std::vector(show.Teddies)) beat(one);
        EXPECT_TRUE(it.won(TrophyID::Event_TeddyShowClear));
        if (time == 0) it.go(far, 20, 1);
        else TownWarps::now().Warp(World::find("Warp_Beach")), it.run(1);
        EXPECT_TRUE(show.Teddies.empty());
        EXPECT_FALSE(TownSky::now().LightChanged || TownSky::now().SpotLightShow->active());
    }
}

TEST(FightsToFind, EndWithATrophyAndLeaveTheTownAsItWas) {
    Visit it;
    climbIntoTheRing(it);
    bumpIntoDancers(it);
    joinTheTeddies(it);
}

TEST(Hideout, StandsOnlyWhileThePlayerIsInsideAndSendsHelpForItsBoss) {
    Visit it;
    auto& dungeon = *BotangumiDungeonManager::Instance;
    auto  entrance = TrophyManager::Instance->BotangumiEnterTrigger;
    // The entrance opens with the trophy won further down, so it has to be closed here.
    EXPECT_FALSE(entrance->active()) << "nobody has won the showdown";
    auto& gang = *BuildingBreakManager::Instance;
    TownPlayer::now().m_Character->get<Health>()->m_Invincible = true;
    it.go({299, 8, 502}, 12, 4);
    EXPECT_EQ(standing(gang.gangMobs), 5) << "four and their boss";
    // His fall alone decides the showdown, although the other four still stand.
    beat(gang.KumityoObj);
    EXPECT_TRUE(it.won(TrophyID::Event_Botangumi));
    // The gang needs some seconds to clear away, and only then is the way in tried.
    it.run(16);
    EXPECT_TRUE(gang.gangMobs.empty()) << "they have gone home";
    it.go(entrance->position() - Up * 1.4f);
    EXPECT_TRUE(TownPrompts::now().Action_SwitchSelectON);
    // "No" comes first, when there is no inside yet, so it can be seen that this answer builds
    // nothing. The answer is written straight into `ChoiceSentakusi`, as if it had been chosen on
    // the screen.
    for (int answer : {2, 1}) {                        // no, and yes
        SentakuManager::Instance->ShowSentaku(SentakuKind::BotangumiEnter, "", {"Yes", "No"}, {});
        TownTalk::now().ChoiceSentakusi = answer;
        it.run(2);
        ASSERT_EQ(bool(dungeon.BotangumiInsideObj), answer == 1);
    }
    // Everything inside is given relative to the hideout, whose position is known only after it
    // has been built.
    auto inside = [&](Vec3 place) { return dungeon.BotangumiInsideObj->position() + place; };
    EXPECT_LT(distance(TownPlayer::now().m_Character->position(), inside({10, 1, 4})), 3);

    it.go(inside({10, 0.1f, 19}));
    EXPECT_EQ(dungeon.CheckAllEnemiesDefeat(), 4);
    // Coming to the same spot again must not call a second group.
    it.go(inside({10, 0.1f, 19}));
    EXPECT_EQ(dungeon.SpawnedEnemies.size(), 4) << "each stage once";
    for (auto& one : dungeon.SpawnedEnemies) beat(one);

    auto lasers = dungeon.BotangumiInsideObj->find("Lasers");
    EXPECT_TRUE(lasers->active());
    it.go(inside({17, 0.1f, 31}), 12, 0.5f);
    EXPECT_EQ(TownPrompts::now().actionSwitchType, ActionSwitchType::Botangumi_1F_Laser);
    // Uses the switch that the prompt offers at this moment, which ties the prompt to the lasers.
    TownPrompts::now().SwitchTrigger->get<SwitchSelectTrigger>()->ChangeSwitch(true);
    EXPECT_FALSE(lasers->active());
    it.go(inside({86, 0.1f, 34}), 12, 0.5f);
    auto robots = World::all<UFO_AI>();
    // Other kinds use the same class, so only the ones with this name are kept.
    std::erase_if(robots, [](auto& one) { return one->object()->name().find("Robo_Tire") == std::string::npos; });
    ASSERT_EQ(robots.size(), 3u);
    Vec3 from = robots[0]->object()->position();
    it.run(2);
    EXPECT_GT(distance(robots[0]->object()->position(), from), 1) << "they roll after whoever comes";
    for (auto& one : robots) beat(one->object());

    dungeon.BotangumiInsideObj->find("Laser switch upstairs")->get<SwitchSelectTrigger>()->ChangeSwitch(true);
    it.go(inside({86, 8.1f, 24}), 12, 5);
    // Bystanders with a body must be more than 50 metres from the hall, since places in town may
    // otherwise reach into the hideout.
    for (auto& one : World::all<Bystander>())
        EXPECT_TRUE(!one->Body || distance(one->Body->position(), inside({47, 16, 25})) > 50) << one->Body->name() << " takes a walk in the boss's hall";
    it.go(inside({76, 16.1f, 25.5f}));
    ASSERT_EQ(dungeon.Bosses.size(), 1);
    it.run(4);
    // The boss is counted with his four helpers, which makes five.
    EXPECT_EQ(dungeon.CheckAllEnemiesDefeat(), 5) << "four come to help";
    it.go(dungeon.Bosses[0]->position() + Vec3{0, .1f, 4});
    // He raises the barrier only once the player is near, so she is put four metres before him and
    // it may take up to six seconds.
    EXPECT_TRUE(it.runUntil([&] { return dungeon.Bosses[0]->inChildren<BarrierScript>().alive(); }, 6)) << "he hides behind gold";
    beat(dungeon.Bosses[0]);
    EXPECT_TRUE(it.won(TrophyID::BotangumiInside));

    // Going back outside has to remove the hideout with everybody in it and stop its music.
    it.go({291, 27.4f, 503.4f});
    it.run(1);
    EXPECT_FALSE(dungeon.BotangumiInsideObj);
    EXPECT_TRUE(dungeon.SpawnedEnemies.empty() && dungeon.Bosses.empty());
    EXPECT_FALSE(TownMusic::now().BGM_DungeonON);
}
