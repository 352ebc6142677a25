/*
 * Fits the touch controls to what the player's body is doing: walking, swimming, diving, riding or
 * lying dead. Each set hands lists of references to show and hide, which pass them on one by one
 * to the platform's own show. State is read through TownPlayer, TownVehicles and the settings at
 * the moment of the call, so a set has to be called again when that state changes. Layout is a
 * separate step: a table gives fixed places, then closeUp draws the visible buttons of a strip
 * together.
 */
#include "town/town_buttons.hpp"

#include "inventory/trophy_manager.hpp"
#include "looks/outfit_ability.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/fly.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "save/setting_manager.hpp"
#include "town/town_camera.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/police_manager.hpp"
#include "vehicles/car_ride.hpp"
#include "vehicles/riding_abilities.hpp"

#include <map>

// Which touch buttons stand on the screen, and where. A set only switches the buttons that it names; all others stay.

static void show(std::initializer_list<Ref<Object>> controls, bool on = true) {
    for (auto& control : controls) show(control, on);
}
static void hide(std::initializer_list<Ref<Object>> controls) { show(controls, false); }

// A vector does not convert to an initializer_list, so groups held in vectors need this loop.
static void showEach(const std::vector<Ref<Object>>& controls, bool on) {
    for (auto& control : controls) show({control}, on);
}

// An empty body counts as having no effect, so callers need not test for a player first.
static bool lets(const Ref<Object>& body, OutfitAbility::Effect effect) { return body && OutfitAbility::worn(*body, effect); }

// Shared by the walking set and the layout, so a changed size setting takes effect with either.
// Without settings the button has full size; the small one is three quarters of it, at the same
// place.
static void placeFireButton(const Ref<Object>& fire) {
    if (!fire) return;
    if (auto place = fire->get<Place>()) place->at = {-142, 152};
    bool small = SettingManager::Instance && SettingManager::Instance->SmallAttackButton;
    fire->setLocalScale(small ? Vec3{0.75f, 0.75f, 0.75f} : Vec3{1, 1, 1});
}

// Also the way back from a vehicle. Because sets leave unnamed buttons alone, whatever the car set
// can show must be hidden here, or it would stay on the screen of a walking player. Keep the two
// lists in step when a vehicle button is added.
void TownButtons::TouchRig_ChangeButtonVisible_Adventure() {
    auto& player = TownPlayer::now();
    TownCamera::now().TouchRig_LookActive(true);
    show({TouchRig_MoveJoyStick, TouchRig_ButtonZoom, TouchRig_ButtonJump, TouchRig_ButtonAction, TouchRig_ButtonJetPack,
          TouchRig_ButtonWeapon, TouchRig_ButtonWeaponR, TPCCanvas_RightHandWeapon});
    hide({TouchRig_ButtonDive, TouchRig_WheelControll, TouchRig_ButtonGasPedal, TouchRig_ButtonBrakePedal, TouchRig_Handbrake, TouchRig_ButtonHeliGasPedal,
          TouchRig_ButtonHeliBrakePedal, TouchRig_CarCameraChange, TouchRig_ButtonSiren, TouchRig_CarLight, TouchRig_HeliLight,
          TouchRig_WaterJet, TouchRig_AttackCar});
    show({TouchRig_Boost}, player.m_Fly && player.m_Fly->IsActive());
    if (lets(player.m_Character, OutfitAbility::RepairsCars)) showEach(TouchRig_ButtonRepairs, false);
    // The attack button shows unless settings exist and ask for it to be hidden.
    show({TouchRig_ButtonFire}, !(SettingManager::Instance && SettingManager::Instance->HideAttackButton));
    placeFireButton(TouchRig_ButtonFire);
}

void TownButtons::TouchRig_ChangeButtonVisible_Swim() {
    // Fire gone and dive present means that this set already stands, so repeated calls end here.
    // Coming up from a dive, both are gone, the test fails, and the dive button returns.
    if (!isShown(TouchRig_ButtonFire) && isShown(TouchRig_ButtonDive)) return;
    hide({TouchRig_ButtonFire, TouchRig_ButtonZoom, TouchRig_ButtonJump, TouchRig_ButtonJetPack, TouchRig_ButtonWeaponR});
    show({TouchRig_ButtonAction, TouchRig_ButtonDive});
}

