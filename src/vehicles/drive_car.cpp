/*
 * Runs a drive from getting in to getting out. The zones or SetTarget choose the vehicle; starting
 * walks up to it, and on arrival the seat, the wheel and, for the player, the camera are taken in
 * that order. A wish to get out at speed first makes the vehicle brake, and the physics step ends
 * the drive once it is slow enough. Whether the driver leaves or the vehicle breaks down,
 * AbilityStopped gives everything back.
 */
#include "combat/condition.hpp"
#include "combat/impulse.hpp"
#include "people/abilities/fly.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "town/body_kinds.hpp"
#include "town/town_buttons.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/car_sit_point.hpp"
#include "vehicles/in_reach.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_audio.hpp"
#include "vehicles/vehicle_base_ik.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_standard_input.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

// Getting into a car, and out of it again, however the drive ends.

static const Register<DriveOmbraVehicle, RidingAbility> type("DriveOmbraVehicle", [](Fields<DriveOmbraVehicle>& it) {
    it.field("m_VehicleController", &DriveOmbraVehicle::m_VehicleController);
});

static SeatType SeatOf(const Object& car) {
    // A vehicle without these fittings counts as Compact, and so gets the general driving pose.
    auto fittings = car.get<VehicleTireEffects>();
    return fittings ? fittings->seatType : SeatType::Compact;
}

// ---- Which car ----

void DriveOmbraVehicle::onTriggerEnter(const Contact& zone) { comesNear(*this, m_VehicleController, zone); }
void DriveOmbraVehicle::onTriggerLeave(const Contact& zone) { goesAway(*this, m_VehicleController, zone); }

Ref<Object> DriveOmbraVehicle::Target() const { return m_VehicleController ? m_VehicleController->object() : nullptr; }

void DriveOmbraVehicle::SetTarget(const Ref<Object>& car) { m_VehicleController = car ? car->get<VehicleController>() : nullptr; }

bool DriveOmbraVehicle::CanStartAbility() {
    return m_VehicleController && !m_VehicleController->BrokenFlag && FitsOn(m_VehicleController->object());
}

// ---- In ----

void DriveOmbraVehicle::AbilityStarted() {
    Ability::AbilityStarted();
    if (!m_VehicleController) return;
    WalkUpTo(*m_VehicleController->object(), [this] {
        if (!m_VehicleController) return;      // it has gone meanwhile
        auto& car = *m_VehicleController;
        auto  seats = car.object()->get<CarSitPoint>();
        // Time left over from an earlier stop must not count towards the next one.
        brakes_ = 0;
        // GetOn has to come before TakeWheel, which reads the driver's parent as the cushion for
        // the hands.
        GetOn(car.object(), seats ? seats->SeatFor(*object()) : Ref<Object>(car.object()));
        TakeWheel(true);
        TakeCamera(true);
        m_AnimatorMonitor->DetermineStates();
    });
}

template<class T> static void enable(const Object& car, bool on) {
    if (auto part = car.get<T>()) part->setEnabled(on);
}

/// The car obeys, its lamps are lit by the hour, and hands lie on the wheel.
void DriveOmbraVehicle::TakeWheel(bool on) {
    auto&   wheel = *m_VehicleController;
    Object& car = *wheel.object();
    auto    town = TownHours::here();
    CarManager::DriverChanged(car, on ? Ref<Object>(object()) : Ref<Object>());
    enable<VehicleStandardInput>(car, on);
    enable<VehicleAudio>(car, on);
    if (auto lamps = car.get<VehicleTireEffects>()) {
        lamps->TailLampONOFF(on);
        bool dark = town && town->isNight();
        // Getting in by day leaves the head lamps as they are, and getting out at night leaves
        // them burning; only getting out by day puts them out. Without TownHours it counts as day.
        if (on && dark) lamps->HeadLampONOFF(true);
        if (!on) lamps->SirenOFF();
        if (!on && !dark) lamps->HeadLampONOFF(false);
    }
    TakeSpotLight(car, on);
    if (auto hands = object()->get<VehicleBaseIK>(); !on && hands) hands->destroyNow();
    if (!on) return;
    auto hands = object()->get<VehicleBaseIK>() ? object()->get<VehicleBaseIK>() : object()->add<VehicleBaseIK>();
    hands->Cushion = object()->parent();
    if (wheel.IK_ON) hands->IKPoints = {wheel.IK_HandR, wheel.IK_HandL, {}, {}};
    hands->ikActive = true;
}

