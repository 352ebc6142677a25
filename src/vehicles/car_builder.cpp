/*
 * Answers a resource path with a finished vehicle, if both a handling and a shape are known for
 * it. The shape goes in first, because the helpers look up its named parts and place springs,
 * seats and boxes by them in the vehicle's own coordinates. The templates of car.json then bring
 * the components that the helpers fill. A shape with a bikeSteer part leaves for fitMotorbike,
 * anything else is fitted as a car. The handling is applied near the end, and what depends on it,
 * such as the lowered seats or the turret, comes after.
 */
#include "people/abilities/sit_object.hpp"
#include "platform/content/tree_builder.hpp"
#include "platform/navigation.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "shapes/things.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/car_sit_point.hpp"
#include "vehicles/handling.hpp"
#include "vehicles/stretcher.hpp"
#include "vehicles/vehicle_controller.hpp"
#include "vehicles/vehicle_float_ukiwa.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

// Every vehicle that stands in content/vehicles/ comes as a living one: its shape, springs over the wheels, seats, lamps and a
// zone in which one may get in.

static void putSprings(Object& made, VehicleController& car) {
    // A corner without a tyre gets no spring, so three wheels or none will do as well.
    for (const char* corner : {"FL", "FR", "RL", "RR"}) {
        auto seen = made.findBelow(std::string("Tire") + corner);
        if (!seen) continue;
        auto place = makeObject(std::string("Spring") + corner, &made);
        place->setLayer("CarCol");
        auto spring = place->add<WheelCollider>();
        bool front = corner[0] == 'F';
        Vec3 middle = made.toLocal(seen->position());
        // The height of the tyre's middle serves as its radius, which holds as long as the shape's
        // origin lies on the ground: a middle at .33 gives .33.
        spring->Radius = middle.y;
        spring->Travel = .22f;
        // Raised by the share of the travel that the target position leaves, so that the wheel
        // hangs down to where it is drawn. A target of .5 would lift it by .22 * .5 = .11.
        place->setLocalPosition(middle + Up * (spring->Travel * (1 - spring->TargetPosition)));
        car.wheels.push_back({spring, seen, front, true, true, !front, made.findBelow(std::string("Caliper") + corner)});
    }
}

// Both corners are in the coordinates of the object, and low must be the smaller one on each axis,
// or the size turns negative.
static void addBox(Object& on, Vec3 low, Vec3 high) {
    auto box = on.add<BoxCollider>();
    box->setCenter((low + high) * .5f);
    box->setSize(high - low);
}

// Sirens are counted from 1 by the length of the list, so the first gap ends the search: with
// SirenLamp1 and SirenLamp3 only one is found.
static void putLamps(Object& made, VehicleTireEffects& lamps) {
    lamps.BrakeLamp = made.findBelow("BrakeLamp");
    lamps.TailLamp = made.findBelow("TailLight");
    for (auto& lamp : {lamps.BrakeLamp, lamps.TailLamp})
        if (lamp) lamp->setActive(false);
    while (auto next = made.findBelow("SirenLamp" + std::to_string(lamps.SirenLamp.size() + 1))) lamps.SirenLamp.push_back(next);
}

/// In which one may get in.
static void makeZone(Object& made, Bounds size) {
    // Added on all four sides but not above: a car 1.8 wide and 4.4 long gets a zone of 6.8 by
    // 9.4, as high as its roof.
    constexpr float reach = 2.5f;
    auto zone = makeObject("Zone", &made);
    zone->setTag("Car");
    zone->setLayer("Vehicle");
    addBox(*zone, {size.low.x - reach, 0, size.low.z - reach}, {size.high.x + reach, size.high.y, size.high.z + reach});
    // A trigger notices who is inside without holding them off. Solid, it would keep people 2.5
    // away from the doors.
    zone->get<BoxCollider>()->setTrigger(true);
}

