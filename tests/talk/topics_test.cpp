/*
 * Checks which topics are offered and what an answer does to likings, mood and money. Chatting
 * sets up two people who know each other by number; a test adjusts their status, calls
 * topics::answer and reads the fields and the spoken line back. Answers change the very likings
 * they depend on, so tests that repeat a topic to collect lines put the liking back first where
 * the tone has to stay the same. Lines are picked by chance, hence the many rounds.
 */
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "people/character_health.hpp"
#include "talk/chat_event.hpp"
#include "talk/topics.hpp"
#include "tests/talk/speech.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"

#include <set>

namespace {
struct Chatting : Speech {
    Ref<Object>      mio = speaker("Mio");
    CharacterStatus& her = *mio->get<CharacterStatus>();
    CharacterStatus& me = *TownPlayer::now().m_CharacterStatus;

    Chatting(Personality personality, int mood, int liking) {
        managersBesideTown(town);
        mio->add<ChatEvent>();
        // Both need health and a mind, and the status fields are pointed at them by hand here.
        for (auto* who : {&her, &me}) {
            who->m_Health = who->object()->add<CharacterHealth>();
            who->m_CharacterAI = who->object()->add<CharacterAI>();
        }
        // The numbers cross over: her liking for me is her.Likability[8], mine for her is
        // me.Likability[4].
        me.ID = 8;
        her.ID = 4;
        her.isPersonality = personality;
        her.isMood = mood;
        her.Likability[8] = static_cast<int16_t>(liking);
    }
};
}

TEST(Topics, AreThreeKindOnesOrARequestAndTwoCheekyOnes) {
    TestWorld town;
    town.managers();
    // The offer is drawn anew on each call, so one good draw would prove little.
    for (int i = 0; i < 200; i++) {
        auto all = topics::offered();
        ASSERT_EQ(all.size(), 5);
        // Compares each pair once, since b stays below a.
        for (int a = 0; a < 5; a++)
            for (int b = 0; b < a; b++) EXPECT_NE(all[a], all[b]);
        for (auto& topic : all) EXPECT_NE(Localize::FindChat(topic), "");
    }
}

TEST(Topics, ChangeHowMuchOneIsLiked) {
    // A plain kind word adds 2 on both sides, and an intelligence of 25 makes it 4. The third row
    // differs from the second only in my liking of 41, and there the gain is 2 again: 10 becomes
    // 12 and 41 becomes 43. The cheeky topic costs 3 of her liking even at mood 9 and intelligence
    // 50, and leaves mine alone. Begging at a liking of 9 costs 1.
    struct { const char *what, *topic; Personality personality; int mood, liking, intelligence, mine, theirs, myLikingAfter; } cases[] = {
        {"a kind word", "頼りになるね", Personality::Futu, 0, 10, 0, 10, 12, 12},
        {"from somebody bright", "頼りになるね", Personality::Futu, 0, 10, 25, 10, 14, 14},
        {"among best friends", "頼りになるね", Personality::Futu, 0, 10, 25, 41, 12, 43},
        {"on a bad day", "頼りになるね", Personality::Akarui, -1, 10, 0, 10, 10, 10},
        {"to somebody proud", "頼りになるね", Personality::Kougeki, 5, 10, 0, 10, 10, 10},
        {"a cheeky one", "足短いよね", Personality::Akarui, 9, 10, 50, 10, 7, 10},
        {"asking a stranger for money", "お金ちょうだい。", Personality::Futu, 0, 9, 0, 10, 8, 10},
    };
    for (auto& [what, topic, personality, mood, liking, intelligence, mine, theirs, after] : cases) {
        Chatting hall(personality, mood, liking);
        hall.me.Intelligence = static_cast<float>(intelligence);
        hall.me.Likability[4] = static_cast<int16_t>(mine);
        topics::answer(hall.her, hall.me, topic);
        hall.town.frames(1);
        EXPECT_EQ(hall.her.Likes(8), theirs) << what;
        EXPECT_EQ(hall.me.Likes(4), after) << what;
        EXPECT_NE(hall.said(hall.mio), "") << what;
    }
}

TEST(Topics, ShyPeopleHaveMoreThanOneAnswerAndFriendsWarmerOnes) {
    std::set<std::string> heard[2];
    for (bool isFriend : {false, true}) {
        // Exactly the friend's limit, so the limit itself must already count as friendship.
        int liking = isFriend ? TownPopularity::LikeFriend : 0;
        Chatting hall(Personality::Otonasii, 0, liking);
        for (int i = 0; i < 30; i++) {
            hall.her.Likability[8] = static_cast<int16_t>(liking);             // each answer warms them
            topics::answer(hall.her, hall.me, "頼りになるね");
            heard[isFriend].insert(hall.said(hall.mio));
        }
        EXPECT_GE(heard[isFriend].size(), 3u);
    }
    // Not one line may be shared between strangers and friends, or the warmer tone would not be
    // heard.
    for (auto& line : heard[1]) EXPECT_FALSE(heard[0].contains(line)) << line;
}

TEST(Topics, NobodyGivesTheSameAnswerTwiceRunning) {
    Chatting hall(Personality::Futu, 0, 0);
    std::string before;
    for (int i = 0; i < 20; i++) {
        // Without this her liking would climb and the lines could change for that reason, not
        // because repeats are avoided.
        hall.her.Likability[8] = 0;
        topics::answer(hall.her, hall.me, "頼りになるね");
        auto now = hall.said(hall.mio);
        EXPECT_NE(now, before) << i;
        before = now;
        hall.town.run(1);
    }
}

TEST(Topics, BoysThankAsBoysDo) {
    std::set<std::string> heard[2];
    for (int sex : {0, 1}) {
        Chatting hall(Personality::Akarui, 5, 0);
        hall.her.Sex = sex;
        // Thirty rounds give chance room to bring up the expected thanks at least once.
        for (int i = 0; i < 30; i++) {
            topics::answer(hall.her, hall.me, "頼りになるね");
            heard[sex].insert(hall.said(hall.mio));
        }
    }
    // Indexed by Sex, so 1 - sex is the other one's thanks. The closing bar belongs to the text
    // that said() returns, and the comparison is exact.
    const char* const thanks[] = {"おう！ありがとな。|", "ありがとう。優しいね。|"};
    for (int sex : {0, 1}) EXPECT_TRUE(heard[sex].contains(thanks[sex]) && !heard[sex].contains(thanks[1 - sex])) << sex;
}

TEST(Topics, AFriendSharesWhatThereIs) {
    // She gives 1750 of 50,000, which is 3.5 percent, but 6 of 300, which is 2 percent. Her mood
    // loses half, rounded down: 20 loses 10, while 5 loses 2 and stays at 3. Mood and liking drop
    // even when she has nothing to give.
    struct { int money, mood, liking, gets, left, moodAfter; } cases[] = {
        {50'000, 20, 15, 1750, 48'250, 10},
        {0, 5, 15, 0, 0, 3},                           // nothing to share
        {300, 5, 15, 6, 294, 3},
    };
    for (auto [money, mood, liking, gets, left, moodAfter] : cases) {
        Chatting hall(Personality::Akarui, mood, liking);
        hall.her.Money = money;
        hall.me.Money = 1000;
        topics::answer(hall.her, hall.me, "お金ちょうだい。");
        EXPECT_EQ(hall.me.Money, 1000 + gets) << money;
        EXPECT_EQ(hall.her.Money, left);
        EXPECT_EQ(hall.her.isMood, moodAfter);
        EXPECT_EQ(hall.her.Likes(8), liking - 3);
    }
}
