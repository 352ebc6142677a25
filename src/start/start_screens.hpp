#pragma once
#include "platform/component.hpp"
#include "platform/device.hpp"

/// Writes the game's version into the text on its object.
class VersionGetText : public Component {
public:
    void onStep() override;                            ///< the language may change
};

/// Hides what a phone has no use for.
class HidebyOS : public Component {
public:
    bool ON = true;
    bool Android = !device().keyboard;                 ///< as any device that has only fingers

    void onWake() override;
};

/// Asks whether to leave the town for the title.
class CanvasBackToTitle : public Component {
public:
    static inline Ref<CanvasBackToTitle> Instance;

    void onWake() override;
};

/// Asks before the very first game how the player wants to look around.
class CanvasJoystickManager : public Component {
public:
    static inline Ref<CanvasJoystickManager> Instance;

    void onWake() override;
};
