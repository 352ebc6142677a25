/*
 * Fills a scene's weekly plans from tab-separated tables: entries make up timetables, timetables
 * make up sets, and sets are handed to classes, clubs or single people. Setting "Folder" runs it
 * all through read, which first walks the scene to learn the names of places and people. The table
 * readers then turn bare names in cells into objects by way of NameCell and the maps filled so
 * far. So the order counts: seats, lecterns and entries need the places, sets need the timetables,
 * and homes need both places and people.
 */
#include "npc/timetables.hpp"

#include "core/string_split.hpp"
#include "npc/ai_manager.hpp"
#include "npc/chair_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_set.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/character_status.hpp"
#include "platform/content/field_readers.hpp"
#include "platform/scenes.hpp"
#include "player/controller_handler.hpp"

#include <cstdio>

static const Register<Timetables> type("Timetables", [](Fields<Timetables>& it) {
    it.property("Folder", &Timetables::folder, &Timetables::read);
});

// A time of day is written 08:30.
template<> struct FieldKind<std::shared_ptr<Times>> {
    // Each cell gets a Times of its own and the pointer is replaced. An entry that began with the
    // shared midnight therefore never writes into it.
    static void read(std::shared_ptr<Times>& to, FieldReader& from) {
        Times time;
        char  more;
        auto  text = from.text();
        // The "%c" is there to catch leftovers: "08:30" fills two values and passes, "08:30x"
        // fills three and fails. Hour 24 is let through because a day may end at 24:00, the
        // default end of an entry.
        if (std::sscanf(text.c_str(), "%2d:%2d%c", &time.Hour, &time.Minute, &more) != 2 || time.Hour > 24 || time.Minute > 59)
            from.fail("\"" + text + "\" is no time of day");
        to = std::make_shared<Times>(time);
    }
    // A copy shares the Times with its original, so changing an hour through one of them would
    // change it for both.
    static void copy(std::shared_ptr<Times>& to, const std::shared_ptr<Times>& original, const CopyMap&) { to = original; }
};

// These names are also the column heads of entries.tsv: readRow looks each column up in this list.
// Renaming one here means renaming it in the table too.
static const RegisterRecord<NextMove> entryRecord([](Fields<NextMove>& it) {
    it.field("title", &NextMove::title);
    it.field("StartPoint", &NextMove::StartPoint);
    it.field("CompliteNext", &NextMove::CompliteNext);
    it.field("DontSkip", &NextMove::DontSkip);
    it.field("BeginTimes", &NextMove::BeginTimes);
    it.field("EndTimes", &NextMove::EndTimes);
    it.field("Purpose", &NextMove::Purpose);
    it.field("nextPurpose", &NextMove::nextPurpose);
    it.field("MoveMode", &NextMove::MoveMode);
    it.field("nextMoveMode", &NextMove::nextMoveMode);
    it.field("actionMode", &NextMove::actionMode);
    it.field("nextActionMode", &NextMove::nextActionMode);
    it.field("SitEventObj", &NextMove::SitEventObj);
    it.field("SleepEventObj", &NextMove::SleepEventObj);
    it.field("Agent_Target", &NextMove::Agent_Target);
    it.field("nextTarget", &NextMove::nextTarget);
    it.field("Speed", &NextMove::Speed);
    it.field("Patrol", &NextMove::Patrol);
    it.field("PatrolLoop", &NextMove::PatrolLoop);
    it.field("patrolMode", &NextMove::patrolMode);
    it.field("PatrolPoint", &NextMove::PatrolPoint);
    it.field("PatrolWait", &NextMove::PatrolWait);
    it.field("EntryObjects", &NextMove::EntryObjects);
    it.field("Chatstrs", &NextMove::Chatstrs);
    it.field("chatDistance", &NextMove::chatDistance);
    it.field("AnimeName", &NextMove::AnimeName);
});
// The same for the columns of sets.tsv from the third on. AItime is written there as the name of a
// timetable, so that timetable must have been read before.
static const RegisterRecord<CharacterAI_TimeExt> blockRecord([](Fields<CharacterAI_TimeExt>& it) {
    it.field("Skip", &CharacterAI_TimeExt::Skip);
    it.field("BeginTimeE", &CharacterAI_TimeExt::BeginTimeE);
    it.field("EndTimeE", &CharacterAI_TimeExt::EndTimeE);
    it.field("AItime", &CharacterAI_TimeExt::AItime);
});

// ---- Cells: places, seats, beds and timetables are meant by their bare names ----

