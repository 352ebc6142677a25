#include "combat/fair_play.hpp"

#include "people/character_status.hpp"
#include "platform/object.hpp"

bool FairPlay::isSmallChild(const Object& who) {
    auto status = who.get<CharacterStatus>();
    return status && (status->isChild || status->isInfant || status->isBaby || status->isPregnant || status->beChild);
}

bool FairPlay::mayFight(const Object& one, const Object& other) { return !isSmallChild(one) && !isSmallChild(other); }
