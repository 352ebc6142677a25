#pragma once
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "town/action_switch_type.hpp"
#include "town/town_side.hpp"

#include <vector>

class CurtainOpen;
class DanroActionTrigger;
class EV;
class EVdoor;
class ItemIK;
class Object;
class VehicleTrigger;
class YuenchiSwitchSpeedTrigger;

/// The prompt of what lies in reach, and what the Action button does with it.
class TownPrompts : public TownSide<TownPrompts> {
public:
    bool  Action_SaisenON = false, SaisenNG = false, Action_ChangeClothON = false, Action_GetItemON = false, Action_SwitchSelectON = false;
    float ChangeClothCooldown = 0;
    ActionSwitchType actionSwitchType = ActionSwitchType::SpeedChange;
    Ref<Object>              GetItemObj, SwitchTrigger, VisibleObjChangeCloth, AbilityIndicatorShare;
    std::vector<Ref<Object>> AbilityIndicators;
    Ref<VehicleTrigger>      m_VehicleTrigger;
    Ref<YuenchiSwitchSpeedTrigger> m_SpeedSwitchTrigger;
    Ref<CurtainOpen>         m_CurtainOpen;
    Ref<EV>                  ev;
    Ref<EVdoor>              evDoor;
    Ref<DanroActionTrigger>  danro;
    Ref<ItemIK>              mItemIK;
    List<Ref<Object>>        Illuminations, ChangeClothTriggers;
    List<Vec3>               TriggerCubesA, TriggerCubesB;

    void ActionCancel();
    void ChangeClothFlagOFF();
    void ResetAbilityIndicatorShare();

protected:
    bool ActionPrompts();                              ///< false: the rest of the frame's step is left out

private:
    void PickItemUp();
    bool SwitchAction();
};
