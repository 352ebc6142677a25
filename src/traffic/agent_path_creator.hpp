#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class AgentController;

/// The line of a race, smooth through the points of its course. Whoever has a mind is led along it.
class AgentPathCreator : public Component {
public:
    std::vector<Vec3> points;                          ///< the course
    bool  circuit = false;                             ///< its last point leads to the first
    float pathResolution = .1f;                        ///< steps between two of them, as a share of the way
    float radius = 5;                                  ///< metres beside the line within which everybody drives as they like
    float pathPridictionMultiplier = .5f;              ///< seconds for which racers look ahead
    bool  oneWay = false;                              ///< whoever has turned round is led on all the same
    int   oneWaySkipPoint = 3;                         ///< to so many steps ahead
    std::vector<Vec3> path;

    std::vector<Vec3> GetPath() const;
    void  StartTheRace();                              ///< lays the line; next it is told whom it leads
    void  AddNewAgent(Ref<AgentController> agent, bool races = true);

    struct Spot { size_t step; Vec3 at; };
    Spot  Nearest(Vec3 place) const;                   ///< on the line
    float MetresTo(const Spot& spot) const;
    float length() const { return metres_.empty() ? 0 : metres_.back(); }
    Vec3  at(float metres) const;                      ///< of a circuit also beyond one round
    Vec3  wayAt(float metres) const;

    void onStep() override;

private:
    struct Follower {
        Ref<AgentController> agent;
        Ref<Object>          handle;                   // what it makes for
        bool                 races;
    };
    size_t After(size_t step) const;
    void   LearnBends();
    void   Lead(const Follower& one) const;
    void   LeadAside(const Follower& one) const;
    std::vector<Follower> followers_;
    std::vector<float>    metres_;                     // from the first point to each, and once round
    std::vector<float>    fastest_;                    // metres a second at each from which the next bend can be driven
};
