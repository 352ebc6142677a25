#pragma once
#include "platform/picture.hpp"
#include "platform/picture/order.hpp"
#include "platform/picture/shadows.hpp"

#include <map>

/// Which pass draws what.
class Looks {
public:
    explicit Looks(const Shadows& shadows);

    static Order::Group groupOf(Surface surface);
    /// `material` may be none; one with a "_MainTex" shows it instead of the town's painted layers.
    Ogre::Pass* town(Surface surface, const Material* material);

    /// On the graphics chip: from its pixels, or empty for a camera to draw into.
    Ogre::TexturePtr loaded(const TextureRef& picture);

    Ogre::Pass *person, *line, *face, *border, *sky, *castThing, *castPerson;

private:
    Ogre::Pass* make(Surface surface, const Ogre::TexturePtr& own);

    struct Kept {
        std::weak_ptr<const Texture> picture;
        Ogre::TexturePtr             texture;
    };
    std::map<const Texture*, Kept> pictures_;

    const Shadows& shadows_;
    std::array<Ogre::Pass*, 4>                       painted_{};
    std::map<std::pair<Ogre::Texture*, Surface>, Ogre::Pass*> pictured_;
};
