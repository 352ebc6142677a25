#pragma once
#include "platform/ref.hpp"

class SystemManager;
class TestWorld;

/// The central manager without its frame: each of its sides answers (`TownHours::now()`), and nothing happens by itself.
Ref<SystemManager> restingTown(TestWorld& world);

/// All the other managers, beside the town that is there.
void managersBesideTown(TestWorld& world);
