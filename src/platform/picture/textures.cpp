#include "platform/picture/textures.hpp"

#include "platform/picture.hpp"
#include "platform/shapes/layers.hpp"

#include <future>
#include <map>

static Pixels halved(const Pixels& from) {
    Pixels to{std::max(from.width / 2, 1), std::max(from.height / 2, 1), {}};
    to.bytes.resize(size_t{4} * to.width * to.height);
    auto at = [&](int x, int y, int part) { return from.bytes[size_t{4} * (std::min(y, from.height - 1) * from.width + std::min(x, from.width - 1)) + part]; };
    for (int y = 0; y < to.height; y++)
        for (int x = 0; x < to.width; x++)
            for (int part = 0; part < 4; part++)
                to.bytes[size_t{4} * (y * to.width + x) + part] =
                    static_cast<uint8_t>((at(2 * x, 2 * y, part) + at(2 * x + 1, 2 * y, part) + at(2 * x, 2 * y + 1, part) + at(2 * x + 1, 2 * y + 1, part) + 2) / 4);
    return to;
}

/// Only what its readers need: of clouds light and cover, of texts the cover.
static std::vector<uint8_t> partsFor(Ogre::PixelFormat format, std::vector<uint8_t> all) {
    if (format != Ogre::PF_RG8 && format != Ogre::PF_R8) return all;
    std::vector<uint8_t> parts;
    parts.reserve(all.size() / 2);
    for (size_t i = 0; i < all.size(); i += 4) {
        if (format == Ogre::PF_RG8) parts.push_back(all[i]);
        parts.push_back(all[i + 3]);
    }
    return parts;
}

void textures::fill(Ogre::Texture& texture, Pixels pixels) {
    for (int i = 0; i < Screen::textureLimit(); i++) pixels = halved(pixels);
    auto wide = static_cast<Ogre::uint32>(pixels.width), high = static_cast<Ogre::uint32>(pixels.height) / texture.getDepth();
    if (texture.getWidth() != wide || texture.getHeight() != high) {
        texture.freeInternalResources();
        texture.setWidth(wide);
        texture.setHeight(high);
        texture.setNumMipmaps(Ogre::MIP_UNLIMITED);
        texture.createInternalResources();
    }
    auto parts = partsFor(texture.getFormat(), std::move(pixels.bytes));
    bool few = texture.getFormat() == Ogre::PF_RG8 || texture.getFormat() == Ogre::PF_R8;
    texture.getBuffer()->blitFromMemory(Ogre::PixelBox(wide, high, texture.getDepth(), few ? texture.getFormat() : Ogre::PF_BYTE_RGBA, parts.data()));
}

Ogre::TexturePtr textures::make(const std::string& name, const Pixels& pixels, int layers, Ogre::PixelFormat format) {
    auto texture = Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, layers > 1 ? Ogre::TEX_TYPE_2D_ARRAY : Ogre::TEX_TYPE_2D,
                                                                     static_cast<Ogre::uint>(pixels.width), static_cast<Ogre::uint>(pixels.height / layers),
                                                                     static_cast<Ogre::uint>(layers), Ogre::MIP_UNLIMITED, format,
                                                                     Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    fill(*texture, pixels);
    return texture;
}

struct Painted {
    Pixels (*paint)();
    int               layers;
    Ogre::PixelFormat format;
};
static const std::map<std::string, Painted> townPictures{{"layers", {TownPictures::layers, static_cast<int>(Layer::Count), Ogre::PF_BYTE_RGBA}},
                                                         {"clouds", {TownPictures::clouds, 1, Ogre::PF_RG8}},
                                                         {"texts", {TownPictures::texts, 1, Ogre::PF_R8}}};

/// All are painted side by side from the first question on.
static Pixels painted(const std::string& name) {
    static std::map<std::string, std::future<Pixels>> painting = [] {
        std::map<std::string, std::future<Pixels>> begun;
        for (auto& [one, picture] : townPictures) begun[one] = std::async(std::launch::async, picture.paint);
        return begun;
    }();
    return painting.at(name).valid() ? painting.at(name).get() : townPictures.at(name).paint();
}

Ogre::TexturePtr textures::town(const std::string& name) {
    if (auto known = Ogre::TextureManager::getSingleton().getByName(name, Ogre::RGN_DEFAULT)) return known;
    auto& picture = townPictures.at(name);
    return make(name, painted(name), picture.layers, picture.format);
}

void textures::fillTown() {
    for (auto& [name, picture] : townPictures) fill(*town(name), picture.paint());
}
