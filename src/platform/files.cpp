#include "platform/files.hpp"

#include "platform/file_copies.hpp"
#include "platform/log.hpp"

#include <cerrno>
#include <fstream>
#include <set>
#include <system_error>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
using Clock = std::chrono::system_clock;
using Changes = std::map<std::string, std::optional<std::string>, std::less<>>;        // none: removed

fs::path                 chosen;
bool                     started = false;              // the files were compared with their copies
files::Mended            mended;                       // what nobody has heard of yet
int64_t                  latest = 0;                   // the time of the last copy
std::optional<Changes>   waiting;                      // for `Together::keep`

// Leaves room for what is put around a name within the 255 bytes that file systems allow.
constexpr size_t LongestName = 230;

fs::path pathOf(std::string_view name) {
    bool plain = !name.empty() && name.size() <= LongestName && name[0] != '.' &&
                 std::none_of(name.begin(), name.end(), [](unsigned char c) { return c < 32 || c == 127 || c == '/' || c == '\\'; });
    if (!plain) throw std::invalid_argument("Not a plain file name: \"" + std::string(name) + "\"");
    return files::folder() / name;
}

fs::path draftOf(const fs::path& path) { return path.parent_path() / ("." + path.filename().string() + ".new"); }
bool     isDraft(const fs::path& path) { return path.filename().string()[0] == '.' && path.extension() == ".new"; }
fs::path copiesFolder() { return files::folder() / "copies"; }

// ---- What the system does ----

[[noreturn]] void fail(const std::string& what, int reason) {
    bool full = reason == ENOSPC || reason == EDQUOT || reason == EFBIG;
    throw std::runtime_error((full ? "Disk full: " : "") + what + ": " + std::generic_category().message(reason));
}

struct Descriptor {
    int number;
    Descriptor(const fs::path& path, int flags) : Descriptor(path, flags, std::nothrow) {
        if (number < 0) fail("Cannot open " + path.string(), errno);
    }
    Descriptor(const fs::path& path, int flags, std::nothrow_t) : number(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (number >= 0) ::close(number);
    }
};

// Keeps a second game from writing the same drafts.
struct Lock : Descriptor {
    Lock() : Descriptor(files::folder(), O_RDONLY | O_DIRECTORY) { ::flock(number, LOCK_EX); }
};

void writeAll(const Descriptor& file, const fs::path& path, std::string_view bytes) {
    while (!bytes.empty()) {
        ssize_t written = ::write(file.number, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) fail("Cannot write " + path.string(), errno);
        bytes.remove_prefix(size_t(std::max<ssize_t>(written, 0)));
    }
}

void writeDraft(const fs::path& path, std::string_view bytes) {
    fs::path   draft = draftOf(path);
    Descriptor file(draft, O_WRONLY | O_CREAT | O_TRUNC);
    writeAll(file, draft, bytes);
}

void flush(const fs::path& path) {
    Descriptor place(path, O_RDONLY);
    if (::fsync(place.number) != 0 && errno != EINVAL)   // some file systems cannot flush a folder
        fail("Cannot write " + path.string(), errno);
}

std::optional<std::string> readIfThere(const fs::path& path) {
    struct stat about {};
    Descriptor  file(path, O_RDONLY | O_NONBLOCK, std::nothrow);
    int         reason = errno;
    if ((file.number < 0 ? ::stat(path.c_str(), &about) : ::fstat(file.number, &about)) != 0 || !S_ISREG(about.st_mode)) return {};
    if (file.number < 0) fail("Cannot open " + path.string(), reason);
    std::string bytes(size_t(about.st_size), 0);
    for (size_t done = 0; done < bytes.size();) {
        ssize_t got = ::read(file.number, &bytes[done], bytes.size() - done);
        if (got == 0 || (got < 0 && errno != EINTR)) fail("Cannot read " + path.string(), got ? errno : EIO);
        done += size_t(std::max<ssize_t>(got, 0));
    }
    return bytes;
}

// What a power cut leaves of a file that the disk had not written yet.
bool isBlank(const std::string& bytes) { return bytes.find_first_not_of('\0') == bytes.npos; }

