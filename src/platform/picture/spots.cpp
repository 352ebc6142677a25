#include "platform/picture/spots.hpp"

static bool inside(const Vertex& corner) { return corner.height >= InRooms; }

/// One lamp, or the crowns of neighbouring trees: triangles that follow each other and touch, or nearly so.
struct Part {
    Bounds box;
    Vertex lowest;
};

static std::vector<Part> partsOf(const Mesh& mesh, Layer layer, float gap) {
    std::vector<Part> parts;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        auto corner = [&](size_t k) -> const Vertex& { return mesh.vertices[mesh.indices[i + k]]; };
        if (std::floor(corner(0).layer) != static_cast<float>(layer)) continue;
        Bounds triangle;
        for (size_t k = 0; k < 3; k++) triangle.add(corner(k).at);
        auto apart = [&](const Bounds& box) {
            Vec3 before = triangle.low - box.high, after = box.low - triangle.high;
            return std::max({before.x, before.y, before.z, after.x, after.y, after.z}) > gap;
        };
        if (parts.empty() || apart(parts.back().box)) parts.push_back({{}, corner(0)});
        for (size_t k = 0; k < 3; k++) {
            parts.back().box.add(corner(k).at);
            if (corner(k).at.y < parts.back().lowest.at.y) parts.back().lowest = corner(k);
        }
    }
    return parts;
}

Spots::Spots(const Mesh& mesh, bool still) {
    constexpr float largest = 2.2f, smallest = .25f;     // a lamp with a halo, metres; ground, square metres
    for (auto& [box, lowest] : partsOf(mesh, Layer::Lamp, .03f)) {
        Vec3  size = box.size();
        float widest = std::max({size.x, size.y, size.z});
        if (widest >= largest || unpacked(lowest.colour).a >= .99f) continue;
        bool flat = ::inside(lowest) && size.y < widest * .5f;
        Vec3 at = box.middle();
        if (flat) at.y = box.low.y + .01f;
        glows.push_back({at, widest, unpacked(lowest.colour), ::inside(lowest), flat});
    }
    for (auto& [box, lowest] : partsOf(mesh, Layer::Bloom, .5f)) {
        if (::inside(lowest)) continue;
        blooms.push_back(box);
        blooms.back().low.y = lowest.at.y - lowest.height;
    }
    for (size_t i = 0; still && i + 2 < mesh.indices.size(); i += 3) {
        const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]], &c = mesh.vertices[mesh.indices[i + 2]];
        if (Vec3(a.normal).y < .8f || std::abs(cross(b.at - a.at, c.at - a.at).y) < smallest * 2) continue;
        grounds.push_back({{a.at, b.at, c.at}, unpacked(a.colour), static_cast<Layer>(static_cast<int>(a.layer)), ::inside(a)});
    }
}
