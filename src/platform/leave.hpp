#pragma once
#include <cstdio>
#include <cstdlib>

/// Ends the program as it stands: threads beside the game may still read what is static, so nothing is taken down.
[[noreturn]] inline void leave(int code) {
    std::fflush(nullptr);
    std::_Exit(code);
}
