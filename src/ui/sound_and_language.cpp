/*
 * Copies the volumes and the language into the controls without calling their handlers, and saves
 * both once when the page closes.
 */
#include "ui/sound_and_language.hpp"

#include "core/localize.hpp"
#include "music/sound_manager.hpp"
#include "platform/ui/controls.hpp"
#include "platform/world.hpp"

static const Register<SoundAndLanguage> type("SoundAndLanguage", [](Fields<SoundAndLanguage>& it) {
    it.field("Sliders", &SoundAndLanguage::Sliders);
    it.field("LanguageToggles", &SoundAndLanguage::LanguageToggles);
});

void SoundAndLanguage::onEnable() {
    if (auto sounds = World::first<SoundManager>()) {
        // In the order of Sliders, which are matched by position alone.
        const float volumes[]{sounds->volume.bgm, sounds->volume.se, sounds->volume.voice};
        for (size_t i = 0; i < Sliders.size(); ++i) Sliders[i]->setSilently(at(volumes, int(i)));
    }
    // The number of the language is the position of its toggle; without such a toggle none is
    // marked.
    if (auto now = size_t(Localize::CurrentLanguageKey); now < LanguageToggles.size()) LanguageToggles[now]->setSilently(true);
}

void SoundAndLanguage::onDisable() {
    Localize::SaveCurrentLanguage();
    if (auto sounds = World::first<SoundManager>()) sounds->SaveVolumeAll();
}
