#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

class Animator;
class FullBodyIK;
class HoldingHands;

/// Lets the player take a friend by the hand. One pair at a time.
class HandIKManager : public Component {
public:
    static inline Ref<HandIKManager> Instance;

    Ref<HoldingHands> HandsTarget;
    Ref<Object>       HoldHands_MoveTarget;            ///< carries the friend along
    Vec3              scaleBU, scaleLossyBU;           ///< the friend's, from before
    float             widthBU = 0;                     ///< and how much room they take

    void SetHoldHands(Ref<Object> leader, Ref<Object> partner);
    void EndHoldHands();
    static Ref<FullBodyIK> GetOrAddBodyIK(Ref<Object> body);

    void onWake() override;
};

/// Where the two hands meet.
class HoldingHands : public Component {
public:
    Ref<FullBodyIK> rightHandChar, leftHandChar;       ///< the leader's and the friend's
    Ref<Object>     rightHandTarget, leftHandTarget;
    float crossFade = 0;                               ///< 0 at the leader's hand, 1 at the friend's
    float speed = 10;
    bool  FreezeHandsPos = false;                      ///< it hangs between the two, as low as both reach
    Quat  rightHandRotationOffset, leftHandRotationOffset, rightTargetStartRotation, leftTargetStartRotation;

    void InitHand();

    void onStart() override;
    void onLateStep() override;
};

/// Steps as its leader does.
class HoldHandsMobMove : public Component {
public:
    Ref<Animator> cAnimator, tAnimator;

    void SetTarget(Ref<Object> leader);

    void onWake() override;
    void onPhysicsStep() override;
};

/// Marks what carries the friend.
class HoldHandsMoveTargetScript : public Component {};
