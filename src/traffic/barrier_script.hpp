#pragma once
#include "platform/component.hpp"

/// A ring of shields.
class BarrierScript : public Component {
public:
    int BarrierLife = 0;                               ///< 0: it is down
};
