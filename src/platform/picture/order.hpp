#pragma once
#include "platform/picture/stage.hpp"

#include <deque>

/// The batches of one view, in the order in which they must be drawn.
class Order {
public:
    enum Group { Solid, Leaves, Body, Line, Face, Pupils, Sky, Clear, Shining };

    void   start() { used_ = 0; keys_.clear(); }
    Batch& add(Group group, Ogre::Pass* pass, float distance);   ///< near ones first, clear ones last
    /// Sorted; good until the next start.
    const std::vector<const Batch*>& sorted();

private:
    struct Key {
        Group        group;
        float        distance;
        const Batch* batch;
    };
    std::deque<Batch>         pool_;
    size_t                    used_ = 0;
    std::vector<Key>          keys_;
    std::vector<const Batch*> sorted_;
};
