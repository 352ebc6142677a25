// Run by hand, for as many seconds as you like; what it finds becomes a small case in tagged_file_test.cpp:
//   export ASAN_OPTIONS=detect_leaks=0:max_allocation_size_mb=64 FUZZ_SECONDS=60
//   build/check/tests --gtest_also_run_disabled_tests --gtest_filter='Fuzz*'
#include <chrono>
#include <random>

#include <gtest/gtest.h>

#include "save/tagged_file.hpp"
#include "tests/save/hex.hpp"
#include "tests/save/saved_records.hpp"
#include "tests/save_folder.hpp"

namespace {
// Well-formed files are damaged at random and read back in every form and as every kind, until the
// time is up or a check fails. everyKind makes the seeds once, spoil changes a copy of one, and
// readEverything counts what can still be read. Every tenth file is also saved again and its tags
// compared. The generator starts differently in each run, which is why the bytes of a file that
// fails in reading are printed.
std::mt19937 chance(std::random_device{}());
// A limit of 0 gives 0 instead of a division by zero.
size_t       below(size_t limit) { return limit ? chance() % limit : 0; }

const std::string Tags[] = {"", "value", "array", "table", "list"};

// A file for each kind, which holds it in each form.
template <class... T>
std::vector<std::string> everyKind(const T&... values) {
    std::vector<std::string> all;
    auto                     add = [&](const auto& value) {
        using Value = std::remove_cvref_t<decltype(value)>;
        TaggedFileWriter file("Seed");
        file.Write(value, "value");
        file.WriteArray(std::vector<Value>{value, value}, "array");
        file.Write2DArray(std::vector<std::vector<Value>>{{value}, {value}}, "table");
        file.WriteList(std::vector<Value>{value}, "list");
        file.Write(value, "");
        file.Save();
        all.push_back(files::read("Seed"));
        // A writer takes up what its file already holds, as the saving of "Some" further down
        // relies on, so the seed of one kind must be gone before the next is written.
        files::remove("Seed");
    };
    (add(values), ...);
    return all;
}

void spoil(std::string& bytes) {
    static const int32_t numbers[] = {0, 1, -1, 2, 127, 128, 0x7FFFFFFF, int32_t(0x80000000), 0x10000, 0x7FFFFFFE};
    // Needs at least one byte, so that at is a real position. The size is 0 to 39, cut to what is
    // left behind at.
    size_t               at = below(bytes.size()), size = std::min(below(40), bytes.size() - at);
    switch (below(7)) {
    case 0: bytes[at] ^= char(1 << below(8)); break;
    case 1: bytes[at] = "\x7E\x7B\xFF\x51\x53\x00\x80\x7F"[below(8)]; break;
    case 2: bytes.erase(at, size); break;
    case 3: bytes.insert(at, bytes.substr(below(bytes.size()), size)); break;
    case 4: bytes.resize(at); break;
    case 5: bytes.insert(at, size, char(chance())); break;
    // Four bytes are overwritten, so the start is held back from the end: in 10 bytes with at = 8
    // they go to 6 through 9.
    case 6: std::memcpy(&bytes[std::min(at, bytes.size() - 4)], &numbers[below(std::size(numbers))], 4); break;
    }
    // Cutting may leave fewer than four bytes, or none. Filling up to four keeps the next call
    // working, where size() - 4 would otherwise wrap round to a huge number.
    if (bytes.size() < 4) bytes.resize(4, '~');
}

// Whatever the bytes are, reading gives values or throws InvalidData.
template <class... T>
int readEverything(const std::string& bytes, const T&...) {
    // Made outside of attempt, so damaged bytes must not make the constructor throw: not even
    // InvalidData is caught here.
    TaggedFileReader file(bytes, "Fuzz");
    int              read = 0;
    auto             attempt = [&](auto get) {
        try {
            // A list cannot have more entries than the file has bytes, so a spoiled count of
            // 0x7FFFFFFF must not be believed. Single values give 0 and pass. Exceptions other
            // than InvalidData are let through and fail the test.
            EXPECT_LE(get(), bytes.size());
            ++read;
        } catch (const InvalidData&) {
        }
    };
    for (const std::string& tag : Tags)
        if (file.TagExists(tag))
            ((attempt([&] { return file.Read<T>(tag), 0u; }),
              attempt([&] { return file.ReadArray<T>(tag).size(); }),
              attempt([&] { return file.Read2DArray<T>(tag).size(); }),
              attempt([&] { return file.ReadList<T>(tag).size(); })), ...);
    return read;
}
}

TEST(Fuzz, DISABLED_TaggedFile) {
    SaveFolder  folder;
    const char* setting = getenv("FUZZ_SECONDS");
    auto        end = std::chrono::steady_clock::now() + std::chrono::seconds(setting ? atoi(setting) : 10);
    // Hands one sample of each kind to whatever is passed in. Writing uses the values, reading
    // only their types, so a new kind added here joins both.
    auto        withKinds = [](auto use) {
        return use(true, uint8_t(1), int16_t(2), 3, int64_t(4), 5.f, std::string("six"), Vec3{}, Colour{}, SavedTransform{},
                   SavedCharacter{}, SavedMarker{true, {}, true}, LoadedAssets{"Bike", true});
    };
    const auto seeds = withKinds([](auto... kinds) { return everyKind(kinds...); });
    // An untouched seed gives at least five readings, one for each thing everyKind wrote.
    // Otherwise the rounds below could pass without reading anything.
    for (const std::string& seed : seeds)
        ASSERT_GE(withKinds([&](auto... kinds) { return readEverything(seed, kinds...); }), 5);

    long rounds = 0, values = 0;
    for (; std::chrono::steady_clock::now() < end && !HasFailure(); ++rounds) {
        std::string bytes = seeds[below(seeds.size())];
        // One to six changes, one on top of the other.
        for (size_t spoils = below(6) + 1; spoils > 0; --spoils) spoil(bytes);
        values += withKinds([&](auto... kinds) { return readEverything(bytes, kinds...); });
        if (HasFailure()) printf("%s\n", toHex(bytes).c_str());
        // The rest goes through the disk, so only every tenth file takes that way and most of the
        // time is left for reading.
        if (rounds % 10 != 0) continue;

        // A save mends the file, and keeps each value that could be read.
        files::write("Some", bytes);
        TaggedFileReader before(bytes, "Some");
        TaggedFileWriter("Some").Save();
        TaggedFileReader after(files::read("Some"), "Some");
        for (const std::string& tag : Tags) EXPECT_EQ(before.TagExists(tag), after.TagExists(tag));
        // Empties the folder of all that the save has left, so that the next file starts alone.
        for (auto& aside : std::filesystem::directory_iterator(files::folder())) std::filesystem::remove_all(aside);
    }
    printf("%ld files, %ld values read\n", rounds, values);
}
