#include "shapes/town_builder.hpp"

// Roofs in the old manner: curved, their corners lifted, on dark rafters.

/// How such a roof runs. s: metres from its eave inwards, as seen from above.
struct TownBuilder::Sweep {
    float halfLong, half;              ///< of its eaves
    float over, run, hips;             ///< beyond the walls; from the eave to the ridge; as far as its corners are hips
    float rise, lift;
    Paint tiles, timber;

    static constexpr float Thick = .24f, Bend = 5;       ///< metres; so far from its corners an eave begins to rise

    float share(float s) const { return s / run * (.55f + .45f * s / run); }
    float height(float s) const { return Thick + (rise - Thick) * (share(s) - share(over)) / (1 - share(over)); }
    /// Along one of its four sides, from -1 to 1.
    Vec3 at(Vec3 out, float along, float s) const {
        bool  isLong = std::abs(out.z) > 0;
        float wide = (isLong ? halfLong : half) - s, bent = std::max(0.f, 1 - wide * (1 - std::abs(along)) / Bend), left = hips > 0 ? 1 - s / hips : 0;
        return out * ((isLong ? half : halfLong) - s) + Vec3{out.z, 0, -out.x} * (along * wide) + Up * (height(s) + lift * bent * bent * left);
    }
    /// Its boards below lie flatter, so that one sees them from the ground.
    Vec3 under(Vec3 out, float along, float s) const { return at(out, along, s) - Up * (Thick + (height(s) - height(0)) * .7f); }
};

void TownBuilder::sweptRoof(const PlanLine& it) {
    Vec3    from = it.low(), to = it.high(), size = to - from, middle = (from + to) * .5f;
    bool    turned = (it.is("north") || size.z > size.x) && !it.is("east"), gables = it.is("gable");
    float   skirt = it.option("skirt", 0), halfLong = (turned ? size.z : size.x) / 2, half = (turned ? size.x : size.z) / 2;
    Placing own = frame_;
    frame_ = own * Placing{turned ? Forward : Right, Up, turned ? -Right : Forward, {middle.x, it.numbers[4], middle.z}};

    Sweep roof{};
    roof.over = it.option("over", 1.6f);
    roof.halfLong = halfLong + roof.over;
    roof.half = half + roof.over;
    roof.run = skirt > 0 ? roof.over + skirt : roof.half;
    roof.hips = skirt > 0 ? roof.run : gables ? 0 : roof.over + half * .42f;
    roof.rise = it.numbers[5];
    roof.lift = roof.over * .34f;
    roof.tiles = paint(it, 0);
    roof.timber = paint(it, 2, Colour::hex("#5b3f2e"));
    roof.timber.layer = Layer::Plain;
    if (!gables)
        for (Vec3 out : {Forward, Right, -Forward, -Right}) hipped(roof, out, !it.is("bare"));
    if (skirt <= 0) {
        Paint wall = paint(it, 1, Colour::hex("#f4f1e8"));
        wall.layer = Layer::Plaster;
        gabled(roof, wall, !it.is("bare"));
    }
    frame_ = own;
}

/// One side of its lower part, with the ridge at the side's right end.
void TownBuilder::hipped(const Sweep& roof, Vec3 out, bool isSolid) {
    float wide = std::abs(out.z) > 0 ? roof.halfLong : roof.half, bend = std::min(.9f, Sweep::Bend / wide);
    const std::array<float, 6> along{-1, -1 + bend * .4f, -1 + bend, 1 - bend, 1 - bend * .4f, 1};
    const std::array<float, 4> inwards{0, roof.hips * .3f, roof.hips * .62f, roof.hips};
    const Vec3  down{0, -Sweep::Thick, 0};
    Paint       boards = roof.timber, edge = roof.tiles, cap = roof.tiles, mortar{Colour::hex("#d9d5ca"), Colour::hex("#d9d5ca")};
    boards.low = boards.high = roof.timber.low * .8f;
    edge.layer = cap.layer = Layer::Plain;
    edge.low = edge.high = roof.tiles.low * .7f;
    cap.low = cap.high = roof.tiles.low * .85f;
    for (size_t i = 0; i + 1 < along.size(); i++) {
        float a = along[i], b = along[i + 1];
        for (size_t k = 0; k + 1 < inwards.size(); k++) {
            std::array<Vec3, 4> tiles{roof.at(out, a, inwards[k]), roof.at(out, a, inwards[k + 1]), roof.at(out, b, inwards[k + 1]), roof.at(out, b, inwards[k])};
            face(tiles, Up + out * .1f, roof.tiles);
            if (isSolid) solidFace(tiles);
        }
        Vec3 left = roof.at(out, a, 0), right = roof.at(out, b, 0);
        face({left, right, right + down, left + down}, out, edge);
        for (float s : {0.f, roof.over / 2})
            face({roof.under(out, a, s), roof.under(out, a, s + roof.over / 2), roof.under(out, b, s + roof.over / 2), roof.under(out, b, s)}, -Up, boards, Near);
    }
    // Rafters, from the wall to the eave.
    Vec3  side{out.z, 0, -out.x};
    float rafters = std::round(wide * 2 / 1.1f);
    for (float i = 1; i < rafters; i++) {
        float at = i / rafters * 2 - 1, inner = std::min(roof.over, wide * (1 - std::abs(at)));
        Vec3  low = roof.under(out, at, .12f), high = roof.under(out, at, inner), thick{0, -.16f, 0}, broad = side * .09f;
        high += side * (dot(low - high, side));          // they lie square to the wall
        face({low - broad + thick, low + broad + thick, high + broad + thick, high - broad + thick}, -Up, roof.timber, Near);
        for (float s : {-1.f, 1.f}) face({low + broad * s, high + broad * s, high + broad * s + thick, low + broad * s + thick}, side * s, boards, Near);
        face({low - broad, low + broad, low + broad + thick, low - broad + thick}, out, roof.timber, Near);
    }
    // The ridge over the corner: tiles on a bed of mortar, its end a little raised.
    Vec3 across = normalised(side - out) * .2f, diagonal = normalised(side + out);
    for (size_t k = 0; k + 1 < inwards.size(); k++) {
        Vec3 low = roof.at(out, 1, inwards[k]), high = roof.at(out, 1, inwards[k + 1]), bed{0, .16f, 0}, top{0, .36f, 0};
        face({low - across + top, low + across + top, high + across + top, high - across + top}, Up, cap);
        for (float s : {-1.f, 1.f}) {
            face({low + across * s + bed, high + across * s + bed, high + across * s + top, low + across * s + top}, across * s, cap, Near);
            face({low + across * s - bed, high + across * s - bed, high + across * s + bed, low + across * s + bed}, across * s, mortar, Near);
        }
        if (k == 0) face({low - across * 1.5f - bed, low + across * 1.5f - bed, low + across * 1.5f + top * 1.5f, low - across * 1.5f + top * 1.5f}, diagonal, cap, Near);
    }
}

