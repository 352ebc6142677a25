#include "npc/fight_side.hpp"

#include "combat/aim.hpp"
#include "combat/condition.hpp"
#include "combat/item.hpp"
#include "core/localize.hpp"
#include "inventory/inventory.hpp"
#include "npc/ways.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "vehicles/riding_abilities.hpp"

bool FightSide::isIn(const Fighter& who, std::initializer_list<MoveMode> modes) {
    return std::find(modes.begin(), modes.end(), who.isMoveMode) != modes.end();
}

Ref<Ride> FightSide::rideOf(const Conduct& who) {
    auto ride = who.m_IsRendered ? who.m_IsRendered->m_Ride : nullptr;
    return ride && ride->IsActive() ? ride : nullptr;
}

void FightSide::stepFully(Conduct& who) {
    who.LoopControl = false;
    who.LoopControlBai = 1;
}

void FightSide::becomeSolid(Sitter& who) {
    if (who.SitDisableColFlag) who.BodySolid(true);
    who.SitDisableColFlag = false;
}

/// One laugh at a time, and a word on who could win here.
void FightSide::laughOff(CharacterAI& who) {
    constexpr float hearing = 10;
    if (who.Laughs.goesOn() || knockedOut(who) || !who.m_RigidbodyCC) return;
    who.Laughs = who.m_RigidbodyCC->play({.upper = "laugh01", .walks = true, .once = true});
    if (who.m_chatEvent) who.m_chatEvent->Chat(Localize::FindChat("あはは！勝負は大きい子とね！"), hearing, -1, 0, true);
}

void FightSide::endFightsWith(const Object& body) {
    for (auto& who : World::all<CharacterAI>()) {
        if (who->GetAttacker() != &body && who->object() != &body) continue;
        calmDown(*who);
    }
}

void FightSide::calmDown(CharacterAI& who) {
    if (auto held = who.m_Inventory ? who.m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr) held->EndUse();
    if (who.isPurposeMode == PurposeMode::Attacker) who.isPurposeMode = who.PurposeModeOriginal;
    if (who.isAttacker()) who.ChangeMoveMode(MoveMode::Idle, true, true);
    who.ResetAim();
}

bool FightSide::makeRoom(CharacterAI& who, const Object& from, float room) {
    constexpr float stopsBefore = 1;
    if (auto held = who.m_Inventory ? who.m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr) held->EndUse();
    who.nextMoveMode = MoveMode::None;
    if (!who.m_Agent) return true;
    Vec3 at = who.object()->position(), away = flat(at - from.position());
    if (length(away) >= room) {
        who.m_Agent->resetPath();
        return true;
    }
    if (length(away) < 0.1f) away = -flat(who.object()->forward());
    bool goes = who.m_Rigidbody && length(who.m_Rigidbody->velocity()) > 0.2f;
    if (who.m_Agent->hasPath() && goes) return false;
    if (who.m_Agent->hasPath()) away = Quat::angles(0, Chance::range(-120.f, 120.f), 0) * away;     // a sofa is in the way
    who.NavMeshSwitch();
    who.m_Agent->setDestination(at + normalised(away) * (room + stopsBefore));
    return false;
}

void FightSide::backToPlace(CharacterAI& who) {
    constexpr float there = 2;
    if (!who.m_Agent) return;
    who.m_Agent->resetPath();
    if (distance(who.WakeupPos, who.object()->position()) < there) return;
    who.NavMeshSwitch();
    walkTo(who, who.WakeupPos);
}

std::span<const Ref<Collider>> FightSide::around(CharacterAI& who, Vec3 centre, float radius, const std::string& layer) {
    who.HitColliders.resize(100);
    int found = Physics::overlap(centre, radius, who.HitColliders, layerMask({layer.c_str()}), Triggers::Ignore, who.object());
    return {who.HitColliders.data(), static_cast<size_t>(found)};
}

bool FightSide::sightBlocked(CharacterAI& who, const Object& opponent, float far) {
    Vec3 from = who.object()->position() + Up * Aim::Chest, way = Aim::at(opponent) - from;
    return Physics::ray(from, normalised(way), &who.SightHit, std::min(length(way), far), who.SightMask, Triggers::Ignore, who.object());
}
