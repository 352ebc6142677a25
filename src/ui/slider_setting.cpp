/*
 * Puts each movement of a slider into the SoundManager's volumes, without saving it.
 */
#include "ui/slider_setting.hpp"

#include "music/sound_manager.hpp"
#include "ui/calls.hpp"

static const Register<SliderSetting> type("SliderSetting");

// The member pointer picks the volume, so the handlers share one order: SetLevels comes after the
// new value is in place.
static void set(float SoundVolume::*kind, float value) {
    auto sounds = SoundManager::Instance();
    sounds->volume.*kind = value;
    sounds->SetLevels();
}

static const Calls<SliderSetting> volumes{
    {"OnSlideBGM", [](SliderSetting&, float value) {
        set(&SoundVolume::bgm, value);
        if (value > 0) SoundManager::Instance()->volume.mute = false;
    }},
    {"OnSlideSE", [](SliderSetting&, float value) { set(&SoundVolume::se, value); }},
    {"OnSlideVoice", [](SliderSetting&, float value) { set(&SoundVolume::voice, value); }},
};
