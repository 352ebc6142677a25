#include "npc/character_ai_time.hpp"

#include "looks/character_base_manager.hpp"
#include "npc/action_list.hpp"
#include "npc/ai_manager.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/student_manager.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_hours.hpp"

static const Register<CharacterAI_Time> type("CharacterAI_Time", [](Fields<CharacterAI_Time>& it) {
    it.field("NowState", &CharacterAI_Time::NowState);
    it.field("m_CharaAI", &CharacterAI_Time::m_CharaAI);
    it.field("m_CharacterAI_Set", &CharacterAI_Time::m_CharacterAI_Set);
    it.field("LoadAITimetype_OnStart", &CharacterAI_Time::LoadAITimetype_OnStart);
});

void CharacterAI_Time::onWake() {
    m_CharaAI = object()->get<CharacterAI>();
    ResetAISet();
}

void CharacterAI_Time::onStart() {
    auto ready = AIManager::Instance ? AIManager::Instance->GetAI_Time(LoadAITimetype_OnStart) : nullptr;
    if (ready) {
        nextMove = ready->nextMove;
        Next(true, false);
    }
    if (m_CharacterAI_Set) nextMove = m_CharacterAI_Set->GetNextMove();
}

/// Its own object's set; one that stands elsewhere stays.
void CharacterAI_Time::ResetAISet() {
    if (auto own = object()->get<CharacterAI_Set>()) m_CharacterAI_Set = own;
}

// ---- Which entry runs now ----

/// Nobody rises with the bell: a class on its way is a line of friends, not one clump. After a jump of the clock all are in place.
float CharacterAI_Time::clock(bool atOnce) const {
    constexpr int apart = 12, places = 8;              // game seconds, of which fifteen pass in one
    int   number = m_CharaAI->m_CharacterStatus ? m_CharaAI->m_CharacterStatus->ID : 0;
    bool  pupil = StudentManager::GetClassroomFromID(number) >= 0;
    float now = TownHours::now().GameTime, own = now - static_cast<float>(pupil && !atOnce ? number * 5 % places * apart : 0);
    auto  begun = NowState < 0 ? nullptr : nextMove[NowState]->BeginTimes;
    return begun && begun->ToGameTime() <= now ? std::max(own, begun->ToGameTime()) : own;     // nobody goes back to what is over
}

/// After a jump of the clock everybody must look anew, also who has just come to the end of something.
bool CharacterAI_Time::clockHasJumped() const {
    auto town = TownHours::here();
    auto number = static_cast<size_t>(m_CharaAI && m_CharaAI->m_CharacterStatus ? m_CharaAI->m_CharacterStatus->ID : -1);
    return town && number < town->AItimeUpdate.size() && town->AItimeUpdate[number];
}

bool CharacterAI_Time::Next(bool force, bool backToPatrol) {
    if (!m_CharaAI || nextMove.empty() || NowState >= nextMove.size()) return false;
    if (clockHasJumped()) {
        TownHours::now().AItimeUpdate[static_cast<size_t>(m_CharaAI->m_CharacterStatus->ID)] = false;
        force = force || !backToPatrol;
    }
    bool first = NowState < 0, toBed = force && !first && !backToPatrol && isGoingToBed();
    if (!first && !toBed && !letsGo(force, backToPatrol)) return false;
    int chosen = toBed ? NowState : entryForNow(force, backToPatrol);
    if (chosen < 0) return false;
    begin(chosen, force, backToPatrol);
    return !(force && first);
}

bool CharacterAI_Time::isGoingToBed() const {
    const NextMove& running = *nextMove[NowState];
    return running.MoveMode == MoveMode::GotoHome && !running.Complited && running.runsAt(clock(true));
}