bool isAside(const fs::path& path) { return path.filename().string().find(".damaged") != std::string::npos; }

// A free name for a damaged file, or the one under which the same bytes lie already.
fs::path asideOf(const fs::path& path, std::string_view bytes) {
    fs::path aside = path.string() + ".damaged";
    for (int n = 2; fs::exists(aside) && readIfThere(aside) != bytes; ++n) aside = path.string() + ".damaged" + std::to_string(n);
    return aside;
}

// ---- Writing: the copy counts, then the files take their places ----

int64_t nextTime() {
    auto now = Clock::now().time_since_epoch();
    return latest = std::max<int64_t>(latest + 1, std::chrono::nanoseconds(now).count());       // clocks are set back
}

std::optional<FileCopies> readCopies(const fs::path& path) {
    auto text = readIfThere(path);
    return text ? unpacked(*text) : std::nullopt;
}

// There, but for nothing: a copy that is missing is as bad as a damaged one.
void clearCopies(const fs::path& path) { std::ofstream(path, std::ios::binary) << packed({}); }

// Two copies take turns: while one is written over, the other is whole. That takes a single flush.
void writeCopies(const std::string& name, FileCopies copies) {
    fs::path    paths[]{copiesFolder() / (name + ".1"), copiesFolder() / (name + ".2")};
    std::string before[]{readIfThere(paths[0]).value_or(""), readIfThere(paths[1]).value_or("")};
    bool        later = latestIn(before[1]) > latestIn(before[0]);
    auto        last = unpacked(before[later]);
    bool        turn = last ? !later : later;          // a damaged one is written over first
    if (!last) last = unpacked(before[!later]);
    if (last) copies.merge(*last);
    const fs::path& path = paths[turn];
    bool            isNew = !fs::exists(path);
    if (!fs::exists(paths[!turn])) {
        clearCopies(paths[!turn]);
        flush(paths[!turn]);                           // or it is a damaged one when the power goes
    }
    try {
        std::string text = packed(copies);
        Descriptor  file(path, O_WRONLY | O_CREAT);
        writeAll(file, path, text);
        if (::ftruncate(file.number, off_t(text.size())) != 0 || ::fdatasync(file.number) != 0) fail("Cannot write " + path.string(), errno);
        if (isNew) flush(copiesFolder());
    } catch (...) {
        clearCopies(path);
        throw;
    }
}

void commit(const std::string& together, Changes changes) {
    if (fs::create_directories(copiesFolder())) flush(files::folder());
    Lock       lock;
    FileCopies copies;
    int64_t    time = nextTime();
    try {
        for (auto& [name, bytes] : changes) {          // a full disk is met before anything counts
            writeDraft(pathOf(name), bytes ? *bytes : std::string_view());
            copies[name] = {time, std::move(bytes)};   // which still tells whether there were any
        }
        writeCopies(together, std::move(copies));
    } catch (...) {
        std::error_code none;
        for (auto& [name, bytes] : changes)            // a full disk needs the room
            fs::remove(draftOf(pathOf(name)), none);
        throw;
    }
    for (auto& [name, bytes] : changes) {
        fs::remove(pathOf(name));                      // some disks flush what is moved over another file
        bytes ? fs::rename(draftOf(pathOf(name)), pathOf(name)) : void(fs::remove(draftOf(pathOf(name))));
    }
}

// ---- Starting: what a kill left half done is finished, what is damaged comes back ----

// A file whose draft is still there only did not get to its place.
void putRight(const std::string& name, const FileCopy& copy, const std::optional<std::string>& found) {
    fs::path path = pathOf(name), draft = draftOf(path);
    bool     unfinished = fs::exists(draft);
    if (!copy.bytes) {
        if (unfinished) fs::remove(path);
        return;                                        // otherwise somebody has brought it back
    }
    writeDraft(path, *copy.bytes);
    if (!unfinished) {
        if (found) fs::rename(path, asideOf(path, *found));
        logWarning(name + (found ? " was damaged" : " was gone") + "; it is as it was left again");
        mended.names.push_back(name);
    }
    fs::rename(draft, path);
}

