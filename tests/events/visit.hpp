#pragma once
#include "characters/character_status.hpp"
#include "core/system_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "tests/test_world.hpp"

/// The player in the whole town, wherever and whenever something happens.
struct Visit : TestWorld {
    Ref<SystemManager> town;

    Visit() {
        lookWithCameras();
        Scenes::load("Hollowmere");
        frames(3);
        town = SystemManager::Instance;
    }
    void go(Vec3 place, float hour = 12, float stay = 2.5f) {
        town->GameTime = hour * 3600;
        town->m_Character->get<RigidbodyCharacterController>()->SetPosition(place);
        run(stay);
    }
    /// Talks to them and takes that option.
    void ask(const Ref<Object>& who, int option) {
        town->m_CharacterStatus->GiveChara = who;
        town->ShowTalk();
        town->ChoiceSentakusi = option;
        run(0.5f);
    }
    static bool won(TrophyID trophy) { return TrophyManager::Instance->MissionCheck(trophy); }
};
