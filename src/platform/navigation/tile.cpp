/*
 * Builds one square of the navigation mesh. NavTile::make sizes a grid with bounds, and the two
 * fill functions write blocks, triangles and covers into it as columns of solid layers, steep
 * block tops last. Recast's filters then take away ground where nobody can stand, colour and cut
 * change the areas of the open space, and what remains is shrunk and turned into polygons that
 * Detour packs into bytes. The steps build on each other, so their order matters.
 */
#include "platform/navigation/parts.hpp"
#include "platform/navigation/tile.hpp"

#include <DetourNavMeshBuilder.h>
#include <Recast.h>

#include <cmath>

// From solid scenery to a few polygons on which people can stand.

constexpr float Cell = .15f, Layer = .05f;     // metres: how finely the scenery is looked at
// Rim is added on each side, so the grid is 128 + 2 * 6 = 140 cells wide. It must stay wider than
// Radius, or the shrinking at the grid's outer edge would reach into the square.
constexpr int   Cells = 128, Rim = 6;
constexpr float Steepest = 50;                 // degrees
constexpr int   Height = 33, Climb = 9, Radius = 2;   // of a walker, in layers and cells: 1.65, 0.45 and 0.3 metres
static_assert(Cells * Cell == NavTile::Size);

// Square 1 covers 19.2 to 38.4 metres and its box 18.3 to 39.3, which is 21 metres, just the 140
// cells of the grid.
Bounds NavTile::bounds(int x, int z) {
    constexpr float rim = Rim * Cell;
    float left = static_cast<float>(x) * Size, near = static_cast<float>(z) * Size;
    return {{left - rim, -200, near - rim}, {left + Size + rim, 200, near + Size + rim}};
}

// In millimetres: another compiler's last bits do not make another ground.
uint64_t NavGround::sum() const {
    uint64_t sum = 14695981039346656037u;
    auto     add = [&](std::initializer_list<float> numbers) {
        // Order counts: the same blocks listed in another order give another sum. 1.2 goes in as
        // 1200, and a negative number wraps around.
        for (float number : numbers) sum = (sum ^ static_cast<uint64_t>(std::llround(number * 1000))) * 1099511628211u;
    };
    auto all = [&](const std::vector<Scenery::Block>& blocks) {
        for (auto& [at, half, turn] : blocks) add({at.x, at.y, at.z, half.x, half.y, half.z, turn.x, turn.y, turn.z, turn.w});
    };
    all(scenery.blocks);
    for (Vec3 corner : scenery.triangles) add({corner.x, corner.y, corner.z});
    all(holes);
    for (auto& cover : covers) {
        add({static_cast<float>(cover.kind)});
        for (Vec3 corner : cover.corners) add({corner.x, corner.y, corner.z});
    }
    return sum;
}

struct Column {
    int            x, z;
    unsigned short bottom, top;
};

