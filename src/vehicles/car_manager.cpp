/*
 * Keeps the town's vehicles in one list for each kind, and puts them where they belong. At the
 * start it first lists the cars already standing in the world, then makes those of the table of
 * homes, and a second later paints them from the saved game if one is continued. Vehicles with a
 * CarHealth also report themselves through AddCar, which refuses what a list already holds.
 * Repairs wake a vehicle, send it the word Repair and, if wanted, settle it at its home.
 * DriverChanged passes a new or missing driver on to traffic and to CarAttack, and most of the
 * rest goes through EachCar.
 */
#include "vehicles/car_manager.hpp"

#include "looks/material_change_color_info.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "save/tagged_file.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/agent_car.hpp"
#include "traffic/agent_controller.hpp"
#include "traffic/ai_car_driver.hpp"
#include "traffic/dummy_driver.hpp"
#include "traffic/street_ai_car.hpp"
#include "traffic/street_ai_traffic_manager.hpp"
#include "traffic/street_waypoint.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_damage.hpp"
#include "vehicles/vehicle_disabler.hpp"

// The handler is called by its word from onStart, a second after the cars were made.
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
    it.handler("LoadColorAll", &CarManager::LoadColorAll);
});
// These three go without named fields. Whether one is there is the main thing, and the place in
// IsParked is filled by ListParkedCars.
static const Register<IsMyCar> mine("IsMyCar");
static const Register<IsParked> parked("IsParked");
static const Register<CarSpotLight> shared("CarSpotLight");

// ---- The town's cars ----

/// Where a vehicle stands in the morning and where it comes back to, unless the device has too little memory for it.
struct Home {
    // Points to the switch in the settings that decides whether this one is made.
    bool SettingManager::*stands;
    const char* path;
    Vec3        at;
    float       turn;
    // A repair uses this place and not the morning's. For most lines they agree, but the school's
    // sedan comes back some metres off, and one bike only turns from 180 to 90.
    Vec3        back;
    float       backTurn;
    CarKind     kind;
    // None keeps the vehicle out of traffic: no waypoint and no driver, but a VehicleDisabler.
    MobCarModel model = MobCarModel::None;
};
// MakeReady counts by the order of these lines, and CarRepair finds its line by the end of the
// path, so that end must differ from line to line.
static const Home homes[] = {
    {&SettingManager::LoadCar_CompactMyCar, "Car/CompactCar (White", {30.35f, .118f, -80.39f}, 90, {30.35f, .1f, -80.39f}, 90, CarKind::MyCar},
    {&SettingManager::LoadCar_SportsMyCar, "Car/Car_SportsCar1", {44.6f, .14f, -69}, 180, {44.6f, .14f, -69}, 180, CarKind::MyCar},
    {&SettingManager::LoadCar_SUVMyCar, "Car/Car_SUV", {99.61f, .14f, -100.66f}, 90, {99.61f, .14f, -100.66f}, 90, CarKind::MyCar},
    {&SettingManager::LoadCar_CompactPatrol, "Car/CompactCar (Blue)(Patrol)", {236.65f, 0, -229.42f}, -90, {236.65f, 0, -229.42f}, -90, CarKind::MobCar, MobCarModel::Compact},
    {&SettingManager::LoadCar_KeitoraPatrol, "Car/KeitoraCar1(Patrol)", {242.13f, 0, 339.68f}, 180, {242.13f, 0, 339.68f}, 180, CarKind::MobCar, MobCarModel::Keitora},
    {&SettingManager::LoadCar_SedanPatrol, "Car/SedanCar1(Patrol)", {288.2f, 0, 4.3f}, -90, {288.2f, 0, 4.3f}, -90, CarKind::MobCar, MobCarModel::Sedan},
    {&SettingManager::LoadCar_MinivanPatrol, "Car/MiniBanCar1(Patrol)", {315.61f, 0, 339.85f}, -92.7f, {315.61f, 0, 339.85f}, -92.7f, CarKind::MobCar, MobCarModel::Minivan},
    {&SettingManager::LoadCar_SedanSchool, "Car/SedanCar (2)", {111.41f, .43f, 28.57f}, -90, {110.41f, 0, 23.94f}, -90, CarKind::MobCar},
    {&SettingManager::LoadCar_SedanSuiren, "Car/SedanCar (yakuza)", {-33.32f, 0, 119.66f}, 0, {-33.32f, 0, 119.66f}, 0, CarKind::MobCar},
    {&SettingManager::LoadCar_Kyukyusya, "Car/KyukyuSyaNew1Car", {211.81f, 2.82f, -148.44f}, 90, {198.5f, .31f, -180.46f}, 90, CarKind::MobCar},
    {&SettingManager::LoadCar_Syoubousya, "Car/SyoubouCar (1)", {331.632f, 4.73f, 37.893f}, 0, {331.632f, 4.73f, 37.893f}, 0, CarKind::MobCar},
    {&SettingManager::LoadCar_PatoCar, "Car/Car_Fast_PatoCar", {94.12f, .1f, -138.06f}, 0, {94.12f, .1f, -138.06f}, 0, CarKind::PatrolCar},
    {&SettingManager::LoadCar_BikeEV, "Car/Motorbike3 Original2", {-12.78f, .136f, 198.55f}, 180, {-12.78f, .136f, 198.55f}, 90, CarKind::MobBike},
    {&SettingManager::LoadCar_BikePolice, "Car/Motorbike Police", {84, .35f, -147.62f}, 0, {84, .35f, -147.62f}, 0, CarKind::MobBike},
};

