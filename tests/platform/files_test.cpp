/*
 * Checks that saved files survive full disks, kills, power cuts and damage. A test writes through
 * files::write or through a files::Together, whose changes count from its keep() on, then harms
 * the folder behind the back of files and calls startAgain, which is when damage is found and
 * mended from the copies in "copies". A single write has copies under the file's own name, a
 * Together under the name of the slot, such as Slot.1 and Slot.2. What files::read gives
 * afterwards must be one complete state, old or new.
 */
#include "platform/files.hpp"

#include <fstream>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/resource.h>

#include "tests/cut_off.hpp"
#include "tests/save_folder.hpp"

namespace {
// Setting the same folder again makes files look at it afresh, as at the start of the game.
void startAgain() { files::setFolder(files::folder()); }

// Counts the direct entries only, so the folder "copies" counts as one.
size_t filesIn(const std::filesystem::path& folder) { return size_t(std::distance(std::filesystem::directory_iterator(folder), {})); }

// What the folder's files say, in the order of the names.
std::string told(std::initializer_list<const char*> names) {
    // A missing file reads as "-", which tells it from an empty one: Day with "oD" and no People
    // give "oD-".
    std::string text;
    for (auto* name : names) text += files::exists(name) ? files::read(name) : "-";
    return text;
}
}

TEST(Files, OnlyPlainNamesReachTheFolder) {
    SaveFolder folder;
    // Names that are empty, hidden, lead out of the folder or hold a separator or line break; even
    // asking whether they exist is refused.
    for (std::string name : {"", ".", "..", ".hidden", "../out", "a/b", "/etc/passwd", "a\\b", "a\nb"}) {
        EXPECT_THROW(files::write(name, "x"), std::invalid_argument) << name;
        EXPECT_THROW(files::exists(name), std::invalid_argument) << name;
    }
    EXPECT_THROW(files::write(std::string(500, 'a'), "x"), std::invalid_argument);
    // The length is given because the text would otherwise end at the zero byte and pass as plain
    // "a".
    EXPECT_THROW(files::write(std::string("a\0b", 3), "x"), std::invalid_argument);

    files::write("_Chara1_Slot2Costume.txt", std::string("a\0b", 3));
    files::write("はな [1]", "");
    startAgain();
    EXPECT_EQ(files::read("_Chara1_Slot2Costume.txt").size(), 3u);
    EXPECT_EQ(files::read("はな [1]"), "");
}

