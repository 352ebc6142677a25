/*
 * Registers the button component with its three fields by name, and holds the sounds and the
 * closing that the button tables share.
 */
#include "ui/button_setting.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "ui/calls.hpp"

static const Register<ButtonSetting> type("ButtonSetting", [](Fields<ButtonSetting>& it) {
    it.field("m_text", &ButtonSetting::m_text);
    it.field("trm", &ButtonSetting::trm);
    it.field("num", &ButtonSetting::num);
});
static const Calls<ButtonSetting> buttons{{"CloseThisWindow", &ButtonSetting::CloseThisWindow}};

static void play(const char* sound) {
    // Without a sound manager the press is just silent.
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(sound);
}

void ButtonSetting::PlayButtonSound() { play("itemmodesem"); }
void ButtonSetting::PlayButtonSoundEnter() { play("se_button_enter"); }
void ButtonSetting::PlayButtonSoundBu() { play("buis"); }

// The button must stand under a Canvas, whose whole object is switched off, not destroyed.
void ButtonSetting::CloseThisWindow() { object()->inParents<Canvas>()->object()->setActive(false); }
