#pragma once
#include "platform/animation.hpp"

/// Turns spine, head and eyes towards a target, in the late step.
class LookAtIK : public Component {
public:
    std::vector<Ref<Object>> spine;            ///< found by itself if left empty
    Ref<Object> head, leftEye, rightEye, root;
    Ref<Object> target;                        ///< else `position`
    Vec3  position;
    float weight = 0, bodyWeight = 0.5f, headWeight = 0.5f, eyesWeight = 1;
    float clampBody = 0.5f, clampHead = 0.5f, clampEyes = 0.5f;   ///< 0 turns freely, 1 not at all

    void onLateStep() override;

private:
    float fade_ = 0;
};

/// Arms and legs that reach for goals, with a trunk that follows.
class FullBodyIK : public Component {
public:
    enum Limb { LeftHand, RightHand, LeftFoot, RightFoot, Limbs };
    struct Effector {
        Ref<Object> target;                    ///< else `position` and `rotation`
        Vec3  position;
        Quat  rotation;
        float positionWeight = 0, rotationWeight = 0, keepRelative = 0;
    };

    Effector limb[Limbs], body;
    float weight = 1, reach[Limbs] = {}, keepRotation[Limbs] = {};
    bool  feetOnGround = false;

    void detectBones();                        ///< by role, from the animator above
    void solve();                              ///< at once; the late step does it by itself

    void onStart() override;
    void onLateStep() override;
};

/// Bends a two-bone limb so that its end reaches `goal`; `hint` shows where elbow or knee points.
void bendLimb(Object& upper, Object& lower, Object& end, Vec3 goal, Vec3 hint, float weight = 1);

/// Swaying hair, ribbons and tails: a chain of bones that follows late.
class SpringChain : public Component {
public:
    Ref<Object> root;                          ///< first bone; its own object if none
    float stiffness = 0.1f, drag = 0.4f, gravity = 0, radius = 0.03f, angleLimit = 60;
    bool  stopped = false;

    void onStart() override;
    void onLateStep() override;

private:
    struct Link { Ref<Object> bone; Quat rest; Vec3 tip, before, axis; float length; };
    std::vector<Link> links_;
};
