#pragma once
#include "platform/object.hpp"
#include "vehicles/riding_abilities.hpp"

/// A car that is a toy of a scene: whoever sits in it steers it, whatever it is made of.
class CarRideableObject : public Component {
public:
    enum class RideObjectType { Car, Bus };
    RideObjectType m_RideObjectType = RideObjectType::Car;
    Ref<Object>    m_MountParent;                      ///< where its driver sits; none: in its middle

    void InputON(bool on);

    void onStart() override { InputON(false); }
    void onPhysicsStep() override;
    void onDestroy() override { RidingAbility::LetEverybodyOff(*object()); }

private:
    bool         driven_ = false;
    int          looked_ = 0;                          // physics steps since it looked where it is
    Object::Pose good_;                                // where it last stood on its wheels
};

/// Drives such a car: the one beside which it stands.
class CarRide : public RidingAbility {
public:
    Ref<CarRideableObject> m_CarRideableObject;

    std::string Prompt() const override { return m_Active ? "Action:Get out" : "Action:Get in"; }
    Ref<Object> Target() const override;
    void        SetTarget(const Ref<Object>& car) override;
    bool        CanStartAbility() override;
    void        AbilityStarted() override;
    void        AbilityStopped() override;
    std::string GetDestinationState(int layer) override { return layer > 1 ? "" : "Drive.Movement"; }

    void onPhysicsStep() override;
    void onTriggerEnter(const Contact& zone) override;
    void onTriggerLeave(const Contact& zone) override;

private:
    void TakeIt();
};