/// Down onto whatever is there: a car that stands in the air or in the road is a bad sight.
static void settle(Object& car, Vec3 at, float turn) {
    // Looks from 1.5 above the place to 2.5 below it, past the car itself. For a height of .14
    // that is from 1.64 down to -2.36. If nothing is hit, the height of the table stays.
    RayHit ground;
    if (Physics::ray(at + Up * 1.5f, -Up, &ground, 4, QueryLayers, Triggers::Ignore, &car)) at = ground.point;
    // Only the turn is kept, so a car that lay on its side stands upright again.
    car.setPose(at, Quat::angles(0, turn, 0));
}

void CarManager::onWake() {
    // Set on waking, since vehicles ask for it in their own onStart.
    Instance = this;
    if (!SpotLight) return;
    SpotLightPos = SpotLight->localPosition();
}

void CarManager::onStart() {
    if (!RepairShopCarParkingPoint) RepairShopCarParkingPoint = World::find("Repair_Parking");
    if (!RepairShopCarParkingPoint) return;            // no town, no cars
    if (!SpotLight) MakeSpotLight();
    // Must come before MakeCars. Otherwise the cars made there would be taken for parked ones too,
    // with a second disabler and a place in the wrong list.
    ListParkedCars();
    MakeCars();
    if (auto settings = SettingManager::Instance; settings && settings->ContinueFlag) later("LoadColorAll", 1);
}

void CarManager::MakeSpotLight() {
    SpotLight = makeObject("Spotlight");
    // Dark until somebody switches it on.
    SpotLight->setActive(false);
    SpotLight->add<CarSpotLight>();
    auto beam = SpotLight->add<Particles>();
    beam->effect = "CarManager.SpotLight";
    beam->loop = true;
    auto light = SpotLight->add<Light>();
    light->kind = Light::Spot;
    light->range = 40;
    light->angle = 50;
}

void CarManager::ListParkedCars() {
    for (auto& model : World::all<VehicleController>()) {
        auto car = model->object();
        // What an agent drives is on its way and has no parking place.
        if (car->get<AgentController>()) continue;
        auto place = car->add<IsParked>();
        // Where it stands now becomes its home: CarRepair brings it back there, and fileOf builds
        // the name of its colour file from it.
        place->At = car->position();
        place->Turn = car->angles().y;
        car->add<VehicleDisabler>();
        AddCar(CarKind::MobCar, car);
    }
}

static bool isWanted(const Home& home) {
    auto settings = SettingManager::Instance;
    // Without settings every vehicle of the table is wanted.
    return !settings || (*settings).*home.stands;
}

void CarManager::MakeReady(size_t index) {
    // Asks for the original and drops the answer, so nothing is placed yet. An index past the end
    // does nothing.
    if (index < std::size(homes) && isWanted(homes[index])) Resources::object(homes[index].path);
}

void CarManager::MakeCars() {
    for (auto& home : homes) {
        if (!isWanted(home)) continue;
        auto original = Resources::object(home.path);
        // A vehicle whose original cannot be found is left out, and the others still come.
        if (!original) continue;
        auto car = copy(original);
        // The copy needs the plain name of its original, because repairs and saved colours know it
        // by that.
        car->setName(original->name());
        if (!car->get<Body>()) car->setLayerBelow(layerNamed("Vehicle"));
        settle(*car, home.at, home.turn);
        if (home.kind == CarKind::MyCar) car->add<IsMyCar>();
        if (home.model == MobCarModel::None) car->add<VehicleDisabler>();
        AddCar(home.kind, car);
        SetWaypoint(home.model, car);
    }
}

