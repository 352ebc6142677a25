#include "platform/ik.hpp"
#include "platform/object.hpp"

// Hands that hold things and each other, feet that keep their place, and a trunk that goes along.

static const Register<FullBodyIK> type("FullBodyIK", [](Fields<FullBodyIK>& it) {
    it.field("weight", &FullBodyIK::weight);
    it.field("feetOnGround", &FullBodyIK::feetOnGround);
});

constexpr float MostLean = 30;                 // degrees; further on a hand just does not reach

static constexpr struct { Bone shoulder, upper, lower, end; } chains[FullBodyIK::Limbs]{
    {Bone::LeftShoulder, Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand},
    {Bone::RightShoulder, Bone::RightArm, Bone::RightForearm, Bone::RightHand},
    {Bone::Hips, Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot},
    {Bone::Hips, Bone::RightThigh, Bone::RightShin, Bone::RightFoot},
};
static bool isHand(int limb) { return limb < FullBodyIK::LeftFoot; }

void FullBodyIK::onStart() { detectBones(); }

void FullBodyIK::detectBones() {
    animator_ = object()->inParents<Animator>(true);
    if (!animator_) animator_ = object()->inChildren<Animator>(true);
}

void FullBodyIK::onLateStep() {
    if (animator_ && animator_->posed()) solve();
}

/// The trunk turns about the spine until the arm is long enough; the head keeps looking where it did.
void FullBodyIK::leanTo(Vec3 goal, Object& shoulder, float armLength, float share) {
    auto spine = animator_->bone(Bone::Spine), head = animator_->bone(Bone::Head);
    if (!spine || !head) return;
    Quat looks = head->rotation(), upright = spine->rotation();
    for (int tries = 0; tries < 3; tries++) {
        Vec3  way = goal - shoulder.position(), from = shoulder.position() - spine->position();
        float missing = length(way) - armLength * .98f;    // nobody likes a stretched elbow
        if (missing <= 0) break;
        spine->setRotation(Quat::fromTo(from, from + normalised(way) * missing) * spine->rotation());
    }
    spine->setRotation(slerp(upright, turnTowards(upright, spine->rotation(), MostLean), share));
    head->setRotation(looks);
}

void FullBodyIK::solve() {
    auto hips = animator_ ? animator_->bone(Bone::Hips) : nullptr;
    if (!hips || weight <= 0) return;

    struct { Object *shoulder, *upper, *lower, *end; Vec3 stood, goal; Quat turned; } parts[Limbs];
    for (int i = 0; i < Limbs; i++) {
        auto bone = [&](Bone role) { return animator_->bone(role).get(); };
        parts[i] = {bone(chains[i].shoulder), bone(chains[i].upper), bone(chains[i].lower), bone(chains[i].end), {}, {}, {}};
        if (!parts[i].end || !parts[i].upper || !parts[i].lower) return;
        parts[i].stood = parts[i].end->position();
        parts[i].turned = parts[i].end->rotation();
    }

    findGround();
    Vec3 shift = lerp({}, (body.target ? body.target->position() : body.position) - hips->position(), body.positionWeight * weight);
    hips->move(shift + Up * std::min({soles_[0].lift, soles_[1].lift, 0.f}));    // who stands on a step bends one knee
    Quat upright = body.target ? body.target->rotation() : body.rotation;
    hips->setRotation(slerp(hips->rotation(), upright, body.rotationWeight * weight));

    for (int i = 0; i < Limbs; i++) {
        auto& [shoulder, upper, lower, end, stood, goal, turned] = parts[i];
        float pull = limb[i].positionWeight * weight;
        Vec3  free = isHand(i) ? end->position() : stood + Up * soles_[i - LeftFoot].lift;
        goal = lerp(free, (limb[i].target ? limb[i].target->position() : limb[i].position) + shift * limb[i].keepRelative, pull);
        if (!isHand(i) || pull <= 0) continue;
        leanTo(goal, *upper, distance(upper->position(), lower->position()) + distance(lower->position(), end->position()), pull);
        if (shoulder && reach[i] > 0)
            shoulder->setRotation(slerp({}, Quat::fromTo(upper->position() - shoulder->position(), goal - shoulder->position()), reach[i] * pull) * shoulder->rotation());
    }

    for (int i = 0; i < Limbs; i++) {
        auto& [shoulder, upper, lower, end, stood, goal, turned] = parts[i];
        if (distance(goal, end->position()) > 1e-4f) {
            Vec3 bent = onPlane(lower->position() - upper->position(), end->position() - upper->position());
            Vec3 usual = isHand(i) ? animator_->object()->rotation() * Vec3{0, -1, -.6f} : hips->forward();
            bendLimb(*upper, *lower, *end, goal, length(bent) > .01f ? Vec3{} : usual);
        }
        Quat kept = isHand(i) ? slerp(end->rotation(), turned, keepRotation[i] * weight) : soles_[i - LeftFoot].tilt * turned;
        end->setRotation(slerp(kept, limb[i].target ? limb[i].target->rotation() : limb[i].rotation, limb[i].rotationWeight * weight));
    }
}
