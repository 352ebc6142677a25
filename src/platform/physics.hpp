#pragma once
#include "platform/component.hpp"
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/mesh.hpp"

#include <span>

class Body;
class Collider;
class btCollisionShape;
namespace physics {                            // how Bullet's world knows them
struct Form;
struct Mass;
struct Link;
}

/// What two colliders tell each other. The own one comes first.
struct Contact {
    Ref<Collider> own, other;
    Ref<Object>   otherObject;                 ///< of the other's body, else of the other collider
    Ref<Body>     otherBody;                   ///< none for fixed things
    Vec3          relativeVelocity;            ///< of the other, seen from the own side, before they pushed each other
    struct Point {
        Vec3 at, normal;                       ///< the normal points to the own side
    };
    std::vector<Point> points;                 ///< none between triggers

    float speed() const { return length(relativeVelocity); }
};

/// How a surface rubs and bounces. Two that touch rub by the mean of both and bounce like the livelier one.
struct PhysicsMaterial {
    float friction = 0.6f, bounce = 0;
    bool operator==(const PhysicsMaterial&) const = default;
};

/// Belongs to the nearest body on its object or above; without one it is fixed scenery.
class Collider : public Component {
public:
    Collider();
    ~Collider() override;

    bool            isTrigger() const { return trigger_; }
    PhysicsMaterial material() const { return material_; }
    void            setTrigger(bool on);
    void            setMaterial(PhysicsMaterial material);
    Ref<Body>       body() const;
    Bounds          bounds() const;
    bool            holds(Vec3 point) const;
    Vec3            closestPoint(Vec3 to) const;       ///< the point itself if inside
    /// These two pass through each other from now on, however often they are switched.
    void            ignore(Ref<Collider> other, bool on = true);
    bool            ignores(const Collider& other) const;
    /// Before its object changes its tag: zones see it leave as what it was, and then come as what it is.
    void            meetAnew();

    void onEnable() override;
    void onDisable() override;
    void onDestroy() override;

protected:
    friend struct physics::Form;
    void changed();                            ///< size or centre: counts in the next query or step
    /// In Bullet's terms, on an object of that scale; `moving` if a body carries it.
    virtual std::shared_ptr<btCollisionShape> shape(Vec3 scale, bool moving) const = 0;
    virtual Vec3 middle() const { return {}; }

private:
    bool                           trigger_ = false;
    PhysicsMaterial                material_;
    std::vector<Ref<Collider>>     ignored_;
    std::unique_ptr<physics::Form> form_;      // while switched on
};

class BoxCollider : public Collider {
public:
    Vec3 center() const { return center_; }
    Vec3 size() const { return size_; }
    void setCenter(Vec3 center);
    void setSize(Vec3 size);

private:
    std::shared_ptr<btCollisionShape> shape(Vec3 scale, bool moving) const override;
    Vec3 middle() const override { return center_; }
    Vec3 center_, size_{1, 1, 1};
};

class SphereCollider : public Collider {
public:
    Vec3  center() const { return center_; }
    float radius() const { return radius_; }
    void  setCenter(Vec3 center);
    void  setRadius(float radius);

private:
    std::shared_ptr<btCollisionShape> shape(Vec3 scale, bool moving) const override;
    Vec3  middle() const override { return center_; }
    Vec3  center_;
    float radius_ = 0.5f;
};

class CapsuleCollider : public Collider {
public:
    Vec3  center() const { return center_; }
    float radius() const { return radius_; }
    float height() const { return height_; }   ///< with both round ends
    int   direction() const { return direction_; }   ///< 0 x, 1 y, 2 z
    void  setCenter(Vec3 center);
    void  setRadius(float radius);
    void  setHeight(float height);
    void  setDirection(int axis);

private:
    std::shared_ptr<btCollisionShape> shape(Vec3 scale, bool moving) const override;
    Vec3  middle() const override { return center_; }
    Vec3  center_;
    float radius_ = 0.5f, height_ = 2;
    int   direction_ = 1;
};

/// Fixed scenery of any form; on a body its convex hull counts.
class MeshCollider : public Collider {
public:
    MeshRef mesh() const { return mesh_; }
    void    setMesh(MeshRef mesh);

private:
    std::shared_ptr<btCollisionShape> shape(Vec3 scale, bool moving) const override;
    MeshRef mesh_;
};

/// Makes its object, with all colliders on it and below down to the next body, move by force.
class Body : public Component {
public:
    enum Freeze : uint32_t { None = 0, PositionX = 2, PositionY = 4, PositionZ = 8, RotationX = 16, RotationY = 32, RotationZ = 64,
                             Position = 14, Rotation = 112, All = 126 };
    enum class Push { Force, Acceleration, Impulse, VelocityChange };
    static constexpr Vec3 ByColliders{NAN, NAN, NAN};

    Body();
    ~Body() override;