// None has no list, and whoever may pass it must ask for null, as AddCar does.
List<Ref<Object>>* CarManager::ListOf(CarKind kind) {
    switch (kind) {
    case CarKind::None: return nullptr;
    case CarKind::MyCar: return &MyCars;
    case CarKind::MobCar: return &MobCars;
    case CarKind::MobBike: return &MobBike;
    case CarKind::PatrolCar: return &PatrolCars;
    case CarKind::Heli: return &MobHeli;
    }
    return nullptr;
}

/// Those that were destroyed are forgotten on the way.
template<class Visit> void CarManager::EachCar(Visit&& visit) {
    for (auto kind : {CarKind::MyCar, CarKind::PatrolCar, CarKind::MobCar, CarKind::MobBike, CarKind::Heli}) {
        auto& list = ListOf(kind)->items();
        std::erase_if(list, [](auto& car) { return !car; });
        // Counts by index and asks for the size each time, so that a visit may add a vehicle
        // without breaking the loop.
        for (size_t i = 0; i < list.size(); i++) visit(*list[i], kind);
    }
}

void CarManager::AddCar(CarKind kind, Ref<Object> car) {
    auto list = ListOf(kind);
    // Adding twice is harmless within one kind. Only the list of this kind is looked at, so the
    // same car could still stand in two of them.
    if (!list || list->holds(car)) return;
    list->add(car);
    // Bikes and helicopters would fall to the patrol cars' folder here, so the next line keeps
    // them out of any.
    auto& folder = kind == CarKind::MyCar ? ParentMyCar : kind == CarKind::MobCar ? ParentMobCar : ParentPatrolCar;
    if (folder && kind != CarKind::MobBike && kind != CarKind::Heli) car->setParent(folder);
}

void CarManager::SetWaypoint(MobCarModel model, Ref<Object> car) {
    auto streets = StreetAITrafficManager::Instance;
    if (model == MobCarModel::None || !streets) return;
    // Read by the number of the model, so the lines must keep the order of MobCarModel: Sedan is 1
    // and gets driver 212.
    static const struct { const char* start; int driver; } rounds[] = {{"", 0}, {"Sedan", 212}, {"Keitora", 203}, {"Minivan", 204}, {"Compact", 214}};
    auto& round = rounds[static_cast<int>(model)];
    auto  driver = car->get<StreetAICar>();
    // Only the first call seats a driver. Later ones, after a repair, just send the car back to
    // the start of its round.
    if (!driver) {
        driver = car->add<StreetAICar>();
        driver->SeatDriver(round.driver);
    }
    driver->tracker->waypointTarget = streets->StartOf(round.start);
    driver->tracker->Set();
    // Needed after a repair, because BecomeWreck had switched it off.
    driver->setEnabled(true);
}

void CarManager::DriverChanged(Object& vehicle, Ref<Object> driver) {
    auto car = vehicle.get<VehicleController>();
    // Somebody gets in while the car's own agent still drives: whoever sits there for show jumps
    // out, and the agent lets go. When a driver leaves, this is passed over.
    if (auto agent = vehicle.get<AICarDriver>(); driver && agent && car->isDrivenBy(*agent)) {
        if (auto officer = vehicle.inChildren<DummyDriver>(true)) officer->JumpOut("I had my car robbed!", {});
        letAgentDrive(vehicle, false);
    }
    if (auto traffic = vehicle.get<StreetAICar>()) traffic->HandOver(driver != nullptr);
    auto hits = vehicle.get<CarAttack>();
    if (!hits) return;
    // The talk ends before the driver is cleared, in the same order as when a wreck throws one
    // out.
    if (!driver) hits->ChatOFF();
    hits->SetAttacker(driver);
    // Armed only as long as somebody drives.
    hits->AttackSwitch(driver != nullptr, true);
}

// ---- Repairs ----

void CarManager::CarRepair(Ref<Object> car, bool resetPosition) {
    if (!car) return;
    // HideCar may have switched it off, so it is woken before anything is sent to it.
    car->setActive(true);
    car->send("Repair");
    // A parked car knows its own place, any other is looked up by name in the table. One that is
    // in neither is mended where it stands.
    if (auto place = car->get<IsParked>(); place && resetPosition) settle(*car, place->At, place->Turn);
    else if (resetPosition)
        for (auto& home : homes)
            if (std::string(home.path).ends_with("/" + car->name())) {
                // The name is compared with a slash before it, so that a car called SUV would not
                // be taken for Car/Car_SUV.
                settle(*car, home.back, home.backTurn);
                SetWaypoint(home.model, car);
            }
    if (auto body = car->get<Body>()) {
        // The speed from before would carry it away from where it was just put.
        body->setVelocity({});
        body->setAngularVelocity({});
        body->resetInertia();
    }
}

