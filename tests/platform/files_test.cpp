#include "platform/files.hpp"

#include <sys/resource.h>

#include "tests/cut_off.hpp"
#include "tests/save_folder.hpp"

TEST(Files, OnlyPlainNamesReachTheFolder) {
    SaveFolder folder;
    for (std::string name : {"", ".", "..", ".hidden", "../out", "a/b", "/etc/passwd", "a\\b", "a\nb"}) {
        EXPECT_THROW(files::write(name, "x"), std::invalid_argument) << name;
        EXPECT_THROW(files::exists(name), std::invalid_argument) << name;
    }
    EXPECT_THROW(files::write(std::string(500, 'a'), "x"), std::invalid_argument);
    EXPECT_THROW(files::write(std::string("a\0b", 3), "x"), std::invalid_argument);

    files::write("_Chara1_Slot2Costume.txt", std::string("a\0b", 3));
    files::write("はな [1]", "");
    EXPECT_EQ(files::read("_Chara1_Slot2Costume.txt").size(), 3u);
    EXPECT_EQ(files::read("はな [1]"), "");
}

TEST(Files, AFullDiskIsToldAndLeavesTheOldFile) {
    SaveFolder folder;
    files::write("Day", "old");
    signal(SIGXFSZ, SIG_IGN);
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    rlimit full{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    std::string told;
    try {
        files::write("Day", std::string(5000, 'n'));
    } catch (const std::exception& problem) {
        told = problem.what();
    }
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_NE(told.find("Disk full"), told.npos) << told;
    EXPECT_EQ(files::read("Day"), "old");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(files::folder()), {}), 1) << "a draft takes room";
}

TEST(Files, AKilledWriteLeavesTheOldFileOrTheNewOne) {
    SaveFolder        folder;
    const std::string old(30'000, 'o'), fresh(50'000, 'n');
    int               kept = 0, replaced = 0;
    cutOffEverywhere([&] { files::write("Day", old); }, [&] { files::write("Day", fresh); }, [&] {
        std::string found = files::read("Day");
        ASSERT_TRUE(found == old || found == fresh) << found.size() << " bytes";
        ++(found == old ? kept : replaced);
    });
    EXPECT_GT(kept, 5);
    EXPECT_GT(replaced, 1);
}
