#pragma once
#include "npc/character_ai.hpp"
#include "people/character_health.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "save/save_game_manager.hpp"
#include "tests/test_world.hpp"
#include "tests/town/resting_town.hpp"

/// Somebody who can feel and own things, without a look.
inline Ref<CharacterStatus> somebody(int id, const char* name = "Somebody") {
    auto body = makeObject(name);
    body->add<Body>()->setKinematic(true);
    body->add<CharacterHealth>();
    body->add<CharacterAI>();
    auto who = body->add<CharacterStatus>();
    who->ID = id;
    return who;
}

/// The clock, without the town and its notices.
inline Ref<SystemManager> clockOnly(TestWorld& town) {
    SaveGameManager::EventNotice = false;
    return restingTown(town);
}
