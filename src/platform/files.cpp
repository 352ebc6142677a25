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
Changes                  unwritten;                    // as they were left, though the disk has no room for that

// Leaves room for what is put around a name within the 255 bytes that file systems allow.
constexpr size_t    LongestName = 230;
constexpr uintmax_t Largest = 256 << 20;               // nothing that the game keeps comes near it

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
    Descriptor(const fs::path& path, int flags, std::nothrow_t) : number(::open(path.c_str(), flags | O_CLOEXEC, 0600)) {
        if (number >= 0 && (flags & O_CREAT) && (about().st_mode & 0777) != 0600) ::fchmod(number, 0600);  // whoever made it
    }
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (number >= 0) ::close(number);
    }
    struct stat about() const {
        struct stat found {};
        ::fstat(number, &found);
        return found;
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

void flush(const Descriptor& place, const fs::path& path) {
    if (::fsync(place.number) != 0 && errno != EINVAL)   // some file systems cannot flush a folder
        fail("Cannot write " + path.string(), errno);
}

void flush(const fs::path& folder) { flush(Descriptor(folder, O_RDONLY), folder); }

std::string readAll(const Descriptor& file, const fs::path& path, size_t size) {
    std::string bytes(size, 0);
    for (size_t done = 0; done < size;) {
        ssize_t got = ::pread(file.number, &bytes[done], size - done, off_t(done));
        if (got == 0 || (got < 0 && errno != EINTR)) fail("Cannot read " + path.string(), got ? errno : EIO);
        done += size_t(std::max<ssize_t>(got, 0));
    }
    return bytes;
}

std::optional<std::string> readIfThere(const fs::path& path) {
    struct stat about {};
    Descriptor  file(path, O_RDONLY | O_NONBLOCK, std::nothrow);
    int         reason = errno;
    if ((file.number < 0 ? ::stat(path.c_str(), &about) : ::fstat(file.number, &about)) != 0 || !S_ISREG(about.st_mode)) return {};
    if (file.number < 0) fail("Cannot open " + path.string(), reason);
    return readAll(file, path, size_t(about.st_size));
}

// What a power cut leaves of a file that the disk had not written yet.
bool isBlank(const std::string& bytes) { return bytes.find_first_not_of('\0') == bytes.npos; }

bool isAside(const fs::path& path) { return path.filename().string().find(".damaged") != std::string::npos; }

bool holds(const fs::path& path, std::string_view bytes) { return fs::file_size(path) == bytes.size() && readIfThere(path) == bytes; }

// A free name for a damaged file, or the one under which the same bytes lie already.
fs::path asideOf(const fs::path& path, std::optional<std::string_view> bytes) {
    fs::path aside = path.string() + ".damaged";
    for (int n = 2; fs::exists(aside) && !(bytes && holds(aside, *bytes)); ++n) aside = path.string() + ".damaged" + std::to_string(n);
    return aside;
}

// ---- Writing: the copy counts, then the files take their places ----

int64_t nextTime() {
    auto now = Clock::now().time_since_epoch();
    return latest = std::max<int64_t>(latest + 1, std::chrono::nanoseconds(now).count());       // clocks are set back
}

fs::path copyOf(const std::string& together, bool second) { return copiesFolder() / (together + (second ? ".2" : ".1")); }

struct OpenCopy : Descriptor {
    fs::path path;
    size_t   size;

    OpenCopy(const std::string& together, bool second) : OpenCopy(copyOf(together, second)) {}
    explicit OpenCopy(fs::path at) : Descriptor(at, O_RDWR | O_CREAT), path(std::move(at)), size(size_t(about().st_size)) {}
    ~OpenCopy() {
        std::error_code none;
        if (about().st_size == 0) fs::remove(path, none);              // nothing came of it, and half of one only takes room
    }
    std::string head() const { return readAll(*this, path, std::min<size_t>(size, 64)); }      // with the sum of all
    std::string text() const { return readAll(*this, path, size); }
    bool isOnDisk() const { return size > 0 && flushed()[path] == head(); }
    void flush() {
        if (isOnDisk()) return;
        ::flush(*this, path);
        flushed()[path] = head();
    }

    // Over the old one, as there may be no room for a third.
    void write(std::string_view text) try {
        ::lseek(number, 0, SEEK_SET);
        writeAll(*this, path, text);
        if (size > text.size() && ::ftruncate(number, off_t(text.size())) != 0) fail("Cannot write " + path.string(), errno);
        size = text.size();
    } catch (...) {
        if (::ftruncate(number, 0) != 0) logWarning("Half a copy is left in " + path.string());
        throw;
    }

private:
    static std::map<std::string, std::string>& flushed() {             // the heads of what the disk has for sure
        static std::map<std::string, std::string> heads;
        return heads;
    }
};

// Until it is whole and on the disk, the first of all copies has another name: a power cut leaves it, or none.
void writeFirstCopy(const std::string& together, const std::string& text) {
    fs::path path = copyOf(together, false), draft = draftOf(path);
    try {
        writeDraft(path, text);
        flush(Descriptor(draft, O_RDONLY), draft);
        fs::rename(draft, path);
        flush(copiesFolder());
    } catch (...) {
        std::error_code none;
        fs::remove(draft, none);
        throw;
    }
}

bool isCopied(const std::string& together) {
    std::error_code none;
    return std::ranges::any_of(std::array{false, true}, [&](bool second) {
        auto size = fs::file_size(copyOf(together, second), none);
        return !none && size > 0;
    });
}

// Both copies hold the same. One of them is whole, and on the disk, while the other is written over.
void writeCopies(const std::string& together, FileCopies copies) {
    if (!isCopied(together)) writeFirstCopy(together, packed(copies));
    OpenCopy    first(together, false), second(together, true);
    bool        isNew = first.size == 0 || second.size == 0;
    OpenCopy   *whole = first.isOnDisk() ? &first : &second, *other = whole == &first ? &second : &first;
    std::string text = whole->text();
    auto        last = unpacked(text);
    if (!last || (first.head() != second.head() && latestIn(other->text()) > latestIn(text)))
        if (auto later = unpacked(other->text())) {
            last = std::move(later);
            std::swap(whole, other);
        }
    if (last) {
        copies.merge(*last);
        whole->flush();
    }
    text = packed(copies);
    other->write(text);
    other->flush();
    if (isNew) flush(copiesFolder());
    try {
        if (whole->head() != other->head()) whole->write(text);        // the very first is there
    } catch (const std::exception& problem) {          // it counts already
        logWarning(problem.what());
    }
}

void makeCopiesFolder() {
    if (fs::create_directories(copiesFolder())) flush(files::folder());
}

void commit(const std::string& together, Changes changes) {
    makeCopiesFolder();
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
        unwritten.erase(name);
        fs::remove(pathOf(name));                      // some disks flush what is moved over another file
        bytes ? fs::rename(draftOf(pathOf(name)), pathOf(name)) : void(fs::remove(draftOf(pathOf(name))));
    }
}

