#include "platform/log.hpp"

#include <cstdio>
#include <deque>
#include <mutex>
#include <unordered_set>

namespace {
constexpr size_t LinesKept = 2'000;

struct Log {
    std::mutex                      guard;
    std::deque<std::string>         lines;
    std::unordered_set<std::string> toldOnce;

    void add(std::string line) {
        std::lock_guard lock(guard);
        std::fprintf(stderr, "%s\n", line.c_str());
        lines.push_back(std::move(line));
        if (lines.size() > LinesKept) lines.pop_front();
    }
};

// Never destroyed, so that the last things to go at exit can still speak.
Log& log() {
    static Log& it = *new Log;
    return it;
}
}

void logInformation(std::string_view text) { log().add(std::string(text)); }
void logWarning(std::string_view text) { log().add("Warning: " + std::string(text)); }
void logError(std::string_view text) { log().add("Error: " + std::string(text)); }

void logOnce(std::string_view text) {
    {
        std::lock_guard lock(log().guard);
        if (!log().toldOnce.emplace(text).second) return;
    }
    logWarning(text);
}

std::vector<std::string> loggedLines() {
    std::lock_guard lock(log().guard);
    return {log().lines.begin(), log().lines.end()};
}

int timesLogged(std::string_view text) {
    std::lock_guard lock(log().guard);
    return std::count_if(log().lines.begin(), log().lines.end(),
                         [&](const std::string& line) { return line.find(text) != line.npos; });
}
