#pragma once
#include "platform/component.hpp"

// Places where something happens to a vehicle that drives in.

/// A booth that sprays it in any colour.
class CarColorChange : public Component {
public:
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

/// Water that one drives into.
class CarWaterTrigger : public Component {
public:
    void onTriggerEnter(const Contact& visitor) override;
    void onTriggerLeave(const Contact& visitor) override;
};

/// Water with a firm surface.
class CarWaterCollider : public Component {
public:
    void onCollisionEnter(const Contact& visitor) override;
};
