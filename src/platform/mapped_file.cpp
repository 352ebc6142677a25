#include "platform/mapped_file.hpp"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

MappedFile::MappedFile(const std::filesystem::path& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    struct stat about;
    if (fstat(file, &about) == 0 && about.st_size > 0) {
        void* start = mmap(nullptr, static_cast<size_t>(about.st_size), PROT_READ, MAP_PRIVATE, file, 0);
        if (start != MAP_FAILED) {
            start_ = static_cast<char*>(start);
            size_ = static_cast<size_t>(about.st_size);
        }
    }
    close(file);
}

MappedFile::~MappedFile() {
    if (start_) munmap(start_, size_);
}

void MappedFile::letGo() const {
    if (start_) madvise(start_, size_, MADV_DONTNEED);
}
