#include "core/localize.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "looks/character_base_manager.hpp"
#include "npc/action_side.hpp"
#include "npc/chair_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "things/desk_obj_type.hpp"
#include "town/town_hours.hpp"

// Actions on seats and beds: sitting down, writing, dozing, lunch, and going to bed for the night.

// ---- Down and up ----

void ActionSide::stand() {
    who.m_RigidbodyCC->TryStopAbility(who.m_Sit);
    who.m_RigidbodyCC->TryStopAbility(who.m_Sleep);
    who.StopMove(false);
    resetAndComplete();
}

/// Any that is left to its class in that room.
static Ref<SitObject> lastSeat(const CharacterAI& who, const Ref<SitObject>& wanted) {
    auto chairs = ChairManager::Instance;
    int  number = who.m_CharacterStatus ? who.m_CharacterStatus->ID : 0, first = number - ChairManager::GetID(number);
    if (!chairs || StudentManager::GetClassroomFromID(number) < 0) return {};
    bool sameRoom = false;
    Ref<SitObject> free;
    for (int mate = first; mate < first + StudentManager::ClassSize; mate++) {
        auto seat = chairs->IDCheck(mate, who.isRoom);
        sameRoom |= seat == wanted;
        if (seat && seat->CanSit() && !isPlayersDesk(*seat)) free = seat;
    }
    return sameRoom ? free : nullptr;
}

Ref<SitObject> freeSeat(CharacterAI& who, Ref<SitObject> wanted) {
    constexpr float closeBy = 3;
    bool own = who.m_Sit && who.m_Sit->IsActive() && who.m_Sit->m_SitObject == wanted;
    auto other = own || wanted->CanSit() ? wanted : who.SitSearchCol(wanted->object()->position(), closeBy, "Sit");
    if (!other) other = lastSeat(who, wanted);
    return other ? other : wanted;
}

bool ActionSide::sitOn(Ref<SitObject> seat) {
    if (!seat || !who.m_Sit) return false;
    seat = freeSeat(who, seat);
    if (who.m_Sit->IsActive() && who.m_Sit->m_SitObject != seat) who.m_Sit->StopAbility(true);
    who.m_Sit->setEnabled(true);
    who.m_Sit->SetSitObject(seat);
    who.m_RigidbodyCC->TryStartAbility(who.m_Sit);
    return true;
}

/// Somebody is in the way, or the class before is still there: it tries again, as long as the hour lasts.
static bool waitsForSeat(CharacterAI& who) {
    constexpr float pause = 1;
    auto day = who.m_CharacterAI_Time;
    bool lasts = day && day->NowState >= 0 && day->NowState < day->GetNextMoveCnt() && day->nextMove[day->NowState]->runsAt(TownHours::now().GameTime);
    if (who.m_Sit->IsActive() || !lasts) return false;
    who.ActionWaitTime = pause;
    return true;
}

/// The seat was chosen by the timetable, is the patrol's last point, or is the own one in the room that the way led to.
void ActionSide::sit() {
    constexpr float toSitDown = 2, atRouteEnd = 1;     // seconds until it has done so
    if (!who.m_Sit) return;
    if (who.ActionWaitTime > 0) return (void)(who.ActionWaitTime -= Time::physicsStep() * static_cast<float>(who.LoopControlBai));
    who.NavMeshOFF();
    who.m_Sit->setEnabled(true);
    who.SitDisableColFlag = false;
    who.BodySolid(true);
    if (who.SitEventObj) {
        sitOn(who.SitEventObj);
        if (waitsForSeat(who)) return;
        who.SitEventObj = nullptr;
        who.m_SittingSeat = who.m_Sit->m_SitObject;
        who.CompleteAfter(toSitDown);
        reset();
    } else if (who.PatrolEnd && !who.m_Sit->IsActive()) {
        int  last = who.isPatroled - 1;
        auto point = last >= 0 && last < who.PatrolPoint.size() ? who.PatrolPoint[last] : nullptr;
        if (sitOn(point ? point->get<SitObject>() : nullptr)) {
            if (waitsForSeat(who)) return;
            who.CompleteAfter(atRouteEnd);
            reset();
        } else if (auto seat = seatOfRoom(); seat && sitOn(*seat)) {
            if (waitsForSeat(who)) return;
            who.m_SittingSeat = who.m_Sit->m_SitObject;
            who.CompleteAfter(toSitDown);
            reset();
        }
    }
    if (who.m_Sit->IsActive()) who.SitFlag = true;
}

