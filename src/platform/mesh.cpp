#include "platform/mesh.hpp"

void Mesh::measure() {
    bounds = {};
    for (const Vertex& v : vertices) bounds.add(v.at);
}

void Mesh::letGo() const {
    if (auto file = vertices.get_allocator().file) file->letGo();
}

int Mesh::shapeNamed(const std::string& wanted) const {
    for (size_t i = 0; i < shapes.size(); i++)
        if (shapes[i].name == wanted) return static_cast<int>(i);
    return -1;
}
