#pragma once
#include "platform/maths.hpp"

/// Where something goes, how it is turned, stretched and mirrored: its three axes and its origin.
struct Placing {
    Vec3 x = Right, y = Up, z = Forward, at;

    static Placing moved(Vec3 at) { return {Right, Up, Forward, at}; }
    static Placing turned(Quat q) { return {q * Right, q * Up, q * Forward, {}}; }
    static Placing scaled(Vec3 s) { return {Right * s.x, Up * s.y, Forward * s.z, {}}; }

    Vec3  way(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    Vec3  normal(Vec3 n) const { return (cross(y, z) * n.x + cross(z, x) * n.y + cross(x, y) * n.z) / volume(); }
    float volume() const { return dot(cross(x, y), z); }   ///< below 0 it mirrors

    friend Vec3    operator*(const Placing& p, Vec3 v) { return p.way(v) + p.at; }
    friend Placing operator*(const Placing& a, const Placing& b) { return {a.way(b.x), a.way(b.y), a.way(b.z), a * b.at}; }
};
