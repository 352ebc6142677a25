#pragma once
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/events/visit.hpp"
#include "town/town_camera.hpp"

#include <set>

/// Somebody with nothing but the keys, and no better than on a first day.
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
            if (distance(flat(corner), flat(body().position())) > (Time::now() < careful ? .4f : 1)) {
                next = corner;
                break;
            }
        hold(towards(next));
        run(.2f);
        hangs = distance(from, body().position()) < moves ? hangs + 1 : 0;
        if (hangs > 0) careful = Time::now() + 3;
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
    int    hangs = 0, turns = 0;                     // steps that led nowhere; how often it went round something
    double careful = 0;                              // until then no corner is cut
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