/// The points of its way name the room. None as long as nothing tells which it is.
std::optional<Ref<SitObject>> ActionSide::seatOfRoom() {
    static constexpr std::pair<const char*, RoomType> words[]{{"Kateika", RoomType::Kateika}, {"Rika", RoomType::Rika}, {"Bijut", RoomType::Bijutsu},
                                                              {"PC", RoomType::PC}, {"Ongaku", RoomType::Ongaku}, {"Seitokai", RoomType::Seitokai}};
    auto named = [&](const Object& point) {
        for (auto [word, room] : words)
            if (contains(point.name(), word)) return who.isRoom = room, true;
        return false;
    };
    for (auto& point : who.PatrolPoint)
        if (!point || named(*point)) break;
    if (who.isRoom == RoomType::None || !ChairManager::Instance) return {};
    int id = who.m_CharacterStatus->ID;
    return ChairManager::Instance->IDCheck(id < 0 ? 1 : id, who.isRoom);
}

void ActionSide::sitNear(Vec3 place) {
    constexpr float sameRoom = 5;
    if (auto seat = who.SitSearchCol(place, sameRoom, "Sit")) sitOn(seat);
}

/// Whoever lies in its bed by now keeps it.
void ActionSide::lieDown() {
    constexpr float sameRoom = 6;
    auto& sleep = who.m_Sleep;
    auto  bed = sleep ? who.SleepEventObj ? who.SleepEventObj : sleep->m_SleepObject : nullptr;
    if (bed) {
        Vec3 place = bed->object()->position();
        auto other = bed->CanSleep(*who.object()) ? nullptr : who.SleepSearchCol(place, sameRoom);
        sleep->SetSleepObject(other ? other : bed);
        if (who.m_RigidbodyCC->TryStartAbility(sleep)) greetWith("zzz...");
        else if (!sleep->IsActive()) sitNear(place);
        who.NavMeshOFF();
    }
    end();
    who.CheckComplite();
}

// ---- At the desk ----

void ActionSide::ownSeatFirst() {
    if (!who.m_SittingSeat) who.SitSeatAuto(true);
}

void ActionSide::write() {
    if (!who.m_SittingSeat && who.m_Sit) who.m_SittingSeat = who.m_Sit->m_SitObject;
    reset();
    play("", "desk_write");
    hold(DeskObjType::Enpitu);
    layBefore(who.m_SittingSeat, DeskObjType::Note);
    who.later("ViewOffUnseen", 1);
    who.CheckComplite();
}

/// Whoever is seen walks to the seat first, and does it there.
bool ActionSide::onTheWayToSeat() {
    bool seen = who.m_IsRendered && who.m_IsRendered->isRendered;
    who.SitSeatAuto(!seen);
    if (!seen || !who.m_SittingSeat) return false;
    end();
    who.nextMoveMode = MoveMode::Action;
    who.nextActionMode = ActionMode::SitActionRandom;
    return true;
}

/// Two in six work.
void ActionSide::passTime() {
    if (!who.m_SittingSeat) {
        if (onTheWayToSeat()) return;
    } else if (who.m_Sit && !who.m_Sit->IsActive()) sitOn(who.m_SittingSeat);
    int does = Chance::range(0, 6);
    if (does < 2) return write();
    play("", does == 2 ? "desk_sleep" : does == 3 ? "desk_sit_03" : "desk_smapho");
    if (does > 3) hold(DeskObjType::SmartPhone, true);
    reset();
    who.later("ViewOffUnseen", 1);
    who.CheckComplite();
}

void ActionSide::haveLunch() {
    static constexpr DeskObjType snacks[]{DeskObjType::Onigiri, DeskObjType::Sandwich, DeskObjType::YakisobaPan};
    ownSeatFirst();
    reset();
    int  takes = Chance::range(0, 5);
    auto unwrap = [](Ref<Object> food) {
        if (auto item = food ? food->get<ItemSub>() : nullptr) item->RemoveCover();
    };
    if (takes < 3) {
        play("", "eat_standL");
        unwrap(hold(snacks[takes]));
    } else if (takes == 3) {
        play("", "eat01");
        hold(DeskObjType::Hasi);
        auto box = layBefore(who.m_SittingSeat, DeskObjType::Bentou);
        unwrap(box);
        if (auto pickup = box ? box->get<ItemGetTrigger>() : nullptr) pickup->ON = false;
    } else {
        play("", "drink 03");
        hold(Chance::range(0, 2) ? DeskObjType::Coffee : DeskObjType::Greentea);
    }
    who.m_CharacterStatus->AddHungry(-80);
    who.later("ViewOffUnseen", 2);
    who.CheckComplite();
}

// ---- For the night ----

/// Out of the world until morning; in its own clothes, so that it wakes up in them.
void ActionSide::sleepAway() {
    who.WillDestroyObjReset();
    auto body = who.object();
    auto own = who.isClothChanged ? who.RestoreCloth : nullptr;
    if (own && who.ResetCloth(false, false)) {
        if (auto mind = own->get<CharacterAI>()) mind->isActionMode = ActionMode::SleepDiss;
        return end();
    }
    who.KabanToru();
    who.isSleepDiss = true;
    end();
    who.CheckComplite();
    if (StudentManager::Instance) StudentManager::Instance->AddWakeUpObj(&who);
    body->setActive(false);
}
