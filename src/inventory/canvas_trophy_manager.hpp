#pragma once
#include "platform/component.hpp"

#include <string>

/// The list of trophies.
class CanvasTrophyManager : public Component {
public:
    static inline Ref<CanvasTrophyManager> Instance;

    void Show();

    void onWake() override { Instance = this; }
};

/// The banner of a new trophy.
class CanvasTrophyMessageManager : public Component {
public:
    static inline Ref<CanvasTrophyMessageManager> Instance;

    void Show(const std::string& text, float seconds);
    void Hide();

    void onWake() override { Instance = this; }
};
