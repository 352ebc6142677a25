#include "npc/action_side.hpp"
#include "npc/body_parts.hpp"
#include "npc/chair_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/step_side.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "town/town_player.hpp"
#include "zones/household.hpp"

// To its seat, and home: whose seat it is depends on the lesson and the place in class.

namespace {
bool hasNoSeats(RoomType room) { return room == RoomType::None || room == RoomType::Ground || room == RoomType::TaiikuKan; }

bool isWindingWay(RoomType room) {
    return room == RoomType::Kateika || room == RoomType::PC || room == RoomType::Tosyo || room == RoomType::Seitokai;
}

/// The title of this hour names the room, or that of an hour before.
void findRoom(CharacterAI& who) {
    who.SetRoomFromName(who.AItitle);
    auto& day = who.m_CharacterAI_Time;
    for (int hour = day ? day->NowState : 0; hour > 0 && hasNoSeats(who.isRoom); hour--) who.SetRoomFromName(day->GetAITitle(hour));
}

Ref<SitObject> seatInRoom(const Sitter& who) {
    auto chairs = ChairManager::Instance;
    if (!chairs || !who.m_CharacterStatus || hasNoSeats(who.isRoom)) return {};
    int number = who.m_CharacterStatus->ID < 0 ? 1 : who.m_CharacterStatus->ID;
    if (who.isRoom == RoomType::Tosyo && number == 13) number = 14;    // they read together
    return chairs->IDCheck(number, who.isRoom);
}

/// Across the room one walks straight to a seat: only desks are in the way, no wall.
bool isAcrossTheRoom(const Conduct& who, const Object& seat) {
    constexpr float far = 15;                  // squared
    static const uint32_t walls = QueryLayers & ~layerMask({"Player", "Enemy"});
    Vec3 here = who.object()->position(), way = flat(seat.position() - here);
    return sqrDistance(seat.position(), here) <= far && !Physics::ray(here + Up * 1.3f, way, nullptr, length(way), walls, Triggers::Ignore, who.object());
}

/// After a jump of the clock the class before still sits there, or somebody who found their own seat taken.
void clear(const SitObject& seat, const CharacterAI& owner) {
    for (auto& sit : World::all<Sit>()) {
        if (!sit->IsActive() || sit->m_SitObject != &seat || sit->object() == owner.object() || TownPlayer::Steers(*sit->object())) continue;
        sit->StopAbility(true);
        auto guest = sit->object()->get<CharacterAI>();
        if (guest && seatInRoom(*guest) != &seat) guest->SitSeatAuto(true);
    }
}

void sitDown(Conduct& who) {
    if (who.m_Sit) who.m_Sit->StartAbility();
}
}

void Sitter::SitSeatAuto(bool sitNow) {
    findRoom(mind());
    auto own = seatInRoom(*this);
    if (!own) return;
    if (sitNow && !own->CanSit()) clear(*own, mind());
    auto seat = sitNow ? freeSeat(mind(), own) : own;  // whoever sits there now may have gone by then
    if (m_Sit) m_Sit->SetSitObject(seat);
    Agent_Target = seat->object();
    ResetPatrol();
    if (!sitNow) {
        ErrandSide{mind()}.headFor(Agent_Target);
        bool straight = !isWindingWay(isRoom) && isAcrossTheRoom(*this, *Agent_Target);
        isPatrolMode = straight ? PatrolMode::Point : PatrolMode::NavMesh;
        mind().ChangeMoveMode(MoveMode::Goto, true, true);
    }
    if (sitNow || !m_IsRendered) {
        object()->setPosition(Agent_Target->position() + Up);
        if (sitNow) sitDown(*this);
    }
    if (isRoom == RoomType::Classroom) MySeatObj = own;
    else {                                     // to other rooms one goes without the bag
        if (!MySeatObj && m_CharacterStatus) MySeatObj = m_CharacterStatus->MySeat;
        mind().KabanOku();
    }
    m_SittingSeat = seat;
    SitDisableColFlag = true;
}

/// Whoever was switched off on its seat sits there again.
void Sitter::SitRestore() {
    constexpr float lost = 15, beside = 3;     // squared
    if (!SitFlag || !m_Sit || m_Sit->IsActive() || !m_SittingSeat) return;
    m_Sit->SetSitObject(m_SittingSeat);
    float away = sqrDistance(m_SittingSeat->object()->position(), object()->position());
    if (away >= lost) {
        m_Sit->SetSitObject(nullptr);
        SitFlag = false;
        return;
    }
    if (away >= beside) object()->setPosition(m_SittingSeat->object()->position());
    sitDown(*this);
}

// ---- Ways that only have a goal ----

void ErrandSide::headFor(Ref<Object> place) {
    who.Agent_Target = place;
    who.ResetPatrol();
    who.PatrolPoint = {place};
    who.Patrol = true;
    who.PatrolLoop = false;
}

static void walkToSeat(CharacterAI& who, Ref<SitObject> seat) {
    who.SitEventObj = seat;
    ErrandSide{who}.headFor(seat->object());
    if (!isAcrossTheRoom(who, *seat->object())) who.isPatrolMode = PatrolMode::NavMesh;
    who.ChangeMoveMode(MoveMode::Goto, true, true);
    who.SitDisableColFlag = true;
    who.nextActionMode = ActionMode::Sit;
}

bool ErrandSide::toClubSeat() {
    auto chair = who.object()->get<ChairSelect>();
    if (!chair) {
        if (!who.isClothChanged || !who.RestoreCloth) return true;
        who.ActionCheck(ActionMode::SleepDiss, true);  // back into its own clothes and away
        return who.object()->active();
    }
    if (!chair->ClubChair) return true;
    walkToSeat(who, chair->ClubChair);
    if (who.isPatrolMode == PatrolMode::Point) who.BodySolid(false);
    return true;
}

void ErrandSide::toOwnSeat() {
    if (!who.MySeatObj && who.m_CharacterStatus) who.MySeatObj = who.m_CharacterStatus->MySeat;
    if (who.MySeatObj) walkToSeat(who, who.MySeatObj);
}

void ErrandSide::home() {
    constexpr float atTheDoor = 0.6f;
    auto door = who.m_CharacterStatus ? who.m_CharacterStatus->HomePoint : nullptr;
    if (!door) return;
    headFor(door);
    who.isPatrolMode = PatrolMode::NavMesh;
    who.ChangeMoveMode(MoveMode::Goto, true, true);
    who.NavMeshStart(door);
    if (who.m_Agent) who.m_Agent->StoppingDistance = atTheDoor;
    if (who.m_chatEvent) who.m_chatEvent->str_Aisatu = at(ChatEvent::Aisatus, Chance::range(0, 4));
}
