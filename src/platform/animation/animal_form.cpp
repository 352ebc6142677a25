#include "platform/animation/playing.hpp"
#include "platform/object.hpp"

// Animals dance like people: what lies along their bones at rest is turned to where a person has it.

/// From each role to the next along the limb, on a person with arms stretched sideways.
static const struct { Bone from, to; Vec3 way; } limbs[]{
    {Bone::Hips, Bone::Spine, Up}, {Bone::Spine, Bone::Chest, Up}, {Bone::Chest, Bone::UpperChest, Up}, {Bone::UpperChest, Bone::Neck, Up},
    {Bone::Chest, Bone::Neck, Up}, {Bone::Spine, Bone::Neck, Up}, {Bone::Neck, Bone::Head, Up},
    {Bone::LeftArm, Bone::LeftForearm, -Right}, {Bone::LeftForearm, Bone::LeftHand, -Right},
    {Bone::RightArm, Bone::RightForearm, Right}, {Bone::RightForearm, Bone::RightHand, Right},
    {Bone::LeftThigh, Bone::LeftShin, -Up}, {Bone::LeftShin, Bone::LeftFoot, -Up}, {Bone::RightThigh, Bone::RightShin, -Up}, {Bone::RightShin, Bone::RightFoot, -Up},
};
constexpr float LikeAPerson = 35;              // degrees: as much as people themselves differ

void BodyBones::standUp() {
    std::map<const Object*, Quat> turned;
    for (auto& [from, to, way] : limbs) {
        auto *bone = slot(static_cast<int>(from)), *next = slot(static_cast<int>(to));
        if (!bone || !next || next->object->parent() != bone->object || angleBetween(next->restAt, way) < LikeAPerson) continue;
        turned[bone->object.get()] = Quat::fromTo(next->restAt, way);
        if (way != Up) turned[next->object.get()] = turned[bone->object.get()];    // a paw follows its leg, a head looks ahead
    }
    for (auto& bone : slots)
        if (bone.role) {
            bone.before = turned[bone.object->parent().get()].inverse();
            bone.after = turned[bone.object.get()];
        }
}
