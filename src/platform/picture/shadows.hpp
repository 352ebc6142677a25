#pragma once
#include "platform/picture/blocks.hpp"
#include "platform/picture/lamp_map.hpp"
#include "platform/picture/stage.hpp"

/// The maps that light and shade are read from: what the sun sees of still and of moving things, the town's shade
/// from above, that of the viewer's storey, and the lamps from above. All of them go with the viewer.
class Shadows {
public:
    explicit Shadows(Stage& stage);

    /// Has merged meanwhile what the next maps will show.
    void begin(const Blocks& blocks, Vec3 eye, Vec3 ahead);
    /// `casting` is what moves, with passes of its own; `built`: the blocks have changed.
    void draw(const Blocks& blocks, const std::vector<const Batch*>& casting, Vec3 eye, Vec3 ahead, bool built);

    bool waits() const { return shadeWaits_ || roomsWait_ || lampsWait_; }           ///< maps that follow in the next frames

    /// What a map shows, as the sun or the sky sees it.
    struct Square {
        Vec3  middle, right, up;
        float width = 0;
        bool  fromAbove = false;

        bool holds(Vec3 thing, float radius) const {
            Vec3 way = thing - middle;
            return std::abs(dot(way, right)) <= width / 2 + radius && std::abs(dot(way, up)) <= width / 2 + radius;
        }
    };
    /// Metres within which what moves casts a shadow, and where that must fall to be seen.
    float  reach(Vec3 eye) const;
    Square movingSquare(Vec3 eye, Vec3 ahead) const;

    Ogre::TexturePtr still, moving, shade, rooms;
    LampMap          lamps;

private:
    using Wanted = std::vector<std::pair<const Blocks::Block*, const Blocks::Version*>>;

    Square stillSquare(Vec3 sun, Vec3 eye, Vec3 ahead) const;
    Square shadeSquare() const;
    static Wanted castersOn(const Square& shown, const Blocks& blocks, Vec3 viewer);
    static std::vector<Batch> batchesOf(const Wanted& wanted, Ogre::Pass* solid, Ogre::Pass* leaves);
    void formPrograms();
    void drawStill(const Blocks& blocks);
    void drawMoving(const std::vector<const Batch*>& casting, const Square& shown);
    void drawShade(const Blocks& blocks);
    void drawRooms(const Blocks& blocks);
    void blur(const Ogre::TexturePtr& from, const Ogre::TexturePtr& between, const Ogre::TexturePtr& to, float step);
    void soften(const Ogre::TexturePtr& spots, const Ogre::TexturePtr& narrow, const Ogre::TexturePtr& to, float narrowStep, float wideStep);

    Stage&           stage_;
    Ogre::Pass      *cast_, *castLeaves_, *above_, *aboveLeaves_, *blur_, *join_, *walls_, *furniture_;
    Ogre::TexturePtr spots_, narrow_, roomSpots_, narrowRooms_;
    Square           still_;
    Vec3             viewer_, sun_, shadeMiddle_, roomMiddle_;
    bool             everDrawn_ = false, shadeWaits_ = false, roomsWait_ = false, lampsWait_ = false;
};
