// The map's own buttons, and where they lead.
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/world.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_sky.hpp"
#include "ui/button_setting.hpp"
#include "ui/calls.hpp"
#include "ui/canvas_call_friend_manager.hpp"
#include "ui/map_camera.hpp"

// Handles the buttons of the open map, each of which clicks and then leaves through closeMap. That
// hides the map and turns the fog on again if FogBU asks for it.
static void closeMap() {
    if (auto map = MapCamera::Instance) map->Show(false);
    if (TownSky::now().FogBU) Surroundings::now().fog = true;
}

static const Calls<ButtonSetting> buttons{
    {"ButtonCloseRadar", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        closeMap();
    }},
    {"ShowCanvasCallFriend", [](ButtonSetting&) {
        ButtonSetting::PlayButtonSound();
        if (auto phone = CanvasCallFriendManager::Instance) phone->object()->setActive(true);
        TownMenus::now().SettingBack();
        closeMap();
        TownCamera::now().SetDragThreshold_ScrollView();
    }},
    {"ShowPlaces", [](ButtonSetting& button) {
        ButtonSetting::PlayButtonSound();
        TownMenus::now().SettingBack();
        closeMap();
        // This and the time scale have to follow closeMap: MapCamera::Show(false) brings the
        // controls back and sets time to 1, which would undo both.
        TownMenus::now().SousaCanvasActive(false);
        Time::setScale(0);
        show(button.trm, true);
    }},
};
