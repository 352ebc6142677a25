/*
 * Tells whether a pack of rounds suits a weapon the player has, and loads it. The table toys links
 * each kind of rounds to a part of the weapon's name and to two records in SaveGameManager.
 * fitsAToy and loadRounds both call counted first, so the records match the bag before the
 * player's row is read.
 */
#include "inventory/rounds.hpp"

#include "combat/weapon_manager.hpp"
#include "inventory/goods.hpp"
#include "inventory/inventory.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_player.hpp"

namespace {
struct Toy {
    ItemType    rounds;
    const char* name;                                  // what those are called that take them
    // Pointers to members, so the same code can reach the right record for whichever weapon the
    // row describes.
    SaveGameManager::Amounts SaveGameManager::* owned;
    SaveGameManager::Owned SaveGameManager::* equipped;
};
const Toy toys[] = {
    {ItemType::RocketBullet, "Rocket", &SaveGameManager::HasRocketLauncher, &SaveGameManager::EquipRocketLauncher},
    {ItemType::PistolBullet, "Pistol", &SaveGameManager::HasPistol, &SaveGameManager::EquipPistol},
    {ItemType::AssaultRifleBullet, "Assault", &SaveGameManager::HasAssaultRifle, &SaveGameManager::EquipAssaultRifle},
    {ItemType::ShotGunBullet, "Shotgun", &SaveGameManager::HasShotGun, &SaveGameManager::EquipShotGun},
    {ItemType::SniperRifleBullet, "Sniper", &SaveGameManager::HasSniperRifle, &SaveGameManager::EquipSniperRifle},
};

// Only the five kinds in the table may be passed; the result of the search is used without a test
// for not found.
const Toy& toyFor(ItemType rounds) { return *std::ranges::find(toys, rounds, &Toy::rounds); }

/// Where the player's toys are remembered; -1 for who is not one of the playable.
int rowOfPlayer() {
    // Callers test for a negative row, so nobody outside the playable ones reaches the records.
    int number = TownPlayer::now().GetPlayerNum();
    return SaveGameManager::Instance && number < SaveGameManager::Playable ? number : -1;
}

/// The last count, up to date.
Ref<Inventory> counted(const CharacterStatus& player) {
    auto bag = player.object()->get<Inventory>();
    if (bag && rowOfPlayer() >= 0) SaveGameManager::Instance->CheckHasWeapon(bag, rowOfPlayer());
    return bag;
}
}

// The bag itself is not needed here; counted is called to refresh the equipped record.
bool fitsAToy(const CharacterStatus& player, ItemType rounds) {
    counted(player);
    int row = rowOfPlayer();
    return row >= 0 && at((*SaveGameManager::Instance).*toyFor(rounds).equipped, row);
}

// Returns false, with nothing loaded, if there is no bag, no row or a negative owned amount; an
// amount of 0 is accepted.
bool loadRounds(CharacterStatus& player, const Good& rounds) {
    auto& toy = toyFor(rounds.type);
    auto  bag = counted(player);
    int   row = rowOfPlayer();
    if (!bag || row < 0 || at((*SaveGameManager::Instance).*toy.owned, row) < 0) return false;
    std::vector<Ref<HeldItemType>> held;
    // A separate list, so adding rounds to the bag does not disturb the loop.
    bag->GetAvailableItems(held);
    bool fits = false;
    for (auto& weapon : held) {
        if (!contains(weapon->name(), toy.name)) continue;
        // The rounds are found by name: a weapon called Pistol takes PistolBullet. Each matching
        // weapon gets the full amount, not a share.
        if (auto kind = WeaponManager::Instance->Named(weapon->name() + "Bullet")) bag->PickupItem(kind->m_ID, rounds.amount, false, true);
        fits = true;
    }
    // Counted again so that the saved amounts include the rounds just added.
    counted(player);
    return fits;
}
