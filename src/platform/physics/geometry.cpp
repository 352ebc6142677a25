/*
 * Finds the nearest point of a shape, tells whether a shape holds a point or overlaps another, and
 * finds where a moving ball first meets it. Points and ways are in the shape's own space, so
 * callers apply the inverse pose first. Balls and capsules are treated as a thick line, hulls by
 * their faces and meshes triangle by triangle. The sweeps share a Way that keeps the nearest hit
 * so far, so the parts of a shape can be tried in any order. Convex pairs that the quick point
 * test doesn't settle go to Bullet's GJK solver.
 */
#include "platform/physics/parts.hpp"

#include <BulletCollision/CollisionShapes/btConvexPolyhedron.h>
#include <BulletCollision/CollisionShapes/btScaledBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

// The shapes of colliders, asked by points and balls. Exact, where Bullet's general way would be some millimetres off
// on wide ground, and several times faster.

namespace physics {

// A capsule is the line between its two middles, a ball is one without length.
struct Line {
    btVector3 from, to;
    float     radius;
};

// Whatever isn't a ball is taken for a capsule, so boxes, hulls and meshes must be sorted out
// before. The half height leaves out the round ends: 1 along axis 1 gives a line from (0, -1, 0)
// to (0, 1, 0).
static Line lineOf(const btCollisionShape& shape) {
    if (shape.getShapeType() == SPHERE_SHAPE_PROXYTYPE) return {{0, 0, 0}, {0, 0, 0}, static_cast<const btSphereShape&>(shape).getRadius()};
    auto&     capsule = static_cast<const btCapsuleShape&>(shape);
    btVector3 half(0, 0, 0);
    half[capsule.getUpAxis()] = capsule.getHalfHeight();
    return {-half, half, capsule.getRadius()};
}

static btVector3 nearestOnLine(const btVector3& from, const btVector3& to, const btVector3& point) {
    btVector3 along = to - from;
    float     size = along.length2();
    // The share along the line is held to 0 to 1: on a line from x 0 to 4, a point at x 6 gives 24
    // / 16 = 1.5 and so the far end. A line without length would divide by zero.
    return size > 0 ? from + along * std::clamp((point - from).dot(along) / size, 0.f, 1.f) : from;
}

// Drops the point onto the plane and keeps it if it lies within all three edges, else takes the
// best point on an edge. The winding doesn't matter, as the normal turns with it. A triangle
// without area goes straight to its edges.
static btVector3 nearestOnTriangle(const btVector3* c, const btVector3& point) {
    btVector3 normal = (c[1] - c[0]).cross(c[2] - c[0]);
    if (float size = normal.length2(); size > 0) {
        // The normal isn't of length 1; dividing by its squared length makes up for that.
        btVector3 flat = point - normal * ((point - c[0]).dot(normal) / size);
        bool      inside = true;
        for (int i = 0; i < 3; i++) inside = inside && (c[(i + 1) % 3] - c[i]).cross(flat - c[i]).dot(normal) >= 0;
        if (inside) return flat;
    }
    btVector3 best = nearestOnLine(c[2], c[0], point);
    for (int i = 0; i < 2; i++)
        if (btVector3 other = nearestOnLine(c[i], c[i + 1], point); other.distance2(point) < best.distance2(point)) best = other;
    return best;
}

// Hands Bullet's virtual callback on to a lambda. The lambda is stored by value, so results have
// to leave it through captured references.
template<class Each> struct Triangles final : btTriangleCallback {
    Each each;
    explicit Triangles(Each each) : each(std::move(each)) {}
    void processTriangle(btVector3* corners, int, int) override { each(corners); }
};

static bool isMesh(const btCollisionShape& shape) { return shape.getShapeType() == SCALED_TRIANGLE_MESH_SHAPE_PROXYTYPE; }
static const btConvexPolyhedron* hullOf(const btCollisionShape& shape) {
    // Bullet gives a polyhedron only after the hull's polyhedral features were built. Without it
    // the hull would be taken for a capsule further on.
    return shape.getShapeType() == CONVEX_HULL_SHAPE_PROXYTYPE ? static_cast<const btConvexHullShape&>(shape).getConvexPolyhedron() : nullptr;
}

// ---- Points ----

btVector3 nearest(const btCollisionShape& shape, const btVector3& to) {
    if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE) {
        btVector3 half = static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin(), inside = to;
        // Each coordinate is held between -half and half: with a half of 1, x 3 becomes 1, and a
        // point inside stays as it is.
        inside.setMax(-half);
        inside.setMin(half);
        return inside;
    }
    btVector3 best(0, 0, 0);
    float     far = 1e30f;
    auto      look = [&](const btVector3* corners) {
        btVector3 point = nearestOnTriangle(corners, to);
        if (point.distance2(to) < far) {
            far = point.distance2(to);
            best = point;
        }
    };
    if (isMesh(shape)) {
        Triangles all(look);
        static_cast<const btConcaveShape&>(shape).processAllTriangles(&all, {-1e18f, -1e18f, -1e18f}, {1e18f, 1e18f, 1e18f});
        return best;
    }
    if (auto* hull = hullOf(shape)) {
        if (holds(shape, to)) return to;
        // Each face is cut into a fan around its first corner: five corners give the triangles 0 1
        // 2, 0 2 3 and 0 3 4.
        for (int i = 0; i < hull->m_faces.size(); i++)
            for (int k = 2; k < hull->m_faces[i].m_indices.size(); k++) {
                auto&     corner = hull->m_faces[i].m_indices;
                btVector3 corners[] = {hull->m_vertices[corner[0]], hull->m_vertices[corner[k - 1]], hull->m_vertices[corner[k]]};
                look(corners);
            }
        return best;
    }
    if (!shape.isConvex()) return {1e9f, 1e9f, 1e9f};   // an empty mesh is near nothing
    Line      line = lineOf(shape);
    btVector3 middle = nearestOnLine(line.from, line.to, to), out = to - middle;
    float     distance = out.length();
    // A point at the very middle has distance 0 and is returned here, before the division.
    return distance <= line.radius ? to : middle + out * (line.radius / distance);
}

