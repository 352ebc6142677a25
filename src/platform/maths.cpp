#include "platform/maths.hpp"

#include <cstdlib>
#include <stdexcept>
#include <string>

float moveTowards(float from, float to, float most) {
    return std::abs(to - from) <= most ? to : from + std::copysign(most, to - from);
}

Vec3 moveTowards(Vec3 from, Vec3 to, float most) {
    float far = distance(from, to);
    return far <= most || far == 0 ? to : from + (to - from) * (most / far);
}

float turnBetween(float from, float to) {
    float turn = std::fmod(to - from, 360.f);
    if (turn > 180) turn -= 360;
    if (turn < -180) turn += 360;
    return turn;
}

float lerpAngle(float from, float to, float t) {
    return from + turnBetween(from, to) * clamp01(t);
}

float moveTowardsAngle(float from, float to, float most) {
    float turn = turnBetween(from, to);
    return std::abs(turn) <= most ? to : from + std::copysign(most, turn);
}

float angleBetween(Vec3 a, Vec3 b) {
    float size = std::sqrt(dot(a, a) * dot(b, b));
    return size < 1e-15f ? 0 : degrees(std::acos(std::clamp(dot(a, b) / size, -1.f, 1.f)));
}

Vec3 onPlane(Vec3 a, Vec3 normal) {
    float size = dot(normal, normal);
    return size < 1e-12f ? a : a - normal * (dot(a, normal) / size);
}

float diceAt(Vec3 place) {
    float n = std::sin(dot(place, {12.9898f, 78.233f, 37.719f})) * 43758.5f;
    return n - std::floor(n);
}

std::optional<float> heightAt(Vec3 place, const std::array<Vec3, 3>& triangle) {
    Vec3  b = triangle[1] - triangle[0], c = triangle[2] - triangle[0], to = place - triangle[0];
    float whole = b.x * c.z - b.z * c.x, atB = (to.x * c.z - to.z * c.x) / whole, atC = (b.x * to.z - b.z * to.x) / whole;
    if (whole == 0 || atB < 0 || atC < 0 || atB + atC > 1) return {};
    return triangle[0].y + b.y * atB + c.y * atC;
}

// A critically damped spring that never passes its goal.
float smoothDamp(float from, float to, float& speed, float seconds, float step) {
    if (step <= 0) return from;
    float omega = 2 / std::max(seconds, 1e-4f), x = omega * step;
    float fall = 1 / (1 + x + .48f * x * x + .235f * x * x * x);
    float away = from - to, pull = (speed + omega * away) * step;
    speed = (speed - omega * pull) * fall;
    float now = to + (away + pull) * fall;
    if ((to > from) == (now > to)) {
        speed = 0;
        return to;
    }
    return now;
}

Vec3 smoothDamp(Vec3 from, Vec3 to, Vec3& speed, float seconds, float step) {
    return {smoothDamp(from.x, to.x, speed.x, seconds, step), smoothDamp(from.y, to.y, speed.y, seconds, step),
            smoothDamp(from.z, to.z, speed.z, seconds, step)};
}

int roundEven(float value) {
    return static_cast<int>(std::nearbyint(value));
}

Quat Quat::around(Vec3 axis, float angle) {
    Vec3 n = normalised(axis) * std::sin(radians(angle) / 2);
    return {n.x, n.y, n.z, n == Vec3{} ? 1 : std::cos(radians(angle) / 2)};
}

/// around(Up, y) * around(Right, x) * around(Forward, z), without all that is multiplied by 0: every bone turns this way.
Quat Quat::angles(Vec3 a) {
    Vec3  half = Vec3{radians(a.x), radians(a.y), radians(a.z)} / 2;
    float sx = std::sin(half.x), cx = std::cos(half.x), sy = std::sin(half.y), cy = std::cos(half.y), sz = std::sin(half.z), cz = std::cos(half.z);
    Quat  yx{cy * sx, sy * cx, -(sy * sx), cy * cx};
    return {yx.x * cz + yx.y * sz, yx.y * cz - yx.x * sz, yx.w * sz + yx.z * cz, yx.w * cz - yx.z * sz};
}

