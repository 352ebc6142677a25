/*
 * Keeps a Detour mesh in step with the scenery, square by square. The blocks, holes and covers in
 * a square become a NavGround, and where its sum differs from the one in sums, NavTile::make makes
 * a tile and put lays it into the mesh. build does this for the whole world before it returns;
 * rebuildInside leaves the making to helpers, and putWhatIsDue takes their tiles over in later
 * frames. load and lay only note what they are given, so they come before the build that shall use
 * it.
 */
#include "platform/helpers.hpp"
#include "platform/log.hpp"
#include "platform/mapped_file.hpp"
#include "platform/navigation/parts.hpp"
#include "platform/navigation/tile.hpp"
#include "platform/world.hpp"

#include <Recast.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <span>

// The walkable mesh: squares that are made from the scenery in them, all at once or a few while the game runs.

using namespace navigation;

static uint32_t layers() {                     // what people neither stand on nor walk around
    static const uint32_t all = ~layerMask({"AICollisionIgnored", "ClearEffects", "NoQuery", "Water", "VisualEffect"});
    return all;
}

using Place = std::pair<int, int>;

struct Making {
    std::future<NavTile> tile;
    int                  due;                  // the frame in which it counts, however fast it was made
};

/// A tile of an earlier run, where it lies in its file.
struct Filed {
    uint64_t                 sum = 0;
    std::span<const uint8_t> data;
};

struct Laid {
    Navigation::Cover cover;
    Bounds            reach;
};

static std::vector<Laid>         laid;
static std::map<Place, uint64_t> sums;         // what each tile of the mesh was made from
static std::vector<Making>       making;
// The spans in here point into filedIn, so nothing may be read from them once that mapping is
// gone.
static std::map<Place, Filed>    filed;
static std::unique_ptr<const MappedFile> filedIn;
static bool                      isFiled = false;       ///< all that lies here is in the file that was read
static Bounds                    reach;        // of all tiles, with their rims
static int                       changed = 0;

static const Filed* filedFor(Place place, uint64_t sum) {
    auto old = filed.find(place);
    return old != filed.end() && old->second.sum == sum ? &old->second : nullptr;
}

namespace navigation {

dtNavMesh& mesh() {
    static dtNavMesh& one = [] () -> dtNavMesh& {
        auto* made = dtAllocNavMesh();
        dtNavMeshParams all{};
        all.tileWidth = all.tileHeight = NavTile::Size;
        all.maxTiles = 8192;                   // the town fills some 3,100
        // A 32 bit polygon reference spends 13 bits on 8192 tiles and 9 on 512 polygons. That
        // leaves 10 for the salt, the fewest Detour accepts: twice as many of either makes init
        // fail, unless references have 64 bits.
        all.maxPolys = 512;
        made->init(&all);
        return *made;
    }();
    return one;
}

dtNavMeshQuery& query() {
    static dtNavMeshQuery& one = [] () -> dtNavMeshQuery& {
        auto* made = dtAllocNavMeshQuery();
        // A search that needs more nodes than this ends at the best polygon so far, which
        // cornersOf reports as Partial. The nodes belong to the query, so two threads must not ask
        // at once.
        made->init(&mesh(), 16384);
        return *made;
    }();
    return one;
}

// content/ways.txt: a name and a price a line; the line's place is the kind's number.
static const std::vector<float>& prices() {
    static const std::vector<float> all = [] {
        std::vector<float> read;
        std::ifstream file(CONTENT_FOLDER "/ways.txt");
        std::string   name;
        for (float price; file >> name >> price;) read.push_back(price);
        // Detour estimates the rest of a way by its plain length. With a price under 1 that
        // estimate could be too high, and the way found not the cheapest.
        bool odd = std::ranges::any_of(read, [](float price) { return price != 0 && price < 1; });
        // A word where a price belongs ends the loop without eof, and so counts as an error.
        if (read.empty() || read[0] != 1 || odd || !file.eof()) throw std::runtime_error("content/ways.txt must have a name and a price a line: 1 for the first, 0 or more than 1 for the others");
        return read;
    }();
    return all;
}

// Kind 0 gets Recast's own walkable number, 63, so the other kinds must stay below that. The kind
// has to be one that prices() knows.
unsigned char areaOf(int kind) {
    return kind == 0 ? RC_WALKABLE_AREA : prices()[static_cast<size_t>(kind)] > 0 ? static_cast<unsigned char>(kind) : RC_NULL_AREA;
}

const dtQueryFilter& filter() {
    static const dtQueryFilter all = [] {
        dtQueryFilter made;
        // Kind 0 is left out: its area 63 keeps Detour's default cost of 1, the price demanded of
        // the first line.
        for (size_t kind = 1; kind < prices().size(); kind++) made.setAreaCost(static_cast<int>(kind), prices()[kind]);
        return made;
    }();
    return all;
}

int changes() { return changed; }

Foothold footholdNear(Vec3 at, Vec3 reach) {
    Foothold found;
    // One test for all three numbers: a NaN or infinity in any of them shows in the dot product.
    // The foothold then stays false, as it does when no polygon is within reach.
    if (std::isfinite(dot(at, at))) query().findNearestPoly(&at.x, &reach.x, &filter(), &found.polygon, &found.at.x);
    return found;
}

PathState cornersOf(const dtPolyRef* way, int length, const Foothold& from, const Foothold& to, std::vector<Vec3>& corners) {
    corners.clear();
    if (length == 0) return PathState::Invalid;
    // The way ends on another polygon if the goal cannot be reached or the list is full. The line
    // then leads to the point of that last polygon nearest to the goal.
    bool whole = way[length - 1] == to.polygon;
    Vec3 end = to.at;
    if (!whole) query().closestPointOnPoly(way[length - 1], &to.at.x, &end.x, nullptr);
    // Detour writes straight into the vector, so it gets its full room first and is cut to the
    // count afterwards.
    corners.resize(MostCorners);
    int count = 0;
    query().findStraightPath(&from.at.x, &end.x, way, length, &corners[0].x, nullptr, nullptr, &count, MostCorners);
    corners.resize(static_cast<size_t>(count));
    return whole ? PathState::Complete : PathState::Partial;
}

}

