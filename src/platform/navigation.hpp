#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

namespace navigation {
struct Walker;
struct Carver;
}

enum class PathState { Complete, Partial, Invalid };

/// Finds its way over the navigation mesh. It moves its object, or only says where to go. It steps before the physics
/// step of its object's other components.
class NavAgent : public Component {
public:
    float Speed = 3.5f, Acceleration = 8, TurnSpeed = 120;   ///< metres and degrees a second
    float StoppingDistance = 0, Radius = 0.3f, BaseOffset = 0;
    bool  UpdatesPosition = true, UpdatesRotation = true;    ///< off: only nextPosition() and desiredVelocity() tell
    bool  AutoBraking = true;                                ///< slows down before its goal
    bool  AvoidsOthers = true;

    bool  setDestination(Vec3 goal);           ///< also off the mesh, harmlessly; false if no way can be asked for
    Vec3  destination() const { return goal_; }
    bool  hasPath() const { return !corners_.empty(); }
    bool  pathPending() const { return pending_; }           ///< its way is being looked for
    PathState pathState() const { return state_; }
    const std::vector<Vec3>& corners() const { return corners_; }   ///< those still ahead, the goal last
    void  resetPath();
    float remainingDistance() const;                         ///< along the way; without one 0
    Vec3  velocity() const { return velocity_; }
    void  setVelocity(Vec3 velocity) { velocity_ = velocity; }
    Vec3  desiredVelocity() const { return desired_; }
    Vec3  steeringTarget() const;
    Vec3  nextPosition() const { return next_; }
    void  setNextPosition(Vec3 position);                    ///< where the body really went
    bool  warp(Vec3 position);                               ///< moves its object too; false if there is no mesh near
    bool  onMesh() const { return polygon_; }
    bool  stopped() const { return stopped_; }
    void  setStopped(bool on) { stopped_ = on; }

    void onEnable() override;
    void onDisable() override;

private:
    friend struct navigation::Walker;
    Vec3     goal_, next_, velocity_, desired_, placed_;     // placed: where it last put its object
    std::vector<Vec3>  corners_;
    std::vector<float> rest_;                                // metres from each corner to the goal
    PathState state_ = PathState::Invalid;
    bool     stopped_ = false, pending_ = false;
    uint32_t polygon_ = 0;                                   // of the mesh, under next_
    int      seen_ = -1, place_ = -1;                        // the mesh's changes it knows; its place among the agents
};

/// Agents walk around it. One that carves cuts its hole into the mesh, so that ways lead around it from the start.
class NavObstacle : public Component {
public:
    Vec3 Center, Size{1, 1, 1};
    bool Carves = false;

    Bounds bounds() const;
    void   onEnable() override;
    void   onDisable() override;

private:
    friend struct navigation::Carver;
    Bounds carved_;                                          // where its hole is
    Vec3   last_;
};

/// The walkable mesh, made from fixed colliders and from ground that is laid over them.
class Navigation {
public:
    /// Triangles, three corners each, on which people walk, solid or not. How gladly, a line of content/ways.txt says.
    struct Cover {
        std::vector<Vec3> corners;
        int               kind = 0;
    };
    static void lay(std::vector<Cover> all);                     ///< instead of those before; counts once their place is rebuilt
    static void build();                                         ///< for all that stands now; some seconds for the whole town
    static void rebuildInside(const Bounds& box);                ///< without a hitch: it counts in the second frame after;
                                                                 ///< ground beyond what was built stays unknown
    static bool built();
    static bool ready();                                         ///< built, and no rebuilding under way
    static bool nearest(Vec3 to, float within, Vec3* found);
    static PathState path(Vec3 from, Vec3 to, std::vector<Vec3>* corners);
    static bool ray(Vec3 from, Vec3 to, Vec3* stop);             ///< true if something ends the way before `to`
    static bool save(const std::string& file);                   ///< the built mesh
    static bool load(const std::string& file);                   ///< build() then makes only what has changed since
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
    struct Mark {
        float metres;
        Vec3  at;
    };
    const std::vector<Mark>& marks() const;
    float travelled_ = 0;
    mutable std::vector<Mark> marks_;
    mutable std::vector<Vec3> measured_;
    mutable bool              measuredClosed_ = false;
};
