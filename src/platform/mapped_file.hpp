#pragma once
#include <filesystem>
#include <memory>
#include <string_view>

/// A file that is read like memory: the system fetches what somebody looks at.
class MappedFile {
public:
    explicit MappedFile(const std::filesystem::path& path);        ///< without bytes if it cannot be read
    ~MappedFile();
    MappedFile(const MappedFile&) = delete;

    std::string_view bytes() const { return {start_, size_}; }
    void             letGo() const;                                ///< what was fetched; whoever looks again has it fetched again

private:
    char*  start_ = nullptr;
    size_t size_ = 0;
};

/// Where a vector's items are: on the heap, or as they lie in a file. Those are for reading only; copies are on the heap.
template<class T> class Kept {
public:
    using value_type = T;
    using propagate_on_container_move_assignment = std::true_type;
    using propagate_on_container_swap = std::true_type;

    Kept() = default;
    Kept(std::shared_ptr<const MappedFile> in, const char* from) : file(std::move(in)), from_(from) {}
    template<class U> Kept(const Kept<U>&) {}

    T*   allocate(size_t count) { return file ? reinterpret_cast<T*>(const_cast<char*>(from_)) : std::allocator<T>().allocate(count); }
    void deallocate(T* items, size_t count) {
        if (!file) std::allocator<T>().deallocate(items, count);
    }
    template<class U> void construct(U* item) {                    // a file's items are there already
        if (!file) ::new (item) U();
    }
    Kept select_on_container_copy_construction() const { return {}; }
    bool operator==(const Kept& other) const { return file == other.file; }

    std::shared_ptr<const MappedFile> file;

private:
    const char* from_ = nullptr;
};
