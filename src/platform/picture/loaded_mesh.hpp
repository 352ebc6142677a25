#pragma once
#include "platform/picture/spots.hpp"

#include <Ogre.h>

#include <memory>
#include <vector>

/// A mesh as the graphics chip takes it: the work before loading, for any thread.
struct PackedMesh {
    /// The way that it faces needs no more than a byte an axis.
    struct Corner {
        Vec3                  at;
        std::array<int8_t, 4> normal;
        uint32_t              colour;
        float                 u, v, layer, height;

        explicit Corner(const Vertex& from);
    };
    MeshRef             mesh;
    std::vector<Corner> corners;
    Spots               spots;

    explicit PackedMesh(MeshRef mesh, bool still = false);
};

/// A mesh on the graphics chip.
class LoadedMesh {
public:
    explicit LoadedMesh(PackedMesh packed);
    ~LoadedMesh() { all_ -= size_; }
    LoadedMesh(const LoadedMesh&) = delete;
    static const LoadedMesh& of(const MeshRef& mesh);    ///< loaded at the first call, dropped some time after the mesh
    static void              dropAll();
    static size_t            bytes() { return all_; }    ///< of all together

    struct Piece {
        Surface                          surface;
        std::unique_ptr<Ogre::IndexData> corners;
    };
    std::unique_ptr<Ogre::VertexData> vertices;
    std::vector<Piece>                pieces;
    Bounds                            bounds;
    Spots                             spots;

    Ogre::RenderOperation piece(size_t index) const;

private:
    size_t                      size_ = 0;
    static inline size_t        all_ = 0;
};

/// A vertex buffer with these bytes, or an empty one of that size to be filled again and again.
Ogre::HardwareVertexBufferSharedPtr vertexBuffer(const void* bytes, size_t size, size_t count);
