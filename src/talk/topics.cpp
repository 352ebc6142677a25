/*
 * Offers things to say and plays out how the other person takes the chosen one. Topics and replies
 * are read from two tables, once, and stay unchanged in memory. topics::offered draws a random
 * handful of texts; topics::answer turns the person to the player, looks up the kind of the text
 * and passes it to compliment, askForMoney or insult. These speak a reply picked by replyTo and
 * return a change in liking, which answer then enters for the characters.
 */
#include "talk/topics.hpp"

#include "core/localize.hpp"
#include "core/needs_text.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation/clip.hpp"
#include "platform/content/records.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/facing.hpp"
#include "town/town_messages.hpp"
#include "town/town_popularity.hpp"
#include "town/town_talk.hpp"

#include <cmath>

namespace {
constexpr int   Pleased = 2, Annoyed = -1, Paid = -3, Insulted = -3;   // in liking
constexpr int   CloseFriend = 41;                      // from here on words count half
constexpr float Smiles = 30, Stays = 5;                // seconds
constexpr float Clear = 5;                             // metres
constexpr int   MostMoney = 10'000'000, MostGiven = 1'000'000, LeastGiven = 5;

struct Topic { std::string text, kind; };
// `to` holds a kind or the full text of one topic, and `from` the manner of the speaker. An empty
// `sex` fits both, and an empty `plays` means no motion.
struct Reply { std::string to, from, sex, text, plays; };

const std::vector<std::string> kinds{"compliment", "money", "insult"};

const std::vector<Topic>& allTopics() {
    static const auto topics = [] {
        std::vector<Topic> all;
        Table::plain(CONTENT_FOLDER "/Text/Topics.tsv").each(1, [&](auto& row) { all.push_back({row[0], oneOf(row[1], kinds)}); });
        return all;
    }();
    return topics;
}

// The allowed values of `to` include the topic texts, so this loads the topics first. replyTo
// hands out pointers into this list, which hold because it is never changed after loading.
const std::vector<Reply>& allReplies() {
    static const auto replies = [] {
        auto to = kinds;
        for (auto& topic : allTopics()) to.push_back(topic.text);
        std::vector<Reply> all;
        Table::plain(CONTENT_FOLDER "/Text/Replies.tsv").each(0, [&](auto& row) {
            needsText(WordTable::Chat, row[3]);
            all.push_back({oneOf(row[0], to), oneOf(row[1], {"cross", "shy", "calm", "cheerful", "friend", "shy friend"}), oneOf(row[2], {"boy", "girl"}), row[3], motionNamed(row[4])});
        });
        return all;
    }();
    return replies;
}
const ReadAtStart table([] { allReplies(); });

/// `count` different ones of that kind.
void draw(List<std::string>& to, const std::string& kind, int count) {
    // Works on a copy and removes what it has drawn, so no row comes twice. If the kind has fewer
    // rows than asked for, the result is simply shorter.
    std::vector<std::string> left;
    for (auto& row : allTopics())
        if (row.kind == kind) left.push_back(row.text);
    for (; count > 0 && !left.empty(); count--) {
        auto one = left.begin() + Chance::range(0, static_cast<int>(left.size()));
        to.add(*one);
        left.erase(one);
    }
}

std::string kindOf(const std::string& topic) {
    for (auto& row : allTopics())
        if (row.text == topic) return row.kind;
    return "";
}

bool isShy(const CharacterStatus& who) { return who.isPersonality == Personality::Kurai || who.isPersonality == Personality::Otonasii; }

/// How somebody takes a kind word today.
std::string mannerOf(const CharacterStatus& who, const CharacterStatus& from) {
    // The order decides: a bad mood or the Kougeki personality gives "cross" even towards a close
    // friend, and friendship is tested before shyness.
    if (who.isPersonality == Personality::Kougeki || who.isMood < 0) return "cross";
    if (who.Likes(from.ID) >= TownPopularity::LikeFriend) return isShy(who) ? "shy friend" : "friend";
    if (isShy(who)) return "shy";
    return who.isPersonality == Personality::Futu ? "calm" : "cheerful";
}

/// One of the lines for that topic, or else for its kind: what one has not heard for longest.
const Reply* replyTo(const std::string& topic, const std::string& manner, const CharacterStatus& who) {
    // Lines for the exact topic go first; those for its kind are tried only if none of them fits
    // manner and sex. If neither has one, the result is null and say stays silent.
    for (auto& to : {topic, kindOf(topic)}) {
        std::vector<const Reply*> fitting;
        double longest = 0;
        for (auto& reply : allReplies()) {
            if (reply.to != to || reply.from != manner || (!reply.sex.empty() && reply.sex != (who.Sex == 0 ? "boy" : "girl"))) continue;
            double since = TownTalk::here() ? TownTalk::now().SinceSaid(Localize::FindChat(reply.text)) : 0;
            // Keeps the lines tied for the longest silence. With 5, 9 and 9 seconds the first is
            // dropped and chance picks between the other two. Without a TownTalk all count as 0,
            // so chance alone decides.
            if (since > longest) fitting.clear();
            longest = std::max(longest, since);
            if (since == longest) fitting.push_back(&reply);
        }
        if (!fitting.empty()) return fitting[static_cast<size_t>(Chance::range(0, static_cast<int>(fitting.size())))];
    }
    return nullptr;
}

void say(CharacterStatus& who, const Reply* reply) {
    if (!reply) return;
    if (auto speech = who.object()->get<ChatEvent>()) speech->Chat(Localize::FindChat(reply->text), Clear);
    auto body = who.object()->get<RigidbodyCharacterController>();
    if (body && !reply->plays.empty() && !who.isCat) body->play({.upper = reply->plays, .keepsItem = true, .once = true});
}

// Somebody without a Sit part counts as not free, just like one who sits or rides, and is not
// turned or stopped by answer.
bool standsFreely(const CharacterStatus& who) {
    auto sit = who.object()->get<Sit>();
    auto mind = who.object()->get<CharacterAI>();
    return sit && !sit->IsActive() && !(mind && mind->isRiding);
}

int compliment(CharacterStatus& who, CharacterStatus& player, const std::string& topic) {
    auto manner = mannerOf(who, player);
    if (manner == "cross") {
        who.SetShapeReset();
        who.SetShapeAnger();
    } else who.SetShapeSmile(Smiles);
    say(who, replyTo(topic, manner, who));
    // answer has already aimed the eyes at the player's head, so this has to come later to turn
    // them aside.
    if (auto eyes = who.object()->get<LookAtIK>(); eyes && manner == "shy") {      // too much of an honour
        eyes->target = {};
        eyes->position = who.object()->position() + who.object()->rotation() * Vec3{0.8f, 0.6f, 1};
    }
    // An Intelligence of 25 gives 2 + 2 = 4, and a negative one still gives 2. A cross person's
    // liking does not move at all.
    return manner == "cross" ? 0 : Pleased + std::max(0, static_cast<int>(player.Intelligence / 10));
}

/// A share of what there is, the larger the better mood and friendship are.
int shareOf(const CharacterStatus& who, int liking) {
    // With 2000 in money, mood 30 and liking 20, the warmth is 50 and the share 2000 / 100 * 50 /
    // 10 = 100. The greatest warmth, 500, gives half the money, up to MostGiven. An empty purse is
    // reckoned as 100 here, so the caller has to limit the result to what is there.
    float money = static_cast<float>(std::min(who.Money < 1 ? 100 : who.Money, MostMoney));
    float warmth = static_cast<float>(std::clamp(who.isMood + liking, 1, 500));
    int   amount = static_cast<int>(money / 100 * warmth / 10);
    return std::min(amount < 1 ? LeastGiven : amount, MostGiven);
}

int askForMoney(CharacterStatus& who, CharacterStatus& player, const std::string& topic) {
    int liking = who.Likes(player.ID);
    if (!who.isCat && (who.isMood < 0 || who.isPersonality == Personality::Kougeki || liking < 10)) {
        say(who, replyTo(topic, "cross", who));
        who.SetShapeReset();
        return Annoyed;
    }
    // Apart from cats, this is reached only with a liking of exactly 10 and a mood from 0 to 10,
    // as the test above has dealt with lower values.
    if (who.isCat || (who.isMood <= 10 && liking <= 10)) {
        say(who, replyTo(topic, "", who));
        return 0;
    }
    say(who, replyTo(topic, "friend", who));
    who.GiveChara = player.object();
    face(*player.object(), *who.object());
    // The share can exceed the purse: with 3 left shareOf still says at least 5, and 3 are paid.
    // Debts count as nothing to give.
    int amount = std::min(shareOf(who, liking), std::max(who.Money, 0));
    who.AddMoney(-amount);
    TownMessages::now().MoneyAddPay(amount, true, player.object());
    // Halves a good mood, after the share was reckoned from the full one: 30 drops to 15. A mood
    // of 1 stays, since the half is rounded to 0.
    if (who.isMood > 0) who.AddMood(-who.isMood / 2, true);
    return Paid;
}

int insult(CharacterStatus& who, const std::string& topic) {
    who.SetShapeReset();
    who.SetShapeAnger();
    say(who, replyTo(topic, "", who));
    return Insulted;
}
}

