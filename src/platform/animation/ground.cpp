#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

// Feet on steps, kerbs and slopes.

constexpr float Highest = .35f;                // metres: what is higher is no step
constexpr float Steepest = 30, Speed = 1.5f;   // degrees; metres a second

void FullBodyIK::findGround() {
    static const uint32_t ground = QueryLayers & ~layerMask({"Water", "CharacterCollider", "VisualEffect", "Player"});
    Object& body = *animator_->object();
    for (int i : {0, 1}) {
        Sole wanted;
        auto foot = animator_->bone(i ? Bone::RightFoot : Bone::LeftFoot);
        Vec3 from = foot->position();
        from.y = body.position().y + Highest;
        RayHit hit;
        if (feetOnGround && Physics::ray(from, -Up, &hit, 2 * Highest, ground, Triggers::Ignore, &body)) {
            wanted.lift = (hit.point.y - body.position().y) * weight;
            wanted.tilt = slerp({}, turnTowards({}, Quat::fromTo(Up, hit.normal), Steepest), weight);
        }
        soles_[i].lift = moveTowards(soles_[i].lift, wanted.lift, Speed * Time::step());
        soles_[i].tilt = slerp(soles_[i].tilt, wanted.tilt, 10 * Time::step());
    }
}