/// Whether the running entry lets its character go. A forced change strikes an unfinished one off the day's list.
bool CharacterAI_Time::letsGo(bool force, bool backToPatrol) {
    NextMove& running = *nextMove[NowState];
    float     now = clock(force);
    if (running.CompliteNext && !running.Complited && !backToPatrol && running.runsAt(now, true)) {
        if (!force) return false;
        running.Skip = true;
    } else if (!running.CompliteNext && !force && !backToPatrol && running.runsAt(now)) return false;

    if (backToPatrol) {
        stepBackToPatrol();
        return true;
    }
    return force || running.Complited || !running.DontSkip;
}

void CharacterAI_Time::stepBackToPatrol() {
    while (NowState > 0 && !nextMove[NowState]->Patrol) {
        NowState--;
        ResetStateNow();
    }
}

int CharacterAI_Time::entryForNow(bool atOnce, bool sameAgain) {
    float now = clock(atOnce);
    for (int i = 0; i < nextMove.size(); i++) {
        const NextMove& entry = *nextMove[i];
        if (entry.Skip) countAsPresent(entry.title);
        else if (!entry.Complited && (i != NowState || sameAgain) && entry.runsAt(now)) return i;
    }
    return -1;
}

/// Who skips a lesson still belongs to its room.
void CharacterAI_Time::countAsPresent(const std::string& title) {
    for (auto& [name, room] : EnumNames<RoomType>::all())
        if (title.find(name, 1) != std::string::npos) m_CharaAI->isRoom = room;
}

// ---- Starting it ----

/// Whoever has fled or hurried after somebody walks again. Out of view the speed is kept for when it is seen.
static void walkAt(CharacterAI& who, float speed) {
    constexpr float metresPerUnit = 2.8f;
    if (!who.m_Agent) return;
    auto  view = who.m_IsRendered;
    auto& pace = view && view->SavedAgentSpeed > 0 ? view->SavedAgentSpeed : who.m_Agent->Speed;
    pace = metresPerUnit * speed;
}

/// A class that waits together does not move as one: of several motions each has its own.
static std::string ownMotion(const CharacterAI& who, const std::vector<std::string>& motions) {
    return motions.empty() ? std::string() : motions[static_cast<size_t>(who.idSpeed) % motions.size()];
}

static bool goesTo(const CharacterAI& who, const Ref<Object>& point) {
    return who.Agent_Target == point || (who.PatrolPoint.size() == 1 && who.PatrolPoint[0] == point);
}

/// No two set out for the same point: a round begins somewhere else for each, else they would go it as one heap.
/// After a jump of the clock whoever may choose a place is at their own.
static void takeOwnPoint(CharacterAI& who, bool atOnce) {
    auto& points = who.PatrolPoint;
    bool  chooses = atOnce && who.isPatrolMode == PatrolMode::NavMeshRandom, goesRound = who.PatrolLoop && who.isPatrolMode == PatrolMode::NavMesh;
    int   number = who.m_CharacterStatus ? who.m_CharacterStatus->ID : 0;
    if (points.size() < 2 || number <= 0 || !(chooses || goesRound)) return;
    std::ranges::rotate(points.items(), points.items().begin() + number % points.size());
    if (!chooses) return;
    auto town = World::all<CharacterAI>();
    auto isFree = [&](auto& point) { return std::ranges::none_of(town, [&](auto& other) { return other.get() != &who && goesTo(*other, point); }); };
    auto free = std::ranges::find_if(points.items(), isFree);
    points = {free == points.items().end() ? points[0] : *free};
    who.isPatrolMode = PatrolMode::NavMesh;
}

/// Whoever comes too late for the walk to class still has a seat there.
static void hurryToSeat(CharacterAI& who, const NextMove& entry) {
    constexpr float beside = 9;                        // squared: it has only got up to say good morning
    bool sits = !who.m_Sit || who.m_Sit->IsActive();
    bool there = who.m_SittingSeat && sqrDistance(who.m_SittingSeat->object()->position(), who.object()->position()) < beside;
    if (sits || there || entry.Patrol || entry.MoveMode == MoveMode::GotoSeatAuto || !contains(entry.title, "SeatAuto")) return;
    who.SitSeatAuto(false);
    who.isActionMode = ActionMode::None;
    who.nextActionMode = ActionMode::Sit;
}

