/*
 * Makes the templates known by field name and picks the one that suits a kind of body.
 */
#include "people/body/ragdoll_generater.hpp"

#include "platform/object.hpp"

// The strings stand apart from the members, so renaming a member leaves its registered name as it
// was.
static const Register<RagdollManager> type("RagdollManager", [](Fields<RagdollManager>& it) {
    it.field("RagdollGirl", &RagdollManager::RagdollGirl);
    it.field("RagdollBoy", &RagdollManager::RagdollBoy);
    it.field("RagdollGirlAltRig", &RagdollManager::RagdollGirlAltRig);
    it.field("RagdollBoyAltRig", &RagdollManager::RagdollBoyAltRig);
    it.field("RagdollRobo2Hokou", &RagdollManager::RagdollRobo2Hokou);
    it.field("RagdollTeddy", &RagdollManager::RagdollTeddy);
});

Ref<Object> RagdollManager::GetRagdollObj(RagdollType type) const {
    switch (type) {
        case RagdollType::Girl: return RagdollGirl;
        case RagdollType::GirlAltRig: return RagdollGirlAltRig;
        case RagdollType::BoyAltRig: return RagdollBoyAltRig;
        case RagdollType::Teddy: return RagdollTeddy;
        case RagdollType::Robo2Hokou: return RagdollRobo2Hokou;
        // None and kinds without a case of their own end up here, so an unset type still gets the
        // boy's template.
        default: return RagdollBoy;
    }
}
