// Whose seat is whose: desks, chairs of the special rooms, club chairs, and where teachers stand.
#include "npc/timetables.hpp"

#include "npc/ai_manager.hpp"
#include "npc/chair_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "zones/household.hpp"

#include <map>

// 96 pupils in classes of 16 make six classes, with the numbers 1 to 16 in the first, 17 to 32 in
// the second and so on.
constexpr int PlacesInClass = 16, Pupils = 96;

/// "2_1", as the doors say.
static std::string labelOf(int id) {
    // The code holds grade and class as two digits: 21 becomes "2_1".
    int code = StudentManager::GetClassroomFromID(id);
    return std::to_string(code / 10) + "_" + std::to_string(code % 10);
}

Ref<SitObject> Timetables::seatNamed(const std::string& name) const {
    auto found = places_.find(name);
    return found == places_.end() ? nullptr : found->second->inChildren<SitObject>(true);
}

void Timetables::readSeats() {
    if (!chairs_) return;
    auto& desks = chairs_->ClassroomChair;
    for (int id = 1; id <= Pupils; id++) {
        auto place = static_cast<size_t>(ChairManager::GetIDClassroomChair(id));
        // The list grows to whatever place is asked for; places nobody fills stay empty
        // references.
        if (desks.size() <= place) desks.resize(place + 1);
        desks[place] = seatNamed("Seat_" + labelOf(id) + "_" + std::to_string(ChairManager::GetID(id) + 1));
    }
    std::pair<const char*, std::vector<Ref<SitObject>>*> rooms[] = {
        {"Ongaku", &chairs_->OngakuChair}, {"Rika", &chairs_->RikaChair},     {"Kateika", &chairs_->KateikaChair}, {"Tosyo", &chairs_->TosyoChair},
        {"Bijutsu", &chairs_->BijutsuChair}, {"PC", &chairs_->PCChair}, {"Seitokai", &chairs_->SeitokaiChair},
    };
    // A seat that is not found is added as an empty reference, so that the seats after it keep
    // their positions.
    for (auto& [room, seats] : rooms)
        for (int place = 1; place <= PlacesInClass; place++) seats->push_back(seatNamed(std::string(room) + "_Seat_" + std::to_string(place)));

    // people_ has no order of its own, while this map sorts by number. Otherwise club seats could
    // change hands from one run to the next.
    std::map<int, CharacterStatus*> members;           // by number: the first of a club has its first seat
    for (auto& [number, person] : people_) {
        auto who = person->get<CharacterStatus>().get();
        // Asked only now, when the desks above have been filled in.
        who->MySeat = chairs_->IDCheck(who->ID, RoomType::Classroom);
        if (who->JoinedClub != Club::None) members.emplace(who->ID, who);
    }
    std::map<Club, int> seated;
    // The count goes up even if the seat does not exist. With members 5 and 20 in Swim, 5 gets
    // "Swim_ClubSeat_1" and 20 gets "Swim_ClubSeat_2".
    for (auto& [id, who] : members)
        if (auto seat = seatNamed(enumName(who->JoinedClub) + "_ClubSeat_" + std::to_string(++seated[who->JoinedClub])))
            who->object()->add<ChairSelect>()->ClubChair = seat;
}

void Timetables::readLecterns() {
    if (!points_) return;
    std::pair<const char*, std::vector<AI_MovePointManager::Kyodan>*> rows[] = {
        {"KyodanC_", &points_->KyodanPosC}, {"KyodanL_", &points_->KyodanPosL}, {"KyodanR_", &points_->KyodanPosR}, {"RotateKyodan_", &points_->KyodanPosRotate},
    };
    for (auto& [name, grades] : rows) {
        // One more than needed in both directions, since grade and class serve as indices without
        // subtracting one: code 21 goes to grade 2, trm 1.
        grades->assign(4, {std::vector<Ref<Object>>(3)});
        // Steps from the first pupil of one class to the first of the next: 1, 17, 33, up to 81.
        for (int id = 1; id <= Pupils; id += PlacesInClass) {
            int  code = StudentManager::GetClassroomFromID(id);
            auto found = places_.find(name + labelOf(id));
            if (found != places_.end()) at(at(*grades, code / 10).trm, code % 10) = found->second;
        }
    }
}
