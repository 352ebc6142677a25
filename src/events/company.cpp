/*
 * Sets small scenes of people and things into a grid of squares round the player. Several times a
 * second onStep first lets leave end what is over, then picks the best free square and hands it to
 * settle, which looks for room, chooses a scene from the table by place, hour and weather, turns
 * it and begins it. The people are Bystander objects joined to the Bystanders on the same object,
 * which brings their bodies later. squares_ also keeps squares where nothing fitted, so that they
 * are not tried again as long as leave lets them be.
 */
#include "events/company.hpp"

#include "core/string_split.hpp"
#include "effects/effect_triggers.hpp"
#include "events/bystanders.hpp"
#include "people/character_status.hpp"
#include "people/everybody.hpp"
#include "platform/animation/clip.hpp"
#include "platform/content/records.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/sight/layers.hpp"
#include "platform/sight/present.hpp"
#include "platform/sight/view.hpp"
#include "platform/value.hpp"
#include "platform/world.hpp"
#include "talk/sayings.hpp"
#include "things/desk_obj_type.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"
#include "traffic/road_net.hpp"
#include "vehicles/footing.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <algorithm>

static const Register<Company> type("Company");

constexpr float Side = 14, Reach = 48, Left = 34, Gone = 62;           // metres: of a square; to those that are looked after; to those that end unseen, or seen
constexpr float Apart = 1.3f;                          // metres between friends
constexpr int   Enough = 26;                           // people round the player, whoever they are

// ---- The scenes ----

using Words = std::vector<std::string>;

// One entry of the table, with places relative to the scene's middle. Squares keep pointers to
// scenes and choose compares them, so the list must not change once it is read.
struct Company::Scene {
    struct Figure {
        std::vector<int> who;                          // none: a thing
        Vec3             at;
        float            turn = 0;
        Words            does;
        std::string      holds, thing;
    };
    Words       places, ground;                        // none: everywhere
    std::string hours, weather;
    HoursOfDay  span;
    std::vector<Figure> figures;
    bool        unminded = false;                      // small children, and nobody big for certain
};

// An empty cell gives an empty list, not a list with one empty word; holds takes that as fitting
// everywhere.
static Words listIn(const std::string& cell) { return cell.empty() ? Words() : StringSplit::Split(cell, "|"); }
static bool  holds(const Words& words, const std::string& one) { return words.empty() || std::ranges::find(words, one) != words.end(); }

namespace {
/// Rows below a scene's name belong to it. A name that begins with = is a group of people.
class Reader {
public:
    std::vector<Company::Scene> read() {
        Table::plain(CONTENT_FOLDER "/town/company.tsv").each(0, [this](auto& row) { line(row); });
        // A figure may turn out small if anybody in its who is in the group children, and counts
        // as big only if none of them is. A scene with a figure 3|children and no other is
        // therefore unminded.
        auto maySmall = [&](const Company::Scene::Figure& one) { return std::ranges::any_of(one.who, [&](int who) { return std::ranges::find(groups_["children"], who) != groups_["children"].end(); }); };
        auto isBig = [&](const Company::Scene::Figure& one) { return !one.who.empty() && !maySmall(one); };
        for (auto& scene : scenes_) scene.unminded = std::ranges::any_of(scene.figures, maySmall) && std::ranges::none_of(scene.figures, isBig);
        return std::move(scenes_);
    }

private:
    void line(const Words& row) {
        enum { Name, Where, On, When, Weather, Who, At, Turn, Does, Holds, Thing };
        // A group has to stand above the rows that use it: an unknown word is read as a number.
        if (row[Name].starts_with('=')) return void(groups_[row[Name].substr(1)] = people(row[Who]));
        // A row with a name opens a scene and is also its first figure.
        if (!row[Name].empty()) {
            auto span = HoursOfDay::read(row[When].c_str());
            if (!span) throw std::invalid_argument('"' + row[When] + "\" is no time like 17:30-20:30");
            for (auto& area : listIn(row[Where])) oneOf(area, {"town", "school", "field", "park", "farm", "lake"});
            for (auto& ground : listIn(row[On])) oneOf(ground, {"grass", "soil", "sand", "paving"});
            oneOf(row[Weather], Sayings::Weathers);
            scenes_.push_back({listIn(row[Where]), listIn(row[On]), row[When], row[Weather], *span, {}});
        }
        auto place = StringSplit::Split(row[At], " ");
        if (scenes_.empty() || place.size() != 2) throw std::invalid_argument("a place is like \"1 -2\", and the first row has the scene's name");
        for (auto& motion : listIn(row[Does])) motionNamed(motion);
        if (!row[Holds].empty()) enumNamed<DeskObjType>(row[Holds]);
        // The cell 1 -2 becomes x 1 and z -2, in metres before the scene is turned.
        Vec3 at{toFloat(place[0]), 0, toFloat(place[1])};
        for (auto& other : scenes_.back().figures)
            if (!row[Who].empty() && !other.who.empty() && distance(other.at, at) < Apart) throw std::invalid_argument("somebody stands closer than an arm's length to somebody else");
        scenes_.back().figures.push_back({people(row[Who]), at, row[Turn].empty() ? 0 : toFloat(row[Turn]), listIn(row[Does]), row[Holds], row[Thing]});
    }
    // Numbers and groups may be mixed, as in 7|children. Whoever is named twice stays in twice.
    std::vector<int> people(const std::string& cell) {
        std::vector<int> all;
        for (auto& word : listIn(cell)) {
            auto group = groups_.find(word);
            if (group == groups_.end()) all.push_back(toInt(word));
            else all.insert(all.end(), group->second.begin(), group->second.end());
        }
        return all;
    }

