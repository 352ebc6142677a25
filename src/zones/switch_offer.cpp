/*
 * Tells the town's prompts what the action button is for, or that it is free again, and plays the
 * sounds of switches.
 */
#include "zones/switch_offer.hpp"

#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "town/town_prompts.hpp"

void offerSwitch(ActionSwitchType kind) {
    auto& prompts = TownPrompts::now();
    prompts.ResetAbilityIndicatorShare();      // it is shown anew with this one's name
    prompts.Action_SwitchSelectON = true;
    prompts.actionSwitchType = kind;
}

void withdrawSwitch() {
    auto prompts = TownPrompts::here();
    // Prompts that are gone need no withdrawing, whereas an offer counts on them being there.
    if (!prompts) return;
    prompts->Action_SwitchSelectON = false;
    prompts->ResetAbilityIndicatorShare();
}

void playSwitchSound(const std::string& name) {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(name);
}