Vec3 Quat::angles() const {
    Vec3 ahead = *this * Forward;
    float level = std::hypot(ahead.x, ahead.z), pitch = std::atan2(-ahead.y, level), yaw, roll;
    if (level > 1e-5f) {
        yaw = std::atan2(ahead.x, ahead.z);
        roll = std::atan2((*this * Right).y, (*this * Up).y);
    } else {   // straight up or down: yaw and roll are one turn
        Vec3 side = *this * Right;
        yaw = std::atan2(-side.z, side.x);
        roll = 0;
    }
    auto round = [](float angle) {
        float d = std::fmod(degrees(angle) + 360, 360.f);
        return d > 359.9999f ? 0 : d;
    };
    return {round(pitch), round(yaw), round(roll)};
}

Quat Quat::looking(Vec3 forward, Vec3 up) {
    Vec3 z = normalised(forward);
    if (z == Vec3{}) return {};
    Vec3 x = normalised(cross(up, z));
    if (x == Vec3{}) x = normalised(cross(std::abs(z.y) > .9f ? Forward * -z.y : Up, z));
    Vec3 y = cross(z, x);
    float trace = x.x + y.y + z.z;
    Quat q;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        q = {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    } else if (x.x > y.y && x.x > z.z) {
        float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        q = {s / 4, (y.x + x.y) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    } else if (y.y > z.z) {
        float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        q = {(y.x + x.y) / s, s / 4, (z.y + y.z) / s, (z.x - x.z) / s};
    } else {
        float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
        q = {(z.x + x.z) / s, (z.y + y.z) / s, s / 4, (x.y - y.x) / s};
    }
    return normalised(q);
}

Quat Quat::fromTo(Vec3 from, Vec3 to) {
    Vec3 a = normalised(from), b = normalised(to);
    if (a == Vec3{} || b == Vec3{}) return {};
    if (dot(a, b) < -.99999f) return around(std::abs(a.x) < .9f ? cross(a, Right) : cross(a, Up), 180);
    Vec3 axis = cross(a, b);
    return normalised(Quat{axis.x, axis.y, axis.z, 1 + dot(a, b)});
}

static float dot(Quat a, Quat b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

Quat slerp(Quat a, Quat b, float t) {
    t = clamp01(t);
    float near = dot(a, b);
    if (near < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        near = -near;
    }
    float ka = 1 - t, kb = t;
    if (near < .9995f) {
        float angle = std::acos(near);
        ka = std::sin(ka * angle) / std::sin(angle);
        kb = std::sin(kb * angle) / std::sin(angle);
    }
    return normalised(Quat{a.x * ka + b.x * kb, a.y * ka + b.y * kb, a.z * ka + b.z * kb, a.w * ka + b.w * kb});
}

float angleBetween(Quat a, Quat b) {
    return degrees(2 * std::acos(std::min(std::abs(dot(a, b)), 1.f)));
}

Quat turnTowards(Quat from, Quat to, float most) {
    float angle = angleBetween(from, to);
    return angle <= most ? to : slerp(from, to, most / angle);
}

Colour Colour::hex(const char* text) {
    std::string s = text;
    bool good = (s.size() == 7 || s.size() == 9) && s[0] == '#' && s.find_first_not_of("0123456789abcdefABCDEF", 1) == s.npos;
    if (!good) throw std::invalid_argument("\"" + s + "\" is no colour like #rrggbb");
    auto part = [&](size_t i) { return s.size() > i ? std::stoi(s.substr(i, 2), nullptr, 16) / 255.f : 1.f; };
    return {part(1), part(3), part(5), part(7)};
}

Colour lerp(Colour a, Colour b, float t) {
    return {lerp(a.r, b.r, t), lerp(a.g, b.g, t), lerp(a.b, b.b, t), lerp(a.a, b.a, t)};
}

uint32_t packed(Colour c) {
    auto byte = [](float v) { return static_cast<uint32_t>(clamp01(v) * 255 + .5f); };
    return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}

Colour unpacked(uint32_t c) {
    auto part = [&](int bits) { return static_cast<float>(c >> bits & 255) / 255; };
    return {part(0), part(8), part(16), part(24)};
}

void Bounds::add(Vec3 p) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
}

void Bounds::add(const Bounds& other) {
    if (other.empty()) return;
    add(other.low);
    add(other.high);
}

bool Bounds::holds(Vec3 p) const {
    return p.x >= low.x && p.x <= high.x && p.y >= low.y && p.y <= high.y && p.z >= low.z && p.z <= high.z;
}
