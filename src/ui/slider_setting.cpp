#include "ui/slider_setting.hpp"

#include "music/sound_manager.hpp"
#include "platform/sound_source.hpp"

static const Register<SliderSetting> type("SliderSetting", [](Fields<SliderSetting>& it) {
    it.handler("OnSlideBGM", &SliderSetting::OnSlideBGM);
    it.handler("OnSlideSE", &SliderSetting::OnSlideSE);
    it.handler("OnSlideVoice", &SliderSetting::OnSlideVoice);
});

static void set(Level level, float& kept, float value) {
    SoundSource::mixer().setLevel(level, -80 * (1 - value));
    kept = value;
}

void SliderSetting::OnSlideBGM(float value) {
    auto& volume = SoundManager::Instance()->volume;
    set(Level::Music, volume.bgm, value);
    if (value > 0) volume.mute = false;
}

void SliderSetting::OnSlideSE(float value) { set(Level::Effects, SoundManager::Instance()->volume.se, value); }
void SliderSetting::OnSlideVoice(float value) { set(Level::Voices, SoundManager::Instance()->volume.voice, value); }
