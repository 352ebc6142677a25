#pragma once
#include "platform/component.hpp"

#include <string>

class AnimatorMonitor;

/// How a thing in hand is held, under every motion and for as long as it is there. It sits on the thing.
class HowHeld : public Component {
public:
    std::string UpperBody, RightArm;                   ///< what these parts of the body play; an empty one hangs as usual

    static void as(Object& thing, const std::string& upperBody, const std::string& rightArm);

    void onEnable() override;
    void onDisable() override;

private:
    Ref<AnimatorMonitor> by_;
};
