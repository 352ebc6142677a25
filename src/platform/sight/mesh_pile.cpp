/*
 * Copies meshes into one vertex list, already placed, turned and scaled, and sorts their triangles
 * into a corner list for each surface. take lays these lists end to end as the pieces of a new
 * mesh and leaves the pile empty. Corners count from the start of the shared list, so a vertex
 * must be in it before triangle names it.
 */
#include "platform/sight/mesh_pile.hpp"

#include "platform/sight/layers.hpp"

void MeshPile::add(const Mesh& mesh, Vec3 at, Quat turn, Vec3 scale) {
    auto first = static_cast<uint32_t>(vertices.size());
    Vec3 lean{1 / scale.x, 1 / scale.y, 1 / scale.z};   // normals of a stretched face turn the other way
    for (Vertex v : mesh.vertices) {
        v.at = at + turn * (v.at * scale);
        v.normal = normalised(turn * (v.normal * lean));
        v.height = v.height * std::abs(scale.y);
        vertices.push_back(v);
    }
    // An odd number of negative factors turns triangles inside out, so two corners change places;
    // (-1, 1, -1) is only a half turn and needs no swap.
    bool mirrored = scale.x * scale.y * scale.z < 0;
    for (const Mesh::Piece& piece : mesh.pieces)
        for (uint32_t i = piece.first; i < piece.first + piece.count; i += 3) {
            uint32_t a = first + mesh.indices[i], b = first + mesh.indices[i + 1], c = first + mesh.indices[i + 2];
            triangle(piece.surface, a, mirrored ? c : b, mirrored ? b : c);
        }
}

void MeshPile::triangle(Surface surface, uint32_t a, uint32_t b, uint32_t c) {
    // The first corner decides for the whole triangle, and its layer outranks the surface passed
    // in.
    if (vertices[a].layer == static_cast<float>(Layer::Water)) surface = Surface::Water;
    auto& corners = corners_[static_cast<size_t>(surface)];
    corners.insert(corners.end(), {a, b, c});
}

uint32_t MeshPile::triangles() const {
    size_t all = 0;
    for (const auto& corners : corners_) all += corners.size();
    return static_cast<uint32_t>(all / 3);
}

MeshRef MeshPile::take(std::string name) {
    auto mesh = std::make_shared<Mesh>();
    mesh->name = std::move(name);
    mesh->vertices = std::move(vertices);
    mesh->vertices.shrink_to_fit();
    mesh->indices.reserve(triangles() * 3);
    // Lists of 6, 0 and 3 corners become two pieces, starting at 0 and 6.
    for (size_t kind = 0; kind < corners_.size(); kind++) {
        auto& corners = corners_[kind];
        if (corners.empty()) continue;
        mesh->pieces.push_back({static_cast<Surface>(kind), static_cast<uint32_t>(mesh->indices.size()), static_cast<uint32_t>(corners.size())});
        mesh->indices.insert(mesh->indices.end(), corners.begin(), corners.end());
    }
    mesh->measure();
    *this = {};
    return mesh;
}
