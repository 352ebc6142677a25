#include "npc/body_parts.hpp"
#include "npc/fight_side.hpp"
#include "npc/waiting.hpp"
#include "npc/ways.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "player/controller_handler.hpp"
#include "save/setting_manager.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"

// Friends who come along, in a row, side by side or just after their leader.

void Companion::DefendStart(Ref<Object> leader, bool standUp, bool takeFollowSlot) {
    if (PassDefendToMount(leader)) return;
    PatrolEnd = MoveComplite = false;
    isPatroled = -1;
    mind().WillDestroyObjReset();
    if (isPurposeMode != PurposeMode::Defender) PurposeModeOriginal = isPurposeMode;   // asked twice, it keeps its real role
    isPurposeMode = PurposeMode::Defender;
    setEnabled(true);
    Agent_Target = DefendCharacter = leader;
    DefendHuman = NavMeshFlag = true;
    WaitMode = false;
    mind().ChangeMoveMode(MoveMode::Defend, standUp, takeFollowSlot);
    if (SettingManager::Instance) SetSpeed(SettingManager::Instance->FollowSpeed);
    FightSide::stepFully(*this);
    if (standUp && m_Sit && m_Sit->IsActive()) m_Sit->StopAbility();
    auto input = object()->get<ControllerHandler>();
    if (input && object()->tag() != "Player") input->setEnabled(false);
}

bool Companion::PassDefendToMount(Ref<Object> leader) {
    auto ride = FightSide::rideOf(*this);
    if (!ride) return false;
    if (!ride->m_RideableObject) {
        ride->StopAbility();
        return false;
    }
    auto mount = ride->m_RideableObject->object()->get<CharacterAI>();
    if (mount) mount->DefendStart(leader, true, true);
    return mount.alive();
}

/// Drops who follows no more. In a queue everybody walks behind the one before.
void Companion::FollowerCheck(bool chain) {
    for (;;) {
        for (int i = Followers.size() - 1; i >= 0; i--)
            if (!Followers[i] || Followers[i]->isMoveMode != MoveMode::Defend || !Followers[i]->Agent_Target) Followers.removeAt(i);
        bool queue = SettingManager::Instance && SettingManager::Instance->followType == FollowType::Gyoretu;
        if (!(queue || chain) || Followers.empty()) return;
        for (int i = Followers.size() - 1; i > 0; i--) Followers[i]->Agent_Target = Followers[i - 1]->object();
        auto& first = *Followers[0];
        if (first.Agent_Target == object()) return;
        if (first.DefendCharacter == object()) {
            first.Agent_Target = object();
            return;
        }
        Followers.removeAt(0);                         // somebody else's
        chain = false;
    }
}

// ---- After the leader ----

/// Who sits beside its leader stays there until the leader walks off. False: it does not move now.
static bool getsUpToFollow(Companion& who) {
    if (!who.DefendHuman || (who.isMoveMode != MoveMode::Defend && who.isPurposeMode != PurposeMode::Defender)) return true;
    if (waits(who)) return false;
    bool sits = who.m_Sit && who.m_Sit->IsActive(), sleeps = who.m_Sleep && who.m_Sleep->IsActive();
    if ((!sits && !sleeps) || !who.DefendCharacter) return true;
    if (who.isDefendCharaSleep || who.isDefendCharaSit || who.isDefendCharaDrive) return false;
    if (sqrDistance(who.DefendCharacter->position(), who.object()->position()) < who.FollowBeginDistance) return false;
    if (sits) who.m_Sit->StopAbility();
    if (sleeps) who.m_Sleep->StopAbility();
    return true;
}

/// Whoever has hardly moved for two seconds turns to what else there is to do.
static void unstick(CharacterAI& who) {
    constexpr float sight = 900;                       // squared: it runs through the town after nobody
    constexpr int   round = 60;                        // steps round what it hangs in before it goes straight again
    if (!hardlyMoved(who, 2)) return;
    if (who.isMoveMode != MoveMode::Defend && who.isMoveMode != MoveMode::Attack) return;
    settleCarrier(who);
    who.AttackerListCheck();
    auto& foe = who.m_Attacker[0];
    bool  near = foe && sqrDistance(foe->position(), who.object()->position()) < sight;
    if (near && foe != who.DefendCharacter && who.HasWeapon) who.ChangeMoveMode(MoveMode::Attack, true, true);
    else if (who.isMoveMode == MoveMode::Defend && !who.m_Agent->hasPath() && who.DefendCharacter) {
        who.DirectMoveCnt = -round;
        who.NavMeshStart(who.DefendCharacter);
    }
}

void Companion::UpdateFollow() {
    if (!m_Agent || !getsUpToFollow(*this)) return;
    if (isMoveMode == MoveMode::Chase) UpdateChase();
    UpdateNavMove();
    unstick(mind());
}
