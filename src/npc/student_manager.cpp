/*
 * Gives the school's people their day: it picks a list of timetable entries for somebody, hands it
 * to their CharacterAI_Time and starts that at the entry for now. At the start each class is
 * filled by a coroutine of its own, which puts together a pupil's way to school, the class's
 * entries for the weekday or the club's entries. ReStartAI_School and TakeUpDay build such a day
 * again later, both through dayAnew. A class number from 0 to 5 indexes Codes, the rosters and the
 * weeks alike, so their orders must agree.
 */
#include "npc/student_manager.hpp"

#include "looks/character_base_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/town_hours.hpp"
#include "town/town_memory.hpp"
#include "town/town_player.hpp"
#include "vehicles/riding_abilities.hpp"
#include "zones/household.hpp"

using M = StudentManager;

struct StudentManagerRegistration {
    static void describe(Fields<M>& it) {
        it.field("Students1_1", &M::Students1_1);
        it.field("Students1_2", &M::Students1_2);
        it.field("Students2_1", &M::Students2_1);
        it.field("Students2_2", &M::Students2_2);
        it.field("Students3_1", &M::Students3_1);
        it.field("Students3_2", &M::Students3_2);
        it.field("Teacher_Kokugo", &M::Teacher_Kokugo);
        it.field("Teacher_Rika", &M::Teacher_Rika);
        it.field("Teacher_Sugaku", &M::Teacher_Sugaku);
        it.field("Teacher_Ongaku", &M::Teacher_Ongaku);
        it.field("Teacher_Kateika", &M::Teacher_Kateika);
        it.field("Teacher_PC", &M::Teacher_PC);
        it.field("Teacher_TaiikuMan1", &M::Teacher_TaiikuMan1);
        it.field("Teacher_TaiikuMan2", &M::Teacher_TaiikuMan2);
        it.field("Teacher_TaiikuWoMan1", &M::Teacher_TaiikuWoMan1);
        it.field("Teacher_Kyoto", &M::Teacher_Kyoto);
        it.field("Teacher_Eigo", &M::Teacher_Eigo);
        it.field("Teacher_Kokugo2", &M::Teacher_Kokugo2);
        it.field("Clerks", &M::Clerks);
        it.field("Polices", &M::Polices);
        it.field("MobOthers", &M::MobOthers);
        it.field("EnemysTunnel", &M::EnemysTunnel);
        it.field("EnemyParent", &M::EnemyParent);
        it.field("textNumberOfStudents", &M::textNumberOfStudents);
        // onStart calls this handler by its name through later(), so the two strings must stay the
        // same.
        it.handler("SpawnClass", &M::SpawnClass);
    }
};
static const Register<M> type("StudentManager", StudentManagerRegistration::describe);

/// Whoever the scene holds takes their place in the roster, the two pupils that one can play as well.
void M::onWake() {
    Instance = this;
    for (auto& who : World::all<CharacterStatus>(true))
        if (who->ID > 0) CharacterBaseManager::ReplaceRosterEntry(who);
}

// ---- Classes ----

int M::numberOfClass(int code) {
    // A code's place in Codes is the class number: 21 gives 2, and a code that is not there gives
    // -1.
    auto found = std::ranges::find(Codes, code);
    return found == std::end(Codes) ? -1 : static_cast<int>(found - Codes);
}

// IDs run from 1 in blocks of sixteen: 16 gives 15 / 16 = 0 and so 11, 17 gives 12, 96 gives 32.
// From 97 on, and below 1, nobody is a pupil.
int M::GetClassroomFromID(int id) { return id >= 1 && id <= Classes * ClassSize ? Codes[(id - 1) / ClassSize] : -1; }

// 21 becomes "2-1". DayOfClass compares with this text, so another format here changes the keys
// that it accepts.
std::string M::GetClassroomStringFromClassNum(int code) {
    return numberOfClass(code) < 0 ? "" : std::to_string(code / 10) + "-" + std::to_string(code % 10);
}

const std::vector<Ref<Object>>& M::students(int number) const {
    const std::vector<Ref<Object>>* all[Classes] = {&Students1_1, &Students1_2, &Students2_1, &Students2_2, &Students3_1, &Students3_2};
    return *at(all, number);
}
// The const overload chooses the list. The cast takes back just the const that as_const added, as
// the manager itself is not const here.
std::vector<Ref<Object>>& M::students(int number) { return const_cast<std::vector<Ref<Object>>&>(std::as_const(*this).students(number)); }

