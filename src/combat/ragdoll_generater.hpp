/*
 * Declares the state and controls of a body that can go limp, and a manager with the templates for
 * it. RagdollGenerater holds the bones and flags of one body. RagdollManager is reached through
 * its Instance and hands out a template by RagdollType.
 */
#pragma once
#include "combat/ragdoll_type.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

/// Lets a body fall limp and get up again.
class RagdollGenerater : public Component {
public:
    Ref<Object> RagdollCopy;                           ///< the template of its joints and colliders
    RagdollType ragdollType = RagdollType::None;
    bool        OnDeathOnly = false;
    // A body need not have all of these; code that goes through them has to check each one for
    // null, as PoseDrive does.
    Ref<Object> Head_T, Neck_T, Hip_T, Chest_T, Chest2_T, UpperBody_T, ShoulderL_T, ShoulderR_T, ArmL_T, ArmR_T, Arm2L_T, Arm2R_T, HandL_T,
        HandR_T, LegL_T, LegR_T, KneeL_T, KneeR_T, FootL_T, FootR_T;
    Vec3        HipPos;
    // CharacterRespawner::SpawnThere reads this to decide whether ResetTransform is needed before
    // it takes the position.
    bool        isRagDoll = false;                     ///< it lies limp now
    bool        isRagDollDestroy = false;              ///< it was left where it fell
    float       RagdollCount = 0;
    bool        Initialized = false;

    bool RagdollSet(Ref<Object> copyFrom);
    void RagdollSetFromType();
    void RagdollON(float seconds, bool keepTrunkKinematic);            ///< 0 stays down
    void RagdollOFF();
    void RagdollOnStart(float seconds);
    void RagdollFreeze();
    bool isRagdollCheck() const;
    void AddExplosionForceRigidbodies(float force, Vec3 centre, float radius, float upwards);
    void FreezeRigidbody(bool freezeHead, bool freezeLimbs);
    void UnFreezeRigidbody();
    void HeadRB_ONOFF(bool kinematic);
    void ResetVelocity();
    void HipReset();
    void ResetRootPosition();
    void HipTrmTo0();
    void ResetTransform();
    void FistColOFF();
    void UpdateOffScreenON();
    void IsNAN_and_IsInfinityReset();
};

/// The templates by kind of body.
class RagdollManager : public Component {
public:
    // Null until a manager has woken. If a second one wakes, it takes the place of the first.
    static inline Ref<RagdollManager> Instance;

    // GetRagdollObj picks from these and returns the reference as it is, null if the field was
    // left empty.
    Ref<Object> RagdollGirl, RagdollBoy, RagdollGirlAltRig, RagdollBoyAltRig, RagdollRobo2Hokou, RagdollTeddy;

    Ref<Object> GetRagdollObj(RagdollType type) const;

    void onWake() override { Instance = this; }
};
