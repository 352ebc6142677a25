#include "shapes/canvas.hpp"

#include <future>

// Every cloud is a heap of round puffs with smaller puffs on their rims, flat below and lit from the upper left.
// The puffs are drawn as heights; the light follows from the slopes.

static constexpr int wide = 4096, high = 1024;

using Heights = std::vector<float>;

namespace {

struct Puff {
    Vec2  at;
    float radius, lift;                // how far it stands out of the cloud
};

struct Cloud {
    float             base, top;
    std::vector<Puff> puffs;
};

/// Runs `work` on bands of `count` rows or columns, side by side.
void inBands(int count, const std::function<void(int from, int to)>& work) {
    constexpr int bands = 8;
    std::vector<std::future<void>> all;
    for (int i = 0; i < bands; i++) all.push_back(std::async(std::launch::async, work, count * i / bands, count * (i + 1) / bands));
    for (auto& one : all) one.get();
}

Cloud heap(Dice& dice, Vec2 foot, float width, float height) {
    std::vector<Puff> big, small;
    for (int i = 0; i < 15; i++) {
        float across = dice.between(-1, 1), share = std::max(.08f, 1 - std::pow(std::abs(across), 1.5f));
        big.push_back({foot + Vec2{across * width, -height * share * dice.between(.05f, .8f)}, (.16f + .2f * share) * height + 14, 0});
    }
    for (float across = -.85f; across < .9f; across += .1f) big.push_back({foot + Vec2{across * width, 0}, .16f * height + 12, 0});   // no gaps below
    auto around = [&](const Puff& puff, float turn, float out, float radius) {
        Vec2  at = puff.at + Vec2{std::cos(turn), std::sin(turn)} * out;
        float lift = 0;
        for (const Puff& one : big) {
            float off = length(at - one.at);
            if (off < one.radius) lift = std::max(lift, std::sqrt(one.radius * one.radius - off * off));
        }
        small.push_back({at, radius, lift * .8f});
    };
    for (const Puff& puff : big) {
        for (int i = 0; i < 15; i++) around(puff, dice.between(-1.08f, .08f) * Pi, puff.radius * .92f, puff.radius * dice.between(.2f, .42f));
        for (int i = 0; i < 26; i++) around(puff, dice.between(0, 2 * Pi), std::sqrt(dice.share()) * puff.radius * .95f, puff.radius * dice.between(.16f, .34f));
    }
    for (size_t i = 0, rims = small.size(); i < rims; i++)
        for (int j = 0; j < 2; j++) around(Puff(small[i]), dice.between(-Pi, 0), small[i].radius * .9f, small[i].radius * dice.between(.3f, .5f));

    Cloud cloud{foot.y, foot.y, std::move(big)};
    for (const Puff& puff : cloud.puffs) cloud.top = std::min(cloud.top, puff.at.y - puff.radius);
    cloud.puffs.insert(cloud.puffs.end(), small.begin(), small.end());
    for (Puff& puff : cloud.puffs) puff.at.y = std::min(puff.at.y, cloud.base - puff.radius * .2f);
    return cloud;
}

/// `share` is how far up in its cloud a pixel is.
void draw(const std::vector<Cloud>& clouds, Heights& height, Heights& share, int from, int to) {
    for (const Cloud& cloud : clouds)
        for (const Puff& puff : cloud.puffs)
            for (float turn : {-static_cast<float>(wide), 0.f, static_cast<float>(wide)}) {
                float x0 = puff.at.x + turn, r = puff.radius;
                int   left = std::max(from, static_cast<int>(x0 - r)), right = std::min(to, static_cast<int>(x0 + r) + 1);
                int   top = std::max(0, static_cast<int>(puff.at.y - r)), bottom = std::min(high, static_cast<int>(puff.at.y + r) + 1);
                for (int y = top; left < right && y < bottom; y++) {
                    float up = clamp01((cloud.base + 8 - static_cast<float>(y)) / (cloud.base - cloud.top)), dy = static_cast<float>(y) - puff.at.y;
                    for (int x = left; x < right; x++) {
                        float dx = static_cast<float>(x) - x0, rest = r * r - dx * dx - dy * dy;
                        if (rest <= 0) continue;
                        size_t at = static_cast<size_t>(y) * wide + x;
                        height[at] = std::max(height[at], std::sqrt(rest) + puff.lift);
                        share[at] = std::max(share[at], up);
                    }
                }
            }
}

/// Two runs of a sliding mean in each direction; round enough for clouds.
Heights soft(Heights from, int reach) {
    Heights to(from.size());
    float   whole = static_cast<float>(2 * reach + 1);
    for (int run = 0; run < 2; run++) {
        inBands(high, [&](int first, int last) {
            for (int y = first; y < last; y++) {
                const float* row = &from[static_cast<size_t>(y) * wide];
                float*       out = &to[static_cast<size_t>(y) * wide];
                float        sum = 0;
                for (int x = -reach; x <= reach; x++) sum += row[(x + wide) % wide];
                for (int x = 0; x < wide; x++) {
                    out[x] = sum / whole;
                    sum += row[(x + reach + 1) % wide] - row[(x - reach + wide) % wide];
                }
            }
        });
        inBands(wide, [&](int first, int last) {
            std::vector<float> sums(last - first);
            auto row = [&](int y) { return &to[static_cast<size_t>(std::clamp(y, 0, high - 1)) * wide + first]; };
            for (int y = -reach; y <= reach; y++)
                for (size_t x = 0; x < sums.size(); x++) sums[x] += row(y)[x];
            for (int y = 0; y < high; y++) {
                float *out = &from[static_cast<size_t>(y) * wide + first], *in = row(y + reach + 1), *gone = row(y - reach);
                for (size_t x = 0; x < sums.size(); x++) {
                    out[x] = sums[x] / whole;
                    sums[x] += in[x] - gone[x];
                }
            }
        });
    }
    return from;
}

} // namespace

