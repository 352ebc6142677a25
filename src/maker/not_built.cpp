// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "maker/change_cloth_canvas_manager.hpp"
#include "maker/chara_make_canvas_manager.hpp"
#include "maker/chara_make_manager.hpp"
#include "maker/material_change_color_info.hpp"
#include "maker/material_manager.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"

static const Register<ChangeClothCanvasManager> changeClothCanvasManagerType("ChangeClothCanvasManager", [](Fields<ChangeClothCanvasManager>& it) {
    it.field("NowPlayer", &ChangeClothCanvasManager::NowPlayer); it.field("MobObj", &ChangeClothCanvasManager::MobObj);
    it.field("ResetButton", &ChangeClothCanvasManager::ResetButton);
    it.field("ResetButtonHat", &ChangeClothCanvasManager::ResetButtonHat);
});
static const Register<CharaMakeManager> charaMakeManagerType("CharaMakeManager", [](Fields<CharaMakeManager>& it) {
    it.field("isFade", &CharaMakeManager::isFade); it.field("CharaNum", &CharaMakeManager::CharaNum);
    it.field("CanvasPlayMovieUnlock", &CharaMakeManager::CanvasPlayMovieUnlock);
});
static const Register<CharaMakeCanvasManager> charaMakeCanvasManagerType("CharaMakeCanvasManager");
static const Register<NowCharaMaking> nowCharaMakingType("NowCharaMaking");
static const Register<MaterialChangeColorInfo> materialChangeColorInfoType("MaterialChangeColorInfo", [](Fields<MaterialChangeColorInfo>& it) {
    it.field("HairAcce", &MaterialChangeColorInfo::HairAcce); it.field("Glasses", &MaterialChangeColorInfo::Glasses);
    it.field("Mask", &MaterialChangeColorInfo::Mask); it.field("BodyAcce", &MaterialChangeColorInfo::BodyAcce);
    it.field("Wings", &MaterialChangeColorInfo::Wings); it.field("Tail", &MaterialChangeColorInfo::Tail);
    it.field("Ears", &MaterialChangeColorInfo::Ears); it.field("HairAcceBone", &MaterialChangeColorInfo::HairAcceBone);
    it.field("StartColor", &MaterialChangeColorInfo::StartColor); it.field("StartColorNum", &MaterialChangeColorInfo::StartColorNum);
    it.field("Offsets", &MaterialChangeColorInfo::Offsets); it.field("SetStartColorFlag", &MaterialChangeColorInfo::SetStartColorFlag);
    it.field("MakeInstance", &MaterialChangeColorInfo::MakeInstance);
    it.field("AddReleaseInstanceMaterialScript", &MaterialChangeColorInfo::AddReleaseInstanceMaterialScript);
});
static const Register<MaterialManager> materialManagerType("MaterialManager");

void ChangeClothCanvasManager::Show(bool) { notBuilt("ChangeClothCanvasManager::Show"); }
void ChangeClothCanvasManager::ButtonAdsMarkRefresh(const std::string&, int) { notBuilt("ChangeClothCanvasManager::ButtonAdsMarkRefresh"); }

void CharaMakeCanvasManager::ButtonAdsMarkRefresh(const std::string&, int) { notBuilt("CharaMakeCanvasManager::ButtonAdsMarkRefresh"); }

void CharaMakeManager::ShowLook(int) { notBuilt("CharaMakeManager::ShowLook"); }

bool MaterialChangeColorInfo::SetStartColor() { return notBuilt("MaterialChangeColorInfo::SetStartColor"); }

void MaterialManager::SetWeaponPink() { notBuilt("MaterialManager::SetWeaponPink"); }
void MaterialManager::ResetWeaponColor() { notBuilt("MaterialManager::ResetWeaponColor"); }
void MaterialManager::OutlineCharaONOFF(bool) { notBuilt("MaterialManager::OutlineCharaONOFF"); }
void MaterialManager::AddOutlineMaterial(std::shared_ptr<Material>) { notBuilt("MaterialManager::AddOutlineMaterial"); }
void MaterialManager::ChangeFaceShadowType(int) { notBuilt("MaterialManager::ChangeFaceShadowType"); }
void MaterialManager::ChangeSnowLevel() { notBuilt("MaterialManager::ChangeSnowLevel"); }
