/*
 * Brings the player near somebody who greets and reads what is said, under different likings,
 * hours, moods and roles. Greeting prepares the speaker and the player. Its approach hands the
 * player's collider to Aisatu and reads the words a frame later, and leave reports the same
 * collider as gone. The clock and the earlier visits are part of each result, since the hour
 * chooses the words and a greeting is followed by a pause. The last tests check the lines that
 * many speakers share.
 */
#include "combat/health.hpp"
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/carry.hpp"
#include "platform/ik.hpp"
#include "platform/physics.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "tests/talk/speech.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"

#include <set>

namespace {
/// The player, number 8, and somebody who greets who comes near.
struct Greeting : Speech {
    // Read before the constructor's body runs, so Speech, which is built first as the base, must
    // already have a played character.
    Ref<Object>    player = TownPlayer::now().m_Character;
    Ref<ChatEvent> mio;

    // The liking is written straight into entry 8, the player's ID, so a case can start below
    // zero. It is noon, 12 * 3600 = 43,200 seconds, unless a test sets another hour.
    explicit Greeting(int liking, const char* line) {
        managersBesideTown(town);
        TownHours::now().GameTime = 12 * 3600;
        player->setTag("Player");
        player->get<CharacterStatus>()->ID = 8;
        player->add<SphereCollider>();
        auto who = speaker("Mio");
        who->get<CharacterStatus>()->Likability[8] = static_cast<int16_t>(liking);
        mio = who->add<ChatEvent>();
        mio->str_Aisatu = mio->DefaultAisatu = line;
        mio->ComeNearTalk = true;
    }
    // Calls Aisatu directly instead of walking the player up. Each line comes back closed by a |,
    // and an empty string means that nothing was said.
    std::string approach() {
        mio->Aisatu(player->get<Collider>());
        town.frames(1);
        return said(mio->object());
    }
    // Moves nobody: the contact holds just the player's collider, by which Mio can tell who has
    // left.
    void leave() {
        Contact contact;
        contact.other = player->get<Collider>();
        mio->onTriggerLeave(contact);
    }
};
}

TEST(Greetings, ComeByHowMuchOneIsLiked) {
    // A liking of -1 is enough to be sent away, whatever the greeting is. An empty greeting stands
    // for somebody shy, who is silent at 0 and says the usual words for noon from 1 on.
    struct { const char* what; int liking; const char *greeting, *says; } cases[] = {
        {"hated", -1, "Hello!", "Get away!|"},
        {"a stranger", 0, "Hello!", "Hello!|"},
        {"a stranger to somebody shy", 0, "", ""},
        {"liked by somebody shy", 1, "", "こんにちは。|"},
    };
    // Each case gets a Greeting of its own, so no pause after a greeting is carried into the next
    // one.
    for (auto& [what, liking, greeting, says] : cases) EXPECT_EQ(Greeting(liking, greeting).approach(), says) << what;
}

TEST(Greetings, AreNotRepeatedAtOnce) {
    Greeting hall(0, "Hello!");
    auto     eyes = hall.mio->m_LookAtIK = hall.mio->object()->add<LookAtIK>();
    EXPECT_EQ(hall.approach(), "Hello!|");
    EXPECT_TRUE(eyes->enabled());
    hall.leave();
    EXPECT_FALSE(eyes->enabled()) << "she looks after nobody";
    hall.town.run(10);
    EXPECT_EQ(hall.approach(), "") << "only ten seconds later";
    // Ten seconds were just shown to be too few, and here 6 + 10 = 16 must be enough. The 6 are
    // spent switched off, so the pause has to go on running then, too.
    for (int visit = 0; visit < 5; visit++) {
        hall.mio->setEnabled(false);                   // nobody may make her lose count
        hall.town.run(6);
        hall.mio->setEnabled(true);
        hall.town.run(10);
        EXPECT_NE(hall.approach(), "") << visit;
        hall.leave();
    }
}

TEST(Greetings, SayHelloOnceAMorningInWhateverClothes) {
    Greeting hall(1, "Hello!");
    hall.mio->str_Aisatu = "おはよう。";                // and no joke after it
    TownHours::now().GameTime = 7 * 3600;
    EXPECT_EQ(hall.approach(), "おはよう。|");
    hall.leave();
    // 16 seconds are longer than the pause, so the silence below comes from the morning's hello
    // having been said and from nothing else.
    hall.town.run(16);
    auto dressed = hall.speaker("Mio for sports")->add<ChatEvent>();
    // The other clothes are another speaker with a ChatEvent of its own. The copy has to bring
    // along that she has said hello, or she would greet twice in a morning.
    dressed->DeepCopy(hall.mio);
    hall.mio = dressed;
    EXPECT_EQ(hall.approach(), "");
    hall.leave();
    hall.town.run(16);
    TownHours::now().GameTime = 12 * 3600;
    EXPECT_EQ(hall.approach(), "こんにちは。|");
}

