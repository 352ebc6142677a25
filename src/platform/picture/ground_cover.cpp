#include "platform/picture/ground_cover.hpp"

#include "platform/sight/layers.hpp"

constexpr float  Cell = .8f, Reach = 24, Walked = 2;     // metres
constexpr int    Across = static_cast<int>(2 * Reach / Cell);
constexpr size_t Most = 24000;                           // corners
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

GroundCover::GroundCover() : spots_(Across * Across) {
    describeCorners(*vertices_.vertexDeclaration);
    vertices_.vertexBufferBinding->setBinding(0, vertexBuffer(nullptr, sizeof(Vertex), Most));
}

void GroundCover::startFrame(const Blocks& blocks, Vec3 eye, bool built) {
    if (everBuilt_ && !built && distance(eye, eye_) < Walked) return;
    everBuilt_ = true;
    eye_ = eye;
    std::fill(spots_.begin(), spots_.end(), Spot{});
    for (auto* block : blocks.all()) {
        const Bounds& box = block->bounds;
        bool near = box.low.x < eye.x + Reach && box.high.x > eye.x - Reach && box.low.z < eye.z + Reach && box.high.z > eye.z - Reach;
        auto* mesh = near && !block->layer ? block->of(block->near) : nullptr;
        if (mesh) look(*mesh, eye);
    }
    corners_.clear();
    auto grassAt = [&](size_t i) { return i >= spots_.size() || !spots_[i].ground || spots_[i].ground->layer == Layer::Grass; };
    for (size_t i = 0; i < spots_.size(); i++) {
        const Spot& spot = spots_[i];
        if (!spot.ground || spot.ground->inside || isOverHead(*spot.ground, eye)) continue;
        Colour paint = spot.ground->colour;
        float  near = clamp01((Reach - distance(spot.at, eye)) / 8), dice = diceAt({spot.at.z, spot.at.x});
        bool   lightSand = isSand(spot.ground->layer, paint) && paint.g > .65f;
        if (near <= 0 || corners_.size() + 36 > Most) continue;
        if (spot.ground->layer == Layer::Grass) {        // in patches, and thick along paths
            bool  rim = !grassAt(i - 1) || !grassAt(i + 1) || !grassAt(i - Across) || !grassAt(i + Across);
            float thick = .38f + .3f * std::sin(spot.at.x * .31f + 2 * std::sin(spot.at.z * .17f)) * std::sin(spot.at.z * .27f);
            if (rim || dice < thick) tuft(spot, near * (rim ? 1.15f : 1), diceAt({spot.at.x, spot.at.z}), thick > .55f);
        }
        if (lightSand && dice < .22f) stone(spot, near, dice / .22f);
    }
    if (!corners_.empty()) vertices_.vertexBufferBinding->getBuffer(0)->writeData(0, corners_.size() * sizeof(Vertex), corners_.data(), true);
    vertices_.vertexCount = corners_.size();
}

void GroundCover::look(const LoadedMesh& mesh, Vec3 eye) {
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

void GroundCover::triangle(Vec3 a, Vec3 b, Vec3 c, Vec3 normal, Colour low, Colour high) {
    uint32_t foot = packed(low), tip = packed(high);
    for (auto& [at, colour] : {std::pair{a, foot}, {b, foot}, {c, tip}}) corners_.push_back({at, normal, colour, 0, 0, static_cast<float>(Layer::Plain), .3f});
}

void GroundCover::tuft(const Spot& spot, float size, float dice, bool flowers) {
    static const Colour heads[] = {Colour::hex("#fffdf2"), Colour::hex("#ffe27a"), Colour::hex("#ffc1d6"), Colour::hex("#fffdf2")};
    Colour ground = spot.ground->colour, low = ground * .74f, high = lerp(ground * 1.05f, Colour{.93f, .95f, .55f}, .16f);
    low.a = high.a = 1;
    float  tall = (.13f + .13f * dice) * size;
    for (int i = 0; i < 5; i++) {
        float turn = dice * 40 + static_cast<float>(i) * 1.26f, c = std::cos(turn), s = std::sin(turn);
        Vec3  side = Vec3{s, 0, -c} * (.042f * size), foot = spot.at + Vec3{c, 0, s} * (.05f * size);
        triangle(foot - side, foot + side, foot + Vec3{c * .55f, 1, s * .55f} * tall * (i ? .8f : 1.1f), Up, low, high);
    }
    if (!flowers || dice < .35f) return;
    Colour colour = heads[static_cast<int>(dice * 1000) % 4];
    Vec3   head = spot.at + Up * (tall * 1.2f), x{.006f * size, 0, 0};
    triangle(spot.at - x, spot.at + x, head, Up, low, high);
    auto star = [&](float wide, float turn, float above, Colour paint) {
        auto point = [&](int k) {
            float angle = dice * 40 + turn + static_cast<float>(k) * 2 * Pi / 3;
            return head + Vec3{std::cos(angle), above + .3f * std::sin(angle), std::sin(angle)} * (wide * size);
        };
        triangle(point(0), point(1), point(2), Up, paint, paint);
    };
    star(.05f, 0, 0, colour);                            // six petals round a yellow heart
    star(.05f, Pi, .04f, colour);
    star(.02f, .5f, .3f, Colour::hex("#f2b23c"));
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
    if (corners_.empty()) return;
    Batch& batch = order.add(Order::Leaves, looks.town(Surface::Leaves, nullptr), 0);
    batch.operation = {};
    batch.operation.vertexData = &vertices_;
    batch.operation.useIndexes = false;
}
