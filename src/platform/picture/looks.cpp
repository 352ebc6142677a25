#include "platform/picture/looks.hpp"

#include "platform/picture/frame_light.hpp"
#include "platform/picture/programs.hpp"
#include "platform/picture/textures.hpp"
#include "platform/town_wear.hpp"
#include "platform/world.hpp"

using Picture = Programs::Picture;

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
    barkBorder = Programs::make("town BORDER", "border");
    leafBorder = Programs::make("town LEAVES BORDER", "border LEAVES", {{"layers", textures::town("layers")}});
    for (auto* pass : {barkBorder, leafBorder}) pass->setCullingMode(Ogre::CULL_NONE);
    sky = Programs::make("sky", "sky", {{"clouds", textures::town("clouds")}});
    nightSky = Programs::make("sky", "sky NIGHT", {{"clouds", textures::town("clouds")}});
    for (auto* pass : {sky, nightSky}) {
        pass->setDepthWriteEnabled(false);
        pass->setCullingMode(Ogre::CULL_NONE);
    }
    castThing = Programs::make("cast", "cast");
    castPerson = Programs::make("person_cast", "cast");
    for (auto* pass : {castThing, castPerson}) pass->setCullingMode(Ogre::CULL_NONE);
}

Order::Group Looks::groupOf(Surface surface) {
    return surface == Surface::Leaves ? Order::Leaves : surface == Surface::Clear ? Order::Clear : Order::Solid;
}

Looks::Kind Looks::kindNow(Surface surface, bool land) const {
    bool lamps = darkness() > .02f;                      // not for a cloud before the sun
    return {surface, land && surface == Surface::Solid, lamps, seesThrough, TownWear::now().snowLies() > 0, TownWear::now().wet > 0};
}

Ogre::Pass* Looks::make(const Kind& kind, const Ogre::TexturePtr& own, const Ogre::TexturePtr& mirrored) {
    const Surface surface = kind.surface;
    std::vector<Picture> pictures{{"layers", textures::town("layers")},
                                  {"stillShadow", shadows_.still, Picture::Shadow},
                                  {"movingShadow", shadows_.moving, Picture::Shadow},
                                  {"shadeFromAbove", shadows_.shade, Picture::Clamped},
                                  {"roomsFromAbove", shadows_.rooms, Picture::Clamped},
                                  {"lampsFromAbove", shadows_.lamps.texture, Picture::Clamped}};
    std::string words = kind.lamps ? " LAMPS" : "", corners = "town";
    if (kind.land) words += " LAND";
    if (kind.through) words += " THROUGH";
    if (kind.snow) words += " SNOW";
    if (kind.wet) words += " WET";
    if (surface == Surface::Leaves) {
        words += " LEAVES";
        corners += " LEAVES";
    }
    if (surface == Surface::Clear) {
        words += " CLEAR";
        pictures.push_back({"texts", textures::town("texts")});
    }
    if (own) {
        words += " PICTURE";
        pictures.push_back({"ownPicture", own});
    }
    if (mirrored) {
        words += " MIRROR";
        corners += " MIRROR";
        pictures.push_back({"mirrored", mirrored, Picture::Clamped});
    }
    Ogre::Pass* pass = Programs::make(corners, (surface == Surface::Water ? "water" : "town") + words, pictures);
    bool letters = surface == Surface::Leaves && own;      // they cannot be read from behind
    if (surface != Surface::Solid && !letters) pass->setCullingMode(Ogre::CULL_NONE);
    if (surface == Surface::Clear) {
        pass->setSceneBlending(Ogre::SBT_TRANSPARENT_ALPHA);
        pass->setDepthWriteEnabled(false);
    }
    return pass;
}

bool Looks::isLand(const Bounds& block, Vec3 eye) {
    constexpr float near = 100, wide = 100;     // metres
    Vec3 size = block.size(), nearest{std::clamp(eye.x, block.low.x, block.high.x), std::clamp(eye.y, block.low.y, block.high.y), std::clamp(eye.z, block.low.z, block.high.z)};
    return distance(eye, nearest) > near || std::max(size.x, size.z) > wide;
}

Ogre::Pass* Looks::town(Surface surface, const Material* material, bool land) {
    auto picture = [&](const char* name) -> Ogre::TexturePtr {
        if (!material) return nullptr;
        auto found = material->pictures.find(name);
        return found == material->pictures.end() || !found->second.texture ? nullptr : loaded(found->second.texture);
    };
    Ogre::TexturePtr own = picture("_MainTex"), mirrored = picture("_ReflectionTex");
    Kind   kind = kindNow(surface, land);
    Key    key{own.get(), mirrored.get(), kind};
    if (auto known = town_.find(key); known != town_.end()) return known->second;
    auto* last = made_ == Time::frame() ? before(key) : nullptr;
    if (last) return last;
    made_ = Time::frame();
    return town_[key] = make(kind, own, mirrored);
}

