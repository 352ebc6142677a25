#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <optional>

/// Vectors, turns and colours in the town's own space: x right, y up, z forward.
/// This space is left-handed; angles are degrees, applied about z, then x, then y.
/// Positive yaw turns z toward x, positive pitch looks down.

constexpr float Pi = 3.14159265358979f;
constexpr float radians(float degrees) { return degrees * (Pi / 180); }
constexpr float degrees(float radians) { return radians * (180 / Pi); }

struct Vec2 {
    float x = 0, y = 0;

    friend constexpr Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    friend constexpr Vec2 operator/(Vec2 a, float k) { return {a.x / k, a.y / k}; }
    friend constexpr bool operator==(Vec2, Vec2) = default;
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr float& operator[](int axis) { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr float operator[](int axis) const { return axis == 0 ? x : axis == 1 ? y : z; }
    constexpr Vec3& operator+=(Vec3 b) { return *this = {x + b.x, y + b.y, z + b.z}; }
    constexpr Vec3& operator-=(Vec3 b) { return *this = {x - b.x, y - b.y, z - b.z}; }
    constexpr Vec3& operator*=(float k) { return *this = {x * k, y * k, z * k}; }

    friend constexpr Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
    friend constexpr Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
    friend constexpr Vec3 operator-(Vec3 a) { return {-a.x, -a.y, -a.z}; }
    friend constexpr Vec3 operator*(Vec3 a, float k) { return {a.x * k, a.y * k, a.z * k}; }
    friend constexpr Vec3 operator*(float k, Vec3 a) { return a * k; }
    friend constexpr Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    friend constexpr Vec3 operator/(Vec3 a, float k) { return {a.x / k, a.y / k, a.z / k}; }
    friend constexpr bool operator==(Vec3, Vec3) = default;
};

constexpr Vec3 Right{1, 0, 0}, Up{0, 1, 0}, Forward{0, 0, 1}, Ones{1, 1, 1};

constexpr float dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3  cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
inline float    length(Vec2 a) { return std::sqrt(a.x * a.x + a.y * a.y); }
inline float    length(Vec3 a) { return std::sqrt(dot(a, a)); }
inline float    distance(Vec3 a, Vec3 b) { return length(a - b); }
inline Vec3     flat(Vec3 a) { return {a.x, 0, a.z}; }
/// Nothing stays nothing.
inline Vec3     normalised(Vec3 a) { float l = length(a); return l > 1e-5f ? a / l : Vec3{}; }

/// These clamp `t` to 0..1.
inline float clamp01(float t) { return std::clamp(t, 0.f, 1.f); }
inline float lerp(float a, float b, float t) { return a + (b - a) * clamp01(t); }
inline Vec3  lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * clamp01(t); }
inline Vec2  lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * clamp01(t); }
inline float inverseLerp(float a, float b, float value) { return a == b ? 0 : clamp01((value - a) / (b - a)); }

float moveTowards(float from, float to, float most);
Vec3  moveTowards(Vec3 from, Vec3 to, float most);
float turnBetween(float from, float to);                    ///< the short way, -180 to 180
float lerpAngle(float from, float to, float t);             ///< the short way
float moveTowardsAngle(float from, float to, float most);
float angleBetween(Vec3 a, Vec3 b);                         ///< 0 to 180
Vec3  onPlane(Vec3 a, Vec3 normal);
float diceAt(Vec3 place);                                   ///< 0 to 1, always the same for a place
/// How high the triangle is above or below a place; none beside it.
std::optional<float> heightAt(Vec3 place, const std::array<Vec3, 3>& triangle);
/// Moves `from` smoothly to `to`; `speed` is kept between calls.
float smoothDamp(float from, float to, float& speed, float seconds, float step);
Vec3  smoothDamp(Vec3 from, Vec3 to, Vec3& speed, float seconds, float step);
int   roundEven(float value);                               ///< halves go to the even neighbour

struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    static Quat angles(Vec3 degrees);                       ///< about z, then x, then y
    static Quat angles(float x, float y, float z) { return angles({x, y, z}); }
    static Quat around(Vec3 axis, float degrees);
    static Quat looking(Vec3 forward, Vec3 up = Up);
    static Quat fromTo(Vec3 from, Vec3 to);

    Vec3 angles() const;                                    ///< each 0 to 360
    constexpr Quat inverse() const { return {-x, -y, -z, w}; }

    friend constexpr Quat operator*(Quat a, Quat b) {       ///< b first, then a
        return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
                a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
    }
    friend constexpr Vec3 operator*(Quat q, Vec3 v) {
        Vec3 axis{q.x, q.y, q.z}, twist = cross(axis, v) * 2;
        return v + twist * q.w + cross(axis, twist);
    }
    friend constexpr bool operator==(Quat, Quat) = default;
};

inline Quat normalised(Quat a) {
    float l = std::sqrt(a.x * a.x + a.y * a.y + a.z * a.z + a.w * a.w);
    return l < 1e-6f ? Quat{} : Quat{a.x / l, a.y / l, a.z / l, a.w / l};
}
Quat  slerp(Quat a, Quat b, float t);                       ///< the short way, `t` clamped
Quat  turnTowards(Quat from, Quat to, float mostDegrees);
float angleBetween(Quat a, Quat b);

struct Colour {
    float r = 1, g = 1, b = 1, a = 1;

    static Colour hex(const char* text);                    ///< "#rrggbb" or "#rrggbbaa"; throws on anything else
    friend constexpr Colour operator*(Colour c, float k) { return {c.r * k, c.g * k, c.b * k, c.a}; }
    friend constexpr Colour operator*(Colour c, Colour d) { return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a}; }
    friend constexpr bool operator==(Colour, Colour) = default;
};

Colour   lerp(Colour a, Colour b, float t);
uint32_t packed(Colour c);                                  ///< bytes r, g, b, a in memory order
Colour   unpacked(uint32_t c);

/// A box along the axes; empty until the first point.
struct Bounds {
    Vec3 low{1e30f, 1e30f, 1e30f}, high{-1e30f, -1e30f, -1e30f};

    bool empty() const { return low.x > high.x; }
    Vec3 middle() const { return (low + high) * .5f; }
    Vec3 size() const { return empty() ? Vec3{} : high - low; }
    void add(Vec3 point);
    void add(const Bounds& other);
    bool holds(Vec3 point) const;
};