// A block fills its columns from its underside to its top, so that nobody ever walks inside a wall.
// Steep tops are laid over the rest later: Recast gives what is added to a higher column the better ground of both.
static void fill(rcContext& context, rcHeightfield& field, const Scenery::Block& block, std::vector<Column>& steep) {
    Vec3 axis[] = {block.turn * Right, block.turn * Up, block.turn * Forward};
    Vec3 reach;
    // Half the size of the upright box around the turned block: with halves of 1 metre and a turn
    // of 45 degrees about Up it reaches 1.41 sideways.
    for (int i = 0; i < 3; i++) reach += Vec3{std::abs(axis[i].x), std::abs(axis[i].y), std::abs(axis[i].z)} * block.half[i];
    auto column = [&](float at, float low, int count) { return std::clamp(static_cast<int>(std::floor((at - low) / Cell)), 0, count - 1); };
    Vec3 low = block.at - reach, high = block.at + reach;
    if (high.x < field.bmin[0] || high.z < field.bmin[2] || low.x > field.bmax[0] || low.z > field.bmax[2]) return;
    for (int z = column(low.z, field.bmin[2], field.height); z <= column(high.z, field.bmin[2], field.height); z++)
        for (int x = column(low.x, field.bmin[0], field.width); x <= column(high.x, field.bmin[0], field.width); x++) {
            Vec3  middle{field.bmin[0] + (static_cast<float>(x) + .5f) * Cell - block.at.x, 0, field.bmin[2] + (static_cast<float>(z) + .5f) * Cell - block.at.z};
            float from = -1e9f, to = 1e9f, level = 0;
            for (int i = 0; i < 3; i++) {
                // The slab between two faces is widened by half a cell, so that partly covered
                // columns are filled too. The .499 keeps out a neighbour that merely touches: a
                // half size of 1.5 becomes 1.57485, and that cell's middle lies at 1.575.
                float far = dot(middle, axis[i]), size = block.half[i] + (std::abs(axis[i].x) + std::abs(axis[i].z)) * Cell * .499f, rise = std::abs(axis[i].y);
                if (rise < 1e-4f) {
                    // Upright faces set no height, they only let the column in or not. -2e9 lies
                    // below the lowest possible from, so the test after the loop drops the column.
                    if (std::abs(far) > size) to = -2e9f;
                    continue;
                }
                float one = (-size - far) / axis[i].y, other = (size - far) / axis[i].y;
                from = std::max(from, std::min(one, other));
                // The lowest upper limit is the block's top in this column, and level is the
                // cosine of that face's slope: 1 if flat, .5 if tilted by 60 degrees, which is
                // under cos 50 = .64 and so steep.
                if (std::max(one, other) < to) {
                    to = std::max(one, other);
                    level = rise;
                }
            }
            if (from > to) continue;
            auto layer = [&](float at) { return static_cast<float>((block.at.y + at - field.bmin[1]) / Layer); };
            int bottom = std::clamp(static_cast<int>(std::floor(layer(from))), 0, RC_SPAN_MAX_HEIGHT - 1);
            // A top at 20.001 layers through rounding stays at 20 instead of becoming 21. A block
            // thinner than a layer still gets one.
            int top = std::clamp(static_cast<int>(std::ceil(layer(to) - .02f)), bottom + 1, RC_SPAN_MAX_HEIGHT);
            Column column{x, z, static_cast<unsigned short>(bottom), static_cast<unsigned short>(top)};
            if (level < std::cos(radians(Steepest))) steep.push_back(column);
            else rcAddSpan(&context, field, x, z, column.bottom, column.top, RC_WALKABLE_AREA, Climb);
        }
}

static void fill(rcContext& context, rcHeightfield& field, const std::vector<Vec3>& corners) {
    if (corners.empty()) return;
    int count = static_cast<int>(corners.size()), triangles = count / 3;
    std::vector<int> index(corners.size());
    for (int i = 0; i < count; i++) index[static_cast<size_t>(i)] = i;
    std::vector<unsigned char> areas(static_cast<size_t>(triangles), RC_NULL_AREA);
    // The corners are read as plain floats, so Vec3 must stay three floats without gaps. Only
    // triangles whose normal points up become walkable, so the order of corners matters; the
    // others still count as solid.
    rcMarkWalkableTriangles(&context, Steepest, &corners[0].x, count, index.data(), triangles, areas.data());
    rcRasterizeTriangles(&context, &corners[0].x, count, index.data(), areas.data(), triangles, field, Climb);
}

template<class T> using Owned = std::unique_ptr<T, void (*)(T*)>;

static void cut(rcContext& context, rcCompactHeightfield& open, const Scenery::Block& hole) {
    std::array<Vec3, 4> corners;
    for (size_t i = 0; i < 4; i++) {
        Vec3 corner{i == 0 || i == 3 ? -hole.half.x : hole.half.x, 0, i < 2 ? -hole.half.z : hole.half.z};
        corners[i] = hole.at + hole.turn * corner;
    }
    // Half a metre is added below, so that an obstacle whose underside hangs a little above the
    // ground still cuts it.
    rcMarkConvexPolyArea(&context, &corners[0].x, 4, hole.at.y - hole.half.y - .5f, hole.at.y + hole.half.y, RC_NULL_AREA, open);
}

/// What lies under it becomes ground of its kind.
static void colour(rcContext& context, rcCompactHeightfield& open, const Navigation::Cover& cover) {
    constexpr float about = 2 * Layer;
    for (size_t i = 0; i + 2 < cover.corners.size(); i += 3) {
        const Vec3* corner = &cover.corners[i];
        auto [low, high] = std::minmax({corner[0].y, corner[1].y, corner[2].y});
        rcMarkConvexPolyArea(&context, &corner->x, 3, low - about, high + about, navigation::areaOf(cover.kind), open);
    }
}

