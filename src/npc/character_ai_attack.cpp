#include "combat/barrier_script.hpp"
#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "combat/weapons.hpp"
#include "inventory/inventory.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/fight_side.hpp"
#include "npc/orders.hpp"
#include "npc/turns.hpp"
#include "npc/waiting.hpp"
#include "npc/ways.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/nav_mesh_agent_bridge.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/ik.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"
#include "traffic/police_manager.hpp"

// How somebody fights: every moment it decides anew what to hold, whether it can hit, and whether to go after them.

namespace {
constexpr float AfterUse = 0.5f;                       // seconds until the next decision
constexpr float FarBeyondReach = 3, GunReach = 23, SniperReach = 70, SightReach = 6;

/// What a fighter can choose from at this moment.
struct Arms {
    Inventory& inventory;
    std::vector<Ref<HeldItemType>> types;
    Ref<Item> held;

    explicit Arms(Inventory& from) : inventory(from) {
        inventory.GetAvailableItems(types);
        look();
    }
    void look() { held = inventory.GetCurrentItem(Inventory::Kind::Primary); }
    bool choice() const { return types.size() > 1; }
    int  amount(const Ref<HeldItemType>& type) const { return inventory.GetItemCount(type, true) + inventory.GetItemCount(type, false); }
    bool aids() const { return held && held->weaponType != WeaponType::None; }
    bool strikes() const { return dynamic_cast<MeleeWeapon*>(held.get()); }
    bool shoots() const { return dynamic_cast<ShootableWeapon*>(held.get()) && !aids(); }
    int  shots() const { return shoots() ? amount(held->m_ItemType) : 0; }

    bool take(const Ref<Item>& weapon) {
        if (weapon) inventory.EquipItem(weapon->m_ItemType);
        look();
        return weapon.alive();
    }
    template<class Fits> void takeFirst(Fits fits) {
        for (auto& type : types)
            if (auto item = inventory.GetItem(type); item && amount(type) > 0 && fits(*item)) return void(take(item));
    }
    bool use() const { return held && held->TryUse(); }
    void stop() const { if (held) held->EndUse(); }
};

/// One decision of a fighter about its opponent.
struct Decision {
    CharacterAI& me;
    Object&      attacker;
    bool         onScreen;
    Arms         arms;
    float        apart = distance(me.object()->position(), attacker.position());
    Ref<Item>    katana = me.m_CharacterStatus->m_KatanaWeapon, melee = me.m_CharacterStatus->m_MeleeWeapon;

    void chase() const {
        me.Agent_Target = &attacker;
        me.ChangeMoveMode(MoveMode::Chase, true, true);
    }

    void raiseBarrier() {
        arms.stop();
        arms.take(me.m_Barrier);
        arms.use();
        me.BarrierWeaponNow = true;
        me.isMoveMode = MoveMode::Attack;              // a ring does not run into people
        me.AttackWait = AfterUse;
        me.waitcnt = 0;
    }

    /// Far off with nothing to shoot. True if it hides behind its barrier instead.
    bool armForDistance() {
        if (!arms.choice() || arms.shots() > 0 || apart <= me.MeleeDistance + FarBeyondReach) return false;
        bool useless = !arms.held || (!arms.strikes() && !arms.aids() && arms.amount(arms.held->m_ItemType) > 0);
        if (useless && me.HasBarrierItem) {
            auto touch = attacker.get<Collider>();
            if (touch) me.SmallRangeEnter(touch);
            raiseBarrier();
            return true;
        }
        if (useless) arms.take(katana) || arms.take(melee);
        else arms.takeFirst([](Item& item) { return !dynamic_cast<MeleeWeapon*>(&item); });
        me.BarrierWeaponNow = false;
        return false;
    }

    void armForReach() {
        bool shielded = me.BarrierWeaponNow && me.m_BarrierScript && me.m_BarrierScript->BarrierLife >= 1;
        if (shielded && !arms.shoots()) arms.takeFirst([](Item& item) { return dynamic_cast<ShootableWeapon*>(&item); });
        if (shielded && arms.shoots()) return;         // behind a wall one shoots, however near they are
        bool heals = arms.held && contains(arms.held->m_ItemName, "Heal");
        bool near = arms.shots() == 0 || apart < me.MeleeDistance;
        if (!arms.choice() || !(arms.shoots() || shielded) || !(me.MeleeWeaponFlag || heals) || !near) return;
        me.BarrierWeaponNow = false;
        if (!arms.take(katana) && !me.MeleeRandomSelect) arms.inventory.SwitchItem(true, true);
        arms.look();
    }

