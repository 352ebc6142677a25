// Who carries which roster id.
#include "npc/student_manager.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_player.hpp"

#include <map>

namespace {
// Ids from 10000 up are places in the player's DefenderChara, so 10002 is place 2. Ids from 1 to 6
// * ClassSize are pupils.
constexpr int  FirstCompanion = 10'000, ClassSize = StudentManager::ClassSize;
constexpr Vec3 OutOfTheWay{5000, 5000, 5000};

/// Where the population keeps the body of an id: alone, or in a row at a place.
struct Holder {
    // A set single wins; row and place count only when it is null, so an entry needs one of the
    // two.
    Ref<Object> StudentManager::*              single = nullptr;
    std::vector<Ref<Object>> StudentManager::* row = nullptr;
    size_t                                     place = 0;
    bool                                       girl = false;

    // The pointers to members are applied to the population of the moment, so the static table
    // never holds a body of an earlier scene. A place beyond the end of the row gives none.
    Ref<Object> body(const StudentManager& people) const {
        if (single) return people.*single;
        auto& bodies = people.*row;
        return place < bodies.size() ? bodies[place] : nullptr;
    }
};
using People = StudentManager;
constexpr bool Girl = true;
Holder one(Ref<Object> People::*body, bool girl = false) { return {body, nullptr, 0, girl}; }
Holder clerk(size_t place) { return {nullptr, &People::Clerks, place}; }
Holder officer(size_t place) { return {nullptr, &People::Polices, place}; }
Holder other(size_t place, bool girl = false) { return {nullptr, &People::MobOthers, place, girl}; }

// Adults by id: 104, for example, is Clerks[13]. The places depend on the order in which the
// population fills its rows.
const std::map<int, Holder> Staff{
    {104, clerk(13)}, {105, other(4, Girl)},
    {111, one(&People::Teacher_Kyoto)}, {112, one(&People::Teacher_Kokugo)}, {113, one(&People::Teacher_Eigo, Girl)},
    {114, one(&People::Teacher_Sugaku, Girl)}, {115, one(&People::Teacher_Rika)}, {116, one(&People::Teacher_Kateika)},
    {118, one(&People::Teacher_PC)}, {119, one(&People::Teacher_Ongaku, Girl)}, {120, one(&People::Teacher_TaiikuMan1)},
    {122, one(&People::Teacher_TaiikuWoMan1)}, {124, one(&People::Teacher_Kokugo2)},
    {126, other(8)}, {127, other(6)}, {128, clerk(12)}, {130, other(0)}, {131, other(1, Girl)}, {134, clerk(11)},
    {135, officer(0)}, {136, officer(1)}, {137, other(7)}, {138, clerk(3)}, {140, other(5, Girl)}, {141, clerk(7)},
    {142, clerk(9)}, {143, clerk(6)}, {145, clerk(2)}, {146, clerk(0)}, {147, clerk(1)}, {148, clerk(5)}, {149, clerk(8)},
};
// Roster id to index in ChangeCharacter: 100 is the body at index 2.
const std::map<int, size_t> ExtraPlayers{{100, 2}, {101, 3}, {144, 4}};
// The order is part of the id scheme, since (id - 1) / ClassSize picks the entry.
std::vector<Ref<Object>> People::* const Classes[] = {&People::Students1_1, &People::Students1_2, &People::Students2_1,
                                                      &People::Students2_2, &People::Students3_1, &People::Students3_2};

Ref<CharacterStatus> statusOf(Ref<Object> body) { return body ? body->get<CharacterStatus>() : nullptr; }

// Looking somebody up also writes: with girl set, Sex becomes 1 each time. Without it Sex stays as
// it is.
Ref<CharacterStatus> statusOf(Ref<Object> body, bool girl) {
    auto status = statusOf(body);
    if (status && girl) status->Sex = 1;
    return status;
}

// A record without a body, out of sight, for somebody who is not in town.
Ref<CharacterStatus> hiddenRecord(int id) {
    // Joining MobResources is what lets inCrowd find the record by its ID later, so asking again
    // for the same id makes no second one.
    auto record = makeObject("SaveStatus" + std::to_string(id));
    record->setActive(false);
    record->setPosition(OutOfTheWay);
    if (StudentManager::Instance) StudentManager::Instance->MobResources.add(record);
    auto status = record->add<CharacterStatus>();
    status->ID = id;
    return status;
}

// One of the crowd, or a record that was made for somebody without a body.
Ref<CharacterStatus> inCrowd(const StudentManager& people, int id) {
    for (auto& body : people.MobResources)
        if (auto status = statusOf(body); status && status->ID == id) return status;
    return {};
}
}

// Tries the playable bodies, companions, classes, extra players, staff and finally the crowd. A
// place without a body falls through to the next step, which is how an absent pupil or teacher is
// found as a hidden record in the crowd.
Ref<CharacterStatus> SaveGameManager::FindCharacterStatus(int id, bool includePlayable) const {
    auto scene = TownPlayer::here();
    auto people = StudentManager::Instance;
    if (includePlayable && scene) {
        for (auto& body : scene->ChangeCharacter)
            if (auto status = statusOf(body); status && status->ID == id) return status;
        // Companion ids end here, found or not; they never reach the crowd while playable
        // characters are included.
        if (id >= FirstCompanion) {
            auto& player = scene->m_CharacterStatus;
            int   place = id - FirstCompanion;
            return player && place < player->DefenderChara.size() ? statusOf(player->DefenderChara[place]) : nullptr;
        }
    }
    if (id == 0 || !people)
        return {};
    // Id ClassSize + 1 gives class 1 and place 0, the first of Students1_2. Only id 1 is marked as
    // a girl.
    if (id >= 1 && id <= 6 * ClassSize)
        if (auto status = statusOf(at((*people).*Classes[(id - 1) / ClassSize], (id - 1) % ClassSize), id == 1)) return status;
    // This applies even when includePlayable is false, and goes by place without comparing the ID
    // of the status.
    if (auto extra = ExtraPlayers.find(id); extra != ExtraPlayers.end() && scene && extra->second < scene->ChangeCharacter.size())
        if (auto status = statusOf(scene->ChangeCharacter[extra->second])) return status;
    if (auto holder = Staff.find(id); holder != Staff.end())
        if (auto status = statusOf(holder->second.body(*people), holder->second.girl)) return status;
    return inCrowd(*people, id);
}

Ref<CharacterStatus> SaveGameManager::GetCharacterStatusFromID(int id, bool includePlayable) {
    if (auto status = FindCharacterStatus(id, includePlayable)) return status;
    // No record is made for a companion, nor without a population that could hold it.
    if (id == 0 || (includePlayable && id >= FirstCompanion) || !StudentManager::Instance)
        return {};
    return hiddenRecord(id);
}

// The record takes over the very place of the old status in the queue, so the order of saving
// stays the same and nobody is queued twice.
void SaveGameManager::KeepRecord(Ref<CharacterStatus> status) {
    int place = CStatusList.indexOf(status);
    if (place < 0)
        return;                                // nothing of it has changed, or it goes on in another body
    // Made directly, because GetCharacterStatusFromID could return the very body that is about to
    // go.
    auto record = hiddenRecord(status->ID);
    record->object()->setName(status->name() + "(Dummy");
    record->DeepCopy(status, false, false, false, false, false);
    record->AddedSaveTarget = true;
    CStatusList[place] = record;
}
