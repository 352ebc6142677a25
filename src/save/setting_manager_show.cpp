// How settings that were read reach the pages and the scene.
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "town/picture_quality.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_outfits.hpp"
#include "ui/setting_controls.hpp"
#include "ui/system_setting_manager.hpp"

// Outside the town there is no scene, so just the shadow, frame rate, view distance, texture
// switch and unlocked characters are dealt with; the rest needs the town's objects.
void SettingManager::LoadSystemExe() {
    ShadowONOFF(Shadow);
    Time::setWantedRate(Fps30limit ? 30 : 60);
    SystemSettingManager::SetFarClip(PictureQuality::DisplayDistance);
    if (auto scene = TownButtons::here()) {
        if (TownCamera::now().mainCamera)                 // the page may never have been opened
            TownCamera::now().mainCamera->farPlane = PictureQuality::DisplayDistance;
        // The method is called by its name, so renaming it means changing this text, too.
        if (!HairPhysics) later("ApplyHairPhysicsOff", 0.2f);
        scene->TouchRig_ChangeButtonVisible_Adventure();   // with the attack button as it is wanted
        // The pair holds copies, taken before the next call resets the originals; CameraSpeedSet
        // then puts them back.
        auto [x, y] = std::pair(SaveGameManager::CameraSpeedX, SaveGameManager::CameraSpeedY);
        TownCamera::now().TouchRig_LookJoySickONOFF(TownCamera::TouchRig_LookJoyStickON);      // which forgets the speeds
        TownCamera::now().CameraSpeedSet(x, y);
        TouchControls::keepFaint(UITransparent);
        // Hides and does not show: with the flag off, the interface stays as it is.
        if (HideUIFlag) TownMenus::now().HideUI(true);
        show(scene->TouchRig_ButtonCamera, CameraButton);
        show(scene->TouchRig_ButtonHelp, HelpButton);
        show(scene->TouchRig_ButtonRadar, RadarButton);
        scene->PoliceButtonVisible();
        show(scene->TouchRig_ButtonSave, SaveButton);
        scene->SetSmallButtonLayout();
        SettingSwitch::TellAll();
    }
    // Stands outside the block above because the switch belongs to the title, where there may be
    // no town.
    RefreshTextureToggle();
    LoadUnlockChara();
}

// Looks for the scene again, since it may have gone during the delay.
void SettingManager::ApplyHairPhysicsOff() {
    if (auto scene = TownOutfits::here()) scene->HairPhysicsONOFF(false, false);
}
