#include "platform/picture/shadows.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture/programs.hpp"
#include "platform/picture/textures.hpp"
#include "platform/world.hpp"

#include <set>

constexpr float StillWidth = 110, ShadeWidth = 300, RoomWidth = 64;   // metres
constexpr int   StillSize = 2048, MovingSize = 1024, ShadeSize = 1024, RoomSize = 512;
constexpr float Walked = 8;                    // metres until the still ones are drawn again
constexpr float Fine = 45;                     // metres from the viewer on, simple meshes will do

static Ogre::TexturePtr target(Stage& stage, const char* name, int size, Ogre::PixelFormat format) {
    auto texture = Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, static_cast<Ogre::uint>(size),
                                                                     static_cast<Ogre::uint>(size), 0, format, Ogre::TU_RENDERTARGET);
    stage.view(*texture->getBuffer()->getRenderTarget(), Stage::Flat);
    return texture;
}

Shadows::Shadows(Stage& stage) : stage_(stage) {
    still = target(stage, "still shadow", StillSize, Ogre::PF_DEPTH16);      // phones have no finer one that can be read
    moving = target(stage, "moving shadow", MovingSize, Ogre::PF_DEPTH16);
    for (auto [texture, name] : {std::pair{&shade, "shade"}, {&spots_, "dark spots"}, {&narrow_, "narrow"}})
        *texture = target(stage, name, ShadeSize, Ogre::PF_R8);
    for (auto [texture, name] : {std::pair{&rooms, "rooms"}, {&roomSpots_, "dark spots of rooms"}, {&narrowRooms_, "narrow rooms"}})
        *texture = target(stage, name, RoomSize, Ogre::PF_BYTE_RGBA);

    cast_ = Programs::make("cast", "cast");
    castLeaves_ = Programs::make("cast LEAVES", "cast LEAVES", {{"layers", textures::town("layers")}});
    above_ = Programs::make("above", "above");
    aboveLeaves_ = Programs::make("above LEAVES", "above");
    walls_ = Programs::make("room WALLS", "room WALLS");
    furniture_ = Programs::make("room", "room");
    for (auto* pass : {castLeaves_, above_, aboveLeaves_, walls_, furniture_}) pass->setCullingMode(Ogre::CULL_NONE);
    for (auto* pass : {above_, aboveLeaves_, walls_, furniture_}) {          // the highest thing counts
        pass->setSceneBlending(Ogre::SBF_ONE, Ogre::SBF_ONE);
        pass->setSceneBlendingOperation(Ogre::SBO_MAX);
        pass->setDepthCheckEnabled(false);
    }
    blur_ = Programs::make("screen", "blur", {{"source", spots_, Programs::Picture::Clamped}});
    join_ = Programs::make("screen", "shade", {{"narrow", narrow_, Programs::Picture::Clamped}, {"wide", spots_, Programs::Picture::Clamped}});
    for (auto* pass : {blur_, join_}) pass->setDepthCheckEnabled(false);
}

static Ogre::Viewport& viewOf(const Ogre::TexturePtr& texture) { return *texture->getBuffer()->getRenderTarget()->getViewport(0); }

/// What the sun sees of a square round `middle`, kept on whole texels so that edges do not crawl.
static Ogre::Matrix4 sunView(Vec3 sun, Vec3 middle, float width, int size) {
    Vec3  ahead = -sun, right = normalised(cross(Up, ahead)), up = cross(ahead, right);
    float texel = width / static_cast<float>(size), near = 2 / width, deep = 1 / std::max(220.f, width * 1.5f);
    auto  whole = [&](float at) { return std::round(at / texel) * texel; };
    float x = whole(dot(right, middle)), y = whole(dot(up, middle)), z = dot(ahead, middle);
    return {right.x * near, right.y * near, right.z * near, -x * near, up.x * near,    up.y * near,    up.z * near,    -y * near,
            ahead.x * deep, ahead.y * deep, ahead.z * deep, -z * deep, 0,              0,              0,              1};
}

/// From what a view shows to places in its map.
static Ogre::Matrix4 reading(const Ogre::Matrix4& view, float bias) {
    static const Ogre::Matrix4 half(.5f, 0, 0, .5f, 0, .5f, 0, .5f, 0, 0, .5f, .5f, 0, 0, 0, 1);
    Ogre::Matrix4 map = half * view;
    map[2][3] -= bias;
    return map;
}

/// High in the air, as on a coaster, the last one stays. Stairs are none, nor is a counter or shelf under the eye: right beside it one
/// sees lower.
static float floorBelow(Vec3 eye, float last) {
    static const uint32_t floors = layerMask({"Building", "Ground"});
    constexpr float beside = 1.2f, furniture = 2;        // metres: more lies between two storeys
    RayHit hit;
    if (!Physics::ray(eye, -Up, &hit, 8, floors)) return last;
    float floor = hit.point.y, lowest = floor - furniture;
    for (Vec3 way : {Right, -Right, Forward, -Forward})
        if (Physics::ray(eye + way * beside, -Up, &hit, eye.y - lowest, floors)) floor = std::min(floor, hit.point.y);
    return floor;
}

