// The weapons of the playable characters: remembered from their hands, saved, and given to every new body.
#include "combat/weapon_manager.hpp"
#include "inventory/inventory.hpp"
#include "inventory/item_pickup.hpp"
#include "inventory/trophy_manager.hpp"
#include "people/abilities/small_abilities.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "save/save_game_manager.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/town_player.hpp"
#include "traffic/police_manager.hpp"
#include "ui/system_setting_manager.hpp"

#include <limits>

namespace {
// Both the amount of a weapon that never runs out and the ceiling for every sum of rounds.
constexpr int Endless = std::numeric_limits<int>::max();

// Counted reads the rounds from the inventory, None stands for a fixed 1, Endless for the largest
// int.
enum class Ammunition { Counted, None, Endless };
// One row ties a weapon's item names to its save key, its two tables in the manager and its item
// types. Checking, saving, loading and giving all loop over these rows. The key goes into saved
// data, so changing it loses sight of older saves.
struct Weapon {
    const char* name;                          ///< part of its item types' names
    const char* key;
    SaveGameManager::Amounts SaveGameManager::*amounts;
    SaveGameManager::Owned SaveGameManager::*owned;
    Ref<HeldItemType> WeaponManager::*weapon;
    Ref<HeldItemType> WeaponManager::*bullet;
    Ammunition ammunition = Ammunition::Counted;

    // A part of the name is enough, so every variant whose type name contains the word counts as
    // this weapon.
    bool covers(const HeldItemType& type) const { return contains(type.name(), name); }
};
using Saves = SaveGameManager;
using Types = WeaponManager;
// Index into Weapons; it has to move along if the rows are reordered.
constexpr int Pistol = 1;
const Weapon Weapons[] = {
    {"AssaultRifle", "HasAssaultRifle", &Saves::HasAssaultRifle, &Saves::EquipAssaultRifle, &Types::AssaultRifle, &Types::AssaultRifleBullet},
    {"Pistol", "HasPistol", &Saves::HasPistol, &Saves::EquipPistol, &Types::Pistol, &Types::PistolBullet},
    {"Katana", "HasKatana", &Saves::HasKatana, &Saves::EquipKatana, &Types::Katana, nullptr, Ammunition::None},
    {"Shotgun", "HasShotGun", &Saves::HasShotGun, &Saves::EquipShotGun, &Types::Shotgun, &Types::ShotgunBullet},
    {"SniperRifle", "HasSniperRifle", &Saves::HasSniperRifle, &Saves::EquipSniperRifle, &Types::SniperRifle, &Types::SniperRifleBullet},
    {"RocketLauncher", "HasRocketLauncher", &Saves::HasRocketLauncher, &Saves::EquipRocketLauncher, &Types::RocketLauncher,
     &Types::RocketLauncherBullet},
    {"BeamLauncher", "HasBeamLauncher", &Saves::HasBeamLauncher, &Saves::EquipBeamLauncher, &Types::BeamLauncher, &Types::BeamLauncherBullet,
     Ammunition::Endless},
};

// People of the town have no hands for weapons that lie about, and theirs are not remembered.
bool canPickUp(Ref<Inventory> inventory) {
    if (!inventory) return false;
    auto hands = inventory->object()->get<PickupItem>();
    // Only a PickupItem that is switched off refuses; a body without one may carry weapons.
    return !hands || hands->enabled();
}

int heldOf(Ref<Inventory> inventory, Ref<HeldItemType> itemType) {
    // Added in 64 bits, since an endless stock of 2147483647 plus a single further round would
    // overflow an int.
    int64_t held = int64_t(inventory->GetItemCount(itemType, false)) + inventory->GetItemCount(itemType, true);
    return int(std::min<int64_t>(held, Endless));
}

// Never more than a number can hold: a sum beyond that would read as "not held".
void give(Ref<Inventory> inventory, Ref<HeldItemType> itemType, int amount, bool atOnce = true) {
    // With 2147483640 held and 10 to give, only 7 are added. A negative count is taken as 0,
    // because subtracting -1 from Endless would itself overflow.
    if (itemType) inventory->PickupItem(itemType->m_ID, std::min(amount, Endless - std::max(0, heldOf(inventory, itemType))), false, atOnce);
}

Ref<Inventory> inventoryOf(int chara) {
    auto scene = TownPlayer::here();
    if (!scene || chara < 0 || size_t(chara) >= scene->ChangeCharacter.size() || !scene->ChangeCharacter[size_t(chara)])
        return {};
    return scene->ChangeCharacter[size_t(chara)]->get<Inventory>();
}

// How often it can shoot; a sword counts as one.
int roundsFor(const Weapon& weapon, Ref<Inventory> inventory) {
    // Has to come before the bullet is looked up: the sword's bullet is a null pointer to member,
    // and applying it would be undefined.
    if (weapon.ammunition != Ammunition::Counted) return weapon.ammunition == Ammunition::None ? 1 : Endless;
    auto types = WeaponManager::Instance;
    return types ? heldOf(inventory, (*types).*weapon.bullet) : 0;
}

std::vector<Ref<HeldItemType>> heldTypes(Ref<Inventory> inventory) {
    std::vector<Ref<HeldItemType>> types;
    inventory->GetAvailableItems(types);
    // Callers dereference each type, so null ones go. A negative count means not held, while 0
    // stays in the list.
    std::erase_if(types, [&](auto& itemType) { return !itemType || inventory->GetItemCount(itemType) < 0; });
    return types;
}
}

