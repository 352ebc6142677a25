/*
 * Moves the vertices and indices of meshes from the heap into memory-mapped files without a name.
 * layAside fills one open Drawer under a lock and replaces it when a mesh finds no room. Moved
 * lists share the mapping with their Drawer, so they stay readable after it has been replaced.
 */
#include "platform/sight/mesh_drawer.hpp"

#include "platform/files.hpp"

#include <fcntl.h>
#include <unistd.h>

#include <mutex>

namespace {

/// A file that has no name any more: its room on the disk is free as soon as its last mesh has gone.
class Drawer {
public:
    static constexpr size_t Usual = 1 << 20;               // bytes

    explicit Drawer(size_t size) : size_(size) {
        std::error_code ignored;
        auto            folder = files::cacheFolder();
        if (folder.empty()) return;
        std::filesystem::create_directories(folder, ignored);
        std::string path = folder / "meshes-XXXXXX";
        file_ = mkostemp(path.data(), O_CLOEXEC);
        if (file_ < 0) return;
        // The length is set before mapping, since pages past the end of a file can't be used. The
        // name goes last because MappedFile needs the path.
        if (ftruncate(file_, static_cast<off_t>(size)) == 0) seen_ = std::make_shared<MappedFile>(path);
        unlink(path.c_str());
    }
    ~Drawer() {
        if (file_ >= 0) close(file_);
    }
    Drawer(const Drawer&) = delete;

    bool holds(size_t more) const { return used_ + more <= size_; }

    /// False if the disk is full.
    template<class T> bool take(Mesh::Bulk<T>& list) {
        size_t size = list.size() * sizeof(T);
        // A short write leaves the list and used_ as they were, so the next take starts at the
        // same offset.
        if (!seen_ || seen_->bytes().empty() || pwrite(file_, list.data(), size, static_cast<off_t>(used_)) != static_cast<ssize_t>(size)) return false;
        list = Mesh::Bulk<T>(list.size(), Kept<T>(seen_, seen_->bytes().data() + used_));
        used_ += size;
        return true;
    }

private:
    int                               file_ = -1;
    size_t                            size_, used_ = 0;
    std::shared_ptr<const MappedFile> seen_;
};

} // namespace

void layAside(const MeshRef& mesh) {
    static std::mutex              mutex;
    static std::unique_ptr<Drawer> open;
    if (!mesh || mesh->vertices.empty() || mesh->vertices.get_allocator().file) return;
    // Indices follow the vertices without padding, so each offset must suit both types.
    static_assert(sizeof(Vertex) % alignof(uint32_t) == 0 && alignof(Vertex) == alignof(uint32_t));
    auto&  it = const_cast<Mesh&>(*mesh);
    size_t size = it.vertices.size() * sizeof(Vertex) + it.indices.size() * sizeof(uint32_t);
    std::lock_guard lock(mutex);
    // Two meshes of 600000 bytes exceed Usual together, so the second opens a new drawer. A mesh
    // above Usual gets one of exactly its size.
    if (!open || !open->holds(size)) open = std::make_unique<Drawer>(std::max(size, Drawer::Usual));
    if (open->take(it.vertices)) open->take(it.indices);
}
