/*
 * Applies the settings for how the town is drawn: snow and face shading are written to the shared
 * TownWear state, while outlines and weapon paint are set directly on the objects that exist at
 * the time of the call. Bodies or weapons made later therefore need OutlineAgain or
 * PaintNewWeapon.
 */
#include "looks/material_manager.hpp"

#include "combat/weapons.hpp"
#include "inventory/item_pickup.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/town_wear.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "things/thing_paint.hpp"
#include "town/town_player.hpp"

// The handler's name must stay equal to the string that onWake gives to later.
static const Register<MaterialManager> type("MaterialManager", [](Fields<MaterialManager>& it) { it.handler("ApplyFaceShadeSetting", &MaterialManager::ApplyFaceShadeSetting); });

void MaterialManager::onWake() {
    Instance = this;
    later("ApplyFaceShadeSetting", 0.1f);              // once the settings are read
}

void MaterialManager::onDisable() { DrawOutlines(false); }

// ---- Snow ----

void MaterialManager::ChangeSnow(bool on) {
    auto& town = TownWear::now();
    // Filled by position: concrete comes before road here, unlike in the header's declaration.
    town.snowy = {SnowRoom, SnowConcrete, SnowRoad, SnowSand, SnowTileBlock, SnowGrass, SnowLine};
    // The root lifts low levels: .001 of the highest level .4 gives .05 instead of .0025, and the
    // default .3 gives about .87.
    town.snow = on ? std::sqrt(SnowLevel / SnowLevels[std::size(SnowLevels) - 1]) : 0;         // thin snow is seen, too
}

void MaterialManager::ChangeSnowCate() { ChangeSnow(false); }

void MaterialManager::ChangeSnowLevel() {
    // Wraps round after the last level: 5 goes to 6, and 6 goes back to 0, which is .001.
    SnowLevelNum = (SnowLevelNum + 1) % static_cast<int>(std::size(SnowLevels));
    SnowLevel = SnowLevels[SnowLevelNum];
    ChangeSnow(true);
}

// ---- People ----

void MaterialManager::OutlineCharaONOFF(bool on) {
    if (auto settings = SettingManager::Instance) settings->CharaOutline = on;
    DrawOutlines(on);
}

// Without a SettingManager the outlines count as off.
void MaterialManager::OutlineAgain() { DrawOutlines(SettingManager::Instance && SettingManager::Instance->CharaOutline); }

void MaterialManager::DrawOutlines(bool on) {
    constexpr float strong = 2.2f;
    if (!TownPlayer::here()) return;
    for (auto& body : TownPlayer::now().ChangeCharacter)
        if (body)
            for (auto& shape : body->allInChildren<SkinnedShape>(true))
                if (shape->outline > 0) shape->outline = on ? strong : 1;
}

void MaterialManager::ChangeFaceShadowType(int type) {
    if (auto settings = SettingManager::Instance) settings->FaceShadeTypeNum = type;
    // Any other type is still stored in the settings but leaves the faces as they are.
    if (type == 0 || type == 1) TownWear::now().softFaces = type == 1;
}

void MaterialManager::ApplyFaceShadeSetting() {
    if (auto settings = SettingManager::Instance) ChangeFaceShadowType(settings->FaceShadeTypeNum);
    OutlineAgain();
}

// ---- Weapons ----

static ThingPaint pinkPaint() {
    ThingPaint pink;
    pink.first = Colour::hex("#f48fc0");
    pink.second = Colour::hex("#ffd9ea");
    return pink;
}

static void paintWeapons(const ThingPaint& paint) {
    for (auto& weapon : World::all<ShootableWeapon>(true)) paint.on(*weapon->object());
    for (auto& pickup : World::all<ItemPickup>(true))
        if (pickup->Shoots()) paint.on(*pickup->object());
}

void MaterialManager::SetWeaponPink() { paintWeapons(pinkPaint()); }
// An empty paint has neither colour set, which gives the weapons their own colours back.
void MaterialManager::ResetWeaponColor() { paintWeapons({}); }

// Pink applies while WeaponColorChange is false. SetWeaponPink and ResetWeaponColor do not touch
// that flag, so whoever calls them has to keep it in step.
void MaterialManager::PaintNewWeapon(Object& weapon) {
    if (!SaveGameManager::WeaponColorChange) pinkPaint().on(weapon);
}
