#pragma once
#include "editor/edit_side.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

class ItemEquipPosemode;
class Object;

/// Moves, turns, mirrors and sizes things: one, those selected together, or all.
class PropsMoving : public EditSide<PropsMoving> {
public:
    float ItemPosSpd = 0.1f;                           ///< metres a step; big steps, as the page starts with
    float ItemRotationSpd = 45;                        ///< degrees a step
    float ItemScaleSpd = 0.1f;
    bool  PropsLocalMove = false;                      ///< along its own directions, not the camera's
    bool  PropsAllEdit = false;

    void SetItemPosAdd(float x, float y, float z);
    void SetItemRotateAdd(float x, float y, float z);
    void SetItemMirror(Ref<Object> prop);
    void SetItemScaleXYZ(int axis, bool grow, bool effectsOnly, Ref<Object> prop);     ///< axis -1: all
    void EffectScaleSet(Ref<ItemEquipPosemode> item, bool effectsOnly, float x, float y, float z);
    static void SetItemSameScale(const ItemEquipPosemode& own, const ItemEquipPosemode& theirs);
    void SetParentPropsParent(Ref<Object> prop);
    void PropsParentTrmSetPlayerPos();
    void PropsParentTrmReset();
    void MultiParentPositionToCharacterFront();

private:
    struct Target;
    Target TargetNow();
    template<class Change> void Move(Change change);
    void Fit(Ref<ItemEquipPosemode> item, bool effectsOnly, Vec3 step);
    void PutPropsParent(Vec3 at);
};
