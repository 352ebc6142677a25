#include "platform/physics/parts.hpp"

#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>

// What Bullet is given for each kind of collider.

using namespace physics;

constexpr float Least = 0.001f;                // metres; thinner things fall through everything

static Vec3 positive(Vec3 v) { return {std::max(std::abs(v.x), Least), std::max(std::abs(v.y), Least), std::max(std::abs(v.z), Least)}; }

std::shared_ptr<btCollisionShape> BoxCollider::shape(Vec3 scale, bool) const {
    return std::make_shared<btBoxShape>(bullet(positive(scale * size_) * .5f));
}

std::shared_ptr<btCollisionShape> SphereCollider::shape(Vec3 scale, bool) const {
    Vec3 s = positive(scale);
    return std::make_shared<btSphereShape>(std::max(Least, radius_ * std::max({s.x, s.y, s.z})));
}

std::shared_ptr<btCollisionShape> CapsuleCollider::shape(Vec3 scale, bool) const {
    Vec3  s = positive(scale);
    float radius = std::max(Least, radius_ * std::max(s[(direction_ + 1) % 3], s[(direction_ + 2) % 3]));
    float straight = std::max(Least, height_ * s[direction_] - 2 * radius);
    if (direction_ == 0) return std::make_shared<btCapsuleShapeX>(radius, straight);
    if (direction_ == 2) return std::make_shared<btCapsuleShapeZ>(radius, straight);
    return std::make_shared<btCapsuleShape>(radius, straight);
}

// ---- Meshes: what is costly is made once for each and shared ----

struct SharedMesh {
    MeshRef                                 mesh;
    btTriangleIndexVertexArray              triangles;
    std::unique_ptr<btBvhTriangleMeshShape> fixed;
    btConvexHullShape                       hull;
};

// Kept for as long as anybody else has the mesh.
static std::shared_ptr<SharedMesh> shared(const MeshRef& mesh) {
    static auto& known = *new std::map<const Mesh*, std::shared_ptr<SharedMesh>>;
    if (auto found = known.find(mesh.get()); found != known.end()) return found->second;
    std::erase_if(known, [](auto& one) { return one.second.use_count() == 1 && one.second->mesh.use_count() == 1; });
    auto made = std::make_shared<SharedMesh>();
    made->mesh = mesh;
    known[mesh.get()] = made;
    return made;
}

static void makeFixed(SharedMesh& one) {
    if (one.fixed) return;
    btIndexedMesh part;
    part.m_numTriangles = static_cast<int>(one.mesh->indices.size() / 3);
    part.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(one.mesh->indices.data());
    part.m_triangleIndexStride = 3 * sizeof(uint32_t);
    part.m_numVertices = static_cast<int>(one.mesh->vertices.size());
    part.m_vertexBase = reinterpret_cast<const unsigned char*>(one.mesh->vertices.data());
    part.m_vertexStride = sizeof(Vertex);
    one.triangles.addIndexedMesh(part);
    one.fixed = std::make_unique<btBvhTriangleMeshShape>(&one.triangles, true);
    one.fixed->setMargin(0);                   // else all things stand four centimetres above it
}

static void makeHull(SharedMesh& one) {
    if (one.hull.getNumPoints()) return;
    for (auto& vertex : one.mesh->vertices) one.hull.addPoint(bullet(vertex.at), false);
    one.hull.optimizeConvexHull();
}

// What a scene is built of is made ready while it sleeps, a little each frame: all of it wakes in one.
void MeshCollider::setMesh(MeshRef mesh) {
    mesh_ = std::move(mesh);
    changed();
    if (mesh_ && mesh_->indices.size() >= 3 && !active() && !object()->isTemplate() && !body()) makeFixed(*shared(mesh_));
}

std::shared_ptr<btCollisionShape> MeshCollider::shape(Vec3 scale, bool moving) const {
    if (!mesh_ || mesh_->indices.size() < 3) return std::make_shared<btEmptyShape>();
    auto source = shared(mesh_);
    if (!moving) {
        makeFixed(*source);
        return {new btScaledBvhTriangleMeshShape(source->fixed.get(), bullet(scale)), [source](auto* shape) { delete shape; }};
    }
    makeHull(*source);
    auto hull = std::make_shared<btConvexHullShape>();
    for (int i = 0; i < source->hull.getNumPoints(); i++) hull->addPoint(source->hull.getUnscaledPoints()[i] * bullet(scale), false);
    hull->setMargin(Least);
    hull->recalcLocalAabb();
    hull->initializePolyhedralFeatures();
    return hull;
}
