#pragma once
#include "platform/component.hpp"

/// Finds out where people can walk, once the whole town stands. What it has found is kept from one run to the next.
class TownWays : public Component {
public:
    void onWake() override;
    void onStart() override;
};