namespace {
using Names = std::function<Ref<Object>(const std::string& name)>;

// A cell reader that looks objects up by name in whatever the caller's function knows. That is how
// the same reading code finds places for entries and timetables for sets.
class NameCell : public CellReader {
public:
    NameCell(const std::string& cell, Object& own, const std::string& where, const Names& names)
        : CellReader(cell, own, where), own_(own), names_(names) {}

    Ref<Object> object() override {
        auto found = names_(text());
        if (!found) fail("nothing is called \"" + text() + "\"");
        return found;
    }
    // Takes the first part that fits on the named object or below it, so a table may name a seat's
    // outer object while the part sits on a child.
    Ref<Component> component(bool (*fits)(Component&)) override {
        for (auto& part : object()->allInChildren<Component>(true))
            if (fits(*part)) return part;
        fail("\"" + text() + "\" is nothing of that kind");
    }
    void each(const std::function<void(FieldReader&)>& item) override {
        // The items of a list come from the base class as ordinary readers. Each is wrapped again,
        // or the names inside a list would not be looked up through names_.
        CellReader::each([&](FieldReader& one) {
            NameCell named(one.text(), own_, where(), names_);
            item(named);
        });
    }

private:
    Object&      own_;
    // Only a reference: the function must outlive the cell. The callers keep it in a local
    // variable for as long as they read their table.
    const Names& names_;
};

/// Fills the fields that the table's columns name; the first ones are the caller's own.
template<class Record> void readRow(Record& record, const Table& table, const Table::Row& row, size_t firstColumn, Object& own, const Names& names) {
    for (size_t i = firstColumn; i < row.cells.size(); i++) {
        // An empty cell leaves what the record had before, which is how an entry without times
        // keeps its whole day.
        if (row.cells[i].empty()) continue;
        NameCell cell(row.cells[i], own, table.name + ":" + std::to_string(row.line) + ", " + table.columns[i], names);
        fieldNamed(RecordFields<Record>::all(), table.columns[i], cell).read(&record, cell);
    }
}

std::string placeOf(const Table& table, const Table::Row& row) { return table.name + ":" + std::to_string(row.line) + ": "; }

template<class Part> Ref<Part> partOf(Object& person) {
    auto part = person.get<Part>();
    return part ? part : person.add<Part>();
}

// Searches with find, since operator[] would add an empty entry for every unknown name.
Ref<Object> among(const std::unordered_map<std::string, Ref<Object>>& known, const std::string& name) {
    auto found = known.find(name);
    return found == known.end() ? nullptr : found->second;
}
}

// ---- The tables ----

void Timetables::read(const std::string& folder) {
    folder_ = folder;
    auto path = std::filesystem::path(CONTENT_FOLDER) / folder;
    for (auto& root : object()->scene()->roots()) learnNames(*root);
    readSeats();
    readLecterns();
    readEntries(*Table::read(path / "entries.tsv"));
    readSets(*Table::read(path / "sets.tsv"));
    readHomes(*Table::read(path / "homes.tsv"));
    // The names serve only while reading. From here on seatNamed and peopleMeant would find
    // nothing.
    places_.clear();
    people_.clear();
    timetables_.clear();
}

/// People by roster number, and who has none by name.
void Timetables::learnNames(Object& one) {
    if (auto school = one.get<StudentManager>()) school_ = school;
    if (auto chairs = one.get<ChairManager>()) chairs_ = chairs;
    if (auto points = one.get<AI_MovePointManager>()) points_ = points;
    if (auto presets = one.get<AIManager>()) presets_ = presets;
    if (auto person = one.get<CharacterStatus>()) {
        // On a duplicate number or name emplace keeps the first one met. Numbers become text, so
        // that "112" and "Jogger" can stand in the same list.
        people_.emplace(person->ID < 0 ? one.name() : std::to_string(person->ID), Ref<Object>(&one));
        // Nothing below a person is learned, so no part of a body can be taken for a place of the
        // same name.
        return;
    }
    places_.emplace(one.name(), Ref<Object>(&one));
    for (auto& child : one.children()) learnNames(*child);
}

