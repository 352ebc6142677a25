#pragma once
#include "platform/animation.hpp"

/// Bends what the animation has posed: late steps at order 0, only for bodies that took a pose in this frame.

/// Turns spine, head and eyes towards a target. Who switches it off or loses the target turns back gently.
class LookAtIK : public Component {
public:
    std::vector<Ref<Object>> spine;            ///< as given; with no head given, all bones are found by role
    Ref<Object> head, leftEye, rightEye, root;
    Ref<Object> target;                        ///< else `position`, unless that is zero
    Vec3  position;
    float weight = 1, bodyWeight = 0.5f, headWeight = 0.5f, eyesWeight = 1;
    float clampBody = 0.5f, clampHead = 0.5f, clampEyes = 0.5f;   ///< 0 turns freely, 1 not at all; what is behind fades

    void OFF(float seconds);
    void OFFInvoke();
    void LookWhileTimeStands(Ref<Object> at);  ///< at once and altogether; then all is as before

    void onLateStep() override;
    void onDisable() override;

private:
    void findBones();
    Ref<Animator> animator_;
    Ref<Object>   partner_;                    // while time stands
    float fade_ = 0, yaw_ = 0, pitch_ = 0;     // where it looks by now, as the root sees it
};

/// Arms and legs that reach for goals, with a trunk that follows.
class FullBodyIK : public Component {
public:
    enum Limb { LeftHand, RightHand, LeftFoot, RightFoot, Limbs };
    struct Effector {
        Ref<Object> target;                    ///< else `position` and `rotation`
        Vec3  position;
        Quat  rotation;
        float positionWeight = 0, rotationWeight = 0;
        float keepRelative = 0;                ///< share of the body's own shift that the goal takes along
    };

    Effector limb[Limbs], body;                ///< body: the hips; feet without a goal stay where they stand
    float weight = 1;
    float reach[Limbs] = {};                   ///< how much the shoulder goes along
    float keepRotation[Limbs] = {};            ///< hands and feet turned as the clip had them
    bool  feetOnGround = false;

    void detectBones();                        ///< by role, from the animator at hand
    void solve();                              ///< at once; the late step does it by itself

    void onStart() override;
    void onLateStep() override;

private:
    void findGround();
    void leanTo(Vec3 goal, Object& shoulder, float armLength, float share);
    Ref<Animator> animator_;
    struct Sole { float lift = 0; Quat tilt; } soles_[2];    // against flat ground at the body's own height
};

/// Bends a two-bone limb so that its end reaches `goal`, or as near as it gets. Elbow or knee point the way of `hint`;
/// a zero one keeps them where they are. The end keeps its own turn against the lower bone.
void bendLimb(Object& upper, Object& lower, Object& end, Vec3 goal, Vec3 hint = {}, float weight = 1);

/// Swaying hair, ribbons and tails: a chain of bones that follows late. Steps after all IK.
class SpringChain : public Component {
public:
    Ref<Object> root;                          ///< first bone; its own object if none
    float stiffness = 0.1f, drag = 0.4f;       ///< shares a frame, at 30 frames a second
    float gravity = 0;                         ///< metres a second, each second
    float angleLimit = 60;
    bool  stopped = false;

    void reset();                              ///< as it hung at first
    bool complete() const;                     ///< no bone is gone

    void onStart() override;
    void onLateStep() override;

private:
    struct Link {
        Ref<Object> bone;
        Quat  rest;
        Vec3  axis, tip, before;               // axis: from the bone to its child, as the bone sees it
    };
    std::vector<Link> links_;
};
