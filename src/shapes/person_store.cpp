/*
 * Hands out people by look, from the cheapest place that has them: memory, two cache folders on
 * disk, or the maker. A look becomes a byte key, under which the workshop keeps a weak pointer to
 * a living person, or a future while one is being made, so that all who ask meanwhile share one
 * making. Urgent callers run the task on their own thread, others leave it to the workers. The
 * mutex guards these lists and must be free while a task runs, because the task takes it again at
 * its end.
 */
#include "platform/files.hpp"
#include "platform/resources.hpp"
#include "shapes/person_tables.hpp"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>

// People are made once. Whoever is alive is shared; the rest waits in the player's cache folder.

/// Raise this when the maker builds other bodies from the same tables.
static constexpr uint64_t MakerVersion = 23;

namespace {

/// Writes or reads the same fields in the same order.
class Record {
public:
    Record() = default;
    explicit Record(std::shared_ptr<const MappedFile> from) : file(std::move(from)) {}

    std::string bytes;                                     // written so far

    // Bytes are kept as they lie in memory, so a file can only be read by a build with the same
    // sizes and layout.
    template <class T>
    void pass(T& value) {
        static_assert(std::is_trivially_copyable_v<T>);
        raw(&value, sizeof value);
    }
    template <class T>
    void pass(std::vector<T>& list) {
        uint32_t count = countOf(list);
        list.resize(count);
        if constexpr (std::is_trivially_copyable_v<T>) raw(list.data(), count * sizeof(T));
        else
            for (T& item : list) pass(item);
    }
    template <class T>
    void pass(Mesh::Bulk<T>& list) {                       // stays where it lies
        uint32_t count = countOf(list);
        char     gap[alignof(uint32_t)]{};
        static_assert(alignof(T) <= sizeof gap);
        // Fills up to the next multiple of four, since the list is later used right where it lies
        // in the file: at 10, -10 % 4 gives 2 bytes, and the list starts at 12. Reading skips the
        // same gap because `at` counts alike both ways.
        raw(gap, -at % sizeof gap);
        if (!file) return raw(list.data(), count * sizeof(T));
        list = Mesh::Bulk<T>(count, Kept<T>(file, skip(count * sizeof(T))));
    }
    void pass(std::string& text) {
        std::vector<char> letters(text.begin(), text.end());
        pass(letters);
        text.assign(letters.begin(), letters.end());
    }
    void pass(Mesh::Shape& s) { pass(s.name), pass(s.vertex), pass(s.at), pass(s.normal); }
    void pass(Person::Bone& b) { pass(b.name), pass(b.parent), pass(b.at); }
    void pass(Person::Place& p) { pass(p.name), pass(p.bone), pass(p.at), pass(p.size); }
    void pass(Person::Worn& w) { pass(w.name), pass(w.mesh); }
    void pass(MeshRef& mesh) {
        bool there = mesh != nullptr;
        pass(there);
        if (!there) return;
        auto m = file ? std::make_shared<Mesh>() : std::const_pointer_cast<Mesh>(mesh);
        pass(m->name), pass(m->vertices), pass(m->indices), pass(m->pieces), pass(m->skin), pass(m->bones), pass(m->rest), pass(m->shapes), pass(m->bounds);
        mesh = m;
    }
    // The order of fields here and in the other passes is the file format. Whoever changes it must
    // raise MakerVersion too, or old files are read wrongly under the same name.
    void pass(Person& p) {
        pass(p.bones), pass(p.places), pass(p.body), pass(p.skirt), pass(p.hair), pass(p.face), pass(p.pupils), pass(p.worn), pass(p.middle), pass(p.far);
    }

private:
    std::shared_ptr<const MappedFile> file;                // none while writing
    size_t                            at = 0;

    uint32_t countOf(const auto& list) {
        auto count = static_cast<uint32_t>(list.size());
        pass(count);
        // Checked before any list is resized, so that a damaged count cannot ask for gigabytes.
        if (file && count > file->bytes().size()) throw std::runtime_error("damaged");
        return count;
    }

    const char* skip(size_t size) {
        // `at` never passes the end, so this difference cannot wrap, as at + size could.
        if (size > file->bytes().size() - at) throw std::runtime_error("damaged");
        return file->bytes().data() + std::exchange(at, at + size);
    }

