#pragma once
#include "platform/component.hpp"

// Places where something happens to a car that drives in.

/// A booth that sprays it in any colour.
class CarColorChange : public Component {
public:
    int Price = 1000;

    void onTriggerEnter(const Contact& visitor) override;
};

/// A garage: as good as new, for money.
class CarRepairTrigger : public Component {
public:
    int Price_CarRepair = 3000;

    void onTriggerEnter(const Contact& visitor) override;

private:
    double lastUse_ = -10;
};
