#pragma once
#include "platform/picture.hpp"
#include "platform/picture/order.hpp"
#include "platform/picture/shadows.hpp"

#include <map>

/// Which pass draws what.
class Looks {
public:
    explicit Looks(const Shadows& shadows);

    void startFrame();                         ///< follows the screen's texture limit
    static Order::Group groupOf(Surface surface);
    /// Whether a block is so far away, or so wide, that its ground is drawn as land: with woods, furrows and shadows of clouds.
    static bool isLand(const Bounds& block, Vec3 eye);
    /// `material` may be none; one with a "_MainTex" shows it instead of the town's painted layers.
    Ogre::Pass* town(Surface surface, const Material* material, bool land = false);
    /// One that nothing needed yet but the evening, the weather or the next house may: chips link a program when it first draws,
    /// and nobody shall wait for that. None when all are there.
    Ogre::Pass* another();
    static void dress(Batch& batch, const Material* material);   ///< in its colour, with its picture as it lies
    Ogre::Pass* interface(const TextureRef& picture);            ///< for a panel that shows it
    /// On the graphics chip: from its pixels, or empty for a camera to draw into.
    Ogre::TexturePtr loaded(const TextureRef& picture);

    bool seesThrough = false;                  ///< things have a hole before the camera's subject; leaves always do

    Ogre::Pass *person, *line, *face, *border, *barkBorder, *leafBorder, *sky, *nightSky, *castThing, *castPerson;

private:
    struct Kept {
        std::weak_ptr<const Texture> picture;
        Ogre::TexturePtr             texture;
        Ogre::Pass*                  interface = nullptr;
    };
    struct Kind {
        Surface surface;
        bool    land, lamps, through, snow, wet;
        auto operator<=>(const Kind&) const = default;
    };
    using Key = std::tuple<const Ogre::Texture*, const Ogre::Texture*, Kind>;
    Kind        kindNow(Surface surface, bool land) const;
    Ogre::Pass* make(const Kind& kind, const Ogre::TexturePtr& own, const Ogre::TexturePtr& mirrored);
    Kept&       keep(const TextureRef& picture);
    Ogre::Pass* before(const Key& key) const;
    void        forget();                      ///< what nobody shows any more

    const Shadows&                 shadows_;
    std::map<const Texture*, Kept> pictures_;
    std::map<Key, Ogre::Pass*>     town_;
    int                            limit_ = Screen::textureLimit();
    int                            made_ = -1;                   // frame in which something that is seen needed a new program
};
