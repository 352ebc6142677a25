/*
 * Keeps a scene loaded or unloaded according to whether the main camera is in the zone. Entering
 * and leaving only note what is wanted; Follow compares that with what is loaded and starts a
 * routine if they differ. While a routine runs, busy holds back a second one, and at its end it
 * calls Follow again to catch up.
 */
#include "zones/additive_scene_trigger.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/scenes.hpp"

static const Register<AdditiveSceneTrigger> type("AdditiveSceneTrigger", [](Fields<AdditiveSceneTrigger>& it) {
    it.field("SceneName", &AdditiveSceneTrigger::SceneName);
    it.field("Exit", &AdditiveSceneTrigger::Exit);
});

void AdditiveSceneTrigger::onTriggerEnter(const Contact& touch) {
    if (touch.other->object()->tag() != "MainCamera") return;
    wanted = true;
    Follow();
}

void AdditiveSceneTrigger::onTriggerLeave(const Contact& touch) {
    if (!Exit || !touch.other->isTrigger() || touch.other->object()->tag() != "MainCamera") return;
    wanted = false;
    Follow();
}

// The camera may turn round while a load is under way: what is wanted last is done when that has ended.
void AdditiveSceneTrigger::Follow() {
    if (busy || wanted == Scenes::isLoaded(SceneName)) return;
    start(wanted ? LoadSceneAdditiveRoutine() : UnloadSceneRoutine());
}

Routine AdditiveSceneTrigger::LoadSceneAdditiveRoutine() {
    busy = true;
    auto load = Scenes::loadInBackground(SceneName, true);
    while (!load->done()) co_await nextFrame();
    busy = false;
    loaded = !load->failed();
    // After a failed load the scene is still missing, so Follow would start the same load again at
    // once, without end.
    if (loaded) Follow();
}

Routine AdditiveSceneTrigger::UnloadSceneRoutine() {
    busy = true;
    auto unload = Scenes::unload(SceneName);
    while (!unload->done()) co_await nextFrame();
    busy = loaded = false;
    Follow();
}
