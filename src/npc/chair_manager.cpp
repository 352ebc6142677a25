#include "npc/chair_manager.hpp"

#include "core/localize.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit_object.hpp"
#include "platform/list.hpp"
#include "platform/object.hpp"

using M = ChairManager;
static const Register<M> type("ChairManager", [](Fields<M>& it) {
    it.field("ClassroomChair", &M::ClassroomChair);
    it.field("OngakuChair", &M::OngakuChair);
    it.field("RikaChair", &M::RikaChair);
    it.field("KateikaChair", &M::KateikaChair);
    it.field("TosyoChair", &M::TosyoChair);
    it.field("BijutsuChair", &M::BijutsuChair);
    it.field("PCChair", &M::PCChair);
    it.field("SeitokaiChair", &M::SeitokaiChair);
});

constexpr int pupils = 96, classSize = 16, chairsInClass = 20;
static bool isPupil(int id) { return id >= 1 && id <= pupils; }

int M::GetID(int id) { return isPupil(id) ? (id - 1) % classSize : id; }

int M::GetIDClassroomChair(int id) { return isPupil(id) ? id + (id - 1) / classSize * (chairsInClass - classSize) : id; }

/// Staff and visitors have none.
static Ref<SitObject> chairAt(const std::vector<Ref<SitObject>>& chairs, int place) {
    return place >= 0 && place < static_cast<int>(chairs.size()) ? chairs[static_cast<size_t>(place)] : nullptr;
}

Ref<SitObject> M::IDCheck(int id, RoomType room) const {
    switch (room) {
    case RoomType::Ongaku: return chairAt(OngakuChair, GetID(id));
    case RoomType::Bijutsu: return chairAt(BijutsuChair, GetID(id));
    case RoomType::Rika: return chairAt(RikaChair, GetID(id));
    case RoomType::Kateika: return chairAt(KateikaChair, GetID(id));
    case RoomType::PC: return chairAt(PCChair, GetID(id));
    case RoomType::Tosyo: return chairAt(TosyoChair, GetID(id));
    case RoomType::Classroom: return isPupil(id) ? chairAt(ClassroomChair, GetIDClassroomChair(id)) : nullptr;
    default: return {};
    }
}

/// Who comes in by the door has the lower numbers on the left.
std::string M::WayTo(int id, RoomType room, const std::string& name) const {
    constexpr float door = 81, storey = 3;             // metres
    auto seat = IDCheck(id, room);
    if (!seat) return Localize::FindKey(name);
    Vec3 place = seat->object()->position();
    auto where = "Way " + std::to_string(1 + static_cast<int>(std::max(place.y, 0.f) / storey)) + (place.x < door ? " left" : " right");
    return (name.empty() ? StudentManager::GetClassroomStringFromClassNum(StudentManager::GetClassroomFromID(id)) : Localize::FindKey(name)) + ": " + Localize::FindKey(where);
}
