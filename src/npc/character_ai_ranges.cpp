#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "npc/fight_side.hpp"
#include "npc/step_side.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/is_rendered.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

// Who comes near: touching starts fights and shows moods, a few steps away somebody alive is looked at, and whoever goes
// far away is let go.

namespace {
Ref<CharacterAI> behaviourOf(const Collider& who) { return who.object()->get<CharacterAI>(); }

bool isGuard(const CharacterAI& who) { return who.isPurposeMode == PurposeMode::Defender || who.isPurposeMode == PurposeMode::Attacker; }
bool isPerson(TargetKind kind) { return kind != TargetKind::None && kind != TargetKind::Point; }
}

TargetKind CharacterAI::TargetKindFromTag(const std::string& tag) {
    static const std::pair<const char*, TargetKind> kinds[] = {
        {"Player", TargetKind::Player}, {"Character 1", TargetKind::Character1}, {"Character 2", TargetKind::Character2},
        {"Enemy", TargetKind::Enemy},   {"Point", TargetKind::Point}};
    for (auto& [name, kind] : kinds)
        if (tag == name) return kind;
    return TargetKind::None;
}

/// A body hears of its wide ranges too: those have listeners of their own.
static bool isTouch(const Object& body, const Contact& contact) { return contact.other && contact.own && contact.own->object() == &body; }

void CharacterAI::onTriggerEnter(const Contact& contact) {
    if (!isTouch(*object(), contact)) return;
    auto& other = *contact.other;
    SmallRangeEnter(contact.other);
    if (m_Sit && other.object()->layer() == layerNamed("Sit")) m_Sit->setEnabled(true);
    bool hurries = FightSide::isIn(*this, {MoveMode::Chase, MoveMode::Attack, MoveMode::Runaway, MoveMode::Pannic});
    if (!hurries && StepSide::isHeld(*object(), *other.object())) WalkStop = true;
}

/// The area lets it go however it leaves: also knocked out, or asleep with its behaviour switched off.
void CharacterAI::onTriggerLeave(const Contact& contact) {
    if (!isTouch(*object(), contact)) return;
    if (enabled()) SmallRangeExit(contact.other);
    if (contact.other->object()->tag() == "WalkStop") WalkStop = false;
}

// ---- Touching ----

static bool fights(const CharacterAI& who) { return who.GetAttacker() && !knockedOut(*who.GetAttacker()); }

/// In a brawl one bumps into all sorts of people.
static bool isOnlyInTheWay(const Collider& other) {
    auto them = other.object()->tag() == "Player" ? nullptr : behaviourOf(other);
    return them && !them->isAttacker();
}

void CharacterAI::SmallRangeEnter(Ref<Collider> other) {
    if (!other) return;
    auto kind = TargetKindFromTag(other->object()->tag());
    bool mayReact = kind == TargetKind::Enemy || kind == TargetKind::Character1 || kind == TargetKind::Character2;
    if (object()->tag() == "Player") {                 // the player's touch is theirs too
        if (!mayReact) return;
        auto them = behaviourOf(*other);
        if (them && m_CapsuleCollider) them->SmallRangeEnter(m_CapsuleCollider);
    }
    if (other->isTrigger() || !enabled() || kind == TargetKind::None) return;
    if (kind == TargetKind::Player) CheckMoodParticle();

    bool guards = isGuard(*this);
    bool robs = isPurposeMode == PurposeMode::Goutou, busy = FightSide::isIn(*this, {MoveMode::Attack, MoveMode::Defend});
    if (!guards && !robs && !busy) return;
    bool returns = kind == TargetKind::Point && isMoveMode == MoveMode::Return && Agent_Target;
    if ((guards || (robs && !busy)) && returns && Agent_Target->position() == other->object()->position()) NavReturned = true;

    bool enemy = object()->tag() == "Enemy";
    if (enemy ? kind == TargetKind::Enemy || !isPerson(kind) : kind != TargetKind::Enemy) return;
    if (!FairPlay::mayFight(*object(), *other->object()) || (enemy && fights(*this) && isOnlyInTheWay(*other))) return;
    AttackerAdd(other->object());
    ChangeMoveMode(MoveMode::Attack, true, true);
    AttackTime = 0;
    Agent_Target = other->object();
    NavMeshSwitch();
    if (m_Agent && m_Agent->hasPath()) m_Agent->resetPath();
    if (robs) GoutouAttackLeft = GoutouAttackNum;
}

