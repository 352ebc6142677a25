/*
 * Runs the registered measurements and passes on whether they kept to their bounds. Static Ratio
 * and Once objects fill two lists before main() starts. A Once is measured in child processes of
 * this same program, called with --once, and a Comparison in this process, ours and bare in turn.
 * An argument picks the measurements whose name contains it.
 */
#include "benches/once.hpp"
#include "benches/ratio.hpp"
#include "platform/leave.hpp"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <vector>

#include <unistd.h>

struct Measured {
    std::string                                  work;
    double                                       atMost;
    std::function<std::unique_ptr<Comparison>()> make;
};

// A static inside a function is made at its first use. The constructors that fill it run before
// main(), in no fixed order between source files, so a plain global might not exist yet.
static std::vector<Measured>& all() {
    static std::vector<Measured> list;
    return list;
}

AnyRatio::AnyRatio(std::string work, double atMost, std::function<std::unique_ptr<Comparison>()> make) {
    all().push_back({std::move(work), atMost, std::move(make)});
}

static double milliseconds(const std::function<void()>& work, int times) {
    auto begin = std::chrono::steady_clock::now();
    for (int i = 0; i < times; i++) work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begin).count() / times;
}

double spentMilliseconds() {
    timespec spent;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &spent);
    return static_cast<double>(spent.tv_sec) * 1e3 + static_cast<double>(spent.tv_nsec) / 1e6;
}

struct Single {
    std::string what;
    double      atMost;
    const char* unit;
    double (*measure)();
};

static std::vector<Single>& singles() {
    static std::vector<Single> list;
    return list;
}

Once::Once(std::string what, double atMost, const char* unit, double (*measure)()) { singles().push_back({std::move(what), atMost, unit, measure}); }

/// In a process of its own, whose last word is the figure.
static double measuredApart(const std::string& what) {
    // The path names our process by number, because /proc/self would mean the shell that popen
    // starts. The quotes hold a name with spaces together, so it must contain no apostrophe.
    FILE* child = popen(("/proc/" + std::to_string(getpid()) + "/exe --once '" + what + "' 2>/dev/null").c_str(), "r");
    std::string said;
    for (int letter; (letter = std::fgetc(child)) != EOF;) said += static_cast<char>(letter);
    if (pclose(child) != 0) throw std::runtime_error("nobody could measure the " + what);
    // The child prints a space before its figure, so whatever it said earlier is cut off: "ready
    // 3.250000" gives 3.25.
    return std::stod(said.substr(said.rfind(' ') + 1));
}

static bool keepsTo(const Single& one) {
    double least = 1e9;
    for (int run = 0; run < 3; run++) least = std::min(least, measuredApart(one.what));
    bool good = least <= one.atMost;
    std::printf("%-50s %5.1f %s, at most %.0f%s\n", one.what.c_str(), least, one.unit, one.atMost, good ? "" : "  TOO MUCH");
    return good;
}

// The fastest of many short rounds in turn: what else runs on the machine, and on its disk, then disturbs neither side.
int main(int count, char** words) {
    // The order of registration may change from build to build; the order of names does not.
    std::sort(all().begin(), all().end(), [](auto& a, auto& b) { return a.work < b.work; });
    if (count > 2 && words[1] == std::string("--once"))
        for (auto& one : singles())
            if (one.what == words[2]) return std::printf(" %f\n", one.measure()), 0;
    bool kept = true;
    // keepsTo() stands left of the &&, so it still runs after an earlier one has failed.
    for (auto& one : singles())
        if (count < 2 || one.what.find(words[1]) != one.what.npos) kept = keepsTo(one) && kept;
    for (auto& [work, atMost, make] : all()) {
        if (count > 1 && work.find(words[1]) == work.npos) continue;
        auto one = make();
        auto ours = [&] { one->ours(); };
        auto bare = [&] { one->bare(); };
        // Aims at rounds of about a millisecond: .05 and .03 ms give 12 calls, 4 ms give 0, which
        // is raised to 1.
        int  times = std::clamp(static_cast<int>(1 / (milliseconds(ours, 1) + milliseconds(bare, 1))), 1, 1000);
        double own = 1e9, least = 1e9, spent = 0;
        // Goes on until there are both 60 rounds and two seconds of measured work; a pair of 10 ms
        // takes 200 rounds.
        for (int round = 0; round < 60 || spent < 2000; round++) {
            double oursNow = milliseconds(ours, times), bareNow = milliseconds(bare, times);
            own = std::min(own, oursNow);
            least = std::min(least, bareNow);
            spent += (oursNow + bareNow) * times;
        }
        bool good = own <= least * atMost;
        kept = kept && good;
        std::printf("%-50s %5.2f x, at most %.1f%s   (%.3f ms, bare %.3f ms)\n", work.c_str(), own / least, atMost, good ? "" : "  TOO SLOW", own, least);
    }
    leave(kept ? 0 : 1);
}
