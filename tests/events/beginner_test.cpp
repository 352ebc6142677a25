// Somebody plays the first race, game of tag and invasion with nothing but the keys, and no better than on a first day.
#include "combat/health.hpp"
#include "events/missions.hpp"
#include "events/ufo.hpp"
#include "events/ufo_ai.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/events/visit.hpp"
#include "town/town_camera.hpp"
#include "town/town_music.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_path_creator.hpp"
#include "traffic/agent_race_manager.hpp"
#include "traffic/agent_race_starter.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <iostream>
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
    float   health() const { return body().get<Health>()->m_CurrentHealth; }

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
    /// A fifth of a second of walking there.
    void stepTo(Vec3 goal) {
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
    }
    /// An arm's length before them, or what they are made of.
    bool touches(const Object& other) const {
        constexpr float arm = 1.1f;
        Vec3 chest = body().position() + Up * 1.1f, way = normalised(flat(other.position() - chest));
        RayHit hit;
        return distance(flat(other.position()), flat(chest)) < arm + .5f || (Physics::ray(chest, way, &hit, arm, ~0u, Triggers::Ignore, &body()) && hit.collider->object()->isBelow(&other));
    }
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
    it.go({-157, 8, -2}, 12, 3);
    tag.Answer(1, {});
    auto begun = Time::now();
    EXPECT_TRUE(it.walkTo(tag.Gate->position(), 30));
    EXPECT_TRUE(TrophyManager::Instance->OnigokoRunning);
    it.run(.5f);
    while (Time::now() - begun < 180 && !it.won(TrophyID::OnigokoLV1)) {
        Ref<Object> next;
        for (auto& bar : tag.Sobjs)
            if (bar && bar->active() && (!next || distance(bar->position(), it.body().position()) < distance(next->position(), it.body().position()))) next = bar;
        if (!next) break;
        if (!it.walkTo(next->position(), 40, .4f)) std::cout << "cannot reach " << next->position().x << " " << next->position().z << " from " << it.body().position().x << " " << it.body().position().z << "\n";
        it.run(.2f);
    }
    std::cout << "tag took " << Time::now() - begun << " s, health " << it.health() << "\n";
    EXPECT_TRUE(it.won(TrophyID::OnigokoLV1));
}

TEST(Beginner, WinsTheFirstInvasion) {
    Beginner it;
    auto& invasion = *UFOMissionManager::Instance;
    it.go({30, .2f, -100}, 12, 2);
    invasion.EventStart(1);
    auto begun = Time::now();
    double told = 0;
    int  falls = 0;
    bool up = true;
    while (Time::now() - begun < 600 && !it.won(TrophyID::UFOmissionStage1) && TrophyManager::Instance->UFOmission2Running) {
        bool alive = it.body().get<Health>()->IsAlive();
        falls += up && !alive;
        up = alive;
        Ref<Object> near;
        for (auto& one : TownMusic::now().EnemyObjs) {
            auto health = one ? one->get<Health>() : nullptr;
            if (!health || !one->active() || !health->IsAlive() || health->m_Invincible) continue;
            if (!near || distance(one->position(), it.body().position()) < distance(near->position(), it.body().position())) near = one;
        }
        if (Time::now() - told > 10) {
            told = Time::now();
            std::cout << "after " << Time::now() - begun << " s: health " << it.health() << ", falls " << falls << ", " << TownMusic::now().EnemyObjs.size() << " enemies";
            if (near) std::cout << ", nearest " << near->name() << " with " << near->get<Health>()->m_CurrentHealth << " at " << distance(near->position(), it.body().position()) << " m, " << near->position().y - it.body().position().y << " up";
            std::cout << "\n" << std::flush;
        }
        if (!near) {
            it.hold({});
            it.run(.2f);
        } else if (!it.touches(*near)) {
            it.stepTo(near->position());
        } else {
            it.hold(it.towards(near->position()));
            it.run(.1f);
            it.hold({});
            it.tap("J", .3f);
        }
    }
    std::cout << "the invasion took " << Time::now() - begun << " s, falls " << falls << ", health " << it.health() << "\n";
    EXPECT_TRUE(it.won(TrophyID::UFOmissionStage1));
}

TEST(Beginner, FinishesARace) {
    Beginner it;
    auto& start = *World::first<AgentRaceStarter>();
    auto& board = *start.object()->get<AgentRaceManager>();
    auto& course = *start.object()->get<AgentPathCreator>();
    auto  box = World::find("Race_Player");
    auto  car = World::find("Car_SportsCar1");
    car->setPose(box->position() - box->forward() * 12 + Up * .1f, box->rotation());
    it.go(car->position() + car->right() * 2, 12, .5f);
    auto ability = it.body().get<DriveOmbraVehicle>();
    ability->m_VehicleController = car->get<VehicleController>();
    ASSERT_TRUE(TownPlayer::now().m_CharacterController->TryStartAbility(ability));
    it.run(1);
    for (double end = Time::now() + 30; Time::now() < end && dot(box->position() - car->position(), box->forward()) > 2;) {
        float left = dot(box->position() - car->position(), box->forward()), speed = length(car->get<Body>()->velocity());
        it.hold({speed > left * .5f + .5f ? "S" : "W"});
        it.run(.1f);
    }
    it.hold({"Space"});
    it.run(1);
    it.hold({});
    ASSERT_TRUE(it.runUntil([&] { return start.phase == AgentRaceStarter::Phase::Racing; }, 14)) << distance(car->position(), box->position());
    auto   begun = Time::now();
    double told = 0;
    float  stuck = 0;
    while (start.phase == AgentRaceStarter::Phase::Racing && Time::now() - begun < 420) {
        float speed = length(flat(car->get<Body>()->velocity()));
        float here = course.MetresTo(course.Nearest(car->position()));
        auto  turn = [&](float metres) {
            Vec3 way = normalised(flat(course.at(here + metres) - car->position()));
            return degrees(std::atan2(dot(way, car->right()), dot(way, car->forward())));
        };
        float ahead = turn(8 + speed * .6f), bend = std::abs(turn(15 + speed * 1.8f));
        std::set<std::string> keys;
        if (ahead > 4) keys.insert("D");
        if (ahead < -4) keys.insert("A");
        float wanted = bend > 40 ? 7 : bend > 20 ? 12 : 22;
        if (speed < wanted) keys.insert("W");
        if (speed > wanted + 4) keys.insert("S");
        stuck = speed < 1 ? stuck + .2f : 0;
        if (stuck > 1.5f) {                            // back off, and round it
            std::cout << "backs off at " << here << "\n" << std::flush;
            it.hold({"S", ahead > 0 ? "A" : "D"});
            it.run(2);
            stuck = 0;
            continue;
        }
        it.hold(keys);
        it.run(.2f);
        if (Time::now() - told > 15) {
            told = Time::now();
            std::cout << "after " << Time::now() - begun << " s: lap " << board.GetTheLapNumber() << ", place " << board.GetPositionInRaceHierarchy() << " of " << board.HowManyRacing() << ", " << speed * 3.6f << " km/h, at " << here << " of " << course.length()
                      << ", beside the road " << distance(flat(course.Nearest(car->position()).at), flat(car->position())) << "\n" << std::flush;
        }
    }
    std::cout << "the race took " << Time::now() - begun << " s, place " << board.GetPositionInRaceHierarchy() << "\n";
    EXPECT_TRUE(board.endScreenShown);
}
