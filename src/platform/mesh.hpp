#pragma once
#include "platform/mapped_file.hpp"
#include "platform/maths.hpp"

#include <array>
#include <memory>
#include <string>
#include <vector>

/// A direction in a byte an axis: light needs no more.
class Facing {
public:
    Facing() = default;
    Facing(Vec3 way) : parts_{part(way.x), part(way.y), part(way.z), 0} {}
    operator Vec3() const { return Vec3{static_cast<float>(parts_[0]), static_cast<float>(parts_[1]), static_cast<float>(parts_[2])} / 127; }

private:
    static int8_t part(float along) { return static_cast<int8_t>(std::clamp(along, -1.f, 1.f) * 127 + (along < 0 ? -.5f : .5f)); }
    std::array<int8_t, 4> parts_{};
};

/// A number from 0 on in two bytes: so many steps make 1.
template<int ToOne> class Steps {
public:
    Steps(float number = 0) : count_(static_cast<uint16_t>(std::clamp(number * ToOne + .5f, 0.f, 65535.f))) {}
    operator float() const { return static_cast<float>(count_) / ToOne; }

private:
    uint16_t count_;
};

/// One corner of a mesh, just as the graphics chip reads it.
struct Vertex {
    Vec3       at;
    Facing     normal;
    uint32_t   colour = 0xffffffff;    ///< r, g, b; the last byte below 255 is the lamp level from which it shines
    float      u = 0, v = 0;
    Steps<4>   layer;                  ///< picture in the town's texture array
    Steps<128> height;                 ///< over its own ground; shade from above fades with it. Of people: how far it gives way to the wind
};

/// How triangles are drawn; each kind is one batch.
enum class Surface : uint8_t { Solid, Leaves, Water, Clear };

/// Triangles with what they need to be drawn, bent by bones and moved by named shapes.
struct Mesh {
    template<class T> using Bulk = std::vector<T, Kept<T>>;        ///< people's stay in their files, as the chip has them too

    struct Piece {
        Surface  surface = Surface::Solid;
        uint32_t first = 0, count = 0;                   ///< indices
    };
    struct Skin {
        std::array<uint8_t, 4> bone{};                   ///< index into `bones`
        std::array<uint8_t, 4> weight{255, 0, 0, 0};     ///< together 255
    };
    /// How a bone stood when the skin was laid over it.
    struct Rest {
        Vec3 at;
        Quat turn;
    };
    /// Added to the vertices by its weight, 0 to 100.
    struct Shape {
        std::string    name;
        Bulk<uint32_t> vertex;
        Bulk<Vec3>     at, normal;
    };

    std::string              name;
    Bulk<Vertex>             vertices;
    Bulk<uint32_t>           indices;                    ///< clockwise seen from the front
    std::vector<Piece>       pieces;
    Bulk<Skin>               skin;                       ///< empty, or one a vertex
    std::vector<std::string> bones;
    std::vector<Rest>        rest;                       ///< one a bone
    std::vector<Shape>       shapes;
    Bounds                   bounds;

    void measure();                                      ///< fills `bounds`
    void letGo() const;                                  ///< the memory of what lies in a file, until somebody reads it again
    int  shapeNamed(const std::string& name) const;      ///< -1 if there is none
};

using MeshRef = std::shared_ptr<const Mesh>;
