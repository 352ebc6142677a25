/*
 * Checks when people start, join, refuse and drop a fight, and how trigger ranges, a queue of
 * followers and small talk pick their people. A test makes a TestWorld first, then bodies with
 * fighter(), sets tags, likes, health or weapons by hand, and sets things off through a call such
 * as OnDamage, AlertReceive or AttackStart. Some results are read straight away, others after
 * town.run, which gives updates and triggers their time. The decision is then read from
 * isMoveMode, GetAttacker or Agent_Target. SettingManager::Instance and AngryLikeFunny are static,
 * so a test that depends on them sets them itself.
 */
#include "npc/alarms.hpp"
#include "npc/character_ai_sub_trigger.hpp"
#include "npc/turns.hpp"
#include "platform/navigation.hpp"
#include "save/setting_manager.hpp"
#include "talk/conversation_kind.hpp"
#include "tests/people/person.hpp"

namespace {
/// Somebody with a body that can be touched and, if `weapon`, with something to strike back.
Ref<CharacterAI> fighter(int id, const char* name, const char* tag = "Character 1", Vec3 at = {}) {
    auto who = somebody(id, name);
    auto body = who->object();
    body->setTag(tag);
    // tag is a plain character pointer; the std::string makes the comparison go by content and not
    // by address.
    body->setLayer(tag == std::string("Enemy") ? "Enemy" : "Player");
    body->setPosition(at);
    body->add<CapsuleCollider>()->setHeight(1.6f);
    body->add<NavAgent>()->setEnabled(false);
    auto ai = body->get<CharacterAI>();
    // Filled by hand, because several tests call the AI right after this, without a frame in
    // between.
    ai->m_CapsuleCollider = body->get<CapsuleCollider>();
    ai->m_Agent = body->get<NavAgent>();
    ai->m_CharacterStatus = who;
    ai->m_Health = body->get<Health>();
    return ai;
}

// Sets the weapon flags and Revenge together, so whoever is not armed lacks both the weapon and
// the will to strike back. m_CharacterStatus must be there already, as it is after fighter().
void arm(CharacterAI& who) {
    who.HasWeapon = who.WeaponChecked = true;
    who.m_CharacterStatus->Revenge = true;
}
}

// Five attackers go into four places, newest first: Eva, Dan, Cem, Ben. Ann, the oldest, drops
// out, which is why slot 3 holds them[1].
TEST(Fights, RememberTheLastFourAttackers) {
    TestWorld town;
    auto      me = fighter(5, "Me");
    Ref<CharacterAI> them[] = {fighter(6, "Ann"), fighter(7, "Ben"), fighter(8, "Cem"), fighter(9, "Dan"), fighter(10, "Eva")};
    for (auto& each : them) me->AttackerAdd(each->object());
    // Neither of the next two may take a place: one more entry in front would change GetAttacker
    // and push Ben out of slot 3.
    me->AttackerAdd(nullptr);
    me->AttackerAdd(fighter(11, "Me")->object());      // its own body in another outfit
    EXPECT_EQ(me->GetAttacker(), them[4]->object());
    EXPECT_EQ(me->m_Attacker[3], them[1]->object());

    // Eva falls, and AttackerListCheck has to pass over her so that Dan moves up.
    them[4]->m_Health->m_CurrentHealth = 0;
    me->AttackerListCheck();
    EXPECT_EQ(me->GetAttacker(), them[3]->object()) << "the next one who stands";
}

