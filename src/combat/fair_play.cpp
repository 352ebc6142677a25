/*
 * Answers who may be struck or fought, from status, mind, tags and condition, and changes nothing.
 * Someone without a status is no small child, and someone without a mind has neither leader nor
 * crew.
 */
#include "combat/fair_play.hpp"

#include "combat/condition.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"

bool FairPlay::isSmallChild(const Object& who) {
    auto status = who.get<CharacterStatus>();
    return status && (status->isChild || status->isInfant || status->isBaby || status->isPregnant || status->beChild);
}

bool FairPlay::isSpared(const Object& who) { return isSmallChild(who) || isDown(who); }

bool FairPlay::follows(const Object& who, const Object& leader) {
    auto mind = who.get<CharacterAI>();
    return mind && mind->DefendHuman && mind->DefendCharacter == &leader;
}

bool FairPlay::sameCrew(const Object& one, const Object& other) {
    auto mind = one.get<CharacterAI>(), theirs = other.get<CharacterAI>();
    // Two characters of type None do not form a crew, although their types are equal.
    return mind && theirs && mind->m_EnemyType != EnemyType::None && mind->m_EnemyType == theirs->m_EnemyType;
}

bool FairPlay::isPasserBy(const Object& who, const Object& attacker) {
    auto missions = TrophyManager::Instance;
    if (!missions || !missions->GoutouRunning || attacker.tag() != "Player" || who.tag() != "Character 1") return false;
    auto mind = who.get<CharacterAI>();
    // Whoever already has this attacker as their own opponent is no longer a bystander. Without a
    // mind, one stays a bystander.
    return !mind || mind->GetAttacker() != &attacker;
}

bool FairPlay::mayFight(const Object& one, const Object& other) { return !isSmallChild(one) && !isSmallChild(other); }
