#pragma once
#include "platform/component.hpp"

class Animator;

/// Keeps a rider's hands and feet on what it rides.
class VehicleBaseIK : public Component {
public:
    struct IKPointsClass { Ref<Object> rightHand, leftHand, rightFoot, leftFoot; };   ///< none leaves that limb free

    Ref<Animator> RiderAnimator;
    bool          ikActive = false;
    IKPointsClass IKPoints;

    void InitVehicle();
    void FootIKignore();
};