    std::vector<Company::Scene>             scenes_;
    std::map<std::string, std::vector<int>> groups_;
};

const std::vector<Company::Scene>& scenes() {
    static const auto all = Reader().read();
    return all;
}
const ReadAtStart table([] { scenes(); });
}

// The names are those that Reader lets through in the table; a place without a case of its own
// counts as town.
static std::string areaOf(Vec3 at) {
    if (!TownPlaces::here()) return "town";
    switch (TownPlaces::now().NowPlace(at, true, false)) {
    case CharaPlace::SchoolOut: return "school";
    case CharaPlace::SchoolGround: case CharaPlace::SchoolBaseBall: return "field";
    case CharaPlace::Yuenchi: return "park";
    case CharaPlace::Mizuumi: return "lake";
    case CharaPlace::Farm: return "farm";
    default: return "town";
    }
}

/// What one sees under one's feet: "grass", "sand", "soil" or "paving"; "water" where one would stand in it.
static std::string groundAt(Vec3 at) {
    float       highest = -1e9f;
    std::string found = "paving";
    // It goes by the drawn meshes, and of them by fixed ones named Ground, not by what Physics
    // would hit.
    for (Renderer* one : Present<Renderer>::all()) {
        auto* shape = componentAs<Shape>(one);
        if (!shape || !shape->fixed || !shape->mesh || shape->object()->name() != "Ground") continue;
        Bounds box = shape->bounds();
        if (at.x < box.low.x || at.x > box.high.x || at.z < box.low.z || at.z > box.high.z) continue;
        const Mesh& mesh = *shape->mesh;
        // Only the position is taken off, so these meshes must be neither turned nor scaled.
        Vec3        own = at - shape->object()->position();
        for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
            const Vertex &a = mesh.vertices[mesh.indices[i]], &b = mesh.vertices[mesh.indices[i + 1]], &c = mesh.vertices[mesh.indices[i + 2]];
            // Tells on which side of the edge from p to q the point lies, seen from above. Signs
            // alike for all three edges mean inside, whichever way round the triangle is: 2, 5, 1
            // is inside, 2, -1, 3 is not.
            auto  side = [&](Vec3 p, Vec3 q) { return (q.x - p.x) * (own.z - p.z) - (q.z - p.z) * (own.x - p.x); };
            float one = side(a.at, b.at), two = side(b.at, c.at), three = side(c.at, a.at);
            auto  layer = static_cast<Layer>(static_cast<int>(a.layer));
            bool  water = layer == Layer::Water;
            // Passes over triangles that are no higher than the best so far, more than .3 m above
            // the point, or beside it; the first corner stands for the height. Water counts up to
            // 6 m above, since one would stand under its surface.
            if (a.at.y <= highest || a.at.y > own.y + (water ? 6 : .3f) || (std::min({one, two, three}) < 0 && std::max({one, two, three}) > 0)) continue;
            if (water) return "water";
            highest = a.at.y;
            Colour colour = unpacked(a.colour);
            found = layer == Layer::Grass ? (colour.r > colour.g ? "soil" : "grass") : isSand(layer, colour) ? "sand" : "paving";
        }
    }
    return found;
}

// ---- Where there is room for one ----

static Vec3 middleOf(std::pair<int, int> square, float y) { return {(static_cast<float>(square.first) + .5f) * Side, y, (static_cast<float>(square.second) + .5f) * Side}; }

