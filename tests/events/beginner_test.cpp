// Somebody plays the first game of tag, invasion and race and all pillow fights with nothing but the keys, and no better than on a first day.
#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/weapon_manager.hpp"
#include "events/dance_troupe.hpp"
#include "events/gangs.hpp"
#include "events/missions.hpp"
#include "events/shows.hpp"
#include "events/timed_events.hpp"
#include "events/ufo.hpp"
#include "inventory/inventory.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"
#include "tests/events/visit.hpp"
#include "town/town_camera.hpp"
#include "town/town_music.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_path_creator.hpp"
#include "traffic/agent_race_manager.hpp"
#include "traffic/agent_race_starter.hpp"
#include "traffic/checkpoint.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <deque>
#include <set>

namespace {
struct Beginner : Visit {
    std::set<std::string> fingers;                     ///< the keys they hold
    Ref<NavAgent>         eyes;                        ///< see which way leads on

    Beginner() {
        Time::setWantedRate(10);                       // whole physics steps all the same
        run(9);                                        // the town fills
        eyes = add<NavAgent>("Eyes");
        eyes->UpdatesPosition = eyes->UpdatesRotation = false;
    }
    ~Beginner() {
        hold({});
        Time::setWantedRate(30);
    }

    Object& body() const { return *TownPlayer::now().m_Character; }

    void hold(const std::set<std::string>& keys) {
        for (auto& key : fingers)
            if (!keys.contains(key)) TouchControls::keyUp(key);
        for (auto& key : keys)
            if (!fingers.contains(key)) TouchControls::keyDown(key);
        fingers = keys;
    }
    void tap(const char* key, float seconds = .1f) {
        TouchControls::keyDown(key);
        run(seconds);
        TouchControls::keyUp(key);
        frames(1);
    }
    /// The keys that lead there, as the picture shows it.
    std::set<std::string> towards(Vec3 goal) const {
        auto camera = TownCamera::now().mainCamera->object();
        Vec3 ahead = normalised(flat(camera->forward())), way = normalised(flat(goal - body().position()));
        float along = dot(ahead, way), aside = dot(Vec3{ahead.z, 0, -ahead.x}, way);
        std::set<std::string> keys;
        if (along > .38f) keys.insert("W");
        if (along < -.38f) keys.insert("S");
        if (aside > .38f) keys.insert("D");
        if (aside < -.38f) keys.insert("A");
        return keys;
    }
    /// A fifth of a second of walking there, or round what stands in the way.
    void stepTo(Vec3 goal) {
        constexpr float moves = .05f, aside = .6f;     // metres; seconds
        Vec3 from = body().position();
        eyes->setNextPosition(body().position());
        eyes->setDestination(goal);
        auto& corners = eyes->corners();
        Vec3  next = goal;
        for (auto& corner : corners)
            if (distance(flat(corner), flat(body().position())) > 1) {
                next = corner;
                break;
            }
        hold(towards(next));
        run(.2f);
        hangs = distance(from, body().position()) < moves ? hangs + 1 : 0;
        if (hangs < 5) return;
        hold({"S", ++turns % 2 ? "A" : "D"});
        run(aside);
        hangs = 0;
    }
    /// An arm's length before them, or what they are made of.
    bool touches(const Object& other) const {
        constexpr float arm = 1.1f;
        Vec3 chest = body().position() + Up * 1.1f, way = normalised(flat(other.position() - chest));
        RayHit hit;
        return distance(flat(other.position()), flat(chest)) < arm + .8f || (Physics::ray(chest, way, &hit, arm, ~0u, Triggers::Ignore, &body()) && hit.collider->object()->isBelow(&other));
    }
    Ref<Object> nearest(const std::vector<Ref<Object>>& things) const {
        Ref<Object> found;
        auto away = [&](const Ref<Object>& thing) { return distance(thing->position(), body().position()); };
        for (auto& one : things)
            if (one && one->active() && (!found || away(one) < away(found))) found = one;
        return found;
    }
    int hangs = 0, turns = 0;                        // steps that led nowhere; how often it went round something
    bool walkTo(Vec3 goal, float patience, float near = .8f) {
        for (double end = Time::now() + patience; distance(flat(body().position()), flat(goal)) > near; stepTo(goal))
            if (Time::now() > end) {
                hold({});
                return false;
            }
        hold({});
        return true;
    }
};
}

