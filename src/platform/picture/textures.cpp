#include "platform/picture/textures.hpp"

#include "platform/picture.hpp"
#include "platform/shapes/layers.hpp"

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
    texture.getBuffer()->blitFromMemory(Ogre::PixelBox(wide, high, texture.getDepth(), Ogre::PF_BYTE_RGBA, pixels.bytes.data()));
}

Ogre::TexturePtr textures::make(const std::string& name, const Pixels& pixels, int layers) {
    auto texture = Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, layers > 1 ? Ogre::TEX_TYPE_2D_ARRAY : Ogre::TEX_TYPE_2D,
                                                                     static_cast<Ogre::uint>(pixels.width), static_cast<Ogre::uint>(pixels.height / layers),
                                                                     static_cast<Ogre::uint>(layers), Ogre::MIP_UNLIMITED, Ogre::PF_BYTE_RGBA,
                                                                     Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    fill(*texture, pixels);
    return texture;
}

static const std::pair<const char*, Pixels (*)()> townPictures[] = {
    {"layers", TownPictures::layers}, {"clouds", TownPictures::clouds}, {"texts", TownPictures::texts}};

Ogre::TexturePtr textures::town(const std::string& name) {
    if (auto known = Ogre::TextureManager::getSingleton().getByName(name, Ogre::RGN_DEFAULT)) return known;
    for (auto& [one, paint] : townPictures)
        if (one == name) return make(name, paint(), name == "layers" ? static_cast<int>(Layer::Count) : 1);
    throw std::logic_error("nobody paints \"" + name + "\"");
}

void textures::fillTown() {
    for (auto& [name, paint] : townPictures) fill(*town(name), paint());
}
