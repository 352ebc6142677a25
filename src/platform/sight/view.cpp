#include "platform/sight/view.hpp"

#include "platform/object.hpp"

Eye::Eye(const Camera& camera) {
    auto [from, turn] = camera.object()->drawn();
    at = from;
    right = turn * Right;
    up = turn * Up;
    ahead = turn * Forward;
    Vec2 pixels = camera.size();
    high = std::tan(radians(camera.fieldOfView) / 2);
    wide = high * (camera.aspect > 0 ? camera.aspect : pixels.x / std::max(pixels.y, 1.f));
    if (!camera.mirror) return;
    Vec3 normal = camera.mirror->normal;
    at += normal * (2 * dot(normal, camera.mirror->at - at));
    for (Vec3* way : {&right, &up, &ahead}) *way += normal * (-2 * dot(normal, *way));
}

View::View(const Camera& camera, float far) {
    auto [at, right, up, ahead, wide, high] = Eye(camera);
    at_ = at;
    auto  side = [from = at](Vec3 inwards) { return Plane{normalised(inwards), -dot(normalised(inwards), from)}; };
    Plane near{ahead, -dot(ahead, at) - camera.nearPlane};
    if (camera.mirror) near = {camera.mirror->normal, -dot(camera.mirror->normal, camera.mirror->at)};
    planes_ = {near, Plane{-ahead, dot(ahead, at) + far}, side(right + ahead * wide), side(ahead * wide - right), side(up + ahead * high), side(ahead * high - up)};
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

bool View::holdsWay(Vec3 from, Vec3 to, float radius) const {
    return std::ranges::none_of(planes_, [&](const Plane& plane) { return std::max(dot(plane.normal, from), dot(plane.normal, to)) + plane.offset < -radius; });
}
