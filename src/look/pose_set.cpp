/*
 * Puts the bones into the driving pose once if asked, then switches itself off until enabled
 * again.
 */
#include "combat/ragdoll_generater.hpp"
#include "look/lip_sync_script.hpp"
#include "platform/object.hpp"

static const Register<PoseSet> type("PoseSet", [](Fields<PoseSet>& it) { it.field("mType", &PoseSet::mType); });

void PoseSet::onStep() {
    if (auto bones = object()->get<RagdollGenerater>(); bones && mType == PoseType::Drive) bones->PoseDrive();
    setEnabled(false);
}
