#include "platform/animation/clip.hpp"

// The curve between keys: it rests at turning points, flows through the others and never overshoots.

/// The slope at a key with straight slopes `before` and `after` it, over so many seconds.
static float slopeAt(float before, float secondsBefore, float after, float secondsAfter) {
    if (before * after <= 0) return 0;
    float even = (secondsAfter * before + secondsBefore * after) / (secondsBefore + secondsAfter);
    float most = 3 * std::min(std::abs(before), std::abs(after));
    return std::clamp(even, -most, most);
}

Track::Track(const std::vector<Key>& keys, bool ring) {
    size_t stretches = keys.size() - 1;
    stretches_.reserve(std::max<size_t>(stretches, 1));
    if (stretches == 0) stretches_.push_back({keys[0].time, 0, keys[0].value, {}, {}, {}});

    auto length = [&](size_t i) { return keys[i + 1].time - keys[i].time; };
    auto slope = [&](size_t key, int axis) {
        bool end = key == 0 || key == stretches;
        if (end && (!ring || stretches < 2)) return 0.f;
        size_t before = end ? stretches - 1 : key - 1, after = end ? 0 : key;
        auto   straight = [&](size_t i) { return (keys[i + 1].value[axis] - keys[i].value[axis]) / length(i); };
        return slopeAt(straight(before), length(before), straight(after), length(after));
    };
    for (size_t i = 0; i < stretches; i++) {
        Stretch next{keys[i].time, 1 / length(i), keys[i].value, {}, {}, {}};
        Vec3    way = keys[i + 1].value - keys[i].value;
        if (keys[i].straight) next.b = way;
        else
            for (int axis : {0, 1, 2}) {
                float out = slope(i, axis) * length(i), in = slope(i + 1, axis) * length(i);
                next.b[axis] = out;
                next.c[axis] = 3 * way[axis] - 2 * out - in;
                next.d[axis] = out + in - 2 * way[axis];
            }
        stretches_.push_back(next);
    }
}

Vec3 Track::at(float seconds) const {
    auto after = std::upper_bound(stretches_.begin() + 1, stretches_.end(), seconds, [](float time, const Stretch& s) { return time < s.from; });
    const Stretch& s = after[-1];
    float u = clamp01((seconds - s.from) * s.perSecond);
    return ((s.d * u + s.c) * u + s.b) * u + s.a;
}
