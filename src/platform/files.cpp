#include "platform/files.hpp"

#include <cerrno>
#include <fstream>
#include <system_error>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
fs::path chosen;

// Leaves room for what is put around a name within the 255 bytes that file systems allow.
constexpr size_t LongestName = 230;

fs::path pathOf(std::string_view name) {
    bool plain = !name.empty() && name.size() <= LongestName && name[0] != '.' &&
                 std::none_of(name.begin(), name.end(), [](unsigned char c) { return c < 32 || c == 127 || c == '/' || c == '\\'; });
    if (!plain)
        throw std::invalid_argument("Not a plain file name: \"" + std::string(name) + "\"");
    return files::folder() / name;
}

[[noreturn]] void fail(const std::string& what, int reason) {
    bool full = reason == ENOSPC || reason == EDQUOT || reason == EFBIG;
    throw std::runtime_error((full ? "Disk full: " : "") + what + ": " + std::generic_category().message(reason));
}

struct Descriptor {
    int number;
    Descriptor(const fs::path& path, int flags) : number(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (number < 0)
            fail("Cannot open " + path.string(), errno);
    }
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() { ::close(number); }
};

void writeAll(const fs::path& path, std::string_view bytes) {
    Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC);
    while (!bytes.empty()) {
        ssize_t written = ::write(file.number, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR)
            fail("Cannot write " + path.string(), errno);
        bytes.remove_prefix(std::max<ssize_t>(written, 0));
    }
    if (::fsync(file.number) != 0)
        fail("Cannot write " + path.string(), errno);
}
}

namespace files {

void setFolder(fs::path folder) { chosen = std::move(folder); }

fs::path folder() {
    if (chosen.empty()) {
        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        if (!(data && *data) && !(home && *home))
            throw std::runtime_error("No folder for saves: HOME is not set");
        chosen = (data && *data ? fs::path(data) : fs::path(home) / ".local/share") / "hollowmere";
    }
    return chosen;
}

fs::path cacheFolder() {
    const char* cache = std::getenv("XDG_CACHE_HOME");
    const char* home = std::getenv("HOME");
    if (cache && *cache) return fs::path(cache) / "hollowmere";
    return home && *home ? fs::path(home) / ".cache/hollowmere" : fs::path();
}

fs::path cacheFromBuilding() { return fs::path(BUILT_FOLDER) / "made/hollowmere"; }

bool exists(std::string_view name) {
    std::error_code none;
    return fs::is_regular_file(pathOf(name), none);
}

std::string read(std::string_view name) {
    if (!exists(name))
        throw std::runtime_error("No such file: " + std::string(name));
    std::string   bytes(fs::file_size(pathOf(name)), 0);
    std::ifstream file(pathOf(name), std::ios::binary);
    if (!file.read(bytes.data(), std::streamsize(bytes.size())))
        throw std::runtime_error("Cannot read " + std::string(name));
    return bytes;
}

void write(std::string_view name, std::string_view bytes) {
    fs::path path = pathOf(name);
    fs::create_directories(folder());
    Descriptor place(folder(), O_RDONLY | O_DIRECTORY);
    ::flock(place.number, LOCK_EX);   // a second game would write the same draft

    fs::path draft = folder() / ("." + path.filename().string() + ".new");
    try {
        writeAll(draft, bytes);
        fs::rename(draft, path);
    } catch (...) {
        std::error_code none;
        fs::remove(draft, none);   // a full disk needs the room
        throw;
    }
    if (::fsync(place.number) != 0 && errno != EINVAL)   // some file systems cannot flush a folder
        fail("Cannot write " + folder().string(), errno);
}

void remove(std::string_view name) { fs::remove(pathOf(name)); }

std::string keepCopy(std::string_view name) {
    std::string bytes = read(name), copy = std::string(name) + ".damaged";
    for (int n = 2; exists(copy); ++n) {
        if (read(copy) == bytes)   // kept before, when mending the file did not get any further
            return copy;
        copy = std::string(name) + ".damaged" + std::to_string(n);
    }
    write(copy, bytes);
    return copy;
}

}
