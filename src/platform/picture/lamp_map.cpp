#include "platform/picture/lamp_map.hpp"

#include "platform/picture/programs.hpp"

constexpr int   Size = 512;                    // texels
constexpr float Storey = 6;                    // metres over a floor where its lamps hang at most

LampMap::LampMap() {
    texture = Ogre::TextureManager::getSingleton().createManual("lamps", Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, Size, Size, 0, Ogre::PF_BYTE_RGBA);
}

LampMap::Texels LampMap::reachOf(const Lamp& lamp) const {
    auto texel = [&](float metres) { return std::clamp(static_cast<int>(std::floor(metres / texel_)), 0, Size); };
    Vec3 at = lamp.at - corner_;
    return {texel(at.x - lamp.reach), texel(at.z - lamp.reach), texel(at.x + lamp.reach + texel_), texel(at.z + lamp.reach + texel_)};
}

void LampMap::draw(Vec3 middle, float floor, float width) {
    constexpr Texels all{0, 0, Size, Size}, none{Size, Size, 0, 0};
    Vec3   half{width / 2, 0, width / 2};
    Texels changed = none;
    if (float texel = width / Size; texel != texel_ || distance(flat(middle), flat(corner_ + half)) > width / 8) {
        corner_ = middle - half;
        texel_ = texel;
        changed = all;
    }
    if (std::abs(floor - floor_) > .4f) {      // on another storey only what shines in rooms is drawn anew
        floor_ = floor;
        for (Lamp& lamp : drawn_) lamp.inside = false;
    }
    std::vector<Lamp> now;
    for (const Lamp& lamp : lampsNow())
        if (distance(flat(lamp.at), flat(corner_ + half)) < width / 2) now.push_back(lamp);
    if (now == drawn_ && changed.right == 0) return;

    auto change = [&](const std::vector<Lamp>& these, const std::vector<Lamp>& others) {
        for (auto& lamp : these) {
            if (std::find(others.begin(), others.end(), lamp) != others.end()) continue;
            auto [left, top, right, bottom] = reachOf(lamp);
            changed = {std::min(changed.left, left), std::min(changed.top, top), std::max(changed.right, right), std::max(changed.bottom, bottom)};
        }
    };
    change(now, drawn_);
    change(drawn_, now);
    drawn_ = std::move(now);
    if (changed.left >= changed.right || changed.top >= changed.bottom) return;
    load(changed);
}

void LampMap::shine(const Lamp& lamp, const Texels& within, std::vector<Light>& onto) const {
    auto [left, top, right, bottom] = reachOf(lamp);
    bool here = lamp.at.y > floor_ && lamp.at.y < floor_ + Storey;
    bool fromAir = texel_ > 1;                 // roofs hide the rooms
    if (lamp.inside && (!here || fromAir)) return;       // on another storey
    Vec3 colour = lamp.colour * warmthAt(lamp.at);
    auto along = [&](float corner, int texel) { return corner + (static_cast<float>(texel) + .5f) * texel_; };
    const float reach = 1 / (lamp.reach * lamp.reach);
    for (int z = std::max(top, within.top); z < std::min(bottom, within.bottom); z++)
        for (int x = std::max(left, within.left); x < std::min(right, within.right); x++) {
            float wide = along(corner_.x, x) - lamp.at.x, deep = along(corner_.z, z) - lamp.at.z;
            float near = 1 - (wide * wide + deep * deep) * reach;
            if (near <= 0) continue;
            float light = near * near * lamp.share({lamp.at.x + wide, lamp.floor, lamp.at.z + deep}) * (fromAir ? near : 1);
            Light& there = onto[static_cast<size_t>((z - within.top) * (within.right - within.left) + x - within.left)];
            there.all += colour * light;
            if (lamp.inside) there.inRooms += light;
        }
}

void LampMap::load(const Texels& changed) {
    int  wide = changed.right - changed.left, high = changed.bottom - changed.top;
    auto root = [](float light) { return std::min(1.f, std::sqrt(light) * .72f); };
    auto together = [](Vec3 all) { return all / (1 + .3f * std::max({all.x, all.y, all.z})); };     // where many shine it is no day
    std::vector<Light> light(static_cast<size_t>(wide * high));
    for (auto& lamp : drawn_) shine(lamp, changed, light);
    std::vector<uint32_t> pixels;
    pixels.reserve(light.size());
    for (auto& [sum, inRooms] : light) {
        Vec3 all = together(sum);
        pixels.push_back(sum == Vec3{} ? 0 : packed({root(all.x), root(all.y), root(all.z), root(inRooms)}));
    }
    auto at = [](int texel) { return static_cast<Ogre::uint32>(texel); };
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(at(wide), at(high), 1, Ogre::PF_BYTE_RGBA, pixels.data()),
                                         Ogre::Box(at(changed.left), at(changed.top), at(changed.right), at(changed.bottom)));
    Programs::set("lampArea", Ogre::Vector4(corner_.x, corner_.z, 1 / (texel_ * Size), 0));
}
