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
    tip->setRotation(goal->rotation());
}

void VehicleBaseIK::onLateStep() {
    constexpr float flesh = .1f;               // of a body's hips above what it sits on
    if (!ikActive || !RiderAnimator || !RiderAnimator->posed()) return;
    Animator& body = *RiderAnimator;
    if (auto hips = body.bone(Bone::Hips); Cushion && hips)
        object()->move(Cushion->position() + Cushion->up() * (flesh * object()->scale().y) - hips->position());
    reach(body, Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand, IKPoints.leftHand);
    reach(body, Bone::RightArm, Bone::RightForearm, Bone::RightHand, IKPoints.rightHand);
    Vec3 ahead = object()->forward() * .7f, out = object()->right();
    reach(body, Bone::LeftThigh, Bone::LeftShin, Bone::LeftFoot, IKPoints.leftFoot, Astride ? ahead - out : Vec3{});
    reach(body, Bone::RightThigh, Bone::RightShin, Bone::RightFoot, IKPoints.rightFoot, Astride ? ahead + out : Vec3{});
}
