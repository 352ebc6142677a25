#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/weapons.hpp"
#include "events/shows.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "music/beat_player.hpp"
#include "music/live_music_manager.hpp"
#include "npc/action_side.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/waiting.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/cafe_order.hpp"
#include "talk/chat_event.hpp"
#include "talk/eat_trigger.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/frame_slots.hpp"
#include "town/town_music.hpp"
#include "town/town_popularity.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_base_ik.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <array>

// Whoever follows somebody does as the leader does: rides along, sits down, eats, lies down, and fights for them.
// A flag tells what the leader began; it stays until that was possible. All distances are squared metres.

struct CompanionSide {
    CharacterAI& who;
    Object&      leader;

    void mirror();
    void rideAlong();
    void rideHorse();
    void rideProp();
    void sitToo();
    void eatToo();
    void lieDownToo();
    void fightFor();
    bool isLeftBehind() const;
    void comeAlong();
    void keepOff();

    struct Seat {
        Ref<SitObject> place;
        Ref<Object>    vehicle;                        ///< whose passenger may speak
        float          getUpAt = 50;                   ///< distance from the leader
    };
    Seat offered() const;
    void take(const Seat& seat);
    void carryShrine(const SitObject& seat);
    void playAlong(const VehicleBaseController& instrument);
    bool sitsOrRides() const;

    float away() const {
        Vec3 way = leader.position() - who.object()->position();
        return dot(way, way);
    }
    template<class T> Ref<T> active() const {          ///< the leader's ability, while it runs
        auto ability = leader.get<T>();
        return ability && ability->IsActive() ? ability : nullptr;
    }
    void tell(const std::string& stage, float distance = 20) const {
        if (who.DebugTalk && who.m_chatEvent) who.m_chatEvent->Chat(stage, distance, -1, 0, true);
    }
};

template<class T> static bool runs(const Ref<T>& ability) { return ability && ability->IsActive(); }

void Companion::UpdateDefend() {
    constexpr float patience = 5;                      // seconds for which an attack goes on
    if (!DefendHuman || waits(*this)) return;
    bool striking = isMoveMode == MoveMode::Attack && waitcnt > 0 && AttackTime < patience;
    bool follows = isMoveMode == MoveMode::Defend || DefendReturned || nextMoveMode == MoveMode::Defend;
    if (!DefendCharacter) return;
    CompanionSide side{mind(), *DefendCharacter};
    if (isPurposeMode == PurposeMode::Attacker && !DefendReturned) {           // a fight of its own
        if (side.isLeftBehind()) side.comeAlong();
        return;
    }
    if (!striking && follows) {
        side.mirror();
        side.keepOff();
    } else if (!striking) {
        nextMoveMode = MoveMode::Defend;
        Agent_Target = DefendCharacter;
        mind().ChangeMoveMode(MoveMode::Defend, true, true);
    }
    if (DefendReturned && !knockedOut(*this)) side.fightFor();
}

void CompanionSide::mirror() {
    if (who.isDefendCharaDrive) rideAlong();
    else if (who.isDefendCharaRide) rideHorse();
    else if (who.isDefendCharaVehicle) rideProp();
    else if (who.isDefendCharaSit) sitToo();
    else if (who.isDefendCharaSleep) lieDownToo();
}

/// Who waits beside their leader leaves everybody else an arm's length.
void CompanionSide::keepOff() {
    constexpr float arm = .9f, step = .04f, behind = .5f, chest = 1, close = 1;            // metres; the last one squared
    if (away() > who.stopDistance + close || sitsOrRides() || runs(who.m_GenericAnime) || who.isHoldHands) return;
    std::array<Ref<Collider>, 8> found;
    static const uint32_t people = layerMask({"Player", "Enemy"});
    Vec3 at = who.object()->position();
    int  count = Physics::overlap(at + Up * chest, arm, found, people, Triggers::Ignore, who.object());
    for (int i = 0; i < count; i++) {
        auto other = found[static_cast<size_t>(i)]->object()->inParents<CharacterStatus>();
        Vec3 way = other ? flat(at - other->object()->position()) : Vec3{};
        if (!other || other->object() == &leader || length(way) < .01f || length(way) > arm) continue;
        way = normalised(way);
        if (!Physics::ray(at + Up * chest, way, nullptr, behind, QueryLayers & ~people, Triggers::Ignore, who.object())) return who.m_RigidbodyCC->SetPosition(at + way * step);
    }
}

