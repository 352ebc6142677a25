#pragma once
#include "platform/mesh.hpp"
#include "platform/sight/layers.hpp"

/// Places of a mesh where something small is added to the picture: halos, petals, tufts.
struct Spots {
    /// A lantern or a bulb.
    struct Glow {
        Vec3   at;
        float  size;
        Colour colour;                         ///< alpha: the lamp level from which it shines
        bool   inside;
        bool   flat;                           ///< under a ceiling, as wide lamps are
    };
    struct Ground {
        std::array<Vec3, 3> corners;
        Colour              colour;
        Layer               layer;
        bool                inside;
    };
    Spots(const Mesh& mesh, bool still);       ///< ground is looked for only in what stands still

    std::vector<Glow>   glows;
    std::vector<Bounds> blooms;                ///< trees that lose petals, from the ground to their tops
    std::vector<Ground> grounds;
};
