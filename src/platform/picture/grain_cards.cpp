#include "platform/picture/grain_cards.hpp"

#include "platform/object.hpp"
#include "platform/picture/frame_light.hpp"
#include "platform/picture/lamps.hpp"
#include "platform/picture/loaded_mesh.hpp"
#include "platform/picture/meadow_life.hpp"
#include "platform/picture/programs.hpp"
#include "platform/sight/grain_page.hpp"
#include "platform/sight/present.hpp"
#include "platform/world.hpp"

constexpr size_t Most = 8000;                  // cards in a view

static Ogre::TexturePtr page() {
    auto texture = Ogre::TextureManager::getSingleton().createManual("grains", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, GrainPage::Width, GrainPage::Height, 4,
                                                                     Ogre::PF_RG8, Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    std::vector<uint8_t> painted = GrainPage::paint();
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(GrainPage::Width, GrainPage::Height, 1, Ogre::PF_RG8, painted.data()));
    return texture;
}

GrainCards::GrainCards() : pass_(Programs::make("grain", "grain", {{"page", page(), Programs::Picture::Clamped}})) {
    pass_->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE_MINUS_SOURCE_ALPHA);
    pass_->setDepthWriteEnabled(false);
    pass_->setCullingMode(Ogre::CULL_NONE);
    static_assert(sizeof(Corner) == 24);
    auto& layout = *vertices_.vertexDeclaration;
    layout.addElement(0, 0, Ogre::VET_FLOAT3, Ogre::VES_POSITION);
    layout.addElement(0, 12, Ogre::VET_UBYTE4_NORM, Ogre::VES_DIFFUSE);
    layout.addElement(0, 16, Ogre::VET_FLOAT2, Ogre::VES_TEXTURE_COORDINATES, 0);

    std::vector<uint32_t> order;
    for (uint32_t i = 0; i < Most * 4; i += 4) order.insert(order.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    indices_.indexBuffer = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(Ogre::HardwareIndexBuffer::IT_32BIT, order.size(), Ogre::HardwareBuffer::HBU_STATIC_WRITE_ONLY);
    indices_.indexBuffer->writeData(0, order.size() * 4, order.data(), true);
}

/// Weather goes with the viewer, and a rainbow is seen from everywhere; of all else nothing is shown beyond the view.
static bool mayBeSeen(const Particles& effect, Vec3 eye) {
    constexpr float drifts = 80, large = 15;   // metres: as marks on the map are
    const Effect* described = effect.described();
    Ref<Camera>   main = Camera::main();
    return !described || !main || distance(effect.object()->position(), eye) < main->farPlane + drifts ||
           std::ranges::any_of(described->kinds, [&](auto& kind) { return kind.aroundCamera || kind.size.y * effect.size * effect.object()->scale().y >= large; });
}

void GrainCards::startFrame(Vec3 camera) {
    std::erase_if(clouds_, [](auto& one) { return !one.second.effect; });
    seen_.clear();
    for (const Particles* one : Present<Particles>::all()) {
        Cloud& cloud = clouds_[one];
        if (cloud.effect != one) cloud = {one, {}};
        cloud.grains.update(*one, camera);
        if (mayBeSeen(*one, camera)) cloud.grains.look(*one, seen_);
    }
}

void GrainCards::glow(const std::vector<Spots::Glow>& glows, Vec3 eye) {
    float lamps = Surroundings::now().lamps, wide = 1 + 2.5f * thickAir(), strong = lerp(.35f, 1, darkness());
    constexpr float lantern = .25f;            // metres: bulbs hang so close that their halos would be one
    for (auto& it : glows) {
        if (lamps <= it.colour.a) continue;
        float away = distance(it.at, eye), near = 1 - clamp01(away / 14);
        if (it.flat) {                         // it lies on the ceiling, which would cut it in two if it faced the viewer
            if (it.at.y > eye.y) own_.push_back({Grain::Dot, it.at, {}, it.size * 2.2f + .8f, 0, 0, {it.colour.r, it.colour.g * .95f, it.colour.b * .8f, lamps * .24f}, GrainKind::Ground, true});
            continue;
        }
        float size = it.size * (it.inside ? 1.3f : 2.6f) + .25f + (it.inside ? 0 : std::min(away, 400.f) * .0075f);
        float spread = !it.inside && it.size > lantern ? wide : 1;
        size *= spread;
        Vec3  warmth = lerp(Ones, warmthAt(it.at) * Vec3{1, .88f, .70f}, it.inside ? 0 : clamp01(.4f + away / 120));         // from afar, a street is a string of them
        own_.push_back({Grain::Dot, it.at, {}, size, 0, 0, {it.colour.r * warmth.x, it.colour.g * warmth.y, it.colour.b * warmth.z, lamps * (it.inside ? .24f : strong / std::sqrt(spread) * (lerp(.62f, 1, clamp01(away / 250)) - .36f * near) / (1 + it.size))}, GrainKind::Viewer, true});
    }
}

