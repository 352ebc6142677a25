#pragma once
#include "platform/ref.hpp"

#include <set>
#include <vector>

class Object;
enum class DeskObjType;

/// What opens, turns, swings and falls apart is as alive in a placed thing as it is in the town.
void giveMovements(Object& prop, DeskObjType kind);

/// The parts of a thing that something moves, and that must not be drawn together with what stands still.
std::set<const Object*> movedParts(const Object& thing);

/// Houses that have fallen apart stand again.
void setUpAgain(const std::vector<Ref<Object>>& things);
