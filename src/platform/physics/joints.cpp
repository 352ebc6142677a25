#include "platform/physics/parts.hpp"

// Joints between bodies: an arm hangs on its shoulder, turns in it, and swings as far as a shoulder lets it.

using namespace physics;

static const Register<Joint> type("Joint", [](Fields<Joint>& it) {
    it.field("Connected", &Joint::connected);
    it.field("Anchor", &Joint::anchor);
    it.field("Axis", &Joint::axis);
    it.field("SwingAxis", &Joint::swingAxis);
    it.field("LowTwist", &Joint::lowTwist);
    it.field("HighTwist", &Joint::highTwist);
    it.field("Swing1", &Joint::swing1);
    it.field("Swing2", &Joint::swing2);
});

struct Settings {                              // what the joint was last tied by
    Ref<Body> connected;
    Vec3      anchor, axis, swingAxis;
    float     limits[4];
    bool operator==(const Settings&) const = default;
};

/// Its two ends as they lay in the objects when it was tied: turned from there, the joint is at zero.
struct physics::Link {
    Joint&      joint;
    Settings    settings{};
    Mass*       own = nullptr;
    Mass*       other = nullptr;               // none for the world
    bool        widowed = false;               // the other body is gone: it does not hang on the world instead
    btTransform ownEnd, otherEnd;              // in metres, seen from the objects
    btVector3   ownCentre, otherCentre;        // that the constraint was made for
    std::unique_ptr<btGeneric6DofSpring2Constraint> constraint;

    explicit Link(Joint& joint) : joint(joint) {}
    ~Link() { loosen(); }
    void loosen();
    void measure(const Settings& now, Mass* connected);
    void tie();
    void refresh();
};

static std::vector<Link*> links;

Joint::Joint() = default;
Joint::~Joint() = default;

void Joint::onEnable() {
    link_ = std::make_unique<Link>(*this);
    links.push_back(link_.get());              // tied before the next step, when all its fields are set
}

void Joint::onDisable() {
    std::erase(links, link_.get());
    link_.reset();
}

void Link::loosen() {
    if (!constraint) return;
    world().removeConstraint(constraint.get());
    constraint.reset();
    own->object->activate();
    pairAnew(own);
}

void Link::measure(const Settings& now, Mass* connected) {
    settings = now;
    other = connected;
    Quat      frame = Quat::looking(cross(now.axis, now.swingAxis), now.swingAxis);   // its right is the axis of the twist
    btTransform own = bullet(poseOf(this->own->carried));
    ownEnd = btTransform(bullet(frame), bullet(this->own->carried.scale() * now.anchor));
    otherEnd = other ? bullet(poseOf(other->carried)).inverse() * own * ownEnd : own * ownEnd;
}

static btTransform fromCentre(btTransform end, const btVector3& centre) {
    end.getOrigin() -= centre;
    return end;
}

void Link::tie() {
    loosen();
    ownCentre = own->centre;
    otherCentre = other ? other->centre : btVector3(0, 0, 0);
    btRigidBody& there = other ? other->rigid() : btTypedConstraint::getFixedBody();
    constraint = std::make_unique<btGeneric6DofSpring2Constraint>(there, own->rigid(), fromCentre(otherEnd, otherCentre), fromCentre(ownEnd, ownCentre));
    auto& [low, high, swing1, swing2] = settings.limits;
    constraint->setLinearLowerLimit({0, 0, 0});
    constraint->setLinearUpperLimit({0, 0, 0});
    constraint->setAngularLowerLimit({-radians(high), -radians(swing1), -radians(swing2)});   // Bullet turns the other end
    constraint->setAngularUpperLimit({-radians(low), radians(swing1), radians(swing2)});
    constraint->setOverrideNumSolverIterations(40);        // an arm does not give way under a heap of people
    world().addConstraint(constraint.get(), true);
    pairAnew(own);
}

void Link::refresh() {
    Mass* body = nodeOf(*joint.object()).mass;
    Mass* connected = joint.connected ? Mass::of(*joint.connected) : nullptr;
    if (connected) widowed = false;
    if (!body || widowed || (joint.connected && !connected)) return loosen();
    Settings now{joint.connected, joint.anchor, joint.axis, joint.swingAxis, {joint.lowTwist, joint.highTwist, joint.swing1, joint.swing2}};
    bool     same = constraint && own == body && other == connected && now == settings;
    if (same && ownCentre == own->centre && (!other || otherCentre == other->centre)) return;
    loosen();
    own = body;
    if (!same) measure(now, connected);
    tie();
}

namespace physics {

void refreshJoints() {
    for (size_t i = 0; i < links.size(); i++) links[i]->refresh();
}

void loosenJoints(const Mass& mass) {
    for (Link* link : links)
        if (link->own == &mass || link->other == &mass) {
            link->loosen();
            link->widowed = link->other == &mass;
        }
}

}
