#include "tests/core/resting_town.hpp"

#include "core/system_manager.hpp"
#include "tests/test_world.hpp"

Ref<SystemManager> restingTown(TestWorld& world) {
    auto town = world.add<SystemManager>("SystemManager");
    town->setEnabled(false);
    return SystemManager::Instance = town;
}

void managersBesideTown(TestWorld& world) {
    auto town = SystemManager::Instance;
    world.managers();
    SystemManager::Instance = town;
}