constexpr float Kerb = 4.6f;                           // metres from a lane's middle, and a step

static bool isOnStreet(Vec3 at, float wide = Kerb) {
    static const auto lanes = RoadNet::read().lanes;
    for (auto& lane : lanes)
        for (size_t i = 0; i + 1 < lane.line.size(); i++) {
            // Finds the nearest point on this piece of lane: share is how far along it lies, from
            // 0 to 1. The .01 keeps two equal points from dividing by zero.
            Vec3  way = flat(lane.line[i + 1] - lane.line[i]), to = flat(at - lane.line[i]);
            float share = clamp01(dot(to, way) / std::max(dot(way, way), .01f));
            if (length(to - way * share) < wide) return true;
        }
    return false;
}

/// Small children do not play there by themselves: a street, water or a step down is near.
static bool isByAnEdge(Vec3 at) {
    constexpr float play = 4, deep = .8f;              // metres
    constexpr int   ways = 8;
    for (int i = 0; i < ways; i++) {
        Vec3 there = at + Quat::angles(0, 360.f / ways * static_cast<float>(i), 0) * Forward * play;
        // The ray starts a metre up and reaches .8 m below the point; if it meets nothing, there
        // is a step down. Eight points on a circle of 4 m are tried.
        if (Footing::surfaceOver(there - Up * (deep / 2)) || !Physics::ray(there + Up, -Up, nullptr, 1 + deep)) return true;
    }
    return isOnStreet(at, Kerb + play);
}

static bool isSomebodyNear(Vec3 at) {
    constexpr float near = 7;                          // metres
    return std::ranges::any_of(everybody(), [&](auto& one) {
        // Whoever the player steers is left out here; isWherePlayerStands deals with the player at
        // a shorter distance.
        return one && one->object()->active() && distance(one->object()->position(), at) < near && !TownPlayer::Steers(*one->object());
    });
}

/// They come neither into the player nor right before the lens.
static bool isWherePlayerStands(Vec3 at) {
    constexpr float near = 3.6f;                       // metres: a scene is half as wide
    auto camera = TownCamera::now().mainCamera;
    return distance(flat(at), flat(TownPlayer::now().cPos)) < near || (camera && distance(flat(at), flat(camera->object()->position())) < near);
}

/// Whoever gets into what is parked there drives off ahead.
bool Company::isBeforeVehicle(Vec3 at) const {
    constexpr float ahead = 26, behind = 6, aside = 4.2f, storey = 3;  // metres
    return std::ranges::any_of(vehicles_, [&](auto& one) {
        if (!one || !one->object()->active()) return false;
        // In the vehicle's own axes, so the strip turns with it: 20 m ahead is refused, 10 m
        // behind is free.
        Vec3 own = one->object()->toLocal(at);
        return own.z > -behind && own.z < ahead && std::abs(own.x) < aside && std::abs(own.y) < storey;
    });
}

bool Company::isByFire(Vec3 at) const {
    constexpr float near = 6;                          // metres: a scene is half as wide
    return std::ranges::any_of(fires_, [&](auto& one) { return one && distance(one->object()->position(), at) < near; });
}

// Tries five spots in a square and leaves the first good one in at. On failure at may hold a
// rejected spot, so the result has to be looked at first.
bool Company::findRoom(Place place, Vec3* at) const {
    constexpr float above = 60, below = 85, level = .98f, off = .5f, free = 2.2f;      // metres
    constexpr int   tries = 5, ways = 8;
    Vec3 player = TownPlayer::now().cPos, here;
    if (!Navigation::nearest(player, 3, &here)) return false;
    for (int i = 0; i < tries; i++) {
        float dice = diceAt({static_cast<float>(place.first), static_cast<float>(i), static_cast<float>(place.second)}), other = diceAt({dice * 97, 3, 5});
        // For dice from 0 to 1 the spot stays within .15 to .85 of the square, 2.1 to 11.9 m of
        // 14. The ray starts 60 m above the player and ends 25 m below.
        Vec3  from{(static_cast<float>(place.first) + .15f + .7f * dice) * Side, player.y + above, (static_cast<float>(place.second) + .15f + .7f * other) * Side};
        RayHit floor;
        // A normal of .98 allows a slope of about 11 degrees.
        if (!Physics::ray(from, -Up, &floor, below) || floor.normal.y < level) continue;      // first met from above: no roof over it
        if (!Navigation::nearest(floor.point, off, at) || length(flat(*at - floor.point)) > off || isOnStreet(*at) || isWherePlayerStands(*at) || isSomebodyNear(*at) || isBeforeVehicle(*at) || isByFire(*at)) continue;
        bool open = true;
        for (int k = 0; k < ways && open; k++) open = !Navigation::ray(*at, *at + Quat::angles(0, 360.f / ways * static_cast<float>(k), 0) * Forward * free, nullptr);
        std::vector<Vec3> way;
        // Open ground behind a fence would pass so far; the path from the player shows that one
        // can get there.
        if (open && Navigation::path(here, *at, &way) == PathState::Complete) return true;
    }
    return false;
}