// Only writes what it finds: a weapon missing from the hands keeps its remembered amount and is
// not set back to -1. A pistol with 12 rounds leaves EquipPistol true and HasPistol 12; a katana
// leaves 1.
void SaveGameManager::CheckHasWeapon(Ref<Inventory> inventory, int chara) {
    if (chara >= Playable || !canPickUp(inventory)) return;
    for (auto& itemType : heldTypes(inventory))
        for (auto& weapon : Weapons)
            if (weapon.covers(*itemType)) {
                at(this->*weapon.owned, chara) = true;
                at(this->*weapon.amounts, chara) = roundsFor(weapon, inventory);
            }
}

// The amounts are written even if the check gave up, for instance without a body; then the last
// remembered ones are saved. The owned flags are not stored and come back through CheckHasWeapon
// after loading.
void SaveGameManager::SaveHasWeapon(Ref<Inventory> inventory, int chara) {
    CheckHasWeapon(inventory, chara);
    for (auto& weapon : Weapons) TaggedFile::Save(at(this->*weapon.amounts, chara), weapon.key + SettingManager::Instance->GetKeyOption(chara));
}

void SaveGameManager::SaveWeapons() {
    for (int chara = 0; chara < Playable; ++chara) SaveHasWeapon(inventoryOf(chara), chara);
}

// Refreshes the pistol alone and returns its rounds, 0 if none is held. Unlike CheckHasWeapon it
// tests nothing first, so the inventory must exist and chara must be below Playable.
int SaveGameManager::CheckWeaponBullet(Ref<Inventory> inventory, int chara) {
    at(HasPistol, chara) = 0;
    for (auto& itemType : heldTypes(inventory))
        if (auto& pistol = Weapons[Pistol]; pistol.covers(*itemType)) {
            at(EquipPistol, chara) = true;
            at(HasPistol, chara) = roundsFor(pistol, inventory);
        }
    return at(HasPistol, chara);
}

// The order matters: the amounts must be read before GiveWeapons hands them out. Without a usable
// inventory they are still loaded and wait in the tables for a later WeaponReflect.
void SaveGameManager::LoadHasWeapon(int chara) {
    for (auto& weapon : Weapons)
        TaggedFile::LoadIfThere(at(this->*weapon.amounts, chara), weapon.key + SettingManager::Instance->GetKeyOption(chara));
    auto inventory = inventoryOf(chara);
    if (!canPickUp(inventory)) return;
    GiveWeapons(inventory, chara);
    // Reads the hands again, which sets the owned flags and also notes weapons the body brought
    // itself.
    CheckHasWeapon(inventory, chara);
    SystemSettingManager::SetWeaponColorMaterial(WeaponColorChange);

    auto trophies = TrophyManager::Instance;
    auto types = WeaponManager::Instance;
    if (!types || !trophies || !trophies->MissionCheck(TrophyID::BotangumiInside)) return;
    for (int everybody = 0; everybody < Playable; ++everybody)
        if (auto hands = inventoryOf(everybody)) {
            give(hands, types->BeamLauncher, 1, false);
            // Asks for the maximum and relies on give to cut it to what still fits; with a full
            // stock, loading the next character adds 0.
            give(hands, types->BeamLauncherBullet, Endless, false);
        }
}

