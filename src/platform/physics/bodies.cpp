/*
 * Carries out what Body offers on top of Bullet. Settings live in the Body's own fields and
 * outlast being switched off; the Mass in moving_, which holds the Bullet body, exists only
 * between onEnable and onDisable. Setters store first and then have the Mass apply the change.
 * Pushes and velocities go through free, which yields nothing for a missing or held Mass, so they
 * are dropped there. Whatever depends on the centre of mass or the inertia settles waiting changes
 * before it uses them.
 */
#include "platform/heap.hpp"
#include "platform/log.hpp"
#include "platform/physics/parts.hpp"

// Bodies: what scenes set on them, and how code pushes them.

using namespace physics;

static const Register<Body> type("Body", [](Fields<Body>& it) {
    it.property("Mass", &Body::mass, &Body::setMass);
    it.property("Drag", &Body::drag, &Body::setDrag);
    it.property("AngularDrag", &Body::angularDrag, &Body::setAngularDrag);
    it.property("Gravity", &Body::usesGravity, &Body::setUsesGravity);
    it.property("Kinematic", &Body::isKinematic, &Body::setKinematic);
    it.property("Freeze", &Body::freeze, &Body::setFreeze);
    // Reads the centre as it was set, not centerOfMass(), so that ByColliders stays ByColliders
    // and is not replaced by a computed point.
    it.property("CenterOfMass", &Body::ownCenterOfMass, &Body::setCenterOfMass);
    it.property("DetectsContinuously", &Body::detectsContinuously, &Body::setDetectsContinuously);
    it.property("DetectsCollisions", &Body::detectsCollisions, &Body::setDetectsCollisions);
});

Body::Body() = default;
Body::~Body() = default;

void Body::onEnable() {
    // The second body is left without a Mass although it is switched on, so every method here has
    // to cope with an empty moving_.
    if (nodeOf(*object()).mass) return logWarning(name() + " has a body already; the second one does nothing");
    moving_ = std::make_unique<Mass>(*this);
    add(*moving_);
}

void Body::onDisable() {
    if (moving_) remove(std::move(moving_));
}

// ---- Its nature ----

template<class T> static bool set(T& field, T value, Mass* moving) {
    // An equal value skips applyKind, and the result tells the caller whether anything changed.
    if (field == value) return false;
    field = value;
    if (moving) moving->applyKind();
    return true;
}

// Zero or less becomes a gram, since Bullet takes a mass of 0 for a fixed thing.
void Body::setMass(float kilograms) { set(mass_, std::max(kilograms, .001f), moving_.get()); }
void Body::setDrag(float drag) { set(drag_, std::max(drag, 0.f), moving_.get()); }
void Body::setAngularDrag(float drag) { set(angularDrag_, std::max(drag, 0.f), moving_.get()); }
void Body::setUsesGravity(bool on) { set(gravity_, on, moving_.get()); }
void Body::setKinematic(bool on) { set(kinematic_, on, moving_.get()); }
void Body::setFreeze(uint32_t axes) { set(freeze_, axes, moving_.get()); }
void Body::setDetectsContinuously(bool on) { set(continuous_, on, moving_.get()); }
void Body::setDetectsCollisions(bool on) {
    if (!set(detects_, on, moving_.get()) || !moving_) return;
    // Bullet asks its filter only when a pair is made, so pairs that exist already must be made
    // again for the switch to count. Zones have Things of their own and need the same.
    pairAnew(moving_.get());
    for (Form* zone : moving_->zones) pairAnew(zone->thing());
}

void Body::setCenterOfMass(Vec3 local) {
    // Not compared with the old value: ByColliders is NaN, which equals nothing, itself included.
    center_ = local;
    resetInertia();
}

void Body::resetInertia() {
    if (moving_) wait(*moving_);
}

Vec3 Body::centerOfMass() const {
    // A finite x marks a centre set by hand. Without one and without a Mass there is nothing to
    // compute from, and the answer is zero.
    if (std::isfinite(center_.x) || !moving_) return std::isfinite(center_.x) ? center_ : Vec3{};
    if (moving_->waiting) settle();
    Vec3 size = object()->scale(), centre = ours(moving_->centre);
    // Bullet's centre includes the object's scale: 1 along x at scale 2 is 0.5 locally.
    return {centre.x / size.x, centre.y / size.y, centre.z / size.z};
}

// ---- Its motion ----

static btRigidBody* free(const std::unique_ptr<Mass>& moving) { return moving && !moving->held() ? &moving->rigid() : nullptr; }

Vec3 Body::velocity() const { return moving_ ? ours(moving_->rigid().getLinearVelocity()) : Vec3{}; }
Vec3 Body::angularVelocity() const { return moving_ ? ours(moving_->rigid().getAngularVelocity()) : Vec3{}; }

// The centre of mass in the world. The offset is turned but not scaled, as it includes the scale
// already.
static Vec3 middleOf(const Mass& moving) {
    return moving.carried.position() + moving.carried.rotation() * ours(moving.centre);
}

// Adds what the spin contributes: at 2 radians a second about y, a point 3 along x from the middle
// gets an extra (0, 0, -6).
Vec3 Body::velocityAt(Vec3 point) const {
    return moving_ ? velocity() + cross(angularVelocity(), point - middleOf(*moving_)) : Vec3{};
}

// One NaN or infinite component spoils the sum, so a single test covers all three.
static bool sound(Vec3 v) { return std::isfinite(dot(v, v)); }

