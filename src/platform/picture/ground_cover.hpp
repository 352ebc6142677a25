#pragma once
#include "platform/picture/blocks.hpp"
#include "platform/picture/looks.hpp"

/// Tufts and flowers on lawns, petals under cherry trees, shells and pebbles on sand: what lies round the eye, as the ground there is painted.
/// A place's own number says what grows on it, so nothing is stored.
class GroundCover {
public:
    GroundCover();

    void startFrame(const Blocks& blocks, Vec3 eye, bool built);
    void add(Looks& looks, Order& order);

private:
    /// The highest ground at a place.
    struct Spot {
        Vec3                 at;
        const Spots::Ground* ground = nullptr;
    };
    void look(const LoadedMesh& mesh, Vec3 eye);
    void leaveOutMats(Vec3 eye);
    bool isUnderBlossoms(const Spot& spot) const;
    void tuft(const Spot& spot, float size, float dice);
    void flowers(const Spot& spot, float size, float dice, bool close);
    void petals(const Spot& spot, float size);
    void stone(const Spot& spot, float size, float dice);
    void triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 normal, Colour low, Colour high);

    std::vector<Spot>   spots_;
    std::vector<Bounds> blossoms_;             // of trees near the eye
    std::vector<Vertex> corners_;
    std::vector<Vec3>   tufts_;                          // some of them: there is life over them
    Ogre::VertexData    vertices_;
    Vec3                eye_;
    bool                everBuilt_ = false;
    int                 looked_ = 0;           // frame
    size_t              changes_ = 0;
};
