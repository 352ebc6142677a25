#include "platform/leave.hpp"

#include <gtest/gtest.h>

// What the sanitizers read first, so that tests run alike from ./check, from an editor and by hand.
extern "C" const char* __asan_default_options() { return "detect_leaks=0:max_malloc_fill_size=0:quarantine_size_mb=16"; }
extern "C" const char* __ubsan_default_options() { return "halt_on_error=1:print_stacktrace=1"; }

int main(int count, char** words) {
    testing::InitGoogleTest(&count, words);
    leave(RUN_ALL_TESTS());
}
