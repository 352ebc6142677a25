#pragma once
#include "waves.hpp"

/// A sound ready to be written down: one side, or left and right.
std::vector<Samples> play(const Sound& sound);
