#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <optional>
#include <string>

class StreetAICarObstacleSensor;
class StreetWaypointTracker;
class VehicleController;

/// Drives a car through the town's traffic. Switched off, it lets go of the wheel.
class StreetAICar : public Component {
public:
    Ref<StreetWaypointTracker>     tracker;
    Ref<StreetAICarObstacleSensor> obstacleSensor;
    Ref<VehicleController>         carModel;
    float maxFullSpeed = 40, maxSlowSpeed = 10;        ///< km/h on a straight road, and in the tightest bends
    float maxBlockedTime = 60;                         ///< seconds; then it drives somewhere else, if nobody sees that

    void  SeatDriver(int looksLike);                   ///< somebody like that one of the cast sits at the wheel
    void  JumpOut(const std::string& line, Ref<Object> from);          ///< the driver runs from there and says that
    void  HandOver(bool toPlayer);                     ///< once the player has left it somewhere, it drives its round again
    void  DriveOn();
    float speed() const;
    float blockedFor() const { return blocked_; }      ///< seconds, red lights left out

    void onWake() override;
    void onEnable() override;
    void onPhysicsStep() override;
    void onDisable() override;

private:
    void  Think();
    float SafeSpeed() const;
    void  Steer();
    void  FindWayOut();
    void  GoRound();
    void  BackUp();
    static Ref<StreetAICar> driverOf(const Ref<Object>& car);
    bool  shouldGoBack() const;
    bool  isTrying() const;
    void  Honk();
    void  LampsAndEngine();
    float wanted_ = 0, blocked_ = 0, honks_ = 0;       // metres a second; seconds
    float backs_ = 0;                                  // metres that it still backs up
    float tried_ = 0;                                  // how long it had been blocked when it last did
    Vec3  stoodAt_;                                    // before that
    bool  atLight_ = false, needsRoom_ = false;        // it stands at a light, or behind whoever does; it would back up
    std::optional<Vec3> round_;                        // what it drives round
    float wheelbase_ = 2.5f;
    Ref<Object> driver_;
    int   thinks_ = 0;                                 // physics steps until it looks again
};
