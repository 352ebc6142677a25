#pragma once
#include "platform/component.hpp"

class Carry;

/// In an ambulance: whoever is brought to it knocked out lies here, until the driver gets out again.
class Stretcher : public Component {
public:
    /// Nobody drives with somebody in the arms: the knocked-out lie down in it, others stand beside the vehicle.
    static void TakeFrom(Carry& arms, Object& vehicle);
    static void Empty(Object& vehicle);

    void onStep() override;                            ///< in bends they roll to the outside, unless the player wants them strapped in

private:
    Ref<Object> patient_, parentBefore_;
    float       roll_ = 0;                             // degrees
};
