#pragma once
#include "inventory/trophy_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "tests/answer.hpp"
#include "tests/test_world.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_talk.hpp"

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
    /// Talks to them and taps that button.
    void ask(const Ref<Object>& who, const char* button) {
        TownPlayer::now().m_CharacterStatus->GiveChara = who;
        TownTalk::now().ShowTalk();
        tapInTalk(button);
        frames(2);
        if (Time::scale() > 0) run(.5f);               // else a page has opened
    }
    /// The same with whoever asks in turn.
    void ask(const Ref<Object>& who, int option) {
        TownPlayer::now().m_CharacterStatus->GiveChara = who;
        TownTalk::now().ShowTalk();
        if (option >= 0) tapAnswer(option);
        run(0.5f);
    }
    static bool won(TrophyID trophy) { return TrophyManager::Instance->MissionCheck(trophy); }
};
