#pragma once
#include "platform/ref.hpp"

#include <vector>

class CharacterStatus;

/// All who ever woke, for those who look for somebody near often: a walk through the town's things takes milliseconds.
/// Some may be gone or switched off.
const std::vector<Ref<CharacterStatus>>& everybody();
