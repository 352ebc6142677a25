#pragma once
#include "platform/component.hpp"

class Animator;

/// Keeps a rider on the seat, with hands and feet on what it rides.
class VehicleBaseIK : public Component {
public:
    struct IKPointsClass { Ref<Object> rightHand, leftHand, rightFoot, leftFoot; };   ///< none leaves that limb free

    Ref<Animator> RiderAnimator;
    bool          ikActive = false;
    IKPointsClass IKPoints;
    bool          Astride = false;                     ///< knees out, round a horse
    Ref<Object>   Cushion;                             ///< on which the body sits, however tall it is; none: as it stands

    void InitVehicle();
    void FootIKignore() {}                             ///< a foot without a point stays as the clip has it

    void onWake() override { InitVehicle(); }
    void onLateStep() override;
};
