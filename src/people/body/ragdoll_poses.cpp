/*
 * Puts a body into a fixed pose by writing local rotations from a table, one entry for each bone.
 * The tables are constant and shared by all bodies; set() applies one of them to the body at hand.
 * Bones that a table leaves out keep the turn they had, so what a pose looks like can depend on
 * what was applied before it.
 */
#include "people/body/ragdoll_generater.hpp"
#include "platform/object.hpp"

#include <span>

// Fixed poses, for bodies that nothing animates.

using Doll = RagdollGenerater;

struct Turned {
    // A pointer to a member rather than a bone, so that one table serves every body.
    Ref<Object> Doll::*bone;
    Vec3        angles;
};
// Zero angles undo earlier turns; only the upper arms are turned, by 80 degrees to either side.
static const Turned stretched[]{
    {&Doll::Head_T, {}},       {&Doll::Neck_T, {}},  {&Doll::Hip_T, {}},   {&Doll::Chest_T, {}}, {&Doll::Chest2_T, {}}, {&Doll::UpperBody_T, {}},
    {&Doll::ShoulderL_T, {}},  {&Doll::ShoulderR_T, {}}, {&Doll::ArmL_T, {0, 0, 80}}, {&Doll::ArmR_T, {0, 0, -80}},
    {&Doll::Arm2L_T, {}},      {&Doll::Arm2R_T, {}}, {&Doll::LegL_T, {}},  {&Doll::LegR_T, {}},  {&Doll::KneeL_T, {}},  {&Doll::KneeR_T, {}},
    {&Doll::FootL_T, {}},      {&Doll::FootR_T, {}}};
static const Turned overAShoulder[]{
    {&Doll::Hip_T, {37, 5, 4}},                 {&Doll::Chest_T, {40, 0, 0}},
    {&Doll::Chest2_T, {40, -4, 3}},             {&Doll::UpperBody_T, {40, 0, 0}},
    {&Doll::ShoulderL_T, {-3.3f, 13.4f, 0.17f}}, {&Doll::ShoulderR_T, {-3, -11, -0.137f}},
    {&Doll::ArmL_T, {-5, 67.226f, -27.979f}},   {&Doll::ArmR_T, {-6.659f, -67.226f, 20}},
    {&Doll::Arm2L_T, {5, 20, 2.4f}},            {&Doll::Arm2R_T, {12.5f, -12.4f, -1.24f}},
    {&Doll::HandL_T, {-6.259f, -0.154f, -0.169f}}, {&Doll::LegL_T, {-44, 0, 1.4f}},
    {&Doll::LegR_T, {-50, 0, 0.4f}},            {&Doll::KneeL_T, {21, 0.3f, 1.2f}},
    {&Doll::KneeR_T, {22, -0.7f, -1.2f}},       {&Doll::FootL_T, {32, -1, 1}},
    {&Doll::FootR_T, {26, 1.6f, 2}}};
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

static void set(Doll& body, std::span<const Turned> pose) {
    // Rotations are replaced, not added, so applying a pose twice changes nothing; bones the body
    // lacks are skipped.
    for (auto& [bone, angles] : pose)
        if (auto& own = body.*bone) own->setLocalRotation(Quat::angles(angles));
}

void Doll::PoseReset() { set(*this, stretched); }
void Doll::PoseDrive() { set(*this, atTheWheel); }
void Doll::PoseShoulderDown() {
    // Has to come first: the shoulder table says nothing of head and neck, which are straightened
    // here, while ArmL_T goes to 80 degrees about z and then to -27.979.
    PoseReset();
    set(*this, overAShoulder);
}
