/*
 * Checks how liking and mood turn into marks over the head, greetings and changed likes. Friends
 * sets up one character and a player with ID 8, so Likability[8] is the liking under test in all
 * of these tests. A test sets it, calls CheckMoodParticle, AddLike, AddMood or LikeUpInstantInvoke
 * on the character, and reads the marks, the line or the number.
 */
#include "core/localize.hpp"
#include "effects/particle_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "save/setting_manager.hpp"
#include "talk/chat_event.hpp"
#include "tests/people/person.hpp"
#include "town/town_player.hpp"

namespace {
/// Somebody with a head, and a player to like.
struct Friends {
    // Members are built in the order they stand in: the town comes first because the others are
    // made in it, and mind is read from who.
    TestWorld town;
    Ref<SystemManager>   clock = clockOnly(town);
    Ref<CharacterStatus> player = somebody(8, "Player"), who = town.make<CharacterStatus>("Cast/4");
    Ref<CharacterAI>     mind = who->m_CharacterAI;
    Ref<SettingManager>  settings = town.add<SettingManager>("Settings");

    Friends() {
        auto effects = town.add<ParticleManager>("Effects");
        effects->Heart = makeObject("Heart");
        effects->Fun = makeObject("Fun");
        effects->Anger = makeObject("Anger");
        SettingManager::Instance = settings;
        settings->BestFriendFollowMe = false;
        TownPlayer::now().m_CharacterStatus = player;
        town.frames(1);
        mind->m_CharacterStatus = who;
        mind->m_Animator = who->m_Animator;
    }
};
}

TEST(Moods, ShowOverTheHead) {
    // The limits are met exactly: 70 has no heart and 71 has one. Anger wins over a good mood as
    // soon as the liking is below zero, as with -1 and 5.
    struct { int likes, mood; const char* mark; } cases[] = {{70, 5, "Fun"}, {70, 0, ""}, {10, -1, "Anger"}, {-1, 5, "Anger"}, {71, 0, "Heart"}};
    for (auto [likes, mood, mark] : cases) {
        Friends friends;
        friends.who->Likability[8] = static_cast<int16_t>(likes);
        friends.who->isMood = mood;
        friends.mind->CheckMoodParticle();
        std::string shown = friends.mind->FunParticle ? "Fun" : friends.mind->AngerParticle ? "Anger" : friends.mind->HeartParticle ? "Heart" : "";
        EXPECT_EQ(shown, mark) << likes << ", " << mood;
    }
}

TEST(Moods, FriendsSayHowCloseTheyAre) {
    for (auto [likes, line] : {std::pair{71, "仲良しだね。"}, {90, "大親友だね♪"}}) {
        Friends friends;
        friends.who->Likability[8] = static_cast<int16_t>(likes);
        friends.mind->CheckMoodParticle();
        // Compared with the looked-up text and not with the literal, since the greeting goes
        // through the same lookup.
        EXPECT_EQ(friends.mind->m_chatEvent->str_Aisatu, Localize::FindChat(line)) << likes;
    }
}

TEST(Moods, ChangesAreSeenAsTheyAre) {
    Friends friends;
    auto&   effects = *ParticleManager::Instance;
    effects.ArrowUp = makeObject("Likes more");
    effects.ArrowDown = makeObject("Likes less");
    effects.MarkFaceSmile = makeObject("Smile");
    effects.MarkFaceAngry = makeObject("Frown");
    friends.who->m_IsRendered->isRendered = true;
    for (int more : {1, -1}) {
        friends.who->AddLike(8, more);
        friends.who->AddMood(more);
        // Matches the beginning of the name, so a copy with something added to its name is found
        // too.
        auto shown = [&](const char* mark) { return std::ranges::any_of(friends.who->Headtrm->children(), [&](auto& one) { return one->active() && one->name().starts_with(mark); }); };
        EXPECT_EQ(shown("Likes more"), more > 0);
        EXPECT_EQ(shown("Likes less"), more < 0);
        EXPECT_EQ(shown("Smile"), more > 0);
        EXPECT_EQ(shown("Frown"), more < 0);
        // Lets the marks of the first round go; one still active would spoil the checks for the
        // opposite change.
        friends.town.run(2.2f);
    }
}

TEST(Moods, ComeBackAfterAFight) {
    Friends friends;
    friends.who->Likability[8] = 90;
    friends.mind->CheckMoodParticle();
    ASSERT_TRUE(friends.mind->HeartParticle);
    friends.mind->isMoveMode = MoveMode::Attack;
    friends.mind->CheckMoodParticle();
    // The heart is hidden and not destroyed, so it can still be asked whether it is active.
    EXPECT_FALSE(friends.mind->HeartParticle->active());
    friends.town.run(10.2f);
    friends.mind->isMoveMode = MoveMode::None;
    friends.mind->CheckMoodParticle();
    ASSERT_TRUE(friends.mind->HeartParticle);
    EXPECT_TRUE(friends.mind->HeartParticle->active());
}

TEST(Moods, ThePotionMakesCloseFriends) {
    // 90 gains 70 and becomes 160. -100 ends at 70 and not at -30, so an old dislike does not
    // count against the potion.
    for (auto [before, after] : {std::pair{90, 160}, {-100, 70}}) {
        Friends friends;
        friends.who->Likability[8] = static_cast<int16_t>(before);
        friends.mind->LikeUpInstantInvoke();
        EXPECT_EQ(friends.who->Likability[8], after);
    }
}
