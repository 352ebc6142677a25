#pragma once
#include "platform/picture/order.hpp"
#include "platform/sight/grains.hpp"
#include "platform/sight/view.hpp"

#include <map>

/// Everything small that flies, and the halos of lamps: cards that face the eye, drawn as one batch from far to near.
class GrainCards {
public:
    GrainCards();

    void startFrame(Vec3 camera);
    void add(const Camera& camera, const View& view, Order& order);

private:
    struct Corner {
        Vec3     at;
        uint32_t colour;                       // as it is added; its alpha says how much it covers
        float    u, v;
    };
    struct Cloud {
        Ref<const Particles> effect;
        GrainCloud           grains;
    };
    void petals(const std::vector<Bounds>& trees, Vec3 eye);
    void glow(const std::vector<Spots::Glow>& glows, Vec3 eye);
    void card(const GrainCloud::Seen& grain, Vec3 eye, Vec3 right, Vec3 up);

    std::map<const Particles*, Cloud> clouds_;
    std::vector<GrainCloud::Seen>     seen_, own_;   // own_: of this view
    std::vector<Corner>               corners_;
    Ogre::VertexData                  vertices_;
    Ogre::IndexData                   indices_;
    Ogre::Pass*                       pass_;
};