TEST(Fights, BeginByWhoIsHitAndHowMuchTheyLikeEachOther) {
    // With a like of 5 the answer turns on health: at 95 they fight, at 80 they let it be. With a
    // like of 30 there is no fight even at health 100. In funny mode the limit itself still counts
    // as fun, so -11 brings nothing and -12 a fight.
    struct { const char* what; int like; float health; bool armed, funny; MoveMode then; bool remembers; } cases[] = {
        {"armed and hit by a stranger", 0, 100, true, false, MoveMode::Attack, true},
        {"armed and fond of them, hardly hurt", 5, 95, true, false, MoveMode::Attack, true},
        {"fond of them, and hurt", 5, 80, true, false, MoveMode::None, false},
        {"a friend", 30, 100, true, false, MoveMode::None, false},
        {"for fun", -11, 100, true, true, MoveMode::None, false},
        {"for fun, but hated", -12, 100, true, true, MoveMode::Attack, true},
        {"with empty hands", 0, 100, false, false, MoveMode::Runaway, true},
    };
    for (auto& [what, like, health, armed, funny, then, remembers] : cases) {
        TestWorld town;
        auto settings = town.add<SettingManager>("SettingManager");
        SettingManager::Instance = settings;
        settings->FunnyMode = funny;
        // Static and shared by everybody, so it is set here instead of relying on what another
        // test left behind.
        CharacterAI::AngryLikeFunny = -11;
        auto me = fighter(5, "Me"), them = fighter(6, "Them");
        if (armed) arm(*me);
        // The index is the ID of the one who is liked, here 6 for Them.
        me->m_CharacterStatus->Likability[6] = static_cast<int16_t>(like);
        me->m_Health->m_CurrentHealth = health;
        me->OnDamage(them->object(), true);
        // The answer is read after a second and a half, so a decision that takes a moment counts
        // as well.
        town.run(1.5f);
        EXPECT_EQ(me->isMoveMode, then) << what;
        EXPECT_EQ(me->GetAttacker() == them->object(), remembers) << what;
    }
}

// me is armed in all the cases, so what keeps it out of a fight is the side it is on. Between two
// enemies the gang decides: YakuzaC helps YakuzaC, but not YakuzaD.
TEST(Fights, ConcernOnlyOnesOwnSide) {
    struct { const char* what; EnemyType gang, callersGang; const char *tag, *callersTag, *attackersTag; bool joins; } cases[] = {
        {"a neighbour helps", EnemyType::None, EnemyType::None, "Character 1", "Character 1", "Enemy", true},
        {"nobody helps an enemy", EnemyType::None, EnemyType::None, "Character 1", "Enemy", "Player", false},
        {"a gang helps its own", EnemyType::YakuzaC, EnemyType::YakuzaC, "Enemy", "Enemy", "Player", true},
        {"and no other", EnemyType::YakuzaC, EnemyType::YakuzaD, "Enemy", "Enemy", "Player", false},
        {"enemies do not fight enemies", EnemyType::None, EnemyType::None, "Enemy", "Enemy", "Enemy", false},
    };
    for (auto& [what, gang, callersGang, tag, callersTag, attackersTag, joins] : cases) {
        TestWorld town;
        auto me = fighter(5, "Me", tag), caller = fighter(6, "Caller", callersTag), attacker = fighter(7, "Attacker", attackersTag);
        arm(*me);
        me->m_EnemyType = gang;
        caller->m_EnemyType = callersGang;
        // The attacker comes first and the one who calls for help second; swapped, me would be
        // sent against the caller.
        me->AlertReceive(attacker->object(), caller->object());
        EXPECT_EQ(me->isMoveMode == MoveMode::Attack, joins) << what;
    }
}

TEST(Fights, AreNotJoinedAgainstWhoIsLiked) {
    TestWorld town;
    auto      me = fighter(5, "Me"), caller = fighter(6, "Caller"), friendly = fighter(7, "Friendly");
    arm(*me);
    // A like of 11 is enough to stay out, but it costs three points: 11 becomes 8. The friend's
    // liking for me, found under ID 5, ends at -3.
    me->m_CharacterStatus->Likability[7] = 11;
    me->AlertReceive(friendly->object(), caller->object());
    EXPECT_NE(me->isMoveMode, MoveMode::Attack);
    EXPECT_EQ(me->m_CharacterStatus->Likability[7], 8);
    EXPECT_EQ(friendly->m_CharacterStatus->Likability[5], -3);
}