    bool wantsBarrier() const {
        bool down = me.HasBarrierItem && me.m_BarrierScript && me.m_BarrierScript->BarrierLife == 0;
        return down && (!me.BarrierUsed || Chance::range(0, 4) == 0);
    }

    void stopLoopingStrike() const {
        if (me.isLoopAttackAnime) me.m_RigidbodyCC->endMotion();
    }

    void swingInstead() {
        arms.stop();
        for (auto& weapon : {katana, melee}) {
            if (!arms.take(weapon)) continue;
            if (arms.use()) return;
            arms.stop();
        }
    }

    /// False if it is still making up its mind.
    bool act() {
        if (!arms.held || arms.held->IsFist()) arms.takeFirst([](Item&) { return true; });
        me.ShootableWeaponNow = arms.shoots();
        if (armForDistance()) return false;
        armForReach();
        if (wantsBarrier()) {
            raiseBarrier();
            me.BarrierUsed = true;
            return false;
        }
        bool snipes = me.isSniper || me.isSnipePlayer, shoots = arms.shoots();
        if ((snipes || shoots) && FightSide::sightBlocked(me, attacker, snipes ? SightReach : apart)) {
            if (!me.isSniper) chase();
            return true;
        }
        if (!shoots && apart > me.MeleeDistance - 0.4f + attacker.scale().x - 1) {
            chase();
            stopLoopingStrike();
            return true;
        }
        if (shoots && (snipes ? apart > SniperReach : !onScreen && apart > GunReach)) {
            chase();
            return true;
        }
        if (arms.use()) {
            if (shoots) Turns::hasShot(me, attacker);
            me.isMoveMode = MoveMode::Attack;          // also out of a chase, without beginning anew
            me.AttackWait = AfterUse;
            return true;
        }
        if (!me.AttackMelee2Second || me.waitcnt <= 2 * me.AttackWait) return false;
        swingInstead();
        return true;
    }
};

void face(CharacterAI& me, Object& attacker) {
    Vec3 there = attacker.position();
    me.object()->lookAt({there.x, me.object()->position().y, there.z});
    auto body = attacker.get<Animator>();
    if (!body) return;
    if (me.m_LookAtIK) {
        me.m_LookAtIK->target = body->bone(me.HeadBone);
        me.m_LookAtIK->setEnabled(true);
    }
    if (!me.m_AIAgent) return;
    if (me.m_RigidbodyCC) me.m_RigidbodyCC->SetAim(true);
    if (me.m_CharacterIK) me.m_CharacterIK->setEnabled(true);
}

/// Nobody is left to fight. Who has nothing else in mind goes back to its day instead of standing there for ever.
void endFight(CharacterAI& me) {
    if (me.nextMoveMode != MoveMode::None) {
        me.ChangeMoveMode(me.nextMoveMode, true, true);
        me.nextMoveMode = MoveMode::None;
    } else if (me.MoveModeOriginal != MoveMode::Attack) {
        me.ResetAim();
        if (me.DefendHuman) return;
        me.ResetAI(true);
        if (me.isPurposeMode == PurposeMode::Attacker) me.isPurposeMode = me.PurposeModeOriginal;      // else it goes for the next passer-by
        auto day = me.m_CharacterAI_Time;
        if (!day || day->nextMove.empty()) return FightSide::backToPlace(me);
        day->ResetStateNow();
        day->Next(false, true);
    } else if (me.m_Agent && !me.m_Agent->hasPath()) FightSide::backToPlace(me);
}
}

/// A quarrel ends with the player gone: nobody comes after them to their home, and unseen blows never end one. Robbers, officers and
/// whoever has orders have other plans.
static bool isLeftBehind(const CharacterAI& me, const Object& attacker) {
    constexpr float sight = 60;                        // metres
    auto& body = *me.object();
    auto  town = TownPlayer::here();
    bool  busy = body.tag() == "Enemy" || me.PurposeModeOriginal == PurposeMode::Goutou || body.get<Orders>() || PoliceManager::isOfficer(body);
    auto& player = town && town->m_Character ? *town->m_Character : attacker;
    return !busy && player.tag() == "Player" && distance(body.position(), player.position()) > sight;
}

