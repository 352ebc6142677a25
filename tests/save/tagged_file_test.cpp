/*
 * Holds a tagged save format to its exact bytes and to its behaviour with damaged, malformed or
 * half-written files. Values go in through a TaggedFileWriter, which changes the disk at Save, and
 * come back through a TaggedFileReader made from a file name, or from bytes and a name. Tests that
 * use the disk first set up a SaveFolder, because files::read and files::write work in the folder
 * it sets. Entries typed as hex go straight to the reader and need no file.
 */
#include "save/tagged_file.hpp"

#include "tests/cut_off.hpp"
#include "tests/save/hex.hpp"
#include "tests/save_folder.hpp"

namespace {
// The gap before 7 matters: Merry is the second name but is stored as 07 00 00 00, which tells its
// value from its position.
enum class Mood { Calm, Merry = 7 };

// The bytes of a file after one thing was written into it.
template <class Write>
std::string written(Write write) {
    // The folder has to stand before the writer is made. It lives until toHex has its result,
    // since a return value is worked out before locals are destroyed.
    SaveFolder       folder;
    TaggedFileWriter file("Any.txt");
    write(file);
    file.Save();
    return toHex(files::read("Any.txt"));
}
}

// Players' files are read by other builds of the game: these bytes are a promise.
TEST(TaggedFile, WritesTheAgreedBytes) {
    using File = TaggedFileWriter;
    // An entry's four-byte length, low byte first, counts what follows it up to and including the
    // closing 7B: 0A in the Slot entry is 5 bytes of kind, 4 of number and 1 end mark. A 2D array
    // stores the highest index of each dimension, so one row of two gives 0 and 1.
    struct { std::string bytes; std::function<void(File&)> write; } cases[] = {
        {"7E 04 53 6C 6F 74 0A 00 00 00 FF 56 08 A8 E2 02 00 00 00 7B 7E 06 53 68 61 64 6F 77 07 00 00 00 FF 9C 7C 4D AD 01 7B",
         [](File& it) { it.Write(2, "Slot"); it.Write(true, "Shadow"); }},
        {"7E 08 43 6C 6F 74 68 4E 75 6D 13 00 00 00 51 FF 56 08 A8 E2 02 00 00 00 05 00 00 00 07 00 00 00 7B",
         [](File& it) { it.WriteArray(std::array{5, 7}, "ClothNum"); }},
        {"7E 00 0A 00 00 00 FF 6B D7 3E 6E 00 00 C0 3F 7B", [](File& it) { it.Write(1.5f, ""); }},
        {"7E 00 0A 00 00 00 FF 90 00 AE 84 07 00 00 00 7B", [](File& it) { it.Write(Mood::Merry, ""); }},
        {"7E 00 07 00 00 00 FF EE F1 E9 FD 00 7B", [](File& it) { it.Write("", ""); }},
        {"7E 00 0B 00 00 00 51 FF 9C 7C 4D AD 00 00 00 00 7B", [](File& it) { it.WriteArray(std::vector<bool>(), ""); }},
        {"7E 00 0C 00 00 00 53 FF EE F1 E9 FD 00 00 00 00 00 7B", [](File& it) { it.WriteList(std::vector<std::string>(), ""); }},
        {"7E 00 15 00 00 00 51 FF DB C2 9F 36 02 00 00 00 00 00 00 00 01 00 00 00 08 09 7B",
         [](File& it) { it.Write2DArray(std::vector<std::vector<uint8_t>>{{8, 9}}, ""); }},
    };
    for (auto& [bytes, write] : cases) EXPECT_EQ(written(write), bytes);
}