/// Small children are no fighters, and nobody is asked to hit a friend.
void Companion::CallFriends(Ref<Object> attacker) {
    constexpr float near = 225;
    if (!m_CharacterStatus) return;
    auto them = attacker->get<CharacterStatus>();
    for (auto& one : m_CharacterStatus->DefenderChara) {
        auto mate = one && one != attacker ? one->get<CharacterAI>() : nullptr;
        if (!mate || !mate->DefendHuman || waits(*mate) || mate->DefendReturned || mate->m_CharacterStatus->isChild) continue;
        bool fond = them && them->ID >= 0 && mate->m_CharacterStatus->Likes(them->ID) >= TownPopularity::LikeFriend;
        if (fond || sqrDistance(one->position(), object()->position()) > near) continue;
        mate->DefendReturned = true;
        mate->AttackerAdd(attacker);
    }
}

/// Until they lie on the ground or have had enough.
static bool stillThreatens(const Object& attacker) {
    auto mind = attacker.get<CharacterAI>();
    return !knockedOut(attacker) && (!mind || mind->isAttacker());
}

/// Then there is nobody to defend any more, and unseen blows end nothing.
bool CompanionSide::isLeftBehind() const {
    constexpr float far = 400;
    return away() > far;
}

/// Whoever was struck meanwhile fights for themselves, too.
void CompanionSide::comeAlong() {
    who.DefendReturned = false;
    if (who.isPurposeMode == PurposeMode::Attacker) who.isPurposeMode = PurposeMode::Defender;
    if (who.isAttacker()) who.ResetAim();
}

void CompanionSide::fightFor() {
    constexpr float reach = 2.4f;                      // a little less than that of a blow, so that it gets there
    who.AttackerListCheck();
    auto attacker = who.GetAttacker();
    if (!attacker || !stillThreatens(*attacker) || isLeftBehind()) return comeAlong();
    tell("Defend 守りに行くよ ");
    Vec3 way = attacker->position() - who.object()->position();
    auto wanted = dot(way, way) > reach && !isDown(*attacker) ? MoveMode::Chase : MoveMode::Attack;
    if (who.isMoveMode != wanted) who.ChangeMoveMode(wanted, true, true);
    who.Agent_Target = attacker;
}

// ---- In the leader's vehicle ----

static Ref<SitObject> seatOn(const Component& vehicle) { return vehicle.object()->get<SitObject>(); }

CompanionSide::Seat CompanionSide::offered() const {
    Seat seat;
    auto car = active<DriveOmbraVehicle>();
    if (car && car->m_VehicleController) {
        auto& body = *car->m_VehicleController;
        seat = {seatOn(body), body.object(), 20};
        if (!seat.place && body.sitObjGroup)
            for (auto& one : body.sitObjGroup->sitObjs)
                if (one && one->CanSit()) seat.place = one;
    }
    if (auto bike = active<RideBike>(); bike && bike->m_BikeController) seat = {seatOn(*bike->m_BikeController), bike->m_BikeController->object(), 20};
    if (auto heli = active<RideHeli>(); heli && heli->m_HeliController) seat = {seatOn(*heli->m_HeliController), heli->m_HeliController->object(), 40};
    if (auto prop = active<SegwayRide>(); prop && prop->m_VehicleBaseController && prop->m_VehicleBaseController->SitFriendIfIRide)
        seat = {seatOn(*prop->m_VehicleBaseController), {}, who.FollowBeginDistance};
    return seat;
}

