// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "maker/material_manager.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<MaterialManager> materialManagerType("MaterialManager");


void MaterialManager::SetWeaponPink() { notBuilt("MaterialManager::SetWeaponPink"); }
void MaterialManager::ResetWeaponColor() { notBuilt("MaterialManager::ResetWeaponColor"); }
void MaterialManager::OutlineCharaONOFF(bool) { notBuilt("MaterialManager::OutlineCharaONOFF"); }
void MaterialManager::AddOutlineMaterial(std::shared_ptr<Material>) { notBuilt("MaterialManager::AddOutlineMaterial"); }
void MaterialManager::ChangeFaceShadowType(int) { notBuilt("MaterialManager::ChangeFaceShadowType"); }
void MaterialManager::ChangeSnowLevel() { notBuilt("MaterialManager::ChangeSnowLevel"); }
