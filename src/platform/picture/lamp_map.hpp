#pragma once
#include "platform/picture/lamps.hpp"

#include <Ogre.h>

/// The light of all lamps seen from above, so that hundreds of them cost the programs one look. Goes with the viewer.
/// Those in the rooms of his storey stand in alpha once more.
/// It holds roots, so that dim light has its steps too.
class LampMap {
public:
    LampMap();
    void draw(Vec3 viewer, float floor);       ///< anew where lamps have come, gone, moved or flickered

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
    bool              placed_ = false;
    std::vector<Lamp> drawn_;
};