void CharacterAI_Time::begin(int index, bool force, bool backToPatrol) {
    auto& who = *m_CharaAI;
    NextMove& entry = *nextMove[index];
    NowState = index;

    who.AItitle = entry.title;
    who.isPurposeMode = entry.Purpose;
    who.ChangeMoveMode(entry.MoveMode, true, true);
    who.nextPurposeMode = entry.nextPurpose;
    who.nextMoveMode = entry.nextMoveMode;
    who.isActionMode = entry.actionMode;
    who.nextActionMode = entry.nextActionMode;
    auto wardrobe = CharacterBaseManager::Instance;
    for (auto action : {entry.actionMode, entry.nextActionMode})
        if (auto outfit = ActionList::outfit(action); outfit && wardrobe) wardrobe->LayOut(*who.m_CharacterStatus, outfit->Cloth);
    if (entry.Agent_Target) who.Agent_Target = entry.Agent_Target;
    if (entry.nextTarget) who.nextTarget = entry.nextTarget;
    who.Speed = entry.Speed + who.OwnPace;
    walkAt(who, who.Speed);
    who.CompliteNext = entry.CompliteNext;
    who.DefendHuman = entry.DefendHuman;
    if (entry.DefendCharacter) who.DefendCharacter = entry.DefendCharacter;
    if (entry.DefendPoint) who.DefendPoint = entry.DefendPoint;
    who.Patrol = entry.Patrol;
    who.PatrolLoop = entry.PatrolLoop;
    who.isPatrolMode = entry.patrolMode;
    who.PatrolPoint = entry.PatrolPoint.copy();        // it writes into its own
    who.PatrolWait = entry.PatrolWait;
    if (who.Patrol && !backToPatrol) takeOwnPoint(who, force);
    who.SitEventObj = entry.SitEventObj;
    who.SleepEventObj = entry.SleepEventObj;
    if (!entry.Chatstrs.empty()) {
        who.chatstr = entry.Chatstrs;
        who.chatDistance = entry.chatDistance;
    }
    who.EntryObjects = entry.EntryObjects.items();
    who.ResetPatrol();
    who.ChatCnt = 0;
    who.PlayAnimeStateName = ownMotion(who, entry.AnimeName);

    if (backToPatrol && who.Patrol) {
        who.isPatrolMode = PatrolMode::NavMesh;
        who.isPatroled = who.PatrolPoint.size() - 2;
        who.PatrolStart();
    }
    if (entry.StartPoint && distance(entry.StartPoint->position(), who.object()->position()) > 1)
        put(who, entry.StartPoint->position(), entry.StartPoint->rotation());
    else if (force) placeFor(index);
    else if (!backToPatrol) hurryToSeat(who, entry);

    who.WillDestroyObjReset();
    if (who.m_RigidbodyCC) who.m_RigidbodyCC->endMotion();
}

// ---- After a jump of the clock everybody is in place at once ----

static Ref<Object> firstPoint(const List<Ref<Object>>& points) { return points.empty() ? nullptr : points[0]; }
static Ref<Object> lastPoint(const List<Ref<Object>>& points) { return points.empty() ? nullptr : points[points.size() - 1]; }

/// Where a walk has led: whoever may choose a place is at their own.
static Ref<Object> endOf(const NextMove& walk, const CharacterAI& who) {
    int number = std::max(who.m_CharacterStatus ? who.m_CharacterStatus->ID : 0, 0);
    bool chooses = walk.patrolMode == PatrolMode::NavMeshRandom && !walk.PatrolPoint.empty();
    return chooses ? walk.PatrolPoint[number % walk.PatrolPoint.size()] : lastPoint(walk.PatrolPoint);
}

static bool staysWhereItIs(MoveMode mode) {
    return mode == MoveMode::Idle || mode == MoveMode::Action || mode == MoveMode::SitMySeat || mode == MoveMode::GotoSeatAuto ||
           mode == MoveMode::SitClubSeat;
}