TEST(TaggedFile, GivesBackWhatWasWritten) {
    SaveFolder       folder;
    TaggedFileWriter file("All.txt");
    // 300 letters are more than one length byte can count.
    std::string      longText(300, 'x');
    SavedTransform   chair{{1, 2, 3}, Quat::angles(0, 90, 0), {2, 2, 2}, "Props"};
    file.Write(longText, "text");
    file.Write(int16_t(-5), "short");
    // Cut to 32 bits this would come back as 0.
    file.Write(int64_t(1) << 40, "long");
    file.Write(Colour{.1f, .2f, .3f, .4f}, "colour");
    file.Write(Mood::Merry, "mood");
    file.Write(chair, "chair");
    file.WriteArray(std::vector{true, false}, "locks");
    // Rows and columns differ in number, so swapping them would show.
    file.Write2DArray(std::vector<std::vector<int>>{{1, 2, 3}, {4, 5, 6}}, "offsets");
    file.WriteList(std::vector<std::string>{"はな", ""}, "names");
    file.Save();

    TaggedFileReader saved("All.txt");
    EXPECT_EQ(saved.Read<std::string>("text"), longText);
    EXPECT_EQ(saved.Read<int16_t>("short"), -5);
    EXPECT_EQ(saved.Read<int64_t>("long"), int64_t(1) << 40);
    EXPECT_EQ(saved.Read<Colour>("colour"), (Colour{.1f, .2f, .3f, .4f}));
    EXPECT_EQ(saved.Read<Mood>("mood"), Mood::Merry);
    EXPECT_EQ(saved.Read<SavedTransform>("chair").rotation, chair.rotation);
    EXPECT_EQ(saved.Read<SavedTransform>("chair").tag, "Props");
    EXPECT_EQ(saved.ReadArray<bool>("locks"), (std::vector{true, false}));
    EXPECT_EQ(saved.Read2DArray<int>("offsets"), (std::vector<std::vector<int>>{{1, 2, 3}, {4, 5, 6}}));
    EXPECT_EQ(saved.ReadList<std::string>("names"), (std::vector<std::string>{"はな", ""}));
    EXPECT_FALSE(saved.TagExists("Text")) << "case counts";
}

TEST(TaggedFile, WritingATagKeepsTheOthers) {
    SaveFolder folder;
    // Opens the file anew on each call, so it reports what is on disk and not what a writer still
    // holds.
    auto       tags = [] {
        std::string found;
        TaggedFileReader file("Some.txt");
        for (const char* tag : {"A", "B", "C"})
            if (file.TagExists(tag)) found += tag + std::to_string(file.Read<int>(tag));
        return found;
    };
    TaggedFileWriter first("Some.txt");
    first.Write(1, "A"), first.Write(2, "B"), first.Write(3, "C");
    first.Save();
    std::string old = files::read("Some.txt");

    TaggedFileWriter("Some.txt").Save();
    EXPECT_EQ(files::read("Some.txt"), old);

    TaggedFileWriter second("Some.txt");
    // Neither the 8 nor the old 2 may win: new entries go ahead of those kept from disk, in the
    // order they were written.
    second.Write(9, "B"), second.Write(8, "B"), second.Delete("C");
    EXPECT_EQ(tags(), "A1B2C3") << "nothing is on disk before it is saved";
    second.Save();
    EXPECT_EQ(tags(), "A1B9") << "the first of two is found";
    // Offset 2 is the first tag's letter, after one byte of mark and one of tag length.
    EXPECT_EQ(files::read("Some.txt")[2], 'B') << "new entries come first";
}

TEST(TaggedFile, ADamagedFileCostsOnlyWhatItLost) {
    // The offsets rest on entries of 17 bytes: mark, tag length, letter, 4 of length, 5 of kind, 4
    // of number, end mark. So the middle entry starts at 17, its length at 20, and the last end
    // mark is at 2 * 17 + 16 = 50.
    struct { const char* damage; int at; char byte; const char* left; } cases[] = {
        {"the middle entry's length", 20, 99, "AC"},
        {"the middle entry's mark", 17, 1, "AC"},
        {"the first tag's length", 1, char(200), "BC"},
        {"the last end mark", 50, 0, "AB"},
    };
    for (auto [damage, at, byte, left] : cases) {
        SaveFolder  folder;
        std::string told;
        // Appends rather than assigns, so a second report, such as one on opening the mended file,
        // would fail the comparison below.
        TaggedFile::OnDamage = [&](const std::string& file, const std::string& copy) { told += file + " is " + copy; };
        TaggedFileWriter file("Locks.txt");
        for (const char* tag : {"A", "B", "C"}) file.Write(5, tag);
        file.Save();
        std::string bytes = files::read("Locks.txt");
        ASSERT_EQ(bytes.size(), 51u);
        bytes[at] = byte;
        files::write("Locks.txt", bytes);

        TaggedFileWriter next("Locks.txt");
        next.Write(6, "D");
        next.Save();
        TaggedFileReader saved("Locks.txt");
        std::string      found;
        for (const char* tag : {"A", "B", "C", "D"})
            if (saved.TagExists(tag)) found += tag;
        EXPECT_EQ(found, std::string(left) + "D") << damage;
        EXPECT_EQ(files::read("Locks.txt.damaged"), bytes) << damage;
        EXPECT_EQ(told, "Locks.txt is Locks.txt.damaged") << damage;
    }
    // The callback refers to a string of the last round, which is gone by now.
    TaggedFile::OnDamage = nullptr;
}