TEST(Beginner, WinsTheGameOfTag) {
    Beginner it;
    auto& tag = *KinkaiManager::Instance;
    it.go({-157, 8, -2}, 12, 3);                       // before the green teddy
    tag.Answer(1, {});
    EXPECT_TRUE(it.walkTo(tag.Gate->position(), 30));
    it.run(.5f);
    while (auto bar = it.nearest(tag.Sobjs)) {
        ASSERT_TRUE(it.walkTo(bar->position(), 40, .4f)) << "cannot get to " << bar->position().x << " " << bar->position().z;
        it.run(.2f);
    }
    EXPECT_TRUE(it.won(TrophyID::OnigokoLV1));
}

/// With bare hands, and two cakes from the shop.
static bool winsFirstInvasion(uint64_t day) {
    constexpr float patience = 420, tired = 40, cake = 30;
    int cakes = 2;
    Beginner it;
    it.go({30, .2f, -100}, 12, 2);
    Chance::seed(day);
    auto health = it.body().get<Health>();
    UFOMissionManager::Instance->EventStart(1);
    for (double end = Time::now() + patience; Time::now() < end && health->IsAlive() && !it.won(TrophyID::UFOmissionStage1);) {
        std::vector<Ref<Object>> hurtable;
        for (auto& one : TownMusic::now().EnemyObjs)
            if (auto foe = one ? one->get<Health>() : nullptr; foe && foe->IsAlive() && !foe->m_Invincible) hurtable.push_back(one);
        auto near = it.nearest(hurtable);
        if (near && !it.touches(*near)) {
            it.stepTo(near->position());
            continue;
        }
        it.hold(near ? it.towards(near->position()) : std::set<std::string>());
        it.run(.1f);
        it.hold({});
        if (near) it.tap("J", .3f);
        if (health->IsAlive() && health->m_CurrentHealth < tired && cakes-- > 0) health->Heal(cake);
    }
    return it.won(TrophyID::UFOmissionStage1);
}

TEST(Beginner, WinsTheFirstInvasionAtTheSecondTryAtTheLatest) { EXPECT_TRUE(winsFirstInvasion(2) || winsFirstInvasion(3)); }

// ---- Pillow fights ----

namespace {
/// Where one is, when, and with whom.
struct Scuffle {
    const char* name;
    TrophyID    trophy;
    Vec3        from;
    float       hour;
    bool        hammer;                                ///< they have been upstairs in the gang's house
    std::vector<Ref<Object>> (*opponents)();
    void (*begin)() = [] {};
};

void PrintTo(const Scuffle& it, std::ostream* out) { *out << it.name; }

std::vector<Ref<Object>> guestsOf(const TimedEvent& event, TrophyID trophy) {
    std::vector<Ref<Object>> all;
    for (size_t i = 0; i < event.Guests.size(); i++)
        if (event.Cast[i].Trophy == trophy && event.Guests[i]) all.push_back(event.Guests[i]->active() ? event.Guests[i] : event.Cast[i].Figure);      // it sleeps
    return all;
}

const Scuffle scuffles[] = {
    {"boxers", TrophyID::KickBox, {-26, 1, 36}, 12, false, [] { auto& all = KickBoxingManager::Instance->Members; return std::vector<Ref<Object>>(all.begin(), all.end()); }},
    {"robbers", TrophyID::GoutouLV1, {20, .1f, -60}, 12, false, [] { return GoutouManager::Instance->SpawnedEnemies; }, [] { GoutouManager::Instance->EventStart(1); }},
    {"dancers", TrophyID::BlackSheckerLV1, {-165, 7.9f, 62}, 12, true, [] { return BlackSheckersManager::Instance->EnemyObj; }},
    {"barbecue", TrophyID::Event_PartyPeople, {45, -5, -250}, 18, true, [] { return guestsOf(*BeachBBQManager::Instance, TrophyID::Event_PartyPeople); }},
    {"bears", TrophyID::Event_TeddyShowClear, {-103.5f, 8.8f, -79}, 20, true, [] { return Event_TeddyShowBegin::Instance->Teddies; }},
    {"skeletons", TrophyID::Event_Gaikotu, {70, 4.1f, 94}, 21, true, [] { return guestsOf(*HoneoManager::Instance, TrophyID::Event_Gaikotu); }},
};
}

