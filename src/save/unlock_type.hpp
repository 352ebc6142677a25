#pragma once

/// What an item of the catalogue, a shop or a video unlocks.
enum class UnlockType { None, RepairShopPartTimeJob, Character, Cloth, Hair, Glasses, HairAcce, EquipItem, Mask, Wings, Tail, Ears };
