#include "core/localize.hpp"
#include "events/clubs.hpp"
#include "events/missions.hpp"
#include "events/school_events.hpp"
#include "events/timed_events.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/character_base_manager.hpp"
#include "npc/action_list.hpp"
#include "npc/action_side.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/school_bag.hpp"
#include "npc/student_manager.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/frame_slots.hpp"
#include "town/town_player.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"

// What a character does where it stands: the one executor of all actions.

constexpr int HorseSlot = 10;                          // of the frame's slots: looking for horses is not cheap

void CharacterAI::ActionCheck(ActionMode action, bool resetToNone) {
    if (action != ActionMode::None) ActionSide{*this, resetToNone}.run(action);
}

void ActionSide::run(ActionMode action) {
    using enum ActionMode;
    if (auto club = action == BaskeDribble1 ? BasketManager::Instance : nullptr) who.WillDestroyObj.add(club->Add(who.object()));
    if (auto pose = ActionList::pose(action)) return strike(*pose);
    if (auto outfit = ActionList::outfit(action)) return changeInto(outfit->Cloth);
    switch (action) {
    case Stand: return stand();
    case Sleep: return lieDown();
    case Sit: return sit();
    case SleepDiss: return sleepAway();
    case SitNote: return write();
    case SitActionRandom: return passTime();
    case SitEatRandom: return haveLunch();
    case Eat02: ownSeatFirst(); reset(); who.EatKnifeForkStart(true, true); who.later("ViewOffUnseen", 2); return (void)who.CheckComplite();
    case ReadBook: ownSeatFirst(); reset(); layBefore(who.m_SittingSeat, DeskObjType::Book); return (void)who.CheckComplite();
    case Danberu: reset(); who.DanberuStart(true); return (void)who.CheckComplite();
    case Cha_Drink: reset(); who.SadouStart(true); who.LoopActionMode = Cha_Drink; return (void)who.CheckComplite();
    case KabanOku: reset(); who.KabanOku(); return (void)who.CheckComplite();
    case KabanToru: reset(); who.KabanToru(); return (void)who.CheckComplite();
    case PlayAnime: return playNamed(false);
    case PlayAnimeUpper: return playNamed(true);
    case StopGenericAnime: end(); who.Plays.end(); return (void)who.CheckComplite();

    case TalkNoGestures: who.StopMove(false); return sayNextLine();
    case Talk1: return talk("", "Hands Forward Gesture");
    case TalkArmUp: return talk("", "TalkArmUp");
    case TalkFrustrated: return talk("TalkFrustrated", "TalkFrustrated");
    case Talk: return sayNextLine();
    case TalkChangeAisatu: if (!who.chatstr.empty()) greetWith(who.chatstr[0]); return (void)who.CheckComplite();
    case ChangeAisatsu_AfterSchool:
        reset();
        greetWith(at(ChatEvent::Aisatus, Chance::range(0, 4)));
        return (void)who.CheckComplite();
    case RotateToTarget: return faceTarget();
    case RotateToTargetRotation: return turnAsTarget();
    case RotateN: return turnTo(0, false);
    case RotateE: return turnTo(90, false);
    case RotateS: return turnTo(180, false);
    case RotateW: return turnTo(-90, false);
    case RotateN_Instant: return turnTo(0, true);
    case RotateE_Instant: return turnTo(90, true);
    case RotateS_Instant: return turnTo(180, true);
    case RotateW_Instant: return turnTo(-90, true);
    case LookAtPlayer: return lookAtPlayer();

    case ChangeSchoolWear1: resetAndComplete(); return (void)who.ResetCloth(false, true);
    case ObjVisible: return show(true, false);
    case ObjVisibleAll: return show(true, true);
    case ObjUnVisibleAll: return show(false, true);
    case UnVisibleMe: return vanish();
    case GetSchool: return followTimetable(false);
    case GetAfterSchool: return followTimetable(true);
    case ItagakiRemoveKokugo: if (auto boards = SchoolItagakiManager::Instance) boards->ResetKokugo(); end(); return (void)who.CheckComplite();
    case ItagakiRemoveEigo: if (auto boards = SchoolItagakiManager::Instance) boards->ResetEigo(); end(); return (void)who.CheckComplite();
    case ItagakiRemoveSugaku: if (auto boards = SchoolItagakiManager::Instance) boards->ResetSugaku(); end(); return (void)who.CheckComplite();
    case ItagakiRemoveAll: if (auto boards = SchoolItagakiManager::Instance) boards->ResetAll(); end(); return (void)who.CheckComplite();
    case CheckAnkouClear: return waitForAnkou();
    case AnkouReset: if (auto kitchen = KateikaManager::Instance) kitchen->AnkouLifeReset(); end(); return (void)who.CheckComplite();
    case AnkouCookSet: if (auto kitchen = KateikaManager::Instance) kitchen->AnkouCookSet(); end(); return (void)who.CheckComplite();
    case CheckEatKateika: return pulseKitchen();
    case SearchHorse: return goToHorse();
    case RideHorse: return rideHorse();
    case SetTargetPlayer: return aimAtPlayer();
    case CheckTrophy: return clearTrophy();
    default: return;                                   // it stays in it until something else comes up
    }
}

