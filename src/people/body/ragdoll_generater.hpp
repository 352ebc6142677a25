#pragma once
#include "people/abilities/motion.hpp"
#include "people/body/ragdoll_type.hpp"
#include "platform/animation.hpp"
#include "platform/component.hpp"
#include "platform/maths.hpp"

class Body;
class Collider;
class Joint;

/// Lets a body fall limp and get up again. Its limbs get weight only while they fall: colliders, masses and joints are
/// copied from a template and taken off again.
class RagdollGenerater : public Component {
public:
    Ref<Object> RagdollCopy;                           ///< the template of its joints and colliders
    RagdollType ragdollType = RagdollType::None;
    bool        OnDeathOnly = false;
    Ref<Object> Head_T, Neck_T, Hip_T, Chest_T, Chest2_T, UpperBody_T, ShoulderL_T, ShoulderR_T, ArmL_T, ArmR_T, Arm2L_T, Arm2R_T, HandL_T,
        HandR_T, LegL_T, LegR_T, KneeL_T, KneeR_T, FootL_T, FootR_T;
    Vec3        HipPos;
    bool        isRagDoll = false;                     ///< it lies limp now
    bool        isRagDollDestroy = false;              ///< it was left where it fell
    Playing     Rises;                                 ///< it gets up
    float       RagdollCount = 0;                      ///< seconds counted while it lies dead
    bool        Initialized = false;

    bool RagdollSet(Ref<Object> copyFrom);             ///< false if that has no head
    void RagdollSetFromType();

    // ---- Down and up ----
    void RagdollON(float seconds, bool keepTrunkKinematic);            ///< 0 stays down
    void RagdollOFF();                                 ///< the living get up, the dead stay
    void RagdollOnStart(float seconds);
    void RagdollFreeze();                              ///< it stays as it lies, and costs nothing more
    void SitDown(bool atOnce);                         ///< who gave up sits and pants, where there is room
    bool isRagdollCheck() const;                       ///< the limbs have weight now
    bool isGettingUp() const;                          ///< it rises, and stands a moment later
    bool Bump();                                       ///< whoever is hit hard sits down and is up again; false if it cannot

    // ---- While it lies ----
    void AddExplosionForceRigidbodies(float force, Vec3 centre, float radius, float upwards);
    void FreezeRigidbody(bool freezeHead, bool freezeLimbs);
    void UnFreezeRigidbody();
    void HeadRB_ONOFF(bool kinematic);
    void ResetVelocity();

    // ---- Poses of a body that nothing animates ----
    void PoseReset();                                  ///< stretched out, the arms at its sides
    void PoseShoulderDown();                           ///< hanging over somebody's shoulder
    void PoseDrive();                                  ///< seated, with the hands on a wheel

    // ---- Repairs ----
    void HipReset();
    void ResetRootPosition() { HipReset(); }
    void HipTrmTo0();
    void ResetTransform();                             ///< the body moves to where its hips are
    void FistColOFF();
    void UpdateOffScreenON();
    void IsNAN_and_IsInfinityReset();

    void onWake() override;
    void onLateStep() override;                        ///< only while it lies or rises

private:
    struct Held {                                      // how a limb lies below the one that it hangs on
        Ref<Object> bone;
        Vec3        at;
        Quat        turn;
    };
    using Pose = std::vector<Held>;

    bool FindTemplate();
    void FindBones();
    void GiveWeight(Object& bone, const Object& like, float size, Vec3 speed);
    void Tie(Object& bone, const Object& like, Ref<Object> to);
    void TakeWeightOff();
    void HandOver(bool toPhysics);
    void PlaceAtHips(bool onItsBack);
    Pose Posed() const;
    void Rise(float seconds);
    void Settle(float seconds);
    void HideWhereFarAway();
    void RagdollOnDelayed();
    void ComeToRest();
    bool LeaveWater();
    friend struct RagdollRegistration;

    std::vector<Ref<Body>>     m_Rigidbodies;
    std::vector<Ref<Collider>> m_Colliders;
    std::vector<Ref<Joint>>    m_Joints;
    Pose  before_, seated_;                            // what it rises or sits up from; how it sits
    float risen_ = 1;                                  // share of the way from there
    double standsAt_ = 0;                              // until then it gets up
    bool  m_IKWasOn = false;
};

/// The templates by kind of body.
class RagdollManager : public Component {
public:
    static inline Ref<RagdollManager> Instance;

    Ref<Object> RagdollGirl, RagdollBoy, RagdollGirlAltRig, RagdollBoyAltRig, RagdollRobo2Hokou, RagdollTeddy;

    Ref<Object> GetRagdollObj(RagdollType type) const;

    void onWake() override { Instance = this; }
};