// A body at rest may go on sleeping when it is told to rest.
void Body::setVelocity(Vec3 velocity) {
    btRigidBody* rigid = free(moving_);
    if (!rigid || !sound(velocity)) return;
    btVector3 wanted = bullet(velocity) * rigid->getLinearFactor();
    // Compared after the factor is applied; otherwise a request along a frozen axis would differ
    // each time and keep waking the body.
    if (wanted == rigid->getLinearVelocity()) return;
    rigid->setLinearVelocity(wanted);
    rigid->activate();
}

void Body::setAngularVelocity(Vec3 velocity) {
    btRigidBody* rigid = free(moving_);
    if (!rigid || !sound(velocity)) return;
    btVector3 wanted = bullet(velocity) * rigid->getAngularFactor();
    if (wanted == rigid->getAngularVelocity()) return;
    rigid->setAngularVelocity(wanted);
    rigid->activate();
}

void Body::push(Vec3 amount, Push kind) {
    btRigidBody* rigid = free(moving_);
    if (!rigid || !sound(amount) || amount == Vec3{}) return;
    // Bullet wants forces and impulses, so the mass is multiplied in: an acceleration of 3 on 2
    // kilograms is a force of 6. Forces then act over the next step, while impulses change the
    // velocity at once.
    if (kind == Push::Acceleration || kind == Push::VelocityChange) amount = amount * mass_;
    kind == Push::Force || kind == Push::Acceleration ? rigid->applyCentralForce(bullet(amount)) : rigid->applyCentralImpulse(bullet(amount));
    rigid->activate();
}

void Body::pushLocal(Vec3 amount, Push kind) { push(object()->rotation() * amount, kind); }

void Body::pushAt(Vec3 amount, Vec3 point, Push kind) {
    if (!free(moving_)) return;
    if (moving_->waiting) settle();
    if (kind == Push::Acceleration || kind == Push::VelocityChange) amount = amount * mass_;
    // The mass is in the amount by now, so only Force or Impulse is passed on; the original kind
    // would make push and spin convert it again.
    Push plain = kind == Push::Force || kind == Push::Acceleration ? Push::Force : Push::Impulse;
    push(amount, plain);
    spin(cross(point - middleOf(*moving_), amount), plain);
}

void Body::spin(Vec3 amount, Push kind) {
    btRigidBody* rigid = free(moving_);
    if (!rigid || !sound(amount) || amount == Vec3{}) return;
    if (moving_->waiting) settle();
    btVector3 wanted = bullet(amount);
    // The turning counterpart of multiplying by the mass: Bullet keeps the inverse inertia, which
    // is inverted back to get the torque.
    if (kind == Push::Acceleration || kind == Push::VelocityChange) wanted = rigid->getInvInertiaTensorWorld().inverse() * wanted;
    kind == Push::Force || kind == Push::Acceleration ? rigid->applyTorque(wanted) : rigid->applyTorqueImpulse(wanted);
    rigid->activate();
}

void Body::spinLocal(Vec3 amount, Push kind) { spin(object()->rotation() * amount, kind); }

// Weaker with the distance to its nearest point, which it also pushes, so that things tumble away.
void Body::explode(float force, Vec3 from, float radius, float lift, Push kind) {
    if (!free(moving_)) return;
    settle();
    // Stands only for a body without colliders: the first form replaces it at whatever distance,
    // later ones only if they are nearer.
    Vec3 nearest = middleOf(*moving_);
    for (Form* form : moving_->forms)
        if (Vec3 point = form->collider.closestPoint(from); form == moving_->forms[0] || distance(point, from) < distance(nearest, from)) nearest = point;
    // Falls evenly to nothing at the radius: 1 metre away with a radius of 4 leaves 0.75. A radius
    // of 0 or less means full strength at any distance.
    float strength = radius > 0 ? 1 - distance(nearest, from) / radius : 1;
    if (strength <= 0) return;
    // Lift lowers the source for the direction only, so things fly higher without being pushed
    // less.
    Vec3 away = normalised(nearest - (from - Up * lift));
    // When the source lies inside a collider, the nearest point is the source itself and gives no
    // direction without lift. The middle is tried next, then straight up.
    if (away == Vec3{}) away = normalised(middleOf(*moving_) - (from - Up * lift));
    pushAt((away == Vec3{} ? Up : away) * (force * strength), nearest, kind);
}

void Body::moveTo(Vec3 position) {
    // Only noted for the physics step, so a later call before it wins. Held bodies take a goal
    // too, as free is not asked.
    if (moving_ && sound(position)) moving_->goal = position;
}

void Body::turnTo(Quat rotation) {
    if (moving_) moving_->goalTurn = rotation;
}

void Body::sleep() {
    if (!moving_) return;
    setVelocity({});
    setAngularVelocity({});
    // Has to come last, because setting the velocities to zero wakes a body that was moving.
    moving_->object->forceActivationState(ISLAND_SLEEPING);
}

void Body::wake() {
    if (moving_) moving_->object->activate(true);
}

bool Body::asleep() const { return !moving_ || moving_->asleep(); }

void joinHeap(Body& body) {
    Mass* mass = Mass::of(body);
    // The exchange sets the flag and returns the old one, so joining twice does nothing. Two
    // bodies of the heap no longer meet, but pairs made earlier last until they are made anew.
    if (!mass || std::exchange(mass->inHeap, true)) return;
    pairAnew(mass);
    for (Form* zone : mass->zones) pairAnew(zone->thing());
}

bool isInHeap(const Body& body) {
    Mass* mass = Mass::of(body);
    return mass && mass->inHeap;
}
