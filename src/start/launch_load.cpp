/*
 * Loads the main scene in the background, fills a bar meanwhile and then lets the scene wake.
 * onStart begins one routine, which also readies vehicles while it waits. On failure it shows a
 * message, waits for that to be closed and goes back to the title through FadeManager.
 */
#include "start/launch_load.hpp"

#include "core/localize.hpp"
#include "platform/object.hpp"
#include "platform/resources.hpp"
#include "platform/scenes.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "start/fade_manager.hpp"
#include "start/version.hpp"
#include "ui/canvas_serihu_long_manager.hpp"
#include "ui/show_error.hpp"
#include "vehicles/car_manager.hpp"

static const char* const MainScene = "Hollowmere";

static const Register<LaunchLoad> type("LaunchLoad", [](Fields<LaunchLoad>& it) {
    it.field("loadUI", &LaunchLoad::loadUI);
    it.field("slider", &LaunchLoad::slider);
    it.field("NowLoadText", &LaunchLoad::NowLoadText);
    it.field("VerText", &LaunchLoad::VerText);
});
static const Register<LaunchSTART> startType("LaunchSTART", [](Fields<LaunchSTART>& it) { it.handler("OnTap", &LaunchSTART::OnTap); });

void LaunchSTART::OnTap() { Scenes::unload(MainScene); }

void LaunchLoad::onStart() {
    loadUI->setActive(true);
    VerText->text = std::string("Ver ") + GameVersion;
    start(LoadMainSceneRoutine());
}

// The town stands ready at 0.9 and waits there, so that the full bar is seen while it wakes.
Routine LaunchLoad::LoadMainSceneRoutine() {
    auto load = Scenes::loadInBackground(MainScene);
    // Set before the first wait, or the scene could wake as soon as it is read.
    load->allowActivation = false;
    for (size_t car = 0; !load->done() && slider->value() < 1; car++) {
        // Progress of .45 fills half the bar; .9 fills it, and the full bar ends the loop.
        slider->set(clamp01(load->progress() / 0.9f));
        // car counts frames, not cars, so it can run past the last one.
        World::guard(*this, "MakeReady", [&] { CarManager::MakeReady(car); });
        co_await nextFrame();
    }
    if (load->failed()) {
        ShowError(" " + std::string(MainScene), load->failure());
        if (auto town = object()->get<LaunchSTART>()) town->OnTap();       // nothing half loaded stays behind
        while (CanvasSerihuLongManager::Instance->active()) co_await nextFrame();      // until the player has read it
        co_return FadeManager::Instance()->LoadScene("Title", 1);
    }
    NowLoadText->text = Localize::FindKey("Load Complete");
    Resources::releaseUnused();
    // Gives the finished bar and its text a few frames on the screen before the town wakes.
    for (int frame = 0; frame < 3; frame++) co_await nextFrame();
    load->allowActivation = true;
    NowLoadText->text = Localize::FindKey("Please Wait...");
}