void Fighter::UpdateAttack(bool onScreen) {
    if (knockedOut(*this)) return setEnabled(false);
    if (AttackWaitMode || waits(*this)) return;
    if (waitcnt <= AttackWait) {
        AttackTime += Time::step();
        waitcnt += Time::step();
        return;
    }
    if (isDown(*this)) return;
    if (PurposeModeOriginal == PurposeMode::Goutou && --GoutouAttackLeft <= 0) {
        isPurposeMode = PurposeMode::Goutou;
        RunawayStarted = false;
        RunawayStart();
        return ResetAim();
    }
    AttackerListCheck();
    auto attacker = GetAttacker();
    if (attacker && isLeftBehind(mind(), *attacker)) return Orders::backToDay(*object());
    bool itsTurn = attacker && Turns::mayStrike(mind(), *attacker);
    if (attacker && isDown(*attacker)) {
        constexpr float room = 2.2f;                   // metres for whoever lies there
        if (FightSide::makeRoom(mind(), *attacker, room) && knockedOut(*attacker)) endFight(mind());
    } else if (attacker && !itsTurn) {
        Turns::watch(mind(), *attacker);
    } else if (attacker) {
        face(mind(), *attacker);
        if (!WeaponChecked) CheckWeapons();
        if (m_Inventory && !Decision{mind(), *attacker, onScreen, Arms(*m_Inventory)}.act()) {
            waitcnt += Time::step();
            return;
        }
    } else {
        endFight(mind());
    }
    waitcnt = 0;
}

void Fighter::UpdateChase() {
    constexpr float rearm = 2;
    if (m_Attacker[0] && (isDown(*m_Attacker[0]) || !Turns::mayStrike(mind(), *m_Attacker[0]))) return mind().ChangeMoveMode(MoveMode::Attack, true, true);
    if (!Agent_Target || !m_Attacker[0] || (ChaseCheckTimer += Time::step()) <= rearm) return;
    if (!WeaponChecked) CheckWeapons();
    if (!HasWeapon) return;
    ChaseCheckTimer = 0;
    waitcnt = AttackWait + 1;                          // it strikes at once
    UpdateAttack(m_IsRendered && m_IsRendered->isRendered);
}

// ---- Whom it fights: the latest attacker first ----

void Fighter::AttackerAdd(Ref<Object> attacker) {
    if (!attacker || attacker->name() == name() || !FairPlay::mayFight(*object(), *attacker)) return;
    std::move_backward(m_Attacker.begin(), m_Attacker.end() - 1, m_Attacker.end());
    m_Attacker[0] = attacker;
}

/// Drops who is no opponent any more and brings the first one that still stands to the front.
void Fighter::AttackerListCheck() {
    bool firstFell = false, playerFell = false;
    for (size_t i = 0; i < m_Attacker.size(); i++) {
        if (!m_Attacker[i] || !m_Attacker[i]->get<Health>() || !FairPlay::mayFight(*object(), *m_Attacker[i])) {       // somebody may have become a child meanwhile
            m_Attacker[i] = nullptr;
        } else if (!knockedOut(m_Attacker[i])) {
            if (!firstFell) continue;
            std::swap(m_Attacker[0], m_Attacker[i]);
            break;
        } else {
            firstFell |= i == 0;
            if (m_Attacker[i]->get<PlayerInput>()) {
                playerFell = true;
                continue;
            }
            if (m_Attacker[i]->tag() == "Enemy" && TownMusic::here()) TownMusic::now().BattleCntAdd(object(), false);
            m_Attacker[i] = i + 1 < m_Attacker.size() ? m_Attacker[i + 1] : nullptr;
        }
    }
    bool snipes = isSniper || isSnipePlayer;
    if (snipes && (!m_Attacker[0] || playerFell) && TownPlayer::here()) AttackerAdd(TownPlayer::now().m_Character);
}

void Fighter::AttackerReset(bool updateBattleList) {
    m_Attacker.fill(nullptr);
    if (updateBattleList && TownMusic::here()) TownMusic::now().BattleCntAdd(object(), false);
}

void Fighter::SetAttacker0(Ref<Object> attacker) { m_Attacker[0] = Agent_Target = attacker; }

Ref<Object> Fighter::GetAttacker() const { return m_Attacker[0]; }

void Fighter::BattleCountAdd() {
    auto town = TownPlayer::here();
    bool atPlayer = town && town->m_Character && Agent_Target && Agent_Target->name() == town->m_Character->name();
    if (atPlayer && !knockedOut(*this)) TownMusic::now().BattleCntAdd(object(), true);
}
