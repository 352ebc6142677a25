#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "combat/item.hpp"
#include "inventory/inventory.hpp"
#include "npc/bigger_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/fight_side.hpp"
#include "npc/turns.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/ui/named_call.hpp"
#include "save/setting_manager.hpp"
#include "town/town_music.hpp"
#include "town/town_popularity.hpp"
#include "traffic/police_manager.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"

// Who is hit forgives, strikes back or runs, by who it is and who did it.

namespace {
constexpr float Surprise = 1, SurpriseLyingDown = 4;   // seconds before it does anything about it
constexpr float AlarmAfter = 0.2f, AlarmRadius = 25;
constexpr float BarelyHurt = 0.9f;                     // share of its health
constexpr float FlightSpeed = 3;

bool onSameSide(const CharacterAI& me, const Object& attacker) {
    if (!me.FriendlyFire && me.object()->tag() == "Enemy" && attacker.tag() == "Enemy") return true;
    return FairPlay::sameCrew(*me.object(), attacker);
}

/// Beside a robot or a saucer a pillow may go astray.
bool isStray(const CharacterAI& me, const Object& attacker) {
    constexpr float melee = 8;
    if (!TownMusic::here() || attacker.tag() == "Enemy" || me.object()->tag() == "Enemy") return false;
    return std::ranges::any_of(TownMusic::now().EnemyObjs, [&](auto& foe) { return foe && foe->tag() == "Enemy" && !knockedOut(*foe) && distance(flat(foe->position()), flat(me.object()->position())) < melee; });
}
}

void Fighter::OnDamage(Ref<Object> attacker, bool alarm) {
    if (!attacker) return;
    if (object()->tag() != "Player" && object()->tag() != "Bunshin") setEnabled(true);
    bool lives = !knockedOut(*this);
    if (lives) {
        if (EventOnDamage) callNamed(*this, m_Event, 0);
    } else {
        setEnabled(false);
        if (EventOnDeath) callNamed(*this, m_EventDeath, 0);
    }
    if (attacker == object() || onSameSide(mind(), *attacker)) return;         // one's own rocket makes nobody flee
    if (!FairPlay::mayFight(*object(), *attacker) || (lives && isStray(mind(), *attacker))) return;
    bool drivesItself = attacker->get<CarAttack>().alive();                  // nobody runs after a car all night

    CheckWeapons();
    bool fights = CanFightBack() || mind().DefendReturned;
    auto who = attacker->get<CharacterStatus>();
    bool known = who && who->ID != -1;
    int  like = known ? m_CharacterStatus->Likes(who->ID) : 0;
    bool funny = SettingManager::Instance && SettingManager::Instance->FunnyMode;
    bool enemy = object()->tag() == "Enemy";
    bool forgiven = false;
    if (lives) {
        if (known) {
            bool hurt = m_Health->m_CurrentHealth < m_Health->m_MaxHealth * BarelyHurt;
            forgiven = (like >= 1 && (hurt || like >= TownPopularity::LikeFriend)) || (funny && like >= CharacterAI::AngryLikeFunny && !enemy);
            if (forgiven && !mind().isPlayerChara) return;
        }
        if (!drivesItself) {
            AttackerAdd(attacker);
            Turns::isStruck(mind(), *attacker);
            mind().CallFriends(attacker);
            if (fights) Agent_Target = attacker;
        }
    }

    bool serious = who && (!known || !funny || like < CharacterAI::AngryLikeFunny || enemy);
    bool decides = enabled() && object()->tag() != "Player";  // for the player's body the player does
    if (lives && decides && !forgiven && serious) {
        float delay = isDown(*this) ? SurpriseLyingDown : Surprise;
        if (fights) {
            if (auto ride = isRiding ? FightSide::rideOf(mind()) : nullptr) ride->StopAbility();
            mind().ChangeMoveMode(MoveMode::Attack, true, true);
            later("FightBackStart", delay);
            if (isPurposeMode == PurposeMode::Goutou) GoutouAttackLeft = GoutouAttackNum;
        } else if (alarm) {
            Patrol = false;
            later("RunawayStart", delay);
        }
    }
    if (!drivesItself && PoliceManager::Instance && PoliceManager::isOfficer(*object())) PoliceManager::Instance->KeikanChase(true, attacker);
    if (alarm) later("AlertAround", AlarmAfter);
}