TEST(Fights, EndWhenNobodyIsLeft) {
    TestWorld town;
    auto      me = fighter(5, "Me"), them = fighter(6, "Them", "Enemy", {9, 0, 0});
    town.run(0.1f);
    me->AttackStart(them->object());
    // Health goes to zero without a call to Damage, so the attacker has to notice by itself that
    // its target has fallen.
    them->m_Health->m_CurrentHealth = 0;
    town.run(1);
    EXPECT_EQ(me->isMoveMode, MoveMode::None) << "and the day goes on";
    EXPECT_FALSE(me->GetAttacker());
}

TEST(Fights, DoNotFollowThePlayerHome) {
    // The player starts 8 away and is moved once the fight is on. At 30 a pupil keeps after them,
    // at 200 it has given up after three seconds, and somebody tagged Enemy goes on at the same
    // 200.
    struct { const char *what, *tag; float away; bool goesOn; } cases[] = {
        {"around the corner", "Character 1", 30, true}, {"gone home", "Character 1", 200, false}, {"a robber comes after one", "Enemy", 200, true}};
    for (auto& [what, tag, away, goesOn] : cases) {
        TestWorld town;
        auto      me = fighter(5, "Me", tag), player = fighter(6, "Player", "Player", {8, 0, 0});
        arm(*me);
        me->AttackStart(player->object());
        player->object()->setPosition({away, 0, 0});
        town.run(3);
        EXPECT_EQ(me->isAttacker(), goesOn) << what;
    }
}

TEST(Fights, AreNotHeldUpByWhoeverIsStillOnTheWay) {
    TestWorld town;
    // The names tell where the two end up: far starts 60 from the player and near 90.
    auto      player = fighter(5, "Player", "Player"), far = fighter(6, "Far", "Enemy", {60, 0, 0}), near = fighter(7, "Near", "Enemy", {0, 0, 90});
    for (auto& one : {far, near}) {
        arm(*one);
        one->AttackStart(player->object());
    }
    town.run(2);
    // While both are still on their way, the one who set out from 60 is in front.
    EXPECT_EQ(Turns::inFront(*player->object()), far);
    // Now near stands 8 away, and the turn must pass to it within four seconds rather than wait
    // for far to arrive.
    near->object()->setPosition({0, 0, 8});
    EXPECT_TRUE(town.runUntil([&] { return Turns::inFront(*player->object()) == near; }, 4));
}

TEST(Fights, AreForgottenInACalmPlace) {
    TestWorld town;
    auto      me = fighter(5, "Me"), them = fighter(6, "Them", "Enemy", {30, 0, 0});
    me->AttackStart(them->object());
    me->m_CharacterStatus->isMood = -4;
    // Appears around somebody who already stands there, so a body that did not walk in must be
    // calmed too.
    auto shrine = town.add<SphereCollider>("Shrine");
    shrine->setTrigger(true);
    shrine->object()->add<CalmdownTrigger>();
    town.run(0.2f);
    EXPECT_NE(me->isMoveMode, MoveMode::Attack);
    EXPECT_EQ(me->m_CharacterStatus->isMood, 0);
}

TEST(Ranges, StopAWalkerOnlyWhileItStandsInside) {
    TestWorld town;
    auto      me = fighter(5, "Me");
    auto      crossing = town.add<SphereCollider>("Crossing");
    crossing->object()->setTag("WalkStop");
    crossing->setTrigger(true);
    town.run(0.1f);
    EXPECT_TRUE(me->WalkStop);

    // Both departures in this test happen while the walker is switched off, when no ordinary exit
    // can be counted on to clear WalkStop.
    me->setEnabled(false);                             // knocked out, and carried away
    me->object()->setPosition({20, 0, 0});
    town.run(0.1f);
    me->setEnabled(true);
    // Read with no step after enabling, so the flag has to be right by the time setEnabled
    // returns.
    EXPECT_FALSE(me->WalkStop);

    me->object()->setPosition({});
    town.run(0.1f);
    EXPECT_TRUE(me->WalkStop);
    // Here the whole object goes, not just its AI, and no step runs until it is back, 20 away.
    me->object()->setActive(false);                    // gone to bed
    me->object()->setPosition({20, 0, 0});
    me->object()->setActive(true);
    town.run(4);                                       // the unseen look around every three seconds
    EXPECT_FALSE(me->WalkStop);
}

