#pragma once

/// Where on a character the pose editor hangs an item.
enum class ItemParentType {
    Head, Neck, ShoulderL, ShoulderR, ArmL, ArmR, WristL, WristR, UpperBody, Hip, LegL, LegR, AnkleL, AnkleR, Table, None, Props, Mask
};

/// The groups of its list.
enum class PropsType { Other, Funiture, Cooking, Food, Effect, PrimitiveObj, Garden, Building, All, Hide, PartsOfHouse, Vehicle, Enemy };
