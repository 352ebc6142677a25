#pragma once
#include "platform/component.hpp"

#include <memory>

struct Material;

/// Changes materials all over the scene: outlines, face shading, pink weapons, snow.
class MaterialManager : public Component {
public:
    static inline Ref<MaterialManager> Instance;

    void SetWeaponPink();
    void ResetWeaponColor();
    void OutlineCharaONOFF(bool on);
    void AddOutlineMaterial(std::shared_ptr<Material> material);
    void ChangeFaceShadowType(int type);               ///< 0 normal, 1 smooth
    void ChangeSnowLevel();

    void onWake() override { Instance = this; }
};