bool Fighter::CanFightBack() const {
    return HasWeapon && m_CharacterStatus &&
           (m_CharacterStatus->isPersonality == Personality::Kougeki || m_CharacterStatus->isMood < 0 || m_CharacterStatus->Revenge);
}

void Fighter::AlertAround() { AlertCol(AlarmRadius, "Player"); }

// ---- Fighting ----

void Fighter::AttackStart(Ref<Object> target) {
    if (knockedOut(*this)) return;
    if (target && !FairPlay::mayFight(*object(), *target)) return FightSide::laughOff(mind());
    Agent_Target = target;
    AttackerAdd(target);
    mind().ChangeMoveMode(MoveMode::Attack, true, true);
    setEnabled(true);
}

void Fighter::FightBackStart() {
    if (knockedOut(*this) || object()->tag() == "Player") return;
    isPurposeMode = PurposeMode::Attacker;
    AttackTime = 0;
    FightSide::becomeSolid(mind());
    auto giant = mind().BiggerAIFlag ? object()->get<BiggerAI>() : nullptr;
    if (giant && !giant->isLoop) giant->LoopStart();
}

void Fighter::UnEquip() {
    auto held = m_Inventory ? m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr;
    if (held && held->m_ItemName != "Fist") m_Inventory->UnequipCurrentItem();
}

// ---- Running away ----

void Fighter::RunawayStart() {
    if (knockedOut(*this) || object()->tag() == "Player") return NavMeshOFF();
    if (isRiding) {
        auto ride = FightSide::rideOf(mind());
        if (!ride) return;
        if (!ride->m_RideableObject) {
            ride->ResetRideID();
            ride->StopAbility();
        } else if (auto mount = ride->m_RideableObject->object()->get<CharacterAI>()) {
            mount->RunawayStart();
        }
        return;
    }
    mind().ChangeMoveMode(MoveMode::Runaway, true, true);
    WalkStop = false;
    FightSide::becomeSolid(mind());
    FightSide::stepFully(mind());
    Speed = std::max(Speed, FlightSpeed);
}

void Fighter::DuckingON() {
    if (!m_RigidbodyCC) object()->setActive(true);     // it has never been awake
    if (m_RigidbodyCC) Plays = m_RigidbodyCC->play({.base = "Ducking", .upper = "Ducking", .face = "OverRide.SmileMouthPose", .walks = true});
    isDucking = true;
}

void Fighter::DuckingOFF() {
    if (isDucking) Plays.end();
    auto day = std::exchange(isDucking, false) && isMoveMode != MoveMode::Runaway ? mind().m_CharacterAI_Time : nullptr;
    if (!day) return;
    day->ResetStateNow();                              // back to where this hour wants it
    day->Next(false, true);
}

void Wayfarer::NavMeshOFFCheck() { later("NavMeshOFFDelayed", 1); }

void Wayfarer::NavMeshOFFDelayed() {
    if (m_Agent) NavMeshOFF();
}

// ---- Back to peace ----

void Fighter::ResetAim() {
    AttackerReset(true);
    if (mind().DefendHuman) mind().ChangeMoveMode(MoveMode::Defend, true, true);
    UnEquip();
    if (m_RigidbodyCC) m_RigidbodyCC->SetAim(false);
    if (m_CharacterIK) m_CharacterIK->setEnabled(false);
}

void CharacterAI::ResetAI(bool standUp) {
    isSleepDiss = false;
    AttackerReset(true);
    ChangeMoveMode(MoveModeOriginal, standUp, true);
    DuckingOFF();
    RunawayStarted = WaitMode = false;
    if (standUp && m_Sit) m_Sit->StopAbility();
    SitFlag = CorpseFrozen = PatrolEnd = MoveComplite = false;
    isPatroled = -1;
}