/// Walks up to the nearest one and strikes at a child's pace, and eats a cake when she is tired.
static bool wins(const Scuffle& it, uint64_t day) {
    constexpr float patience = 300, tired = 40, cake = 30;
    int cakes = 2;
    Beginner she;
    she.go(it.from, it.hour, 6);
    Chance::seed(day);
    auto health = she.body().get<Health>();
    if (it.hammer) {
        auto bag = she.body().get<Inventory>();
        bag->PickupItem(WeaponManager::Instance->Katana->m_ID, 1, false, true);
        bag->EquipItem(WeaponManager::Instance->Katana);
    }
    it.begin();
    for (double end = Time::now() + patience; Time::now() < end && health->IsAlive() && !she.won(it.trophy);) {
        auto up = it.opponents();
        std::erase_if(up, [](auto& one) { return !one || isDown(*one); });
        auto near = isDown(she.body()) ? nullptr : she.nearest(up);
        if (near && !she.touches(*near)) {
            she.stepTo(near->position());
            continue;
        }
        she.hold(near ? she.towards(near->position()) : std::set<std::string>());
        she.run(.1f);
        she.hold({});
        if (near) she.tap("J", .3f);
        if (health->IsAlive() && health->m_CurrentHealth < tired && cakes-- > 0) health->Heal(cake);
    }
    return she.won(it.trophy);
}

class PillowFights : public testing::TestWithParam<Scuffle> {};
TEST_P(PillowFights, AreWonByABeginnerOnAnyDay) {
    for (uint64_t day : {1, 2}) EXPECT_TRUE(wins(GetParam(), day)) << "day " << day;
}
INSTANTIATE_TEST_SUITE_P(Beginner, PillowFights, testing::ValuesIn(scuffles), [](auto& it) { return std::string(it.param.name); });

