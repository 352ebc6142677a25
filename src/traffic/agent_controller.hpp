#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <optional>
#include <vector>

/// The mind of a chasing or racing car: from what lies around it and where it wants to go it makes one direction.
class AgentController : public Component {
public:
    struct WeightsClass {
        float pursuit = 1, avoidObstacle = 1, containment = 1, pathFollowing = 3, seperation = 10, unallignedCollisionAvoidence = 3, queuing = 2;
    } weights;
    struct StrengthClass {
        float pursuitAhead = 10, queuingAhead = .1f, seperationDistance = 8, unalignedAvoidenceAhead = 1, containmentAhead = 10, pridictPath = 1;
    } strengths;
    struct LimitAndInfluence {
        float maximumDistanceForPursuit = 30, maximumContainmentDistance = 25, maximumObstacleAvoidenceDistance = 20;
        float detectionLength = 5, avoidForce = 1, velocitySensorMultiplier = .25f;
    } limitersAndInfluencers;
    struct ReversingVariables {
        bool  canReverse = false;
        float minVelocityForReverseTimeOut = .25f, reverseTimeOutCounter = 0, reverseTimeOutIn = .25f, reversingSensorMultiplier = .35f;
        bool  reversing = false;
    } reverseControl;

    Ref<Object> target;                                ///< none: it rests
    std::optional<Vec3> by;                            ///< a point on its way there that it makes for first
    std::vector<Ref<Object>> sensors;                  ///< each looks along its forward axis
    Vec3     steerVector, velocity;
    bool     somethingDetected = false;
    uint32_t whatIsaWall = 0, useSensorsOn = 0;        ///< layers
    bool     isPolice = false;                         ///< it only minds other police
    bool     policing = false;                         ///< it is after somebody: no race leads it

    Vec3 SteerVector() const { return steerVector; }
    bool SomethingDetected() const { return somethingDetected; }
    bool isReversing() const { return reverseControl.reversing; }
    void Provoke(Ref<Object> by);                      ///< for a moment it only wants to get at them
    void CalmDown();
    void Rest() { reverseControl.reversing = false; reverseControl.reverseTimeOutCounter = 0; }        ///< it stands because it wants to

    void onEnable() override;
    void onStep() override;
    void onDisable() override;

private:
    enum Category { Nothing, Pursuit, Obstacle, Wall };
    struct Sighting {
        Category category = Nothing;
        Vec3     push;
    };
    Sighting Look(const Object& sensor, float far) const;
    Vec3  ComputeSteering(Vec3 seek);
    Vec3  ComputeSeparation() const;
    Vec3  ComputeUnalignedAvoidance() const;
    bool  IsNeighbourAhead() const;
    void  NoticeBeingStuck();
    bool  Minds(const AgentController& other) const;
    float Reach() const { return strengths.seperationDistance * limitersAndInfluencers.velocitySensorMultiplier; }
    Ref<Object> provoker_, before_;                    // its target until then
    Vec3  lastPosition_;
    float sensingRadius_ = 0;
    bool  sensorHit_ = false;
};