// ---- Made from the scenery ----

static std::vector<Navigation::Cover> coversIn(const Bounds& box) {
    // Height does not matter here, and touching is not enough: a cover from x 5 to 10 is not in a
    // box that begins at 10.
    std::vector<Navigation::Cover> found;
    for (auto& [cover, reach] : laid)
        if (reach.low.x < box.high.x && reach.high.x > box.low.x && reach.low.z < box.high.z && reach.high.z > box.low.z) found.push_back(cover);
    return found;
}

// build puts the same three parts together itself. Both must stay alike, or unchanged scenery gets
// another sum and is made again.
static NavGround groundAt(int x, int z) {
    Bounds box = NavTile::bounds(x, z);
    return {Scenery::inside(box, layers()), holesIn(box), coversIn(box)};
}

void Navigation::lay(std::vector<Cover> all) {
    laid.clear();
    for (auto& cover : all) {
        // areaOf uses the kind as an index without a check, so an unknown one has to become plain
        // ground here.
        if (cover.kind < 0 || cover.kind >= static_cast<int>(prices().size())) {
            logError("content/ways.txt has no ground " + std::to_string(cover.kind));
            cover.kind = 0;
        }
        Bounds reach;
        for (Vec3 corner : cover.corners) reach.add(corner);
        laid.push_back({std::move(cover), reach});
    }
}

// The old tile goes first, as Detour takes no second one at the same place. An empty tile leaves
// its sum behind too, so the square is not made again for nothing.
static void put(Place place, uint64_t sum, std::span<const uint8_t> tile) {
    if (dtTileRef old = mesh().getTileRefAt(place.first, place.second, 0)) mesh().removeTile(old, nullptr, nullptr);
    sums[place] = sum;
    isFiled = false;
    reach.add(NavTile::bounds(place.first, place.second));
    changed++;
    if (tile.empty()) return;
    // Detour writes links into the data and frees it together with the tile, hence a copy from its
    // own allocator. If addTile fails, the copy is still ours to free.
    auto* data = static_cast<unsigned char*>(dtAlloc(tile.size(), DT_ALLOC_PERM));
    std::copy(tile.begin(), tile.end(), data);
    if (dtStatusFailed(mesh().addTile(data, static_cast<int>(tile.size()), DT_TILE_FREE_DATA, 0, nullptr))) {
        dtFree(data);
        logError("the navigation mesh is full");
    }
}

static std::vector<Place> placesIn(const Bounds& box) {
    std::vector<Place> all;
    if (box.empty()) return all;
    // A bare cast would round towards zero: half a square below 0 belongs to square -1, not 0.
    auto place = [](float at) { return static_cast<int>(std::floor(at / NavTile::Size)); };
    for (int z = place(box.low.z); z <= place(box.high.z); z++)
        for (int x = place(box.low.x); x <= place(box.high.x); x++) all.push_back({x, z});
    return all;
}

