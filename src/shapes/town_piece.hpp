#pragma once
#include "platform/mesh.hpp"

#include <string>

/// What a plan describes, in the town's own metres: merged meshes, what holds people up, and what stands there by itself.
struct TownPiece {
    struct Box {
        Vec3 middle, size;
    };
    /// What belongs to one square of the town and one layer. All of it lies round `at`.
    struct Block {
        std::string      layer;
        Vec3             at;
        MeshRef          near, far;    ///< either may be missing
        std::vector<Box> boxes;
        MeshRef          slopes;       ///< solid too, but no box
    };
    /// A copy of a template, perhaps with a name of its own, or a bare named place.
    struct Placed {
        std::string path, name;
        Vec3        at;
        float       turn = 0;
        Vec3        size = Ones;
        bool        indoors = false;
        std::vector<std::string> components{};           ///< what acts on it
        std::string line{};                              ///< file and line, for complaints
        bool        bare = false;                        ///< in nobody's way
    };
    struct Lamp {
        Vec3   at;
        float  range;
        Colour colour;
        std::vector<std::string> components;
        std::string line;
    };

    std::vector<Block>  blocks;
    std::vector<Placed> placed;
    std::vector<Lamp>   lamps;
};

/// Builds the plan of that name where it stands. Faulty plans throw with file, line and reason.
TownPiece buildPlan(const std::string& name, Vec3 at = {}, float turn = 0);