/// Whoever flies sees people and cars only far below.
float Shadows::reach(Vec3 eye) const {
    constexpr float near = 45, far = 110;      // metres
    return lerp(near, far, inverseLerp(8, 24, eye.y - roomMiddle_.y));
}

/// Chips form a program when it draws for the first time. Behind the title nobody waits for that: a point will do.
void Shadows::formPrograms() {
    for (auto& [target, passes] : {std::pair{still, std::array{cast_, castLeaves_}}, {spots_, {above_, aboveLeaves_}}, {roomSpots_, {walls_, furniture_}}})
        for (Ogre::Pass* pass : passes) {
            Batch batch;
            batch.pass = pass;
            batch.operation = LoadedMesh::point().piece(0);
            stage_.draw(viewOf(target), {&batch});
        }
}

/// What casts onto a square, merged from now on.
Shadows::Wanted Shadows::castersOn(const Square& shown, const Blocks& blocks, Vec3 viewer) {
    Wanted wanted;
    std::set<const Blocks::Block*> districts;
    for (auto* block : blocks.all()) {
        Vec3  middle = block->bounds.middle();
        float radius = length(block->bounds.size()) / 2;
        if (!block->castsShadow || !shown.holds(middle, radius)) continue;
        if (shown.width > ShadeWidth) {                  // from the air, whole districts at once
            if (const Blocks::Block* district = block->larger; district && districts.insert(district).second) wanted.push_back({district, &district->near});
            continue;
        }
        if (shown.fromAbove ? block->layer != 0 : !block->shownFrom(viewer, Walked)) continue;       // furniture: roofs hide it, and most of it is not shown
        wanted.push_back({block, distance(middle, viewer) - radius < Fine || block->layer ? &block->near : &block->far});
        block->begin(*wanted.back().second);
    }
    return wanted;
}

std::vector<Batch> Shadows::batchesOf(const Wanted& wanted, Ogre::Pass* solid, Ogre::Pass* leaves) {
    std::vector<Batch> batches;
    for (auto& [block, version] : wanted) {
        auto* mesh = block->of(*version);
        for (size_t i = 0; mesh && i < mesh->pieces.size(); i++) {
            Surface surface = mesh->pieces[i].surface;
            if (surface == Surface::Water || surface == Surface::Clear) continue;
            Batch& batch = batches.emplace_back();
            batch.pass = surface == Surface::Leaves ? leaves : solid;
            batch.operation = mesh->piece(i);
        }
    }
    return batches;
}

/// Whoever flies sees the shadows of half the town, on the ground far below.
Shadows::Square Shadows::stillSquare(Vec3 sun, Vec3 eye, Vec3 ahead) const {
    float high = eye.y - roomMiddle_.y, width = high > 90 ? 840 : high > 25 ? 330 : StillWidth;
    Vec3  right = normalised(cross(Up, -sun)), middle = eye + normalised(flat(ahead)) * (width * .38f);
    if (width > StillWidth) middle.y = roomMiddle_.y;
    return {middle, right, cross(-sun, right), width};
}

Shadows::Square Shadows::movingSquare(Vec3 eye, Vec3 ahead) const {
    Vec3 right = normalised(cross(Up, -sun_));
    return {eye + normalised(flat(ahead)) * (reach(eye) * .4f), right, cross(-sun_, right), reach(eye)};
}

Shadows::Square Shadows::shadeSquare() const { return {shadeMiddle_, Right, Forward, ShadeWidth, true}; }

void Shadows::begin(const Blocks& blocks, Vec3 eye, Vec3 ahead) {
    sun_ = normalised(Surroundings::now().sunDirection);
    still_ = stillSquare(sun_, eye, ahead);
    shadeMiddle_ = eye;
    for (const Square& square : {still_, shadeSquare()}) castersOn(square, blocks, eye);
}

void Shadows::draw(const Blocks& blocks, const std::vector<const Batch*>& casting, Vec3 eye, Vec3 ahead, bool built) {
    if (!everDrawn_) formPrograms();
    viewer_ = eye;
    Vec3   sun = normalised(Surroundings::now().sunDirection);
    Square below = stillSquare(sun, eye, ahead);
    bool   busy = built || !everDrawn_ || angleBetween(sun, sun_) > .5f || below.width != still_.width ||
                distance(below.middle, still_.middle) > Walked * below.width / StillWidth;
    if (busy) {
        sun_ = sun;
        still_ = below;
        drawStill(blocks);
    }
    // Shadows of the sun come at once. The maps from above follow in the next frames, one in each.
    shadeWaits_ |= built || distance(flat(eye), flat(shadeMiddle_)) > ShadeWidth / 5;
    if (!everDrawn_ || (shadeWaits_ && !busy)) {
        busy = true;
        shadeWaits_ = false;
        shadeMiddle_ = eye;
        drawShade(blocks);
    }
    Vec3 room = flat(eye) + normalised(flat(ahead)) * (RoomWidth * .3f) + Up * floorBelow(eye, roomMiddle_.y);
    roomsWait_ |= built || distance(flat(room), flat(roomMiddle_)) > Walked || std::abs(room.y - roomMiddle_.y) > .4f;
    if (!everDrawn_ || (roomsWait_ && !busy)) {
        busy = true;
        roomsWait_ = false;
        roomMiddle_ = room;
        drawRooms(blocks);
    }
    lampsWait_ = busy && everDrawn_;
    if (!lampsWait_) {
        float high = std::clamp(eye.y - roomMiddle_.y - 8, 0.f, 260.f);  // whoever flies sees the lights of half the town
        lamps.draw(eye + normalised(flat(ahead)) * high, roomMiddle_.y, high > 30 ? 640 : 200);
    }
    everDrawn_ = true;
    drawMoving(casting, movingSquare(eye, ahead));
}

