#pragma once
#include "npc/room_type.hpp"
#include "npc/wayfarer.hpp"

class SitObject;
class SleepObject;

/// Where somebody sits and lies: on its own seat, on that of this lesson, or on a free one nearby.
class Sitter : public Wayfarer {
public:
    RoomType         isRoom = RoomType::None;          ///< whose seats count now
    Ref<SitObject>   MySeatObj, m_SittingSeat;
    Ref<SitObject>   SitEventObj;                      ///< what the timetable wants it to take next
    Ref<SleepObject> SleepEventObj;
    bool SitFlag = false, SitFlagBackup = false;       ///< it sits there again when it comes back
    bool SitDisableColFlag = false;                    ///< on its way to a seat it passes through others

    void SetRoomFromName(const std::string& text);
    void SitSeatAuto(bool sitNow);
    void SitRestore();
    void SitRestoreInvoke();
    void AddSitAbility();
    void BodySolid(bool solid);                        ///< else it passes through others on its way to a seat

    // Free ones near a point: the one nearest to the player, or none
    Ref<SitObject>   SitSearchCol(Vec3 point, float radius, const std::string& layer);
    Ref<SleepObject> SleepSearchCol(Vec3 point, float radius);

protected:
    std::vector<Ref<Collider>> HitColliders;           // found by its searches; made for the first
};
