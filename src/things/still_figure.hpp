#pragma once
#include "platform/component.hpp"

/// Only looks like somebody: a statue, a model, a figure of wax.
class StillFigure : public Component {
public:
    std::string Who, Pose;                             ///< the path of its body; the motion whose pose it keeps

    void onWake() override;
    void onStart() override;
};
