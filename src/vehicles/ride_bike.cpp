/*
 * Puts a rider on a motorbike and takes him off once it has slowed down. Zones tell which bike is
 * near; the start walks up to it, and on arrival the rider is seated and takes over the controls.
 * One method switches everything that depends on having a rider, both on and off. A request to
 * stop at speed only sets the bike braking, and the physics step then ends the ride or lets it go
 * on.
 */
#include "combat/condition.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/car_sit_point.hpp"
#include "vehicles/in_reach.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_ik.hpp"

// Getting onto a motorbike, and off it again.

static const Register<RideBike, RidingAbility> type("RideBike", [](Fields<RideBike>& it) { it.field("m_BikeController", &RideBike::m_BikeController); });

void RideBike::onTriggerEnter(const Contact& zone) { comesNear(*this, m_BikeController, zone); }
void RideBike::onTriggerLeave(const Contact& zone) { goesAway(*this, m_BikeController, zone); }

Ref<Object> RideBike::Target() const { return m_BikeController ? m_BikeController->object() : nullptr; }

void RideBike::SetTarget(const Ref<Object>& bike) { m_BikeController = bike ? bike->get<BikeControl>() : nullptr; }

// A bike that is broken or already under control is refused.
bool RideBike::CanStartAbility() { return m_BikeController && !m_BikeController->BrokenFlag && !m_BikeController->activeControl && FitsOn(m_BikeController->object()); }

void RideBike::AbilityStarted() {
    Ability::AbilityStarted();
    if (!m_BikeController) return;
    WalkUpTo(*m_BikeController->object(), [this] {
        if (!m_BikeController) return;         // it has gone meanwhile
        auto& bike = *m_BikeController;
        auto  seats = bike.object()->get<CarSitPoint>();
        brakes_ = 0;
        // Must come before TakeHandlebar, which reads the rider's new parent as the cushion.
        // Without seats the bike itself serves as one.
        GetOn(bike.object(), seats ? seats->SeatFor(*object()) : Ref<Object>(bike.object()));
        TakeHandlebar(true);
        m_AnimatorMonitor->DetermineStates();
    });
}

void RideBike::TakeHandlebar(bool on) {
    auto&   bike = *m_BikeController;
    Object& body = *bike.object();
    auto    town = TownPlayer::here();
    bike.Take(on);
    CarManager::DriverChanged(body, on ? Ref<Object>(object()) : Ref<Object>());
    // Only the player's own character changes what the town holds as its bike; other riders leave
    // it alone.
    if (town && town->m_Character == object()) TownVehicles::now().m_Bike = on ? m_BikeController : Ref<BikeControl>();
    // Goes by the hour and not by the rider, so a bike left at night keeps its lamp on.
    if (town) bike.HeadLampONOFF(TownHours::now().isNight());
    if (bike.AttackButtonON) TakeTurret(body, on);
    SeeFromBehind(&body, on);
    if (auto pedal = town && town->m_Character == object() ? TownButtons::now().TouchRig_ButtonGasPedal : Ref<Object>())
        if (auto boost = pedal->parent()->find("BikeBoost")) boost->setActive(on);
    TakeSpotLight(body, on);
    auto hands = object()->get<VehicleBaseIK>();
    if (!on && hands) hands->destroyNow();
    if (!on) return;
    if (!hands) hands = object()->add<VehicleBaseIK>();
    hands->Cushion = object()->parent();
    // Right hand, left hand, right foot, left foot.
    hands->IKPoints = {body.findBelow("GripR"), body.findBelow("GripL"), body.findBelow("FootR"), body.findBelow("FootL")};
    hands->ikActive = true;
}

std::string RideBike::GetDestinationState(int layer) {
    if (layer > 1 || !m_BikeController) return {};
    return m_BikeController->AnimeState;
}

// ---- Off ----

bool RideBike::ShouldProceedWithStop() {
    constexpr float walking = 6;               // km/h
    // Slow enough, or with nobody fit to brake, the ride ends at once; otherwise onPhysicsStep
    // ends it later.
    if (!m_BikeController || knockedOut(*object()) || m_BikeController->speed < walking) return true;
    m_BikeController->stops = true;
    brakes_ = 0;
    return false;
}

void RideBike::onPhysicsStep() {
    constexpr float still = 3, patience = 5, changesMind = .3f, touched = .1f;
    if (!m_Active) return;
    if (!m_BikeController || m_BikeController->BrokenFlag || m_BikeController->inWater) {
        StopAbility(true);
        return;
    }
    auto& bike = *m_BikeController;
    if (!bike.stops) return;
    brakes_ += Time::step();
    // Gas within the first .3 seconds is not taken as a change of mind, since the thumb may still
    // be on it. After that, gas lets the ride go on; without it the rider gets off below 3 km/h,
    // or after 5 seconds at whatever speed.
    if (brakes_ > changesMind && bike.accelFwd > touched) bike.stops = false;
    else if (bike.speed < still || brakes_ > patience) StopAbility(true);
}

void RideBike::AbilityStopped() {
    if (m_BikeController) {
        GetOff();
        // Works on m_BikeController, so that is cleared only afterwards.
        TakeHandlebar(false);
    }
    m_BikeController = {};
    Ability::AbilityStopped();
}
