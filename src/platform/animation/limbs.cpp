#include "platform/ik.hpp"
#include "platform/object.hpp"

// Two bones and a goal: the triangle that every elbow and knee solves.

static void aim(Object& bone, Vec3 from, Vec3 to) { bone.setRotation(Quat::fromTo(from, to) * bone.rotation()); }

void bendLimb(Object& upper, Object& lower, Object& end, Vec3 goal, Vec3 hint, float weight) {
    if (weight <= 0) return;
    Vec3  top = upper.position(), joint = lower.position(), tip = end.position();
    float first = distance(top, joint), second = distance(joint, tip);
    goal = lerp(tip, goal, weight);

    Vec3  way = normalised(goal - top);
    float far = std::clamp(distance(goal, top), std::abs(first - second) * 1.01f + 1e-3f, (first + second) * .9995f);
    if (way == Vec3{}) way = normalised(tip - top);
    float along = (first * first - second * second + far * far) / (2 * far);
    float aside = std::sqrt(std::max(0.f, first * first - along * along));

    Vec3 side = normalised(onPlane(hint == Vec3{} ? joint - top : hint, way));
    if (side == Vec3{}) side = normalised(onPlane(upper.rotation() * Forward, way));
    aim(upper, joint - top, way * along + side * aside);
    aim(lower, end.position() - lower.position(), top + way * far - lower.position());
}