void CompanionSide::take(const Seat& seat) {
    auto weapon = who.m_CharacterStatus->m_MeleeWeapon;
    if (auto reach = weapon ? weapon->object()->get<SphereCollider>() : nullptr) reach->setTrigger(false);
    who.FollowBeginDistance = seat.getUpAt;
    ActionSide{who}.sitOn(seat.place);
    who.NavMeshOFF();
}

void CompanionSide::rideAlong() {
    constexpr float near = 20;
    if (who.m_IsRendered && runs(who.m_IsRendered->m_Ride)) {
        who.isDefendCharaDrive = false;
        return;
    }
    tell("Defend 車に乗るよ ");
    Seat seat = offered();
    if (!seat.place || !seat.place->CanSit() || !who.m_Sit || who.m_Sit->IsActive()) return;
    tell("Defend 車に乗りに行くよ ");
    if (away() >= near) return;
    take(seat);
    if (auto horn = seat.vehicle ? seat.vehicle->get<CarAttack>() : nullptr) horn->Passenger_ChatEvent = who.m_chatEvent;
    if (active<SegwayRide>()) {
        if (who.m_LookAtIK) who.m_LookAtIK->OFF(0.5f);
        carryShrine(*seat.place);
        if (seat.place->sitObjType == SitObject::SitObjType::BonDance) who.FollowBeginDistance = 250;
    }
    who.isDefendCharaDrive = false;
    tell("Defend 車に乗れたよ ", 2);
}

/// A portable shrine is carried in step.
void CompanionSide::carryShrine(const SitObject& seat) {
    if (seat.sitObjType != SitObject::SitObjType::Mikoshi) return;
    who.object()->add<HoldHandsMobMove>()->SetTarget(&leader);
    auto hands = who.object()->add<VehicleBaseIK>();
    auto shrine = who.object()->parent();
    auto points = shrine ? shrine->get<MikoshiIkPoints>() : nullptr;
    if (!points) return;
    hands->IKPoints = points->IKPoints;
    hands->ikActive = true;
}

// ---- On a horse, on something like the leader's ----

void CompanionSide::rideHorse() {
    constexpr float near = 20;
    auto ride = active<Ride>();
    if (!ride || !ride->m_RideableObject || !who.m_Sit) return;
    auto horse = ride->m_RideableObject->object();
    bool rides = who.m_IsRendered && (runs(who.m_IsRendered->m_Ride) || runs(who.m_IsRendered->segwayRide));
    auto own = who.object()->get<RideableObject>();
    if (rides || (own && own->isRiding)) {
        who.isDefendCharaRide = false;
        return;
    }
    tell("Defend 馬に乗るよ ");
    auto seat = horse->get<SitObject>();
    if (!seat || !seat->CanSit() || who.m_Sit->IsActive() || horse == who.object() || away() >= near) return;
    take({seat, {}, 50});
    who.isDefendCharaRide = false;
    tell("Defend 馬に乗れたよ ", 2);
}

void CompanionSide::rideProp() {
    constexpr int   slot = 1;                          // of the frame's slots
    constexpr float near = 10, around = 5;
    auto leading = active<SegwayRide>();
    if (FrameSlots::FrameCnt != slot || !leading || !who.m_Sit || who.m_Sit->IsActive()) return;
    auto ride = who.object()->get<SegwayRide>();
    if (!ride) {
        who.AddAbility(who.m_RigidbodyCC, "SegwayRide", "Action", AbilityStartType::Manual, AbilityStopType::Manual);
        ride = who.object()->get<SegwayRide>();
        if (who.m_IsRendered) who.m_IsRendered->segwayRide = ride;
    } else if (ride->IsActive()) {
        who.isDefendCharaVehicle = false;
        return;
    }
    tell("Defend Segway 1 ");
    auto found = who.SearchVehicleCol(who.object()->position(), around);
    if (!found || away() >= near) return;
    tell("Defend 乗り物に乗るよ ");
    ride->m_VehicleBaseController = found;
    who.m_RigidbodyCC->TryStartAbility(ride);
    who.isDefendCharaVehicle = false;
    who.NavMeshOFF();
    if (who.stopDistance < 2.5f) who.SetStopDistance(2);
    if (auto animal = who.object()->get<DanceGeneric>()) animal->ChangeHumanoid();
    if (leading->m_VehicleBaseController && leading->m_VehicleBaseController->astype == ActionSwitchType::MicStand) playAlong(*found);
}