TEST(Files, AFullDiskIsToldAndLeavesTheOldFiles) {
    SaveFolder folder;
    files::write("Day", "old");
    files::write("People", "old");
    // The default action of this signal ends the process; ignored, it lets the write return an
    // error that the code can report.
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // The limit holds for each single file, not for the folder as a whole.
    rlimit full{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    std::string reason;
    try {
        files::Together save("Slot");
        files::write("Day", "new");
        files::write("People", std::string(990, 'n'));  // fits, but not twice
        save.keep();
    } catch (const std::exception& problem) {
        reason = problem.what();
    }
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_NE(reason.find("Disk full"), reason.npos) << reason;
    EXPECT_EQ(told({"Day", "People"}), "oldold");
    // Day, People and the folder "copies".
    EXPECT_EQ(filesIn(files::folder()), 3u) << "a draft takes room";
    startAgain();
    EXPECT_EQ(told({"Day", "People"}), "oldold");
}

TEST(Files, AKillLeavesTheOldFilesOrTheNewOnes) {
    SaveFolder folder;
    int        old = 0, fresh = 0;
    // The first function prepares the old state, the second is the one that gets cut off, and the
    // third looks at what is left after each cut.
    cutOffEverywhere(
        [] {
            // Contents are a letter for the state and the initial of the name: "oD" is the old
            // Day. First is missing in the old state, Gone in the new one, so creating and
            // removing are covered as well as overwriting.
            for (auto* name : {"Day", "People", "Gone"}) files::write(name, std::string("o") + name[0]);
            files::remove("First");
        },
        [] {
            files::Together save("Slot");
            for (auto* name : {"Day", "People", "First"}) files::write(name, std::string("n") + name[0]);
            files::remove("Gone");
            save.keep();
        },
        [&] {
            startAgain();
            std::string found = told({"Day", "People", "Gone", "First"});
            // Anything else, such as "nDoPoG-", would be a mixture of both saves.
            ASSERT_TRUE(found == "oDoPoG-" || found == "nDnP-nF") << found;
            ++(found[0] == 'o' ? old : fresh);
            EXPECT_TRUE(files::mend().names.empty()) << "a kill damages nothing";
            // Either state has three files, and "copies" is the fourth entry.
            EXPECT_EQ(filesIn(files::folder()), 4u) << "drafts are gone";
        });
    // Both outcomes have to turn up, or the cuts would have missed the moment at which the save
    // begins to count.
    EXPECT_GT(old, 15);
    EXPECT_GT(fresh, 5);
}

// Between all writes of a save: files that the disk has not written yet, and any one of the copies torn.
TEST(Files, APowerCutNeverMixesTwoSaves) {
    namespace fs = std::filesystem;
    SaveFolder     folder;
    // Beside the folder, not in it: there it outlives remove_all(place) and files never sees it.
    const fs::path place = files::folder(), kept = place.string() + "-cut";
    auto           save = [](const std::string& when, const char* gone) {
        files::Together slot("Slot");
        // One of the four names is removed, the others get the letter of the save and their
        // initial, so save "b" without Late reads "bDbPbE-".
        for (auto* name : {"Day", "People", "Early", "Late"}) name == std::string(gone) ? files::remove(name) : files::write(name, when + name[0]);
        slot.keep();
    };
    auto bringBack = [&](const fs::path& from, const fs::path& to) {
        fs::remove_all(to);
        fs::copy(from, to, fs::copy_options::recursive);
        // The start comes after the copying. When the folder is put by, the snapshot therefore
        // shows it as the cut left it, before anything is mended.
        files::setFolder(place);
    };
    std::map<std::string, int> found;
    cutOffEverywhere(
        [&] {
            fs::remove_all(place);
            files::setFolder(place);
            // Two saves come before the one that is cut, so there is an older state, "a", to which
            // files can fall back below.
            for (auto* when : {"a", "b"}) save(when, "Late");
        },
        [&] { save("c", "Early"); },
        [&] {
            bringBack(place, kept);
            // Three choices of a torn copy, each with the files up to date or behind, make six
            // trials for each cut.
            for (auto* torn : {"", "copies/Slot.1", "copies/Slot.2"})
                for (bool behind : {false, true}) {
                    // The trial before has mended the folder, so each one begins with the
                    // untouched snapshot.
                    bringBack(kept, place);
                    for (auto* stranger : {"copies/.DS_Store", "copies/New.1", "copies/New.2"}) std::ofstream(place / stranger);       // and a save that never was
                    if (*torn) fs::resize_file(place / torn, 30);
                    if (behind) {
                        // Contents of the first save, two saves back. Early is put there even if
                        // save "c" had removed it, and then has to go again.
                        std::ofstream(place / "Day") << "aD";
                        std::ofstream(place / "Early") << "aE";
                        // Two zero bytes: the right length for "bP" or "cP", so the size alone
                        // does not give the damage away.
                        std::ofstream(place / "People") << std::string(2, '\0');
                    }
                    std::string now = told({"Day", "People", "Early", "Late"});
                    ASSERT_TRUE(now == "bDbPbE-" || now == "cDcP-cL") << now << " with " << torn << (behind ? " and files behind" : "");
                    found[now]++;
                }
        });
    fs::remove_all(kept);
    EXPECT_GT(std::min(found["bDbPbE-"], found["cDcP-cL"]), 50);
}

// The first copies of a file may be cut off, too, and somebody's file manager leaves things of its own: all others are mended still.
TEST(Files, WhatIsNoCopyKeepsNothingFromBeingMended) {
    namespace fs = std::filesystem;
    std::map<const char*, std::function<void(const fs::path&)>> strangers{
        {"a stray file", [](auto& copies) { std::ofstream(copies / ".DS_Store") << "Bud1"; }},
        {"a folder", [](auto& copies) { fs::create_directory(copies / "old.1"); }},
        {"an empty first pair", [](auto& copies) { std::ofstream(copies / "New.1"), std::ofstream(copies / "New.2"); }},
    };
    for (auto& [what, comes] : strangers) {
        // A new folder for each stranger, so none of them meets what another left behind.
        SaveFolder folder;
        files::write("People", "everybody");
        comes(files::folder() / "copies");
        // Changed behind the back of files, so only the copies still say "everybody".
        std::ofstream(files::folder() / "People") << "nobody";
        startAgain();
        EXPECT_EQ(files::read("People"), "everybody") << what;
    }
    SaveFolder folder;
    cutOffEverywhere([&] { files::write("People", "everybody"); },
                     [&] { files::write("New", "friend"); },
                     [&] {
                         // People is spoilt after each cut of New, whose own copies may be half
                         // written: they must not stop the search for those of People.
                         std::ofstream(files::folder() / "People") << "nobody";
                         startAgain();
                         ASSERT_EQ(files::read("People"), "everybody");
                         files::setFolder(files::folder());
                         // The next round needs a folder in which New was never saved, or whole
                         // copies from this round would be there already.
                         fs::remove_all(files::folder());
                         fs::create_directories(files::folder());
                     });
}

TEST(Files, AHugeFileIsPutAsideUnread) {
    SaveFolder folder;
    files::write("People", "everybody");
    // 3 GiB on paper: resize_file leaves a hole that the disk need not store, but reading it would
    // fill that much memory.
    resize_file(files::folder() / "People", 3ull << 30);                // takes no room, but would take memory
    startAgain();
    EXPECT_EQ(files::read("People"), "everybody");
    EXPECT_TRUE(exists(files::folder() / "People.damaged"));
}

TEST(Files, ASecondGameKnowsThatItIsOne) {
    SaveFolder folder;
    files::write("Day", "1");
    // A lock of flock belongs to the open descriptor, so this second one counts as another game
    // though it is in the same process.
    int other = open((files::folder() / "copies").c_str(), O_RDONLY | O_DIRECTORY);
    // LOCK_EX waits for as long as anybody else holds the lock, so this line also needs files to
    // keep none on the folder between its calls.
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    EXPECT_FALSE(files::isOurs());
    files::write("Day", "2");                          // and can save all the same
    close(other);
    EXPECT_TRUE(files::isOurs());
}

// The player meets what was saved, and the next save keeps it.
TEST(Files, AFullDiskStillGivesWhatItsCopiesHold) {
    SaveFolder folder;
    files::write("People", std::string(5000, 'p'));
    resize_file(files::folder() / "People", 100);
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    rlimit full{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    // The copy holds 5000 bytes and the limit is 1000, so the mended file cannot be written;
    // reading has to give the text all the same.
    startAgain();
    std::string people = files::read("People");
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(people, std::string(5000, 'p'));
    // Saves another file, with room on the disk again; People must come through this save and the
    // next start too.
    files::write("Day", "18");
    startAgain();
    EXPECT_EQ(files::read("People"), people);
}

TEST(Files, WhatIsDamagedComesBack) {
    const std::string                            sound(5000, 's');
    std::map<const char*, std::function<void(const std::filesystem::path&)>> damages{
        {"missing", [](auto& file) { remove(file); }},
        {"emptied", [](auto& file) { resize_file(file, 0); }},
        {"cut", [](auto& file) { resize_file(file, 3000); }},
        {"zeroed", [](auto& file) { resize_file(file, 0), resize_file(file, 5000); }},
        {"a turned bit", [](auto& file) { std::fstream(file, std::ios::in | std::ios::out).seekp(4000).put('r'); }},
        {"another file", [](auto& file) { std::ofstream(file) << "\x89PNG"; }},
    };
    for (auto& [what, damage] : damages) {
        SaveFolder folder;
        {
            files::Together save("Slot");
            files::write("People", "older");
            files::write("Day", "1");
            save.keep();
        }
        // The copy of the slot still says "older", so mending has to take the newest copy that
        // holds the file, not just one that is sound.
        files::write("People", sound);                 // later than the copy that both share
        damage(files::folder() / "People");
        startAgain();
        EXPECT_EQ(files::read("People"), sound) << what;
        auto mended = files::mend();
        EXPECT_EQ(mended.names, std::vector<std::string>{"People"}) << what;
        EXPECT_LT(std::chrono::system_clock::now() - mended.saved, std::chrono::minutes(1));
        // A damaged file is put aside under this name; a missing one leaves nothing to put aside.
        EXPECT_EQ(files::exists("People.damaged"), what != std::string("missing")) << what;
        // The slot's copy also holds Day, which was sound and must not be touched by the mending.
        EXPECT_EQ(files::read("Day"), "1");
        EXPECT_TRUE(files::mend().names.empty()) << "told once";
    }
}

// The files count when their copies are damaged, and have new ones after the next start.
TEST(Files, DamagedCopiesCostNothing) {
    // 0 takes the copy away altogether. Any other size cuts it, or fills it up with zeros if it
    // was shorter.
    auto damage = [](const std::filesystem::path& copy, size_t cut) { cut ? resize_file(copy, cut) : void(remove(copy)); };
    for (size_t cut : {0, 5, 40, 3000}) {
        SaveFolder folder;
        {
            files::Together save("Slot");
            files::write("Day", "old");
            files::write("People", std::string(5000, 'p'));
            save.keep();
        }
        files::write("Day", "new");
        damage(files::folder() / "copies/Slot.1", cut);
        damage(files::folder() / "copies/Day.1", cut);
        // The files are sound here, so this start has to believe them and not the broken copies.
        startAgain();
        EXPECT_EQ(files::read("Day"), "new") << cut;
        EXPECT_EQ(files::read("People").size(), 5000u) << cut;
        // With the files gone, the third start has nothing but copies, which shows that the second
        // one renewed them.
        remove(files::folder() / "People");
        remove(files::folder() / "Day");
        startAgain();
        EXPECT_EQ(files::read("Day"), "new") << cut;
        EXPECT_EQ(files::read("People").size(), 5000u) << cut;
    }
}

// The disk has the copy by then, but neither the files nor the next copy, which was being written.
TEST(Files, APowerCutSoonAfterASaveCostsNothing) {
    SaveFolder folder;
    {
        files::Together save("Slot");
        files::write("Day", "17");
        files::write("People", std::string(5000, 'p'));
        save.keep();
    }
    resize_file(files::folder() / "Day", 0);
    resize_file(files::folder() / "People", 0);
    // Emptied and then stretched, People has its old length of 5000 again but holds only zeros.
    resize_file(files::folder() / "People", 5000);
    // With the second copy empty too, Slot.1 is the one sound source left.
    resize_file(files::folder() / "copies/Slot.2", 0);
    startAgain();
    EXPECT_EQ(files::read("Day"), "17");
    EXPECT_EQ(files::read("People"), std::string(5000, 'p'));
    EXPECT_EQ(files::mend().names.size(), 2u) << "the player hears of it";
}
