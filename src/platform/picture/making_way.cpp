#include "platform/picture/making_way.hpp"

#include "platform/world.hpp"

constexpr float Nearby = 6;                              // metres from the camera: whatever is farther away hides nobody whom it shows

void MakingWay::look(const Camera& camera) {
    subject_ = camera.subject;
    stretches_.clear();
    const Eye eye(camera);
    eye_ = eye.at, ahead_ = eye.ahead, right_ = eye.right, up_ = eye.up, wide_ = eye.wide, high_ = eye.high;
    if (Time::frame() % 300 == 0) std::erase_if(gone_, [](auto& one) { return one.second.share == 0; });
}

/// Asks points all over a triangle, at most so far apart, until one says yes.
template<class Ask> static bool anyOn(Vec3 corner, Vec3 along, Vec3 across, float apart, Ask&& ask) {
    float longest = std::max({length(along), length(across), length(along - across)}), steps = std::clamp(std::ceil(longest / apart), 1.f, 24.f);
    for (float a = 0; a <= steps; a++)
        for (float b = 0; a + b <= steps; b++)
            if (ask(corner + along * (a / steps) + across * (b / steps))) return true;
    return false;
}

/// One looks through the crown of a tree anyway, but not through what climbs a wall.
template<class Ask> static bool anyOn(const Placed& it, float apart, Ask&& ask) {
    constexpr float bush = 3, climber = 1;               // metres high, deep
    bool crown = it.box.size().y > bush && std::min(it.box.size().x, it.box.size().z) > climber;
    const Mesh& mesh = *it.mesh;
    auto corner = [&](size_t i) { return it.at + it.turn * (mesh.vertices[mesh.indices[i]].at * it.scale); };
    for (auto& [surface, first, count] : mesh.pieces) {
        if (surface == Surface::Leaves && crown) continue;
        for (size_t i = first; i < first + count; i += 3)
            if (anyOn(corner(i), corner(i + 1) - corner(i), corner(i + 2) - corner(i), apart, ask)) return true;
    }
    return false;
}

bool MakingWay::isInTheWay(const Placed& it) const {
    constexpr float theirs = .55f, apart = .12f, half = .5f, most = .045f;         // metres from their middle: what they sit on; share of the way, of the picture
    constexpr float heart = .25f, whole = .62f;          // of half their height: what hides their heart goes, and once they are hidden all before them
    auto& [middle, tall, hidden, wall, inwards, talks] = *subject_;
    Vec3  way = middle - eye_;
    float far = length(way);
    Vec2  low{1, 1}, high{-1, -1};                       // of what stands near the lens, in the picture
    auto  fills = [&] { return std::max(high.x - low.x, 0.f) * std::max(high.y - low.y, 0.f) / 4 > most; };
    bool  stands = anyOn(it, apart, [&](Vec3 at) {
        Vec3  to = at - eye_;
        float deep = dot(to, ahead_), share = dot(to, way) / (far * far);
        if (deep > .05f && deep < far * half) {
            Vec2 seen{dot(to, right_) / (deep * wide_), dot(to, up_) / (deep * high_)};
            if (std::abs(seen.x) < 1 && seen.y < 1 && seen.y > -.5f) {              // one looks over what lies low
                low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
                high = {std::max(high.x, seen.x), std::max(high.y, seen.y)};
            }
        }
        Vec3 aside = to - way * share;
        aside.y *= .47f;                                 // people are higher than wide
        return share > 0 && share < 1 && length(flat(at - middle)) > theirs && length(aside) < tall * (hidden ? whole : heart) * std::max(share, .3f);
    });
    return stands || fills();
}

/// An umbrella held between two who talk.
bool MakingWay::hidesFace(const Placed& it) const {
    constexpr float face = .7f, wide = .16f, apart = .12f, last = .85f;    // of half their height; metres; share of the way: a hat stays
    Vec3 way = subject_->middle + Up * (subject_->half * face) - eye_;
    return anyOn(it, apart, [&](Vec3 at) {
        Vec3  to = at - eye_;
        float share = dot(to, way) / dot(way, way);
        return share > 0 && share < last && length(to - way * share) < wide;
    });
}

/// Books go with the desk on which they lie, and records with the turntables.
bool MakingWay::liesOnWhatIsGone(const Placed& it) const {
    constexpr float back = .2f, furniture = 3, edge = .12f;      // metres: a desk's top is that much lower than the back of its chair; a house is none
    Vec3 middle = it.box.middle();
    return std::ranges::any_of(gone_, [&](auto& one) {
        auto& [low, high] = one.second.box;
        return one.second.goal == 1 && low.y < it.box.low.y - back && it.box.low.y < high.y + back && length(high - low) < furniture &&
               middle.x > low.x - edge && middle.x < high.x + edge && middle.z > low.z - edge && middle.z < high.z + edge;
    });
}

bool MakingWay::tookSeatOf(Vec3 feet) const {
    constexpr float low = .3f, high = 1.4f, edge = .15f; // metres: a bench with its back; whoever sits on its rim sits on it
    return std::ranges::any_of(gone_, [&](auto& one) {
        auto& box = one.second.box;
        float top = box.high.y - feet.y;
        return one.second.goal == 1 && Time::frame() <= one.second.changed + 1 && top > low && top < high && box.low.y < feet.y + high / 2 && feet.x > box.low.x - edge && feet.x < box.high.x + edge &&
               feet.z > box.low.z - edge && feet.z < box.high.z + edge;
    });
}

float MakingWay::share(const void* thing, const Placed& it, bool theirs) {
    constexpr float quick = 8;                           // a second
    constexpr int   often = 5;                           // frames between two looks at all its triangles
    if (!subject_) return 0;
    Vec3 nearest{std::clamp(eye_.x, it.box.low.x, it.box.high.x), std::clamp(eye_.y, it.box.low.y, it.box.high.y), std::clamp(eye_.z, it.box.low.z, it.box.high.z)};
    auto known = gone_.find(thing);
    if (distance(nearest, eye_) > std::min(Nearby, distance(eye_, subject_->middle))) {
        if (known != gone_.end()) gone_.erase(known);
        return 0;
    }
    bool  isNew = known == gone_.end();
    Gone& now = isNew ? gone_[thing] : known->second;
    if (now.changed == Time::frame()) return now.share;
    if (isNew || Time::frame() - now.asked >= often) {
        now.asked = Time::frame();
        now.box = it.box;
        now.goal = (theirs ? hidesFace(it) : isInTheWay(it) || liesOnWhatIsGone(it)) ? 1 : 0;
    }
    now.changed = Time::frame();
    return now.share = isNew ? now.goal : moveTowards(now.share, now.goal, quick * Time::realStep());
}

std::vector<MakingWay::Stretch> MakingWay::left(const LoadedMesh& block, size_t piece) {
    auto& [surface, corners] = block.pieces[piece];
    std::vector<Stretch> all;
    uint32_t             done = 0;
    auto add = [&](uint32_t from, uint32_t to, float gone) {
        if (from >= to || gone >= 1) return;
        auto& part = stretches_.emplace_back();
        part.indexBuffer = corners->indexBuffer;
        part.indexStart = from;
        part.indexCount = to - from;
        all.push_back({&part, gone});
    };
    for (auto& thing : block.things) {
        auto [from, to] = thing.corners[static_cast<size_t>(surface)];
        float gone = from < to ? share(&thing, thing) : 0;
        if (gone == 0) continue;
        add(done, from, 0);
        add(from, to, gone);
        done = to;
    }
    if (done == 0) return {{corners.get(), 0}};
    add(done, static_cast<uint32_t>(corners->indexCount), 0);
    return all;
}
