/*
 * Registers the material and the collider kinds with their properties, and carries changes over to
 * the physics side. A collider has a form from onEnable until onDisable, so a setter stores its
 * value first and goes on to the form if there is one. Changes of shape or trigger are queued
 * through wait, while a material may be written straight to the Bullet object. Bounds, holds and
 * closestPoint ask for a shape by the current scale instead of using the form.
 */
#include "platform/physics/parts.hpp"
#include "platform/scenes.hpp"
#include "platform/picture.hpp"

// Colliders: what scenes set on them, and what others may ask of one.

using namespace physics;

// A material is a plain record: a collider takes notice of new values only when a whole material
// goes through setMaterial.
static const RegisterRecord<PhysicsMaterial> material([](Fields<PhysicsMaterial>& it) {
    it.field("Friction", &PhysicsMaterial::friction);
    it.field("Bounce", &PhysicsMaterial::bounce);
});

static const Register<Collider> collider("Collider", [](Fields<Collider>& it) {
    it.property("Trigger", &Collider::isTrigger, &Collider::setTrigger);
    it.property("Material", &Collider::material, &Collider::setMaterial);
});

static const Register<BoxCollider, Collider> box("BoxCollider", [](Fields<BoxCollider>& it) {
    it.property("Center", &BoxCollider::center, &BoxCollider::setCenter);
    it.property("Size", &BoxCollider::size, &BoxCollider::setSize);
});

static const Register<SphereCollider, Collider> sphere("SphereCollider", [](Fields<SphereCollider>& it) {
    it.property("Center", &SphereCollider::center, &SphereCollider::setCenter);
    it.property("Radius", &SphereCollider::radius, &SphereCollider::setRadius);
});

static const Register<CapsuleCollider, Collider> capsule("CapsuleCollider", [](Fields<CapsuleCollider>& it) {
    it.property("Center", &CapsuleCollider::center, &CapsuleCollider::setCenter);
    it.property("Radius", &CapsuleCollider::radius, &CapsuleCollider::setRadius);
    it.property("Height", &CapsuleCollider::height, &CapsuleCollider::setHeight);
    it.property("Direction", &CapsuleCollider::direction, &CapsuleCollider::setDirection);
});

static const Register<MeshCollider, Collider> mesh("MeshCollider", [](Fields<MeshCollider>& it) {
    it.property("Mesh", &MeshCollider::mesh, &MeshCollider::setMesh);
});

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::onEnable() {
    form_ = std::make_unique<Form>(*this);
    add(*form_);
}

void Collider::onDisable() { remove(std::move(form_)); }

void Collider::onDestroy() {
    // Told now, while this collider still exists: tell passes over a departure whose visitor is
    // gone.
    if (!object()->scene()->ends()) tellDepartures(*this);
}

void Collider::meetAnew() {
    // The member hides the free function of the same name, hence the qualifier.
    if (form_) physics::meetAnew(*form_);
}

void Collider::changed() {
    if (!form_) return;
    form_->reshape = true;
    wait(*form_);
}

void Collider::setTrigger(bool on) {
    if (trigger_ == on) return;
    trigger_ = on;
    // The shape stays the same, so reshape isn't set, unlike in changed.
    if (form_) wait(*form_);
}

void Collider::setMaterial(PhysicsMaterial material) {
    if (material_ == material) return;
    material_ = material;
    if (!form_ || !form_->thing()) return;
    // Bullet keeps friction and restitution per object, not per child shape, so writing them here
    // would change the other forms as well.
    if (form_->mass && !form_->alone && form_->mass->forms.size() > 1) return wait(*form_->mass);
    form_->thing()->object->setFriction(material.friction);
    form_->thing()->object->setRestitution(material.bounce);
}

// Takes the first enabled body on the way up through the parents; a switched-off one is passed
// over, even on the collider's own object.
Ref<Body> Collider::body() const {
    for (const Object* at = object(); at; at = at->parent().get())
        if (auto body = at->get<Body>(); body && body->enabled()) return body;
    return nullptr;
}

// Both colliders list each other, so either can answer ignores. The early return keeps duplicates
// out.
void Collider::ignore(Ref<Collider> other, bool on) {
    if (on == ignores(*other)) return;
    if (on) {
        ignored_.push_back(other);
        other->ignored_.push_back(this);
    } else {
        std::erase(ignored_, other);
        std::erase(other->ignored_, Ref<Collider>(this));
    }
    for (Collider* one : {this, other.get()})
        if (one->form_) pairAnew(one->form_->thing());
}

bool Collider::ignores(const Collider& other) const {
    return !ignored_.empty() && std::find(ignored_.begin(), ignored_.end(), &other) != ignored_.end();
}

// ---- Where it is: also while it is switched off ----

static btTransform placeOf(const Object& object, Vec3 middle) {
    // The middle is scaled before the pose applies: (1, 0, 0) under a scale of 2 becomes (2, 0,
    // 0).
    return moved(bullet(poseOf(object)), bullet(object.scale() * middle));
}

Bounds Collider::bounds() const {
    btVector3 low, high;
    shape(object()->scale(), body().alive())->getAabb(placeOf(*object(), middle()), low, high);
    return {ours(low), ours(high)};
}

bool Collider::holds(Vec3 point) const {
    return physics::holds(*shape(object()->scale(), body().alive()), placeOf(*object(), middle()).invXform(bullet(point)));
}

// Goes into the shape's space and back. A point inside a solid shape comes back itself, while a
// mesh gives a point on its surface.
Vec3 Collider::closestPoint(Vec3 to) const {
    btTransform at = placeOf(*object(), middle());
    return ours(at * nearest(*shape(object()->scale(), body().alive()), at.invXform(bullet(to))));
}

// ---- The kinds ----

void BoxCollider::setCenter(Vec3 center) { center_ = center; changed(); }
void BoxCollider::setSize(Vec3 size) { size_ = size; changed(); }
void SphereCollider::setCenter(Vec3 center) { center_ = center; changed(); }
void SphereCollider::setRadius(float radius) { radius_ = radius; changed(); }
void CapsuleCollider::setCenter(Vec3 center) { center_ = center; changed(); }
void CapsuleCollider::setRadius(float radius) { radius_ = radius; changed(); }
void CapsuleCollider::setHeight(float height) { height_ = height; changed(); }
// An axis out of range is clamped, not refused: 5 becomes 2.
void CapsuleCollider::setDirection(int axis) { direction_ = std::clamp(axis, 0, 2); changed(); }
