#include "platform/picture/textures.hpp"

#include "platform/picture.hpp"
#include "platform/picture/squares.hpp"
#include "platform/sight/packed_picture.hpp"

#include <filesystem>
#include <future>
#include <map>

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

static std::string packedFile(const std::string& name) { return BUILT_FOLDER "/pictures/" + name; }

static Ogre::PixelFormat formatOf(const PaintedPicture& picture) {
    return picture.parts == PaintedPicture::All ? Ogre::PF_BYTE_RGBA : picture.parts == PaintedPicture::Alpha ? Ogre::PF_R8 : Ogre::PF_RG8;
}

/// Packed while the game was built, in a way that this chip can read.
static bool isPacked(const std::string& name) {
    auto* chip = Ogre::Root::getSingleton().getRenderSystem()->getCapabilities();
    return chip->hasCapability(Ogre::RSC_TEXTURE_COMPRESSION_ETC2) && std::filesystem::exists(packedFile(name));
}

static std::optional<PackedPicture> packed(const std::string& name) { return isPacked(name) ? PackedPicture::load(packedFile(name)) : std::nullopt; }

/// The others are painted side by side from the first question on.
static std::future<Pixels>& painting(const std::string& name) {
    static std::map<std::string, std::future<Pixels>> all = [] {
        std::map<std::string, std::future<Pixels>> begun;
        for (auto& [one, picture] : PaintedPicture::all())
            if (!isPacked(one)) begun[one] = std::async(std::launch::async, picture.paint);
        return begun;
    }();
    return all[name];
}

static void fillPacked(Ogre::Texture& texture, const PackedPicture& picture) {
    auto first = std::min(static_cast<size_t>(Screen::textureLimit()), picture.levels.size() - 1);
    texture.freeInternalResources();
    texture.setWidth(picture.widthOf(first));
    texture.setHeight(picture.heightOf(first));
    texture.setNumMipmaps(static_cast<Ogre::uint32>(picture.levels.size() - 1 - first));
    texture.createInternalResources();
    loadSquares(texture, picture, first);
}

Ogre::TexturePtr textures::town(const std::string& name) {
    auto& all = Ogre::TextureManager::getSingleton();
    if (auto known = all.getByName(name, Ogre::RGN_DEFAULT)) return known;
    auto& picture = PaintedPicture::all().at(name);
    auto& begun = painting(name);
    auto  ready = packed(name);
    if (!ready) return make(name, begun.valid() ? begun.get() : picture.paint(), picture.layers, formatOf(picture));
    auto texture = all.createManual(name, Ogre::RGN_DEFAULT, picture.layers > 1 ? Ogre::TEX_TYPE_2D_ARRAY : Ogre::TEX_TYPE_2D, 4, 4, ready->layers, 0, Ogre::PF_ETC2_RGBA8, Ogre::TU_DEFAULT);
    fillPacked(*texture, *ready);
    return texture;
}

void textures::fillTown() {
    for (auto& [name, picture] : PaintedPicture::all()) {
        auto texture = town(name);
        if (texture->getFormat() != Ogre::PF_ETC2_RGBA8) fill(*texture, picture.paint());
        else if (auto ready = packed(name)) fillPacked(*texture, *ready);      // else its file is gone: it stays as it is
    }
}
