#include "platform/picture/ground_cover.hpp"

#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/sight/layers.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

constexpr float  Cell = .8f, Reach = 24, Strewn = 15, Close = 10, Walked = 2;        // metres
constexpr int    Across = static_cast<int>(2 * Reach / Cell);
constexpr int    Seldom = 60;                            // frames
constexpr size_t Most = 42000;                           // corners
constexpr float  OverHead = .5f;                         // metres over the eye from which on nobody sees a floor

static bool isOverHead(const Spots::Ground& ground, Vec3 eye) {
    auto& [a, b, c] = ground.corners;
    return std::min({a.y, b.y, c.y}) > eye.y + OverHead;
}

/// What lies on top counts, but a roof covers no grass: only a step up a bank does.
static bool covers(float y, float other, Vec3 eye) {
    constexpr float step = .5f;
    float high = std::max(y, other);
    bool  roof = high > eye.y + OverHead && high - std::min(y, other) > step;
    return roof ? y < other : y > other;
}

/// Flowers stand in drifts a few steps wide.
static bool isMeadow(Vec3 at) {
    return std::sin(at.x * .52f + 1.7f * std::sin(at.z * .23f)) * std::sin(at.z * .47f + 1.3f * std::sin(at.x * .19f)) > .3f;
}

GroundCover::GroundCover() : spots_(Across * Across) {
    describeCorners(*vertices_.vertexDeclaration);
    vertices_.vertexBufferBinding->setBinding(0, vertexBuffer(nullptr, sizeof(Vertex), Most));
}

void GroundCover::startFrame(const Blocks& blocks, Vec3 eye, bool built) {
    bool news = Time::frame() - looked_ > Seldom && changes_ != Present<Renderer>::changes();
    if (everBuilt_ && !built && !news && distance(eye, eye_) < Walked) return;
    everBuilt_ = true;
    looked_ = Time::frame();
    changes_ = Present<Renderer>::changes();
    eye_ = eye;
    std::fill(spots_.begin(), spots_.end(), Spot{});
    blossoms_.clear();
    for (auto* block : blocks.all()) {
        const Bounds& box = block->bounds;
        bool near = box.low.x < eye.x + Reach && box.high.x > eye.x - Reach && box.low.z < eye.z + Reach && box.high.z > eye.z - Reach;
        auto* mesh = near && !block->layer ? block->of(block->near) : nullptr;
        if (mesh) look(*mesh, eye);
    }
    leaveOutMats(eye);
    corners_.clear();
    tufts_.clear();
    auto grassAt = [&](size_t i) { return i >= spots_.size() || !spots_[i].ground || spots_[i].ground->layer == Layer::Grass; };
    for (size_t i = 0; i < spots_.size(); i++) {
        const Spot& spot = spots_[i];
        if (!spot.ground || spot.ground->inside || isOverHead(*spot.ground, eye)) continue;
        Colour paint = spot.ground->colour;
        float  near = clamp01((Reach - distance(spot.at, eye)) / 8), dice = diceAt({spot.at.z, spot.at.x});
        bool   lightSand = isSand(spot.ground->layer, paint) && paint.g > .65f;
        if (near <= 0 || corners_.size() + 80 > Most) continue;
        if (spot.ground->layer == Layer::Grass) {        // in patches, and thick along paths
            bool  rim = !grassAt(i - 1) || !grassAt(i + 1) || !grassAt(i - Across) || !grassAt(i + Across);
            float thick = .34f + .3f * std::sin(spot.at.x * .31f + 2 * std::sin(spot.at.z * .17f)) * std::sin(spot.at.z * .27f);
            if (dice < .08f) tufts_.push_back(spot.at);
            if (!rim && isMeadow(spot.at)) flowers(spot, near, dice, distance(spot.at, eye) < Close);
            else if (rim || dice < thick) tuft(spot, near * (rim ? 1.15f : 1), diceAt({spot.at.x, spot.at.z}));
        }
        if (float clear = clamp01((Strewn - distance(spot.at, eye)) / 5); clear > 0 && isUnderBlossoms(spot)) petals(spot, clear);
        if (lightSand && dice < .22f) stone(spot, near, dice / .22f);
    }
    if (!corners_.empty()) vertices_.vertexBufferBinding->getBuffer(0)->writeData(0, corners_.size() * sizeof(Vertex), corners_.data(), true);
    vertices_.vertexCount = corners_.size();
}