/// What draws it until the weather or the evening has changed all: new programs come one a frame.
Ogre::Pass* Looks::before(const Key& key) const {
    for (bool Kind::* changed : {&Kind::wet, &Kind::snow, &Kind::lamps}) {
        Key last = key;
        std::get<Kind>(last).*changed ^= true;
        if (auto known = town_.find(last); known != town_.end()) return known->second;
    }
    return nullptr;
}

Ogre::Pass* Looks::another() {
    struct { Surface surface; bool land, picture; } used[] = {{Surface::Solid, false, false}, {Surface::Solid, true, false}, {Surface::Solid, false, true},
                                                              {Surface::Leaves, false, false}, {Surface::Leaves, false, true}, {Surface::Clear, false, false},
                                                              {Surface::Clear, false, true}, {Surface::Water, false, false}};
    const Kind now = kindNow(Surface::Solid, false);
    for (auto [snow, wet] : {std::pair{now.snow, now.wet}, {false, true}, {true, false}})
        for (bool otherLight : {false, true}) {
            if (otherLight && (snow != now.snow || wet != now.wet)) continue;     // drivers take two megabytes for each, and weather seldom changes with the light
            for (bool through : {false, true})
                for (auto& [surface, land, picture] : used) {
                    Kind   kind{surface, land, now.lamps != otherLight, through, snow, wet};
                    auto   own = picture ? textures::town("clouds") : Ogre::TexturePtr();      // any will do
                    auto*& pass = town_[{own.get(), nullptr, kind}];
                    if (!pass) return pass = make(kind, own, nullptr);
                }
        }
    return nullptr;
}

void Looks::dress(Batch& batch, const Material* material) {
    if (!material) return;
    Colour tint = material->colour();
    batch.own[Batch::Tint] = {tint.r, tint.g, tint.b, tint.a};
    auto found = material->pictures.find("_MainTex");
    if (found == material->pictures.end() || !found->second.texture) return;
    auto& [picture, tiling, offset] = found->second;
    bool drawn = picture->pixels.empty();                // what cameras draw stands on its head
    batch.own[Batch::Tiling] = {tiling.x, drawn ? -tiling.y : tiling.y, offset.x, drawn ? 1 - offset.y : offset.y};
}

// ---- Pictures of things and cameras ----

Ogre::TexturePtr Looks::loaded(const TextureRef& picture) { return keep(picture).texture; }

Ogre::Pass* Looks::interface(const TextureRef& picture) {
    Kept& kept = keep(picture);
    return kept.interface ? kept.interface : kept.interface = Programs::makeFlat("interface", "interface PICTURE", {{"ownPicture", kept.texture, Picture::Clamped}});
}

Looks::Kept& Looks::keep(const TextureRef& picture) {
    static int number = 0;
    Kept&      kept = pictures_[picture.get()];
    if (kept.texture && !kept.picture.expired()) return kept;

    if (kept.texture) {                                  // an address may be used again
        forget();
        return keep(picture);
    }
    auto name = "picture " + std::to_string(number++);
    kept.picture = picture;
    if (picture->pixels.empty())
        kept.texture = Ogre::TextureManager::getSingleton().createManual(name, Ogre::RGN_DEFAULT, Ogre::TEX_TYPE_2D, static_cast<Ogre::uint>(std::max(picture->width, 1)),
                                                                         static_cast<Ogre::uint>(std::max(picture->height, 1)), 0, Ogre::PF_BYTE_RGBA, Ogre::TU_RENDERTARGET);
    else
        kept.texture = textures::make(name, {picture->width, picture->height, picture->pixels});
    return kept;
}

static void drop(Ogre::Pass* pass) { Ogre::MaterialManager::getSingleton().remove(pass->getParent()->getParent()->getHandle()); }

void Looks::forget() {
    for (auto& [picture, kept] : pictures_) {
        if (!kept.picture.expired()) continue;
        std::erase_if(town_, [&, gone = kept.texture.get()](auto& one) {
            bool shows = std::get<0>(one.first) == gone || std::get<1>(one.first) == gone;
            if (shows) drop(one.second);
            return shows;
        });
        if (kept.interface) drop(kept.interface);
        Ogre::TextureManager::getSingleton().remove(kept.texture);
    }
    std::erase_if(pictures_, [](auto& one) { return one.second.picture.expired(); });
}

void Looks::startFrame() {
    if (Time::frame() % 300 == 0) forget();
    if (std::exchange(limit_, Screen::textureLimit()) == Screen::textureLimit()) return;
    textures::fillTown();
    for (auto& [address, kept] : pictures_)
        if (auto picture = kept.picture.lock(); picture && !picture->pixels.empty()) textures::fill(*kept.texture, {picture->width, picture->height, picture->pixels});
}
