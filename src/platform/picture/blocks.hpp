#pragma once
#include "platform/picture.hpp"
#include "platform/picture/loaded_mesh.hpp"

#include <compare>
#include <map>

/// All that stands still, merged by blocks of 40 m and by material, so that a street costs few batches.
class Blocks {
public:
    static constexpr float Size = 40, FarFrom = 140;

    struct Block {
        MaterialRef                 material;
        std::unique_ptr<LoadedMesh> near, far;           ///< far: without what nobody would see from there
        Bounds                      bounds;
        uint32_t                    layers = 0;
        bool                        castsShadow = true;
        uint64_t                    state = 0;           // tells whether something in it has changed
    };

    bool refresh();                                      ///< true if something was built anew
    const std::vector<Block*>& all() const { return list_; }

private:
    struct Key {
        int             x, z;
        bool            casts;
        const Material* material;
        auto operator<=>(const Key&) const = default;
    };
    std::map<Key, Block> blocks_;
    std::vector<Block*>  list_;
    int                  looked_ = -1000;                // frame of the last look
    size_t               changes_ = 0;
};