/// What the player sits in.
static std::vector<Ref<Object>> driven() {
    std::vector<Ref<Object>> found;
    auto town = TownVehicles::here();
    auto add = [&](auto& vehicle) {
        if (vehicle) found.push_back(vehicle->object());
    };
    // Car, bike and helicopter are asked separately, so up to three can come back. Without a town
    // the list is empty.
    if (town) add(town->m_Vehicle), add(town->m_Bike), add(town->m_Heli);
    return found;
}

void CarManager::RepairDrivingCar() {
    constexpr float room = 5;                          // metres, for one: what was mended before goes home
    if (!RepairShopCarParkingPoint) return;
    Vec3 garage = RepairShopCarParkingPoint->position();
    for (auto& mended : driven()) {
        EachCar([&](Object& other, CarKind) {
            // Whatever stands nearer than 5 to the parking point is mended and sent home first, so
            // that two do not end up inside each other.
            if (mended != &other && distance(other.position(), garage) < room) CarRepair(&other, true);
        });
        // Without its home, as it goes to the garage right after.
        CarRepair(mended, false);
        settle(*mended, garage, RepairShopCarParkingPoint->angles().y);
    }
}

/// And whatever one sits in, whosever it is.
void CarManager::ResetMyCars() {
    for (int i = 0; i < MyCars.size(); i++) ResetMyCars(i);
    // Those in MyCars were mended by the loop above. Any other that is being driven is mended on
    // the spot.
    for (auto& car : driven())
        if (std::ranges::find(MyCars, car) == MyCars.end()) CarRepair(car, false);
}

void CarManager::ResetMyCars(int index) {
    auto town = TownVehicles::here();
    // Guards against an index outside the list and against a car that no longer exists.
    bool here = index >= 0 && index < MyCars.size() && MyCars[index];
    bool driven = here && town && town->m_Vehicle && town->m_Vehicle->object() == MyCars[index];
    if (here) CarRepair(MyCars[index], !driven);       // one stays where one drives
}

void CarManager::ResetPatrolCars() { start(RepairPatrolCarsRoutine()); }

// One car for each frame, to spread the work. The size is asked anew every time, since the list
// can change in between, and an emptied place is passed over by CarRepair.
Routine CarManager::RepairPatrolCarsRoutine() {
    for (int i = 0; i < PatrolCars.size(); i++) {
        CarRepair(PatrolCars[i], true);
        co_await nextFrame();
    }
}

void CarManager::ResetAll() {
    // Only begins here and goes on over the next frames, while the player's cars are done at once.
    ResetPatrolCars();
    ResetMyCars();
}

void CarManager::BringBackWrecks() {
    EachCar([&](Object& car, CarKind kind) {
        auto health = car.get<CarHealth>();
        // The player's own wrecks wait for ResetMyCars. What has no CarHealth cannot be a wreck.
        if (kind != CarKind::MyCar && health && health->isWreck()) CarRepair(&car, true);
    });
}

// ---- Colours ----

/// Cars of one name share one colour: saved games know them by it. Of the parked ones there are many in one street.
static std::string fileOf(const Object& car) {
    std::string name = car.name();
    // Uses the parking place and not where the car is now, so the name holds after it was driven
    // away. A Sedan parked at x = 12.6, z = -3.4 becomes "Sedan 13 -3", and the slot follows. The
    // settings must exist by then.
    if (auto place = car.get<IsParked>()) name += " " + std::to_string(std::lround(place->At.x)) + " " + std::to_string(std::lround(place->At.z));
    return name + SettingManager::Instance->SlotStr();
}

void CarManager::LoadColor(Ref<Object> car) {
    auto   paint = car ? car->inChildren<MaterialChangeColorInfo>(true) : nullptr;
    Colour colour;
    // Without a saved colour the paint stays as it came.
    if (paint && TaggedFile::LoadIfThere(colour, fileOf(*car))) paint->Paint(0, colour);
}

void CarManager::LoadColorAll() {
    EachCar([&](Object& car, CarKind kind) {
        if (kind != CarKind::Heli) LoadColor(&car);
    });
}

void CarManager::SaveColor(bool force) {
    // Force goes past SaveFlag, and also clears away what was saved before.
    if (!force && !SaveFlag) return;
    // A round of its own before the saving: cars of one name share a file, so deleting and saving
    // in one go would wipe out what a namesake had just written. It also leaves no old colour for
    // a car that has none now.
    if (force) EachCar([](Object& car, CarKind) { TaggedFile::Delete(fileOf(car)); });
    EachCar([](Object& car, CarKind) {
        auto paint = car.inChildren<MaterialChangeColorInfo>(true);
        // A car that was not painted writes nothing. Of several with one name, the last one
        // visited decides.
        if (auto colour = paint ? paint->Painted(0) : std::nullopt) TaggedFile::Save(*colour, fileOf(car));
    });
}
