#include "people/body/pose_set.hpp"

#include "people/body/ragdoll_generater.hpp"
#include "platform/enum_members.hpp"
#include "platform/object.hpp"

static const RegisterMembers<PoseType> poses;
static const Register<PoseSet> type("PoseSet", [](Fields<PoseSet>& it) { it.field("mType", &PoseSet::mType); });

void PoseSet::onStart() { ragdoll = object()->get<RagdollGenerater>(); }

void PoseSet::onStep() {
    if (ragdoll && mType == PoseType::Drive) ragdoll->PoseDrive();
    setEnabled(false);
}