void compareWithCopies() {
    Lock               lock;
    FileCopies         copies;
    std::set<fs::path> damaged;
    for (auto& entry : fs::directory_iterator(copiesFolder()))
        for (const char* turn : {".1", ".2"}) damaged.insert(fs::path(entry.path()).replace_extension(turn));
    std::erase_if(damaged, [&](auto& path) {
        auto some = readCopies(path);
        for (auto& [name, copy] : some ? *some : FileCopies()) {
            latest = std::max(latest, copy.time);
            if (auto& known = copies[name]; copy.time > known.time) known = copy;
        }
        return some.has_value();
    });
    if (mended.names.empty()) mended.saved = Clock::time_point(std::chrono::duration_cast<Clock::duration>(std::chrono::nanoseconds(latest)));

    // When a copy is damaged, or was being written, nobody knows which is the last: then the files count as they lie,
    // unless there is nothing in them.
    for (auto& [name, copy] : copies)
        if (auto found = readIfThere(pathOf(name)); found != copy.bytes && (damaged.empty() || !found || isBlank(*found)))
            putRight(name, copy, found);
    if (!damaged.empty()) {
        FileCopies fresh;
        for (auto& entry : fs::directory_iterator(files::folder()))
            if (entry.is_regular_file() && !isDraft(entry.path()) && !isAside(entry.path()))
                fresh[entry.path().filename()] = {nextTime(), readIfThere(entry.path())};
        writeCopies("rest", std::move(fresh));
    }
    for (auto& path : damaged)
        if (!readCopies(path))                         // it may have been its turn
            clearCopies(path);
    for (auto& entry : fs::directory_iterator(files::folder()))
        if (isDraft(entry.path())) fs::remove(entry.path());
}

void start() {
    if (std::exchange(started, true) || !fs::is_directory(copiesFolder())) return;
    try {
        compareWithCopies();
    } catch (const std::exception& problem) {          // a full disk, for one: what lies there can be read all the same
        logWarning(problem.what());
    }
}

void change(std::string_view name, std::optional<std::string> bytes) {
    pathOf(name);
    start();
    if (waiting) (*waiting)[std::string(name)] = std::move(bytes);
    else
        commit(std::string(name), {{std::string(name), std::move(bytes)}});
}

const std::optional<std::string>* waitingFor(std::string_view name) {
    auto change = waiting ? waiting->find(name) : Changes::iterator();
    return waiting && change != waiting->end() ? &change->second : nullptr;
}
}

namespace files {

void setFolder(fs::path folder) {
    chosen = std::move(folder);
    started = false;
    mended = {};
    latest = 0;
}

fs::path folder() {
    if (chosen.empty()) {
        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        if (!(data && *data) && !(home && *home)) throw std::runtime_error("No folder for saves: HOME is not set");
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
    fs::path path = pathOf(name);
    start();
    if (auto change = waitingFor(name)) return change->has_value();
    std::error_code none;
    return fs::is_regular_file(path, none);
}

std::optional<std::string> readIfThere(std::string_view name) {
    fs::path path = pathOf(name);
    start();
    auto change = waitingFor(name);
    return change ? *change : ::readIfThere(path);
}

std::string read(std::string_view name) {
    if (auto bytes = readIfThere(name)) return std::move(*bytes);
    throw std::runtime_error("No such file: " + std::string(name));
}

void write(std::string_view name, std::string bytes) { change(name, std::move(bytes)); }

void remove(std::string_view name) {
    if (exists(name))
        change(name, {});
}

std::string keepCopy(std::string_view name) {
    std::string bytes = read(name);
    fs::path    aside = asideOf(pathOf(name), bytes);
    if (!fs::exists(aside)) {
        writeDraft(aside, bytes);
        fs::rename(draftOf(aside), aside);
    }
    return aside.filename();
}

Together::Together(std::string name) : name(std::move(name)) {
    pathOf(this->name);
    waiting.emplace();
}

Together::~Together() { waiting.reset(); }

void Together::keep() {
    auto changes = std::exchange(waiting, Changes());
    if (!changes->empty()) commit(name, std::move(*changes));
}

Mended mend() {
    started = false;
    start();
    return std::exchange(mended, {});
}

}
