/*
 * Sets the bones of a body to a fixed pose from a table of bones and angles. Nothing is blended or
 * remembered: each call writes the same local rotations again.
 */
#include "combat/ragdoll_generater.hpp"
#include "platform/object.hpp"

// Fixed poses, for bodies that nothing animates.

using Doll = RagdollGenerater;

// Holds a pointer to a member, not a bone, so one table serves every body.
struct Turned {
    Ref<Object> Doll::*bone;
    Vec3        angles;
};
// Empty angles turn a bone back to zero rotation; they do not leave it as it was. Legs and knees
// mirror each other by the signs of the last two angles, so change both sides together.
static const Turned atTheWheel[]{
    {&Doll::Head_T, {-17, 0, 0}},          {&Doll::Neck_T, {}},
    {&Doll::Chest_T, {12.577f, 0, 0}},     {&Doll::UpperBody_T, {}},
    {&Doll::Hip_T, {}},                    {&Doll::ShoulderL_T, {}},
    {&Doll::ShoulderR_T, {}},              {&Doll::ArmL_T, {-8.9f, 29.8f, 49.745f}},
    {&Doll::ArmR_T, {-36.14f, 0, -79.9f}}, {&Doll::Arm2L_T, {0, 90.9f, -31.5f}},
    {&Doll::Arm2R_T, {0, -84, 0}},         {&Doll::HandL_T, {}},
    {&Doll::HandR_T, {}},                  {&Doll::LegL_T, {-78, 160, -161}},
    {&Doll::LegR_T, {-78, -160, 161}},     {&Doll::KneeL_T, {70, -14, -3}},
    {&Doll::KneeR_T, {70, 14, 3}}};

void Doll::PoseDrive() {
    // Bones this body lacks are passed over. The rotations are local, so the order of the table
    // does not matter.
    for (auto& [bone, angles] : atTheWheel)
        if (this->*bone) (this->*bone)->setLocalRotation(Quat::angles(angles));
}
