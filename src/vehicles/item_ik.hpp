#pragma once
#include "people/abilities/motion.hpp"
#include "platform/component.hpp"
#include "town/action_switch_type.hpp"
#include "vehicles/vehicle_base_ik.hpp"

#include <string>

class CharacterStatus;

/// Something worn that hands and feet hold on to, such as a float ring.
class ItemIK : public Component {
public:
    ActionSwitchType vtype = ActionSwitchType::Ukiwa;  ///< what the action button offers beside it
    VehicleBaseIK::IKPointsClass IKPoints;                         ///< where hands and feet go
    bool        trigger = true;                        ///< it is offered to who comes near
    std::string AnimeState;
    bool        AnimeBase = true, AnimeUpper = true, AnimeArmL = false, AnimeArmR = false;
    bool        ParentUpperBody = false, ParentLowerBody = false;
    Ref<Object>          RidingCharacter;
    Ref<CharacterStatus> riderStatus;
    Ref<VehicleBaseIK>   riderIK;

    void Init(Ref<Object> wearer, bool flag);
    void End(bool keepParent);
    void LayDown();                                    ///< a step ahead of whoever wears it
    void PlayAnime(Ref<Object> wearer);
    bool worn() const;                                 ///< by whoever put it on last

    void onTriggerEnter(const Contact& who) override;
    void onTriggerLeave(const Contact& who) override;
    void onDestroy() override;

private:
    void solid(bool on);

    Playing plays_;                                    // whoever wears it
};