/// Does all of it on all cores, and is back when it is done.
static void sideBySide(size_t count, const std::function<void(size_t)>& work) {
    // The counter hands out each index once. The helpers are declared last, so they are joined
    // before the counter and the work they use are gone.
    std::atomic<size_t> next = 0;
    auto help = [&] { for (size_t i; (i = next++) < count;) work(i); };
    std::vector<std::jthread> helpers;
    // The caller works too: 8 cores and 3 squares make 2 helpers. If the number of cores is
    // unknown it is 0, and the caller does it all.
    for (size_t i = 1; i < std::min<size_t>(std::thread::hardware_concurrency(), count); i++) helpers.emplace_back(help);
    help();
}

void Navigation::build() {
    struct Square {
        Place                       place;
        std::vector<Scenery::Block> holes;
        NavTile                     made;
        const Filed*                known = nullptr;
    };
    making.clear();
    std::vector<Place> places = placesIn(Scenery::reach(layers()));
    // Squares known from before are looked at even if their scenery is gone, or their old floor
    // would stay. Sorting brings doubles together, as unique drops only neighbours.
    for (auto& [place, sum] : sums) places.push_back(place);
    std::ranges::sort(places);
    places.erase(std::unique(places.begin(), places.end()), places.end());
    std::vector<Square> squares;
    // Holes depend on the poses of live objects, so they are read here and not by the helpers.
    for (Place place : places) squares.push_back({place, holesIn(NavTile::bounds(place.first, place.second)), {}});

    auto isNew = [](const Square& it) {
        auto old = sums.find(it.place);
        return old == sums.end() || old->second != it.made.sum;
    };
    // Helpers only read sums and filed, and write to their own square. The mesh and sums change in
    // the loop below, on one thread.
    sideBySide(squares.size(), [&](size_t i) {
        Square& it = squares[i];
        auto    [x, z] = it.place;
        Bounds  box = NavTile::bounds(x, z);
        NavGround ground{Scenery::inside(box, layers()), std::move(it.holes), coversIn(box)};
        it.made.sum = ground.sum();
        if (!isNew(it)) return;
        it.known = filedFor(it.place, it.made.sum);
        if (!it.known) it.made = NavTile::make(x, z, ground);
    });
    for (auto& it : squares)
        if (isNew(it)) put(it.place, it.made.sum, it.known ? it.known->data : it.made.data);
    // After the puts, since put resets isFiled, and before filed is emptied, since it is compared
    // here.
    isFiled = !sums.empty() && std::ranges::all_of(sums, [](auto& square) { return filedFor(square.first, square.second); });
    filed.clear();                             // by now it lies in the mesh, too
    filedIn = nullptr;
}

// The scenery is read now and the new squares are made beside the game. They count in the second frame after this one, or as soon as they are made.
void Navigation::rebuildInside(const Bounds& box) {
    static Helpers helpers;
    constexpr Vec3 rim{1, 0, 1};               // a wall keeps people off the next square too
    Bounds inside;
    for (int i = 0; i < 3; i++) {
        // A box from x 10 to 12 touches squares from 9 to 13, but none beyond the reach of the
        // mesh.
        inside.low[i] = std::max(box.low[i] - rim[i], reach.low[i]);
        inside.high[i] = std::min(box.high[i] + rim[i], reach.high[i]);
    }
    for (auto [x, z] : placesIn(inside)) {
        NavGround ground = groundAt(x, z);
        uint64_t  now = ground.sum();
        // The new sum is noted when the tile is asked for, not when it is put. Until then, the
        // same scenery asks for no second tile.
        if (std::exchange(sums[{x, z}], now) == now) continue;
        making.push_back({helpers.ask([x, z, ground = std::move(ground)] { return NavTile::make(x, z, ground); }), Time::frame() + 2});
    }
}

