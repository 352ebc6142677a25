#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class AgentController;
class AICarDriver;
class Light;

/// Makes an agent a patrol car: it knows the streets, keeps to its speed, and wails. Whoever drives off is nudged and finds the
/// way blocked; where it has stopped somebody its officer gets out.
class AgentPolice : public Component {
public:
    float patrolSpeed = 70;                            ///< km/h

    bool AreWePolicing() const;
    void PlaySiren();
    void StopSiren();

    void onWake() override;
    void onEnable() override;
    void onDisable() override;
    void FindWay();

private:
    struct Ahead { Vec3 at; float astray, left; };     // a point of the way; how far beside it the car is, and from its end
    Ahead PointAhead(float metres) const;
    void  TakeStreets(AICarDriver& driver, Vec3 to);
    void  GoRoundUnseen();
    void  CloseIn(AICarDriver& driver);
    void  GetOutWhere(bool near);
    void  FollowOnFoot();
    void  GetIn();
    Ref<AgentController> agent_;
    std::vector<Vec3>    way_;                         // by the streets
    Ref<Object> officer_;                              // who got out of it
    bool   comesBack_ = false;                         // that officer
    float  beside_ = 0;                                // seconds for which it has stood there
    float  walked_ = 0;                                // metres from there to the target
    Vec3   wayTo_;                                     // where the target was when it chose that
    double chosen_ = -10;
    float  left_ = 0;                                  // metres to the end of its way, where it has last got on
    double marked_ = 0;                                // and when
};

/// While its patrol car is after somebody the street about it flickers.
class SirenAnimator : public Component {
public:
    Ref<AgentPolice>        myPoliceAgent;
    std::vector<Ref<Light>> myFlares;
    float sirenFrequency = 10, maxBrightness = 20;     ///< radians a second

    void onStep() override;
};

/// A ready patrol car of the police's answer, switched off until it is called.
Ref<Object> makePatrolCar(const std::string& name, Ref<Object> folder);
