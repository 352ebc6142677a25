#pragma once
#include "platform/maths.hpp"

#include <span>
#include <vector>

/// The triangles of one plain shape, in whatever length it was asked for. Each runs so that its cross product points outwards.
struct Solid {
    std::vector<Vec3>     at, normal;
    std::vector<Vec2>     picture;     ///< flat shapes only: 0 to 1 over the shape, from its upper left corner
    std::vector<uint32_t> corners;

    uint32_t add(Vec3 at, Vec3 normal);
    uint32_t add(Vec3 at, Vec3 normal, Vec2 picture);
    void     triangle(uint32_t a, uint32_t b, uint32_t c) { corners.insert(corners.end(), {a, b, c}); }
    void     quad(uint32_t a, uint32_t b, uint32_t c, uint32_t d);
    void     bothSides();              ///< adds all again, seen from behind
};

/// Unless said otherwise they fill `size`, stand on y = 0 and have the upright axis in their middle.
namespace solids {

struct BoxLook {
    float round = 0;                   ///< edges
    float top = 1;                     ///< width above to width below; over 1 the top fills the box
    bool  open = false, under = true;
};
Solid box(Vec3 size, BoxLook look);

/// An outline turned round the axis: x is the share of the half width, y of the height. Corners under 50° are smooth, or all.
Solid turned(std::span<const Vec2> outline, Vec3 size, int sides, bool allSmooth = false);
Solid ball(Vec3 size, int sides);
Solid dome(Vec3 size, int sides);
Solid pill(Vec3 size, int sides);      ///< round ends above and below

/// A ring with a round section as thick as the size is high; only `arc` degrees of it, their middle `middle` over +x.
Solid hoop(Vec3 size, int sides, int section, float arc = 360, float middle = 0);

/// An outline in x and y, `size.z` thick, its middle at z = 0. Corners under 60° are smooth; `top` is front to back.
Solid slab(std::span<const Vec2> outline, Vec3 size, float round = 0, float top = 1);

/// These look to +z, with one side.
Solid disc(float width, float height, int sides);
Solid sheet(float width, float height, int steps, int folds = 0, float depth = 0);
Solid bent(float width, float height, int steps, float round);   ///< round a can that wide; z = 0 is its front

struct Joint {
    Vec3  at;
    float width;
};
Solid tube(std::vector<Joint> joints, int sides, bool curved);
Solid face(std::span<const Vec3> corners);
/// Cards that look out of a crown of leaves.
Solid leaves(Vec3 size, int cards);

}