void TownButtons::TouchRig_ChangeButtonVisible_Dive() {
    if (!isShown(TouchRig_ButtonFire) && !isShown(TouchRig_ButtonDive)) return;
    // Differs from the swimming set in taking away the dive button too, since the body is already
    // under water.
    hide({TouchRig_ButtonFire, TouchRig_ButtonZoom, TouchRig_ButtonJump, TouchRig_ButtonJetPack, TouchRig_ButtonWeaponR, TouchRig_ButtonDive});
    show({TouchRig_ButtonAction});
}

void TownButtons::TouchRig_ChangeButtonVisible_Car() {
    auto& player = TownPlayer::now();
    TownCamera::now().TouchRig_LookActive(true);
    hide({TouchRig_ButtonFire, TouchRig_ButtonZoom, TouchRig_ButtonJump, TouchRig_ButtonJetPack, TouchRig_ButtonWeaponR, TouchRig_Boost,
          TouchRig_ButtonWeapon, TPCCanvas_RightHandWeapon});          // the pedal lies where the list of weapons was
    show({TouchRig_ButtonAction, TouchRig_CarCameraChange});

    // Three cases come out of these two flags. DriveOmbraVehicle and RideBike give horn and
    // wheels, CarRide gives wheels without a horn, and anything else is taken for a flying
    // machine. On a bike, for example, the siren, wheel and pedals show, while the handbrake stays
    // hidden because it asks for DriveOmbraVehicle alone.
    bool hasHorn = does<DriveOmbraVehicle>(player.m_Character) || does<RideBike>(player.m_Character), onWheels = hasHorn || does<CarRide>(player.m_Character);
    show({TouchRig_ButtonSiren}, hasHorn);
    show({TouchRig_Handbrake}, does<DriveOmbraVehicle>(player.m_Character));
    show({TouchRig_WheelControll, TouchRig_ButtonGasPedal, TouchRig_ButtonBrakePedal}, onWheels);
    // The exact opposite of the line above, so there is always one way of steering on the screen
    // and never both.
    show({TouchRig_MoveJoyStick, TouchRig_ButtonHeliGasPedal, TouchRig_ButtonHeliBrakePedal, TouchRig_HeliLight}, !onWheels);
    show({TouchRig_AttackCar}, TownVehicles::now().Attack_CarON);
    if (lets(player.m_Character, OutfitAbility::RepairsCars)) showEach(TouchRig_ButtonRepairs, true);
}

// The walking set names each control hidden here, so calling it brings them back, the attack
// button subject to its setting.
void TownButtons::TouchRig_HideButtonOnDie() {
    TownCamera::now().TouchRig_LookActive(false);
    hide({TouchRig_MoveJoyStick, TouchRig_ButtonFire, TouchRig_ButtonZoom, TouchRig_ButtonJump, TouchRig_ButtonAction, TouchRig_ButtonJetPack,
          TouchRig_ButtonWeaponR, TPCCanvas_RightHandWeapon});
}

void TownButtons::TouchRig_ChangeButtonVisible_Buy(bool on) { show({TouchRig_ButtonBuy}, on); }
void TownButtons::TouchRig_ChangeButtonVisible_Camera(bool on) { show({TouchRig_ButtonCamera}, on); }

