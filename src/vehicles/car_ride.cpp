/*
 * Lets the player get into a toy car of a scene, and keeps that car usable. Coming into its
 * trigger zone notes it as the target; starting the ability walks up to it, and on arrival the
 * seat, the input, the camera and the hands are taken, to be given back when the ride stops. The
 * car itself brakes once nobody drives it, freezes when slow, and returns to its last good place
 * after falling over or into water.
 */
#include "vehicles/car_ride.hpp"

#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/town_menus.hpp"
#include "vehicles/footing.hpp"
#include "vehicles/in_reach.hpp"
#include "vehicles/raycast_wheels.hpp"
#include "vehicles/vehicle_base_ik.hpp"
#include "vehicles/vehicle_standard_input.hpp"

static const RegisterEnum<CarRideableObject::RideObjectType> kinds({{"Car", CarRideableObject::RideObjectType::Car}, {"Bus", CarRideableObject::RideObjectType::Bus}});
static const Register<CarRideableObject> toy("CarRideableObject", [](Fields<CarRideableObject>& it) {
    using C = CarRideableObject;
    it.field("m_RideObjectType", &C::m_RideObjectType);
    it.field("m_MountParent", &C::m_MountParent);
});
static const Register<CarRide, RidingAbility> type("CarRide");

// Switching on also frees the body, which rolling out has made kinematic. Switching off leaves it
// loose, so that onPhysicsStep can still brake it before it freezes.
void CarRideableObject::InputON(bool on) {
    driven_ = on;
    if (auto hands = object()->get<VehicleStandardInput>()) hands->setEnabled(on);
    if (auto hands = object()->get<Controller>()) hands->setEnabled(on);
    if (auto body = object()->get<Body>(); on && body) body->setKinematic(false);
}

/// A soapbox rolls out when its driver is gone. Neither water nor its own roof keeps it.
void CarRideableObject::onPhysicsStep() {
    constexpr int   every = 10;
    constexpr float still = .2f, brakes = 3;
    auto body = object()->get<Body>();
    auto wheel = object()->inChildren<RaycastWheel>();
    if (!body || body->isKinematic() || !wheel) return;
    if (!driven_ && wheel->IsGrounded()) {
        // With a step of 0.02 s this keeps 1 - 3 * 0.02 = 94 % of the speed each time. Below 0.2
        // the body turns kinematic, and the check above then skips it until InputON(true).
        body->setVelocity(body->velocity() * (1 - brakes * Time::step()));
        if (length(body->velocity()) < still) return body->setKinematic(true);
    }
    if (++looked_ < every) return;
    looked_ = 0;
    Vec3 at = object()->position();
    // An up.y of .4 is a lean of about 66 degrees. The place is noted only with the wheel on the
    // ground, or the car could later be put back into mid-air.
    if (object()->up().y > .4f && Footing::isDry(at)) {
        if (wheel->IsGrounded()) good_ = {at, Quat::angles(0, object()->angles().y, 0)};
        return;
    }
    body->setVelocity({});
    body->setAngularVelocity({});
    object()->setPose(good_.at + Up * .1f, good_.turn);
}

/// Its hull, which one touches in its zone, is none.
static Ref<CarRideableObject> carOf(const Contact& zone) {
    return zone.other && zone.other->isTrigger() ? zone.other->object()->inParents<CarRideableObject>(true) : Ref<CarRideableObject>();
}

void CarRide::onTriggerEnter(const Contact& zone) {
    auto car = !m_Active && object()->tag() == "Player" && comesWith(*this, zone) ? carOf(zone) : nullptr;
    if (car) m_CarRideableObject = car;
}

void CarRide::onTriggerLeave(const Contact& zone) {
    if (m_Active || !leavesWith(*this, zone)) return;
    // Only the noted car is forgotten: where two zones overlap, leaving the first must not lose
    // the second.
    if (m_CarRideableObject && carOf(zone) == m_CarRideableObject) m_CarRideableObject = {};
}

Ref<Object> CarRide::Target() const { return m_CarRideableObject ? m_CarRideableObject->object() : nullptr; }

void CarRide::SetTarget(const Ref<Object>& car) { m_CarRideableObject = car ? car->get<CarRideableObject>() : nullptr; }

bool CarRide::CanStartAbility() { return m_CarRideableObject && m_Controller->m_Grounded && FitsOn(m_CarRideableObject->object()); }

void CarRide::AbilityStarted() {
    Ability::AbilityStarted();
    if (m_CarRideableObject) WalkUpTo(*m_CarRideableObject->object(), [this] { TakeIt(); });
}

void CarRide::TakeIt() {
    if (!m_CarRideableObject) return;          // it has gone meanwhile
    auto& car = *m_CarRideableObject;
    GetOn(car.object(), car.m_MountParent ? car.m_MountParent : Ref<Object>(car.object()));
    car.InputON(true);
    SeeFromBehind(car.object(), true);
    if (auto menus = TownMenus::here(); menus && menus->m_CanvasCarSpeed) menus->m_CanvasCarSpeed->setActive(false);       // a toy has no clock
    auto hands = object()->get<VehicleBaseIK>() ? object()->get<VehicleBaseIK>() : object()->add<VehicleBaseIK>();
    hands->Cushion = object()->parent();
    if (auto wheel = car.object()->find("SteeringWheel")) hands->IKPoints = {wheel->find("GripR"), wheel->find("GripL"), {}, {}};
    hands->ikActive = true;
    m_AnimatorMonitor->DetermineStates();
}

void CarRide::onPhysicsStep() {
    // The car can vanish under its driver, who would otherwise stay in the driving state.
    if (m_Active && !m_CarRideableObject) StopAbility(true);
}

// The target stays noted, so whoever still stands beside the car can get in again without entering
// its zone anew.
void CarRide::AbilityStopped() {
    if (auto hands = object()->get<VehicleBaseIK>()) hands->destroyNow();
    if (m_CarRideableObject) {
        GetOff();
        m_CarRideableObject->InputON(false);
        SeeFromBehind(m_CarRideableObject->object(), false);
    }
    Ability::AbilityStopped();
}