/// Its upper part, from where the hips end up to the ridge.
void TownBuilder::gabled(const Sweep& roof, const Paint& wall, bool isSolid) {
    bool  onWalls = roof.hips <= 0;                      // nothing hipped below
    float verge = onWalls ? roof.over : .8f, gable = roof.halfLong - (onWalls ? roof.over : roof.hips), end = gable + verge, foot = onWalls ? roof.over : roof.hips;
    const std::array<float, 5> inwards{roof.hips, std::max(foot, roof.hips + .01f), foot + (roof.run - foot) * .34f, foot + (roof.run - foot) * .68f, roof.run};
    auto  at = [&](float x, float s, float side, float above = 0) { return Vec3{x, roof.height(s) + above, side * (roof.half - s)}; };
    Paint cap = roof.tiles, boards = roof.timber, mortar{Colour::hex("#d9d5ca"), Colour::hex("#d9d5ca")};
    cap.layer = Layer::Plain;
    cap.low = cap.high = roof.tiles.low * .85f;
    boards.low = boards.high = roof.timber.low * .8f;
    for (float side : {-1.f, 1.f})
        for (size_t k = 0; k + 1 < inwards.size(); k++) {
            float a = inwards[k], b = inwards[k + 1];
            if (b - a < .02f) continue;
            std::array<Vec3, 4> tiles{at(-end, a, side), at(-end, b, side), at(end, b, side), at(end, a, side)};
            face(tiles, {0, 1, side * .01f}, roof.tiles);
            if (isSolid) solidFace(tiles);
            if (k == 0 && onWalls) {
                face({at(-end, a, side), at(end, a, side), at(end, a, side, -Sweep::Thick), at(-end, a, side, -Sweep::Thick)}, Forward * side, cap);
                face({at(-end, a, side, -Sweep::Thick), at(-end, b, side, -Sweep::Thick), at(end, b, side, -Sweep::Thick), at(end, a, side, -Sweep::Thick)}, -Up, boards, Near);
            }
            for (float x : {-1.f, 1.f}) {
                Vec3 out = Right * x;
                // the gable, the boards along its edge and what one sees between them from below
                if (a >= foot) face({at(x * gable, foot, side) - Forward * (side * (a - foot)), at(x * gable, a, side), at(x * gable, b, side), at(x * gable, foot, side) - Forward * (side * (b - foot))}, out, wall);
                face({at(x * end, a, side, .06f), at(x * end, b, side, .06f), at(x * end, b, side, -.46f), at(x * end, a, side, -.4f)}, out, roof.timber);
                face({at(x * (end - .14f), a, side), at(x * (end - .14f), b, side), at(x * (end - .14f), b, side, -.46f), at(x * (end - .14f), a, side, -.4f)}, -out, boards, Near);
                face({at(x * end, a, side, -.4f), at(x * end, b, side, -.46f), at(x * (end - .14f), b, side, -.46f), at(x * (end - .14f), a, side, -.4f)}, -Up, boards, Near);
                face({at(x * end, a, side, -.1f), at(x * end, b, side, -.1f), at(x * gable, b, side, -.1f), at(x * gable, a, side, -.1f)}, -Up, boards, Near);
            }
        }
    float high = roof.rise, big = std::clamp(roof.run / 8, .5f, 1.f);                    // of its ridge
    block({-end, high - .1f, -.3f * big}, {end, high + .22f * big, .3f * big}, mortar, Near);
    block({-end - .1f, high + .22f * big, -.24f * big}, {end + .1f, high + .56f * big, .24f * big}, cap, Always);
    for (float x : {-1.f, 1.f}) block({x * end - .18f, high - .4f * big, -.42f * big}, {x * end + .18f, high + .8f * big, .42f * big}, cap, Near, true);
}
