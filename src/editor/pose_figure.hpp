#pragma once
#include "platform/ui/widget.hpp"

#include <string>
#include <vector>

/// A small person in a pose, drawn from the motion itself: whatever is added to the catalogue has its picture.
class PoseFigure : public Widget {
public:
    std::string pose;                                  ///< a motion

    static bool lies(const std::string& pose);

    static constexpr float HipsHeight = .761f;         ///< metres: of the model that holds all poses
    struct Moment { Vec3 head, hips; };
    /// Where they are in one round of those motions, from the model's own place.
    static std::vector<Moment> round(const std::string& base, const std::string& upper);

    void paint(Painter& painter, const Spot& spot) override;
};
