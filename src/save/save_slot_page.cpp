/*
 * Lets the player pick a save slot and save into it. Each Toggle below the page is a slot,
 * numbered from 0 in the order allInChildren returns; onEnable and Choose both count that way and
 * must agree. The choice lives in SettingManager, not in the page.
 */
#include "save/save_slot_page.hpp"

#include "core/localize.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "ui/button_setting.hpp"

static const Register<SaveSlotPage> type("SaveSlotPage", [](Fields<SaveSlotPage>& it) {
    it.handler("Choose", &SaveSlotPage::Choose);
    it.handler("SaveHere", &SaveSlotPage::SaveHere);
    it.handler("Close", &SaveSlotPage::Close);
});

void SaveSlotPage::onEnable() {
    auto settings = SettingManager::Instance;
    int  slot = 0;
    for (auto& toggle : object()->allInChildren<Toggle>(true)) {
        if (settings && toggle->object()->find("Empty"))
            toggle->object()->find("Empty")->setActive(!settings->StatusSaveDataExists(slot));
        // Set silently so that merely opening the page does not run Choose and its sound.
        if (settings && slot == settings->Slot)
            toggle->setSilently(true);
        ++slot;
    }
}

void SaveSlotPage::Choose(bool on) {
    if (!on)
        return;                                // the one that was left
    ButtonSetting::PlayButtonSound();
    auto slots = object()->allInChildren<Toggle>(true);
    // The position of the first toggle that is on becomes the slot, so exactly one should be on.
    SettingManager::Instance->Slot = int(std::ranges::find_if(slots, &Toggle::isOn, &Ref<Toggle>::operator*) - slots.begin());
}

void SaveSlotPage::SaveHere() {
    ButtonSetting::PlayButtonSoundEnter();
    object()->setActive(false);
    SaveGameManager::Instance->Save(true);
}

void SaveSlotPage::Close() {
    ButtonSetting::PlayButtonSound();
    object()->setActive(false);
    Time::setScale(1);
}