bool GroundCover::isUnderBlossoms(const Spot& spot) const {
    constexpr float blown = .8f, off = 2;                // metres: beside the crown; between the tree's foot and the place
    return spot.ground->layer != Layer::Water && std::ranges::any_of(blossoms_, [&](auto& tree) {
        return spot.at.x > tree.low.x - blown && spot.at.x < tree.high.x + blown && spot.at.z > tree.low.z - blown && spot.at.z < tree.high.z + blown &&
               std::abs(spot.at.y - tree.low.y) < off;
    });
}

void GroundCover::look(const LoadedMesh& mesh, Vec3 eye) {
    blossoms_.insert(blossoms_.end(), mesh.spots.blooms.begin(), mesh.spots.blooms.end());
    auto cell = [](float metres) { return static_cast<int>(std::floor(metres / Cell)); };
    int  left = cell(eye.x) - Across / 2, front = cell(eye.z) - Across / 2;
    for (auto& ground : mesh.spots.grounds) {
        auto& [a, b, c] = ground.corners;
        int fromX = std::max(0, cell(std::min({a.x, b.x, c.x})) - left), toX = std::min(Across - 1, cell(std::max({a.x, b.x, c.x})) - left);
        int fromZ = std::max(0, cell(std::min({a.z, b.z, c.z})) - front), toZ = std::min(Across - 1, cell(std::max({a.z, b.z, c.z})) - front);
        for (int i = fromX; i <= toX; i++)
            for (int k = fromZ; k <= toZ; k++) {
                auto  column = static_cast<float>(left + i), row = static_cast<float>(front + k);
                float x = (column + diceAt({column, row})) * Cell, z = (row + diceAt({row + 7, column})) * Cell;
                auto  y = heightAt({x, 0, z}, ground.corners);
                Spot& spot = spots_[static_cast<size_t>(i * Across + k)];
                if (y && (!spot.ground || covers(*y, spot.at.y, eye))) spot = {{x, *y, z}, &ground};
            }
    }
}

/// Nothing grows through a picnic's cloth or a car, though both may be gone tomorrow.
void GroundCover::leaveOutMats(Vec3 eye) {
    constexpr float wide = 1, under = .25f;              // metres
    auto cell = [](float metres) { return static_cast<int>(std::floor(metres / Cell)); };
    int  left = cell(eye.x) - Across / 2, front = cell(eye.z) - Across / 2;
    for (Renderer* one : Present<Renderer>::all()) {
        auto* shape = componentAs<Shape>(one);
        if (!shape || shape->fixed || !shape->mesh || distance(shape->object()->position(), eye) > Reach) continue;
        Bounds box = shape->bounds();
        if (std::min(box.size().x, box.size().z) < wide) continue;
        for (int i = std::max(0, cell(box.low.x) - left); i <= std::min(Across - 1, cell(box.high.x) - left); i++)
            for (int k = std::max(0, cell(box.low.z) - front); k <= std::min(Across - 1, cell(box.high.z) - front); k++) {
                Spot& spot = spots_[static_cast<size_t>(i * Across + k)];
                if (spot.ground && spot.at.y > box.low.y - under && spot.at.y < box.high.y) spot.ground = nullptr;
            }
    }
}

void GroundCover::triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 normal, Colour low, Colour high) {
    uint32_t foot = packed(low), tip = packed(high);
    for (auto& [at, colour] : {std::pair{a, foot}, {b, foot}, {c, tip}}) corners_.push_back({at, normal, colour, 0, 0, static_cast<float>(Layer::Plain), .3f});
}

void GroundCover::tuft(const Spot& spot, float size, float dice) {
    Colour ground = spot.ground->colour, low = ground * .74f, high = lerp(ground * 1.05f, Colour{.93f, .95f, .55f}, .16f);
    low.a = high.a = 1;
    float  tall = (.13f + .13f * dice) * size;
    for (int i = 0; i < 5; i++) {
        float turn = dice * 40 + static_cast<float>(i) * 1.26f, c = std::cos(turn), s = std::sin(turn);
        Vec3  side = Vec3{s, 0, -c} * (.042f * size), foot = spot.at + Vec3{c, 0, s} * (.05f * size);
        triangle(foot - side, foot + side, foot + Vec3{c * .55f, 1, s * .55f} * tall * (i ? .8f : 1.1f), Up, low, high);
    }
}