std::vector<Ref<Object>> M::GetStudentsObj(int grade, int room) const {
    // The room is tested by itself because the sum could hit another class: grade 1 with room 11
    // would give 21, which is 2-1.
    int number = room == 1 || room == 2 ? numberOfClass(grade * 10 + room) : -1;
    return number < 0 ? std::vector<Ref<Object>>{} : students(number);
}

// ---- Whose timetable is in force ----

std::vector<Ref<CharacterAI_Set>>& M::week(int number) {
    std::vector<Ref<CharacterAI_Set>>* all[Classes] = {&AISet1_1, &AISet1_2, &AISet2_1, &AISet2_2, &AISet3_1, &AISet3_2};
    return *at(all, number);
}

// Hands out the slot itself, so a caller can replace the timetable as well as read it. "2-1 Mon"
// ends at week(2)[1]; a text that fits no pair throws instead of returning a slot.
Ref<CharacterAI_Set>& M::DayOfClass(const std::string& classAndWeekday) {
    static const std::array<std::string, 7> weekdays{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    for (int number = 0; number < Classes; number++)
        for (size_t day = 0; day < weekdays.size(); day++)
            if (classAndWeekday == GetClassroomStringFromClassNum(Codes[number]) + " " + weekdays[day]) return week(number)[day];
    throw std::invalid_argument("\"" + classAndWeekday + "\" is no class and weekday");
}

Ref<CharacterAI_Set>& M::DayOfClub(Club club) {
    switch (club) {
    case Club::BaseBall: return AISet_Club_BaseBall;
    case Club::Rikujo: return AISet_Club_Rikujo;
    case Club::Basket: return AISet_Club_Baske;
    case Club::Swim: return AISet_Club_Swim;
    case Club::Ride: return AISet_Club_Ride;
    case Club::Book: return AISet_Club_Book;
    case Club::StudentCouncil: return AISet_Club_StudentCouncil;
    case Club::Sadou: return AISet_Club_TeaCeremony;
    case Club::Kyudo: return AISet_Club_Kyudo;
    // Club::None lands here too, so DayOfClub has a slot for whatever club it is given.
    default: return AISet_AfterSchool_GotoHome;
    }
}

// A slot without a timetable counts as a day without entries, which spares the callers a test of
// their own.
static NextMoves entriesOf(const Ref<CharacterAI_Set>& day) { return day ? day->GetNextMove() : NextMoves(); }

NextMoves M::GetAI_School(int id) {
    int number = numberOfClass(GetClassroomFromID(id));
    return number < 0 ? NextMoves() : entriesOf(at(week(number), TownHours::now().week));
}
NextMoves M::GetAI_Club(Club club) { return entriesOf(DayOfClub(club)); }

// A seat of the pupil's own comes before the club's timetable. Without one, the first patrol point
// counts of the first entry that has any and whose BeginTimes differs from that of the opening
// entry. For an empty day the loop does not run, so day[0] is not touched.
Ref<Object> M::ClubPlace(const Object& pupil) {
    auto who = pupil.get<CharacterStatus>();
    if (!who || who->JoinedClub == Club::None) return {};
    auto seat = pupil.get<ChairSelect>();
    if (seat && seat->ClubChair) return seat->ClubChair->object();
    auto day = GetAI_Club(who->JoinedClub);
    for (auto& entry : day)
        if (entry->BeginTimes != day[0]->BeginTimes && !entry->PatrolPoint.empty()) return entry->PatrolPoint[0];
    return {};
}

/// The way to school that a pupil walks on that day; none on days in the amusement park.
static Ref<CharacterAI_Set> wayBefore(const Ref<CharacterAI_Set>& today, const Object& student) {
    auto own = student.get<GotoSchoolAIset>();
    bool school = today && !contains(today->name(), "Yuenchi");
    return own && school ? own->GotoSchoolAI : nullptr;
}

/// The way's last entry fills the time from `wayFrom` to `wayTo`, whenever the others leave some.
static NextMoves dayOf(const Object& student, const Ref<CharacterAI_Set>& today, const Times& wayFrom, const Times& wayTo) {
    // Without a way to school the day is the class's entries alone, and wayFrom and wayTo go
    // unused.
    auto way = wayBefore(today, student);
    if (!way) return entriesOf(today);
    auto day = way->GetNextMove();
    if (!day.empty()) {
        day[day.size() - 1]->BeginTimes = std::make_shared<Times>(wayFrom);
        day[day.size() - 1]->EndTimes = std::make_shared<Times>(wayTo);
    }
    // The class's entries follow those of the way, so the list keeps the order of the day.
    for (auto& entry : entriesOf(today)) day.add(entry);
    return day;
}

/// Who comes to the game, or back to their day, when lessons are over is with their club already.
static NextMoves orClub(const Object& student, NextMoves day) {
    // The club's entries replace the whole day, and they do so once the entry titled
    // AfterSchool_ToClub has ended. If it ends at 15:30, which is 55,800 seconds, a pupil begun at
    // 16:00, or 57,600, gets the club's list. One without a club keeps the day as it was.
    float now = TownHours::now().GameTime;
    auto  club = student.get<CharacterStatus>()->JoinedClub;
    bool  began = std::any_of(day.begin(), day.end(), [&](auto& entry) { return entry->title == "AfterSchool_ToClub" && entry->EndTimes->ToGameTime() < now; });
    return began && club != Club::None ? M::Instance->GetAI_Club(club) : day;
}

/// A new game begins with both pupils side by side: the other one sets out on foot.
static bool standsBesideThePlayer(const Object& student) {
    constexpr float inSight = 15;
    return TownPlayer::here() && TownPlayer::CanSteer(student) && distance(student.position(), TownPlayer::now().cPos) < inSight;
}

/// Whoever poses, rides or comes along with somebody looks for its entry when that is over.
static bool isBusy(const Object& student) {
    auto mind = student.get<CharacterAI>();
    return student.get<CharacterStatus>()->PoseMode || (mind && mind->DefendHuman) || !RidingAbility::OnFoot(student);
}

/// Begins the day at the entry for now. The behaviour need not do so again when it starts.
static void beginDay(Object& student, CharacterAI_Time& timetable) {
    // The body is shown before the test, so somebody busy appears too but keeps to what they are
    // doing.
    student.setActive(true);
    if (isBusy(student)) return;
    // Minus one lies before the first entry, so Next does not go on from a place in an earlier
    // list.
    timetable.NowState = -1;
    timetable.Next(!standsBesideThePlayer(student), false);
    if (auto mind = student.get<CharacterAI>()) mind->SkipStart = false;
}

static Ref<CharacterAI_Time> timetableOf(Object& student) {
    if (auto own = student.get<CharacterAI_Time>()) return own;
    auto fresh = student.add<CharacterAI_Time>();
    // The behaviour holds a reference of its own to the timetable, which a component added this
    // late has to be entered in.
    if (auto mind = student.get<CharacterAI>()) mind->m_CharacterAI_Time = fresh;
    return fresh;
}

// ---- The school fills: class after class, a pupil a frame ----

void M::onStart() {
    // Nine of the twelve teachers. Teacher_TaiikuMan2, Teacher_Eigo and Teacher_Kokugo2 are not
    // among them, so loops over Teachers pass them by.
    Teachers = {Teacher_Kokugo, Teacher_Rika,       Teacher_Sugaku,       Teacher_Ongaku, Teacher_Kateika,
                Teacher_PC,     Teacher_TaiikuMan1, Teacher_TaiikuWoMan1, Teacher_Kyoto};
    // Comes before any class is filled: the seats that it empties are then skipped by
    // SpawnClassStudents.
    if (SettingManager::Instance && SettingManager::Instance->MemorySave) DestroyHiddenStudents();
    if (!TownHours::here()) return;
    // onStep calls the night owls when the night's number grows. Without this first value,
    // entering the town on a later day would look like the end of a night.
    night_ = nightBefore(TownHours::now());
    sendChildrenToBed();
    if (TownMemory::now().isLowMemory) return;
    SpawnClass(0);
    // Class 0 starts at once, the others after 1.5, 3, 4.5, 6 and 7.5, which spreads the work of
    // waking them.
    for (int number = 1; number < Classes; number++) later("SpawnClass", 1.5f * static_cast<float>(number), number);
}

void M::SpawnClass(int number) {
    if (!TownHours::here()) return;              // the town is being left
    if (auto today = at(week(number), TownHours::now().week)) start(SpawnClassStudents(number, today));
}

// The timetable is taken by value, so that the coroutine holds it across the frames that it waits.
// The seat is looked up anew for each pupil, since the roster may change in between.
Routine M::SpawnClassStudents(int number, Ref<CharacterAI_Set> today) {
    int handled = 0;
    for (size_t seat = 0; seat < students(number).size(); seat++) {
        auto student = students(number)[seat];
        if (!student || TownPlayer::Steers(*student)) continue;        // until the player leaves it, see TakeUpDay
        auto timetable = timetableOf(*student);
        auto way = wayBefore(today, *student);
        // Null without a way to school. It then decides both how the day is put together and
        // whether WakeupTime is set below.
        auto leaving = way ? way->GetBeginTime(0) : nullptr;
        // Here the way lasts until GetEndTime(0) of the class's timetable, in dayAnew just until
        // GetBeginTime(0).
        timetable->SetNextMove(orClub(*student, leaving ? dayOf(*student, today, *leaving, *today->GetEndTime(0)) : entriesOf(today)));
        // At most sixteen pupils of a class are begun, however long its list is. Empty seats and
        // the one being steered do not count.
        if (++handled > ClassSize) co_return;

        // A pupil whom the density hides has its entries by now and merely is not begun.
        if (isShown(*student->get<CharacterStatus>())) beginDay(*student, *timetable);
        co_await nextFrame();
        // Its start has drawn a time to wake by now; who has a way to school wakes for that.
        if (auto mind = student ? student->get<CharacterAI>() : nullptr; mind && leaving) mind->WakeupTime = leaving->ToGameTime();
    }
}

// Goes by ClassRoom, not by the ID. Somebody whose ClassRoom is no class gets the week of 3-2,
// through Classes - 1, but the leaving time of 1-1, 7:20, through max(-1, 0). A weekday without a
// timetable gives an empty list, and today is then not read.
Ref<CharacterAI_Time> M::dayAnew(Object& student) {
    static constexpr Times leaving[Classes] = {{7, 20}, {6, 40}, {6, 30}, {6, 20}, {6, 10}, {6, 0}};
    int  number = numberOfClass(student.get<CharacterStatus>()->ClassRoom);
    auto today = at(week(number < 0 ? Classes - 1 : number), TownHours::now().week);
    auto timetable = timetableOf(student);
    timetable->SetNextMove(today ? orClub(student, dayOf(student, today, at(leaving, std::max(number, 0)), *today->GetBeginTime(0))) : NextMoves());
    return timetable;
}

void M::ReStartAI_School(Ref<Object> student) {
    auto timetable = dayAnew(*student);
    if (isShown(*student->get<CharacterStatus>())) beginDay(*student, *timetable);
}

// Whoever has no pupil's ID is left as they are. Unlike beginDay this neither shows the body nor
// asks whether it is busy.
void M::TakeUpDay(Object& student) {
    if (GetClassroomFromID(student.get<CharacterStatus>()->ID) < 0) return;
    auto timetable = dayAnew(student);
    timetable->NowState = -1;
    timetable->Next(false, false);
}

// ---- Others ----

static void hideIfUnseen(const Ref<Object>& body) {
    // The steered body is left out, and so is one without m_IsRendered, about which nothing can be
    // told.
    auto mind = body && !TownPlayer::Steers(*body) ? body->get<CharacterAI>() : nullptr;
    if (mind && mind->m_IsRendered && !mind->m_IsRendered->isRendered) mind->CharaView(false);
}

void M::SetAISkip() {
    for (int number = 0; number < Classes; number++)
        for (auto& student : students(number)) hideIfUnseen(student);
    for (auto& teacher : Teachers) hideIfUnseen(teacher);
}

// An index into Clerks, so the order of that list matters. With fewer than five clerks both
// methods below find nobody.
static constexpr size_t WeaponClerk = 4;

bool M::WeaponShopCheck() {
    bool open = SaveGameManager::Instance && SaveGameManager::Instance->CheckWeaponShop();
    auto clerk = Clerks.size() > WeaponClerk ? Clerks[WeaponClerk] : nullptr;
    // Nothing happens while the clerk is already as the shop demands; otherwise each call during
    // opening hours would begin the clerk's day again.
    if (!clerk || clerk->activeSelf() == open) return open;
    if (open) beginDay(*clerk, *timetableOf(*clerk));      // behind the counter, if it is time for that
    else clerk->setActive(false);
    return open;
}

// Asks whether the clerk's RagdollGenerater is initialised, not whether the clerk is active.
bool M::isVisibleWeaponShop() const {
    auto clerk = Clerks.size() > WeaponClerk ? Clerks[WeaponClerk] : nullptr;
    auto limbs = clerk ? clerk->get<RagdollGenerater>() : nullptr;
    return limbs && limbs->Initialized;
}
