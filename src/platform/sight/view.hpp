#pragma once
#include "platform/picture.hpp"

/// What lies in a camera's view: a pyramid with its tip at the camera, cut off at the near and far planes.
class View {
public:
    View(const Camera& camera, Vec2 pixels) : View(camera, pixels, camera.farPlane) {}
    View(const Camera& camera, Vec2 pixels, float far);

    /// `most` shortens the view, for layers that are drawn only nearby.
    bool holds(Vec3 middle, float radius, float most = 1e30f) const;
    bool holds(const Bounds& box, float most = 1e30f) const;
    Vec3 eye() const { return at_; }

private:
    struct Plane { Vec3 normal; float offset; };          // what is inside lies on the side of the normal
    Vec3                 at_;
    std::array<Plane, 6> planes_;                         // near, far, left, right, below, above
};
