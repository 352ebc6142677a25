/*
 * Draws the town from above, as a large map that the player opens and a small one during missions.
 * Both share TownMap, which puts the camera over the player and keeps a pool of marks for each
 * group of people. The large one is laid out once, in Show: first the view is chosen, then the
 * marks are placed in it, and last the names are fitted around the marks. The small one lays out
 * its camera and marks again on every second late step.
 */
#include "ui/map_camera.hpp"

#include "combat/condition.hpp"
#include "core/invoker.hpp"
#include "core/localize.hpp"
#include "events/timed_event.hpp"
#include "npc/chair_manager.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/character_status.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "town/quarter.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_memory.hpp"
#include "town/town_menus.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_popularity.hpp"

#include <array>

// Seen from above, the player's arrow at 90 lies over the marks at 80, and both are below the
// camera at 100.
constexpr float CameraHeight = 100, PlayerMarkHeight = 90, MarkHeight = 80;    // metres above whom they belong to
constexpr int   FewEnemies = 20;

template<class Map> static void describe(Fields<Map>& it) {
    it.field("MarkEnemy", &Map::MarkEnemy);
    it.field("MarkGreen", &Map::MarkGreen);
    it.field("MarkGoal", &Map::MarkGoal);
    it.field("MarkParent", &Map::MarkParent);
    it.field("MapCanvas", &Map::MapCanvas);
}
static const Register<MapCamera> mapType("MapCamera", [](Fields<MapCamera>& it) {
    describe(it);
    it.field("MarkHeart", &MapCamera::MarkHeart);
    it.field("MarkEnemyRunaway", &MapCamera::MarkEnemyRunaway);
    it.field("Names", &MapCamera::Names);
    it.field("You", &MapCamera::You);
});
static const Register<MapCameraEvent> eventMapType("MapCameraEvent", describe<MapCameraEvent>);
static const Register<MapName> nameType("MapName", [](Fields<MapName>& it) {
    it.field("At", &MapName::At);
    it.field("Hours", &MapName::Hours);
    it.field("Event", &MapName::Event);
    it.field("SchoolDays", &MapName::SchoolDays);
    it.field("OwnSeat", &MapName::OwnSeat);
    it.field("OwnClub", &MapName::OwnClub);
});

// Called from onWake, after Instance is set, so both maps start closed and can still be found.
void TownMap::close() {
    object()->setActive(false);
    show(MapCanvas, false);
}

void TownMap::placeCamera() {
    auto& player = *TownPlayer::now().m_Character;
    // Only the position follows the player; the map does not turn with them, their arrow does.
    object()->setPosition(player.position() + Up * CameraHeight);
    if (!MarkGreen) return;
    MarkGreen->setPosition(player.position() + Up * PlayerMarkHeight);
    MarkGreen->setRotation(player.rotation());
}

void TownMap::mark(List<Ref<Object>>& marks, const List<Ref<Object>>& people, const Ref<Object>& sign) {
    // MarkCount is the next free place in the pool. With 3 marks and 5 people, one of them gone,
    // three marks are used again and one is copied; with 2 people the third mark is destroyed.
    MarkCount = 0;
    for (auto& one : people) {
        if (!one) continue;
        if (MarkCount == marks.size()) marks.add(copy(sign, MarkParent));
        auto& mark = marks[MarkCount++];
        mark->setActive(true);
        mark->setPosition(one->position() + Up * MarkHeight);
        mark->setLocalAngles({0, 180, 0});
        // Size is left to MarkParent, which showQuarter scales with the height of the view.
        mark->setLocalScale(Ones);
    }
    while (marks.size() > MarkCount) {
        // Removing moves the rest down, so the same index is right each time.
        marks[MarkCount]->destroy();
        marks.removeAt(MarkCount);
    }
}

void TownMap::markAttackers() {
    mark(EnemyMarks, at(TownMusic::now().BattleObj, TownPlayer::now().m_CharaNum).Objects, MarkEnemy);
}

