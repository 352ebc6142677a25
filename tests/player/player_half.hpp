#pragma once
#include "characters/character_status.hpp"
#include "core/system_manager.hpp"
#include "platform/ui/images.hpp"
#include "tests/test_world.hpp"

/// The central manager with the controls and windows that a test asks for, steering a plain body.
struct PlayerHalf {
    TestWorld          town;
    Ref<SystemManager> game;

    explicit PlayerHalf(const char* bodyName = "Girl") {
        game = town.add<SystemManager>("SystemManager");
        game->setEnabled(false);                       // its frame wants a whole town
        SystemManager::Instance = game;
        game->m_Character = body(bodyName);
        game->m_CharacterStatus = game->m_Character->get<CharacterStatus>();
        game->SavedFixedDeltaTime = Time::physicsStep();
    }

    static Ref<Object> body(const char* name, int id = -1) {
        auto made = makeObject(name);
        auto status = made->add<CharacterStatus>();
        status->Name = name;
        status->ID = id;
        return made;
    }

    /// Puts a new control or window into that field.
    template<class Field> Ref<Object> with(Field field, const char* name = "Part") {
        auto made = makeObject(name);
        made->add<Place>();
        return game.get()->*field = made;
    }
    Ref<Text> withText(Ref<Text> SystemManager::* field) { return game.get()->*field = makeObject("Text")->add<Text>(); }
};
