#include "talk/side_hug.hpp"

#include "people/body/rigidbody_character_controller.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

#include <algorithm>

static const Register<SideHug> type("SideHug", [](Fields<SideHug>&) {});

namespace {
constexpr float Reaches = 0.45f, LetsGo = 2, Off = 2.35f;              // seconds: the arm has arrived, leaves, hangs again
constexpr float Thick = 0.06f;                         // metres from the bone of an arm to its sleeve
constexpr float HeadRoom = 0.05f;
constexpr float Back = 0.13f;                          // from the spine to who touches it

/// The bones on the side where the other one stands, and on the far side.
struct Side {
    Bone arm, forearm, hand, farArm;
};
constexpr Side TowardsRight{Bone::RightArm, Bone::RightForearm, Bone::RightHand, Bone::LeftArm};
constexpr Side TowardsLeft{Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand, Bone::RightArm};

float halfWidth(Animator& body) {
    auto left = body.bone(Bone::LeftArm), right = body.bone(Bone::RightArm);
    return left && right ? distance(left->position(), right->position()) / 2 + Thick : 0.2f;
}

float smooth(float share) {
    share = std::clamp(share, 0.f, 1.f);
    return share * share * (3 - 2 * share);
}

/// Over the shoulders, or across the back of who is taller.
void putArmAround(Animator& who, const Side& side, Animator& other, const Side& othersSide, bool over, float weight) {
    auto arm = who.bone(side.arm), forearm = who.bone(side.forearm), hand = who.bone(side.hand);
    auto neck = other.bone(Bone::Neck), spine = other.bone(Bone::Spine), shoulder = other.bone(othersSide.farArm);
    if (!arm || !forearm || !hand || !neck || !spine || !shoulder) return;
    Vec3 ahead = other.object()->forward();
    if (over) {
        Vec3 goal = lerp(neck->position(), shoulder->position(), 0.7f);
        goal.y = shoulder->position().y + Thick;
        return bendLimb(*arm, *forearm, *hand, goal - ahead * 0.03f, -ahead - Up * 0.6f, weight);
    }
    Vec3 goal = lerp(spine->position(), shoulder->position(), 0.35f);
    goal.y = std::max(std::min(arm->position().y - 0.1f, shoulder->position().y - 0.12f), spine->position().y);
    bendLimb(*arm, *forearm, *hand, goal - ahead * Back, -ahead - Up * 0.4f, weight);
}
}

float SideHug::Apart(Object& left, Object& right) {
    auto one = left.get<Animator>(), other = right.get<Animator>();
    return one && other ? halfWidth(*one) + halfWidth(*other) + HeadRoom : 0.42f;
}

static Playing embrace(Object& who, const char* clip) {
    auto body = who.get<RigidbodyCharacterController>();
    return body ? body->play({.base = clip, .upper = clip}) : Playing();
}

void SideHug::Start(Object& left, Object& right) {
    auto hug = left.add<SideHug>();
    hug->left_ = left.get<Animator>();
    hug->right_ = right.get<Animator>();
    hug->leftPlays_ = embrace(left, "Shoulder.Right");
    hug->rightPlays_ = embrace(right, "Shoulder.Left");
    hug->meet(false);
}

void SideHug::meet(bool on) {
    if (!left_ || !right_) return;
    for (auto& mine : left_->object()->all<Collider>())
        for (auto& theirs : right_->object()->all<Collider>()) mine->ignore(theirs, !on);
}

void SideHug::onLateStep() {
    since_ += Time::step();
    if (since_ > Lasts || (since_ > 0.3f && !(leftPlays_.goesOn() && rightPlays_.goesOn()))) return destroy();
    if (!left_ || !right_ || !left_->posed() || !right_->posed()) return;
    float weight = smooth(since_ / Reaches) * (1 - smooth((since_ - LetsGo) / (Off - LetsGo)));
    auto  height = [](Animator& who) { return who.bone(Bone::Neck) ? who.bone(Bone::Neck)->position().y : 0; };
    bool  over = height(*left_) >= height(*right_) - 0.04f;
    putArmAround(*left_, TowardsRight, *right_, TowardsLeft, over, weight);
    putArmAround(*right_, TowardsLeft, *left_, TowardsRight, !over, weight);
}
