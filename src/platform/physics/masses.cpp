/*
 * Builds the btRigidBody that stands for a Body and carries poses both ways between it and the
 * object. The constructor starts with an empty shape; reshape() later joins the colliders' shapes,
 * finds the centre of mass and enters the body into the world. Bullet moves the centre of mass
 * while the object has its own origin, so place() adds the offset and writeBack() takes it off
 * again. Both keep known as the pose on which the two sides last agreed.
 */
#include "platform/log.hpp"
#include "platform/physics/parts.hpp"

// A body's shape, weight and place, between its object and Bullet.

namespace physics {

Mass::Mass(Body& body) : body(body), carried(*body.object()), known(poseOf(carried)) {
    static btEmptyShape nothing;
    object = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, &nothing, {1, 1, 1}));
    object->setUserPointer(static_cast<Thing*>(this));
    mass = this;
    rigid().setSleepingThresholds(.15f, .3f);
    rigid().setCenterOfMassTransform(bullet(known));
    applyKind();
}

// Bullet's damping is a share lost in a second; ours slows by drag times the speed.
static float damping(float drag) {
    // Bullet multiplies the speed by (1 - damping) to the power of the step, so the power of 1 /
    // step below leaves 1 - drag * step for each step. With a step of 0.02 and a drag of 1 that is
    // 0.98 a step, about 0.364 a second, and a damping of 0.636.
    float step = Time::physicsStep();
    return 1 - std::pow(std::max(1 - drag * step, 0.f), 1 / step);
}

void Mass::applyKind() {
    btRigidBody& rigid = this->rigid();
    bool         still = held();
    btVector3    inertia(0, 0, 0);
    if (!still && object->getCollisionShape()->getShapeType() != EMPTY_SHAPE_PROXYTYPE)
        object->getCollisionShape()->calculateLocalInertia(body.mass(), inertia);
    else if (!still) inertia = btVector3(1, 1, 1) * (body.mass() * .1f);
    rigid.setMassProps(still ? 0 : body.mass(), inertia);
    bool mixed = std::any_of(forms.begin(), forms.end(), [&](Form* one) { return one->collider.material() != forms[0]->collider.material(); });
    // Comes after setMassProps(), which sets Bullet's static flag for a mass of 0; this replaces
    // all the flags, so a held body ends up kinematic instead.
    rigid.setCollisionFlags((still ? btCollisionObject::CF_KINEMATIC_OBJECT : 0) | (mixed ? btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK : 0));
    rigid.updateInertiaTensor();

    auto free = [&](uint32_t axis) { return body.freeze() & axis ? 0.f : 1.f; };
    rigid.setLinearFactor({free(Body::PositionX), free(Body::PositionY), free(Body::PositionZ)});
    rigid.setAngularFactor({free(Body::RotationX), free(Body::RotationY), free(Body::RotationZ)});
    rigid.setLinearVelocity(still ? btVector3(0, 0, 0) : rigid.getLinearVelocity() * rigid.getLinearFactor());
    rigid.setAngularVelocity(still ? btVector3(0, 0, 0) : rigid.getAngularVelocity() * rigid.getAngularFactor());
    rigid.setInterpolationWorldTransform(rigid.getWorldTransform());
    rigid.setDamping(damping(body.drag()), damping(body.angularDrag()));
    btVector3 low, high;
    object->getCollisionShape()->getAabb(btTransform::getIdentity(), low, high);
    btVector3 size = high - low;
    // Half the thinnest side: a shape 0.6 across is swept once it goes farther than 0.3 in a step,
    // with a ball of 0.24. Zero switches the sweep off.
    float     thin = body.detectsContinuously() ? size[size.minAxis()] / 2 : 0;   // farther than that in a step, and it might pass a wall
    rigid.setCcdMotionThreshold(thin);
    rigid.setCcdSweptSphereRadius(thin * .8f);
    rigid.setFlags(body.usesGravity() ? 0 : BT_DISABLE_WORLD_GRAVITY);
    rigid.setGravity(body.usesGravity() ? world().getGravity() : btVector3(0, 0, 0));
    rigid.activate(true);
}

