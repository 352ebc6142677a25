/*
 * Hides the settings page as soon as it wakes, and sets its marks from what the player has reached
 * or unlocked. UnlockRedraw takes the play marks off the extra characters and then has
 * RefreshBulletMark look at the weapon shop. Both read the save state anew at each call, so they
 * belong after a change to it.
 */
#include "ui/canvas_game_setting_manager.hpp"

#include "inventory/trophy_manager.hpp"
#include "online/adverts.hpp"
#include "platform/object.hpp"
#include "save/save_game_manager.hpp"

static const Register<CanvasGameSettingManager> type("CanvasGameSettingManager", [](Fields<CanvasGameSettingManager>& it) {
    it.field("AdsMark_LottleBoy", &CanvasGameSettingManager::AdsMark_LottleBoy);
    it.field("AdsMark_LottleGirl", &CanvasGameSettingManager::AdsMark_LottleGirl);
    it.field("AdsMark_Cat", &CanvasGameSettingManager::AdsMark_Cat);
    it.field("MarkDown", &CanvasGameSettingManager::MarkDown);
    it.field("Mark_Dangan", &CanvasGameSettingManager::Mark_Dangan);
    it.field("BotangumiInsideWarp", &CanvasGameSettingManager::BotangumiInsideWarp);
});

void CanvasGameSettingManager::onWake() {
    Instance = this;
    object()->setActive(false);
}

void CanvasGameSettingManager::onStart() {
    auto trophies = TrophyManager::Instance;
    // Without a TrophyManager the mission counts as not done, and the object is hidden as well.
    if (BotangumiInsideWarp && !(trophies && trophies->MissionCheck(TrophyID::Event_Botangumi))) BotangumiInsideWarp->setActive(false);
}

void CanvasGameSettingManager::UnlockRedraw() {
    const Ref<Object> marks[] = {AdsMark_LottleBoy, AdsMark_LottleGirl, AdsMark_Cat};
    // The marks stand in the order of Unlock_Chara from index 2 on: AdsMark_Cat is marks[2] and
    // asks for Unlock_Chara[4]. Without an advert service all three lose their play mark.
    for (int extra = 0; extra < 3; ++extra)
        if (marks[extra] && (!AdsManager::HasService() || SaveGameManager::Unlock_Chara[size_t(extra) + 2]))
            if (auto button = marks[extra]->get<ButtonAdsPlay>()) button->SetPlayMark(false);
    RefreshBulletMark();
}

void CanvasGameSettingManager::RefreshBulletMark() {
    auto saves = SaveGameManager::Instance;
    // This only switches the mark on; a shop check that fails leaves it as it is.
    if (Mark_Dangan && saves && saves->CheckWeaponShop()) Mark_Dangan->setActive(true);
}
