#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

enum class PathState { Complete, Partial, Invalid };

/// Finds its way over the navigation mesh. It moves its object, or only says where to go.
class NavAgent : public Component {
public:
    float Speed = 3.5f, Acceleration = 8, TurnSpeed = 120;   ///< metres and degrees a second
    float StoppingDistance = 0, Radius = 0.3f, Height = 1.7f, BaseOffset = 0;
    bool  UpdatesPosition = true, UpdatesRotation = true;    ///< off: only nextPosition() and desiredVelocity() tell
    bool  AutoBraking = true;

    bool  setDestination(Vec3 goal);           ///< also off the mesh, harmlessly; false if no way can be asked for
    Vec3  destination() const;
    bool  hasPath() const;
    bool  pathPending() const;
    PathState pathState() const;
    const std::vector<Vec3>& corners() const;
    void  resetPath();
    float remainingDistance() const;
    Vec3  velocity() const;
    void  setVelocity(Vec3 velocity);
    Vec3  desiredVelocity() const;
    Vec3  steeringTarget() const;
    Vec3  nextPosition() const;
    void  setNextPosition(Vec3 position);
    bool  warp(Vec3 position);
    bool  onMesh() const;
    bool  stopped() const;
    void  setStopped(bool on);

    void onEnable() override;
    void onDisable() override;

private:
    friend struct NavigationParts;
    Vec3  goal_, next_, velocity_, desired_;
    std::vector<Vec3> corners_;
    size_t corner_ = 0;
    PathState state_ = PathState::Invalid;
    bool  stopped_ = false, pending_ = false, onMesh_ = false, hasPath_ = false;
    uint32_t slot_ = 0;
};

/// A moving thing that agents walk around.
class NavObstacle : public Component {
public:
    Vec3 Center, Size{1, 1, 1};
    bool Carves = false;                       ///< cuts its hole into the mesh once it stands still

    void onEnable() override;
    void onDisable() override;

private:
    friend struct NavigationParts;
    uint32_t slot_ = 0;
};

/// The walkable mesh, made from fixed colliders.
class Navigation {
public:
    static void build();                                         ///< for all that stands now
    static void rebuildInside(const Bounds& box);                ///< at run time, without a hitch
    static bool ready();
    static bool nearest(Vec3 to, float within, Vec3* found);
    static PathState path(Vec3 from, Vec3 to, std::vector<Vec3>* corners);
    static bool ray(Vec3 from, Vec3 to, Vec3* stop);             ///< true if something ends the way before `to`
    static bool save(const std::string& file);                   ///< a built mesh, to load instead of building
    static bool load(const std::string& file);
};

/// Moves its object along a smooth line through points.
class PathMover : public Component {
public:
    std::vector<Vec3> Points;
    float Speed = 5;                           ///< metres a second
    bool  Closed = false, LooksAhead = true, Playing = true;

    float length() const;
    float travelled() const { return travelled_; }
    void  setTravelled(float metres);
    Vec3  pointAt(float metres) const;

    void onStep() override;

private:
    float travelled_ = 0;
};
