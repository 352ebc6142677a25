// What the central manager promises and nobody has written yet. Whoever builds a side of it moves its lines there.
#include "core/system_manager.hpp"
#include "platform/not_built.hpp"

void SystemManager::PlayerAnimatorNormalUpdate() { notBuilt("SystemManager::PlayerAnimatorNormalUpdate"); }
void SystemManager::PlayerAnimatorPhysicsUpdate() { notBuilt("SystemManager::PlayerAnimatorPhysicsUpdate"); }