bool holds(const btCollisionShape& shape, const btVector3& point) {
    if (auto* hull = hullOf(shape)) {
        for (int i = 0; i < hull->m_faces.size(); i++) {
            const btScalar* plane = hull->m_faces[i].m_plane;
            // Above zero is outside that face, and one such face is enough. A point on the surface
            // counts as held.
            if (point.x() * plane[0] + point.y() * plane[1] + point.z() * plane[2] + plane[3] > 0) return false;
        }
        return true;
    }
    // For the other convex shapes nearest gives a point inside back unchanged, so the exact
    // comparison is meant. Hulls returned above, which keeps holds and nearest from calling each
    // other forever.
    return shape.isConvex() && nearest(shape, point) == point;
}

// ---- Two shapes: do they overlap? ----

static bool overlap(const btConvexShape& a, const btTransform& atA, const btConvexShape& b, const btTransform& atB) {
    btGjkEpaSolver2::sResults result;
    // The solver finds no distance between shapes that already run into each other, so false means
    // overlap.
    if (!btGjkEpaSolver2::Distance(&a, atA, &b, atB, atB.getOrigin() - atA.getOrigin(), result)) return true;
    // The distance is measured without margins, and a ball's margin is its whole radius: two balls
    // of radius 0.5 with middles 0.9 apart overlap, as 0.9 <= 1.
    return result.distance <= a.getMargin() + b.getMargin();
}

static bool overlapMesh(const Form& mesh, const Form& other) {
    // Works in the mesh's space, so the triangles can be used as they come and only those around
    // the other's box are asked.
    btTransform at = mesh.at().inverseTimes(other.at());
    btVector3   low, high;
    other.shape->getAabb(at, low, high);
    bool      met = false;
    Triangles all([&](const btVector3* corners) {
        btTriangleShape triangle(corners[0], corners[1], corners[2]);
        // Bullet's default margin would count near misses as touches.
        triangle.setMargin(0);
        met = met || overlap(triangle, btTransform::getIdentity(), static_cast<const btConvexShape&>(*other.shape), at);
    });
    static_cast<const btConcaveShape&>(*mesh.shape).processAllTriangles(&all, low, high);
    return met;
}

bool overlap(const Form& a, const Form& b) {
    // One of the two must be convex; two meshes are never said to overlap.
    if (!a.shape->isConvex() || !b.shape->isConvex()) {
        if (a.shape->isConvex()) return overlapMesh(b, a);
        return b.shape->isConvex() && overlapMesh(a, b);
    }
    btTransform atA = a.at(), atB = b.at();
    // Most of what touches a zone stands well inside it.
    if (holds(*a.shape, atA.invXform(atB.getOrigin())) || holds(*b.shape, atB.invXform(atA.getOrigin()))) return true;
    return overlap(static_cast<const btConvexShape&>(*a.shape), atA, static_cast<const btConvexShape&>(*b.shape), atB);
}

