/*
 * Springs vehicles on rays instead of wheel shapes, and adds two helpers for an axle and for
 * driving. In each physics step a wheel casts a ray down from its middle, turns the distance into
 * a push on the body above it in the tree, and moves the visible wheel to match. The wheels keep
 * no link to each other; they meet only in the body they push. The fuller wheel also carries its
 * slip and grip from one step to the next, so its forces depend on the step before.
 */
#include "vehicles/raycast_wheels.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/wheel.hpp"
#include "platform/world.hpp"

static const Register<RaycastWheelSimple> simple("RaycastWheelSimple", [](Fields<RaycastWheelSimple>& it) {
    using W = RaycastWheelSimple;
    it.field("graphic", &W::graphic);
    it.field("radius", &W::radius);
    it.field("maxSuspension", &W::maxSuspension);
    it.field("spring", &W::spring);
    it.field("damper", &W::damper);
});
static const RegisterRecord<RaycastWheel::Grip> grips([](Fields<RaycastWheel::Grip>& it) {
    using G = RaycastWheel::Grip;
    it.field("friction", &G::friction);
    it.field("slipFriction", &G::slipFriction);
    it.field("slipVelocity", &G::slipVelocity);
    it.field("slipForce", &G::slipForce);
    it.field("stiffnessFactor", &G::stiffnessFactor);
});
static const Register<RaycastWheel> wheel("RaycastWheel", [](Fields<RaycastWheel>& it) {
    using W = RaycastWheel;
    it.field("graphic", &W::graphic);
    it.field("wheelRadius", &W::wheelRadius);
    it.field("suspensionRange", &W::suspensionRange);
    it.field("suspensionForce", &W::suspensionForce);
    it.field("suspensionDamp", &W::suspensionDamp);
    it.field("compressionFrictionFactor", &W::compressionFrictionFactor);
    it.field("frictionSmoothing", &W::frictionSmoothing);
    it.field("forward", &W::forward);
    it.field("sideways", &W::sideways);
    it.field("sidewaysDamp", &W::sidewaysDamp);
});
static const Register<AntiRoll> bar("AntiRoll", [](Fields<AntiRoll>& it) {
    it.field("WheelL", &AntiRoll::WheelL);
    it.field("WheelR", &AntiRoll::WheelR);
    it.field("antiRoll", &AntiRoll::antiRoll);
});
static const Register<Controller> hands("Controller", [](Fields<Controller>& it) {
    it.field("FL", &Controller::FL);
    it.field("FR", &Controller::FR);
    it.field("torque", &Controller::torque);
    it.field("maxAngle", &Controller::maxAngle);
});

/// What lies under a wheel; nothing of its own thing.
static bool feelGround(const Object& wheel, const Object& thing, float reach, RayHit* hit) {
    // The ray starts at the wheel's middle, so the vehicle itself must be left out, or the wheel
    // could stand on its own hull.
    return Physics::ray(wheel.position(), -wheel.up(), hit, reach, QueryLayers, Triggers::Ignore, const_cast<Object*>(&thing));
}

void RaycastWheelSimple::onPhysicsStep() {
    auto body = object()->inParents<Body>(true);
    // Without a body that takes pushes nothing is felt for, and IsGrounded keeps its last answer.
    if (!body || body->isKinematic()) return;
    RayHit hit;
    float  reach = radius + maxSuspension;
    grounded_ = feelGround(*object(), *body->object(), reach, &hit);
    if (graphic) graphic->setPosition(object()->position() - object()->up() * (grounded_ ? hit.distance - radius : maxSuspension));
    if (!grounded_) return;
    Vec3  way = body->velocityAt(hit.point), up = object()->up(), side = object()->right();
    // Measured over the whole ray, radius included: with radius 1 and suspension .2 a hit at 1.08
    // gives 1 - 1.08 / 1.2 = .1, so a spring of 100 pushes with 10.
    float pressed = 1 - hit.distance / reach;
    body->pushAt(up * (spring * pressed - damper * dot(way, up)) - side * dot(way, side), hit.point);
}