/// The leader sings: the band keeps time.
void CompanionSide::playAlong(const VehicleBaseController& instrument) {
    using enum ActionSwitchType;
    auto town = TownMusic::here();
    auto show = town ? town->mLiveMusicManager : nullptr;
    if (!show || !show->enabled() || !show->m_Music || !show->m_Music->enabled()) return;
    if (instrument.astype == Drumset) show->SetDrumSpd();
    else if ((instrument.astype == Eguitar || instrument.astype == Bass || instrument.astype == Synthe) && show->AnimatorVocal)
        who.m_Animator->Speed = show->AnimatorVocal->Speed;
}

// ---- On a seat beside ----

bool CompanionSide::sitsOrRides() const {
    return runs(who.m_Sit) || (who.m_IsRendered && (runs(who.m_IsRendered->m_Ride) || runs(who.m_IsRendered->segwayRide)));
}

static Ref<SitObject> freePlaceWith(const SitObject& seat, Vec3 near) {
    if (seat.CanSit()) return Ref<SitObject>(const_cast<SitObject*>(&seat));
    Ref<SitObject> best;
    if (!seat.sitObjGroup) return best;
    auto way = [&](const Ref<SitObject>& one) { return distance(one->object()->position(), near); };
    for (auto& one : seat.sitObjGroup->sitObjs)
        if (one && one->CanSit() && (!best || way(one) < way(best))) best = one;
    return best;
}

void CompanionSide::sitToo() {
    constexpr float besides = 5, elsewhere = 10, closeBy = 5, farther = 20;
    if (!who.m_Sit) return who.AddSitAbility();
    if (auto sitting = active<Sit>(); sitting && sitting->m_SitObject && !sitsOrRides()) {
        Vec3 at = who.object()->position();
        float stop = who.m_Agent ? who.m_Agent->StoppingDistance : 0;
        auto seat = freePlaceWith(*sitting->m_SitObject, at);
        if (seat) {
            tell("Defend 座りに行くよ ");
            if (away() >= who.stopDistance + besides) return;
        } else {
            tell("Defend 近くに座りに行くよ ");
            if (away() >= who.stopDistance + stop * stop + elsewhere || who.LoopCnt != 0) return;
            tell("Defend 近づいたから座れる椅子探すよ ");
            seat = who.SitSearchCol(leader.position(), closeBy, "Sit");
            if (!seat) seat = who.SitSearchCol(leader.position(), farther, "Sit");
        }
        if (!seat || !seat->CanSit()) return;
        who.FollowBeginDistance = 50;
        ActionSide{who}.sitOn(seat);
        who.NavMeshOFF();
        carryShrine(*seat);
        tell("Defend 座れたよ ");
    }
    bool served = who.isDefendCharaOrder || who.isDefendCharaEat;
    if (served && runs(who.m_Sit) && who.m_Sit->isSat && !runs(who.m_GenericAnime) && away() < closeBy) eatToo();
}

// ---- At the leader's table ----