TEST(Greetings, FitTheHour) {
    // A greeting that belongs to another hour is exchanged: 7.4 is 7:24 and gets the morning's
    // words, 15 the day's and 20 the evening's. The last line, about grilled eel, is no greeting
    // and is said as it stands.
    struct { float hour; const char *greeting, *says; } cases[] = {
        {7.4f, "こんにちは。", "おはよう。|"}, {15, "おはようございます。", "こんにちは。|"}, {15, "おはよう。", "こんにちは。|"},
        {20, "Hello!", "こんばんは！|"},        {7.4f, "うなぎ、焼けてるよ！", "うなぎ、焼けてるよ！|"},
    };
    for (auto& [hour, greeting, says] : cases) {
        Greeting hall(0, greeting);
        TownHours::now().GameTime = hour * 3600;
        EXPECT_EQ(hall.approach(), says) << hour;
    }
}

TEST(Greetings, RepeatTheLastCryUntilForgiven) {
    Greeting hall(50, "Hello!");
    hall.mio->str_Damage = {"Ouch!!"};
    // The cry takes the place of the greeting, so it is heard at the next visit although a liking
    // of 50 would earn a friendly one. Reset brings the greeting back.
    hall.mio->OnDamage(hall.player, 4, 0);
    EXPECT_EQ(hall.mio->m_CharacterStatus->isMood, -5);
    hall.town.run(16);
    EXPECT_EQ(hall.approach(), "Ouch!!|");
    hall.mio->Reset();
    hall.town.run(16);
    EXPECT_EQ(hall.approach(), "Hello!|");
}

TEST(Greetings, DoctorsOfferWhatWhoeverComesNeeds) {
    Greeting ward(0, "Hello!");
    ward.mio->isIsya = true;
    ward.approach();
    // Just the beginning is compared, as a price may follow the word.
    EXPECT_TRUE(ward.mio->TalkOther.starts_with("HEAL")) << ward.mio->TalkOther;
    auto hurt = makeObject("Riku");
    // No health left is what calls for REVIVE, and the doctor learns of Riku through the player
    // who carries him.
    hurt->add<Health>()->SetHealthAmount(0);
    ward.player->add<Carry>()->m_CarryObject = hurt;
    ward.approach();
    EXPECT_TRUE(ward.mio->TalkOther.starts_with("REVIVE")) << ward.mio->TalkOther;
}

TEST(Greetings, NobodyBesideRepeatsTheJoke) {
    const std::set<std::string> ofLifeguards{"I’m watching the sea. Yep. Still there.|", "Blow up the ring before you get in.|", "Sunscreen on your ears too. Trust my ears.|"};
    Greeting beach(0, "Hello!");
    std::set<std::string> heard;
    // Nine guests speak in the same town and nobody leaves, so each has to know what the others
    // have told. The insert fails the test at the first line heard twice.
    for (int i = 0; i < 9; i++) {
        auto who = beach.speaker("Guest");
        auto voice = who->add<ChatEvent>();
        voice->str_Aisatu = voice->DefaultAisatu = "Hello!";
        voice->ComeNearTalk = true;
        voice->Where = {"beach"};
        // The comma puts both assignments under the one condition. The ninth guest alone is a
        // lifeguard at work and must choose from the three lines above, which the other eight must
        // not touch.
        if (i == 8) voice->Roles = {"lifeguard"}, voice->AtWork = true;
        voice->Aisatu(beach.player->get<Collider>());
        auto line = beach.said(who);
        EXPECT_TRUE(heard.insert(line).second) << line;
        EXPECT_EQ(line.find("snow"), line.npos) << "under a blue sky: " << line;
        EXPECT_EQ(ofLifeguards.contains(line), i == 8) << line;
    }
}

TEST(SharedLines, AnswerEachOther) {
    TestWorld town;
    town.managers();
    EXPECT_EQ(ChatEvent::GetChatZatudanMax(), 86);
    EXPECT_EQ(ChatEvent::GetChatHitorigotoMax(), 9);
    for (int row = 0; row < 86; row++)
        for (int part : {0, 1}) EXPECT_NE(ChatEvent::GetChatZatudan(row, part), "") << row;
    // A third part is optional: row 37 has one, while row 0 answers with an empty string.
    EXPECT_EQ(ChatEvent::GetChatZatudan(37, 2), Localize::FindChat("うん。"));
    EXPECT_EQ(ChatEvent::GetChatZatudan(0, 2), "");
}

TEST(SharedLines, GirlsAndBoysHaveTheirOwnForCatsAndChildrenAtSchool) {
    TestWorld town;
    auto&     lines = *town.add<ChatManager>();
    const char* const toChildren[] = {"ここは小学生が来るところじゃねえぞ。", "何で小学生が学校にいるの？"};
    const char* const toCats[] = {"エサはやらんぞ。俺は犬派だ。", "猫ちゃん、おはよう。"};
    for (int sex : {0, 1}) {
        std::set<std::string> heard;
        // Thirty calls gather whatever gets chosen. The set must then hold exactly four lines, two
        // that both sexes share and two of this sex alone, so a line of the other sex fails just
        // as a missing one does.
        for (int i = 0; i < 30; i++) heard.insert({lines.GetAisatuChild(sex), lines.GetAisatuCat(sex)});
        EXPECT_EQ(heard, (std::set<std::string>{"君、迷子かな？", "何この猫？", toChildren[sex], toCats[sex]}));
    }
}