/// A place beside it on the same ground.
static Vec3 beside(Vec3 at, const Spots::Ground& ground, float x, float z) {
    auto& [a, b, c] = ground.corners;
    Vec3 slope = normalised(cross(b - a, c - a));
    return at + Vec3{x, -(slope.x * x + slope.z * z) / slope.y, z};
}

/// Each drift has its colour, with some white among it. From afar only petals are left.
void GroundCover::flowers(const Spot& spot, float size, float dice, bool close) {
    static const Colour heads[] = {Colour::hex("#ffcf3a"), Colour::hex("#ff8db6"), Colour::hex("#929cff"), Colour::hex("#ff6a52"), Colour::hex("#fffdf2")};
    Colour leaf = spot.ground->colour * .8f, kind = heads[static_cast<int>(2 + 1.99f * std::sin(spot.at.x * .11f + spot.at.z * .07f))];
    leaf.a = 1;
    for (int i = 0; i < (close ? 5 : 3); i++) {
        float own = diceAt({spot.at.x, static_cast<float>(i), spot.at.z}), turn = dice * 40 + static_cast<float>(i) * 2.4f, away = .1f + .34f * own;
        Vec3  foot = beside(spot.at, *spot.ground, std::cos(turn) * away, std::sin(turn) * away);
        Vec3  head = foot + Up * ((.1f + .16f * own) * size);
        auto star = [&](float wide, float from, float above, Colour paint) {
            auto point = [&](int k) {
                float angle = turn + from + static_cast<float>(k) * 2 * Pi / 3;
                return head + Vec3{std::cos(angle), above + .35f * std::sin(angle), std::sin(angle)} * (wide * size);
            };
            triangle(point(0), point(1), point(2), Up, paint, paint);
        };
        Colour colour = own < .2f ? heads[4] : kind;
        float  wide = close ? .058f : .075f;
        star(wide, 0, 0, colour);                        // six petals
        star(wide, Pi, .04f, colour);
        if (!close) continue;
        star(.022f, .5f, .35f, own < .2f ? heads[0] : Colour::hex("#ffe9a0"));
        Vec3 side = Vec3{std::sin(turn), 0, std::cos(turn)} * (.035f * size);
        triangle(foot - side, foot + side, head, Up, leaf, leaf * 1.15f);
    }
}

void GroundCover::petals(const Spot& spot, float size) {
    constexpr float over = .012f;                        // metres
    for (int i = 0; i < 3; i++) {
        float own = diceAt({spot.at.z, static_cast<float>(i), spot.at.x}), turn = own * 50, away = .08f + .34f * own;
        Vec3  middle = beside(spot.at, *spot.ground, std::cos(turn) * away, std::sin(turn) * away) + Up * over;
        Vec3  tip = Vec3{std::cos(turn * 3), .1f, std::sin(turn * 3)} * ((.035f + .03f * own) * size), side = Vec3{-tip.z, 0, tip.x} * .62f;
        Colour pink = lerp(Colour::hex("#ffd3e0"), Colour::hex("#f9a9c4"), own);
        triangle(middle - tip, middle + side, middle - side, Up, pink, pink);
        triangle(middle + side, middle - side, middle + tip, Up, pink, pink);
    }
}

void GroundCover::stone(const Spot& spot, float size, float dice) {
    static const Colour shells[] = {Colour::hex("#fff6ea"), Colour::hex("#f7cdb8"), Colour::hex("#cdbb9c"), Colour::hex("#ffe3d0")};
    Colour colour = shells[static_cast<int>(dice * 1000) % 4];
    float  wide = (.05f + .06f * dice) * size;
    Vec3   top = spot.at + Up * (wide * .42f);
    for (int i = 0; i < 5; i++) {
        auto rim = [&](int k) {
            float turn = dice * 30 + static_cast<float>(k) * 2 * Pi / 5;
            return Vec3{std::cos(turn) * wide, 0, std::sin(turn) * wide * .7f};
        };
        triangle(spot.at + rim(i), spot.at + rim(i + 1), top, normalised(rim(i) + rim(i + 1) + Up * wide), colour * .86f, colour);
    }
}

void GroundCover::add(Looks& looks, Order& order) {
    order.tufts = tufts_;
    if (corners_.empty()) return;
    Batch& batch = order.add(Order::Leaves, looks.town(Surface::Leaves, nullptr), 0);
    batch.operation = {};
    batch.operation.vertexData = &vertices_;
    batch.operation.useIndexes = false;
}