TEST(Ranges, NoticeThePlayerOnce) {
    TestWorld town;
    auto      guard = fighter(5, "Guard", "Enemy");
    guard->isPurposeMode = PurposeMode::Attacker;
    auto range = makeObject("Range", guard->object());
    range->add<SphereCollider>()->setRadius(6);
    range->get<SphereCollider>()->setTrigger(true);
    range->add<CharacterAI_SubTrigger>()->triggerType = TriggerType::Middle;
    town.run(0.1f);
    // Checked before there is a player, so the target found below comes from the girl's arrival:
    // she is 4 away, inside the radius of 6.
    EXPECT_EQ(guard->isMoveMode, MoveMode::None);
    auto player = fighter(8, "Girl", "Player", {4, 0, 0});
    town.run(0.1f);
    EXPECT_EQ(guard->Agent_Target, player->object());
    // The range is off after its find, and that is what keeps it from noticing her twice.
    EXPECT_FALSE(range->active());
}

TEST(Companions, WalkBehindEachOtherInAQueue) {
    TestWorld town;
    auto      settings = town.add<SettingManager>("SettingManager");
    SettingManager::Instance = settings;
    settings->followType = FollowType::Gyoretu;
    auto leader = fighter(8, "Girl", "Player");
    Ref<CharacterAI> friends[] = {fighter(5, "Ann", "Character 1", {1, 0, 0}), fighter(6, "Ben", "Character 1", {2, 0, 0}),
                                  fighter(7, "Cem", "Character 1", {3, 0, 0})};
    // The order of these calls makes the queue: Ann follows the leader, Ben follows Ann, and Cem
    // follows Ben.
    for (auto& each : friends) each->DefendStart(leader->object(), true, true);
    EXPECT_EQ(friends[0]->Agent_Target, leader->object());
    EXPECT_EQ(friends[2]->Agent_Target, friends[1]->object());

    friends[1]->ChangeMoveMode(MoveMode::Idle, true, true);
    // Ben has stopped following. The check takes him out of Followers, which leaves two, and hangs
    // Cem on Ann.
    leader->FollowerCheck(false);
    EXPECT_EQ(leader->Followers.size(), 2);
    EXPECT_EQ(friends[2]->Agent_Target, friends[0]->object()) << "the gap closes";
    // A second DefendStart must not store the follower's purpose as the original one, or the way
    // back to Student would be lost.
    friends[0]->DefendStart(leader->object(), false, false);           // told again, as "wait" does
    EXPECT_EQ(friends[0]->PurposeModeOriginal, PurposeMode::Student) << "it stays a pupil";
}

TEST(SmallTalk, NeedsAClassmateWhoWalksAlong) {
    TestWorld town;
    auto      me = fighter(5, "Me");
    struct { const char* what; int id, like; bool walks, talks; } cases[] = {
        {"a classmate", 6, 0, true, true},
        {"of another class", 20, 0, true, false},
        {"disliked", 7, -1, true, false},
        {"who stands about", 9, 0, false, false},
    };
    for (auto& [what, id, like, walks, talks] : cases) {
        // 0.8 away, under the 1.2 given to the search, so distance rules out nobody.
        auto them = fighter(id, "Them", "Character 1", {0.8f, 0, 0});
        them->Patrol = walks;
        // One point below zero is already too little for a talk, while zero is enough.
        me->m_CharacterStatus->Likability[id] = static_cast<int16_t>(like);
        town.run(0.1f);
        EXPECT_EQ(me->SearchFriendMob({}, 1.2f, "Player", true, ConversationKind::None).alive(), talks) << what;
        // The town is shared by all the cases, so somebody left standing here could be found in
        // the next one.
        them->object()->destroyNow();
    }
}