static std::vector<const Batch*> pointers(const std::vector<Batch>& batches) {
    std::vector<const Batch*> all;
    for (auto& batch : batches) all.push_back(&batch);
    std::stable_sort(all.begin(), all.end(), [](auto* a, auto* b) { return a->pass->getHash() < b->pass->getHash(); });
    return all;
}

void Shadows::drawStill(const Blocks& blocks) {
    Ogre::Matrix4 view = sunView(sun_, still_.middle, still_.width, StillSize);
    Programs::set("viewProjection", view);
    Programs::set("stillShadowView", reading(view, .0004f));
    auto batches = batchesOf(castersOn(still_, blocks, viewer_), cast_, castLeaves_);
    stage_.draw(viewOf(still), pointers(batches));
}

void Shadows::drawMoving(const std::vector<const Batch*>& casting, const Square& shown) {
    Ogre::Matrix4 view = sunView(sun_, shown.middle, shown.width, MovingSize);
    Programs::set("viewProjection", view);
    Programs::set("movingShadowView", reading(view, .00008f));
    stage_.draw(viewOf(moving), casting);
}

void Shadows::drawShade(const Blocks& blocks) {
    Programs::set("shadeArea", Ogre::Vector4(shadeMiddle_.x - ShadeWidth / 2, shadeMiddle_.z - ShadeWidth / 2, 1 / ShadeWidth, 0));
    auto batches = batchesOf(castersOn(shadeSquare(), blocks, viewer_), above_, aboveLeaves_);
    stage_.draw(viewOf(spots_), pointers(batches));
    soften(spots_, narrow_, shade, .12f / ShadeWidth, .577f / ShadeWidth);
}

/// Joins spots with narrow and with wide edges. Until then the map itself holds what is half blurred, and the wide ones replace the spots.
void Shadows::soften(const Ogre::TexturePtr& spots, const Ogre::TexturePtr& narrow, const Ogre::TexturePtr& to, float narrowStep, float wideStep) {
    blur(spots, to, narrow, narrowStep);
    blur(spots, to, spots, wideStep);
    Programs::setPicture(*join_, "narrow", narrow);
    Programs::setPicture(*join_, "wide", spots);
    stage_.drawWhole(viewOf(to), join_);
}

void Shadows::blur(const Ogre::TexturePtr& from, const Ogre::TexturePtr& between, const Ogre::TexturePtr& to, float step) {
    Programs::setPicture(*blur_, "source", from);
    Programs::set("blur", Ogre::Vector4(step, 0, 0, 0));
    stage_.drawWhole(viewOf(between), blur_);
    Programs::setPicture(*blur_, "source", between);
    Programs::set("blur", Ogre::Vector4(0, step, 0, 0));
    stage_.drawWhole(viewOf(to), blur_);
}

// ---- Rooms ----

void Shadows::drawRooms(const Blocks& blocks) {
    Vec3 corner = roomMiddle_ - Vec3{RoomWidth / 2, 0, RoomWidth / 2};
    Programs::set("roomArea", Ogre::Vector4(corner.x, corner.z, 1 / RoomWidth, roomMiddle_.y));
    std::vector<Batch> batches;
    for (auto* block : blocks.all()) {
        const Bounds& box = block->bounds;
        if (!block->castsShadow || box.low.y > roomMiddle_.y + 3 || box.high.y < roomMiddle_.y) continue;
        if (!block->shownFrom(viewer_, Walked)) continue;
        if (box.low.x > corner.x + RoomWidth || box.high.x < corner.x || box.low.z > corner.z + RoomWidth || box.high.z < corner.z) continue;
        auto* mesh = block->of(block->near);
        for (size_t i = 0; mesh && i < mesh->pieces.size(); i++) {
            if (mesh->pieces[i].surface != Surface::Solid) continue;
            Batch& batch = batches.emplace_back();
            batch.pass = block->layer ? furniture_ : walls_;
            batch.operation = mesh->piece(i);
        }
    }
    stage_.draw(viewOf(roomSpots_), pointers(batches));
    soften(roomSpots_, narrowRooms_, rooms, .06f / RoomWidth, .24f / RoomWidth);
}
