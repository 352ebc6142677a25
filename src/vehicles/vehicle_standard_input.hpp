#pragma once
#include "platform/component.hpp"

class VehicleController;

/// Turns wheel, pedals and keys into a car's four inputs, while the player drives it.
class VehicleStandardInput : public Component {
public:
    enum class ThrottleBrakeAxes { SingleAxis, SeparateAxes, Both };

    Ref<VehicleController> target;                     ///< none: the one on its own object
    bool  continuousForwardAndReverse = true;          ///< the brake drives it back once it stands; else a key has to be held
    ThrottleBrakeAxes throttleAndBrakeInput = ThrottleBrakeAxes::SingleAxis;   ///< Both: whichever is pressed more
    std::string steerAxis = "Horizontal", throttleAndBrakeAxis = "Vertical", throttleAxis = "Fire2", brakeAxis = "Fire3", handbrakeAxis = "Jump";
    std::string resetVehicleKey = "ResetVehicle", reverseKey = "ReverseGear";
    float steerRate = 2.6f, steerBackRate = 5;         ///< full locks a second by which the wheel follows a key, slower at speed
    bool  gentle = false;                              ///< it asks no more of the tyres than they hold

    void Stop(bool on);                                ///< the driver wants to get out: it brakes by itself, whoever drove
    bool stops() const { return stops_; }
    bool wantsToGoOn() const;                          ///< some pedal is pressed

    void onEnable() override;
    void onDisable() override;
    void onStep() override;
    void onPhysicsStep() override;

private:
    struct Pedals { float forward = 0, reverse = 0; };
    Pedals pedals() const;
    void   Press(VehicleController& car, Pedals pedals) const;

    float steer_ = 0;
    float firmness_ = 0;                               // of the foot; it is gentle when the car first moves off
    bool  stops_ = false;
    bool  resetRequested_ = false;                     // since the last physics step
    double tuned_ = 0;
};
