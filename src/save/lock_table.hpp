#pragma once
#include "save/unlock_type.hpp"

#include <vector>

/// What is locked of such things, true for each that is. Outfits have a table for each kind of body (boy, girl, child boy,
/// child girl), children's hair is that of their sex, all else is the same for everybody. None for what is never locked.
std::vector<bool>* lockTable(UnlockType what, int body = 0);