Pixels TownPictures::clouds() {
    struct Place {
        Vec2  foot;
        float width, height;
    };
    const Place places[] = {
        {{240, 912}, 400, 300}, {{940, 932}, 240, 120}, {{1400, 920}, 180, 110}, {{1800, 924}, 460, 390}, {{2460, 936}, 220, 112},   // over the horizon
        {{2960, 916}, 380, 250}, {{3520, 932}, 240, 140},
        {{660, 600}, 150, 56}, {{1220, 430}, 220, 68}, {{2240, 540}, 180, 64}, {{3280, 500}, 260, 80}, {{2700, 300}, 160, 48}, {{120, 340}, 180, 52},
    };
    Dice dice(11);
    std::vector<Cloud> clouds;
    for (const Place& place : places) clouds.push_back(heap(dice, place.foot, place.width, place.height));

    Heights height(static_cast<size_t>(wide) * high), share(height.size());
    inBands(wide, [&](int from, int to) { draw(clouds, height, share, from, to); });
    Heights fine = soft(height, 2), broad = soft(height, 11), up = soft(share, 3), cover = soft(height, 1);

    Pixels out{wide, high, std::vector<uint8_t>(height.size() * 4)};
    inBands(high, [&](int from, int to) {
        for (int y = from; y < to; y++)
            for (int x = 0; x < wide; x++) {
                auto slope = [&](const Heights& z, float strength) {
                    auto at = [&](int i, int j) { return z[static_cast<size_t>(std::clamp(j, 0, high - 1)) * wide + (i + wide) % wide]; };
                    return std::clamp(((at(x + 1, y) - at(x - 1, y)) * .25f + (at(x, y + 1) - at(x, y - 1)) * .4f) * strength, -1.f, 1.f);
                };
                size_t i = static_cast<size_t>(y) * wide + x;
                float  light = .6f + .2f * slope(fine, .9f) + .26f * slope(broad, 1.1f) + .34f * (up[i] - .45f);
                uint32_t pixel = packed({light, light, light, clamp01(cover[i] / 9) * clamp01(up[i] * 6)});
                std::memcpy(&out.bytes[i * 4], &pixel, 4);
            }
    });
    return out;
}
