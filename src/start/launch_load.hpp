#pragma once
#include "platform/component.hpp"

class Slider;
class Text;

/// Loads the town and shows how far it is.
class LaunchLoad : public Component {
public:
    Ref<Object> loadUI;
    Ref<Slider> slider;
    Ref<Text>   NowLoadText, VerText;

    void onStart() override;

private:
    Routine LoadMainSceneRoutine();
};

/// Lets go of the town.
class LaunchSTART : public Component {
public:
    void OnTap();
};