    void raw(void* data, size_t size) {
        if (file) std::copy_n(skip(size), size, static_cast<char*>(data));
        else {
            bytes.append(static_cast<const char*>(data), size);
            at += size;
        }
    }
};

uint64_t mixed(uint64_t hash, std::string_view bytes) {
    // FNV-1a; the hash so far goes in, so a second text can be mixed in after a first.
    for (unsigned char c : bytes) hash = (hash ^ c) * 0x100000001b3;
    return hash;
}

/// Another table, another thing to wear: everybody is made anew.
uint64_t madeFrom() {
    // Counted once in each run: tables changed while the program runs are noticed at the next
    // start. Only contents count, not file names.
    static const uint64_t hash = [] {
        uint64_t sum = MakerVersion;
        for (const char* folder : {"people", "things"})
            for (const auto& file : std::filesystem::directory_iterator(std::filesystem::path(CONTENT_FOLDER) / folder)) {
                std::ifstream in(file.path(), std::ios::binary);
                sum += mixed(0xcbf29ce484222325, std::string(std::istreambuf_iterator<char>(in), {}));     // in whatever order
            }
        return sum;
    }();
    return hash;
}

// Taken by value, since pass() wants something it may write to. Strings carry their length, so
// hair "ab" with face "c" differs from "a" with "bc". A field that is left out here would let two
// different looks share one person.
std::string keyOf(PersonLook look) {
    Record record;
    record.pass(look.girl), record.pass(look.age), record.pass(look.height), record.pass(look.build);
    record.pass(look.skin), record.pass(look.eyes), record.pass(look.hairColour);
    record.pass(look.outfit), record.pass(look.hair), record.pass(look.face), record.pass(look.hat);
    for (auto& [word, colour] : look.colours) {
        std::string name = word;
        record.pass(name), record.pass(colour);
    }
    return record.bytes;
}

std::filesystem::path fileOf(const std::string& key, const std::filesystem::path& folder) {
    if (folder.empty())
        return {};
    char name[24];
    // Sixteen digits and the closing zero fit well. Two keys may still get the same name, which is
    // why the file begins with the whole key and fromDisk compares it.
    std::snprintf(name, sizeof name, "%016llx", static_cast<unsigned long long>(mixed(madeFrom(), key)));
    return folder / "people" / name;
}

PersonRef fromDisk(const std::filesystem::path& path, const std::string& key) {
    auto file = std::make_shared<MappedFile>(path);
    if (file->bytes().empty()) return nullptr;
    try {
        Record      record(file);
        std::string sameKey;
        auto        person = std::make_shared<Person>();
        record.pass(sameKey);
        record.pass(*person);
        file->letGo();
        return sameKey == key ? person : nullptr;
    } catch (const std::exception&) {
        return nullptr;                                    // half a file is made anew
    }
}

/// A full or missing disk only costs time.
void toDisk(const std::filesystem::path& path, std::string key, PersonRef person) {
    std::error_code ignored;
    std::filesystem::create_directories(path.parent_path(), ignored);
    // Written under a name of its own thread and renamed when complete, so nobody finds half a
    // person under the real name.
    auto   half = path;
    half += "." + std::to_string(std::hash<std::thread::id>()(std::this_thread::get_id()));
    Record record;
    record.pass(key);
    record.pass(const_cast<Person&>(*person));
    std::ofstream file(half, std::ios::binary);
    file << record.bytes;
    // Closing writes out what is still buffered; only then does the state of `file` tell whether
    // all of it arrived.
    file.close();
    file ? std::filesystem::rename(half, path, ignored) : static_cast<void>(std::filesystem::remove(half, ignored));
}

/// Tables change and looks come and go: who was not seen lately gives room.
void makeRoom(const std::filesystem::path& folder) {
    // 300 MiB. The oldest go first, and make() renews the time of each file it uses from this
    // folder, so these are the ones unused for longest.
    constexpr uintmax_t Most = 300 << 20;
    std::error_code     ignored;
    std::vector<std::pair<std::filesystem::file_time_type, std::filesystem::path>> kept;
    uintmax_t all = 0;
    for (const auto& file : std::filesystem::directory_iterator(folder, ignored)) {
        kept.emplace_back(file.last_write_time(ignored), file.path());
        all += file.file_size(ignored);
    }
    std::ranges::sort(kept);
    for (size_t i = 0; i < kept.size() && all > Most; i++) {
        all -= std::filesystem::file_size(kept[i].second, ignored);
        std::filesystem::remove(kept[i].second, ignored);
    }
}

/// Who was asked for, and the threads that make them.
class Workshop {
public:
    static Workshop& open() {
        static Workshop workshop;
        return workshop;
    }

    Workshop() {
        if (auto folder = files::cacheFolder(); !folder.empty()) makeRoom(folder / "people");
    }