/// Buttons that players hide leave no gap, and no empty plate.
static void closeUp(const char* plate, std::initializer_list<Ref<Object>> buttons) {
    // With three buttons and a left edge L, the centres fall at L+24, L+88 and L+152, and the
    // plate is 48 + 64 * 2 = 176 wide. The last centre is then 24 from the right edge, as the
    // first is from the left. Plate and buttons must be measured from the same origin for this to
    // hold.
    constexpr float each = 64, rim = 48, first = 24;       // units
    auto all = TownMenus::now().TPC_Canvas;
    auto strip = all ? all->findBelow(plate) : Ref<Object>();
    if (!strip) return;
    auto  place = strip->get<Place>();
    static std::map<std::string, float> lefts;             // where each plate begins
    // try_emplace keeps the value of the first call for a plate and ignores later ones, so the
    // left edge stays put however often the width changes. It takes the plate's position to be its
    // centre.
    float left = lefts.try_emplace(plate, place->at.x - place->size.x / 2).first->second, at = left + first;
    int   shown = 0;
    for (auto& button : buttons) {
        // A hidden button uses up no step: without the radar, the trophy button moves into the
        // first place.
        if (!isShown(button)) continue;
        button->get<Place>()->at.x = at + each * static_cast<float>(shown++);
    }
    // With no button left the width below works out as 48 - 64 = -16, which does not matter on a
    // plate that is switched off.
    strip->setActive(shown > 0);
    place->size.x = rim + each * static_cast<float>(shown - 1);
    place->at.x = left + place->size.x / 2;
}

void TownButtons::SetSmallButtonLayout() {
    struct { const Ref<Object>& control; Vec2 at; } const places[] = {
        {TouchRig_ButtonTrophy, {169, -49}},
        {TouchRig_ButtonHelp, {232.4f, -49}},
        {TouchRig_ButtonRadar, {105, -49}},
        {TouchRig_ButtonWeapon, {-75.7998f, 69.8f}},
        {TouchRig_Setting, {30, -38.6f}},
        {TouchRig_ButtonAction, {-41.5f, 183.7f}},
        {TouchRig_ButtonTalk, {-39.59961f, 308}},
        {TouchRig_ButtonBrakePedal, {-252.7998f, 68.7f}},
        {TouchRig_ButtonGasPedal, {-132.67f, 118.1f}},
        {TouchRig_ButtonZoom, {-302.4f, 42.1f}},
        {TouchRig_ButtonJump, {-171, 50}},
        {TouchRig_ButtonJetPack, {-254, 109}},
        {TouchRig_ButtonSave, {-258, -27.69995f}},
        {TouchRig_Bunshin, {-227.4004f, -82.7f}},
    };
    // Controls that are unset or have no Place are passed over.
    for (auto& [control, at] : places)
        if (auto place = control ? control->get<Place>() : Ref<Place>()) place->at = at;
    placeFireButton(TouchRig_ButtonFire);
    // Must follow the table: closeUp sets only x, so these buttons keep the height from the table.
    // Where the canvas or the plate is not found, the table's x remains as well.
    closeUp("LeftStrip", {TouchRig_ButtonRadar, TouchRig_ButtonTrophy, TouchRig_ButtonHelp});
    closeUp("RightStrip", {TouchRig_ButtonCamera, TouchRig_ButtonSave});
}

// ---- Buttons that only some bodies have ----

void TownButtons::AliceButtonVisible() { showEach(TouchRig_ChangeSizes, lets(TownPlayer::now().m_Character, OutfitAbility::ChangesSize)); }
void TownButtons::BunshinButtonVisible() { show({TouchRig_Bunshin}, lets(TownPlayer::now().m_Character, OutfitAbility::IsNinja)); }

// AnimeNum is the index of the button to show, so at most one is visible: with AnimeNum 1 it is
// TouchRig_CarryChanges[1]. Without active carrying all of them go.
void TownButtons::CarryButtonVisible() {
    auto& player = TownPlayer::now().m_Character;
    auto  arms = player ? player->get<Carry>() : Ref<Carry>();
    for (size_t way = 0; way < TouchRig_CarryChanges.size(); way++) show({TouchRig_CarryChanges[way]}, arms && arms->IsActive() && static_cast<size_t>(arms->AnimeNum) == way);
}

void TownButtons::PoliceButtonVisible() {
    auto settings = SettingManager::Instance;
    auto player = TownPlayer::now().m_Character;
    bool wanted = player && PoliceManager::isOfficer(*player) && (!settings || settings->MissionButton);
    // During a running mission the button is left as it is, because chooseMission has hidden it
    // and showing it would offer a second mission. A body that is no officer still loses it, since
    // the test asks for wanted first.
    if (wanted && TrophyManager::Instance && TrophyManager::Instance->GoutouRunning) return;
    show({TouchRig_Mission}, wanted);
}