/// Each falls by a formula again and again, every time from another place of its tree.
void GrainCards::petals(const std::vector<Bounds>& trees, Vec3 eye) {
    constexpr float farthest = 34, fall = 8;   // metres, seconds
    auto share = [](float n) { return n - std::floor(n); };
    for (auto& tree : trees) {
        Vec3 size = tree.size(), middle = tree.middle();
        if (distance(flat(middle), flat(eye)) > farthest + size.x / 2) continue;
        auto count = static_cast<int>(std::min(90.f, size.x * size.z * .7f));
        for (int i = 0; i < count; i++) {
            float own = diceAt({static_cast<float>(i), middle.x}), time = static_cast<float>(Time::now()) / fall + own * 9;
            float down = share(time), round = std::floor(time) * 1.618f + own * 7;
            Vec3  at = tree.low + size * Vec3{share(round * 3.1f), .62f * (1 - down), share(round * 5.7f)};
            at += Vec3{down * 1.2f + .25f * std::sin(time * 17), .04f, .25f * std::cos(time * 13)};
            float shown = clamp01(12 * std::min(down, 1 - down)) * clamp01(distance(at, eye) / 2 - 1);       // not before one's nose
            if (shown > 0) own_.push_back({Grain::Petal, at, {}, .13f * shown, 0, time * 700, {1, .76f, .85f}, GrainKind::Viewer, false});
        }
    }
}

/// Whoever stands in a beam of light, or right beside it, is not dazzled.
static float seenFrom(Vec3 eye, const GrainCloud::Seen& grain) {
    if (!grain.glow || grain.length <= 0 || grain.along == Vec3{}) return 1;
    constexpr float blind = .3f;                       // of its width
    Vec3  way = eye - grain.at, along = normalised(grain.along);
    float nearest = std::clamp(dot(way, along), -grain.length / 2, grain.length / 2);
    return clamp01(length(way - along * nearest) / std::max(grain.size, .01f) - blind);
}

void GrainCards::card(const GrainCloud::Seen& grain, Vec3 eye, Vec3 right, Vec3 up) {
    Vec3 across = right, upright = up;
    if (grain.length > 0 && grain.along != Vec3{}) {
        upright = normalised(grain.along);
        across = normalised(cross(upright, grain.at - eye));
    } else if (grain.facing == GrainKind::Ground) across = Right, upright = Forward;
    else if (grain.facing == GrainKind::Front) {
        across = normalised(cross(Up, grain.along));
        if (across == Vec3{}) across = Right;          // on the floor
        upright = cross(grain.along, across);
    }
    float angle = radians(grain.turn), c = std::cos(angle), s = std::sin(angle);
    Vec3  x = (across * c + upright * s) * (grain.size / 2), y = (upright * c - across * s) * ((grain.length > 0 ? grain.length : grain.size) / 2);

    Colour light = grain.colour * (grain.colour.a * seenFrom(eye, grain));
    light.a = grain.glow ? 0 : grain.colour.a;
    uint32_t colour = packed(light);
    Vec2     from = GrainPage::corner(grain.picture), to = from + Vec2{1.f / GrainPage::Across, 1.f / GrainPage::Down};
    corners_.push_back({grain.at - x - y, colour, from.x, to.y});
    corners_.push_back({grain.at - x + y, colour, from.x, from.y});
    corners_.push_back({grain.at + x + y, colour, to.x, from.y});
    corners_.push_back({grain.at + x - y, colour, to.x, to.y});
}

void GrainCards::add(const Camera& camera, const View& view, Order& order) {
    std::vector<std::pair<float, const GrainCloud::Seen*>> near;
    own_.clear();
    glow(order.glows, view.eye());
    petals(order.blooms, view.eye());
    addMeadowLife(order.tufts, view.eye(), own_);
    for (auto& [at, shade] : order.feet) own_.push_back({Grain::Dot, at + Up * .03f, {}, 1.15f, 0, 0, {.10f, .06f, .05f, shade}, GrainKind::Ground, false});
    constexpr float rainbow = 100;                     // metres: what is as large is seen as far as the land
    for (auto* some : {&seen_, &own_})
        for (auto& grain : *some)
            if (float size = std::max(grain.size, grain.length); view.holds(grain.at, size, size < rainbow ? camera.farPlane : 1e30f)) near.push_back({-distance(grain.at, view.eye()), &grain});
    std::sort(near.begin(), near.end(), [](auto& a, auto& b) { return a.first < b.first; });
    if (near.size() > Most) near.erase(near.begin(), near.end() - Most);
    corners_.clear();
    Eye eye(camera);
    for (auto& [away, grain] : near) card(*grain, eye.at, eye.right, eye.up);
    if (corners_.empty()) return;
    auto& binding = *vertices_.vertexBufferBinding;      // drivers take all its memory anew for each frame: no more than is needed
    if (!binding.isBufferBound(0) || binding.getBuffer(0)->getNumVertices() < corners_.size()) binding.setBinding(0, vertexBuffer(nullptr, sizeof(Corner), std::bit_ceil(corners_.size())));
    binding.getBuffer(0)->writeData(0, corners_.size() * sizeof(Corner), corners_.data(), true);
    vertices_.vertexCount = corners_.size();
    indices_.indexCount = near.size() * 6;
    Batch& batch = order.add(Order::Shining, pass_, 0);
    batch.operation = {};
    batch.operation.vertexData = &vertices_;
    batch.operation.indexData = &indices_;
}