// A single collider is the body's shape itself: walking people are all like that, and Bullet is fastest with it.
void Mass::reshape() {
    waiting = false;
    btTransform objectAt = bullet(poseOf(carried));
    btVector3   middle(0, 0, 0);
    float       whole = 0;
    for (Form* form : forms) {
        form->inBody = objectAt.inverseTimes(moved(bullet(poseOf(form->object)), form->middle));
        btVector3 low, high;
        form->shape->getAabb(btTransform::getIdentity(), low, high);
        btVector3 size = high - low;
        // A form counts by the volume of its bounding box: 1 at x = 0 and 3 at x = 2 put the
        // middle at 6 / 4 = 1.5.
        float     volume = size.x() * size.y() * size.z();
        middle += form->inBody.getOrigin() * volume;
        whole += volume;
    }
    Vec3 own = body.ownCenterOfMass();
    centre = std::isfinite(own.x) ? bullet(carried.scale() * own) : whole > 0 ? middle / whole : btVector3(0, 0, 0);
    for (Form* form : forms) form->inBody.getOrigin() -= centre;

    static btEmptyShape nothing;
    btCollisionShape* shape = &nothing;
    // The shape can serve directly only if its middle falls on the centre of mass, which is
    // Bullet's origin, here within a hundredth of a millimetre; otherwise a compound carries the
    // offset.
    if (forms.size() == 1 && &forms[0]->object == &carried && forms[0]->inBody.getOrigin().length2() < 1e-10f) shape = forms[0]->shape.get();
    else if (!forms.empty()) {
        if (!several) several = std::make_unique<btCompoundShape>(forms.size() > 8);
        while (several->getNumChildShapes()) several->removeChildShapeByIndex(several->getNumChildShapes() - 1);
        for (Form* form : forms) several->addChildShape(form->inBody, form->shape.get());
        shape = several.get();
    }

    bool entered = object->getBroadphaseHandle();
    // Bullet picks the algorithm of a pair by the types of both shapes, so another type needs new
    // pairs.
    if (entered && shape->getShapeType() != object->getCollisionShape()->getShapeType()) pairAnew(this);
    object->setCollisionShape(shape);
    PhysicsMaterial material = forms.empty() ? PhysicsMaterial{} : forms[0]->collider.material();
    object->setFriction(material.friction);
    object->setRestitution(material.bounce);
    applyKind();
    known = poseOf(carried);
    place(known);
    if (!entered) enter(*this);
}

void Mass::place(const Object::Pose& pose) {
    known = pose;
    btTransform at = moved(bullet(pose), centre);
    rigid().setCenterOfMassTransform(at);
    rigid().setInterpolationWorldTransform(at);   // code puts things somewhere at once, without pushing
    rigid().activate(true);
    if (object->getBroadphaseHandle() && !forms.empty()) updateBounds(*this);      // people out of sight have no form, and meet nobody
}

void Mass::goOn() {
    if (!goal && !goalTurn) return;
    Object::Pose pose{goal.value_or(known.at), goalTurn.value_or(known.turn)};
    // Read before place(), which sets both transforms alike and so leaves a held body no speed.
    // With it, 0.1 in a step of 0.02 becomes 5 a second.
    btTransform  before = object->getWorldTransform();
    place(pose);
    if (held()) rigid().setInterpolationWorldTransform(before);   // Bullet takes its speed from the way between the two
    carried.setPose(pose.at, pose.turn);
    // Read back from the object, since follow() compares exactly and a rounding on the way would
    // look like a move by code.
    known = poseOf(carried);
    goal = {};
    goalTurn = {};
}

void Mass::writeBack(int step) {
    if (written == step) return;
    if (above) above->writeBack(step);         // it drags this one along
    bool dragged = above && above->written == step;
    if (!dragged && (held() || asleep())) return;
    // Marked before held() is asked, so that bodies farther down learn that this one was dragged,
    // though a held body takes no pose from Bullet.
    written = step;
    if (held()) return;
    btTransform at = object->getWorldTransform();
    btQuaternion turn = at.getRotation();
    at.getOrigin() -= at.getBasis() * centre;
    if (!std::isfinite(at.getOrigin().length2() + turn.length2())) {
        logOnce(carried.name() + " was pushed beyond all numbers and starts anew where it last was");
        rigid().clearForces();
        rigid().setLinearVelocity({0, 0, 0});
        rigid().setAngularVelocity({0, 0, 0});
        return place(known);
    }
    carried.setPose(ours(at.getOrigin()), ours(turn));
    known = poseOf(carried);
    updateBounds(*this);
}

}