void CharacterAI::SmallRangeExit(Ref<Collider> other) {
    if (!other) return;
    auto kind = TargetKindFromTag(other->object()->tag());
    if (object()->tag() != "Enemy" && kind == TargetKind::Enemy) {
        auto them = behaviourOf(*other);
        if (them && m_CapsuleCollider) them->SmallRangeExit(m_CapsuleCollider);
    }
    if (other->isTrigger() || !enabled() || !isPerson(kind)) return;
    bool opponent = m_Attacker[0] == other->object() && !knockedOut(*other->object());
    if (isGuard(*this) && isMoveMode == MoveMode::Attack && opponent) nextMoveMode = MoveMode::Chase;
}

// ---- A few steps away ----

void CharacterAI::MiddleRangeEnter(Ref<Collider> other) {
    if (!enabled() || !other) return;
    auto& them = *other->object();
    auto  kind = TargetKindFromTag(them.tag());
    if (!isPerson(kind) || knockedOut(*this) || knockedOut(them)) return;

    bool visible = m_IsRendered && m_IsRendered->isRendered;
    bool guards = isGuard(*this) || isPurposeMode == PurposeMode::Catcher;
    if (guards && object()->tag() == "Enemy") {
        if ((kind != TargetKind::Player && kind != TargetKind::Character1) || !FairPlay::mayFight(*object(), them)) return;
        if (TownMusic::here()) TownMusic::now().BattleCntAdd(object(), true);
        if (kind == TargetKind::Player) AttackerAdd(&them);
        Agent_Target = &them;
        ChangeMoveMode(MoveMode::Attack, true, true);
        Patrol = false;
    } else if (guards && (kind != TargetKind::Enemy || FightSide::isIn(*this, {MoveMode::Attack, MoveMode::Defend}))) {
        return;
    }
    if (visible) CharaView(true);
    if (visible && guards && m_Agent) m_Agent->setEnabled(true);

    if (m_SplineMove) m_SplineMove->Playing = false;
    if (m_IKBridge) m_IKBridge->setEnabled(true);
    if (m_LookAtIK) {
        if (auto bones = them.get<Animator>()) m_LookAtIK->target = bones->bone(HeadBone);
        m_LookAtIK->setEnabled(true);
    }
}

void CharacterAI::MiddleRangeExit(Ref<Collider> other) {
    if (isPurposeMode == PurposeMode::Defender && DefendHuman && other && DefendCharacter == other->object()) DefendReturned = false;
}

// ---- Far away ----

static void letGo(CharacterAI& me, const Ref<Collider>& other) {
    if (!other || other->isTrigger() || !me.enabled()) return;
    auto kind = CharacterAI::TargetKindFromTag(other->object()->tag());
    if (!isPerson(kind)) return;
    if (!knockedOut(me) && kind == TargetKind::Player && me.m_SplineMove) {
        bool strays = me.isPurposeMode == PurposeMode::Defender && me.isMoveMode != MoveMode::PathMotion;
        if (strays) me.ChangeMoveMode(MoveMode::Return, true, true);
    } else if (kind == TargetKind::Character1) {
        return;
    } else if (kind == TargetKind::Enemy && TownMusic::here()) {
        TownMusic::now().BattleCntAdd(me.object(), false);
    }
}

void CharacterAI::BigRangeExit(Ref<Collider> other) {
    letGo(*this, other);
    if (m_CharacterStatus && m_CharacterStatus->ActiveOnVisible && TownPlayer::here()) TownPlayer::now().CharacterUnVisible(object());
}