NavTile NavTile::make(int x, int z, const NavGround& ground) {
    const Scenery& scenery = ground.scenery;
    NavTile tile{x, z, ground.sum(), {}};
    if (scenery.blocks.empty() && scenery.triangles.empty() && ground.covers.empty()) return tile;
    Bounds box = bounds(x, z);
    box.low.y = 1e9f;
    for (auto& block : scenery.blocks) box.low.y = std::min(box.low.y, block.at.y - length(block.half));
    for (auto& corner : scenery.triangles) box.low.y = std::min(box.low.y, corner.y);
    for (auto& cover : ground.covers)
        for (auto& corner : cover.corners) box.low.y = std::min(box.low.y, corner.y);
    // A lowest point of -3.2 gives -4, from which a floor at 0 lies exactly 80 layers up.
    box.low.y = std::floor(std::max(box.low.y, -200.f));   // whole metres, so that floors lie on layers

    rcContext context(false);
    Owned<rcHeightfield> field(rcAllocHeightfield(), rcFreeHeightField);
    constexpr int width = Cells + 2 * Rim;
    if (!rcCreateHeightfield(&context, *field, width, width, &box.low.x, &box.high.x, Cell, Layer)) throw std::bad_alloc();
    std::vector<Column> steep;
    for (auto& block : scenery.blocks) fill(context, *field, block, steep);
    fill(context, *field, scenery.triangles);
    for (auto& cover : ground.covers) fill(context, *field, cover.corners);
    // With a threshold of 0, a steep top even one layer above the floor it joins makes the column
    // unwalkable, while one buried in the floor changes nothing.
    for (Column& one : steep) rcAddSpan(&context, *field, one.x, one.z, one.bottom, one.top, RC_NULL_AREA, 0);
    // Must run first: it makes low obstacles walkable within one climb of the ground, and would
    // bring back what the next two take away.
    rcFilterLowHangingWalkableObstacles(&context, Climb, *field);
    rcFilterLedgeSpans(&context, Height, Climb, *field);
    rcFilterWalkableLowHeightSpans(&context, Height, *field);

    Owned<rcCompactHeightfield> open(rcAllocCompactHeightfield(), rcFreeCompactHeightfield);
    Owned<rcContourSet>         outlines(rcAllocContourSet(), rcFreeContourSet);
    Owned<rcPolyMesh>           mesh(rcAllocPolyMesh(), rcFreePolyMesh);
    Owned<rcPolyMeshDetail>     heights(rcAllocPolyMeshDetail(), rcFreePolyMeshDetail);
    bool made = rcBuildCompactHeightfield(&context, Height, Climb, *field, *open);
    for (auto& cover : ground.covers) colour(context, *open, cover);
    // Holes are cut before the shrinking, so that walkers keep two cells away from their edges
    // too.
    for (auto& hole : ground.holes) cut(context, *open, hole);
    // The chain stops at the first step that fails. Passing Rim keeps the regions, and so the
    // polygons, out of the rim.
    made = made && rcErodeWalkableArea(&context, Radius, *open) && rcBuildDistanceField(&context, *open) &&
           rcBuildRegions(&context, *open, Rim, 60, 400) && rcBuildContours(&context, *open, 1.3f, 40, *outlines) &&
           rcBuildPolyMesh(&context, *outlines, 6, *mesh) && rcBuildPolyMeshDetail(&context, *mesh, *open, Cell * 10, Layer * 2, *heights);
    if (!made || !mesh->npolys) return tile;
    // Recast leaves the flags at 0, and Detour's usual query filter passes over polygons without
    // any.
    std::fill_n(mesh->flags, mesh->npolys, static_cast<unsigned short>(1));

    dtNavMeshCreateParams all{};
    all.verts = mesh->verts;
    all.vertCount = mesh->nverts;
    all.polys = mesh->polys;
    all.polyAreas = mesh->areas;
    all.polyFlags = mesh->flags;
    all.polyCount = mesh->npolys;
    all.nvp = mesh->nvp;
    all.detailMeshes = heights->meshes;
    all.detailVerts = heights->verts;
    all.detailVertsCount = heights->nverts;
    all.detailTris = heights->tris;
    all.detailTriCount = heights->ntris;
    all.tileX = x;
    all.tileY = z;
    all.walkableHeight = Height * Layer;
    all.walkableRadius = Radius * Cell;
    all.walkableClimb = Climb * Layer;
    // The mesh's bounds leave the rim out, unlike box.
    std::copy_n(mesh->bmin, 3, all.bmin);
    std::copy_n(mesh->bmax, 3, all.bmax);
    all.cs = Cell;
    all.ch = Layer;
    all.buildBvTree = true;
    unsigned char* data = nullptr;
    int            size = 0;
    if (!dtCreateNavMeshData(&all, &data, &size)) return tile;
    tile.data.assign(data, data + size);
    dtFree(data);
    return tile;
}