void DriveOmbraVehicle::TakeCamera(bool on) {
    auto town = TownVehicles::here();
    // Others drive through this ability too; only the player's own drive may move the camera and
    // change the buttons.
    if (!town || TownPlayer::now().m_Character != object()) return;
    town->m_Vehicle = on ? m_VehicleController : Ref<VehicleController>();
    town->isSportsCar = on && SeatOf(*m_VehicleController->object()) == SeatType::Sports;
    SeeFromBehind(m_VehicleController->object(), on);
    auto jet = m_VehicleController->object()->inChildren<ImpulseTrigger>(true);
    if (jet && TownButtons::now().TouchRig_WaterJet) TownButtons::now().TouchRig_WaterJet->setActive(on);
    // A water jet still running would otherwise go on after its driver has left.
    if (jet && !on) jet->object()->setActive(false);
}

std::string DriveOmbraVehicle::GetDestinationState(int layer) {
    if (layer > 1 || !m_VehicleController) return {};
    auto car = m_VehicleController->object();
    auto seat = SeatOf(*car);
    // This seat is asked for before the body, so children and cat butlers kneel in it too; in the
    // other seats they keep the general pose, whatever the car.
    if (seat == SeatType::Seiza) return "sit_04";
    if (BodyKinds::isCatButler(object()) || BodyKinds::isChild(object())) return "Drive.Movement";
    return seat == SeatType::Keitora ? "Drive.drive_keitora" : seat == SeatType::Miniban ? "Drive.drive_kyukyu" : seat == SeatType::Sports ? "Drive.drive_sports" : "Drive.Movement";
}

// ---- Out ----

bool DriveOmbraVehicle::ShouldProceedWithStop() {
    constexpr float walking = 1.5f;
    auto hands = m_VehicleController ? m_VehicleController->object()->get<VehicleStandardInput>() : Ref<VehicleStandardInput>();
    if (!hands || !hands->enabled() || knockedOut(*object())) return true;
    if (std::abs(m_VehicleController->speed) < walking) return true;
    hands->Stop(true);
    brakes_ = 0;
    return false;
}

void DriveOmbraVehicle::onPhysicsStep() {
    constexpr float still = .8f, patience = 5, changesMind = .3f;
    if (!m_Active) return;
    if (!m_VehicleController || m_VehicleController->BrokenFlag) {
        StopAbility(true);
        return;
    }
    auto hands = m_VehicleController->object()->get<VehicleStandardInput>();
    if (!hands || !hands->stops()) return;
    brakes_ += Time::step();
    // The first 0.3 s of braking ignore a wish to go on, so a key still held when getting out does
    // not cancel it. After that the driver may drive on; otherwise the drive ends below 0.8, or
    // after 5 s if the vehicle never gets that slow.
    if (brakes_ > changesMind && hands->wantsToGoOn()) hands->Stop(false);
    else if (std::abs(m_VehicleController->speed) < still || brakes_ > patience) StopAbility(true);
}

void DriveOmbraVehicle::AbilityStopped() {
    if (m_VehicleController) {
        GetOff();
        TakeWheel(false);
        TakeCamera(false);
    }
    // Cleared only now, because TakeWheel and TakeCamera use it unchecked. To drive again, the
    // vehicle has to be chosen anew.
    m_VehicleController = {};
    Ability::AbilityStopped();                 // she stands already, and is posed so
}
