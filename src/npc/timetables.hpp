#pragma once
#include "npc/next_move.hpp"
#include "platform/component.hpp"

#include <string>
#include <unordered_map>

class AIManager;
class AI_MovePointManager;
class CharacterAI_Set;
class CharacterAI_Time;
class ChairManager;
class SitObject;
class StudentManager;
struct Table;

/// Reads everybody's week from the tables of a folder, see content/timetables/README.md, while the scene is built:
/// every class, club and person has its days before anybody wakes.
class Timetables : public Component {
public:
    const std::string& folder() const { return folder_; }
    void read(const std::string& folder);              ///< a scene sets it by "Folder"

private:
    void learnNames(Object& one);                      ///< and all below it
    void readEntries(const Table& table);
    void readSets(const Table& table);
    void readHomes(const Table& table);
    void readSeats();
    void readLecterns();
    Ref<SitObject> seatNamed(const std::string& name) const;
    void handOut(Ref<CharacterAI_Set> days, const std::string& to, const std::string& where);
    std::vector<Ref<Object>> peopleMeant(const std::string& list) const;

    std::string                                  folder_;
    std::unordered_map<std::string, Ref<Object>> places_, people_;     // only while it reads
    std::unordered_map<std::string, Ref<CharacterAI_Time>> timetables_;
    Ref<StudentManager>                          school_;
    Ref<ChairManager>                            chairs_;
    Ref<AI_MovePointManager>                     points_;
    Ref<AIManager>                               presets_;
};