const Company::Scene* Company::choose(Vec3 at, float dice) const {
    auto   area = areaOf(at), ground = groundAt(at);
    float  time = TownHours::now().GameTime;
    std::vector<const Scene*> fitting, again;            // again: what is on elsewhere, too
    if (ground == "water") return nullptr;
    constexpr float wake = 6 * 3600, bedtime = 21 * 3600;
    bool   minded = isByAnEdge(at) || time < wake || time >= bedtime;          // small children are there only with somebody big
    for (auto& one : scenes()) {
        if (!one.span.holds(time) || !Sayings::isWeather(one.weather) || !holds(one.places, area) || !holds(one.ground, ground) || (minded && one.unminded)) continue;
        bool isOn = std::ranges::any_of(squares_, [&](auto& square) { return square.second.scene == &one; });
        (isOn ? again : fitting).push_back(&one);
    }
    if (fitting.empty()) fitting = std::move(again);
    // The .999 keeps the index in range for a dice of 1: with 4 scenes, 3.996 becomes 3.
    return fitting.empty() ? nullptr : fitting[static_cast<size_t>(dice * .999f * static_cast<float>(fitting.size()))];
}

// ---- They come and go ----

void Company::begin(Square& square, float turn) {
    Quat way = Quat::angles(0, turn, 0);
    auto all = object()->get<Bystanders>();
    for (auto& it : square.scene->figures) {
        if (!it.thing.empty()) {
            auto thing = copy(Resources::object(it.thing), object());
            // Place and direction both turn with the scene: what lies 2 m ahead of the middle in
            // the table lies 2 m to the side in a scene turned by 90 degrees, and faces 90 degrees
            // further, too.
            thing->setPose(square.at + way * it.at, Quat::angles(0, turn + it.turn, 0));
            square.things.push_back(thing);
        }
        if (it.who.empty()) continue;
        auto place = makeObject("Company", object());
        place->setPose(square.at + way * it.at, Quat::angles(0, turn + it.turn, 0));
        auto one = place->add<Bystander>();
        one->Who = it.who;
        one->Near = Gone;
        one->Does = it.does;
        one->Holds = it.holds;
        one->setHours(square.scene->hours);
        all->Join(one);
        square.people.push_back(one);
    }
}

// Bodies are sent off before their places are destroyed, since go needs both. Bystanders drops the
// places from its list by itself when their references have become empty.
void Company::end(Square& square) {
    for (auto& one : square.people) {
        if (!one) continue;
        if (one->Body) one->go();
        one->object()->destroy();
    }
    for (auto& thing : square.things)
        if (thing) thing->destroy();
}

/// Whoever comes sees friends side by side: one behind the other, they would seem to hold each other.
static float turnedTo(Vec3 viewer, const Company::Scene& scene, Vec3 at, float dice) {
    constexpr float most = 50;                         // degrees that chance may turn them, both ways together
    auto degrees = [](Vec3 way) { return std::atan2(way.x, way.z) * 180 / Pi; };
    Vec3 first, spread;
    bool alone = true;
    for (auto& one : scene.figures) {
        if (one.who.empty()) continue;
        if (std::exchange(alone, false)) first = one.at;
        if (length(one.at - first) > length(spread)) spread = one.at - first;
    }
    // A second chance out of the same dice: the digits behind the point after multiplying, so that
    // scene and turn do not go hand in hand.
    float chance = dice * 7919 - std::floor(dice * 7919);
    if (spread == Vec3{}) return chance * 360;
    // Turns the line between friends square to the view. Seen along 0 degrees, with a friend at
    // 30, the turn is 60 or -120, which puts that friend at 90 or -90; chance adds up to 25 either
    // way.
    return degrees(at - viewer) - degrees(spread) + (chance < .5f ? 90.f : -90.f) + (chance * 2 - std::floor(chance * 2) - .5f) * most;
}