// ---- Starting: what a kill left half done is finished, what is damaged comes back ----

// A file whose draft is still there only did not get to its place.
void putRight(const std::string& name, const FileCopy& copy, const std::optional<std::string>& found) {
    fs::path path = pathOf(name), draft = draftOf(path);
    bool     unfinished = fs::exists(draft);
    if (!unfinished && copy.bytes) {
        logWarning(name + (found ? " was damaged" : " was gone") + "; it is as it was left again");
        mended.names.push_back(name);
    }
    try {
        if (copy.bytes) writeDraft(path, *copy.bytes);
        if (!unfinished && found) fs::rename(path, asideOf(path, *found));
        copy.bytes ? fs::rename(draft, path) : void(fs::remove(path));
    } catch (const std::exception& problem) {          // a full disk, for one
        logWarning(problem.what());
        unwritten[name] = copy.bytes;
    }
}

// Whatever else lies there is somebody else's.
std::set<std::string> copiedTogether() {
    std::set<std::string> names;
    for (auto& entry : fs::directory_iterator(copiesFolder()))
        if (auto number = entry.path().extension(); entry.is_regular_file() && (number == ".1" || number == ".2")) names.insert(entry.path().stem());
    return names;
}

// The latest of everything that was written together, under any name. False if neither copy of some can be read.
bool readAllCopies(FileCopies& copies) {
    bool all = true;
    for (auto& together : copiedTogether()) {
        bool whole = false, begun = false;             // an empty pair never held anything
        for (bool second : {false, true}) {
            std::error_code none;
            fs::permissions(copyOf(together, second), fs::perms::owner_read | fs::perms::owner_write, none);   // earlier games let everybody read them
            auto text = readIfThere(copyOf(together, second));
            auto some = text ? unpacked(*text) : std::nullopt;
            whole |= some.has_value();
            begun |= text && !text->empty();
            for (auto& [name, copy] : some ? *some : FileCopies()) {
                latest = std::max(latest, copy.time);
                if (auto& known = copies[name]; copy.time > known.time) known = copy;
            }
        }
        all &= whole || !begun;
        if (!whole)
            for (bool second : {false, true}) fs::remove(copyOf(together, second));
    }
    return all;
}

