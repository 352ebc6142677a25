#pragma once
#include "editor/edit_side.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <array>
#include <vector>

class Object;
class Text;

/// Blushing, tears, sweat, gloom and tongue: where they sit and how they look. And the size of the head.
class EditFaces : public EditSide<EditFaces> {
public:
    using Panels = std::vector<Ref<Object>>;

    static const std::array<Colour, 13> TearsColors;
    int         tearsColorNum = 0;
    Ref<Object> PanelBlush, PanelShadowFace, PanelSweat;
    Panels      PanelTears, PanelTongue, PanelHat, PanelMask, PanelGlasses;
    Ref<Text>   HeadScaleTxt;

    void RefreshPosButton();                           ///< shows the panels of what the person has
    void RefreshPosButtonInvokeStart();                ///< the same when what was taken off is gone
    void SetSweatPosY(bool forward);
    void SetSweatPosZ(bool forward);
    void SetTonguePosX(bool forward);
    void SetTonguePosY(bool forward);
    void SetTonguePosZ(bool forward);
    void SetBlushPosY(bool forward);
    void SetBlushPosZ(bool forward);
    void SetShadowFacePosY(bool forward);
    void SetShadowFacePosZ(bool forward);
    void SetTearsPosY(bool forward);
    void SetTearsPosZ(bool forward);
    void SetTongueSize(bool forward);
    void SetTearsColor(bool forward);
    void ChangeTonguePose(bool forward);
    void NeutralFace();                                ///< nothing is held, and nothing sits on it
    void SetHeadScale(float delta);
    void RefreshHeadScaleText();
};
