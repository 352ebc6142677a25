/*
 * Darkens the screen, loads a scene behind the cover and clears it again; a circle wipe runs apart
 * from that. LoadScene starts a routine that moves fadeAlpha over several frames, while onLateStep
 * hands the colour to Surroundings. isFading joins the two: once it is false the cover is clear,
 * whatever fadeAlpha says.
 */
#include "start/fade_manager.hpp"

#include "platform/log.hpp"
#include "platform/picture.hpp"
#include "platform/scenes.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "ui/show_error.hpp"

static const Register<FadeManager> type("FadeManager", [](Fields<FadeManager>& it) {
    it.field("CanvasObj", &FadeManager::CanvasObj);
    it.field("TransitionCirclMaterial", &FadeManager::TransitionCirclMaterial);
    it.field("fadeColor", &FadeManager::fadeColor);
});

Ref<FadeManager> FadeManager::instance;

Ref<FadeManager> FadeManager::Instance() {
    if (!instance) instance = World::first<FadeManager>();
    if (!instance) logError("FadeManageris nothing");
    return instance;
}

void FadeManager::onWake() {
    if (Instance() == this) return Scenes::keep(object());
    setEnabled(false);                                 // it would uncover the screen before it goes
    object()->destroy();
}

void FadeManager::LoadScene(const std::string& scene, float interval) {
    // A second request for the scene under way is dropped. The routine empties the name at its
    // end, so the same scene can be asked for again.
    if (scene == lastSceneName) return;
    lastSceneName = scene;
    start(FadeAndLoadRoutine(scene, interval));
}

// The name comes by value because the routine lives on after LoadScene's reference is gone.
Routine FadeManager::FadeAndLoadRoutine(std::string scene, float interval) {
    // An interval of 0 counts as fully dark at once, which avoids 0 / 0.
    auto share = [interval](float t) { return interval > 0 ? clamp01(t / interval) : 1; };
    isFading = true;
    for (float t = 0; t <= interval; t += Time::step()) {
        fadeAlpha = share(t);
        co_await nextFrame();
    }
    // Kept as text because a catch block cannot co_await, and the screen has to clear before the
    // message shows.
    std::string failure;
    try {
        auto load = Scenes::loadInBackground(scene);
        while (!load->done()) co_await nextFrame();
        failure = load->failure();
    } catch (const std::exception& missing) {
        failure = missing.what();
    }
    for (float t = 0; t <= interval; t += Time::step()) {
        fadeAlpha = 1 - share(t);
        co_await nextFrame();
    }
    // With an interval of 1 and steps of .4 the last share leaves .2 of cover; dropping the flag
    // takes it to 0.
    isFading = false;
    lastSceneName = "";
    if (!failure.empty()) ShowError(" " + scene, failure);
}

void FadeManager::onLateStep() {
    fadeColor.a = isFading ? fadeAlpha : 0;
    Surroundings::now().cover = fadeColor;
}

void FadeManager::StartFadeCircle(bool FadeIN, float) {
    circleValue = FadeIN ? 0 : 1;
    start(CircleWipeRoutine(FadeIN));
}

// About 40 frames for the whole way; where frames are slow, fewer.
Routine FadeManager::CircleWipeRoutine(bool FadeIN) {
    constexpr float Step = 0.025f, Longest = 1.34f;        // seconds
    if (circleBusy) co_return;
    circleBusy = true;
    auto show = [this] {
        if (TransitionCirclMaterial) TransitionCirclMaterial->setNumber("_Value", circleValue);
        if (auto iris = CanvasObj ? CanvasObj->inChildren<Iris>(true) : nullptr) iris->open = clamp01(circleValue);
    };
    // Drawn before the canvas goes on, or its first frame could show where the last wipe ended.
    show();
    if (CanvasObj) CanvasObj->setActive(true);
    while (FadeIN ? circleValue < 1 : circleValue > 0) {
        // Frames longer than .0335 s take bigger steps: at .067 s each step is .05, so the wipe
        // needs about 20 frames.
        float step = std::max(Step, Time::realStep() / Longest);
        circleValue += FadeIN ? step : -step;
        show();
        co_await nextFrame();
    }
    if (CanvasObj) CanvasObj->setActive(false);
    circleBusy = false;
}
