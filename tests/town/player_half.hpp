#pragma once
#include "people/character_status.hpp"
#include "platform/ui/images.hpp"
#include "tests/test_world.hpp"
#include "tests/town/resting_town.hpp"
#include "town/town_player.hpp"

/// The central manager with the controls and windows that a test asks for, steering a plain body.
struct PlayerHalf {
    TestWorld town;

    explicit PlayerHalf(const char* bodyName = "Girl") {
        restingTown(town);
        auto& player = TownPlayer::now();
        player.m_Character = body(bodyName);
        player.m_CharacterStatus = player.m_Character->get<CharacterStatus>();
    }

    static Ref<Object> body(const char* name, int id = -1) {
        auto made = makeObject(name);
        auto status = made->add<CharacterStatus>();
        status->Name = name;
        status->ID = id;
        return made;
    }

    /// Puts a new control or window into that field.
    template<class Side> Ref<Object> with(Ref<Object> Side::* field, const char* name = "Part") {
        auto made = makeObject(name);
        made->add<Place>();
        return Side::now().*field = made;
    }
    template<class Side> Ref<Text> withText(Ref<Text> Side::* field) { return Side::now().*field = makeObject("Text")->add<Text>(); }
};