/// What bumps: the body up to the windows, and the cabin, which is shorter.
static void makeSolid(Object& made, Bounds size, float radius) {
    Vec3  low = size.low, high = size.high;
    // The box begins at three quarters of the wheel radius, so that the springs and not the body
    // carry the car: .32 gives .24 of free height.
    float belt = lerp(low.y, high.y, .62f), bottom = radius * .75f;
    addBox(made, {low.x, bottom, low.z}, {high.x, belt, high.z});
    auto cabin = makeObject("Cabin", &made);
    cabin->setLayer(made.layer());
    float length = high.z - low.z;
    // Taking .85 of both sides narrows evenly only around x = 0. Along a car from -2 to 2 the
    // cabin reaches from -1.4 to .8, since the bonnet in front needs more room than the boot.
    addBox(*cabin, {low.x * .85f, belt, low.z + length * .15f}, {high.x * .85f, high.y, high.z - length * .3f});

    makeZone(made, size);
    if (auto hole = made.get<NavObstacle>()) {
        // The hole reaches from the ground to 1.6, whatever the height of the shape.
        hole->Center = {0, .8f, size.middle().z};
        hole->Size = {size.size().x, 1.6f, length};
    }
}

static Ref<Object> putPoint(Object& made, const char* name, Vec3 at) {
    auto point = makeObject(name, &made);
    point->setLocalPosition(at);
    return point;
}

/// Where it smokes and burns, and where it bursts at last.
static void putEngine(Object& made, Vec3 engine, Vec3 tank) {
    auto health = made.get<CarHealth>();
    // Smoke and fire share one point. CarHealth hangs its effects there, and the explosion on the
    // tank.
    health->DamageSmokeTrm = health->DamageFireTrm = putPoint(made, "Engine", engine);
    health->BrokenFireTrm = putPoint(made, "Tank", tank);
}

/// A child sits on a cushion and far in front, whoever is hardly taller has the seat pushed forward a little.
static void putDriver(Object& made, Ref<Object> seat, Vec3 child) {
    auto seats = made.get<CarSitPoint>();
    Vec3 at = made.toLocal(seat->position());
    seats->m_SitPosR = seat;
    // A quarter of the way to the child's place: between z = .1 and z = .5 that is .2.
    seats->m_SitPosR_Girl = putPoint(made, "GirlSeat", lerp(at, child, .25f));
    seats->m_SitPosR_Child = seats->m_SitPosR_CatButler = putPoint(made, "ChildSeat", child);
}

/// The driver sits on the right, a friend beside, two behind if there is a bench.
static void putSeats(Object& made, VehicleController& car, const std::shared_ptr<const DataFile>& file, TreeBuilder& builder) {
    auto driver = made.findBelow("CarSitPoint");
    if (!driver) return;
    Vec3 at = made.toLocal(driver->position());
    constexpr float armLength = .17f;          // of a child that holds the wheel from a cushion on the seat
    // The steering wheel at z = .6 puts a child at .43. The larger of this and the seat's own z is
    // taken below, so a child does not end up behind the grown-up's place.
    float forward = car.SteeringWheel ? made.toLocal(car.SteeringWheel->position()).z - armLength : at.z;
    putDriver(made, driver, {at.x, at.y + .12f, std::max(forward, at.z)});

    auto group = made.add<SitObjGroup>();
    car.sitObjGroup = group;
    // Mirrored at the middle of the car: a driver at x = .36 has the friend at -.36.
    std::vector<Vec3> places{{-at.x, at.y, at.z}};
    if (auto bench = made.findBelow("Bench")) {
        Vec3 behind = made.toLocal(bench->position());
        // The place beside the driver is read from the old list before the new one replaces it,
        // and comes last.
        places = {{-at.x, behind.y, behind.z}, {at.x, behind.y, behind.z}, places[0]};
    }
    for (Vec3 place : places) {
        auto seat = makeObject("Seat", &made);
        builder.fill(file, file->json["friend"], *seat);
        // Set after the filling, so that this place counts and not one from the template.
        seat->setLocalPosition(place);
    }
}

/// A friend's place is where their feet stand, under the cushion.
static void lowerSeats(VehicleController& car, bool low) {
    // Taken off the present height, so a second call would lower the seats once more. A seat at .5
    // comes to .21, or to .36 in a low car.
    float cushion = low ? .14f : .29f;         // over the feet, as the passengers' clips have it
    for (auto& seat : car.sitObjGroup->sitObjs) seat->object()->setLocalPosition(seat->object()->localPosition() - Up * cushion);
}

static Ref<Object> hangHeadlight(Object& made, Vec3 at, const std::shared_ptr<const DataFile>& file, TreeBuilder& builder) {
    auto headlight = makeObject("Headlight", &made);
    builder.fill(file, file->json["headlight"], *headlight);
    builder.finish();
    headlight->setLocalPosition(at);
    return headlight;
}

