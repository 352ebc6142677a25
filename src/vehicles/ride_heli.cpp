/*
 * Seats a pilot in a helicopter, hands over its controls and lets him out after landing. The start
 * walks up to the machine, and boarding then switches on sound, lights, weapon and the player's
 * view. A request to stop in the air only asks the machine to land; the physics step waits for the
 * ground and then ends the ability. The end undoes what boarding set up, with the player's view
 * last.
 */
#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/device.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "town/picture_quality.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_messages.hpp"
#include "town/town_player.hpp"
#include "town/town_prompts.hpp"
#include "town/town_vehicles.hpp"
#include "ui/show_error.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/car_sit_point.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_ik.hpp"

// Into the cockpit, and out of it again on firm ground.

static const Register<RideHeli, RidingAbility> type("RideHeli", [](Fields<RideHeli>& it) {
    it.field("m_HeliController", &RideHeli::m_HeliController);
    it.handler("ActionStopEnableInvoke", &RideHeli::ActionStopEnableInvoke);
});

// A machine that is broken or already under control is refused.
bool RideHeli::CanStartAbility() { return m_HeliController && !m_HeliController->BrokenFlag && !m_HeliController->activeControl && FitsOn(m_HeliController->object()); }

// Follows ShouldProceedWithStop: on the ground the button ends the ride, in the air it begins a
// landing.
std::string RideHeli::Prompt() const { return m_HeliController && m_HeliController->IsOnGround ? "Action:Get out" : "Action:Land"; }

void RideHeli::AbilityStarted() {
    Ability::AbilityStarted();
    if (m_HeliController) WalkUpTo(*m_HeliController->object(), [this] { Board(); });
}

void RideHeli::Board() {
    constexpr float firmly = 1;                // seconds in which the same touch does not end the flight
    if (!m_HeliController) return;             // it has gone meanwhile
    auto& heli = *m_HeliController;
    auto  seats = heli.object()->get<CarSitPoint>();
    // Until this fires the stop type is not the button toggle; AbilityStopped puts it back to
    // Manual for the next flight.
    later("ActionStopEnableInvoke", firmly);
    GetOn(heli.object(), seats ? seats->SeatFor(*object()) : Ref<Object>(heli.object()));
    heli.Pilot = object();
    heli.Take(true);
    CarManager::DriverChanged(*heli.object(), object());
    heli.PlaySound(true);
    MakeReady();
    auto hold = object()->get<VehicleBaseIK>() ? object()->get<VehicleBaseIK>() : object()->add<VehicleBaseIK>();
    // Read after GetOn, when the pilot hangs on the seat.
    hold->Cushion = object()->parent();
    // Right hand on the stick, left on the lever; the feet have no points.
    hold->IKPoints = {heli.object()->findBelow("Stick"), heli.object()->findBelow("Lever"), {}, {}};
    hold->ikActive = true;
    m_AnimatorMonitor->DetermineStates();
}

/// Whatever it lacks, it flies, and the player reads which step went wrong.
void RideHeli::MakeReady() {
    auto& heli = *m_HeliController;
    const std::function<void()> steps[] = {
        [&] { heli.HeadLampONOFF(true); },
        [&] { heli.HeliLight->setActive(true); },
        [&] { if (heli.AttackButtonON) TakeTurret(*heli.object(), true); },
        [&] { TakeCockpit(true); },
    };
    // Each step has its own catch, so a failure in one, say step 1 with the light, is shown by its
    // number and steps 2 and 3 still run.
    for (size_t step = 0; step < std::size(steps); step++) try {
            steps[step]();
        } catch (const std::exception& problem) {
            ShowError(std::to_string(step), problem.what());
        }
}

void RideHeli::ActionStopEnableInvoke() {
    // A timer that fires after the flight has ended must not change the stop type.
    if (m_Active) m_StopType = AbilityStopType::ButtonToggle;
}

void RideHeli::TakeCockpit(bool on) {
    auto town = TownVehicles::here();
    // Screen, buttons and camera belong to the player, so another pilot leaves them alone.
    if (!town || TownPlayer::now().m_Character != object()) return;
    town->m_Heli = m_HeliController;           // the camera asks for it while it leaves, too
    town->ShowCarSpeed(on);
    on ? TownButtons::now().TouchRig_ChangeButtonVisible_Car() : TownButtons::now().TouchRig_ChangeButtonVisible_Adventure();
    TakeSpotLight(*m_HeliController->object(), on);
    town->VehicleCameraMode = 0;
    if (on) TownMessages::now().MessageAdd(Localize::FindMessage(device().keyboard ? "Helicopter takes off by key" : "Helicopter takes off"), 4);
    if (auto camera = TownCamera::now().m_CameraController) camera->ForgetPosed();         // the machine would not be in that picture
    constexpr float overTown = 280;            // metres: from up there one sees people from farther away
    // Only ever widens the view on boarding: 150 becomes 280, while 400 stays. Leaving goes back
    // to the distance of the picture quality.
    if (auto eye = TownCamera::now().mainCamera) eye->farPlane = on ? std::max(overTown, eye->farPlane) : PictureQuality::DisplayDistance;
    // Cleared last, after the camera has been dealt with.
    if (!on) town->m_Heli = {};
}

std::string RideHeli::GetDestinationState(int layer) { return layer > 1 ? "" : "heli_boy"; }

// ---- Out ----

bool RideHeli::ShouldProceedWithStop() {
    // On the ground, broken, or with the pilot knocked out there is nothing to land, so the stop
    // goes through at once.
    if (!m_HeliController || m_HeliController->IsOnGround || m_HeliController->BrokenFlag || knockedOut(*object())) return true;
    m_HeliController->lands = true;
    return false;
}

void RideHeli::onPhysicsStep() {
    constexpr float changesMind = .3f;
    if (!m_Active) return;
    if (!m_HeliController || m_HeliController->BrokenFlag || m_HeliController->inWater) {
        StopAbility(true);
        return;
    }
    auto& heli = *m_HeliController;
    // The time counts from the request to land and starts anew for each one.
    if (!heli.lands) waited_ = 0;
    else if ((waited_ += Time::step()) > changesMind && heli.wantsToGoOn()) heli.lands = false;
    else if (heli.IsOnGround) StopAbility(true);
}

void RideHeli::AbilityStopped() {
    // Otherwise the timer of a very short flight could still fire during the next one.
    cancel("ActionStopEnableInvoke");
    m_StopType = AbilityStopType::Manual;
    if (auto hold = object()->get<VehicleBaseIK>()) hold->destroyNow();
    if (m_HeliController) {
        auto& heli = *m_HeliController;
        GetOff();
        heli.Pilot = {};
        heli.Take(false);
        CarManager::DriverChanged(*heli.object(), {});
        heli.PlaySound(false);
        heli.SetFPSMode(false, false);
        heli.HeadLampONOFF(false);
        if (heli.HeliLight) heli.HeliLight->setActive(false);
        if (heli.AttackButtonON) TakeTurret(*heli.object(), false);
    }
    Ability::AbilityStopped();
    // Still needs the machine for its spot light, so m_HeliController is cleared only after it.
    if (m_HeliController) TakeCockpit(false);
    m_HeliController = {};
}
