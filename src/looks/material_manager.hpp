#pragma once
#include "platform/component.hpp"

/// How the town and its people are drawn: lying snow, outlines, the light on faces, pink weapons.
class MaterialManager : public Component {
public:
    static inline Ref<MaterialManager> Instance;

    // ---- Snow that lies ----
    static constexpr float SnowLevels[]{.001f, .01f, .03f, .1f, .2f, .3f, .4f};
    float SnowLevel = .3f;
    int   SnowLevelNum = 5;
    bool  SnowRoom = false, SnowRoad = true, SnowConcrete = true, SnowSand = true, SnowGrass = true, SnowTileBlock = true, SnowLine = false;

    void ChangeSnow(bool on);
    void ChangeSnowCate();                             ///< after one of the flags: what lies is taken off
    void ChangeSnowLevel();                            ///< the next of seven, and it lies

    // ---- People ----
    void OutlineCharaONOFF(bool on);                   ///< stronger lines round those whom the player can be
    void OutlineAgain();                               ///< as it is set, for bodies that are new
    void ChangeFaceShadowType(int type);               ///< 0 normal, 1 smooth
    void ApplyFaceShadeSetting();

    // ---- Weapons ----
    void SetWeaponPink();
    void ResetWeaponColor();
    void PaintNewWeapon(Object& weapon);               ///< pink like the others, if they are

    void onWake() override;
    void onDisable() override;

private:
    void DrawOutlines(bool on);
};
