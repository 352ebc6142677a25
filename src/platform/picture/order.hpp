#pragma once
#include "platform/picture/spots.hpp"
#include "platform/picture/stage.hpp"

#include <deque>

/// The batches of one view, in the order in which they must be drawn, and where something small is added.
class Order {
public:
    enum Group { Solid, Leaves, Body, Line, Face, Pupils, Sky, Clear, Shining };

    void   start();
    Batch& add(Group group, Ogre::Pass* pass, float distance);   ///< near ones of a pass first, clear ones last
    void   mark(const Spots& spots, const Ogre::Matrix4& place = Ogre::Matrix4::IDENTITY);

    /// Where somebody stands, and how dark the floor is there.
    struct Feet {
        Vec3  at;
        float shade;
    };
    std::vector<Spots::Glow> glows;
    std::vector<Bounds>      blooms;
    std::vector<Vec3>        tufts;            ///< some of the grass round the eye
    std::vector<Feet>        feet;

    /// Sorted; good until the next start.
    const std::vector<const Batch*>& sorted();

private:
    struct Key {
        Group        group;
        uint64_t     pass;                               // chips take their time to change programs and pictures; 0 for clear ones
        float        distance;
        const Batch* batch;
    };
    std::deque<Batch>         pool_;
    size_t                    used_ = 0;
    std::vector<Key>          keys_;
    std::vector<const Batch*> sorted_;
};