void TownMap::markGoals() {
    // Goals is shared by both maps, and a goal that is inactive now is taken off the list for
    // good, not merely left unmarked.
    std::erase_if(Goals.items(), [](auto& one) { return !one || !one->active(); });
    if (MarkGoal) mark(GoalMarks, Goals, MarkGoal);
}

// ---- The map that the player opens ----

void MapCamera::Show(bool on) {
    TownMenus::now().SousaCanvasActive(!on);
    cover(on);
    show(object(), on);
    show(MapCanvas, on);
    if (!on) return Time::setScale(1);

    TownMusic::now().BattleCheckBGM();
    placeCamera();
    // Before the marks, because it scales MarkParent, and a parent that is scaled later would
    // shift marks already placed.
    showQuarter();
    markAttackers();
    markEnemies();
    markGoals();
    mark(BestFriendMarks, at(TownPopularity::now().BestFriendObj, TownPlayer::now().m_CharaNum).Objects, MarkHeart);
    // Last, since names keep clear of the marks placed above.
    writeNames();
    // The town's memory may be gone when the delay ends, hence the second look.
    if (TownMemory::now().FreeMemoryFlag) Invoker::InvokeDelayed([] { if (TownMemory::here()) TownMemory::now().MemoryFreeInvoke(); }, 0.01f);
}

/// What else is written on the screen: speech, notices, what a mission counts, who is where in a race.
void MapCamera::cover(bool on) {
    // What an earlier opening hid is given back first, so two openings in a row lose nothing, and
    // closing needs no more than this.
    for (auto& canvas : covered_)
        if (canvas) canvas->setEnabled(true);
    covered_.clear();
    if (!on) return;
    auto map = MapCanvas ? MapCanvas->get<Canvas>() : Ref<Canvas>();
    // Strictly lower: the map's own canvas and others of its order stay.
    for (auto& canvas : Canvas::all())
        if (map && canvas->order < map->order) covered_.push_back(canvas);
    for (auto& canvas : covered_) canvas->setEnabled(false);
}

/// Whom or what a mission sends the player to, wherever that is.
static Ref<Object> nextGoal(Vec3 player) {
    Ref<Object> nearest;
    for (auto* all : {&TownMusic::now().EnemyObjs, &TownMap::Goals})
        for (auto& one : *all)
            if (one && one->active() && !knockedOut(one) && (!nearest || distance(one->position(), player) < distance(nearest->position(), player))) nearest = one;
    return nearest;
}

