#include "platform/picture/loaded_mesh.hpp"

#include "platform/resources.hpp"
#include "platform/world.hpp"

#include <unordered_map>

Ogre::HardwareVertexBufferSharedPtr vertexBuffer(const void* bytes, size_t size, size_t count) {
    auto buffer = Ogre::HardwareBufferManager::getSingleton().createVertexBuffer(
        size, count, bytes ? Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY : Ogre::HardwareBuffer::HBU_DYNAMIC_WRITE_ONLY_DISCARDABLE);
    if (bytes) buffer->writeData(0, size * count, bytes, true);
    return buffer;
}

/// Two bytes for each corner where that is enough.
static std::unique_ptr<Ogre::IndexData> corners(const Mesh& mesh, const Mesh::Piece& piece) {
    using Buffer = Ogre::HardwareIndexBuffer;
    bool few = mesh.vertices.size() <= 1 << 16;
    auto made = std::make_unique<Ogre::IndexData>();
    made->indexCount = piece.count;
    made->indexBuffer = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(few ? Buffer::IT_16BIT : Buffer::IT_32BIT, piece.count,
                                                                                      Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    auto from = mesh.indices.begin() + piece.first;
    std::vector<uint16_t> narrow(from, few ? from + piece.count : from);
    made->indexBuffer->writeData(0, made->indexBuffer->getSizeInBytes(), few ? static_cast<const void*>(narrow.data()) : &*from, true);
    return made;
}

void describeCorners(Ogre::VertexDeclaration& layout) {
    static_assert(sizeof(Vertex) == 32 && offsetof(Vertex, layer) == 28);
    layout.addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    layout.addElement(0, 12, Ogre::VET_BYTE4_NORM, Ogre::VES_NORMAL);
    layout.addElement(0, 16, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    layout.addElement(0, 20, Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);
    layout.addElement(0, 28, Ogre::VET_USHORT2, Ogre::VES_TEXTURE_COORDINATES, 3);      // those between are for what shapes add
}

PackedMesh::PackedMesh(MeshRef from, bool still) : mesh(std::move(from)), spots(*mesh, still) {}

LoadedMesh::LoadedMesh(PackedMesh packed)
    : vertices(std::make_unique<Ogre::VertexData>()), bounds(packed.mesh->bounds), spots(std::move(packed.spots)), things(std::move(packed.things)) {
    static_assert(sizeof(Mesh::Skin) == 8);
    const Mesh& mesh = *packed.mesh;
    vertices->vertexCount = mesh.vertices.size();
    auto& layout = *vertices->vertexDeclaration;
    describeCorners(layout);
    vertices->vertexBufferBinding->setBinding(0, vertexBuffer(mesh.vertices.data(), sizeof(Vertex), mesh.vertices.size()));
    size_ = mesh.vertices.size() * (sizeof(Vertex) + (mesh.skin.empty() ? 0 : sizeof(Mesh::Skin)));
    if (!mesh.skin.empty()) {
        layout.addElement(1, 0, Ogre::VET_UBYTE4, Ogre::VES_BLEND_INDICES);
        layout.addElement(1, 4, Ogre::VET_UBYTE4_NORM, Ogre::VES_BLEND_WEIGHTS);
        vertices->vertexBufferBinding->setBinding(1, vertexBuffer(mesh.skin.data(), sizeof(Mesh::Skin), mesh.skin.size()));
    }
    for (auto& piece : mesh.pieces)
        if (piece.count) {
            pieces.push_back({piece.surface, corners(mesh, piece)});
            size_ += pieces.back().corners->indexBuffer->getSizeInBytes();
        }
    all_ += size_;
    mesh.letGo();
}

Ogre::RenderOperation LoadedMesh::piece(size_t index) const {
    Ogre::RenderOperation operation;
    operation.vertexData = vertices.get();
    operation.indexData = pieces[index].corners.get();
    return operation;
}

constexpr int Forgotten = 450;                 // frames without being drawn until a mesh leaves the chip

struct Remembered {
    std::weak_ptr<const Mesh>   mesh;
    std::unique_ptr<LoadedMesh> loaded;
    int                         drawn = 0;               // frame
};
static std::unordered_map<const Mesh*, Remembered> known;

static void forget() {
    std::erase_if(known, [](auto& one) { return one.second.mesh.expired() || Time::frame() - one.second.drawn > Forgotten; });
}
static const bool joined = (Resources::onRelease(forget), true);

const LoadedMesh& LoadedMesh::of(const MeshRef& mesh) {
    static int lastPurge = 0;
    if (Time::frame() > lastPurge + 150) {
        lastPurge = Time::frame();
        forget();
    }
    Remembered& kept = known[mesh.get()];
    if (!kept.loaded || kept.mesh.expired()) kept = {mesh, std::make_unique<LoadedMesh>(PackedMesh(mesh))};   // an address may be used again
    kept.drawn = Time::frame();
    return *kept.loaded;
}

const LoadedMesh& LoadedMesh::point() {
    static const MeshRef mesh = [] {
        auto made = std::make_shared<Mesh>();
        made->vertices.resize(3);
        made->indices = {0, 1, 2};
        made->pieces = {{Surface::Solid, 0, 3}};
        return made;
    }();
    return of(mesh);
}

void LoadedMesh::dropAll() { known.clear(); }
