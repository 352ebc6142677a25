#pragma once
#include "editor/edit_side.hpp"

enum class EditType;

/// Puts people and what they wear a little to the side. `CanvasPosScale` does it in numbers.
class EditNudges : public EditSide<EditNudges> {
public:
    void SetHairAccePosAdd(float x, float y, float z); ///< without one the hat, without a hat the mask
    void SetMaskPosAdd(float x, float y, float z);     ///< two masks go apart or together
    void SetGlassesPosAdd(float x, float y, float z);
    void SetObjPosAdd(float x, float y, float z, EditType type);
    void SetCharaPosAdd(float x, float y, float z);    ///< with the seat that the person brought along
    void SetMaskRotateAdd(float x, float y, float z);
    void SetCharaRotateAdd(float x, float y, float z);
    void VisibleChara(bool visible);
    void JetpackVisibleONOFF(bool visible);
};
