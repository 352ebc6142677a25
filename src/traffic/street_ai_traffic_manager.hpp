#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"

#include <vector>

class StreetAICar;
class StreetTrafficLight;
class StreetWaypoint;

/// Lays the lanes of content/town/roads into the town, makes its lights take turns, and knows all who drive there.
class StreetAITrafficManager : public Component {
public:
    static inline Ref<StreetAITrafficManager> Instance;

    std::vector<Ref<StreetWaypoint>>     waypoints;
    std::vector<Ref<StreetTrafficLight>> lights;
    std::vector<Ref<StreetAICar>>        cars;

    /// Where cars of that model begin their round: "Sedan", "Keitora", "Minivan" or "Compact".
    Ref<StreetWaypoint> StartOf(const std::string& model) const;
    /// For cars in a hurry: the shortest way along the lanes, from near `from` to near `to`.
    std::vector<Vec3> WayBetween(Vec3 from, Vec3 heading, Vec3 to) const;
    static void join(StreetAICar* car, bool on);

    void onWake() override;
    void onStart() override;

private:
    std::vector<std::pair<std::string, size_t>> starts_;
};
