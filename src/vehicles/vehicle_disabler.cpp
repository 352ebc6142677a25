/*
 * On start it switches off a car's controller, sound and player input, makes its body kinematic
 * and calls AttackSwitch on its CarAttack, passing over whichever of them the car lacks.
 */
#include "vehicles/vehicle_disabler.hpp"

#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/vehicle_audio.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_standard_input.hpp"

static const Register<VehicleDisabler> type("VehicleDisabler");

template<class T> static void switchOff(const Object& car) {
    if (auto part = car.get<T>()) part->setEnabled(false);
}

void VehicleDisabler::onStart() {
    switchOff<VehicleController>(*object());
    switchOff<VehicleAudio>(*object());
    switchOff<VehicleStandardInput>(*object());
    // Kinematic, it is not moved by forces or collisions.
    if (auto body = object()->get<Body>()) body->setKinematic(true);
    if (auto hits = object()->get<CarAttack>()) hits->AttackSwitch(false, true);
}
