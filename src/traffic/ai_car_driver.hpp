#pragma once
#include "platform/component.hpp"

class AgentController;
class VehicleController;

/// Hands and feet of an agent: it turns where its mind wants to go, as fast as the bend allows.
class AICarDriver : public Component {
public:
    float maxSpeed = 120, maxReverseSpeed = 50;        ///< km/h
    float bendSpeed = 1000;                            ///< km/h, as whoever leads it knows the road
    float brakeSenstivity = .75f;                      ///< how far behind the car its aim may lie before it stops for it
    float steerStabilityThreshold = .15f;              ///< of the full lock: what lies less aside it drives straight at
    bool  speedRelativeSteer = false;                  ///< it turns the wheel no farther than its tyres hold
    float bold = 1;                                    ///< of the speed at which others take a bend
    float mistakes = 0;                                ///< 0 to 1: how often it is too late for a bend
    float keepsOff = 0;                                ///< metres before the target at which it stops
    Ref<Object> rams;                                  ///< the one vehicle that it may touch, gently

    void onWake() override;
    void onEnable() override;
    void onPhysicsStep() override;
    void onDisable() override;
    void onCollisionEnter(const Contact& hit) override;
    void onTriggerStay(const Contact& zone) override;
    void onTriggerLeave(const Contact& zone) override;

private:
    float Aside();
    bool  WaitsBesideTarget();
    void  LookForAWayOut(float aside);
    void  BackUp();
    float GoRound(float aside);
    void  Steer(float aside) const;
    void  HoldPace(float aside);
    float Limit(float aside) const;
    void  LookAhead();
    bool  Errs();
    Ref<AgentController>   agent_;
    Ref<VehicleController> car_;
    float zoneMaxSpeed_ = 1000;
    float lapse_ = 0;                                  // seconds until it errs again; below 0 it does
    float backs_ = 0, dodges_ = 0;                     // seconds for which it still backs up, and then goes round
    float mostForWay_ = 1000;                          // metres a second that what lies ahead allows
    int   tries_ = 0;                                  // how often it has backed up
    int   looks_ = 0;                                  // physics steps until it looks again
    bool  turnsRound_ = false;                         // it backs up for that
    bool  waits_ = false;                              // beside its target
    float round_ = 1;                                  // the side to which it turns round, as below
    float side_ = 1;                                   // 1: to the right
};