void Timetables::readEntries(const Table& table) {
    Names  places = [&](const std::string& name) { return among(places_, name); };
    auto   midnight = std::make_shared<Times>(), nextMidnight = std::make_shared<Times>(Times{24});
    Ref<CharacterAI_Time> timetable;
    for (auto& row : table.rows) {
        // A filled first cell begins a new timetable, an empty one continues that of the row
        // above. The first row must therefore have a name, as there is no timetable to add to
        // before it.
        if (auto& name = row.cells[0]; !name.empty()) {
            timetable = makeObject(name, object())->add<CharacterAI_Time>();
            if (!timetables_.emplace(name, timetable).second) throw std::invalid_argument(placeOf(table, row) + name + " is there already");
        }
        auto entry = std::make_shared<NextMove>();
        // Without times of its own an entry holds from 00:00 to 24:00. All such entries share
        // these two objects.
        entry->BeginTimes = midnight;
        entry->EndTimes = nextMidnight;
        readRow(*entry, table, row, 1, *object(), places);
        timetable->nextMove.add(entry);
    }
    if (!presets_) return;                             // for whoever comes without a day of their own
    // A name the table does not have gives an empty Ref here, not an error.
    presets_->TeddyDancePink = timetables_["TeddyDancePink"];
    presets_->TeddyDanceBrown = timetables_["TeddyDanceBrown"];
    presets_->YouchienRun2Boy = timetables_["YouchienRun2Boy"];
}

void Timetables::readSets(const Table& table) {
    // Names deals in objects, so this gives the object that carries the timetable, and
    // NameCell::component finds the timetable on it again.
    Names timetables = [&](const std::string& name) {
        auto found = timetables_.find(name);
        return found == timetables_.end() ? Ref<Object>() : Ref<Object>(found->second->object());
    };
    Ref<CharacterAI_Set> days;
    for (auto& row : table.rows) {
        if (!row.cells[0].empty()) {
            days = makeObject(row.cells[0], object())->add<CharacterAI_Set>();
            // The set is handed out while still empty. That works because the receivers hold a
            // reference to the same component, which the following rows go on filling.
            handOut(days, row.cells[1], placeOf(table, row));
        }
        // Columns 0 and 1 are the set's name and its receivers, so the record begins at 2. Rows
        // without a name add further blocks to the set above.
        readRow(days->AItime.emplace_back(), table, row, 2, *object(), timetables);
    }
}

void Timetables::readHomes(const Table& table) {
    for (auto& row : table.rows) {
        auto residents = peopleMeant(row.cells[1]);
        for (size_t i = 0; i < residents.size(); i++) {
            // One resident has the door as it is written; several have numbered ones: "112|Jogger"
            // at "Home" means "Home_1" and "Home_2".
            auto door = among(places_, row.cells[0] + (residents.size() > 1 ? "_" + std::to_string(i + 1) : ""));
            // Checked before the resident is, so a missing door is reported even when nobody in
            // this scene would use it.
            if (!door) throw std::invalid_argument(placeOf(table, row) + "there is no door " + std::to_string(i + 1));
            if (!residents[i]) continue;
            residents[i]->get<CharacterStatus>()->HomePoint = door;
            if (auto mind = residents[i]->get<PlayerInput>() ? nullptr : residents[i]->get<CharacterAI>()) put(*mind, door->position(), door->rotation());   // a game begins where the scene has put its player
        }
    }
}

// ---- Whose days they are: "class 2-1 Mon", "club Swim", "way 12|25" to school, "people 112|Jogger" ----

void Timetables::handOut(Ref<CharacterAI_Set> days, const std::string& to, const std::string& where) {
    // Only the first blank divides: "class 2-1 Mon" gives the kind "class" and "2-1 Mon" for the
    // rest.
    auto blank = to.find(' ');
    auto kind = to.substr(0, blank), whose = blank == to.npos ? "" : to.substr(blank + 1);
    if (kind == "class" || kind == "club") {
        // Both branches yield a reference to a slot that the assignment fills. In a scene without
        // a StudentManager such rows are passed over.
        if (school_) (kind == "class" ? school_->DayOfClass(whose) : school_->DayOfClub(enumNamed<Club>(whose))) = days;
        return;
    }
    if (kind != "way" && kind != "people") throw std::invalid_argument(where + "nobody is meant by \"" + to + "\"");
    for (auto& person : peopleMeant(whose)) {
        if (!person) continue;
        // The way to school is kept apart from the day itself, so one person can have both. The
        // part is added to whoever lacks it.
        if (kind == "way") partOf<GotoSchoolAIset>(*person)->GotoSchoolAI = days;
        else partOf<CharacterAI_Time>(*person)->m_CharacterAI_Set = days;
    }
}

/// In the list's order. Who lives elsewhere, or not in this scene, is none.
std::vector<Ref<Object>> Timetables::peopleMeant(const std::string& list) const {
    std::vector<Ref<Object>> people;
    // Unknown names stay in the list as empty references: readHomes numbers doors by position, and
    // leaving one out would move everybody after it to the wrong door.
    for (auto& name : StringSplit::Split(list, "|")) people.push_back(among(people_, name));
    return people;
}