// ---- What actions are made of ----

void ActionSide::reset() {
    if (resets) end();
}

void ActionSide::end() { who.isActionMode = ActionMode::None; }

void ActionSide::resetAndComplete() {
    reset();
    who.CheckComplite();
}

void ActionSide::play(const std::string& base, const std::string& upper, bool haveItem, bool canMove) {
    if (who.m_RigidbodyCC) who.Plays = who.m_RigidbodyCC->play({.base = base, .upper = upper, .walks = canMove, .keepsItem = haveItem});
}

Ref<Object> ActionSide::hold(DeskObjType kind, bool left) {
    auto& status = *who.m_CharacterStatus;
    auto  hand = left ? status.HandLtrm : status.HandRtrm;
    if (!hand || !DeskObjManager::Instance) return {};
    auto thing = DeskObjManager::Instance->GetObj(hand, kind, true, status.Sex);
    who.WillDestroyObj.add(thing);
    return thing;
}

Ref<Object> ActionSide::layBefore(Ref<SitObject> seat, DeskObjType kind, int sex) {
    if (!seat || !DeskObjManager::Instance) return {};
    auto thing = DeskObjManager::Instance->GetObj(seat->object(), kind, true, sex);
    who.WillDestroyObj.add(thing);
    return thing;
}

// ---- Poses and dances ----

static void freeFeet(CharacterAI& who) {
    if (auto ik = who.object()->get<CharacterIK>()) ik->setEnabled(false);
}

void ActionSide::strike(const ActionPose& pose) {
    if (pose.StandStill) who.StopMove(false);
    reset();
    if (pose.FreeFeet) freeFeet(who);
    if (pose.Action == ActionMode::Ducking) who.isDucking = true;
    if (who.m_Animator) who.m_Animator->setEnabled(true);
    play(pose.Base, pose.Upper, pose.HaveItem, pose.CanMove);
    who.CheckComplite();
}

/// The timetable's entry says which. Whoever came to a place for it looks where that place looks.
void ActionSide::playNamed(bool upperOnly) {
    reset();
    if (who.PatrolEnd && !who.PatrolPoint.empty()) {
        who.StopMove(false);
        haltOnPath(who);
        face(who.PatrolPoint[who.PatrolPoint.size() - 1]->angles().y);
    }
    who.m_CharacterStatus->ByebyeEndON = false;
    freeFeet(who);
    play(upperOnly ? "" : who.PlayAnimeStateName, who.PlayAnimeStateName, false, true);
    who.CheckComplite();
}

// ---- Clothes ----

