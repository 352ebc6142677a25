#pragma once
#include "texts.hpp"

#include <cstdint>

constexpr double Rate = 32'000;                     ///< samples a second
using Samples = std::vector<float>;

/// Random numbers from -1 to 1, the same at every build.
class Dice {
public:
    explicit Dice(uint32_t start) : x(start) {}
    double next() {
        x = x * 1664525u + 1013904223u;
        return int32_t(x) / 2147483648.;
    }

private:
    uint32_t x;
};

/// A number that may move, at every sample.
Samples follow(const Course& course, size_t count);
Samples followInOctaves(const Course& course, size_t count);

/// From -1 to 1, begun at `turn` of the way round. `loop`: the seconds it must fit into, or 0.
Samples swayed(const Sway& sway, size_t count, double loop, int seed, double turn);

Samples noise(int seed, size_t count);

/// A wave whose frequency is `pitch` at every sample; in a loop whole waves only.
Samples oscillate(Wave wave, const Samples& pitch, bool loop);

/// Two poles; a band lets its own frequency pass at full level.
Samples filtered(const Samples& in, Filter::Kind kind, const Samples& hertz, double sharpness, bool loop);
