#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <string>
#include <vector>

class PathMover;
class SitObject;

// The rides of the amusement park, and what carries people in them.

enum class RideType { JetCoaster, CoffeeCup, Balloon, FreeFall, SwanBoat };

/// A part of a ride that has seats. One boards it near its exit, and whoever gets up is set down there, however high it is.
class RideCarriage : public Component {
public:
    std::string Exit;                                  ///< a point of the town, by its name
    float       Reach = 3;                             ///< metres from there: near enough to board
    std::string Cheer;                                 ///< what whoever boards cries; empty: nothing

    std::vector<Ref<Object>> riders() const;
    void Say(RideType ride, int point) const;          ///< what everybody in it says at that point of the ride

    void onStart() override;
    void onStep() override;

private:
    Ref<Object>                 exit_;
    std::vector<Ref<SitObject>> seats_;
    std::vector<Ref<Object>>    riders_;
};

/// Keeps what it hangs on upright, as a gondola is however the wheel stands.
class KanranSyaGondoraRigidPivot : public Component {
public:
    void onStart() override;
    void onStep() override;

private:
    Quat upright_;
};

/// The roller coaster's train: it waits, is drawn up, and falls.
class YuenchiWayPointEvent : public Component {
public:
    std::vector<Vec3>        Points;                   ///< the middle of the track, a closed line in the world
    std::vector<Ref<Object>> JetBoat;                  ///< its cars, the first one first
    float                    Start = 0;                ///< metres along the track, where it waits
    float                    Wait = 14;                ///< seconds

    void onStart() override;
    void onStep() override;

private:
    void place();
    void tell();

    Ref<PathMover> track_;
    float travelled_ = 0, speed_ = 0, waits_ = 0;
    int   told_ = 0;
};

/// The free fall's cage: up slowly, down at once.
class YuenchiFreeFallCage : public Component {
public:
    float Height = 31, Wait = 12;                      ///< metres, seconds below

    void onStart() override;

private:
    Routine Ride();
};

/// The hot-air balloon. It starts when somebody climbs in, and flies from point to point.
class YuenchiKikyuMove : public Component {
public:
    std::vector<Ref<Object>> MovePoints;               ///< the town's points "Sky_Balloon_1", "Sky_Balloon_2" and so on
    Ref<Object>              FireTrm;                  ///< its burner
    float                    speed = 2.2f;

    void MoveStart();

    void onStart() override;
    void onPhysicsStep() override;
    void onTriggerEnter(const Contact& guest) override;
    void onTriggerLeave(const Contact& guest) override;

private:
    Ref<Object> flame_;
    int         next_ = -1;                            // the point that it flies to; none while it waits
};
