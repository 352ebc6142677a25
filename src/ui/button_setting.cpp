#include "ui/button_setting.hpp"

#include "music/sound_manager.hpp"

static void play(const char* sound) {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(sound);
}

void ButtonSetting::PlayButtonSound() { play("itemmodesem"); }
void ButtonSetting::PlayButtonSoundEnter() { play("se_button_enter"); }
void ButtonSetting::PlayButtonSoundBu() { play("buis"); }
