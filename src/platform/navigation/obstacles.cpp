/*
 * Keeps a list of the enabled obstacles and compares their positions frame by frame. An obstacle's
 * carved_ box decides who deals with it: while it is empty, obstacles() offers the block to the
 * agents, and once it is set, holesIn() gives the block to the mesh. Each change of that box has
 * the squares around it made again.
 */
#include "platform/navigation/parts.hpp"
#include "platform/world.hpp"

// Obstacles: walked around while they move, cut out of the mesh once they stand still.

static const Register<NavObstacle> type("NavObstacle", [](Fields<NavObstacle>& it) {
    it.field("Center", &NavObstacle::Center);
    it.field("Size", &NavObstacle::Size);
    it.field("Carves", &NavObstacle::Carves);
});

struct Present {
    NavObstacle*  one;
    Ref<NavAgent> walker;                      // on the same object
};
static std::vector<Present> all;

struct navigation::Carver {
    // Size is the whole edge and a block wants half: scale 2 and Size 3 give 3.
    static Scenery::Block blockOf(const NavObstacle& one) {
        const Object& object = *one.object();
        return {object.toWorld(one.Center), object.scale() * one.Size * .5f, object.rotation()};
    }
    static void carve(NavObstacle& one, bool on) {
        // carved_ must change before rebuildInside, which reads the holes at once through holesIn.
        // Before the first build only the box is noted, and build finds it there.
        Bounds changed = std::exchange(one.carved_, on ? one.bounds() : Bounds{});
        changed.add(one.carved_);
        if (!changed.empty() && Navigation::built()) Navigation::rebuildInside(changed);
    }
    static void watch(NavObstacle& one) {
        // The exchange has to run in every call, or last_ grows old. Only the position counts: an
        // obstacle that turns on the spot stands still.
        bool still = one.object()->position() == std::exchange(one.last_, one.object()->position());
        if (one.Carves && still && one.carved_.empty()) carve(one, true);
        if (!one.carved_.empty() && (!still || !one.Carves)) carve(one, false);
    }
    static const Bounds& hole(const NavObstacle& one) { return one.carved_; }
};

void NavObstacle::onEnable() { all.push_back({this, object()->get<NavAgent>()}); }

void NavObstacle::onDisable() {
    std::erase_if(all, [this](auto& present) { return present.one == this; });
    navigation::Carver::carve(*this, false);
}

Bounds NavObstacle::bounds() const {
    auto   block = navigation::Carver::blockOf(*this);
    Bounds box;
    for (int i = 0; i < 8; i++)
        box.add(block.at + block.turn * (block.half * Vec3{i & 1 ? 1.f : -1.f, i & 2 ? 1.f : -1.f, i & 4 ? 1.f : -1.f}));
    return box;
}

namespace navigation {

std::vector<Scenery::Block> obstacles() {
    std::vector<Scenery::Block> blocks;
    // An obstacle with a hole is left out, since the mesh has no ground there any more.
    for (auto& [one, walker] : all)            // who walks counts as a walker
        if (!(walker && walker->enabled()) && navigation::Carver::hole(*one).empty()) blocks.push_back(navigation::Carver::blockOf(*one));
    return blocks;
}

std::vector<Scenery::Block> holesIn(const Bounds& box) {
    std::vector<Scenery::Block> holes;
    for (auto& [one, walker] : all) {
        const Bounds& own = navigation::Carver::hole(*one);
        if (!own.empty() && own.low.x < box.high.x && own.high.x > box.low.x && own.low.z < box.high.z && own.high.z > box.low.z)
            holes.push_back(navigation::Carver::blockOf(*one));
    }
    return holes;
}

}

static void watchAll(float) {
    for (size_t i = 0; i < all.size(); i++) navigation::Carver::watch(*all[i].one);
}
static const bool joined = (World::join(World::Stage::Input, watchAll), true);
