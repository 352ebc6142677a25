/*
 * Finds the line a character says instead of its plain greeting, and runs talks between two
 * neighbours. CheckChange tries the hour, then the visitor, then either the talk or the list of
 * lines; an empty result means that the caller falls back on its own greeting. Lists and talks go
 * on by timers that call CheckChange again without a visitor. In a talk both sides share the line
 * number, which the leader copies to the neighbour before each line.
 */
#include "talk/chat_change.hpp"

#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/letters.hpp"
#include "talk/chat_event.hpp"
#include "talk/chat_manager.hpp"
#include "town/body_kinds.hpp"
#include "town/town_hours.hpp"

// A struct, because the two handlers are private and the class names it as a friend. Their names
// here must match those given to later().
struct ChatChangeRegistration {
    ChatChangeRegistration() {
        static const Register<ChatChange> type("ChatChange", [](Fields<ChatChange>& it) {
            it.field("ForTime", &ChatChange::ForTime); it.field("ForChild", &ChatChange::ForChild); it.field("ForCat", &ChatChange::ForCat);
            it.field("ForRich", &ChatChange::ForRich); it.field("ForConversation", &ChatChange::ForConversation);
            it.field("MultipleAutoChange", &ChatChange::MultipleAutoChange); it.field("ChangeTime", &ChatChange::ChangeTime);
            it.field("strChangeTimeAisatu", &ChatChange::strChangeTimeAisatu); it.field("MultipleChat", &ChatChange::MultipleChat);
            it.field("strAisatuForChild", &ChatChange::strAisatuForChild); it.field("strAisatuForCat", &ChatChange::strAisatuForCat);
            it.field("strManyMoneyA", &ChatChange::strManyMoneyA); it.field("strManyMoneyB", &ChatChange::strManyMoneyB);
            it.field("MultipleIndex", &ChatChange::MultipleIndex); it.field("ConvMemberNum", &ChatChange::ConvMemberNum);
            it.field("ConvLine", &ChatChange::ConvLine); it.field("ctype", &ChatChange::ctype); it.field("ConvStart", &ChatChange::ConvStart);
            it.field("m_ChatEvent", &ChatChange::m_ChatEvent);
            it.handler("NextConversationLine", &ChatChange::NextConversationLine);
            it.handler("NextMultipleChat", &ChatChange::NextMultipleChat);
        });
    }
};
static const ChatChangeRegistration registration;

namespace {
constexpr int   Rich = 1'000'000, VeryRich = 100'000'000;
constexpr float Alarm = 15, Beside = 2;                // metres
constexpr float LongestPartnerBubble = 10;

/// Long enough to read it, short enough to wait for.
float secondsFor(int letters, float perLetter) {
    // Up to five letters take a second each, longer lines perLetter each plus 2.5. Whatever comes
    // to 5 or less is then set to 2.5: at 0.125 a letter, 20 letters give 5 and so 2.5, while 21
    // give 5.125 and keep it. No letters stay at 0.
    float seconds = letters <= 5 ? static_cast<float>(letters) : perLetter * static_cast<float>(letters) + 2.5f;
    return seconds > 0 && seconds <= 5 ? 2.5f : seconds;
}
constexpr float PerLetter = 0.125f;
}

void ChatChange::onWake() { m_ChatEvent = object()->get<ChatEvent>(); }

std::string ChatChange::CheckChange(Ref<Collider> visitor) {
    if (auto line = greetingByTime(); !line.empty()) return line;
    if (visitor)
        if (auto line = greetingFor(*visitor->object()); !line.empty()) return line;
    return ForConversation ? talk(visitor != nullptr) : nextOfList();
}

std::string ChatChange::greetingByTime() const {
    if (!ForTime || !TownHours::here()) return "";
    // Goes backwards, so the latest hour passed wins and ChangeTime must ascend. With 21600 and
    // 43200, a GameTime of 50000 takes the second line, 30000 the first, 20000 none.
    for (size_t i = std::min(ChangeTime.size(), strChangeTimeAisatu.size()); i-- > 0;)
        if (TownHours::now().GameTime > static_cast<float>(ChangeTime[i])) return strChangeTimeAisatu[i];
    return "";
}

std::string ChatChange::greetingFor(Object& visitor) {
    // An empty line for a child ends the search here too, and CheckChange goes on to the talk or
    // the list.
    if (ForChild && BodyKinds::isChild(&visitor)) return strAisatuForChild;
    if (ForCat && BodyKinds::isCatButler(&visitor)) return strAisatuForCat;
    auto them = ForRich ? visitor.get<CharacterStatus>() : nullptr;
    if (!them || them->Money < Rich) return "";
    auto me = object()->get<CharacterAI>();
    if (auto eyes = object()->get<LookAtIK>()) eyes->bodyWeight = 1;
    // From 1,000,000 up to 99,999,999 the visitor hears the first line, and so does a richer one
    // if this character has no CharacterAI to attack with.
    if (them->Money < VeryRich || !me) return Localize::FindChat(strManyMoneyA);
    me->AttackStart(&visitor);
    me->AttackerAdd(&visitor);
    me->AlertCol(Alarm, "Player");
    return Localize::FindChat(strManyMoneyB);
}

// ---- Lines in turn ----

