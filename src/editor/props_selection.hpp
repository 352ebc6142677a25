#pragma once
#include "editor/edit_side.hpp"
#include "platform/list.hpp"
#include "platform/ref.hpp"

#include <cstdint>
#include <vector>

class Body;
class Image;
class ItemEquipPosemode;
class Object;
class Text;
class Toggle;

/// Which of the placed things are meant, one or several, chosen from the list or by a touch.
class PropsSelection : public EditSide<PropsSelection> {
public:
    static inline bool TouchSelectMode = false;        ///< a touch selects a prop
    static inline bool PropsSelectEffectShow = true, PropsSelectEffectLoop = true;

    List<int16_t> SelectedPropsNum;                    ///< the first is the current one; none is empty or a single -1
    bool          NowMultiSelect = false;
    Ref<Object>   MultiParent;                         ///< over those selected together

    Ref<Toggle> togglePhysics, toggleCollision, toggleTrigger, toggleMultiSwitch, toggleTouchSelectSwitch, toggleSelectEffect, toggleSelectEffectLoop,
                AvoidCamera, TogglePropsAllEdit;
    Ref<Image>  ImageColor1, ImageColor2;

    std::vector<Ref<Text>> PickedTexts;                ///< say on each page what is meant

    Ref<Object>              Current() const;          ///< none if nothing is selected
    std::vector<Ref<Object>> Selected() const;

    void SetSelectedProps(int index, bool refreshList, bool select);
    void ResetMultiSelectProps(bool reselectLast, bool multi);
    void MultiSelectPropsToggleONOFF(bool multi);
    void MultiParentTrmSetPos();
    void RefreshPanelColor(Ref<ItemEquipPosemode> item);
    void ResetPropsPhysicsToggle();
    void RefreshColliderPanel(Ref<Body> body, bool useSelected);
    void AutoSelectProps();                            ///< the nearest
    int  SearchPropsByInstanceID(uint32_t id) const;   ///< -1 for none
    void SelectPropsByInstanceID(uint32_t id);
    Ref<Object> GetPropsParent() const;
    void RefreshPicked();
};
