/*
 * Prepares the playable characters over several frames and then moves on to the launch scene.
 * onStep calls Step once a frame; an exception there makes it wait for the message to close, after
 * which it returns to the title.
 */
#include "start/load_game_launch.hpp"

#include "core/localize.hpp"
#include "looks/chara_make_manager.hpp"
#include "platform/object.hpp"
#include "platform/ui/images.hpp"
#include "start/fade_manager.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/show_error.hpp"

static const Register<LoadGameLaunch> type("LoadGameLaunch");

void LoadGameLaunch::onStep() {
    if (failed) {
        if (auto dialog = CanvasSerihuLongManager::Instance; dialog && dialog->active()) return;
        // Switched off here so that the title is asked for once.
        setEnabled(false);
        return FadeManager::Instance()->LoadScene("Title", 1);
    }
    try {
        Step();
    } catch (const std::exception& failure) {
        failed = true;
        ShowError(" LoadGameLaunch 0", failure.what());
    }
}

void LoadGameLaunch::Step() {
    // Counts up before the work, so a step that throws is not run again.
    switch (launchStep++) {
    case 0:
        if (auto text = object()->inChildren<Text>()) text->text = Localize::FindKey("Please wait...:") + Localize::FindKey("Creating avatars");
        break;
    case 1:
        CharaMakeManager::Instance->ChangeGender();
        break;
    case 2:
        CharaMakeManager::Instance->MakeTPC_Ready();
        FadeManager::Instance()->LoadScene("Launch", 0.1f);
        setEnabled(false);
    }
}
