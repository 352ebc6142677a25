#include "npc/chair_manager.hpp"

#include "platform/list.hpp"

namespace {
constexpr int pupils = 96, classSize = 16, chairsInClass = 20;
bool isPupil(int id) { return id >= 1 && id <= pupils; }
}

int ChairManager::GetID(int id) {
    return isPupil(id) ? (id - 1) % classSize : id;
}

int ChairManager::GetIDClassroomChair(int id) {
    return isPupil(id) ? id + (id - 1) / classSize * (chairsInClass - classSize) : id;
}

Ref<SitObject> ChairManager::IDCheck(int id, RoomType room) const {
    switch (room) {
        case RoomType::Ongaku: return at(OngakuChair, GetID(id));
        case RoomType::Bijutsu: return at(BijutsuChair, GetID(id));
        case RoomType::Rika: return at(RikaChair, GetID(id));
        case RoomType::Kateika: return at(KateikaChair, GetID(id));
        case RoomType::PC: return at(PCChair, GetID(id));
        case RoomType::Tosyo: return at(TosyoChair, GetID(id));
        case RoomType::Classroom: return at(ClassroomChair, GetIDClassroomChair(id));
        default: return {};
    }
}
