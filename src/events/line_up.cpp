/*
 * Brings a school class to marked places for a game and lets it go afterwards. lineUpClass returns
 * the pupils it has moved, and that same list is meant for sendBack, which empties it.
 */
#include "events/line_up.hpp"

#include "combat/health.hpp"
#include "npc/character_ai.hpp"
#include "npc/student_manager.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"

void standAt(const Ref<Object>& who, const Ref<Object>& place) {
    auto motor = who ? who->get<RigidbodyCharacterController>() : nullptr;
    if (!motor || !place) return;
    motor->SetPosition(place->position());
    motor->SetRotation(place->rotation());
}

std::vector<Ref<Object>> lineUpClass(int grade, int room, const std::vector<Ref<Object>>& places) {
    auto school = StudentManager::Instance;
    auto pupils = school ? school->GetStudentsObj(grade, room) : std::vector<Ref<Object>>();
    std::vector<Ref<Object>> came;
    // Pupil and place share an index, and index 0 is left out. If pupil 2 is missing, place 2
    // stays empty and pupil 3 still stands at place 3.
    for (size_t i = 1; i < places.size() && i < pupils.size(); i++) {
        auto motor = pupils[i] && pupils[i]->active() && !TownPlayer::Steers(*pupils[i]) ? pupils[i]->get<RigidbodyCharacterController>() : nullptr;
        if (!motor) continue;
        motor->TryStopAllAbilities(true);
        standAt(pupils[i], places[i]);
        came.push_back(pupils[i]);
    }
    return came;
}

/// Whoever has run from something that went off in the game, not from somebody.
static bool runsFromTheGame(const CharacterAI& who) {
    auto from = who.GetAttacker();
    return who.isMoveMode == MoveMode::Runaway && from && !from->get<Health>();
}

void sendBack(std::vector<Ref<Object>>& pupils) {
    auto town = TownHours::here();
    // The caller's list is emptied before the loop, which runs over the old contents; a second
    // call finds nobody.
    for (auto& one : std::exchange(pupils, {})) {
        if (auto mind = one ? one->get<CharacterAI>() : nullptr; mind && runsFromTheGame(*mind)) mind->ResetAI(true);
        // The ID serves as an index, and a negative one would turn into a huge number in the cast.
        if (auto status = one ? one->get<CharacterStatus>() : nullptr; town && status && status->ID > 0) town->AItimeUpdate.at(static_cast<size_t>(status->ID)) = true;
    }
}
