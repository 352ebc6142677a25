#pragma once
#include "looks/edit_type.hpp"
#include "platform/object.hpp"

#include <string>

// Lists with a picture of each thing to wear, as the maker and the wardrobe in town have them.

/// All that a body of that kind can choose. A tap on a tile calls `press` with its number.
Ref<Object> makeWearList(const Ref<Object>& parent, EditType part, int chara, const std::string& press);
/// Rings the chosen tile and marks those that a video unlocks; -1 rings none.
void        markWearList(const Ref<Object>& list, EditType part, int chara, int chosen);
/// "Cloth", "Hair", "Glasses", "Acce", "Mask", "Wings", "Tail"
EditType    wearNamed(const std::string& category);
bool        isLocked(EditType part, int chara, int number);
