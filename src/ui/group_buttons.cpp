// Buttons on the page of settings that leave whole groups of the town out, as "Boys: ON".
#include "events/gangs.hpp"
#include "platform/object.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "town/town_menus.hpp"
#include "town/town_places.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/toggle_setting.hpp"

/// The label is all that such a button remembers. Its own words may begin with "OFF".
static bool ToggleOnOffLabel(ButtonSetting& button) {
    ButtonSetting::PlayButtonSound();
    auto  text = button.object()->allInChildren<Text>(true).at(0);
    auto& words = text->text;
    // The last "OFF" counts, and not at the very start, where it belongs to the name. "Boys: ON"
    // becomes "Boys: OFF" and gives false; the next press turns it back and gives true.
    auto  off = words.rfind("OFF");
    bool  wasOff = off != std::string::npos && off > 0;
    if (wasOff) words.replace(off, 3, "ON");
    else if (auto on = words.rfind("ON"); on != std::string::npos) words.replace(on, 2, "OFF");
    // words is a reference into the text, so the label has changed by now, and Shown is given the
    // same wording.
    if (auto label = text->object()->get<ButtonONOFF>()) label->Shown = words;
    return wasOff;
}

// The label is switched first, and what it said before becomes the argument: a press on "Boys:
// OFF" calls CharaOff_Boys(true). With the method as a template argument, each row of the table
// gets a plain function of its own.
template<void (TownPlaces::*Switch)(bool)> static void flip(ButtonSetting& button) { (TownPlaces::now().*Switch)(ToggleOnOffLabel(button)); }

static const Calls<ButtonSetting> calls{
    {"OnClick_CharaBoysOFF", flip<&TownPlaces::CharaOff_Boys>},
    {"OnClick_CharaGirlsOFF", flip<&TownPlaces::CharaOff_Girls>},
    {"OnClick_CharaTeacherOFF", flip<&TownPlaces::CharaOff_Teachers>},
    {"OnClick_CharaClerkOFF", flip<&TownPlaces::CharaOff_Clerks>},
    {"OnClick_CharaPoliceOFF", flip<&TownPlaces::CharaOff_Police>},
    {"CharaEnemyOFF", flip<&TownPlaces::CharaOff_Enemy>},
    {"CharaPasserbyOFF", flip<&TownPlaces::CharaOff_Passerby>},
    {"OnClick_CarOFF", flip<&TownPlaces::CarOff>},
    {"JuninAllOFF", [](ButtonSetting&) {
        auto& town = TownPlaces::now();
        // False is what flip passes when a label goes from ON to OFF.
        town.CharaOff_Passerby(false);
        town.CharaOff_Teachers(false);
        town.CharaOff_Girls(false);
        town.CharaOff_Boys(false);
        town.CarOff(false);
        ButtonSetting::PlayButtonSound();
        TownMenus::now().SettingBack();
    }},
    {"OnClick_CharaOFF", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        // These take no state and no label is read, so a second press makes the same calls again.
        TownPlaces::now().CharaOff_MobAll();
        TownPlaces::now().CharaOff_OtherMain();
        if (auto gangs = YakuzaEventManager::Instance) gangs->DestroyAI();
    }},
};