    // Looks first among the living, then among those in the making, and only then sets up a task.
    // `asked` is filled before the lock is released, so the next caller finds the future and not a
    // gap.
    std::shared_future<PersonRef> ask(const PersonLook& look, bool now) {
        std::string      key = keyOf(look);
        std::unique_lock lock(mutex);
        if (auto it = alive.find(key); it != alive.end()) {
            if (PersonRef person = it->second.lock()) {
                std::promise<PersonRef> ready;
                ready.set_value(person);
                return ready.get_future().share();
            }
            alive.erase(it);
        }
        if (auto it = asked.find(key); it != asked.end()) {
            // Copied before the lock goes, because the finished task erases the entry.
            auto person = it->second;
            auto next = std::find_if(waiting.begin(), waiting.end(), [&](auto& one) { return one.first == key; });
            if (now && next != waiting.end()) {            // nobody has begun: not behind all the others
                auto task = next->second;
                waiting.erase(next);
                lock.unlock();
                (*task)();
            }
            return person;
        }

        auto task = std::make_shared<Task>([this, look, key] { return make(look, key); });
        auto person = task->get_future().share();
        asked[key] = person;
        if (now) {
            // make() locks the same mutex when it ends; holding it here would block this thread
            // for good.
            lock.unlock();
            (*task)();
            return person;
        }
        waiting.emplace_back(key, task);
        // One more thread with each waiting order, up to one less than the processor's threads: 8
        // give 7, more than 9 still 8, and an unknown count of 0 gives 1.
        if (workers.size() < std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1)
            workers.emplace_back([this] { work(); });
        lock.unlock();
        more.notify_one();
        return person;
    }

    ~Workshop() {
        {
            std::lock_guard lock(mutex);
            // Set under the lock, or a worker about to sleep could miss the call and never be
            // joined.
            closing = true;
            // Tasks dropped unrun leave a broken promise to whoever still holds their future;
            // those already begun are waited for below.
            waiting.clear();
        }
        more.notify_all();
        for (std::thread& worker : workers) worker.join();
    }

private:
    using Task = std::packaged_task<PersonRef()>;

    std::mutex              mutex;
    std::condition_variable more;
    bool                    closing = false;
    std::vector<std::thread>                                       workers;
    std::deque<std::pair<std::string, std::shared_ptr<Task>>>      waiting;
    std::unordered_map<std::string, std::shared_future<PersonRef>> asked;      // until they are made
    std::unordered_map<std::string, std::weak_ptr<const Person>>   alive;

    PersonRef make(const PersonLook& look, const std::string& key) {
        // Moves the look from `asked` to `alive` under one lock, so no caller finds it in neither
        // and makes it twice. If making throws, the future carries the exception and the next call
        // tries again.
        struct Done {                                      // also when making fails
            Workshop& shop; const std::string& key; PersonRef person;
            ~Done() {
                std::lock_guard lock(shop.mutex);
                shop.asked.erase(key);
                if (person) shop.alive[key] = person;
            }
        } done{*this, key, nullptr};
        auto path = fileOf(key, files::cacheFolder());
        done.person = fromDisk(path, key);
        std::error_code ignored;
        if (done.person) std::filesystem::last_write_time(path, std::filesystem::file_time_type::clock::now(), ignored);
        if (!done.person) done.person = fromDisk(fileOf(key, files::cacheFromBuilding()), key);
        if (!done.person) {
            done.person = tailor::makeAnew(look);
            if (!path.empty()) toDisk(path, key, done.person);
            if (auto kept = fromDisk(path, key)) done.person = kept;           // there it needs no memory
        }
        return done.person;
    }

    void work() {
        std::unique_lock lock(mutex);
        while (true) {
            more.wait(lock, [this] { return closing || !waiting.empty(); });
            if (closing) return;
            auto task = std::move(waiting.front().second);
            waiting.pop_front();
            // Others can ask and work meanwhile. An exception in the task ends up in its future,
            // so this thread lives on.
            lock.unlock();
            (*task)();
            lock.lock();
        }
    }
};

}

PersonRef makePerson(const PersonLook& look) {
    return Workshop::open().ask(look, true).get();
}

// Keep the future or the person: the workshop itself holds finished people only weakly, and
// without an owner they would have to be loaded again.
std::shared_future<PersonRef> makePersonLater(const PersonLook& look) {
    return Workshop::open().ask(look, false);
}

void makeCastLater() {
    static std::vector<std::shared_future<PersonRef>> waiting;
    // Begun once, however often this is called. The futures in `waiting` keep the whole cast alive
    // until resources are released.
    static const bool begun = [] {
        for (auto& [id, look] : tailor::Tables::read().cast) waiting.push_back(makePersonLater(look));
        Resources::onRelease([] { waiting.clear(); });
        return true;
    }();
    (void)begun;
}
