/*
 * Treats the position of a toggle below this object as its slot number. onEnable labels the
 * toggles and marks the slot in use, Choose remembers another, and SaveHere closes the page and
 * then hands the remembered slot to SaveGameManager.
 */
#include "ui/save_slot_page.hpp"

#include "core/localize.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/town_menus.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"

static const Register<SaveSlotPage> type("SaveSlotPage");
static const Calls<SaveSlotPage> buttons{
    {"Choose", &SaveSlotPage::Choose},
    {"SaveHere", &SaveSlotPage::SaveHere},
    {"Close", &SaveSlotPage::Close},
};

void SaveSlotPage::onEnable() {
    auto settings = SettingManager::Instance;
    if (!settings) return;
    int slot = 0;
    // Choose walks the same list with the same argument, so both count the slots alike.
    for (auto& toggle : object()->allInChildren<Toggle>(true)) {
        std::string who = settings->DescribeSlot(slot);
        toggle->object()->find("Text")->get<Text>()->text = who == SettingManager::EmptySlot ? Localize::FindButton("Empty slot") : who;
        // Silently, so that marking the slot does not run Choose with its sound.
        if (slot++ == settings->Slot) toggle->setSilently(true);
    }
    // Whatever was picked on an earlier visit and not saved is forgotten.
    chosen = settings->Slot;
}

void SaveSlotPage::Choose(bool on) {
    if (!on)
        return;                                // the one that was left
    ButtonSetting::PlayButtonSound();
    auto slots = object()->allInChildren<Toggle>(true);
    chosen = int(std::ranges::find_if(slots, &Toggle::isOn, &Ref<Toggle>::operator*) - slots.begin());
}

void SaveSlotPage::leave() {
    object()->setActive(false);
    if (auto menus = TownMenus::here()) menus->SousaCanvasActive(true);
}

void SaveSlotPage::SaveHere() {
    ButtonSetting::PlayButtonSoundEnter();
    leave();
    SaveGameManager::Instance->SaveInto(chosen);
}

void SaveSlotPage::Close() {
    ButtonSetting::PlayButtonSound();
    leave();
}
