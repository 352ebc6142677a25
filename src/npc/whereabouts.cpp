/*
 * Describes in one line of text what somebody is doing and which timetable entry has them do it,
 * so that odd behaviour can be traced to its row in the tables. The line grows from left to right,
 * and returns early where nothing more applies.
 */
#include "npc/whereabouts.hpp"

#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"

static std::string clock(const std::shared_ptr<Times>& time) {
    if (!time) return "?";
    // Pads to two digits as in the tables, so 8 and 5 give "08:05".
    auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    return two(time->Hour) + ":" + two(time->Minute);
}

/// A chair is called as its template; the name that tables know it by stands on what it belongs to.
static std::string nameOf(const SitObject& seat) {
    // Starts at the parent and climbs until a name contains "Seat_"; without one the seat's own
    // name has to do.
    for (auto one = seat.object()->parent(); one; one = one->parent())
        if (one->name().find("Seat_") != std::string::npos) return one->name();
    return seat.name();
}

std::string whereabouts(const Object& body) {
    auto who = body.get<CharacterStatus>();
    auto mind = body.get<CharacterAI>();
    std::string line = (who ? std::to_string(who->ID) + " " + who->Name : body.name()) + ": ";
    if (!mind || !mind->enabled()) return line + "has no mind of its own now";
    auto day = mind->m_CharacterAI_Time;
    // NowState may lie outside the list, below 0 for instance, and must not be used as an index
    // then.
    if (day && day->NowState >= 0 && day->NowState < day->nextMove.size()) {
        auto& entry = *day->nextMove[day->NowState];
        auto  set = day->m_CharacterAI_Set;
        line += "\"" + entry.title + "\" of content/timetables/entries.tsv" + (set ? ", in the set " + set->name() : "") + ", " + clock(entry.BeginTimes) + " to " +
                clock(entry.EndTimes) + "; ";
    } else line += "no entry of a timetable holds now; ";
    // For somebody seated the chair ends the line, and their way of moving and target are left
    // out.
    if (mind->m_Sit && mind->m_Sit->IsActive() && mind->m_Sit->m_SitObject) return line + "sits on " + nameOf(*mind->m_Sit->m_SitObject);
    line += enumName(mind->isMoveMode) + ", " + enumName(mind->isActionMode);
    return mind->Agent_Target ? line + ", towards " + mind->Agent_Target->name() : line;
}
