#pragma once
#include "inventory/item_type.hpp"

class CharacterStatus;
struct Good;

// Rounds fit one kind of toy each: only who has that one can buy them.

constexpr bool isAmmunition(ItemType type) { return type >= ItemType::RocketBullet && type <= ItemType::ShotGunBullet; }

bool fitsAToy(const CharacterStatus& player, ItemType rounds);
bool loadRounds(CharacterStatus& player, const Good& rounds);          ///< false if nothing takes them