void CompanionSide::eatToo() {
    who.isDefendCharaSit = who.isDefendCharaOrder = who.isDefendCharaEat = false;
    auto& status = *who.m_CharacterStatus;
    if (status.isAnimal && !who.m_Animator->isHuman()) return;
    auto seat = who.m_Sit->m_SitObject->object();
    auto cafe = CafeOrder::At(*seat);
    auto things = DeskObjManager::Instance;
    Ref<Object> dish;
    DeskObjType kind = DeskObjType::None;
    if (cafe && !cafe->itemsub.empty() && things) {
        auto& wish = *cafe->itemsub[Chance::range(0, cafe->itemsub.size())];
        kind = wish.objType;
        EatTrigger::ClearTable(*seat);
        dish = things->GetObj(seat, kind, true, status.Sex, {}, who.object());
        if (dish) EatTrigger::Offer(*dish, wish, who.object());
    } else if (auto served = seat->inChildren<EatTrigger>()) {
        dish = served->object();
        if (auto item = dish->get<ItemSub>()) kind = item->objType;
    }
    if (!dish) return;

    if (auto zone = dish->get<Collider>()) zone->setEnabled(false);
    if (who.m_Sit->DisableObject && who.m_Sit->DisableObject != dish) who.m_Sit->DisableObject->destroy();
    who.m_Sit->DisableObject = dish;                   // it goes when the companion gets up
    who.WillDestroyObjReset();
    auto meal = dish->get<EatTrigger>();
    if (!meal) return logInformation("EatTriggerがない！" + enumName(kind) + " " + dish->name());
    meal->Begin();

    auto item = dish->get<ItemSub>();
    bool ordered = cafe != nullptr, cup = meal->type == GenericActionType::DrinkCup;
    if (item && who.m_Health) who.m_Health->Heal(static_cast<float>(item->Recovery));
    if (cup || meal->type == GenericActionType::Drink) {
        who.Drink1Start(kind, true, cup, true);
        if (item) item->RemoveNoneCover();
        if (!item || !item->CoverObj) dish->destroy();                // no saucer stays behind
        return;
    }
    for (auto& tool : who.object()->allInChildren<TablewareScript>(true)) tool->object()->destroy();
    switch (meal->type) {
    case GenericActionType::EatFork: return who.EatForkStart(true, ordered);
    case GenericActionType::EatKnifeFork: return who.EatKnifeForkStart(true, ordered);
    case GenericActionType::EatHand: return who.EatHandStart(true, ordered);
    case GenericActionType::EatSushi:
    case GenericActionType::EatHasi: return who.EatHasiStart(true, ordered);
    case GenericActionType::EatSpoon: return who.EatSpoonStart(true, ordered);
    case GenericActionType::EatSpoonH: return who.EatSpoonHStart(true, ordered);
    case GenericActionType::EatObj: return who.EatObjStart(kind, true, ordered);
    default: return;
    }
}

// ---- In a bed ----

/// A bed is for one: the others look for their own, or sit with whoever sleeps.
void CompanionSide::lieDownToo() {
    constexpr float elsewhere = 5, closeBy = 5, farther = 22;
    if (!who.m_Sleep) {
        who.AddAbility(who.m_RigidbodyCC, "Sleep", "Sleep", AbilityStartType::Manual, AbilityStopType::Manual);
        who.m_Sleep = who.object()->get<Sleep>();
        if (who.m_IsRendered) who.m_IsRendered->SetSleep(who.m_Sleep);
        return;
    }
    auto lying = active<Sleep>();
    if (!lying || !lying->m_SleepObject || runs(who.m_Sleep) || runs(who.m_Sit)) return;
    tell("Defend0 寝たんだね。 ", 22);
    if (away() >= elsewhere || who.LoopCnt != 0) return;
    tell("Defend 近づいたから寝れるベッド探すよ ");
    auto bed = who.SleepSearchCol(leader.position(), closeBy);
    if (!bed) bed = who.SleepSearchCol(leader.position(), farther);
    who.FollowBeginDistance = 50;
    if (!bed) return ActionSide{who}.sitNear(leader.position());
    who.m_Sleep->SetSleepObject(bed);
    who.m_RigidbodyCC->TryStartAbility(who.m_Sleep);
    who.NavMeshOFF();
    tell("Defend 寝れたよ ");
}
