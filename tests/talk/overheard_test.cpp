/*
 * Checks what people say to each other within earshot of the player, and which greeting ChatChange
 * picks for a visitor. Counter stands two speakers side by side, as members 0 and 1 of one
 * conversation. Approaching the first starts both, and they take turns until the last line or
 * until one of them is gone. Two of the greeting tests switch ForConversation off on the clerk and
 * ask CheckChange directly. The rest cover small talk between pupils and the gestures that go with
 * the lines.
 */
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/generic_anime.hpp"
#include "platform/physics.hpp"
#include "talk/chat_change.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "tests/talk/speech.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"

namespace {
/// Two at a counter, and the player who comes near the first.
struct Counter : Speech {
    // Both are made before the constructor's body adds the managers, so talker has to get by with
    // what Speech has built.
    Ref<Object> taxpayer = talker("Taxpayer", 0, {}), clerk = talker("Clerk", 1, {1, 0, 0});

    Counter() {
        managersBesideTown(town);
        TownPlayer::now().m_Character->setTag("Player");
        TownPlayer::now().m_Character->get<CharacterStatus>()->ID = 8;
        TownPlayer::now().m_Character->add<SphereCollider>();
    }
    Ref<Object> talker(const char* name, int member, Vec3 at) {
        auto who = speaker(name);
        who->setPosition(at);
        who->setLayer(layerNamed("Player"));
        who->add<SphereCollider>()->setRadius(0.3f);
        // Present but switched off, so that nobody walks away from the counter of their own
        // accord.
        who->add<CharacterAI>()->setEnabled(false);
        auto change = who->add<ChatChange>();
        change->ForConversation = true;
        change->ctype = ConversationKind::MoneyA;
        change->ConvMemberNum = member;
        auto speech = who->add<ChatEvent>();
        speech->ComeNearTalk = true;
        change->m_ChatEvent = speech;
        return who;
    }
    void approach() { taxpayer->get<ChatEvent>()->Aisatu(TownPlayer::now().m_Character->get<Collider>()); }
    bool talks(Ref<Object> who) { return who->get<ChatChange>()->ConvStart; }
};
// Builds the text that said should return: the line of the conversation, looked up in the same way
// as a spoken one and closed by a |.
std::string line(int member, int number) { return Localize::FindChat(ChatManager::Instance->GetConversation(ConversationKind::MoneyA, member, number)) + "|"; }
}

TEST(Overheard, TwoSpeakInTurnToTheEnd) {
    Counter office;
    office.approach();
    office.town.frames(1);
    EXPECT_EQ(office.said(office.taxpayer), line(0, 0));
    EXPECT_EQ(office.said(office.clerk), "");
    // At most 200 * 0.1 = 20 seconds. How long a line stays is not known here, so the loop watches
    // ConvLine. If that never moves on, the checks after it fail.
    for (int i = 0; i < 200 && office.taxpayer->get<ChatChange>()->ConvLine == 0; i++) office.town.run(0.1f);
    office.town.frames(1);
    // Lines are numbered through the whole conversation and not for each speaker, so the clerk's
    // first words are number 1.
    EXPECT_EQ(office.said(office.clerk), line(1, 1));
    EXPECT_EQ(office.said(office.taxpayer), "");
    office.town.run(30);
    EXPECT_FALSE(office.talks(office.taxpayer) || office.talks(office.clerk));
}

TEST(Overheard, EndsForBothWhenOneHasGone) {
    Counter office;
    office.approach();
    EXPECT_TRUE(office.talks(office.taxpayer) && office.talks(office.clerk));
    // The taxpayer stands at the origin, so this takes the clerk from 1 to 9 away in the middle of
    // the talk. Both must stop, not just the one who was left.
    office.clerk->setPosition({9, 0, 0});
    office.town.run(10);
    EXPECT_FALSE(office.talks(office.taxpayer) || office.talks(office.clerk));
}

