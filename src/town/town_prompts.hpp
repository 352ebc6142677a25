#pragma once
#include "platform/list.hpp"
#include "platform/maths.hpp"
#include "platform/ref.hpp"
#include "town/action_offers.hpp"
#include "town/town_side.hpp"

#include <string>
#include <vector>

class CurtainOpen;
class DanroActionTrigger;
class EV;
class EVdoor;
class ItemIK;
class VehicleTrigger;
class YuenchiSwitchSpeedTrigger;

/// The Action button: of all that is offered to the player, one thing has both its words and its press.
class TownPrompts : public TownSide<TownPrompts> {
public:
    // What it would do now, and with what. Choices that a press has opened go on with the same.
    bool             Action_ChangeClothON = false, Action_GetItemON = false, Action_SwitchSelectON = false;
    ActionSwitchType actionSwitchType = ActionSwitchType::SpeedChange;
    Ref<Object>                    GetItemObj, SwitchTrigger, VisibleObjChangeCloth;
    Ref<VehicleTrigger>            m_VehicleTrigger;
    Ref<YuenchiSwitchSpeedTrigger> m_SpeedSwitchTrigger;
    Ref<CurtainOpen>               m_CurtainOpen;
    Ref<EV>                        ev;
    Ref<EVdoor>                    evDoor;
    Ref<DanroActionTrigger>        danro;
    Ref<ItemIK>                    mItemIK;

    Ref<Object>       AbilityIndicatorShare;           ///< its words
    bool              SaisenNG = false;                ///< the day's blessing is used
    float             ChangeClothCooldown = 0;
    List<Ref<Object>> Illuminations, ChangeClothTriggers;

    static constexpr float Grace = .5f;                ///< seconds for which a press still means what is gone: the thumb was on its way

    const std::vector<ActionOffer>& Offers() const { return offers_; }                  ///< all, the chosen one among them
    void Offer(const ActionOffer& offer);
    void Withdraw(const Component& owner, const Ref<Object>& guest = {});              ///< nobody: from all
    void ActionCancel();                               ///< what it would do is done: offered again to whoever comes again
    void ChangeClothFlagOFF();

protected:
    bool ActionPrompts();                              ///< false: the rest of the frame's step is left out

private:
    ActionOffer Choose() const;
    ActionOffer ChooseInTime(bool pressed);
    bool        JustPassed() const;
    bool        Possible(const ActionOffer& offer) const;
    float       Away(const ActionOffer& offer) const;
    void        Tell(const ActionOffer& now);
    std::string Words() const;
    bool        Act();
    void        PickItemUp();

    std::vector<ActionOffer> offers_;                  // by their deeds
    ActionOffer              chosen_;
    ActionOffer              last_;                    // that was one
    Ref<Object>              with_;                    // what it would be done with
    float                    grace_ = 0;               // seconds for which a press still means it
};
