#pragma once
#include "platform/picture/lamps.hpp"

#include <Ogre.h>

/// The light of all lamps round a place seen from above, so that hundreds of them cost the programs one look.
/// Those in the rooms of the viewer's storey stand in alpha once more.
/// It holds roots, so that dim light has its steps too.
class LampMap {
public:
    LampMap();
    void draw(Vec3 middle, float floor, float width);    ///< anew where lamps have come, gone, moved or flickered

    Ogre::TexturePtr texture;

private:
    struct Texels {
        int left, top, right, bottom;          // the last two are outside
    };
    Texels reachOf(const Lamp& lamp) const;
    struct Light {
        Vec3  all;
        float inRooms = 0;
    };
    void shine(const Lamp& lamp, const Texels& within, std::vector<Light>& onto) const;
    void load(const Texels& changed);

    Vec3              corner_;
    float             floor_ = 0;
    float             texel_ = 0;              // metres
    std::vector<Lamp> drawn_;
};
