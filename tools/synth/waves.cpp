/*
 * Turns descriptions of moving values, sways and waves into buffers of float samples, Rate of them
 * a second. walk splits a course into stretches, and the two follow functions fill them with one
 * value a sample; oscillate and filtered read such buffers as pitch and hertz. No state outlives a
 * call, so equal arguments give equal samples. For loops, sways and waves are bent to whole cycles
 * and the filter keeps its state through a second round, so that the end meets the start.
 */
#include "waves.hpp"

#include <algorithm>
#include <cmath>

constexpr double Pi = 3.14159265358979;

// ---------------------------------------------------------------- moving numbers

/// Calls `leg` with each stretch between two points: its first sample, the one after its last, and both points.
template <class Leg>
static void walk(const Course& course, size_t count, Leg leg) {
    size_t from = 0;
    for (size_t i = 0; i + 1 < course.size(); ++i) {
        // Rounding up gives a sample exactly on a point to the next stretch. Two points at one
        // time make an empty stretch, hence a jump. Points must be in order of time.
        size_t to = std::min(count, size_t(std::ceil(course[i + 1].at * Rate)));
        leg(from, to, course[i], course[i + 1]);
        from = to;
    }
    // The last point, passed twice, has slope 0 and holds its value to the end; the course must
    // not be empty.
    leg(from, count, course.back(), course.back());
}

Samples follow(const Course& course, size_t count) {
    Samples values(count);
    walk(course, count, [&](size_t from, size_t to, Point a, Point b) {
        double slope = a.at == b.at ? 0 : (b.value - a.value) / (b.at - a.at);
        for (size_t i = from; i < to; ++i) values[i] = float(a.value + slope * (i / Rate - a.at));
    });
    return values;
}

Samples followInOctaves(const Course& course, size_t count) {
    Samples values(count);
    walk(course, count, [&](size_t from, size_t to, Point a, Point b) {
        double octaves = a.at == b.at ? 0 : std::log2(b.value / a.value) / (b.at - a.at);
        // Equal ratios a sample: 220 to 880 in 2 seconds is one octave a second, passing 440
        // halfway. Both values must be above 0 for the logarithm.
        double value = a.value * std::exp2(octaves * (from / Rate - a.at)), step = std::exp2(octaves / Rate);
        for (size_t i = from; i < to; ++i, value *= step) values[i] = float(value);
    });
    return values;
}

Samples swayed(const Sway& sway, size_t count, double loop, int seed, double turn) {
    // At least one whole cycle: .3 a second in a 4 second loop is 1.2 cycles, rounded to 1, so
    // .25.
    double rate = loop ? std::max(1., std::nearbyint(sway.rate * loop)) / loop : sway.rate;
    Samples values(count);
    if (!sway.random) {
        for (size_t i = 0; i < count; ++i) values[i] = std::sin(float(2 * Pi * std::fmod(rate / Rate * i + turn, 1)));
        return values;
    }
    // Random heights, joined by lines.
    Dice    dice(seed);
    // A loop has one height a cycle, and the last joins the first by the remainder below.
    // Otherwise 2 spare heights keep the right neighbour from wrapping.
    Samples heights(loop ? size_t(std::nearbyint(rate * loop)) : size_t(rate * count / Rate) + 2);
    for (float& height : heights) height = float(dice.next());
    for (size_t i = 0; i < count; ++i) {
        double at = rate / Rate * i;
        size_t left = size_t(at);
        float  a = heights[left % heights.size()], b = heights[(left + 1) % heights.size()];
        values[i] = a + (b - a) * float(at - left);
    }
    return values;
}

// ---------------------------------------------------------------- waves

Samples noise(int seed, size_t count) {
    Dice    dice(seed);
    Samples values(count);
    for (float& value : values) value = float(dice.next());
    return values;
}

/// Rounds a jump by 2 at phase 0 over a sample on either side, so that high notes stay clean.
static double corner(double phase, double step) {
    if (phase < step) {
        double x = phase / step;
        return 2 * x - x * x - 1;
    }
    if (phase > 1 - step) {
        double x = (phase - 1) / step;
        return 2 * x + x * x + 1;
    }
    return 0;
}

static double part(double phase) {
    return phase < 1 ? phase : phase - 1;
}

/// Above 0 for `width` of its length, and as much below as above.
static double rectangle(double phase, double step, double width) {
    // The second corner is subtracted because the wave falls at `width`. The last terms remove the
    // mean: a width of .25 gives 1.5 and -.5.
    return (phase < width ? 1 : -1) + corner(phase, step) - corner(part(phase + 1 - width), step) + 1 - 2 * width;
}

Samples oscillate(Wave wave, const Samples& pitch, bool loop) {
    // What lies above half the rate would come back as something else.
    auto stepAt = [&](size_t i) { return std::min(pitch[i] / Rate, .49); };
    double fit = 1;
    if (loop) {
        double waves = 0;
        for (size_t i = 0; i < pitch.size(); ++i) waves += stepAt(i);
        // Scales all steps alike, so the phase ends on a whole number: 2.4 waves become 2.
        fit = std::max(1., std::nearbyint(waves)) / waves;
    }
    Samples out(pitch.size());
    double  phase = 0;
    for (size_t i = 0; i < pitch.size(); ++i) {
        double step = stepAt(i) * fit;
        switch (wave) {
        case Wave::Tri:    out[i] = float(2 * std::abs(2 * part(phase + .75) - 1) - 1); break;
        case Wave::Saw:    out[i] = float(2 * part(phase + .5) - 1 - corner(part(phase + .5), step)); break;
        case Wave::Square: out[i] = float(rectangle(phase, step, .5)); break;
        case Wave::Pulse:  out[i] = float(rectangle(phase, step, .25)); break;
        default:           out[i] = std::sin(float(2 * Pi * phase)); break;
        }
        phase = part(phase + step);
    }
    return out;
}

// ---------------------------------------------------------------- filters

Samples filtered(const Samples& in, Filter::Kind kind, const Samples& hertz, double sharpness, bool loop) {
    Samples out(in.size());
    double  one = 0, two = 0, k = 1 / sharpness, g = 0, a = 0;
    float   tuned = 0;
    for (int round = 0; round < (loop ? 2 : 1); ++round)    // twice, so that a loop begins as it ends
        for (size_t i = 0; i < in.size(); ++i) {
            if (hertz[i] != tuned) {
                tuned = hertz[i];
                // The upper limit, 14400, keeps the tangent clear of its pole at half the rate.
                g = std::tan(Pi * std::clamp(double(tuned), 20., Rate * .45) / Rate);
                a = 1 / (1 + g * (g + k));
            }
            double band = a * (one + g * (in[i] - two)), low = two + g * band;
            // Both states move only after band and low are solved from their old values.
            one = 2 * band - one;
            two = 2 * low - two;
            out[i] = float(kind == Filter::Low ? low : kind == Filter::Band ? k * band : in[i] - k * band - low);
        }
    return out;
}