// ---- A ball on its way: a point against the shape grown by the ball's radius ----

struct Way {
    // The way must have length 1: sweepBall relies on it, and far is a distance along it.
    btVector3 from, way;
    float     far;
    btVector3 normal;
    bool      met = false;

    void reach(float at, const btVector3& side) {
        // Refuses hits behind the start or beyond the best so far: after 5, a hit at 7 is dropped
        // and one at 3 takes over.
        if (at < 0 || at > far) return;
        far = at;
        normal = side;
        met = true;
    }
};

static void sweepBall(Way& go, const btVector3& middle, float radius) {
    btVector3 out = go.from - middle;
    float     along = out.dot(go.way), rest = along * along - out.length2() + radius * radius;
    if (rest < 0) return;
    // The smaller root is where the way enters. From x -5 along +x toward a ball of radius 1 at
    // the origin, along is -5, rest is 1, and it is met at 4 with normal (-1, 0, 0).
    float at = -along - std::sqrt(rest);
    go.reach(at, (out + go.way * at) / radius);
}

static void sweepLine(Way& go, const btVector3& from, const btVector3& to, float radius) {
    btVector3 axis = to - from;
    float     size = axis.length();
    if (size > 1e-6f) {
        axis /= size;
        // Taking out everything along the axis leaves a circle to hit in the plane across it.
        btVector3 out = go.from - from, way = go.way - axis * go.way.dot(axis), side = out - axis * out.dot(axis);
        float     a = way.length2(), b = side.dot(way), rest = b * b - a * (side.length2() - radius * radius);
        if (a > 1e-12f && rest >= 0) {
            float at = (-b - std::sqrt(rest)) / a, height = (out + go.way * at).dot(axis);
            // A hit on the tube counts only between the two ends; otherwise the balls at the ends
            // are tried. A way along the axis can meet only those.
            if (height >= 0 && height <= size) return go.reach(at, (side + way * at) / radius);
        }
        sweepBall(go, to, radius);
    }
    sweepBall(go, from, radius);
}

// Meets the box grown by the radius: near is the latest entry through a pair of sides, far the
// earliest exit. With half 1 and radius 0.5, a start at x -5 along +x enters at 3.5 and leaves at
// 6.5.
static void sweepBox(Way& go, const btVector3& half, float radius) {
    float near = -1e30f, far = go.far;
    int   face = 0;
    for (int i = 0; i < 3; i++) {
        float size = half[i] + radius;
        if (std::abs(go.way[i]) < 1e-12f) {
            // A way parallel to these two sides never crosses them, so it must already run between
            // them.
            if (std::abs(go.from[i]) > size) return;
            continue;
        }
        float sign = go.way[i] > 0 ? 1.f : -1.f, in = (-sign * size - go.from[i]) / go.way[i], out = (sign * size - go.from[i]) / go.way[i];
        if (in > near) {
            near = in;
            face = i;
        }
        far = std::min(far, out);
    }
    if (near > far) return;
    btVector3 at = go.from + go.way * near;
    // The grown box has square edges where the ball's reach is round, so the hit counts only above
    // the face itself. With half 1 and radius 0.5, a hit at y 1.2 goes on to the edges.
    if (std::abs(at[(face + 1) % 3]) <= half[(face + 1) % 3] && std::abs(at[(face + 2) % 3]) <= half[(face + 2) % 3]) {
        btVector3 normal(0, 0, 0);
        normal[face] = go.way[face] > 0 ? -1.f : 1.f;
        return go.reach(near, normal);
    }
    if (radius == 0) return;
    for (int axis = 0; axis < 3; axis++)       // it passes over a face at best and may still meet a round edge
        for (int edge = 0; edge < 4; edge++) {
            // The two bits choose the signs on the other axes, which gives 4 edges along each of 3
            // axes. For a unit box, edge 2 on axis 0 runs from (1, 1, -1) to (-1, 1, -1).
            btVector3 corner = half;
            if (edge & 1) corner[(axis + 1) % 3] *= -1;
            if (edge & 2) corner[(axis + 2) % 3] *= -1;
            btVector3 end = corner;
            end[axis] *= -1;
            sweepLine(go, corner, end, radius);
        }
}