/// At the edge of a quarter it is the one that the player looks at. What is too large for one map is shown round them, as far as it goes,
/// but whom they look for is on it with them.
void MapCamera::showQuarter() {
    constexpr float least = 260, most = 380, margin = 22;              // metres from its lower edge to its upper one
    constexpr float ahead = 24;                        // across the street: who stands before the gate sees the school
    auto lens = object()->find("Lens");
    auto camera = lens ? lens->get<Camera>() : Ref<Camera>();
    if (!camera) return;
    Vec3 player = TownPlayer::now().m_Character->position();
    // The second coordinate of these flat points is the town's z.
    Vec2  middle{player.x, player.z};
    float high = least;
    constexpr float mark = 8;                          // their arrow stays on the map
    auto eye = TownCamera::now().mainCamera;           // not their nose: whoever stepped aside still sees the gate
    auto quarter = quarterAt(player + normalised(flat((eye ? eye->object() : TownPlayer::now().m_Character.get())->forward())) * ahead);
    if (!quarter) quarter = quarterAt(player);
    if (quarter) {
        // Stretched to hold the player and 8 metres around them, as they may stand outside the
        // quarter they look at.
        quarter->low = {std::min(quarter->low.x, player.x - mark), std::min(quarter->low.y, player.z - mark)};
        quarter->high = {std::max(quarter->high.x, player.x + mark), std::max(quarter->high.y, player.z + mark)};
        // A quarter 300 metres deep gives 300 + 44 = 344; one of 200 is raised to 260 and one of
        // 400 held at 380.
        high = std::clamp(quarter->high.y - quarter->low.y + 2 * margin, least, most);
        float wide = high * camera->size().x / camera->size().y;
        auto  within = [](float at, float low, float far, float shown) {
            // Keeps the view inside the area. From -22 to 222 with 200 shown, the middle stays
            // between 78 and 122, so a player at 10 gets 78. If more is shown than there is, both
            // limits meet and the area is centred.
            float half = std::min(shown, far - low) / 2;
            return std::clamp(at, low + half, far - half);
        };
        middle = {within(middle.x, quarter->low.x - margin, quarter->high.x + margin, wide), within(middle.y, quarter->low.y - margin, quarter->high.y + margin, high)};
    }
    if (auto goal = nextGoal(player)) {
        constexpr float room = 1.6f;                   // times the way there: the edges belong to buttons
        Vec3  to = goal->position(), way = to - player;
        float ratio = camera->size().x / camera->size().y, half = high / 2 - margin;
        // A goal out of view, or within the margin of its edge, moves the middle halfway to it.
        // 300 metres along z then need 480, which may exceed most, and each end lies at 150 of the
        // 240 on its side.
        if (std::abs(to.x - middle.x) > half * ratio || std::abs(to.z - middle.y) > half) {
            middle = {(player.x + to.x) / 2, (player.z + to.z) / 2};
            high = std::max({least, std::abs(way.z) * room, std::abs(way.x) * room / ratio});
        }
    }
    float above = lens->position().y - player.y;
    lens->setPosition({middle.x, lens->position().y, middle.y});
    // The lens keeps its height and the angle does the zooming: 200 metres up, a view of 260 needs
    // 2 * atan(130 / 200), about 66 degrees.
    camera->fieldOfView = degrees(2 * std::atan(high / 2 / above));
    if (MarkParent) MarkParent->setLocalScale(Ones * (high / least));              // marks are seen from any height
    placeCamera();                                     // the player's own, too
}

static Ref<SitObject> ownSeat() {
    auto chairs = ChairManager::Instance;
    auto who = TownPlayer::now().m_CharacterStatus;
    return chairs && who ? chairs->IDCheck(who->ID, RoomType::Classroom) : Ref<SitObject>();
}

static Ref<Object> ownClub() {
    auto school = StudentManager::Instance;
    return school ? school->ClubPlace(*TownPlayer::now().m_Character) : Ref<Object>();
}

bool MapName::isOn() const {
    // What is checked here lets place() and tellWay use the seat or club without asking again, so
    // call them only for a name that is on.
    if ((OwnSeat && !ownSeat()) || (OwnClub && !ownClub())) return false;
    if (SchoolDays && TownHours::now().week == 0) return false;
    auto event = Event ? Event->get<TimedEvent>() : Ref<TimedEvent>();
    // An event with a TimedEvent decides alone; Hours count only without one.
    return event ? event->isOn() : Hours.areNow();
}

Vec3 MapName::place() const { return OwnSeat ? ownSeat()->object()->position() : OwnClub ? ownClub()->position() : At; }

