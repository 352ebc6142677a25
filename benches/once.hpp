#pragma once
#include <string>

/// What happens only once in a game, like its start: measured in three processes of their own, of which the least counts.
struct Once {
    Once(std::string what, double atMost, const char* unit, double (*measure)());
};

/// Processor time of the main thread, so that nobody else on the machine counts.
double spentMilliseconds();
