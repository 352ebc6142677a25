/*
 * Makes people of the cast when an object is asked for by a path that begins with "Cast/". The
 * number in the path picks the roster entry and the person's measures, and what follows it may
 * pick other clothes. buildPerson then makes the body, and introduce writes the roster's values
 * into its status. An unknown person or outfit gives false before anything is built.
 */
#include "characters/character_status.hpp"
#include "core/string_split.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/shapes/person_tables.hpp"
#include "player/person_bodies.hpp"

#include <map>

// "Cast/12": the person with that number in the roster, as content/people/cast.tsv tells of her.
// "Cast/12/Character/MobGirl_SeihukuB": the same in those clothes, cut to her measure.

namespace {
using Entry = std::map<std::string, std::string>;      // by column

std::map<int, Entry> readRoster() {
    std::map<int, Entry>     roster;
    std::vector<std::string> columns;
    for (auto& line : StringSplit::Split(Resources::text("people/cast"), "\n")) {
        if (line.empty() || line[0] == '#') continue;
        auto cells = StringSplit::Split(line, "\t");
        // The first line that is neither empty nor a comment names the columns; cells are then
        // found by name, so columns may change places.
        if (columns.empty()) {
            columns = cells;
            continue;
        }
        Entry entry;
        for (size_t i = 0; i < cells.size() && i < columns.size(); i++) entry[columns[i]] = cells[i];
        roster[std::stoi(entry.at("id"))] = entry;
    }
    return roster;
}

/// "2-1" is 21.
int classCode(const std::string& room) { return room.size() == 3 ? (room[0] - '0') * 10 + room[2] - '0' : 0; }

void introduce(CharacterStatus& who, int id, const Entry& entry) {
    who.ID = id;
    who.Name = entry.at("name_en");
    who.ClassRoom = classCode(entry.at("class"));
    who.JoinedClub = enumNamed<Club>(entry.at("club"));
    who.isPersonality = enumNamed<Personality>(entry.at("personality"));
    who.Revenge = who.isPersonality == Personality::Kougeki;
}

bool makePerson(const std::string& path, Object& made) {
    static const auto roster = readRoster();
    if (!path.starts_with("Cast/")) return false;
    // "Cast/" has five characters, and atoi stops at the next slash:
    // "Cast/12/Character/MobGirl_SeihukuB" gives 12, and the outfit is
    // "Character/MobGirl_SeihukuB".
    int  id = std::atoi(path.c_str() + 5);
    auto entry = roster.find(id);
    auto& tables = tailor::Tables::read();
    if (entry == roster.end() || !tables.cast.contains(id)) return false;
    auto look = tables.cast.at(id);
    auto clothes = path.find('/', 5);
    if (clothes != path.npos) look.outfit = path.substr(clothes + 1);
    auto outfit = tables.outfits.find(look.outfit);
    if (outfit == tables.outfits.end()) return false;
    buildPerson(made, look, outfit->second.root, false);
    if (clothes == path.npos) made.setName(entry->second.at("name_en"));
    introduce(*made.get<CharacterStatus>(), id, entry->second);
    return true;
}

// Initialising this constant is what registers makePerson; its value says nothing.
const bool joined = (Resources::addSource(3, makePerson), true);
}
