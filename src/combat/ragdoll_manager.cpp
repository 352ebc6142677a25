/*
 * Picks the template for a kind of body; a kind without its own case, None among them, gets the
 * boy's.
 */
#include "combat/ragdoll_generater.hpp"

Ref<Object> RagdollManager::GetRagdollObj(RagdollType type) const {
    switch (type) {
        case RagdollType::Girl: return RagdollGirl;
        case RagdollType::GirlAltRig: return RagdollGirlAltRig;
        case RagdollType::BoyAltRig: return RagdollBoyAltRig;
        case RagdollType::Teddy: return RagdollTeddy;
        case RagdollType::Robo2Hokou: return RagdollRobo2Hokou;
        default: return RagdollBoy;
    }
}