/// Half of what they have with them would stand in the water.
static bool isInWater(const Company::Scene& scene, Vec3 at, float turn) {
    constexpr float wide = 1.1f;                       // metres: half a row of crates
    return std::ranges::any_of(scene.figures, [&](auto& it) {
        Vec3 own = at + Quat::angles(0, turn, 0) * it.at, side = Quat::angles(0, turn + it.turn, 0) * Right * wide;
        return !it.thing.empty() && (groundAt(own + side) == "water" || groundAt(own - side) == "water");
    });
}

void Company::settle(Place place) {
    // Makes the entry at once: if no room or scene is found it stays behind without a scene, and
    // the square counts as taken.
    Square& square = squares_[place];
    if (!findRoom(place, &square.at)) return;
    // The dice are fed with the spot, the day and the part of the day, in steps of 3 hours: 14:00
    // is in part 4.
    float hour = std::floor(TownHours::now().GameTime / (3 * 3600)), dice = diceAt(square.at + Vec3{0, hour, static_cast<float>(TownHours::now().day)});
    square.scene = choose(square.at, dice);
    if (!square.scene) return;
    float turn = turnedTo(TownPlayer::now().cPos, *square.scene, square.at, dice);
    if (isInWater(*square.scene, square.at, turn)) square.scene = nullptr;
    else begin(square, turn);
}

/// In the picture, and near enough to be noticed.
static bool isSeen(Vec3 at) {
    constexpr float far = 32, tall = 2;                // metres
    auto camera = TownCamera::now().mainCamera;
    return camera && distance(camera->object()->position(), at) < far && View(*camera).holds(at + Up * (tall / 2), tall);
}

// A scene that is over, by distance, hour or weather, waits until it is out of the picture; from
// Gone on it ends even if seen. Squares without a scene have only the distance to be over by.
void Company::leave() {
    Vec3  player = TownPlayer::now().cPos;
    float time = TownHours::now().GameTime;
    for (auto it = squares_.begin(); it != squares_.end();) {
        auto& [place, square] = *it;
        float away = distance(middleOf(place, player.y), player);
        bool  over = away > Left || (square.scene && !(square.scene->span.holds(time) && Sayings::isWeather(square.scene->weather)));
        if (away < Gone && (!over || isSeen(square.at))) {
            ++it;
            continue;
        }
        end(square);
        it = squares_.erase(it);
    }
}

static int peopleNear(Vec3 player) {
    return static_cast<int>(std::ranges::count_if(everybody(), [&](auto& one) { return one && one->object()->active() && distance(one->object()->position(), player) < Reach; }));
}

/// Those ahead come first: beside the picture, or so far away that nobody sees them come.
void Company::onStep() {
    constexpr float often = .15f, leap = 25, arriving = 6, ahead = .4f;            // seconds, metres, seconds, share of the way
    float now = static_cast<float>(Time::now());
    auto  camera = TownCamera::here() ? TownCamera::now().mainCamera : nullptr;
    if (!TownPlayer::here() || !camera || now < next_ || !object()->get<Bystanders>()) return;
    next_ = now + often;
    Vec3 player = TownPlayer::now().cPos, forward = normalised(flat(camera->object()->forward()));
    // More than 25 m between two looks is a jump to another place, not a walk. For 6 seconds after
    // it squares in the picture may be filled too, or the player would arrive in an empty town.
    if (distance(player, std::exchange(last_, player)) > leap) arrived_ = now + arriving;
    // Before the count of people, so that old scenes end even in a crowd.
    leave();
    if (peopleNear(player) >= Enough) return;
    if (now > looksAfter_) {
        // The search goes through the world, so its results are kept for 5 seconds; users of both
        // lists check for references that have become empty meanwhile.
        looksAfter_ = now + 5;
        vehicles_ = World::all<VehicleController>(true);
        fires_ = World::all<FirePos>(true);
    }

    constexpr int around = static_cast<int>(Reach / Side) + 1;
    int   x = static_cast<int>(std::floor(player.x / Side)), z = static_cast<int>(std::floor(player.z / Side));
    float nearest = 1e9f;
    Place next;
    for (int i = x - around; i <= x + around; i++)
        for (int k = z - around; k <= z + around; k++) {
            Vec3  middle = middleOf({i, k}, player.y), way = middle - player;
            // What lies ahead counts as nearer: 30 m straight ahead becomes 18, straight behind
            // 42. As the best must be below Reach, squares straight behind the player are used to
            // about 34 m.
            float away = length(way) - ahead * dot(way, forward);
            if (length(way) > Reach || away >= nearest || squares_.contains({i, k}) || (arrived_ < now && isSeen(middle))) continue;
            nearest = away;
            next = {i, k};
        }
    if (nearest < Reach) settle(next);
}