static void sweepHull(Way& go, const btConvexPolyhedron& hull, float radius) {
    float     near = -1e30f, far = go.far;
    btVector3 normal;
    for (int i = 0; i < hull.m_faces.size(); i++) {
        const btScalar* plane = hull.m_faces[i].m_plane;
        btVector3       side(plane[0], plane[1], plane[2]);
        // The height above the face pushed out by the radius; a negative speed means the way goes
        // in through it. Height 4 at speed -1 enters at 4.
        float           height = go.from.dot(side) + plane[3] - radius, speed = go.way.dot(side);
        if (std::abs(speed) < 1e-12f) {
            if (height > 0) return;
        } else if (float at = -height / speed; speed > 0) far = std::min(far, at);
        else if (at > near) {
            near = at;
            normal = side;
        }
    }
    // If no face was entered, near is still far below zero and reach refuses it.
    if (near <= far) go.reach(near, normal);
}

static void sweepTriangle(Way& go, const btVector3* c, float radius) {
    btVector3 normal = (c[1] - c[0]).cross(c[2] - c[0]);
    if (normal.length2() < 1e-16f) return;
    normal.normalize();
    float speed = go.way.dot(normal);
    // Both sides can be hit, so the normal is turned against the way.
    if (speed > 0) {
        normal = -normal;
        speed = -speed;
    }
    if (speed < -1e-12f) {
        // When the ball's middle is one radius above the plane: starting 3 above it with radius
        // 0.5 and going straight down, (0.5 - 3) / -1 = 2.5.
        float     at = (radius - (go.from - c[0]).dot(normal)) / speed;
        btVector3 point = go.from + go.way * at - normal * radius;
        // The touched point must lie in the triangle; the tolerance is squared, so it allows a
        // rounding error of 0.0001.
        if (nearestOnTriangle(c, point).distance2(point) < 1e-8f) return go.reach(at, normal);
    }
    if (radius > 0)
        for (int i = 0; i < 3; i++) sweepLine(go, c[i], c[(i + 1) % 3], radius);
}

static void sweepMesh(Way& go, const btScaledBvhTriangleMeshShape& mesh, float radius) {
    // The child mesh is unscaled, so way and ball are divided by the scale, which must have no
    // zero. The ball takes the absolute value, so that mirroring doesn't turn its box inside out.
    // Triangles are scaled back before they are measured.
    btVector3 scale = mesh.getLocalScaling(), ball = btVector3(radius, radius, radius) / scale.absolute();
    bool      held = false;
    Triangles all([&](const btVector3* corners) {
        btVector3 scaled[] = {corners[0] * scale, corners[1] * scale, corners[2] * scale};
        // A ball that touches the mesh at its start gets no hit, as with convex shapes. This is
        // remembered to the end, since another triangle may already have been hit.
        held = held || (radius > 0 && nearestOnTriangle(scaled, go.from).distance2(go.from) < radius * radius);
        sweepTriangle(go, scaled, radius);
    });
    auto* shape = const_cast<btBvhTriangleMeshShape*>(mesh.getChildShape());
    shape->performConvexcast(&all, go.from / scale, (go.from + go.way * go.far) / scale, -ball, ball);
    go.met = go.met && !held;
}

// Takes in far as the longest way and gives back the distance to the hit. The normal has a meaning
// only if this returns true. A start inside a convex shape returns false and leaves both as they
// were.
bool sweep(const btCollisionShape& shape, const btVector3& from, const btVector3& way, float radius, float& far, btVector3& normal) {
    Way go{from, way, far, {}};
    if (isMesh(shape)) sweepMesh(go, static_cast<const btScaledBvhTriangleMeshShape&>(shape), radius);
    else if (!shape.isConvex()) return false;
    else if (radius > 0 ? nearest(shape, from).distance2(from) < radius * radius : holds(shape, from)) return false;
    else if (shape.getShapeType() == BOX_SHAPE_PROXYTYPE) sweepBox(go, static_cast<const btBoxShape&>(shape).getHalfExtentsWithMargin(), radius);
    else if (auto* hull = hullOf(shape)) sweepHull(go, *hull, radius);
    else {
        Line line = lineOf(shape);
        // A ball against a thick line is a point against a line thicker by the ball's radius.
        sweepLine(go, line.from, line.to, line.radius + radius);
    }
    far = go.far;
    normal = go.normal;
    return go.met;
}

}
