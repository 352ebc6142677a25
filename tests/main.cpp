#include "platform/leave.hpp"

#include <gtest/gtest.h>

#include <cstdlib>

// What the sanitizers read first, so that tests run alike from ./check, from an editor and by hand.
extern "C" const char* __asan_default_options() { return "detect_leaks=0:max_malloc_fill_size=0:quarantine_size_mb=16"; }
extern "C" const char* __ubsan_default_options() { return "halt_on_error=1:print_stacktrace=1"; }

int main(int count, char** words) {
    // The bodies that tests have made lie beside the build. In the player's own folder there is room for those of one town, and
    // whoever runs the tests of two would sew everybody again and again.
    setenv("XDG_CACHE_HOME", BUILT_FOLDER "/tests", 1);
    testing::InitGoogleTest(&count, words);
    leave(RUN_ALL_TESTS());
}
