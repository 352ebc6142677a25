#pragma once
#include "npc/room_type.hpp"
#include "platform/component.hpp"

#include <string>
#include <vector>

class SitObject;

/// Whose chair is whose in every classroom.
class ChairManager : public Component {
public:
    static inline Ref<ChairManager> Instance;

    std::vector<Ref<SitObject>> ClassroomChair, OngakuChair, RikaChair, KateikaChair, TosyoChair, BijutsuChair, PCChair, SeitokaiChair;

    static int GetID(int id);                          ///< the place in class, 0 to 15
    static int GetIDClassroomChair(int id);
    Ref<SitObject> IDCheck(int id, RoomType room) const;
    std::string WayTo(int id, RoomType room, const std::string& name = {}) const;      ///< "2-1: second floor, left", or what it is called instead

    void onWake() override { Instance = this; }
};
