/*
 * Decides for each collider near the fence whether the solid box stops it, by switching the
 * collision of that pair off and on. Entering lists a collider in near_, every step decides anew
 * for those listed, and leaving gives the collision back. The component is enabled only while the
 * list has entries.
 */
#include "zones/air_guard.hpp"

#include "people/abilities/does.hpp"
#include "people/abilities/fly.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

#include <algorithm>

static const Register<AirGuard> type("AirGuard");

/// People on foot, limp ones too, and whatever has wheels.
static bool mayFall(const Collider& one) {
    auto& body = *one.object();
    if (auto who = body.inParents<CharacterStatus>(true)) return !does<Fly>(*who->object());
    return body.inParents<VehicleController>() || body.inParents<BikeControl>() || body.inParents<VehicleBaseController>();
}

void AirGuard::onWake() {
    for (auto& box : object()->all<Collider>())
        if (!box->isTrigger()) wall_ = box;
    setEnabled(false);
}

void AirGuard::onTriggerEnter(const Contact& guest) {
    if (!guest.other || guest.other->isTrigger() || !wall_) return;
    wall_->ignore(guest.other, !mayFall(*guest.other));
    near_.push_back(guest.other);
    setEnabled(true);
}

void AirGuard::onTriggerLeave(const Contact& guest) {
    // A collider that is not listed changes nothing. wall_ needs no check below, because nothing
    // is listed without it.
    if (!std::erase(near_, guest.other) || !guest.other) return;
    wall_->ignore(guest.other, false);
    setEnabled(!near_.empty());
}

void AirGuard::onStep() {
    // Colliders that are gone must be dropped first, as the loop dereferences every entry.
    std::erase_if(near_, [](auto& one) { return !one; });
    for (auto& one : near_) wall_->ignore(one, !mayFall(*one));
    setEnabled(!near_.empty());
}
