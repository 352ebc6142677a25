#pragma once
#include "platform/component.hpp"

class Swim;

/// Floats, and carries who holds on to it.
class FloatUkiwa : public Component {
public:
    float       FloatPower = 10;
    bool        isVehicle = false, EquipmentItem = false;              ///< worn by a swimmer
    Ref<Object> floatingChara;
    Ref<Swim>   swimAbility;

    void SetCharaTrm(Ref<Object> character, Ref<Swim> swim, bool equipped);
    void ResetCharaTrm();
};
