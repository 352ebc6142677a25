#include "tests/town/resting_town.hpp"

#include "tests/test_world.hpp"
#include "town/system_manager.hpp"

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