/// The day moves on first: the new body takes over what the old one is about. Nobody plays with a bag over the shoulder.
/// Whom one can play wears what the player has chosen.
void ActionSide::changeInto(ClothType cloth) {
    if (who.isPlayerChara || (who.isClothChanged && who.isClothType == cloth)) return resetAndComplete();
    auto bag = who.KabanTrm;
    bool worn = bag && bag->isBelow(who.object());
    if (worn) {
        bag->setActive(false);
        bag->setParent({});
    }
    resetAndComplete();
    who.ChangeClothStart(cloth);
    if (worn && !who.isClothChanged) wearSchoolBag(*bag, who.ChestTrm);
}

// ---- What is seen ----

void ActionSide::show(bool on, bool all) {
    for (auto& thing : who.EntryObjects) {
        if (thing) thing->setActive(on);
        if (!all) break;
    }
    resetAndComplete();
}

/// A robber who gets away takes the mission with him.
void ActionSide::vanish() {
    auto body = who.object();
    body->setActive(false);
    resetAndComplete();
    if (GoutouManager::isRobber(*body)) GoutouManager::Instance->MissionFailed();
}

// ---- The pupils' days ----

void ActionSide::followTimetable(bool club) {
    end();
    auto& status = *who.m_CharacterStatus;
    auto  school = StudentManager::Instance;
    if (!school || !who.m_CharacterAI_Time || (club && status.JoinedClub == Club::None)) return (void)who.CheckComplite();
    who.m_CharacterAI_Time->SetNextMove(club ? school->GetAI_Club(status.JoinedClub) : school->GetAI_School(status.ID));
    who.m_CharacterAI_Time->NowState = -1;
    who.ResetPatrol();
    who.m_CharacterAI_Time->Next(false, false);
}

// ---- The cooking lesson ----

void ActionSide::waitForAnkou() {
    if (!KateikaManager::Instance || !KateikaManager::Instance->AnkouClearFlag) return;
    end();
    who.CheckComplite();
}

void ActionSide::pulseKitchen() {
    reset();
    if (auto kitchen = KateikaManager::Instance) kitchen->LetEat();
    who.CheckComplite();
}

// ---- The riding club ----

bool ActionSide::searchHorse() {
    if (!who.object()->get<Ride>()) who.AddAbility(who.m_RigidbodyCC, "Ride", "Action", AbilityStartType::Manual, AbilityStopType::Manual);
    auto ride = who.object()->get<Ride>();
    auto club = RidingClubManager::Instance;
    auto horse = ride && club && FrameSlots::FrameCnt == HorseSlot ? club->SearchHorse() : nullptr;
    if (horse) ride->SetRideableObject(horse);
    return horse != nullptr;
}

void ActionSide::goToHorse() {
    if (!searchHorse()) return;
    who.ResetPatrol();
    end();
    who.nextMoveMode = MoveMode::Goto;
    who.Patrol = true;
    who.PatrolPoint = {Ref<Object>(who.object()->get<Ride>()->m_RideableObject->object())};
    who.CheckComplite();
}

void ActionSide::rideHorse() {
    auto ride = who.object()->get<Ride>();
    if (!ride) return;
    if ((!ride->m_RideableObject || ride->m_RideableObject->isRiding) && !searchHorse()) return;
    who.CharaView(true);
    who.NavMeshOFF();
    ride->setEnabled(true);
    who.m_RigidbodyCC->TryStartAbility(ride);
    end();
}

// ---- The player ----

void ActionSide::aimAtPlayer() {
    reset();
    auto town = TownPlayer::here();
    if (!town || !town->m_Character) return;
    who.Agent_Target = town->m_Charactertransform;
    who.AttackerAdd(town->m_Character);
}

/// The entry's title is the trophy's name; the player must sit in the lesson that this one gives.
void ActionSide::clearTrophy() {
    reset();
    auto town = TownPlayer::here();
    bool sits = town && town->m_Sit && town->m_Sit->IsActive();
    if (!sits || !who.m_IsRendered || !who.m_IsRendered->isRendered || !TrophyManager::Instance) return;
    for (auto& [name, trophy] : EnumNames<TrophyID>::all())
        if (name == who.AItitle) TrophyManager::Instance->MissionClear(trophy);
}
