#pragma once
#include "platform/component.hpp"

class Swim;

/// Floats on the water, alone or round somebody's waist: nobody who wears it stays under.
class FloatUkiwa : public Component {
public:
    float       FloatPower = 10;                       ///< how fast it comes up
    bool        isVehicle = false, EquipmentItem = false;              ///< worn by a swimmer
    Ref<Object> floatingChara;
    Ref<Swim>   swimAbility;

    void SetCharaTrm(Ref<Object> character, Ref<Swim> swim, bool equipped);
    void ResetCharaTrm();

    void onPhysicsStep() override;

private:
    void LiftWearer();
    void Float();
};
