#include "platform/picture/looks.hpp"

#include "platform/picture/programs.hpp"
#include "platform/shapes/layers.hpp"
#include "platform/shapes/town_pictures.hpp"

using Picture = Programs::Picture;

static Ogre::TexturePtr painted(const char* name, const Pixels& pixels, int layers = 1) {
    auto high = static_cast<Ogre::uint>(pixels.height / layers), wide = static_cast<Ogre::uint>(pixels.width);
    auto texture = Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, layers > 1 ? Ogre::TEX_TYPE_2D_ARRAY : Ogre::TEX_TYPE_2D, wide, high,
                                                                     static_cast<Ogre::uint>(layers), Ogre::MIP_UNLIMITED, Ogre::PF_BYTE_RGBA,
                                                                     Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    auto* bytes = const_cast<uint8_t*>(pixels.bytes.data());
    texture->getBuffer()->blitFromMemory(Ogre::PixelBox(wide, high, static_cast<Ogre::uint>(layers), Ogre::PF_BYTE_RGBA, bytes));
    return texture;
}

/// Painted once at the first question for any of them.
static Ogre::TexturePtr townPicture(const char* name) {
    auto& manager = Ogre::TextureManager::getSingleton();
    if (auto known = manager.getByName(name, Ogre::RGN_DEFAULT)) return known;
    std::string which = name;
    return which == "layers" ? painted(name, TownPictures::layers(), static_cast<int>(Layer::Count))
         : which == "clouds" ? painted(name, TownPictures::clouds())
                             : painted(name, TownPictures::texts());
}

Looks::Looks(const Shadows& shadows) : shadows_(shadows) {
    std::vector<Picture> light{{"stillShadow", shadows.still, Picture::Shadow}, {"shadeFromAbove", shadows.shade, Picture::Clamped}};
    person = Programs::make("person", "person", light);
    person->setCullingMode(Ogre::CULL_NONE);             // cloth and hair have two sides
    line = Programs::make("person OUTLINE", "person OUTLINE", light);
    line->setCullingMode(Ogre::CULL_CLOCKWISE);
    face = Programs::make("person", "person", light);
    face->setDepthWriteEnabled(false);
    face->setDepthBias(2, 2);
    border = Programs::make("border", "border");
    border->setCullingMode(Ogre::CULL_CLOCKWISE);
    sky = Programs::make("sky", "sky", {{"clouds", townPicture("clouds")}});
    sky->setDepthWriteEnabled(false);
    castThing = Programs::make("cast", "cast");
    castPerson = Programs::make("person_cast", "cast");
    for (auto* pass : {castThing, castPerson}) pass->setCullingMode(Ogre::CULL_NONE);
}

Order::Group Looks::groupOf(Surface surface) {
    switch (surface) {
    case Surface::Solid: return Order::Solid;
    case Surface::Leaves: return Order::Leaves;
    case Surface::Clear: return Order::Clear;
    case Surface::Glow: break;
    }
    return Order::Shining;
}

Ogre::Pass* Looks::make(Surface surface, const Ogre::TexturePtr& own) {
    std::vector<Picture> pictures{{"layers", townPicture("layers")},
                                  {"stillShadow", shadows_.still, Picture::Shadow},
                                  {"movingShadow", shadows_.moving, Picture::Shadow},
                                  {"shadeFromAbove", shadows_.shade, Picture::Clamped},
                                  {"lampsFromAbove", shadows_.lamps, Picture::Clamped}};
    std::string words = surface == Surface::Leaves ? " LEAVES" : surface == Surface::Clear ? " CLEAR" : "";
    if (surface == Surface::Clear) pictures.push_back({"texts", townPicture("texts")});
    if (own) {
        pictures.push_back({"ownPicture", own});
        words += " PICTURE";
    }
    bool        glow = surface == Surface::Glow;
    Ogre::Pass* pass = glow ? Programs::make("glow", "glow") : Programs::make("town", "town" + words, pictures);
    if (surface != Surface::Solid) pass->setCullingMode(Ogre::CULL_NONE);
    if (glow || surface == Surface::Clear) {
        pass->setSceneBlending(glow ? Ogre::SBT_ADD : Ogre::SBT_TRANSPARENT_ALPHA);
        pass->setDepthWriteEnabled(false);
    }
    return pass;
}

Ogre::Pass* Looks::town(Surface surface, const Material* material) {
    TextureRef own;
    if (material)
        if (auto found = material->pictures.find("_MainTex"); found != material->pictures.end()) own = found->second.texture;
    if (own) {
        auto texture = loaded(own);
        auto*& pass = pictured_[{texture.get(), surface}];
        return pass ? pass : pass = make(surface, texture);
    }
    auto*& pass = painted_[static_cast<size_t>(surface)];
    return pass ? pass : pass = make(surface, nullptr);
}

Ogre::TexturePtr Looks::loaded(const TextureRef& picture) {
    static int number = 0;
    Kept&      kept = pictures_[picture.get()];
    if (kept.texture && !kept.picture.expired()) return kept.texture;

    auto name = "picture " + std::to_string(number++);
    auto wide = static_cast<Ogre::uint>(std::max(picture->width, 1)), high = static_cast<Ogre::uint>(std::max(picture->height, 1));
    bool drawn = picture->pixels.empty();
    auto texture = Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, wide, high, drawn ? 0 : Ogre::MIP_UNLIMITED,
                                                                     Ogre::PF_BYTE_RGBA, drawn ? Ogre::TU_RENDERTARGET : Ogre::TU_DEFAULT | Ogre::TU_AUTOMIPMAP);
    if (!drawn)
        texture->getBuffer()->blitFromMemory(Ogre::PixelBox(wide, high, 1, Ogre::PF_BYTE_RGBA, const_cast<uint8_t*>(picture->pixels.data())));
    kept = {picture, texture};
    return texture;
}
