#pragma once
#include "platform/component.hpp"

#include <vector>

class Slider;
class Toggle;

/// The volumes and the language on a page of settings: shown as they are when it opens, kept when it closes.
class SoundAndLanguage : public Component {
public:
    std::vector<Ref<Slider>> Sliders;                  ///< music, effects, voices
    std::vector<Ref<Toggle>> LanguageToggles;          ///< English, Japanese, Chinese

    void onEnable() override;
    void onDisable() override;
};
