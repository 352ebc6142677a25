#pragma once
#include "platform/component.hpp"

class Body;
class VehicleController;
class VehicleStandardInput;

/// A car for whoever has never driven one. Hedges, lamps and planters do not stop it, it slides along them; and in a race it
/// slows down before bends and leans towards the road.
class LentCar : public Component {
public:
    void onStart() override;
    void onPhysicsStep() override;
    void onCollisionEnter(const Contact& hit) override { SlideAlong(hit); }
    void onCollisionStay(const Contact& hit) override { SlideAlong(hit); }

private:
    void KeepToRoad();
    void SlideAlong(const Contact& hit);
    Ref<VehicleController>    car_;
    Ref<VehicleStandardInput> hands_;
    Ref<Body> body_;
    float came_ = 0;                                   // metres a second in which it came up to what it touches
    float touches_ = 0;                                // seconds for which it still does
    Vec3  past_;                                       // the way to the side, past a lamp
};
