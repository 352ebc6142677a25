// What the buttons of the play screen do.
#include "town/system_manager.hpp"

#include "combat/condition.hpp"
#include "combat/impulse.hpp"
#include "core/localize.hpp"
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/canvas_trophy_manager.hpp"
#include "inventory/item_list_manager.hpp"
#include "inventory/trophy_manager.hpp"
#include "music/sound_manager.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/fly.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/device.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "save/setting_manager.hpp"
#include "talk/sentaku_kind.hpp"
#include "talk/shopping_trigger.hpp"
#include "ui/canvas_help_manager.hpp"
#include "ui/canvas_system_massage_manager.hpp"

#include <filesystem>
#include "ui/map_camera.hpp"
#include "ui/page.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

constexpr float TimePlus = 59;                 // game seconds
// TownCamera::SetDragThreshold takes values from 25 up as meant for lists and widens them on large
// screens, so a smaller number here would lose that.
constexpr int   ListDragThreshold = 25;        // pixels
// Time for a frame to be drawn without the controls before the picture is taken.
constexpr float PhotoDelay = .1f;

static bool pressed(const char* button) { return TouchControls::pressed(button); }
static bool released(const char* button) { return TouchControls::released(button); }

static void playSound(const char* name) {
    if (auto sound = SoundManager::Instance()) sound->PlaySe(name);
}

// The common condition for talking, the map, buying and the item list: there is a player, and it
// is not knocked out.
static bool isUp(const SystemManager& town) { return town.m_Character && !knockedOut(town.m_Character); }

static void hideShortLine() {
    if (auto line = CanvasSystemMassageManager::Instance) line->Hide();
}

// ---- Menus that pause the game ----

static void openTalk(SystemManager& town) {
    // The shopping choice is put away first, so that it does not stand beside the talk.
    if (auto shop = ShoppingSentakuManager::Instance) {
        shop->setEnabled(false);
        shop->object()->setActive(false);
    }
    Time::setScale(0);
    town.ShowTalk();
}

// The caller must have checked MapCamera::Instance, which is used here without a test.
static void openMap(SystemManager& town) {
    town.BattleCntAdd({}, true);
    town.PopCalcDelete();
    Time::setScale(0);
    MapCamera::Instance->Show(true);
    auto& now = Surroundings::now();
    // The fog setting has to be saved before it is switched off. FogBU holds just one value:
    // opening the map again before it is restored would overwrite it with false.
    town.FogBU = now.fog;
    now.fog = false;
    hideShortLine();
    town.MessageClose();
}

static void openSaveSlots(SystemManager& town) {
    Time::setScale(0);
    playSound("Crystal Reward TickS");
    if (!town.m_CanvasSelectSaveSlot) return;
    town.SousaCanvasActive(false);
    town.m_CanvasSelectSaveSlot->setActive(true);
    auto slots = town.m_CanvasSelectSaveSlot->allInChildren<Toggle>(true);
    auto settings = SettingManager::Instance;
    // Slot counts from 0, so Slot 2 marks the third toggle. A slot beyond the last toggle marks
    // nothing and leaves the page as it was.
    if (settings && settings->Slot < static_cast<int>(slots.size())) slots[static_cast<size_t>(settings->Slot)]->set(true);
}

static void chooseMission(SystemManager& town) {
    show(town.TouchRig_Mission, false);
    auto trophies = TrophyManager::Instance;
    auto done = [&](TrophyID level) { return trophies && trophies->MissionCheck(level); };
    // Level 3 asks for both earlier levels, so the list never has a gap and an entry's index is
    // its level minus one. With only GoutouLV2 done, the list is still just Level 1.
    std::vector<std::string> levels{Localize::FindKey("Level1")};
    if (done(TrophyID::GoutouLV1)) levels.push_back(Localize::FindKey("Level2"));
    if (done(TrophyID::GoutouLV1) && done(TrophyID::GoutouLV2)) levels.push_back(Localize::FindKey("Level3"));
    town.ShowSentakusi(Localize::FindKey("MISSION SELECT"), levels, {}, {}, SentakuKind::Goutou);
}

// ---- What acts at once ----