static Area onScreen(const Object& piece) {
    auto spot = piece.get<Place>()->spot();
    Vec2 low = spot.frame.toScreen({0, 0}), high = spot.frame.toScreen(spot.size);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// And the way there, on its second line.
static void tellWay(const Object& plate) {
    // ChairManager and the player's status are used unchecked, because isOn() has already found a
    // seat through them.
    if (auto text = plate.inChildren<Text>())
        text->text = Localize::FindKey("Your class") + '\n' + ChairManager::Instance->WayTo(TownPlayer::now().m_CharacterStatus->ID, RoomType::Classroom);
}

/// Where there is no room for all, the earlier rows of their table stay; the own class and club step aside, and so do all for a mark.
void MapCamera::writeNames() {
    constexpr float step = 6;                          // metres
    constexpr int   most = 10;
    auto camera = object()->inChildren<Camera>(true);
    if (!camera || !Names || !You) return;
    auto put = [&](Object& name, Vec3 where) {
        Vec3 at = camera->toScreen(where);
        name.get<Place>()->putOnScreen({at.x, at.y});
    };
    put(*You, TownPlayer::now().m_Character->position());
    auto  mark = camera->toScreen(TownPlayer::now().m_Character->position());
    float half = 22 * Canvas::unit();
    // The camera counts y from the opposite edge to the interface, so it is taken from the
    // screen's height: on a screen 1080 high, 300 becomes 780.
    std::vector<Area> taken{{mark.x - half, Canvas::wholeScreen().clip.h - mark.y - half, 2 * half, 2 * half}};
    for (auto& piece : MapCanvas->children())
        if (piece != Names && piece->name() != "Frame") taken.push_back(onScreen(*piece));
    // Kept apart from taken, because a name covered by a mark may step aside, while other names
    // covered by a plate or button may not.
    std::vector<Area> marks;
    for (auto* all : {&EnemyMarks, &RunawayMarks, &GoalMarks, &BestFriendMarks})
        for (auto& one : *all) {
            Vec3  spot = camera->toScreen(one->position());
            float room = 14 * Canvas::unit();
            marks.push_back({spot.x - room, Canvas::wholeScreen().clip.h - spot.y - room, 2 * room, 2 * room});
        }
    for (auto& name : Names->allInChildren<MapName>(true)) {
        auto& plate = *name->object();
        plate.setActive(name->isOn());
        if (!plate.active()) continue;
        if (name->OwnSeat) tellWay(plate);
        // The text may just have changed, and fits() needs the plate's new size.
        plate.get<Snug>()->measure();
        Area area;
        auto covers = [&](const std::vector<Area>& others) {
            return std::ranges::any_of(others, [&](auto& other) { return common(area, other).w > 0 && common(area, other).h > 0; });
        };
        auto fits = [&](Vec3 where) {
            put(plate, where);
            area = onScreen(plate);
            // The whole plate must be on the screen; edges that merely touch do not count as
            // covering.
            return common(area, Canvas::wholeScreen().clip) == area && !covers(taken) && !covers(marks);
        };
        Vec3 at = name->place();
        Vec3 away{at.x < TownPlayer::now().m_Character->position().x ? -step : step, 0, 0}, up{0, 0, step};
        // covers(marks) looks at the area that fits(at) has just left, so the order of these two
        // matters.
        bool free = fits(at), stepsAside = !free && (name->OwnSeat || name->OwnClub || covers(marks));
        // Tries 6 to 54 metres, at each distance first away from the player, then up, then down.
        // The search stops at the first fit, so area is that of the place found.
        for (int steps = 1; !free && stepsAside && steps < most; steps++)
            free = std::ranges::any_of(std::array{away, up, -up}, [&](Vec3 aside) { return fits(at + aside * static_cast<float>(steps)); });
        if (free) taken.push_back(area);
        else plate.setActive(false);
    }
}

/// Whoever was thrown about may lie far from where their body stands; a few are put right first.
void MapCamera::markEnemies() {
    auto& enemies = TownMusic::now().EnemyObjs;
    // RunawayMarks still holds the marks of the last opening: with 5 enemies now but 25 marks from
    // then, nobody is put right.
    if (std::max(enemies.size(), RunawayMarks.size()) < FewEnemies)
        for (auto& enemy : enemies)
            if (auto doll = enemy ? enemy->get<RagdollGenerater>() : Ref<RagdollGenerater>()) doll->HipTrmTo0();
    mark(RunawayMarks, enemies, MarkEnemyRunaway);
}

// ---- The small one of a mission ----

void MapCameraEvent::Show(bool on) {
    show(object(), on);
    show(MapCanvas, on);
    if (!on) return Time::setScale(1);
    RefreshPhase = 0;
    placeCamera();
    markAttackers();
    markGoals();
}

void MapCameraEvent::onLateStep() {
    // The player can be missing while a mission runs, and placeCamera uses them unchecked.
    if (RefreshPhase == 0 && TownPlayer::here() && TownPlayer::now().m_Character) {
        placeCamera();
        markAttackers();
        markGoals();
    }
    // Flips between 0 and 1 even when nothing was laid out; Show sets 0, so the next late step
    // lays out again.
    RefreshPhase = 1 - RefreshPhase;
}
