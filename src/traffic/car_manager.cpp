/*
 * Puts the town's cars in their places at the start, and later mends them and brings them back.
 * The table of homes serves both: onStart makes copies from it, and CarRepair looks a car up in it
 * again by name. Everything that is put down goes through settle, which finds the ground. Without
 * a repair parking point the start stops early, and no cars are made.
 */
#include "traffic/car_manager.hpp"

#include "platform/not_built.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "core/system_manager.hpp"
#include "vehicles/vehicle_controller.hpp"

static const Register<CarManager> type("CarManager", [](Fields<CarManager>& it) {
    it.field("PatrolCars", &CarManager::PatrolCars);
    it.field("MyCars", &CarManager::MyCars);
    it.field("MobCars", &CarManager::MobCars);
    it.field("MobBike", &CarManager::MobBike);
    it.field("MobHeli", &CarManager::MobHeli);
    it.field("SpotLight", &CarManager::SpotLight);
    it.field("RepairShopCarParkingPoint", &CarManager::RepairShopCarParkingPoint);
    it.field("ParentMyCar", &CarManager::ParentMyCar);
    it.field("ParentMobCar", &CarManager::ParentMobCar);
    it.field("ParentPatrolCar", &CarManager::ParentPatrolCar);
    it.field("SaveFlag", &CarManager::SaveFlag);
});

/// Where a car lives, unless the device has too little memory for it.
struct Home {
    // A pointer to a member, so the table can name the switch while it is read from the settings
    // only when the cars are made.
    bool SettingManager::*stands;
    const char* path;
    Vec3        at;
    float       turn;
    bool        mine;
};
// The turn is in degrees about the upright axis; the last value picks both the parent and the list
// that a car joins.
static const Home homes[] = {
    {&SettingManager::LoadCar_CompactMyCar, "Car/CompactCar (White", {30.35f, .118f, -80.39f}, 0, true},
    {&SettingManager::LoadCar_SportsMyCar, "Car/Car_SportsCar1", {43.39f, .14f, -67.59f}, 90, true},
    {&SettingManager::LoadCar_SUVMyCar, "Car/Car_SUV", {99.61f, .14f, -100.66f}, 90, true},
    {&SettingManager::LoadCar_CompactPatrol, "Car/CompactCar (Blue)(Patrol)", {-28.2f, 0, -29.66f}, 90, false},
    {&SettingManager::LoadCar_KeitoraPatrol, "Car/KeitoraCar1(Patrol)", {388.5f, 4.72f, 128.5f}, -90, false},
    {&SettingManager::LoadCar_SedanPatrol, "Car/SedanCar1(Patrol)", {-28.2f, 0, -21.14f}, 90, false},
    {&SettingManager::LoadCar_MinivanPatrol, "Car/MiniBanCar1(Patrol)", {217, 2.98f, -146.2f}, 0, false},
    {&SettingManager::LoadCar_SedanSchool, "Car/SedanCar (2)", {110.41f, 0, 23.94f}, -90, false},
    {&SettingManager::LoadCar_SedanSuiren, "Car/SedanCar (yakuza)", {-33.32f, 0, 119.66f}, 180, false},
    {&SettingManager::LoadCar_Kyukyusya, "Car/KyukyuSyaNew1Car", {211.81f, 2.82f, -148.44f}, 0, false},
    {&SettingManager::LoadCar_Syoubousya, "Car/SyoubouCar (1)", {331.632f, 4.73f, 37.893f}, 0, false},
    {&SettingManager::LoadCar_PatoCar, "Car/Car_Fast_PatoCar", {94.12f, .1f, -138.06f}, 0, false},
};

/// Down onto whatever is there: a car that stands in the air or in the road is a bad sight.
static void settle(Object& car, Vec3 at, float turn) {
    // The ray begins 1.5 m above the place and reaches 2.5 m below it: for a height of 4.72 it
    // searches from 6.22 down to 2.22. It leaves out the car itself, which would otherwise be
    // taken for ground when it already stands there. If nothing is hit, the given place is used as
    // it is.
    RayHit ground;
    if (Physics::ray(at + Up * 1.5f, -Up, &ground, 4, QueryLayers, Triggers::Ignore, &car)) at = ground.point;
    car.setPose(at, Quat::angles(0, turn, 0));
}

void CarManager::onWake() { Instance = this; }

void CarManager::onStart() {
    if (!RepairShopCarParkingPoint) RepairShopCarParkingPoint = World::find("Repair_Parking");
    if (!RepairShopCarParkingPoint) return;            // no town, no cars
    // A light set beforehand is kept; one made here stays dark until somebody switches it on.
    if (!SpotLight) {                          // one for whatever is driven
        SpotLight = makeObject("Spotlight");
        SpotLight->setActive(false);
        auto beam = SpotLight->add<Particles>();
        beam->effect = "CarManager.SpotLight";
        beam->loop = true;
        auto light = SpotLight->add<Light>();
        light->kind = Light::Spot;
        light->range = 40;
        light->angle = 50;
    }
    auto settings = SettingManager::Instance;
    for (auto& home : homes) {
        // Without settings no car is held back.
        if (settings && !((*settings).*home.stands)) continue;
        auto original = Resources::object(home.path);
        if (!original) continue;
        auto car = copy(original, home.mine ? ParentMyCar : ParentPatrolCar);
        // CarRepair compares this name with the end of the path to find the way home, so a renamed
        // car would be mended but stay where it is.
        car->setName(original->name());
        settle(*car, home.at, home.turn);
        (home.mine ? MyCars : PatrolCars).add(car);
    }
}

// Mends first, then moves if asked to. A car that has no entry in the table keeps its place, and a
// null one is passed over, so lists may hold cars that are gone.
void CarManager::CarRepair(Ref<Object> car, bool resetPosition) {
    if (!car) return;
    if (auto model = car->get<VehicleController>()) model->BrokenFlag = false;
    car->send("Repair");
    if (resetPosition)
        for (auto& home : homes)
            if (std::string(home.path).ends_with("/" + car->name())) settle(*car, home.at, home.turn);
    // Comes after the move, so that the car does not drive or spin on from its new place with its
    // old speed.
    if (auto body = car->get<Body>()) {
        body->setVelocity({});
        body->setAngularVelocity({});
    }
}

void CarManager::RepairDrivingCar() {
    auto town = SystemManager::Instance;
    auto car = town && town->m_Vehicle ? Ref<Object>(town->m_Vehicle->object()) : Ref<Object>();
    if (!car) return;
    // Mended without going home, since it is to stand at the garage; this also stops it before it
    // is set down. If nobody drives, nothing happens.
    CarRepair(car, false);
    if (RepairShopCarParkingPoint) settle(*car, RepairShopCarParkingPoint->position(), RepairShopCarParkingPoint->angles().y);
}

void CarManager::ResetMyCars() {
    for (auto& car : MyCars) CarRepair(car, true);
}

void CarManager::AddCar(CarKind, Ref<Object>) { notBuilt("CarManager::AddCar"); }
void CarManager::SaveColor(bool) { notBuilt("CarManager::SaveColor"); }
