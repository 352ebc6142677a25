#pragma once
#include "platform/picture/spots.hpp"

#include <Ogre.h>

#include <memory>
#include <vector>

/// A mesh at its place in the town.
struct Placed {
    MeshRef mesh;
    Vec3    at;
    Quat    turn;
    Vec3    scale;
    Bounds  box;
};

/// One of those that were merged, with its corners from and to by their surface.
struct MergedThing : Placed {
    std::array<std::pair<uint32_t, uint32_t>, 4> corners;
};

/// A mesh with what is to be found out before it is loaded, on any thread.
struct PackedMesh {
    MeshRef mesh;
    Spots   spots;
    std::vector<MergedThing> things;                     ///< that may make way one by one

    explicit PackedMesh(MeshRef mesh, bool still = false);
};

/// A mesh on the graphics chip.
class LoadedMesh {
public:
    explicit LoadedMesh(PackedMesh packed);
    ~LoadedMesh() { all_ -= size_; }
    LoadedMesh(const LoadedMesh&) = delete;
    static const LoadedMesh& of(const MeshRef& mesh);    ///< loaded when it is asked for, dropped when nobody asked for long
    static void              dropAll();
    static const LoadedMesh& point();                    ///< nobody sees it: it only has a chip link the program that draws it
    static size_t            bytes() { return all_; }    ///< of all together

    struct Piece {
        Surface                          surface;
        std::unique_ptr<Ogre::IndexData> corners;
    };
    std::unique_ptr<Ogre::VertexData> vertices;
    std::vector<Piece>                pieces;
    Bounds                            bounds;
    Spots                             spots;
    std::vector<MergedThing>          things;

    Ogre::RenderOperation piece(size_t index) const;

private:
    size_t                      size_ = 0;
    static inline size_t        all_ = 0;
};

/// How a mesh's corners lie in their buffer.
void describeCorners(Ogre::VertexDeclaration& layout);

/// A vertex buffer with these bytes, or an empty one of that size to be filled again and again.
Ogre::HardwareVertexBufferSharedPtr vertexBuffer(const void* bytes, size_t size, size_t count);