/// In the first car that stands about, never faster than 80, and slower before bends.
TEST(Beginner, WinsARace) {
    constexpr float patience = 400;
    Beginner it;
    auto& race = *World::first<AgentRaceStarter>();
    auto& course = *race.object()->get<AgentPathCreator>();
    auto  box = World::find("Race_Player"), car = World::find("CompactCar (White");
    car->setPose(box->position() - box->forward() * 12 + Up * .1f, box->rotation());
    it.go(car->position() + car->right() * 2, 12, .5f);
    auto drives = it.body().get<DriveOmbraVehicle>();
    drives->m_VehicleController = car->get<VehicleController>();
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(drives));
    auto speed = [&] { return length(flat(car->get<Body>()->velocity())); };
    auto left = [&] { return dot(box->position() - car->position(), box->forward()); };
    for (double end = Time::now() + 30; Time::now() < end && left() > 2; it.run(.1f)) it.hold({speed() > left() * .5f + .5f ? "S" : "W"});
    it.hold({"Space"});
    ASSERT_TRUE(it.runUntil([&] { return race.phase == AgentRaceStarter::Phase::Racing; }, 14)) << "who stops in the box takes part";

    float stuck = 0;
    for (double end = Time::now() + patience; race.phase == AgentRaceStarter::Phase::Racing && Time::now() < end;) {
        float here = course.MetresTo(course.Nearest(car->position()));
        auto  turnTo = [&](float metres) {
            Vec3 way = normalised(flat(course.at(here + metres) - car->position()));
            return degrees(std::atan2(dot(way, car->right()), dot(way, car->forward())));
        };
        float ahead = turnTo(8 + speed() * .6f), bend = std::abs(turnTo(15 + speed() * 1.8f)), wanted = bend > 40 ? 7 : bend > 20 ? 12 : 22;
        stuck = speed() < 1 ? stuck + .2f : 0;
        bool backsOff = stuck > 1.5f;
        if (backsOff) stuck = 0;
        std::set<std::string> keys;
        if (std::abs(ahead) > 4) keys.insert((ahead > 0) != backsOff ? "D" : "A");
        if (backsOff || speed() > wanted + 4) keys.insert("S");
        else if (speed() < wanted) keys.insert("W");
        it.hold(keys);
        it.run(backsOff ? 2 : .2f);
    }
    auto& result = *race.object()->get<AgentRaceManager>();
    EXPECT_TRUE(result.endScreenShown);
    EXPECT_EQ(result.GetPositionInRaceHierarchy(), 1);
}

/// One thumb pulls the wheel from its middle, the other one has the pedals.
static void pullWheel(float share) {
    auto spot = World::first<TouchWheel>()->spot();
    Vec2 middle = spot.frame.toScreen(spot.size / 2);
    middle.y = static_cast<float>(Screen::height()) - middle.y;
    if (Touches::now().empty()) Touches::begin(0, middle);
    Touches::move(0, middle + Vec2{std::clamp(share, -1.f, 1.f) * spot.size.x / 2, 0});
}

/// In the car that waits there, always at full gas, after the yellow arrow as it pointed half a second ago.
static int placeAfterTheArrow(bool byWheel) {
    constexpr float  patience = 400, notices = 5, sharp = 35, careful = 14, fullLock = 40;     // seconds; degrees; metres a second
    constexpr size_t late = 5;                         // tenths of a second
    Beginner it;
    auto& race = *World::first<AgentRaceStarter>();
    auto& result = *race.object()->get<AgentRaceManager>();
    it.go(World::find("Warp_Race")->position(), 12, 1);
    it.tap("E");
    if (!it.runUntil([&] { return race.phase == AgentRaceStarter::Phase::Racing; }, 20)) return 0;
    auto  car = TownVehicles::now().m_Vehicle->object();
    std::deque<float> seen;                            // degrees to the right
    for (double end = Time::now() + patience; !result.endScreenShown && Time::now() < end; it.run(.1f)) {
        Vec3 way = race.object()->inChildren<CheckpointController>()->Arrow->forward();
        seen.push_back(degrees(std::atan2(dot(way, car->right()), dot(way, car->forward()))));
        if (seen.size() > late) seen.pop_front();
        float aside = seen.front();
        bool  brakes = std::abs(aside) > sharp && length(car->get<Body>()->velocity()) > careful;
        std::set<std::string> keys{brakes ? "S" : "W"};
        if (byWheel) pullWheel(aside / fullLock);
        else if (std::abs(aside) > notices) keys.insert(aside > 0 ? "D" : "A");
        it.hold(keys);
    }
    Touches::end(0);
    return result.endScreenShown ? result.GetPositionInRaceHierarchy() : 0;
}

static void expectAmongTheFirst(int place) {
    EXPECT_GE(place, 1) << "never arrives";
    EXPECT_LE(place, 3);
}
TEST(Beginner, IsAmongTheFirstInTheLentCarByKeys) { expectAmongTheFirst(placeAfterTheArrow(false)); }
TEST(Beginner, IsAmongTheFirstInTheLentCarByItsWheel) { expectAmongTheFirst(placeAfterTheArrow(true)); }