// A file that something has blown up would take all memory: nobody reads it, and its copy comes back.
void putHugeAside() {
    std::error_code none;
    auto isHuge = [&](auto& entry) { return entry.is_regular_file(none) && entry.file_size(none) > Largest; };
    for (auto& entry : fs::directory_iterator(copiesFolder(), none))
        if (isHuge(entry)) fs::remove(entry.path(), none);
    for (auto& entry : fs::directory_iterator(files::folder(), none)) {
        if (!isHuge(entry) || isAside(entry.path())) continue;
        logWarning(entry.path().filename().string() + " is too large to be one of ours");
        fs::rename(entry.path(), asideOf(entry.path(), {}), none);
    }
}

void compareWithCopies() {
    Lock       lock;
    FileCopies copies;
    bool       all = readAllCopies(copies);
    if (mended.names.empty()) mended.saved = Clock::time_point(std::chrono::duration_cast<Clock::duration>(std::chrono::nanoseconds(latest)));

    // Without some of the copies nobody knows which are the last: then the files count as they lie, unless there is nothing
    // in them, and are copied anew.
    for (auto& [name, copy] : copies)
        if (auto found = readIfThere(pathOf(name)); found != copy.bytes && (all || !found || isBlank(*found)))
            putRight(name, copy, found);
    for (auto& entry : fs::directory_iterator(copiesFolder()))
        if (isDraft(entry.path())) fs::remove(entry.path());
    FileCopies fresh;
    for (auto& entry : fs::directory_iterator(files::folder())) {
        if (isDraft(entry.path())) fs::remove(entry.path());
        else if (!all && entry.is_regular_file() && !isAside(entry.path())) fresh[entry.path().filename()] = {nextTime(), readIfThere(entry.path())};
    }
    if (!all) writeCopies("rest", std::move(fresh));
}

// Earlier games let everybody read them, and what they put aside.
void closeToOthers() {
    std::error_code none;
    for (auto& entry : fs::directory_iterator(files::folder(), none))
        if (entry.is_regular_file(none)) fs::permissions(entry.path(), fs::perms::group_all | fs::perms::others_all, fs::perm_options::remove, none);
}

void start() {
    if (std::exchange(started, true)) return;
    closeToOthers();
    putHugeAside();
    if (!fs::is_directory(copiesFolder())) return;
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
    for (const Changes* changes : {waiting ? &*waiting : nullptr, &unwritten})
        if (auto change = changes ? changes->find(name) : Changes::const_iterator(); changes && change != changes->end()) return &change->second;
    return nullptr;
}
}

namespace files {

void setFolder(fs::path folder) {
    chosen = std::move(folder);
    started = false;
    mended = {};
    unwritten.clear();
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

void forgetFormer(std::string_view name) {
    start();
    if (!fs::is_directory(copiesFolder())) return;
    Lock lock;
    FileCopy now{nextTime(), ::readIfThere(pathOf(name))};
    for (auto& together : copiedTogether())
        for (bool second : {false, true}) {
            auto text = ::readIfThere(copyOf(together, second));
            auto some = text ? unpacked(*text) : std::nullopt;
            if (auto former = some ? some->find(name) : FileCopies::iterator(); some && former != some->end() && former->second.bytes != now.bytes)
                writeCopies(together, {{std::string(name), now}});
        }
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

bool isOurs() try {
    static std::unique_ptr<Descriptor> held;           // for as long as the game runs
    static fs::path                    which;
    if (held && which == folder()) return true;
    makeCopiesFolder();
    which = folder();
    held = std::make_unique<Descriptor>(copiesFolder(), O_RDONLY | O_DIRECTORY);
    if (::flock(held->number, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
    held.reset();
    return false;
} catch (const std::exception& problem) {              // a full disk, for one: nobody saves there
    logWarning(problem.what());
    return true;
}

}
