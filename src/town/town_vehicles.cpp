// The controls of whatever the player drives.
#include "town/town_vehicles.hpp"

#include "inventory/trophy_manager.hpp"
#include "people/character_status.hpp"
#include "platform/contains.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"
#include "platform/world.hpp"
#include "town/town_buttons.hpp"
#include "town/town_menus.hpp"
#include "town/town_player.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_camera_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

// Compared with SpeedValue, which has lost its fraction: 63.8 metres a second make 229.68, count
// as 229 and earn nothing yet.
constexpr int   TrophySpeed = 230;             // km/h

static void toggle(const Ref<Object>& thing) {
    if (thing) thing->setActive(!thing->activeSelf());
}

// Sign and fraction are dropped, so -12.7 shows as 12. SpeedValue is set even where there is no
// text to show it.
static void showSpeed(TownVehicles& town, float speed) {
    town.SpeedValue = static_cast<int>(std::abs(speed));
    if (TownMenus::now().m_CanvasCarSpeedText) TownMenus::now().m_CanvasCarSpeedText->text = std::to_string(town.SpeedValue);
}

static void repairIfAsked() {
    if (auto cars = CarManager::Instance; cars && TouchControls::pressed("Repairshop")) cars->RepairDrivingCar();
}

// Needs a car or a bike: without m_Vehicle it reads m_Bike unasked. A car's speed is turned from
// metres a second into km/h, a bike's is shown as it comes.
static void steerWheels(TownVehicles& town) {
    if (town.m_Vehicle) {
        showSpeed(town, town.m_Vehicle->speed * 3.6f);
        auto trophies = TrophyManager::Instance;
        // The flag goes up only together with the report, so a missing manager merely postpones
        // the trophy, and later runs at that speed don't report it again.
        if (!town.TrophyCar230Clear && town.isSportsCar && town.SpeedValue >= TrophySpeed && trophies) {
            town.TrophyCar230Clear = true;
            trophies->MissionClear(TrophyID::Car230kmh);
        }
    } else showSpeed(town, town.m_Bike->speed);
    if (auto cars = CarManager::Instance; cars && TouchControls::pressed("CarLight")) toggle(cars->SpotLight);
    repairIfAsked();
}

// A burner answers at once; turning rotors gain strength slowly, and the weaker they are the more they lag.
static float lifted(HelicopterController& heli) {
    constexpr float burns = 6, gains = 3, lags = .6f, fades = 3.6f, catches = 6, sinks = 3.6f;         // a second
    float force = heli.EngineForce(), step = Time::step();
    if (HelicopterController::wantsUp()) {
        if (heli.HasUpForceBurner) heli.BurnerCnt = 3;
        // Without a burner the force gains 1.8 a second below 3, 2.4 below 5 and 3 from there on;
        // at 15 it gains no more.
        float weak = force < 3 ? 2 : force < 5 ? 1 : 0;
        return force >= 15 ? force : force + (heli.HasUpForceBurner ? burns : gains - lags * weak) * step;
    }
    auto body = heli.object()->get<Body>();
    if (TouchControls::held("Fire3")) {
        if (heli.IsOnGround) return force - fades * step;
        if (body) body->pushLocal({0, -sinks * step, 0}, Body::Push::VelocityChange);
        return force > 10 ? force - catches * step : force;
    }
    if (heli.IsOnGround || !body) return force;
    float climb = body->velocity().y;
    // With no button held the force settles near 10: above that it falls while climbing, below 9.9
    // it grows while sinking. The gap between lets it rest: at 60 steps a second one step adds .1,
    // so 9.85 becomes 9.95 and stays.
    if (force > 10 && climb > 0) return force - catches * step;
    return force > 2 && force < 9.9f && climb < -.01f ? force + catches * step : force;
}

static void flyHelicopter(TownVehicles& town) {
    auto& heli = *town.m_Heli;
    auto body = heli.object()->get<Body>();
    showSpeed(town, body ? length(body->velocity()) * 3.6f : 0);
    if (TouchControls::pressed("CarCameraChange")) {
        town.VehicleCameraMode = (town.VehicleCameraMode + 1) % 3;
        heli.SetFPSMode(town.VehicleCameraMode == 1, true);
    }
    // On the ground lifted() takes off 3.6 a second without looking at zero, so the last step may
    // end below it; the floor is set here.
    heli.SetEngineForce(std::max(lifted(heli), 0.f));
    if (auto cars = CarManager::Instance; cars && cars->SpotLight && TouchControls::pressed("CarLight")) {
        toggle(cars->SpotLight);
        if (auto light = cars->SpotLight->get<Light>()) light->setEnabled(cars->SpotLight->activeSelf());
    }
    if (TouchControls::pressed("HeliLight")) toggle(heli.HeliLight);
    repairIfAsked();
}

void TownVehicles::VehicleStep() {
    if (!DriveModeNow) return show(TownButtons::now().TouchRig_CarCameraChange, false);
    if (m_Vehicle || m_Bike) steerWheels(*this);
    if (TouchControls::pressed("CarCameraChange") && m_VehicleCameracontroller) m_VehicleCameracontroller->NextCameraMode();
    if (m_Heli) flyHelicopter(*this);
}

// ---- Its speed on the screen, and the repair shop ----

void TownVehicles::ShowCarSpeed(bool on) {
    auto& menus = TownMenus::now();
    // This is the switch for VehicleStep, so it is set before the return below and the controls
    // work without a canvas too.
    DriveModeNow = on;
    if (menus.m_CanvasCarSpeedText) menus.m_CanvasCarSpeedText->text = "0";
    if (!menus.m_CanvasCarSpeed) return;
    menus.m_CanvasCarSpeed->setActive(on);
    // m_Heli must be set before this call: images with "Heli" in their name show only if it is
    // there already, the others in any vehicle.
    for (auto& image : menus.m_CanvasCarSpeed->allInChildren<Image>(true))
        if (image->object() != menus.m_CanvasCarSpeed.get()) image->object()->setActive(on && (m_Heli || !contains(image->name(), "Heli")));
}

void TownVehicles::CarRepair() {
    if (CarManager::Instance) CarManager::Instance->ResetMyCars();
}
