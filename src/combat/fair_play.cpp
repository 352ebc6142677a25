#include "combat/fair_play.hpp"

#include "people/abilities/generic_anime.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"

bool FairPlay::isSmallChild(const Object& who) {
    auto status = who.get<CharacterStatus>();
    return status && (status->isChild || status->isInfant || status->isBaby || status->isPregnant || status->beChild);
}

bool FairPlay::isDown(const Object& who) {
    auto limbs = who.get<RagdollGenerater>();
    if (limbs && limbs->isRagDoll) return true;
    auto motion = who.get<GenericAnime>();
    return motion && motion->IsActive() && motion->GetBaseState() == "getup_A2";
}

bool FairPlay::mayFight(const Object& one, const Object& other) { return !isSmallChild(one) && !isSmallChild(other); }
