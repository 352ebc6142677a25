#include "platform/wheel.hpp"

#include "platform/world.hpp"

// Wheels feel for the ground below them and push their body away from it.

static const Register<WheelCollider> type("WheelCollider", [](Fields<WheelCollider>& it) {
    it.field("Radius", &WheelCollider::Radius);
    it.field("Mass", &WheelCollider::Mass);
    it.field("Travel", &WheelCollider::Travel);
    it.field("Spring", &WheelCollider::Spring);
    it.field("Damper", &WheelCollider::Damper);
    it.field("TargetPosition", &WheelCollider::TargetPosition);
    it.field("ForwardFriction", &WheelCollider::ForwardFriction);
    it.field("SidewaysFriction", &WheelCollider::SidewaysFriction);
    it.stepOrder(-5);                          // who drives asks them in the same step
});

constexpr int SharesLast = 50;                 // physics steps

bool WheelCollider::grounded(Ground* hit) const {
    if (hit) *hit = ground_;
    return ground_.collider != nullptr;
}

float WheelCollider::rpm() const { return spin_ * 60 / (2 * Pi); }

void WheelCollider::pose(Vec3* position, Quat* rotation) const {
    if (position) *position = object()->position() - object()->up() * hangs_;
    if (rotation) *rotation = object()->rotation() * Quat::angles(0, SteerAngle, 0) * Quat::angles(turned_, 0, 0);
}

/// Shares that keep the body level: together its whole weight, and in balance about its centre of mass.
void WheelCollider::takeShare(const Body& body) {
    if (World::physicsSteps() - shared_ < SharesLast) return;
    shared_ = World::physicsSteps();
    auto  from = [&](const WheelCollider& wheel) { return body.object()->toLocal(wheel.object()->position()) - body.centerOfMass(); };
    float count = 0, x = 0, z = 0, xx = .001f, xz = 0, zz = .001f;
    for (auto& wheel : body.object()->allInChildren<WheelCollider>()) {
        Vec3 at = from(*wheel);
        count++, x += at.x, z += at.z, xx += at.x * at.x, xz += at.x * at.z, zz += at.z * at.z;
    }
    Vec3  even{xx * zz - xz * xz, xz * z - x * zz, x * xz - xx * z}, own = from(*this);
    float all = count * even.x + x * even.y + z * even.z;
    share_ = all > 0 ? std::max(body.mass() * (even.x + even.y * own.x + even.z * own.z) / all, 0.f) : body.mass() / count;
}

bool WheelCollider::feel(Vec3 from, Vec3 down, const Body& body, RayHit& below) const {
    uint32_t layers = QueryLayers;
    for (int layer = 0; layer < 32; layer++)
        if (Physics::layersIgnored(object()->layer(), layer)) layers &= ~(1u << layer);
    return Physics::ray(from, down, &below, Travel + Radius, layers, Triggers::Ignore, Ref<Object>(body.object()));
}

float WheelCollider::hangsNow() const {
    auto   body = object()->inParents<Body>();
    auto   [from, turn] = object()->drawn();
    RayHit below;
    return body && feel(from, turn * -Up, *body, below) ? std::clamp(below.distance - Radius, 0.f, Travel) : Travel;
}

void WheelCollider::onPhysicsStep() {
    auto  body = object()->inParents<Body>();
    float step = Time::step();
    ground_ = {};
    turned_ = std::fmod(turned_ + degrees(spin_) * step, 360.f);
    if (!body || body->isKinematic()) return;
    takeShare(*body);

    Vec3   up = object()->up();
    RayHit below;
    float  before = std::exchange(hangs_, Travel);
    if (feel(object()->position(), -up, *body, below)) {
        hangs_ = std::clamp(below.distance - Radius, 0.f, Travel);
        float pressed = 1 - hangs_ / Travel, speed = (before - hangs_) / step, most = share_ * std::abs(speed) / step;
        ground_.collider = below.collider;
        ground_.point = below.point;
        ground_.normal = below.normal;
        ground_.force = std::max(share_ * length(Physics::gravity()) + Spring * Travel * (pressed - TargetPosition) + std::clamp(Damper * speed, -most, most), 0.f);
        body->pushAt(up * ground_.force, below.point);
    }
    roll(*body, step);
}

void WheelCollider::roll(Body& body, float step) {
    float inertia = Mass * Radius * Radius / 2, drive = MotorTorque / Radius, brake = BrakeTorque / Radius;
    auto  slow = [&](float by) { spin_ -= std::clamp(spin_, -by, by); };
    if (!ground_.collider || (ForwardFriction <= 0 && SidewaysFriction <= 0)) {
        spin_ += MotorTorque / inertia * step;
        slow(BrakeTorque / inertia * step);
        return;
    }
    Vec3 ahead = object()->rotation() * (Quat::angles(0, SteerAngle, 0) * Forward), under;
    if (auto other = ground_.collider->body()) under = other->velocityAt(ground_.point);
    ground_.forward = normalised(ahead - ground_.normal * dot(ahead, ground_.normal));
    ground_.sideways = cross(ground_.normal, ground_.forward);
    Vec3  way = body.velocityAt(ground_.point) - under;
    float along = dot(way, ground_.forward), aside = dot(way, ground_.sideways), stop = share_ / step;

    // What it would take to go where the wheel points, as far as the tyre holds.
    float wanted = drive - std::clamp(along * stop, -brake, brake), held = std::clamp(wanted, -ForwardFriction * ground_.force, ForwardFriction * ground_.force);
    float across = std::clamp(-aside * stop * .5f, -SidewaysFriction * ground_.force, SidewaysFriction * ground_.force);
    body.pushAt(ground_.forward * held + ground_.sideways * across, ground_.point);
    spin_ = along / Radius + (wanted - held) * Radius / inertia * step;
    if (brake > 0 && wanted != held) slow(BrakeTorque / inertia * step);       // it locks
    ground_.forwardSlip = (spin_ * Radius - along) / std::max(std::abs(along), 1.f);
    ground_.sidewaysSlip = aside / std::max(length(way), 1.f);
}
