#pragma once
#include "platform/sight/grains.hpp"

/// What flies over grass round the viewer while it is dry: butterflies by day, seeds in the evening's light, fireflies at night.
/// Each keeps to its tuft and moves by a formula, so nothing is stored.
void addMeadowLife(const std::vector<Vec3>& tufts, Vec3 eye, std::vector<GrainCloud::Seen>& into);
