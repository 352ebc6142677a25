#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <memory>
#include <string>

struct Material;

/// The one way to change scenes: dark, load, clear again. One fader serves the whole run.
class FadeManager : public Component {
public:
    Ref<Object>               CanvasObj;                       ///< shows the circle wipe
    std::shared_ptr<Material> TransitionCirclMaterial;
    Colour fadeColor{0, 0, 0, 1};
    float  fadeAlpha = 0, circleValue = 0;
    bool   isFading = false, circleBusy = false;

    static Ref<FadeManager> Instance();                        ///< none, with a log line, when no scene holds one
    void LoadScene(const std::string& scene, float interval);
    void StartFadeCircle(bool FadeIN, float time);

    void onWake() override;
    void onLateStep() override;

private:
    Routine FadeAndLoadRoutine(std::string scene, float interval);
    Routine CircleWipeRoutine(bool FadeIN);

    static Ref<FadeManager> instance;
    std::string             lastSceneName;
};
