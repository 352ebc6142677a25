/*
 * Keeps the first instance across scenes and destroys any later one.
 */
#include "start/load_game_manager.hpp"

#include "platform/scenes.hpp"

static const Register<LoadGameManager> type("LoadGameManager");

void LoadGameManager::onWake() {
    if (Instance() != this) destroy();
    else Scenes::keep(object());
}
