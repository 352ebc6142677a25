#pragma once
#include "platform/ui/widget.hpp"

#include <string>

/// A small person in a pose, drawn from the motion itself: whatever is added to the catalogue has its picture.
class PoseFigure : public Widget {
public:
    std::string pose;                                  ///< a motion

    static bool lies(const std::string& pose);

    void paint(Painter& painter, const Spot& spot) override;
};