static void ringOrWail(SystemManager& town) {
    // A bike goes before a vehicle. The bicycle bell is tested on its own below, through
    // m_VehicleBase, so it does not depend on which of these two was found.
    if (town.m_Bike) town.m_Bike->SireONOFF();
    else if (town.m_Vehicle)
        if (auto effects = town.m_Vehicle->object()->get<VehicleTireEffects>()) effects->SireONOFF();
    if (auto bicycle = town.m_VehicleBase ? town.m_VehicleBase->object()->get<BicycleController>() : Ref<BicycleController>(); bicycle && bicycle->HasBellSound())
        bicycle->PlayBellSound();
}

static void switchWaterJet(SystemManager& town) {
    // The search has to reach inactive objects too: this function switches the jet's object off,
    // and the next press must find it again.
    auto jet = town.m_Vehicle ? town.m_Vehicle->object()->inChildren<ImpulseTrigger>(true) : Ref<ImpulseTrigger>();
    if (!jet) return;
    jet->object()->setActive(!jet->object()->activeSelf());
    if (jet->object()->activeSelf()) playSound("Water (2)");
}

static void steerFlight(SystemManager& town) {
    auto clone = town.BunshinObj ? town.BunshinObj->get<Fly>() : Ref<Fly>();
    // The clone gets the same input as the player, so both fly alike. Either may lack Fly and is
    // then passed over.
    for (auto fly : {town.m_Fly, clone}) {
        if (!fly) continue;
        if (TouchControls::held("Jump")) fly->Jump();
        else fly->JumpOFF();
        if (pressed("Boost")) fly->Boost(true);
    }
}

static void carry(SystemManager& town, bool shoulder) {
    // The flag becomes the number: 1 for the shoulder, 0 for the arms. CarryButtonVisible uses it
    // as an index, so it has to be called after this line.
    if (auto arms = town.m_Character->get<Carry>()) arms->AnimeNum = shoulder;
    town.CarryButtonVisible();
}

static void attackFromVehicle(SystemManager& town) {
    if (town.m_Bike) town.m_Bike->Attack();
    else if (town.m_Heli) town.m_Heli->Attack();
}

void TownButtons::OnScreenButtons() {
    auto& town = this->town();
    if (!town.m_Character) return;
    // Remembered before any button acts, so that the last line can tell a pause begun in this call
    // from one that was already there.
    bool ran = Time::scale() > 0;
    // An open page that takes the escape key itself goes first; otherwise one press would both
    // serve the page and open the menu.
    if (pressed("Setting") && !Page::takesEscape()) town.MenuPressed();
    if (pressed("Talk") && isUp(town) && !town.isWaitingSentaku && town.m_CharacterStatus && town.m_CharacterStatus->GiveChara) openTalk(town);
    if (pressed("Radar") && isUp(town) && !town.isWaitingSentaku) {
        if (MapCamera::Instance) openMap(town);
        else town.ShowGameSetting();                       // until there is a map: its list of places
    }
    if (auto help = CanvasHelpManager::Instance; help && pressed("Help")) {
        Time::setScale(0);
        help->Show();
        town.SousaCanvasActive(false);
        hideShortLine();
    }
    if (auto list = CanvasTrophyManager::Instance; list && released("Trophy")) {
        Time::setScale(0);
        // The wider threshold keeps a tap with a slightly moving finger from being taken for a
        // scroll.
        town.SetDragThreshold(ListDragThreshold);
        list->Show();
        town.SousaCanvasActive(false);
        hideShortLine();
    }
    if (released("TimePlus")) {
        // The clock jumps, so the slots are started over to catch up with it. From 32,350 one
        // press leads to 32,409, past the sushi shop's opening at 32,400, and the shop opens when
        // slot 7 comes round.
        town.GameTime += TimePlus;
        FrameSlots::FrameCnt = 0;
        town.AItime_UpdateFlagON();
    }
    if (pressed("Siren")) ringOrWail(town);
    if (pressed("WaterJet")) switchWaterJet(town);
    if (town.m_Fly && town.m_Fly->IsActive()) steerFlight(town);
    if (pressed("Buy") && isUp(town) && town.m_ShoppingTrigger) town.m_ShoppingTrigger->ShoppingCanvasShow();
    if (pressed("Camera")) TakePhoto();
    // At the wheel the press earns only a message. The else keeps the item list shut in that case.
    if (pressed("Item") && town.DriveModeNow) town.AddSystemMessage(Localize::FindMessage("Both hands on the wheel!"), 3);
    else if (pressed("Item") && isUp(town)) {
        town.MessageClose();
        if (auto list = ItemListManager::Instance) list->ShowCharacterItem(ItemAction::Use, true);
        hideShortLine();
    }
    if (pressed("Save")) openSaveSlots(town);
    if (town.m_CharacterStatus) {
        if (pressed("Put")) town.m_CharacterStatus->Put(false);
        if (pressed("Small")) town.m_CharacterStatus->ChangeSizeSmall();
        if (pressed("Big")) town.m_CharacterStatus->ChangeSizeBig(false);
    }
    if (pressed("ChangePose") && town.m_VehicleBase) town.m_Character->send("ChangeAnimeState", true);
    if (pressed("Mission")) chooseMission(town);
    if (pressed("Bunshin")) town.MakeClone();
    if (pressed("CarryShoulder")) carry(town, true);
    if (pressed("CarryArms")) carry(town, false);
    if (pressed("PoseMode")) {
        show(TouchRig_PoseMode, false);
        if (auto editor = CanvasCharaEditManager::Instance) editor->ShowAgain();
    }
    // Asked again here because the car set reads Attack_CarON only when it is applied, so the
    // button may still stand after the flag has changed.
    if (pressed("AttackCar") && town.Attack_CarON) attackFromVehicle(town);
    if (ran && Time::scale() == 0) playSound("itemmodesem");             // a menu has opened, by finger or by key
}

