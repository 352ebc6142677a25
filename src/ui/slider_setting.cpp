#include "ui/slider_setting.hpp"

#include "music/sound_manager.hpp"

static const Register<SliderSetting> type("SliderSetting", [](Fields<SliderSetting>& it) {
    it.handler("OnSlideBGM", &SliderSetting::OnSlideBGM);
    it.handler("OnSlideSE", &SliderSetting::OnSlideSE);
    it.handler("OnSlideVoice", &SliderSetting::OnSlideVoice);
});

static void set(float SoundVolume::*kind, float value) {
    auto sounds = SoundManager::Instance();
    sounds->volume.*kind = value;
    sounds->SetLevels();
}

void SliderSetting::OnSlideBGM(float value) {
    set(&SoundVolume::bgm, value);
    if (value > 0) SoundManager::Instance()->volume.mute = false;
}

void SliderSetting::OnSlideSE(float value) { set(&SoundVolume::se, value); }
void SliderSetting::OnSlideVoice(float value) { set(&SoundVolume::voice, value); }
