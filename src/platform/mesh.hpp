#pragma once
#include "platform/maths.hpp"

#include <array>
#include <memory>
#include <string>
#include <vector>

/// One corner of a mesh as the town's shader reads it.
struct Vertex {
    Vec3     at, normal;
    uint32_t colour = 0xffffffff;      ///< r, g, b; the last byte below 255 is the lamp level from which it shines
    float    u = 0, v = 0;
    float    layer = 0;                ///< picture in the town's texture array
    float    height = 0;               ///< over its own ground; shade from above fades with it
};

/// How triangles are drawn; each kind is one batch.
enum class Surface : uint8_t { Solid, Leaves, Water, Clear };

/// Triangles with what they need to be drawn, bent by bones and moved by named shapes.
struct Mesh {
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
        std::string           name;
        std::vector<uint32_t> vertex;
        std::vector<Vec3>     at, normal;
    };

    std::string              name;
    std::vector<Vertex>      vertices;
    std::vector<uint32_t>    indices;                    ///< clockwise seen from the front
    std::vector<Piece>       pieces;
    std::vector<Skin>        skin;                       ///< empty, or one a vertex
    std::vector<std::string> bones;
    std::vector<Rest>        rest;                       ///< one a bone
    std::vector<Shape>       shapes;
    Bounds                   bounds;

    void measure();                                      ///< fills `bounds`
    int  shapeNamed(const std::string& name) const;      ///< -1 if there is none
};

using MeshRef = std::shared_ptr<const Mesh>;
