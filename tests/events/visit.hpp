#pragma once
#include "characters/character_status.hpp"
#include "core/town_hours.hpp"
#include "inventory/trophy_manager.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/town_player.hpp"
#include "player/town_talk.hpp"
#include "tests/test_world.hpp"

/// The player in the whole town, wherever and whenever something happens.
struct Visit : TestWorld {
    Visit() {
        lookWithCameras();
        Scenes::load("Hollowmere");
        frames(3);
    }
    void go(Vec3 place, float hour = 12, float stay = 2.5f) {
        TownHours::now().GameTime = hour * 3600;
        TownPlayer::now().m_Character->get<RigidbodyCharacterController>()->SetPosition(place);
        run(stay);
    }
    /// Talks to them and takes that option.
    void ask(const Ref<Object>& who, int option) {
        TownPlayer::now().m_CharacterStatus->GiveChara = who;
        TownTalk::now().ShowTalk();
        TownTalk::now().ChoiceSentakusi = option;
        run(0.5f);
    }
    static bool won(TrophyID trophy) { return TrophyManager::Instance->MissionCheck(trophy); }
};
