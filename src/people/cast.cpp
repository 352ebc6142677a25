#include "core/string_split.hpp"
#include "looks/chosen_look.hpp"
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "npc/school_bag.hpp"
#include "people/character_setup.hpp"
#include "people/character_status.hpp"
#include "people/person_bodies.hpp"
#include "people/voices.hpp"
#include "platform/animation/clip.hpp"
#include "platform/contains.hpp"
#include "platform/content/table.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "shapes/person_tables.hpp"
#include "talk/chat_event.hpp"
#include "town/roster.hpp"

#include <algorithm>
#include <cctype>
#include <map>

// "Cast/12": the person with that number in the roster, as content/people/cast.tsv tells of her.
// "Cast/12/Character/MobGirl_SeihukuB": the same in those clothes, cut to her measure; with a number that nobody has,
// somebody ordinary in them.
// { "person": 12 }: she herself, wherever a scene or table puts her.

namespace {
using Entry = std::map<std::string, std::string>;      // by column

/// "2-1" is 21.
int classCode(const std::string& room) { return room.size() == 3 && room[1] == '-' ? (room[0] - '0') * 10 + room[2] - '0' : 0; }

std::map<int, Entry> readRoster() {
    std::map<int, Entry> roster;
    const Table          table = Table::plain(CONTENT_FOLDER "/people/cast.tsv");
    table.each(1, [&](auto& cells) {
        Entry entry;
        for (size_t i = 0; i < cells.size(); i++) entry[table.columns[i]] = cells[i];
        enumNamed<Club>(entry.at("club"));
        enumNamed<Personality>(entry.at("personality"));
        if (entry.at("class") != "none" && !classCode(entry.at("class"))) throw std::invalid_argument("a class is like 2-1, or none");
        roster[toInt(entry.at("id"))] = entry;
    });
    return roster;
}

void introduce(CharacterStatus& who, int id, const Entry& entry) {
    who.ID = id < Roster::MaxCharacter ? id : -1;               // passers-by are in no roster
    who.Name = entry.at("name_en");
    who.ClassRoom = classCode(entry.at("class"));
    who.JoinedClub = enumNamed<Club>(entry.at("club"));
    who.isPersonality = enumNamed<Personality>(entry.at("personality"));
    who.WantEat = entry.at("food");
    who.FaceNum = std::atoi(entry.at("face").c_str());                 // "none" is the usual one
    who.Revenge = who.isPersonality == Personality::Kougeki;
    auto speech = who.object()->get<ChatEvent>();
    if (!speech) return;
    bool pupil = entry.at("class") != "none";
    giveVoice(*speech, entry.at("name_en") + ' ' + entry.at("job_or_role"), std::atoi(entry.at("age").c_str()), pupil);
    speech->str_Aisatu = greetingOf(who.isPersonality);
}

/// During lessons it hangs at the desk; a change of clothes takes it along.
void hangSchoolBag(Object& pupil, int sex) {
    auto chest = pupil.findBelow("UpperChest");
    auto original = Resources::object(sex == 0 ? "SchoolBag/Blue" : "SchoolBag/Pink");
    if (!chest || !original) return;
    wearSchoolBag(*copy(original, chest), chest);
}

/// What somebody wears in whatever clothes, by its path in content/looks/wardrobe.tsv.
void putOnOwn(Object& made, const Entry& entry) {
    for (auto& path : StringSplit::Split(entry.at("wears"), "; ")) {
        if (path.empty()) continue;
        int glasses = LookData::GlassesResStrs.find(path), accessory = LookData::HairAcceStr.find(path);
        if (glasses > 0) Dressing::ChangeGlasses(&made, glasses);
        else if (accessory > 0) Dressing::ChangeHairAcce(&made, accessory);
        else throw std::runtime_error("content/people/cast.tsv: " + entry.at("name_en") + " cannot wear \"" + path + '"');
    }
}

/// Fills `made` with that person, in their own clothes unless an outfit's path is given; false if there is nobody or none.
bool become(Object& made, int id, const std::string& outfitPath) {
    static const auto roster = readRoster();
    auto& tables = tailor::Tables::read();
    auto  entry = roster.find(id);
    bool  known = entry != roster.end() && tables.cast.contains(id);
    if (!known && outfitPath.empty()) return false;
    auto outfit = tables.outfits.find(outfitPath.empty() ? tables.cast.at(id).outfit : outfitPath);
    if (outfit == tables.outfits.end()) return false;
    PersonLook look = known ? tables.cast.at(id) : outfit->second.wearer;
    look = inOutfit(look, outfit->first, id);
    if (!outfitPath.empty()) look.colours.clear();     // they belong to their own clothes
    buildPerson(made, look, outfit->second.root, isPlayable(id));          // who can be played comes with controls, in whatever clothes
    if (!known) return true;
    auto& who = *made.get<CharacterStatus>();
    introduce(who, id, entry->second);
    if (who.ClassRoom && outfitPath.empty()) hangSchoolBag(made, who.Sex);
    putOnOwn(made, entry->second);
    return true;
}

bool makePerson(const std::string& path, Object& made) {
    if (!path.starts_with("Cast/")) return false;
    int  id = std::atoi(path.c_str() + 5);
    auto clothes = path.find('/', 5);
    if (clothes != path.npos) return become(made, id, path.substr(clothes + 1));
    if (!become(made, id, "")) return false;
    made.setName(made.get<CharacterStatus>()->Name);
    return true;
}

const bool joined = (Resources::addSource(3, makePerson), true);

const ObjectWord person("person", [](Object& object, FieldReader& from) {
    makeCastLater();
    int id = static_cast<int>(from.number());
    if (!become(object, id, "")) from.fail("there is no person " + std::to_string(id));
});

/// "plays": what somebody does from the first moment on, until there is something else to do.
const ObjectWord plays("plays", [](Object& object, FieldReader& from) {
    auto start = object.add<CharacterFreezeOnStart>();
    start->RigidbodyFreeze = start->AnimatorOFF = start->RigidbodyCCOFF = start->AIOFF = false;
    start->GenericAnimeON = start->MaxFriction = true;
    start->GenericAnimeBase = motionNamed(from.text());
});
}
