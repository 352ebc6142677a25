#pragma once
#include "platform/physics.hpp"
#include "platform/world.hpp"

#define _GLIBCXX_MATH_H                        // <math.h> would bring in a lerp that does not clamp
#include <btBulletDynamicsCommon.h>

/// What the files of this folder share. Nobody else includes this.
namespace physics {

inline btVector3    bullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion bullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform  bullet(const Object::Pose& pose) { return btTransform(bullet(pose.turn), bullet(pose.at)); }
/// The same with its middle moved, as seen from there.
inline btTransform  moved(const btTransform& at, const btVector3& middle) { return btTransform(at.getBasis(), at * middle); }
inline Vec3         ours(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat         ours(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }
inline Object::Pose poseOf(const Object& object) { return {object.position(), object.rotation()}; }

struct Form;
struct Mass;

/// One thing in Bullet's world: a fixed collider or a trigger by itself, or a body with all its solid colliders.
struct Thing {
    virtual ~Thing() = default;

    std::unique_ptr<btCollisionObject> object;           // its user pointer leads back here
    std::vector<Form*> forms;                            // in the order of the object's shape
    Mass*              mass = nullptr;                   // none for fixed things
    bool               trigger = false;
    bool               leaving = false;                  // it meets nobody any more

    bool asleep() const { return !object->isActive(); }
    static Thing& of(const btCollisionObject* object) { return *static_cast<Thing*>(object->getUserPointer()); }
    static Thing& of(const btBroadphaseProxy* proxy) { return of(static_cast<btCollisionObject*>(proxy->m_clientObject)); }
};

/// A collider while it is switched on.
struct Form {
    explicit Form(Collider& collider);

    Collider&      collider;
    Object&        object;
    const uint32_t number;                               // in the order of switching on: pairs and answers are sorted by it
    int            layer;
    bool           waiting = false;                      // to be put in its place
    bool           reshape = true;
    bool           gone = false;
    bool           met = false;                          // somebody, at any time
    Form*          next = nullptr;                       // on the same object
    std::vector<std::pair<uint32_t, uint32_t>> touching; // the numbers of older ones, and where the touch is noted: few, so that they are quickly read
    Mass*          mass = nullptr;                       // of its body
    std::unique_ptr<Thing>            alone;             // unless it is part of its body's shape
    std::shared_ptr<btCollisionShape> shape;             // its user pointer leads back here
    Vec3           size;                                 // of its object, when the shape was made
    btVector3      middle{0, 0, 0};                      // of the shape, in metres from the object
    btTransform    inBody;                               // seen from the body's centre of mass

    Thing*      thing() const;                           // none before it has its place
    btTransform at() const;                              // in the world
    bool        ignores(const Form& other) const { return collider.ignores(other.collider); }
    void        remake();
    void        takePlace();
    static Form* on(const Ref<Collider>& collider, uint32_t number);          // none if it was switched off since
    static Form& of(const btCollisionShape* shape) { return *static_cast<Form*>(shape->getUserPointer()); }
};

/// A body while it is switched on. Bullet moves its centre of mass.
struct Mass final : Thing {
    explicit Mass(Body& body);

    Body&              body;
    Object&            carried;                          // the object that it moves
    Mass*              above = nullptr;                  // the next body up the tree
    std::vector<Form*> zones;                            // its triggers
    Object::Pose       known;                            // where Bullet and the object agree it is
    btVector3          centre{0, 0, 0};                  // of mass, in metres from the object
    bool               waiting = false, gone = false;    // waiting for its shape
    bool               inHeap = false;
    int                written = -1;                     // the last physics step that moved the object
    std::optional<Vec3> goal;                            // of Body::moveTo
    std::optional<Quat> goalTurn;
    std::unique_ptr<btCompoundShape> several;            // the shape of more than one collider

    btRigidBody& rigid() const { return static_cast<btRigidBody&>(*object); }
    bool held() const { return body.isKinematic() || (body.freeze() & Body::All) == Body::All; }
    void applyKind();                                    // what its fields say of how it moves
    void reshape();
    void place(const Object::Pose& pose);
    void goOn();                                         // to the goal of Body::moveTo
    void writeBack(int step);
    static Mass* of(const Body& body) { return body.moving_.get(); }
};

/// What stands on an object.
struct Node {
    Mass*    mass = nullptr;
    Form*    forms = nullptr;
};
Node& nodeOf(const Object& object);

// The mirror of the tree of objects
void  add(Form& form);
void  add(Mass& mass);
void  remove(std::unique_ptr<Form> form);
void  remove(std::unique_ptr<Mass> mass);
void  wait(Form& form);                                  // to be put in its place by the next settling
void  wait(Mass& mass);                                  // to be shaped anew by it
void  settle();                                          // before every query and step: Bullet learns what code changed

// Bullet's world
btDiscreteDynamicsWorld& world();
void     enter(Thing& thing);
void     leave(const std::vector<Thing*>& things);
void     tidy();                                         // after many have come
void     updateBounds(Thing& thing);                     // after it moved
void     pairAnew(Thing* thing);                         // before the next step: other layers or exceptions

// Joints
void refreshJoints();
void loosenJoints(const Mass& mass);                     // before it goes

// Who touches whom, as far as somebody wants to be told
bool minds(const Form& a, const Form& b, uint32_t hooks);
void note(Form& a, Form& b);                             // a trigger holds something
void noteContacts();                                     // before the step pushes bodies apart
void tellNotes();                                        // after it
void noteDeparture(const Form& visitor, bool onlyZones = false);       // it is switched off: whatever holds it is told
void tellDepartures(const Collider& visitor);            // at once, while it still is there
void forgetGone();
void meetAnew(const Form& visitor);                      // zones see it leave, and in the next step come

// Geometry of one shape, in its own space
bool      holds(const btCollisionShape& shape, const btVector3& point);
btVector3 nearest(const btCollisionShape& shape, const btVector3& to);
bool      overlap(const Form& a, const Form& b);
/// How far a ball gets before it meets the shape; false if it never does or touches it from the start.
bool      sweep(const btCollisionShape& shape, const btVector3& from, const btVector3& way, float radius, float& far, btVector3& normal);

}