TEST(SmallTalk, IsAnsweredByTheOther) {
    Speech way;
    managersBesideTown(way.town);
    std::vector<Ref<CharacterAI>> pupils;
    for (int id : {5, 6}) {
        auto who = way.speaker("Pupil");
        who->setLayer(layerNamed("Player"));
        // Number 5 stands at 2.5 and number 6 at 3, half a unit apart, so each has the other close
        // by.
        who->setPosition({id * .5f, 0, 0});
        who->add<SphereCollider>()->setRadius(.3f);
        who->get<CharacterStatus>()->ID = id;
        pupils.push_back(who->add<CharacterAI>());
        // The mind is switched off so that the pupils stay put. What ZatudanStart needs of it is
        // therefore set by hand: patrolling, the status and the speech.
        pupils.back()->setEnabled(false);
        pupils.back()->Patrol = true;
        pupils.back()->m_CharacterStatus = who->get<CharacterStatus>();
        who->get<CharacterStatus>()->m_CharacterAI = pupils.back();
        pupils.back()->m_chatEvent = who->add<ChatEvent>();
    }
    way.town.frames(2);
    pupils[0]->ZatudanStart();
    way.town.run(.5f);
    auto opened = way.said(pupils[0]->object()), answered = way.said(pupils[1]->object());
    bool fits = false;
    // Which row is chosen is left open, so all are tried. Both lines have to come from the same
    // row: an opening from one with an answer from another does not fit.
    for (int row = 0; row < ChatEvent::GetChatZatudanMax(); row++)
        fits |= ChatEvent::GetChatZatudan(row, 0) + "|" == opened && ChatEvent::GetChatZatudan(row, 1) + "|" == answered;
    EXPECT_TRUE(fits) << opened << answered;
}

TEST(Greetings, FitTheHourTheVisitorAndThePurse) {
    struct { const char* what; float time; int money; bool child; const char* says; } cases[] = {
        {"early", 20'000, 0, false, ""},
        {"morning", 30'000, 0, false, "おはよう。"},
        {"evening", 70'000, 0, false, "こんばんは。"},
        {"a child before the morning line", 20'000, 0, true, "君、迷子かな？"},
        {"a rich one", 20'000, 1'000'000, false, "おや、ずいぶんお金持ちですね。お話ししませんか？"},
    };
    for (auto& [what, time, money, child, says] : cases) {
        Counter office;
        TownHours::now().GameTime = time;
        auto& change = *office.clerk->get<ChatChange>();
        change.ForConversation = false;
        // All conditions are on at once, so that each case shows which one wins. The times are
        // 8:00 and 17:00: 30,000 seconds (8:20) lie after the first and 70,000 (19:26) after both.
        // 20,000 (5:33) lie before either, and there the child's and the rich one's lines are
        // heard.
        change.ForTime = change.ForChild = change.ForRich = true;
        change.ChangeTime = {28'800, 61'200};
        change.strChangeTimeAisatu = {"おはよう。", "こんばんは。"};
        change.strAisatuForChild = "君、迷子かな？";
        change.strManyMoneyA = "おや、ずいぶんお金持ちですね。お話ししませんか？";
        auto player = TownPlayer::now().m_Character;
        player->get<CharacterStatus>()->isChild = child;
        player->get<CharacterStatus>()->Money = money;
        // Both sides go through the same lookups, so the comparison does not depend on the
        // language they answer in.
        EXPECT_EQ(Localize::FindChat(Localize::FindAisatu(change.CheckChange(player->get<Collider>()))), Localize::FindChat(Localize::FindAisatu(says))) << what;
    }
}

TEST(Greetings, ComeInTurnAndBeginAnew) {
    Counter office;
    auto& change = *office.clerk->get<ChatChange>();
    change.ForConversation = false;
    change.MultipleChat = {"One", "Two", "Three"};
    std::string all;
    // The fourth call finds the list used up and gives an empty string, hence the two bars side by
    // side. The fifth begins again with One.
    for (int i = 0; i < 5; i++) all += change.CheckChange({}) + "|";
    EXPECT_EQ(all, "One|Two|Three||One|");
}

TEST(Overheard, WhoeverSpeaksPlaysTheGesture) {
    TestWorld town;
    auto      talks = town.add<ChatManager>();
    for (int line : {1, 2})                            // of two who argue about an office
        for (int member : {0, 1}) {
            // A new person for each line and member, so a gesture left over from an earlier round
            // cannot pass for this one.
            auto who = town.make<CharacterAI>("Cast/4");
            town.frames(1);
            talks->SetGesture(who->object(), ConversationKind::MoneyE, member, line);
            // Whoever has no words at this number is listening and must stay without a gesture.
            // The conversation itself thus says what to expect, and the test needs no list of who
            // speaks when.
            bool speaks = !talks->GetConversation(ConversationKind::MoneyE, member, line).empty();
            EXPECT_EQ(who->object()->get<GenericAnime>()->IsActive(), speaks) << member << " " << line;
        }
}