void CharacterAI_Time::placeFor(int index) {
    auto& who = *m_CharaAI;
    who.SitDisableColFlag = false;
    auto door = who.isMoveMode == MoveMode::GotoHome && who.m_CharacterStatus ? who.m_CharacterStatus->HomePoint : nullptr;
    if (door) return putAt(*door);
    if (auto point = who.Patrol ? firstPoint(who.PatrolPoint) : nullptr) return putAt(*point);
    if (staysWhereItIs(who.isMoveMode))
        for (int before = index - 1; before >= 0; before--) {
            const NextMove& entry = *nextMove[before];
            if (contains(entry.title, "Sit") && sitAgain(before)) break;
            if (auto point = entry.Patrol ? endOf(entry, who) : nullptr) return putAt(*point);
        }
    who.ResetCloth(false, true);
}

/// The seat that the timetable names, also for who was on the way to it.
static Ref<SitObject> seatFor(const NextMove& entry) {
    if (entry.SitEventObj) return entry.SitEventObj;
    auto point = entry.Patrol ? lastPoint(entry.PatrolPoint) : nullptr;
    return point ? point->get<SitObject>() : nullptr;
}

bool CharacterAI_Time::sitAgain(int satAt) {
    auto& who = *m_CharaAI;
    who.NavMeshOFF();                                  // else the way that it was on would carry it off
    bool ownDesk = contains(nextMove[satAt + 1]->title, "SeatAuto");
    auto seat = who.SitEventObj || ownDesk ? who.SitEventObj : seatFor(*nextMove[satAt]);
    if (!seat && ownDesk) who.SitSeatAuto(true);
    else if (seat && who.m_Sit && !who.m_Sit->IsActive()) {
        who.MoveWithNavMesh(seat->object()->position());
        who.m_Sit->SetSitObject(seat);
        who.m_Sit->StartAbility();
    }
    return who.SitFlag = who.m_Sit && who.m_Sit->IsActive();           // in its own clothes it sits there too
}

void CharacterAI_Time::putAt(const Object& point) {
    auto& who = *m_CharaAI;
    place(who, point.position(), point.rotation());
    who.TrmHosei();
    who.ResetCloth(false, true);
}

// ---- What is done and what is not ----

void CharacterAI_Time::SetComplete() {
    if (NowState == -1) NowState = GetNowState();
    if (NowState < nextMove.size()) nextMove[NowState]->Complited = true;
}

int CharacterAI_Time::GetNowState() const {
    for (int i = nextMove.size() - 1; i > 0; i--)
        if (nextMove[i]->Complited) return i;
    return 0;
}

void CharacterAI_Time::ResetStateNow() {
    if (NowState < 0 || NowState >= nextMove.size()) return;
    nextMove[NowState]->Complited = nextMove[NowState]->Skip = false;
}

void CharacterAI_Time::ResetState() {
    for (auto& entry : nextMove) entry->Complited = entry->Skip = false;
    NowState = -1;
}

void CharacterAI_Time::CopyCompleted(const NextMoves& from) {
    for (int i = 0; i < std::min(nextMove.size(), from.size()); i++) nextMove[i]->Complited = from[i]->Complited;
}

// ---- The list itself ----

void CharacterAI_Time::SetAddNextMove(const NextMoves& moves) {
    nextMove = nextMove.copy();
    for (auto& entry : moves) nextMove.add(entry);
}

void CharacterAI_Time::SetTime(const Times& begin, const Times& end) {
    auto from = std::make_shared<Times>(begin), to = std::make_shared<Times>(end);
    for (auto& entry : nextMove) {
        entry->BeginTimes = from;
        entry->EndTimes = to;
    }
}

void CharacterAI_Time::SetTimeNextMove(int index, const Times& begin, const Times& end) {
    nextMove[index]->BeginTimes = std::make_shared<Times>(begin);
    nextMove[index]->EndTimes = std::make_shared<Times>(end);
}
