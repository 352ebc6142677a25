#pragma once
#include "platform/mesh.hpp"

/// Gathers placed meshes into one with a single piece a surface, so that a street costs few batches.
class MeshPile {
public:
    /// A negative scale mirrors.
    void add(const Mesh& mesh, Vec3 at = {}, Quat turn = {}, Vec3 scale = Ones);
    void triangle(Surface surface, uint32_t a, uint32_t b, uint32_t c);   ///< corners in `vertices`, clockwise seen from the front

    uint32_t triangles() const;
    uint32_t corners(Surface surface) const { return static_cast<uint32_t>(corners_[static_cast<size_t>(surface)].size()); }
    MeshRef  take(std::string name = {});                                 ///< and starts anew

    Mesh::Bulk<Vertex> vertices;

private:
    std::array<std::vector<uint32_t>, 4> corners_;                        ///< by surface
};