// Works from the amounts in memory and reads no save, so rounds used since the last save stay used
// once CheckHasWeapon has noted them.
void SaveGameManager::WeaponReflect(int chara) {
    auto inventory = inventoryOf(chara);
    if (!canPickUp(inventory)) return;
    GiveWeapons(inventory, chara);
    if (SystemSettingManager::Instance) SystemSettingManager::SetWeaponColorMaterial(WeaponColorChange);
}

// The wait is 0.01 whatever the caller passes. The character is looked up when the call fires, so
// a switch in between is respected.
void SaveGameManager::WeaponReflectAfter(float) { later("WeaponReflectCurrent", 0.01f); }

void SaveGameManager::WeaponReflectCurrent() {
    // The tables have just five entries, so a higher character number must not get through.
    if (auto scene = TownPlayer::here(); scene && scene->m_CharaNum < Playable) WeaponReflect(scene->m_CharaNum);
}

void SaveGameManager::GiveWeapons(Ref<Inventory> inventory, int chara) {
    auto types = WeaponManager::Instance;
    if (!types) return;
    for (auto& weapon : Weapons) {
        int amount = at(this->*weapon.amounts, chara);
        // Only a negative amount means not owned. At 0 the weapon is still given, with no rounds.
        if (amount < 0) continue;
        // Many bodies bring a weapon of their own, or rounds that were shot since from another.
        if (auto itemType = (*types).*weapon.weapon; heldOf(inventory, itemType) <= 0) give(inventory, itemType, 1);
        if (!weapon.bullet) continue;
        auto bullet = (*types).*weapon.bullet;
        give(inventory, bullet, 0);
        // Sets the count instead of adding: with 30 remembered and 10 brought along by the body,
        // 30 remain.
        inventory->SetItemCount(bullet, weapon.ammunition == Ammunition::Endless ? Endless : amount, 0);
    }
}

void SaveGameManager::ApplyWeaponPickups(const std::vector<Ref<Object>>& pickups, int chara) {
    for (auto& thing : pickups) {
        auto pickup = thing ? thing->get<ItemPickup>() : nullptr;
        // The first item of the list alone decides which weapon this is.
        if (!pickup || pickup->m_ItemList.empty() || !pickup->m_ItemList[0].m_ItemType) continue;
        auto weapon = std::ranges::find_if(Weapons, [&](auto& one) { return one.covers(*pickup->m_ItemList[0].m_ItemType); });
        if (weapon == std::end(Weapons)) continue;
        int amount = at(this->*weapon->amounts, chara);
        // With -1 the thing vanishes; with 0 it stays and holds 0. A sword keeps its own amount,
        // as its 1 is no count of rounds.
        if (amount < 0) thing->setActive(false);
        else if (weapon->ammunition != Ammunition::None) pickup->SetAmount(amount);
    }
}

// A sword or a beam opens no shop; an officer of the police finds it open always.
bool SaveGameManager::CheckWeaponShop() const {
    // One gun of any playable character is enough, even an empty one, since 0 still means owned.
    for (auto* amounts : {&HasAssaultRifle, &HasPistol, &HasShotGun, &HasSniperRifle, &HasRocketLauncher})
        if (std::ranges::any_of(*amounts, [](int amount) { return amount >= 0; })) return true;
    auto scene = TownPlayer::here();
    return scene && std::ranges::any_of(scene->ChangeCharacter, [](auto& body) { return body && PoliceManager::isOfficer(*body); });
}