List<std::string> topics::offered() {
    List<std::string> all;
    // Either way five texts are asked for: 3 + 2 without the request for money, 2 + 1 + 2 with it.
    bool asks = Chance::range(0, 2) == 1;
    draw(all, "compliment", asks ? 2 : 3);
    if (asks) draw(all, "money", 1);
    draw(all, "insult", 2);
    return all;
}

void topics::answer(CharacterStatus& who, CharacterStatus& player, const std::string& topic) {
    if (standsFreely(who)) {
        face(*who.object(), *player.object());
        auto mind = who.object()->get<CharacterAI>();
        if (mind && mind->isMoveMode != MoveMode::Runaway) {           // there may be more to say
            mind->NavMeshOFF();
            mind->StopMove(true);
            mind->StopTalkWait = Stays;
        }
    }
    if (auto eyes = who.object()->get<LookAtIK>()) {
        eyes->setEnabled(true);
        eyes->target = player.Headtrm;
    }
    auto voice = who.object()->get<DanceGeneric>();
    if (who.isAnimal && voice && !voice->CheckHumanoid()) voice->Naku(DancePose::Stand1);

    auto kind = kindOf(topic);
    // Whatever is neither a compliment nor about money is taken as an insult, and so is a text
    // that kindOf does not find.
    int  liking = kind == "compliment" ? compliment(who, player, topic) : kind == "money" ? askForMoney(who, player, topic) : insult(who, topic);
    // Only a gain counts for the player's own liking too. For a close friend 5 becomes 2, and as
    // the variable itself is halved, the other side gains 2 as well. Losses skip this block and
    // reach the other person in full.
    if (liking > 0 && who.ID >= 0) {
        if (player.Likes(who.ID) >= CloseFriend) liking /= 2;
        player.AddLike(who.ID, liking);
    }
    if (liking != 0 && player.ID >= 0) who.AddLike(player.ID, liking);
}