std::string ChatChange::nextOfList() {
    if (MultipleChat.empty()) return "";
    // With three lines the calls give 0, 1 and 2, the fourth gives none and goes back to -1, and
    // the fifth starts again. The empty turn sets no timer, so a list that runs by itself stops
    // there.
    if (++MultipleIndex >= static_cast<int>(MultipleChat.size())) {
        MultipleIndex = -1;                            // the plain greeting, then all again
        return "";
    }
    auto& key = at(MultipleChat, MultipleIndex);
    if (MultipleAutoChange) later("NextMultipleChat", secondsFor(letters::count(key), PerLetter));
    return Localize::FindChat(key);
}

void ChatChange::NextMultipleChat() {
    // If a greeting by time holds by now, it is said instead, and the list sets no further timer.
    if (!silent()) m_ChatEvent->Chat(Localize::FindChat(CheckChange({})));
}

bool ChatChange::silent() const { return !m_ChatEvent || m_ChatEvent->isDied || m_ChatEvent->isDamaged; }

// ---- A talk between two. The first leads: it says its lines, has the neighbour say theirs, and waits until each is read ----

std::string ChatChange::GetChatConvString(Ref<CharacterStatus>) {
    auto lines = ChatManager::Instance;
    return lines ? Localize::FindChat(lines->GetConversation(ctype, ConvMemberNum, ConvLine)) : "";
}

std::string ChatChange::talk(bool approached) {
    auto lines = ChatManager::Instance;
    if (!lines || !m_ChatEvent || (approached && ConvStart)) return "";
    int  answer = 0;                                   // letters of what the neighbour says
    bool over = ConvLine >= lines->GetConvLength(ctype);
    bool leads = (approached && ConvLine == 0) || (ConvMemberNum == 0 && ConvLine >= 1);
    if (leads) {
        auto me = object()->get<CharacterAI>();
        auto beside = me ? me->SearchFriendMob(object()->position(), Beside, "Player", false, ctype) : Ref<Object>();
        auto other = beside && beside != object() ? beside->get<ChatChange>() : Ref<ChatChange>();
        if (!other || other->silent()) {
            endForBoth();                              // nobody talks on with who has gone
            return "";
        }
        neighbour = other;
        // Set before the neighbour is asked: it must read the same line, and EndChatConv lets its
        // gaze fade only while ConvStart is true.
        other->ConvStart = true;
        other->ConvLine = ConvLine;
        if (over) other->EndChatConv();
        else {
            auto said = other->CheckChange({});
            other->m_ChatEvent->Chat(said, -1, LongestPartnerBubble, 0, true);
            answer = letters::count(said);
            m_ChatEvent->LookAtCharacter(true, other->m_ChatEvent->m_CharacterStatus);
            other->m_ChatEvent->LookAtCharacter(true, m_ChatEvent->m_CharacterStatus);
        }
    }
    if (over) {
        EndChatConv();
        return "";
    }
    ConvStart = true;
    auto own = GetChatConvString(m_ChatEvent->m_CharacterStatus);
    bool english = Localize::CurrentLanguageKey == LanguageKey::English;
    // If the leader has no words on this line, the wait is measured by the neighbour's answer.
    float seconds = secondsFor(own.empty() ? answer : letters::count(own), english ? PerLetter / 2 : PerLetter);
    // One clock for both, held by member 0. The bubble stays two seconds longer than the wait, so
    // it doesn't vanish before the next line.
    if (ConvMemberNum == 0) later("NextConversationLine", seconds);
    m_ChatEvent->Chat(own, -1, seconds + 2, 0, true);
    lines->SetGesture(object(), ctype, ConvMemberNum, ConvLine);
    return own;
}

void ChatChange::NextConversationLine() {
    // A timer that outlives its talk ends here. Member 1 doesn't count on, since the leader hands
    // it the number.
    if (!ConvStart) return;
    if (silent()) return endForBoth();
    if (ConvMemberNum == 0) ConvLine++;
    CheckChange({});
}

void ChatChange::EndChatConv() {
    if (m_ChatEvent && ConvStart) m_ChatEvent->LookAtFadeOutInvoke();
    ConvLine = 0;
    ConvStart = false;
}

void ChatChange::endForBoth() {
    if (neighbour && neighbour->ConvStart) neighbour->EndChatConv();
    if (ConvStart) EndChatConv();
    neighbour = {};
}

void ChatChange::DeepCopy(const ChatChange& other) {
    // The old talk is ended and its timers cancelled before the fields change; otherwise the
    // neighbour would stay in a talk nobody leads, or an old timer would go on with the new lines.
    endForBoth();
    cancelAll();
    auto take = [&](auto... fields) { ((this->*fields = other.*fields), ...); };
    take(&ChatChange::ForTime, &ChatChange::ForChild, &ChatChange::ForCat, &ChatChange::ForRich, &ChatChange::MultipleAutoChange,
         &ChatChange::ForConversation);
    take(&ChatChange::strAisatuForChild, &ChatChange::strAisatuForCat, &ChatChange::strManyMoneyA, &ChatChange::strManyMoneyB);
    take(&ChatChange::strChangeTimeAisatu, &ChatChange::MultipleChat);
    take(&ChatChange::ConvMemberNum);
    ChangeTime = other.ChangeTime;
    ctype = other.ctype;
    MultipleIndex = -1;
}
