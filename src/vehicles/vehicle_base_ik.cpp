/*
 * Bends an animated rider to fit what it rides, starting in each late step from the current pose
 * of its bones. The body is first set on its cushion, then leaned forward if the arms are too
 * short, and at last arms and legs are bent to their goals. That order matters, since each step
 * moves the joints from which the next one measures.
 */
#include "vehicles/vehicle_base_ik.hpp"

#include "platform/object.hpp"
#include "platform/ik.hpp"

static const RegisterRecord<VehicleBaseIK::IKPointsClass> points([](Fields<VehicleBaseIK::IKPointsClass>& it) {
    using P = VehicleBaseIK::IKPointsClass;
    it.field("rightHand", &P::rightHand);
    it.field("leftHand", &P::leftHand);
    it.field("rightFoot", &P::rightFoot);
    it.field("leftFoot", &P::leftFoot);
});
// Astride is not registered here, so it stays false until code sets it.
static const Register<VehicleBaseIK> type("VehicleBaseIK", [](Fields<VehicleBaseIK>& it) {
    it.field("RiderAnimator", &VehicleBaseIK::RiderAnimator);
    it.field("ikActive", &VehicleBaseIK::ikActive);
    it.field("Cushion", &VehicleBaseIK::Cushion);
    it.field("IKPoints", &VehicleBaseIK::IKPoints);
    it.lateOrder(1);                           // after the looks of head and eyes
});

void VehicleBaseIK::InitVehicle() {
    if (!RiderAnimator) RiderAnimator = object()->get<Animator>();
}

static void reach(Animator& body, Bone upper, Bone lower, Bone end, const Ref<Object>& goal, Vec3 bend = {}) {
    auto from = body.bone(upper), joint = body.bone(lower), tip = body.bone(end);
    if (!goal || !from || !joint || !tip) return;
    bendLimb(*from, *joint, *tip, goal->position(), bend);
    // Comes after the bending, which turns the bones above the tip and so the tip with them.
    tip->setRotation(goal->rotation());
}

/// Whose arms are too short leans forward, with the eyes still on the way.
static void leanTo(const Object& rider, Animator& body, const VehicleBaseIK::IKPointsClass& goals) {
    constexpr float bent = .93f, most = 30, again = 1.3f;
    auto spine = body.bone(Bone::Spine), head = body.bone(Bone::Head), shoulder = body.bone(Bone::LeftArm);
    if (!spine || !head || !shoulder) return;
    // How far the goal lies beyond 93% of the arm's length: an arm of .5 with its goal at .6
    // misses .6 - .465 = .135. A missing goal or bone counts as reached.
    auto missing = [&](Bone upper, Bone lower, Bone end, const Ref<Object>& goal) {
        auto from = body.bone(upper), joint = body.bone(lower), tip = body.bone(end);
        if (!goal || !from || !joint || !tip) return 0.f;
        float arm = distance(from->position(), joint->position()) + distance(joint->position(), tip->position());
        return distance(from->position(), goal->position()) - bent * arm;
    };
    Quat looks = head->rotation();
    // The second pass measures again from the moved shoulders; together they lean the spine by 60
    // degrees at most.
    for (int twice = 0; twice < 2; twice++) {
        float far = std::max(missing(Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand, goals.leftHand), missing(Bone::RightArm, Bone::RightForearm, Bone::RightHand, goals.rightHand));
        if (far <= 0) return;
        // With .135 missing and .4 from spine to shoulder this is about 19.3 degrees, times 1.3
        // about 25.
        float lean = std::min(degrees(far / std::max(distance(spine->position(), shoulder->position()), .1f)) * again, most);
        // Turns about the rider's own sideways axis, whichever way the spine bone's axes point.
        spine->setRotation(rider.rotation() * Quat::angles(lean, 0, 0) * rider.rotation().inverse() * spine->rotation());
        head->setRotation(looks);
    }
}

void VehicleBaseIK::onLateStep() {
    constexpr float flesh = .1f;               // of a body's hips above what it sits on
    if (!ikActive || !RiderAnimator || !RiderAnimator->posed()) return;
    Animator& body = *RiderAnimator;
    // Moves the whole rider until its hips are .1 above the cushion, or .05 at half scale.
    if (auto hips = body.bone(Bone::Hips); Cushion && hips)
        object()->move(Cushion->position() + Cushion->up() * (flesh * object()->scale().y) - hips->position());
    leanTo(*object(), body, IKPoints);
    reach(body, Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand, IKPoints.leftHand);
    reach(body, Bone::RightArm, Bone::RightForearm, Bone::RightHand, IKPoints.rightHand);
    Vec3 ahead = object()->forward() * .7f, out = object()->right();
    reach(body, Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot, IKPoints.leftFoot, Astride ? ahead - out : Vec3{});
    reach(body, Bone::RightThigh, Bone::RightShin, Bone::RightFoot, IKPoints.rightFoot, Astride ? ahead + out : Vec3{});
}
