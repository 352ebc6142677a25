#pragma once
#include "platform/component.hpp"

#include <string>

/// Loads a scene on top while the camera is inside its area.
class AdditiveSceneTrigger : public Component {
public:
    std::string SceneName;
    bool        loaded = false;
    bool        Exit = true;                                   ///< leaving unloads it

    void onTriggerEnter(const Contact& touch) override;
    void onTriggerLeave(const Contact& touch) override;

private:
    Routine LoadSceneAdditiveRoutine();
    Routine UnloadSceneRoutine();
    void    Follow();

    bool wanted = false, busy = false;
};
