#include "editor/canvas_chara_edit_manager.hpp"

#include "combat/condition.hpp"
#include "editor/keep_apart.hpp"
#include "platform/object.hpp"
#include "talk/sentaku_manager.hpp"
#include "town/town_buttons.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"

static const Register<CanvasCharaEditManager> type("CanvasCharaEditManager");

void CanvasCharaEditManager::onWake() {
    Instance = this;
    readCatalogue();
    PropsTitles.resize(MaxProps);
}

// It stood open so that everybody could find it.
void CanvasCharaEditManager::onStart() { object()->setActive(false); }

void CanvasCharaEditManager::onEnable() { begin(); }
void CanvasCharaEditManager::onDisable() { end(); }

/// A fall, or a page that took the controls away. What the editor itself asks does so too, and a layout is not left half-way.
static bool interrupted(const CanvasCharaEditManager& canvas) {
    if (!TownPlayer::here()) return false;
    if (knockedOut(TownPlayer::now().m_Character)) return true;
    auto& controls = TownMenus::now().m_CanvasUserController;
    bool  asks = SentakuManager::Instance && SentakuManager::Instance->enabled();
    return controls && !controls->activeSelf() && !asks && !canvas.isLoading && !TownButtons::now().TakesPhoto;
}

void CanvasCharaEditManager::onStep() {
    if (interrupted(*this)) return Leave();
    auto player = TownPlayer::here() && IgnoreON ? TownPlayer::now().m_Character : nullptr;
    if (player) slideApart(*player);
}
