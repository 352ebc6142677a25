#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class AgentController;

/// The line of a race. Whoever has a mind is led along it; of everybody it tells how far they have come.
class AgentPathCreator : public Component {
public:
    std::vector<Vec3> path;                            ///< of a ring: the last point leads to the first
    float radius = 2;                                  ///< how far beside it racers may look for room

    void  AddNewAgent(Ref<AgentController> agent);
    float length() const;
    Vec3  at(float metres) const;                      ///< also beyond one round
    Vec3  wayAt(float metres) const;
    /// How far somebody is who was at `before` a moment ago. Short cuts do not count, nor does driving round a pylon.
    float Follow(Vec3 place, float before) const;

    void onStep() override;

private:
    struct Racer {
        Ref<AgentController> agent;
        Ref<Object>          handle;                   // what it makes for
        float                metres = 0, aside = 0;
    };
    std::vector<Racer> agents_;
};
