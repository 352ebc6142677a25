#pragma once
#include "characters/character_status.hpp"
#include "npc/character_ai.hpp"
#include "platform/physics.hpp"
#include "player/character_health.hpp"
#include "save/save_game_manager.hpp"
#include "tests/core/resting_town.hpp"
#include "tests/test_world.hpp"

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