/// Whose arms are short sits at the front of the saddle.
static void seatRider(Object& made) {
    constexpr float armLength = .24f, saddle = .26f;
    auto seat = made.findBelow("CarSitPoint"), grip = made.findBelow("GripL");
    if (!seat || !grip) return;
    Vec3 at = made.toLocal(seat->position());
    // Grips at z = .55 would ask for .31, but from a seat at -.1 the saddle ends at .16, so the
    // rider stops there.
    putDriver(made, seat, {at.x, at.y, std::clamp(made.toLocal(grip->position()).z - armLength, at.z, at.z + saddle)});
}

static bool fitMotorbike(const std::string& path, Object& made, const std::shared_ptr<const DataFile>& file, TreeBuilder& builder) {
    builder.fill(file, file->json["motorbike"], made);
    if (made.findBelow("Rack")) builder.fill(file, file->json["pillion"], made);
    builder.finish();
    auto bike = made.get<BikeControl>();
    bike->handling = path;
    seatRider(made);
    // Not asked for null: makeVehicle has found this shape before it comes here.
    Bounds size = Things::find(path)->bounds;
    putEngine(made, {0, .5f, .15f}, {0, .6f, -.2f});
    makeZone(made, size);
    bike->HeadLamp = hangHeadlight(made, {0, .8f, size.high.z + .1f}, file, builder);
    Handling::of(path)->apply(made);
    // Read after the handling was applied, so that a button set by it counts too.
    if (bike->AttackButtonON) {
        builder.fill(file, file->json["turret"], *makeObject("Turret", &made));
        builder.finish();
    }
    return true;
}

// Refuses before anything is added, so the object is untouched when the answer is false.
static bool makeVehicle(const std::string& path, Object& made) {
    auto handling = Handling::of(path);
    auto thing = handling ? Things::find(path) : nullptr;
    if (!thing) return false;
    auto file = DataFile::read(CONTENT_FOLDER "/vehicles/car.json");
    Json looks{{"shape", path}};
    TreeBuilder builder(WorldParts::templates);
    builder.fill(file, looks, made);
    builder.finish();
    if (made.findBelow("bikeSteer")) return fitMotorbike(path, made, file, builder);
    builder.fill(file, file->json["car"], made);
    builder.finish();

    auto car = made.get<VehicleController>();
    car->handling = path;
    car->SteeringWheel = made.findBelow("SteeringWheel");
    if (car->SteeringWheel) {
        car->IK_ON = true;
        car->IK_HandL = car->SteeringWheel->find("GripL");
        car->IK_HandR = car->SteeringWheel->find("GripR");
    }
    putSprings(made, *car);
    putSeats(made, *car, file, builder);
    builder.finish();
    // The seats can be gathered only when the builder has finished them, and they must be in the
    // group before lowerSeats goes through it.
    for (auto& seat : made.allInChildren<SitObject>(true)) car->sitObjGroup->sitObjs.push_back(seat);
    Bounds size = thing->bounds;
    float  belt = lerp(size.low.y, size.high.y, .62f), bumper = .35f;
    // With a car from -2.1 to 2.1 the engine lies at z = 1.75 and the tank at -1.4.
    putEngine(made, {0, belt, size.high.z - bumper}, {0, .2f, size.low.z + 2 * bumper});
    makeSolid(made, size, car->wheels.empty() ? .3f : car->wheels[0].wheelCollider->Radius);

    auto lamps = made.get<VehicleTireEffects>();
    lamps->HeadLamp = hangHeadlight(made, {0, .7f, size.high.z + .1f}, file, builder);
    putLamps(made, *lamps);
    if (auto bed = made.findBelow("Stretcher")) bed->add<Stretcher>();
    if (auto nozzle = made.findBelow("WaterJet")) {
        builder.fill(file, file->json["jet"], *makeObject("Jet", nozzle));
        builder.finish();
    }
    // Wheels, seats and lamps must be in place by now. The seat type and isUkiwa are read only
    // after this.
    handling->apply(made);
    if (car->sitObjGroup) lowerSeats(*car, lamps->seatType == SeatType::Sports);
    if (car->isUkiwa) made.add<VehicleFloatUkiwa>();
    return true;
}

// Runs while the program's statics are set up. The comma throws away what addSource gives and
// leaves true, so that the call can stand in a definition.
static const bool joined = (Resources::addSource(8, makeVehicle), true);       // before those that only look like one
