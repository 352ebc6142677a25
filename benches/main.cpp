#include "benches/ratio.hpp"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <vector>

struct Measured {
    std::string                                  work;
    double                                       atMost;
    std::function<std::unique_ptr<Comparison>()> make;
};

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

// The fastest of many short rounds in turn: what else runs on the machine, and on its disk, then disturbs neither side.
int main(int count, char** words) {
    std::sort(all().begin(), all().end(), [](auto& a, auto& b) { return a.work < b.work; });
    bool kept = true;
    for (auto& [work, atMost, make] : all()) {
        if (count > 1 && work.find(words[1]) == work.npos) continue;
        auto one = make();
        auto ours = [&] { one->ours(); };
        auto bare = [&] { one->bare(); };
        int  times = std::clamp(static_cast<int>(1 / (milliseconds(ours, 1) + milliseconds(bare, 1))), 1, 1000);
        double own = 1e9, least = 1e9, spent = 0;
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
    return kept ? 0 : 1;
}
