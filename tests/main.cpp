#include "platform/leave.hpp"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <iostream>
#include <sstream>

// What the sanitizers read first, so that tests run alike from ./check, from an editor and by hand.
extern "C" const char* __asan_default_options() { return "detect_leaks=0:max_malloc_fill_size=0:quarantine_size_mb=16"; }
extern "C" const char* __ubsan_default_options() { return "halt_on_error=1:print_stacktrace=1"; }

/// Its output is read to its end.
template<class Does> static std::string inChild(Does does) {
    int ends[2];
    if (pipe(ends) != 0) return {};
    if (fork() == 0) {
        dup2(ends[1], STDOUT_FILENO);
        does();
        leave(0);
    }
    close(ends[1]);
    std::string text;
    char        some[4096];
    for (ssize_t got; (got = read(ends[0], some, sizeof some)) > 0;) text.append(some, static_cast<size_t>(got));
    close(ends[0]);
    wait(nullptr);
    return text;
}

static std::vector<std::string> chosenTests() {
    std::istringstream lines(inChild([] {
        testing::GTEST_FLAG(list_tests) = true;
        return RUN_ALL_TESTS();
    }));
    std::vector<std::string> tests;
    for (std::string line, suite; std::getline(lines, line);) {
        line = line.substr(0, line.find("  #"));
        if (line.starts_with("  ")) tests.push_back(suite + line.substr(2));
        else if (line.ends_with('.')) suite = line;
    }
    return tests;
}

/// The game has one town and one content, and many statics that know both: so each test gets a process of its own, as by ctest.
static int runEachByItself(const std::vector<std::string>& tests) {
    std::string failed;
    for (auto& test : tests) {
        std::cout.flush();
        if (fork() == 0) {
            testing::GTEST_FLAG(filter) = test;
            leave(RUN_ALL_TESTS());
        }
        int status = 0;
        wait(&status);
        if (status != 0) failed += "\n" + test;
    }
    std::cout << tests.size() << " tests, " << (failed.empty() ? "all passed" : "failed:" + failed) << std::endl;
    return failed.empty() ? 0 : 1;
}

int main(int count, char** words) {
    // The bodies that tests have made lie beside the build. In the player's own folder there is room for those of one town, and
    // whoever runs the tests of two would sew everybody again and again.
    setenv("XDG_CACHE_HOME", BUILT_FOLDER "/tests", 1);
    testing::InitGoogleTest(&count, words);
    auto tests = testing::GTEST_FLAG(list_tests) ? std::vector<std::string>() : chosenTests();
    leave(tests.size() > 1 ? runEachByItself(tests) : RUN_ALL_TESTS());
}
