#pragma once
#include "platform/picture.hpp"

/// Where a camera looks from. One that shows a mirror looks out of it: its right is then our left.
struct Eye {
    Vec3  at, right, up, ahead;
    float wide, high;                          // half of what it sees of a wall 1 m ahead

    explicit Eye(const Camera& camera);
};

/// What lies in a camera's view: a pyramid with its tip at the camera, cut off at the near and far planes.
class View {
public:
    explicit View(const Camera& camera) : View(camera, camera.farPlane) {}
    View(const Camera& camera, float far);

    /// `most` shortens the view, for layers that are drawn only nearby.
    bool holds(Vec3 middle, float radius, float most = 1e30f) const;
    bool holds(const Bounds& box, float most = 1e30f) const;
    bool holdsWay(Vec3 from, Vec3 to, float radius) const;            ///< of a ball; in doubt it does
    Vec3 eye() const { return at_; }

private:
    struct Plane { Vec3 normal; float offset; };          // what is inside lies on the side of the normal
    Vec3                 at_;
    std::array<Plane, 6> planes_;                         // near, far, left, right, below, above
};
