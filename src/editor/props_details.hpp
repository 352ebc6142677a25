/*
 * Declares the controls for settings that some placed things lack, along with the panels that show
 * them. The switches taking a prop act on that one thing, so loading a layout can set up each new
 * thing through them without selecting it. Loading ends by refreshing the panels, after it has
 * cleared the selection.
 */
#pragma once
#include "editor/edit_side.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"

#include <vector>

class ItemEquipPosemode;
class Object;
class Text;

/// What only some things have: weight, a head that turns, a speed, letters, wind.
class PropsDetails : public EditSide<PropsDetails> {
public:
    Ref<Text>   RotateSpeedNum, ItemPropsObjTypeNumText;               ///< how fast it spins; the number of the beam's style
    Ref<Object> PanelAccessory, PanelSpeed, PanelDeformation, PropsTextInputPanel, PropsWindPanel, ItemPropsObjTypeButton;
    std::vector<Ref<Object>> PropsMaterialPanels, HeadAngleUIs;

    void SetItemPropsPhysics(bool on, Ref<Object> prop);
    void SetItemPropsCollision(bool on, Ref<Object> prop);
    void SetItemPropsActionTriggerONOFF(bool on, Ref<Object> prop);
    void SetItemPropsHitCamera(bool on, Ref<Object> prop);
    void SetItemCover(bool on);
    void ChangeItemHeadAngle(bool up);
    void SetItemHeadAngle(float degrees);
    Vec3 GetItemHeadAngle();
    void ChangeDeformationAmount(bool up);
    void ChangeRotateSpeedItem(bool up);
    void RefreshItemRotateSpeedNum();
    // Takes the item's objType as a number. Loading asks this before it puts a saved shape weight
    // back, so a kind that gives false here comes back unbent.
    static bool IsDeformableKind(int kind);

    void RefreshPropsDetailPanels();
    void RefreshPanelTextInput();
    void RefreshPanelWind();
    void RefreshPanelMaterial();
    void RefreshPanelAccessory(Ref<ItemEquipPosemode> item);
    void RefreshPanelSpeed(Ref<ItemEquipPosemode> item);
    void RefreshPanelDeformation(Ref<ItemEquipPosemode> item);
};
