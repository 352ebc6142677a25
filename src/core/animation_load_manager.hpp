#pragma once
#include "platform/component.hpp"

#include <string>

class Animator;

/// Puts a clip that is loaded at run time into a character's animator while that goes on playing.
class AnimationLoadManager : public Component {
public:
    Ref<Animator> animator;
    std::string   clipFolder = "Animations/";
    static std::string lastClipName;

    void LoadAnimation(std::string clipName, std::string unused);
    void UnloadPreviousLoadAnimation();

    void onStart() override;

private:
    Routine LoadClipRoutine(std::string clipName);
};
