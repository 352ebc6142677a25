#include "npc/fight_side.hpp"
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_change.hpp"
#include "talk/chat_event.hpp"
#include "talk/sayings.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

// Pupils on their way chat with the classmate beside them, or with themselves, where the player can hear it.

namespace {
constexpr float Earshot = 60, Beside = 1.2f;           // squared metres; metres
constexpr int   PauseAfterTalk = 5, PauseAfterMonologue = 2, SilentChances = 4;
constexpr float FirstLesson = 31'200, Lunch = 45'000, SchoolEnd = 54'000;

/// Some first lines are a girl's: a boy says his own.
int lineFor(bool boy, int row) {
    if (!boy) return row;
    switch (row) {
        case 4: return 3;
        case 29: case 30: return 28;
        case 33: return 32;
        case 46: return 45;
        default: return row;
    }
}

/// Whether that monologue fits the hour and the pupil.
bool fits(int line, float time, const CharacterStatus& who) {
    switch (line) {
        case 0: return time >= FirstLesson;                            // wants to go home
        case 1: return time >= FirstLesson && time <= SchoolEnd;       // lessons are a drag
        case 2: return time >= FirstLesson && who.Intelligence >= 20;  // learning is fun
        case 3: return who.Hungry >= 10;
        case 7: return time <= Lunch;                                  // what to eat at noon
        default: return true;
    }
}

/// Something that fits the weather and was not said here of late; -1 if nothing comes to mind.
int newTopic(bool boy, Vec3 here) {
    constexpr int thoughts = 8;
    for (int i = 0; i < thoughts; i++) {
        int row = lineFor(boy, Chance::range(0, ChatEvent::GetChatZatudanMax()));
        if (Sayings::isWeather(ChatEvent::GetChatZatudanWeather(row)) && !TownTalk::now().WasSaid(ChatEvent::GetChatZatudan(row, 0), here)) return row;
    }
    return -1;
}

void lookAtEachOther(const CharacterAI& one, const CharacterStatus& other) {
    if (!one.m_LookAtIK) return;
    one.m_LookAtIK->setEnabled(true);
    one.m_LookAtIK->target = other.Headtrm;
}
}

void CharacterAI::ZatudanStart() {
    auto town = TownPlayer::here();
    if (!Patrol || !town || !m_chatEvent || !m_CharacterStatus) return;
    if (ZatudanWait > 0) {
        ZatudanWait--;
        return;
    }
    if (StudentManager::GetClassroomFromID(m_CharacterStatus->ID) < 0 || town->GetDistancePlayer(object()->position()) > Earshot) return;

    auto friendNear = SearchFriendMob(object()->position(), Beside, "Player", true, ConversationKind::None);
    auto partner = friendNear ? friendNear->get<CharacterAI>() : nullptr;
    if (partner && partner->m_chatEvent) {
        ZatudanWait += PauseAfterTalk;
        int row = newTopic(m_CharacterStatus->Sex == 0, object()->position());
        if (row < 0) return;
        lookAtEachOther(*this, *partner->m_CharacterStatus);
        lookAtEachOther(*partner, *m_CharacterStatus);
        m_chatEvent->Chat(ChatEvent::GetChatZatudan(row, 0), 10, 7, 0.3f, true);
        partner->m_chatEvent->Chat(ChatEvent::GetChatZatudan(row, 1), 10, 8, 0, true);
        return;
    }
    ZatudanWait += PauseAfterMonologue;
    int lines = ChatEvent::GetChatHitorigotoMax(), line = Chance::range(0, lines + SilentChances);
    if (line >= lines) return;
    auto own = fits(line, TownHours::now().GameTime, *m_CharacterStatus) ? ChatEvent::GetChatHitorigoto(line) : "";
    if (own.empty() || TownTalk::now().WasSaid(own, object()->position())) own = Sayings::next(*m_chatEvent);
    if (!own.empty()) m_chatEvent->Chat(own, 10, -1, 0, true);
}

Ref<Object> CharacterAI::SearchFriendMob(Vec3 centre, float radius, const std::string& layer, bool classmates, ConversationKind kind) {
    for (auto& other : FightSide::around(*this, centre + Vec3{0, 1, 0}, radius, layer)) {
        auto body = other->object();
        auto who = body->tag() == "Player" ? nullptr : body->get<CharacterStatus>();
        if (!who) continue;
        bool liked = m_CharacterStatus->Likes(who->ID) >= 0;
        if (classmates) {
            int room = StudentManager::GetClassroomFromID(who->ID);
            bool same = room >= 0 && room == StudentManager::GetClassroomFromID(m_CharacterStatus->ID);
            if (same && liked && who->m_CharacterAI && who->m_CharacterAI->Patrol) return body;
        } else if (kind == ConversationKind::None) {
            if (liked) return body;
        } else if (auto greetings = body->get<ChatChange>(); greetings && greetings->ctype == kind) {
            return body;
        }
    }
    return {};
}
