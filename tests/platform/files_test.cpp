#include "platform/files.hpp"

#include <csignal>
#include <fstream>

#include <gtest/gtest.h>
#include <sys/ptrace.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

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

TEST(Files, ADamagedFileIsKeptUnderAnotherName) {
    SaveFolder folder;
    for (std::string bytes : {"first", "second"}) {
        files::write("Locks.txt", bytes);
        EXPECT_EQ(files::read(files::putAside("Locks.txt")), bytes);
        EXPECT_FALSE(files::exists("Locks.txt"));
    }
    EXPECT_EQ(files::read("Locks.txt.damaged"), "first");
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
    const std::string old(300'000, 'o'), fresh(500'000, 'n');
    int               kept = 0, replaced = 0;

    // Stops the writer at its n-th call of the system, and ends it there.
    for (int calls = 1, alive = true; alive; ++calls) {
        files::write("Day", old);
        pid_t writer = fork();
        if (writer == 0) {
            ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
            raise(SIGSTOP);
            files::write("Day", fresh);
            _exit(0);
        }
        int state;
        waitpid(writer, &state, 0);
        for (int n = 0; n < calls && WIFSTOPPED(state); ++n) {
            ptrace(PTRACE_SYSCALL, writer, nullptr, nullptr);
            waitpid(writer, &state, 0);
        }
        alive = WIFSTOPPED(state);
        if (alive) {
            kill(writer, SIGKILL);
            waitpid(writer, &state, 0);
        }
        std::string found = files::read("Day");
        ASSERT_TRUE(found == old || found == fresh) << "cut off at call " << calls << ": " << found.size() << " bytes";
        ++(found == old ? kept : replaced);
    }
    EXPECT_GT(kept, 10);
    EXPECT_GT(replaced, 0);
}
