#pragma once
#include "platform/picture.hpp"
#include "platform/picture/loaded_mesh.hpp"
#include "platform/sight/view.hpp"

#include <compare>
#include <future>
#include <map>

/// All that stands still, merged by squares of 40 m and by material, so that a street costs few batches.
class Blocks {
public:
    static constexpr float Size = 40, FarFrom = 42;

    /// All shapes of a block in one mesh, made when it is first seen or soon will be, and dropped when nobody has seen it
    /// for long.
    struct Version {
        float least = 0;                                 ///< metres: smaller things are left out
        mutable std::future<std::unique_ptr<PackedMesh>> merging;    // on another processor core
        mutable std::unique_ptr<LoadedMesh>              mesh;       // none as well if all its things are too small
        mutable bool made = false;
        mutable int  seen = 0;                           // frame
    };

    struct Block {
        MaterialRef                 material;
        Version                     near, far;           ///< far: without what nobody would see from there; of a district both are
        std::vector<Ref<Shape>>     shapes;
        Bounds                      bounds;
        uint32_t                    layers = 0;
        int                         layer = 0;           ///< the one that cameras leave out from afar, if it is one of those
        float                       shownWithin = 0;     ///< metres that cameras show that layer for
        bool                        castsShadow = true;
        const Block*                larger = nullptr;    ///< shows this one's far version together with its neighbours'
        uint64_t                    state = 0;           // tells whether something in it has changed

        void              begin(const Version& version) const;       ///< merges it meanwhile
        const LoadedMesh* of(const Version& version) const;
        bool              shownFrom(Vec3 eye, float further) const;  ///< by some camera there, or so many metres further on
    };

    bool refresh();                                      ///< true if something was built anew
    const std::vector<Block*>& all() const { return list_; }

    struct Shown {
        const Block*      block;
        const LoadedMesh* mesh;
        float             away;
    };
    std::vector<Shown> shownTo(const Camera& camera, const View& view, bool load = true) const;       ///< else it is only merged meanwhile
    bool               loads(int milliseconds) const;    ///< brings what was begun to the chip, for so long; false when all is there
    bool               looked() const;                   ///< `refresh` had to look through all of them in this frame

private:
    struct Key {
        int             x, y, z, layer;
        bool            casts;
        const Material* material;
        auto operator<=>(const Key&) const = default;
    };
    using Found = std::map<Key, std::pair<uint64_t, std::vector<Shape*>>>;
    void forget();
    static bool build(std::map<Key, Block>& blocks, const Found& found, float nearLeast, float farLeast);

    std::array<std::map<Key, Block>, 3> levels_;         // four by four of one make one of the next
    std::vector<Block*>  list_;                          // of the first
    int                  looked_ = -1000;                // frame of the last look
    size_t               changes_ = 0;
    uint64_t             state_ = 0;                     // of all that stands still
};
