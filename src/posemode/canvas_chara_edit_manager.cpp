/*
 * Ties the editing canvas to the life of its object. Waking publishes the instance, reads the
 * catalogue and makes room for the titles; from then on, switching the object on or off runs begin
 * and end, whoever does the switching. Closing therefore takes no more than setActive(false), as
 * onStart and onStep do it.
 */
#include "posemode/canvas_chara_edit_manager.hpp"

#include "platform/object.hpp"
#include "player/health.hpp"
#include "player/town_player.hpp"

static const Register<CanvasCharaEditManager> type("CanvasCharaEditManager");

void CanvasCharaEditManager::onWake() {
    Instance = this;
    readCatalogue();
    // Sized once, so that each index from 0 to MaxProps - 1 has a title to write to.
    PropsTitles.resize(MaxProps);
}

// It stood open so that everybody could find it.
void CanvasCharaEditManager::onStart() { object()->setActive(false); }

void CanvasCharaEditManager::onEnable() { begin(); }
void CanvasCharaEditManager::onDisable() { end(); }

void CanvasCharaEditManager::onStep() {
    auto player = TownPlayer::here() ? TownPlayer::now().m_Character : Ref<Object>();
    auto health = player ? player->get<Health>() : Ref<Health>();
    // Exactly 0 already closes the canvas. Without a player, or with one who has no Health, it
    // stays as it is.
    if (health && health->m_CurrentHealth <= 0) object()->setActive(false);      // no picture is worth that
}