    // How it moves: nothing while it is switched off, kinematic or wholly frozen
    Vec3  velocity() const;
    Vec3  angularVelocity() const;             ///< radians a second
    void  setVelocity(Vec3 velocity);
    void  setAngularVelocity(Vec3 velocity);
    Vec3  velocityAt(Vec3 point) const;
    void  push(Vec3 amount, Push kind = Push::Force);
    void  pushLocal(Vec3 amount, Push kind = Push::Force);
    void  pushAt(Vec3 amount, Vec3 point, Push kind = Push::Force);
    void  spin(Vec3 amount, Push kind = Push::Force);
    void  spinLocal(Vec3 amount, Push kind = Push::Force);
    void  explode(float force, Vec3 from, float radius, float lift = 0, Push kind = Push::Force);
    void  moveTo(Vec3 position);               ///< in the next physics step, pushing what is in the way
    void  turnTo(Quat rotation);
    void  sleep();
    void  wake();
    bool  asleep() const;

    float    mass() const { return mass_; }
    float    drag() const { return drag_; }
    float    angularDrag() const { return angularDrag_; }
    bool     usesGravity() const { return gravity_; }
    bool     isKinematic() const { return kinematic_; }
    bool     detectsContinuously() const { return continuous_; }
    bool     detectsCollisions() const { return detects_; }
    uint32_t freeze() const { return freeze_; }      ///< reads back exactly
    Vec3     centerOfMass() const;                   ///< local
    Vec3     ownCenterOfMass() const { return center_; }
    void     setMass(float kilograms);
    void     setDrag(float drag);
    void     setAngularDrag(float drag);
    void     setUsesGravity(bool on);
    void     setKinematic(bool on);
    void     setDetectsContinuously(bool on);
    void     setDetectsCollisions(bool on);
    void     setFreeze(uint32_t axes);
    void     setCenterOfMass(Vec3 local);            ///< local, or ByColliders
    void     resetInertia();                         ///< to that of its colliders

    void onEnable() override;
    void onDisable() override;

private:
    friend struct physics::Mass;
    float    mass_ = 1, drag_ = 0, angularDrag_ = 0.05f;
    bool     gravity_ = true, kinematic_ = false, continuous_ = false, detects_ = true;
    uint32_t freeze_ = 0;
    Vec3     center_ = ByColliders;
    std::unique_ptr<physics::Mass> moving_;          // while switched on
};

/// Ties its object's body to another one, or to the world. For ragdolls: twist about `axis`, swing about the others.
class Joint : public Component {
public:
    Ref<Body> connected;
    Vec3      anchor, axis{1, 0, 0}, swingAxis{0, 1, 0};
    float     lowTwist = 0, highTwist = 0, swing1 = 0, swing2 = 0;   ///< degrees

    Joint();
    ~Joint() override;
    void onEnable() override;
    void onDisable() override;

private:
    std::unique_ptr<physics::Link> link_;
};

struct RayHit {
    Ref<Collider> collider;
    Ref<Body>     body;
    Ref<Object>   object;                      ///< of the body, else of the collider
    Vec3          point, normal;
    float         distance = 0;
};

enum class Triggers { Ignore, Count };
constexpr uint32_t QueryLayers = ~4u;          ///< layer 2 is left out, whatever mask is given

/// Questions to the physical world. A collider that holds the starting point (or touches the starting sphere) is not
/// reported; nearest first, ties in a stable order. `except` leaves out a whole tree.
class Physics {
public:
    static bool ray(Vec3 from, Vec3 direction, RayHit* hit = nullptr, float far = 1e9f, uint32_t layers = QueryLayers,
                    Triggers triggers = Triggers::Ignore, Ref<Object> except = {});
    static int  rayAll(Vec3 from, Vec3 direction, std::span<RayHit> hits, float far = 1e9f, uint32_t layers = QueryLayers,
                       Triggers triggers = Triggers::Ignore, Ref<Object> except = {});
    static bool sphere(Vec3 from, float radius, Vec3 direction, RayHit* hit = nullptr, float far = 1e9f,
                       uint32_t layers = QueryLayers, Triggers triggers = Triggers::Ignore, Ref<Object> except = {});
    static int  sphereAll(Vec3 from, float radius, Vec3 direction, std::span<RayHit> hits, float far = 1e9f,
                          uint32_t layers = QueryLayers, Triggers triggers = Triggers::Ignore, Ref<Object> except = {});
    static int  overlap(Vec3 center, float radius, std::span<Ref<Collider>> found, uint32_t layers = QueryLayers,
                        Triggers triggers = Triggers::Ignore, Ref<Object> except = {});
    static bool touches(Vec3 center, float radius, uint32_t layers = QueryLayers, Triggers triggers = Triggers::Ignore,
                        Ref<Object> except = {});

    static void ignoreLayers(int a, int b, bool on = true);
    static bool layersIgnored(int a, int b);
    static Vec3 gravity();
    static void setGravity(Vec3 gravity);
};
