/*
 * Builds what the walking tests share: a yard with its ways, whole or bare people, points and
 * patrols. Yard sets the ground and blocks first and finds the ways after, then neighbour() puts
 * people in; mind() makes somebody who needs no yard, and patrol() sends either kind along a list
 * of points.
 */
#pragma once
#include "npc/character_ai.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "tests/test_world.hpp"
#include "tests/town/resting_town.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

/// A yard to walk in, with its ways found.
struct Yard {
    TestWorld town;

    explicit Yard(std::initializer_list<std::pair<Vec3, Vec3>> blocks = {}) {
        town.ground();
        for (auto& [at, size] : blocks) {
            auto block = makeObject("Block");
            // The position is the middle of the block, so one 2 high stands on the ground at y =
            // 1.
            block->setPosition(at);
            block->add<BoxCollider>()->setSize(size);
        }
        // Comes after the blocks, or the ways would lead through them.
        Navigation::build();
    }

    /// Somebody of the cast, with all that a body has.
    Ref<CharacterAI> neighbour(int id, Vec3 at = {}) { return town.make<CharacterAI>("Cast/" + std::to_string(id), at); }

    /// The player stands there; the clock rests.
    void player(Vec3 at) {
        restingTown(town);
        auto& player = TownPlayer::now();
        player.Mx = at.x;
        player.My = at.y;
        player.Mz = at.z;
        auto& places = TownPlaces::now();
        places.m_CharaPlace = places.NowPlace(at, false, false);
    }
};

/// Behaviour with hardly a body.
inline Ref<CharacterAI> mind(int id, Vec3 at = {}) {
    auto body = makeObject("Somebody");
    // Switched off until all parts are on and the ID is set, so that they wake up together.
    body->setActive(false);
    body->setPosition(at);
    body->add<Body>()->setKinematic(true);
    body->add<CharacterHealth>();
    body->add<CharacterStatus>()->ID = id;
    auto made = body->add<CharacterAI>();
    body->setActive(true);
    return made;
}

inline Ref<Object> point(Vec3 at, const char* name = "Point") {
    auto made = makeObject(name);
    made->setPosition(at);
    return made;
}

/// Sends somebody along these points.
inline void patrol(CharacterAI& who, List<Ref<Object>> points, PatrolMode mode, bool loop = false) {
    who.PatrolPoint = points;
    who.isPatrolMode = mode;
    who.PatrolLoop = loop;
    // The reset follows the new points and mode, and Patrol is switched on last.
    who.ResetPatrol();
    who.Patrol = true;
}
