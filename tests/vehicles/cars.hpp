#pragma once
#include "platform/physics.hpp"
#include "tests/test_world.hpp"
#include "vehicles/vehicle_controller.hpp"

/// One of that kind, ready to go.
inline Ref<VehicleController> makeCar(TestWorld& town, const char* path, Vec3 at = {}) {
    auto car = town.make<VehicleController>(path, at);
    car->object()->get<Body>()->setKinematic(false);
    car->setEnabled(true);
    return car;
}
