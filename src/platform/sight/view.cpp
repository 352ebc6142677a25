#include "platform/sight/view.hpp"

#include "platform/object.hpp"

View::View(const Camera& camera, Vec2 pixels, float far) {
    const Object& object = *camera.object();
    auto [at, turn] = object.drawn();
    at_ = at;
    float high = std::tan(radians(camera.fieldOfView) / 2), wide = high * pixels.x / std::max(pixels.y, 1.f);
    Vec3  ahead = turn * Forward, right = turn * Right, up = turn * Up;
    auto  side = [&](Vec3 inwards) { return Plane{normalised(inwards), -dot(normalised(inwards), at)}; };
    planes_ = {Plane{ahead, -dot(ahead, at) - camera.nearPlane}, Plane{-ahead, dot(ahead, at) + far},
               side(right + ahead * wide), side(ahead * wide - right), side(up + ahead * high), side(ahead * high - up)};
}

bool View::holds(Vec3 middle, float radius, float most) const {
    for (const Plane& plane : planes_)
        if (dot(plane.normal, middle) + plane.offset < -radius) return false;
    return most > 1e29f || distance(middle, at_) - radius < most;
}

bool View::holds(const Bounds& box, float most) const {
    if (box.empty()) return false;
    for (const Plane& plane : planes_) {
        Vec3 innermost{plane.normal.x > 0 ? box.high.x : box.low.x, plane.normal.y > 0 ? box.high.y : box.low.y,
                       plane.normal.z > 0 ? box.high.z : box.low.z};
        if (dot(plane.normal, innermost) + plane.offset < 0) return false;
    }
    if (most > 1e29f) return true;
    Vec3 nearest{std::clamp(at_.x, box.low.x, box.high.x), std::clamp(at_.y, box.low.y, box.high.y), std::clamp(at_.z, box.low.z, box.high.z)};
    return distance(nearest, at_) < most;
}