static Ref<Canvas> besidePicture;                              // a page that only hides: it is still open

/// The photograph shows what one sees beside it.
static void showBesidePicture(bool on) {
    // Without an open page there is nothing to hide, and the pictured share stays untouched.
    if (!besidePicture) return;
    auto camera = TownCamera::now().m_CameraController;
    // The || terms are taken together before the ?: applies. The full width, 1, is pictured when
    // the page comes back, when there is no camera controller, or when the view is not moved
    // aside. Only with the page hidden and the view aside is it the free share.
    device().pictured = on || !camera || camera->Aside == 0 ? 1 : EditOpening::freeShare();    // as long as the page lies there
    besidePicture->setEnabled(on);
}

void TownButtons::TakePhoto() {
    // A second press during the sequence would look up the page anew and start a second set of
    // timers.
    if (TakesPhoto) return;
    TakesPhoto = true;
    playSound("camerashutterm");
    town().SousaCanvasActive(false);
    // The page must be found before it is hidden, and is kept until PhotoTaken shows it again. The
    // steps are linked by method names given as strings, so a renamed method needs its string
    // changed too.
    auto page = Page::open();
    besidePicture = page ? page->get<Canvas>() : Ref<Canvas>();
    showBesidePicture(false);
    town().later("StartScreenShot", PhotoDelay);
}

void TownButtons::StartScreenShot() {
    // Set before the screenshot is asked for, so that even an immediate answer finds it. It
    // captures nothing and asks TownMessages::here(), since the answer may come when the town is
    // gone.
    device().onScreenshot = [](const std::string& file) {
        // Names the folder, not the file: for Pictures/Town/a.png the message ends in "Town".
        auto words = Localize::FindMessage("Photo saved:") + std::filesystem::path(file).parent_path().filename().string();
        if (!TownMessages::here()) return;
        if (besidePicture) TownMessages::now().AddSystemMessage(words, 5);           // else half of it would lie below the page
        else TownMessages::now().MessageAdd(words, 5);
    };
    device().shareScreenshot();
    town().later("PhotoTaken", 0.1f);
}

void TownButtons::PhotoTaken() {
    // Undoes TakePhoto: the lock is released, then the page with its full picture share and the
    // controls come back.
    TakesPhoto = false;
    showBesidePicture(true);
    town().SousaCanvasActive(true);
}

void TownButtons::SaveButtonCheck() {
    auto settings = SettingManager::Instance;
    // Missing settings count as wanting the button.
    if (TouchRig_ButtonSave && (!settings || settings->SaveButton)) TouchRig_ButtonSave->setActive(true);
}

