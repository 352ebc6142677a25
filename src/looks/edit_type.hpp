#pragma once

/// What is being dressed or coloured.
enum class EditType {
    None, Cloth, Face, Hair, Glasses, HairAcce, Eye, Cloth2, Car, EquipItem, Mask, Trees, Chara, Wings, Tail, Ears, HairAcce2, CameraFilter, EquipItem2
};