/// Newtons against what slides, for each metre a second; the more it slips, the nearer to the slipping grip.
float RaycastWheel::Resist(const Grip& grip, Hold& hold, float slides, float pressed) const {
    // The slip is the one left by the step before. Squared, it bites late: at .5 the grip has gone
    // only a quarter of the way, from 100 towards 20 just to 80.
    float now = lerp(grip.friction, grip.slipFriction, clamp01(hold.slip * hold.slip));
    now = lerp(now, pressed * now, compressionFrictionFactor);
    hold.used = frictionSmoothing > 0 ? lerp(hold.used, now, clamp01(Time::step() / frictionSmoothing)) : now;
    float force = slides * hold.used;
    // A limit of 0 counts as no limit, so a grip without one does not slip and nothing is divided
    // by zero.
    auto  share = [](float of, float most) { return most > 0 ? std::abs(of) / most : 0; };
    hold.slip = lerp(share(force, grip.slipForce), share(slides, grip.slipVelocity), grip.stiffnessFactor);
    return force;
}

void RaycastWheel::onPhysicsStep() {
    auto body = object()->inParents<Body>(true);
    if (!body || body->isKinematic()) return;
    RayHit hit;
    float  reach = wheelRadius + suspensionRange;
    Vec3   up = object()->up(), side = object()->right(), ahead = object()->forward();
    grounded_ = feelGround(*object(), *body->object(), reach, &hit);
    // The body's whole speed, signed by its heading. Driving straight, forwards or backwards, the
    // ground point moves just as fast, so the forward grip sees no slide.
    float rolls = length(body->velocity()) * (dot(body->velocity(), ahead) < 0 ? -1.f : 1.f);
    if (grounded_) {
        Vec3  way = body->velocityAt(hit.point);
        float pressed = 1 - hit.distance / reach, across = dot(way, side);
        body->pushAt(up * (suspensionForce * pressed - suspensionDamp * dot(way, up)) + ahead * Resist(forward, forwardHold_, dot(way, ahead) - rolls, pressed) -
                         side * (Resist(sideways, sidewaysHold_, across, pressed) + sidewaysDamp * across),
                     object()->position());
    }
    if (!graphic) return;
    // At 5 metres a second a radius of .5 turns 10 radians, about 573 degrees, a second; the
    // remainder keeps the angle small on long rides.
    turned_ = std::fmod(turned_ + degrees(rolls / wheelRadius) * Time::step(), 360.f);
    graphic->setPosition(object()->position() - up * (grounded_ ? hit.distance - wheelRadius : suspensionRange));
    graphic->setLocalRotation(Quat::angles(turned_, 0, 0));
}

void AntiRoll::onPhysicsStep() {
    auto body = object()->get<Body>();
    if (!body || !WheelL || !WheelR) return;
    WheelCollider::Ground ground;
    auto hangs = [&](const WheelCollider& one) {       // 0 pressed in, 1 hanging down
        // With radius .3 and travel .2, ground .4 below the middle gives (.4 - .3) / .2 = .5.
        return one.grounded(&ground) ? (-one.object()->toLocal(ground.point).y - one.Radius) / one.Travel : 1;
    };
    // Left hanging at 1 and right at .2 make .8 * 5000 = 4000: the right side is pushed up, and
    // the left one down, but only if it touches ground.
    float force = (hangs(*WheelL) - hangs(*WheelR)) * antiRoll;
    for (auto [one, push] : {std::pair{WheelL, -force}, {WheelR, force}})
        if (one->grounded()) body->pushAt(one->object()->up() * push, one->object()->position());
}

void Controller::onWake() {
    // A centre of mass below the origin makes the body harder to tip over.
    if (auto body = object()->get<Body>()) body->setCenterOfMass({0, -.5f, 0});
}

void Controller::onPhysicsStep() {
    float pedals = TouchControls::axis("Vertical") + TouchControls::axis("Fire2") - TouchControls::axis("Fire3");
    // The pedals are added up before the clamp, so stick and button together push no harder than
    // one at full.
    if (auto body = object()->get<Body>()) body->pushLocal(Forward * (std::clamp(pedals, -1.f, 1.f) * torque));
    // Neither wheel turns unless both are set.
    for (auto& front : {FL, FR})
        if (FL && FR) front->setLocalRotation(Quat::angles(0, TouchControls::axis("Horizontal") * maxAngle, 0));
}