static void putWhatIsDue(float) {
    size_t due = 0;
    // Headless, get waits for a tile that is due, so it counts in the same frame on fast and slow
    // machines.
    auto   isMade = [](auto& one) { return World::headless() || one.tile.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
    // Stops at the first tile that is not ready, even if later ones are: a square may be queued
    // twice, and its newer tile must be put last.
    while (due < making.size() && making[due].due <= Time::frame() && isMade(making[due])) {       // nobody who plays waits for it
        NavTile tile = making[due++].tile.get();
        put({tile.x, tile.z}, tile.sum, tile.data);
    }
    making.erase(making.begin(), making.begin() + static_cast<long>(due));
}
static const bool joined = (World::join(World::Stage::Input, putWhatIsDue), true);

bool Navigation::built() { return !sums.empty(); }
bool Navigation::ready() { return changed > 0 && making.empty(); }

// ---- Asked ----

bool Navigation::nearest(Vec3 to, float within, Vec3* found) {
    Foothold hold = footholdNear(to, {within, within, within});
    // The corners of the search box lie further off than within: for 2 they are at about 3.46.
    if (!hold || distance(hold.at, to) > within) return false;
    if (found) *found = hold.at;
    return true;
}

constexpr Vec3 Reach{2, 3, 2};                 // metres: how far off the mesh a way may start or end

PathState Navigation::path(Vec3 from, Vec3 to, std::vector<Vec3>* corners) {
    Foothold start = footholdNear(from, Reach), end = footholdNear(to, Reach);
    // Here corners keeps what it held, while cornersOf empties it before it reports Invalid.
    if (!start || !end) return PathState::Invalid;
    std::array<dtPolyRef, MostPolygons> way;
    int length = 0;
    query().findPath(start.polygon, end.polygon, &start.at.x, &end.at.x, &filter(), way.data(), &length, MostPolygons);
    std::vector<Vec3> own;
    return cornersOf(way.data(), length, start, end, corners ? *corners : own);
}

bool Navigation::ray(Vec3 from, Vec3 to, Vec3* stop) {
    Foothold start = footholdNear(from, Reach);
    float    share = 0;
    // The share is where a wall stops the ray, or a huge number if none does: 0.25 from x 0 to 8
    // stops at 2. Off the mesh it stays 0, which counts as blocked at once.
    if (start) query().raycast(start.polygon, &start.at.x, &to.x, &filter(), &share, nullptr, nullptr, nullptr, 0);
    if (stop) *stop = share >= 1 ? to : from + (to - from) * share;
    return share < 1;
}

// ---- Kept in a file: squares whose scenery is still the same need not be made again ----

constexpr uint32_t Version = 2;

bool Navigation::save(const std::string& file) {
    // Until the last tile is put, sums is ahead of the mesh, and an old tile would be filed under
    // its new sum.
    if (!making.empty()) return false;
    if (isFiled) return true;
    std::string fresh = file + "." + std::to_string(getpid());         // several games may start at once
    std::ofstream out(fresh, std::ios::binary);
    auto write = [&](const auto& value) { out.write(reinterpret_cast<const char*>(&value), sizeof value); };
    write(Version);
    for (auto& [place, sum] : sums) {
        auto* tile = mesh().getTileAt(place.first, place.second, 0);
        // A square without a tile is written with size 0, so a later run knows it is empty.
        uint32_t size = tile ? static_cast<uint32_t>(tile->dataSize) : 0;
        write(place);
        write(sum);
        write(size);
        if (size) out.write(reinterpret_cast<const char*>(tile->data), size);
    }
    // Closed before the check, as the last bytes may fail only now. The old file is replaced only
    // by a whole one.
    out.close();
    std::error_code failed;
    if (out) std::filesystem::rename(fresh, file, failed);
    return out && !failed;
}

bool Navigation::load(const std::string& file) {
    auto from = std::make_unique<const MappedFile>(file);
    std::span rest(reinterpret_cast<const uint8_t*>(from->bytes().data()), from->bytes().size());
    auto read = [&](auto& value) {
        if (rest.size() < sizeof value) return false;
        // Copied as bytes, because tiles of any size come before a value and it may lie at an odd
        // address.
        std::copy_n(rest.data(), sizeof value, reinterpret_cast<uint8_t*>(&value));
        rest = rest.subspan(sizeof value);
        return true;
    };
    uint32_t version = 0, size = 0;
    if (!read(version) || version != Version) return false;
    filed.clear();
    filedIn = std::move(from);
    for (Place place; read(place);) {
        Filed tile;
        // A file cut short gives false, but the tiles read before the cut stay noted for the next
        // build.
        if (!read(tile.sum) || !read(size) || size > rest.size()) return false;
        tile.data = rest.first(size);
        rest = rest.subspan(size);
        filed.insert_or_assign(place, tile);
    }
    return true;
}