TEST(TaggedFile, RefusesWhatIsNoValueOfTheAskedKind) {
    // Adds the right length and end mark, so that only the body can be at fault. The length fills
    // one byte with three zeros behind it, enough for bodies of up to 254 bytes; the longest here
    // has 19.
    auto entry = [](const std::string& body) {   // under the empty tag
        std::string bytes = fromHex(body);
        return TaggedFileReader(fromHex("7E 00") + char(bytes.size() + 1) + std::string(3, 0) + bytes + "{", "Hostile");
    };
    std::string number = "FF 56 08 A8 E2 ", text = "FF EE F1 E9 FD ", array = "51 " + number, list = "53 " + number;
    // Readers are built inside the lambdas, so InvalidData counts whether the constructor or the
    // read throws it. In the huge rows, a highest index of 0x7FFFFFFE means 0x7FFFFFFF rows of as
    // many columns, a product beyond 32 bits. The array of two is well formed and fails only by
    // the limit of 1 passed to ReadArray.
    struct { const char* what; std::function<void()> read; } cases[] = {
        {"no such tag", [&] { entry(number + "02 00 00 00").Read<int>("Slot"); }},
        {"another kind", [&] { entry(text + "00").Read<int>(""); }},
        {"a list for a value", [&] { entry(list + "00 00 00 00 00").Read<int>(""); }},
        {"a value for an array", [&] { entry(number + "00 00 00 00").ReadArray<int>(""); }},
        {"a short number", [&] { entry(number + "02 00").Read<int>(""); }},
        {"a long number", [&] { entry(number + "02 00 00 00 00").Read<int>(""); }},
        {"a text beyond its entry", [&] { entry(text + "7F 41").Read<std::string>(""); }},
        {"a text length without end", [&] { entry(text + "FF FF FF FF FF FF FF").Read<std::string>(""); }},
        {"a huge text", [&] { entry(text + "FF FF FF FF 7F").Read<std::string>(""); }},
        {"a huge array", [&] { entry(array + "FF FF FF 7F 00 00 00 00").ReadArray<int>(""); }},
        {"more than there is room for", [&] { entry(array + "02 00 00 00 01 00 00 00 02 00 00 00").ReadArray<int>("", 1); }},
        {"a negative array", [&] { entry(array + "FF FF FF FF").ReadArray<int>(""); }},
        {"a huge list", [&] { entry(list + "00 FF FF FF 7F 00").ReadList<int>(""); }},
        {"huge rows", [&] { entry(array + "02 00 00 00 FE FF FF 7F FE FF FF 7F 00").Read2DArray<int>(""); }},
        {"negative rows", [&] { entry(array + "02 00 00 00 00 00 00 80 00 00 00 80 00").Read2DArray<int>(""); }},
        {"a transform of nine", [&] { entry("FF 76 FA 7A 09 09").Read<SavedTransform>(""); }},
    };
    for (auto& [what, read] : cases) EXPECT_THROW(read(), InvalidData) << what;
}

TEST(TaggedFile, ANumberThatIsNoneReadsAsZero) {
    // The entry for 1.5 with 7F instead of 3F as the number's last byte, which makes it a NaN. A
    // NaN equals nothing, so the comparison with 0 would fail if it came through.
    TaggedFileReader file(fromHex("7E 00 0A 00 00 00 FF 6B D7 3E 6E 00 00 C0 7F 7B"), "Hostile");
    EXPECT_EQ(file.Read<float>(""), 0);
}

// Mending a damaged file takes several writes; none of them may lose what still reads.
TEST(TaggedFile, AKilledSaveLosesNothing) {
    SaveFolder       folder;
    TaggedFileWriter first("Some.txt");
    first.Write(std::string(10'000, 'x'), "Long"), first.Write(1, "Day");
    first.Save();
    std::string sound = files::read("Some.txt"), damaged = sound + "rubbish";

    // The second round starts from a file with rubbish at its end, so its save has to mend as well
    // as write.
    for (const std::string& before : {sound, damaged}) {
        int old = 0, fresh = 0;
        int kills = cutOffEverywhere(
            [&] { files::write("Some.txt", before); },
            [&] {
                TaggedFileWriter next("Some.txt");
                next.Write(2, "Day");
                next.Save();
            },
            [&] {
                files::setFolder(files::folder());     // the next start
                TaggedFileReader file(files::read("Some.txt"), "Some.txt");
                EXPECT_EQ(file.Read<std::string>("Long").size(), 10'000u);
                // Read throws for a missing tag, so getting here means that Day survived; 1 is the
                // value before the save.
                ++(file.Read<int>("Day") == 1 ? old : fresh);
            });
        EXPECT_GT(kills, 15);
        // Both outcomes have to occur, which shows that saves were cut off before and after the
        // new content took over.
        EXPECT_GT(old, 1);
        EXPECT_GT(fresh, 1);
    }
}
