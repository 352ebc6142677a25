// Every vehicle of the town, taken where it stands.
#include "events/syogaibutu_manager.hpp"
#include "people/body/is_rendered.hpp"
#include "platform/resources.hpp"
#include "platform/sound_source.hpp"
#include "tests/vehicles/driver.hpp"
#include "town/town_hours.hpp"
#include "traffic/street_ai_car.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/car_ride.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/place_beside.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

namespace {
// A driver who can get onto whatever the town offers, tell what she is on, and get off again. The
// tests go through takes(), which tries several places, and then read ridden(), as the different
// kinds of vehicle are kept in different places.
struct Taker : Driver {
    static std::vector<Ref<Object>> vehicles() {
        std::vector<Ref<Object>> all;
        for (auto& one : World::all<VehicleController>()) all.push_back(one->object());
        for (auto& one : World::all<BikeControl>()) all.push_back(one->object());
        for (auto& one : World::all<HelicopterController>()) all.push_back(one->object());
        // Controllers that do not travel are left out, since the driving test would report them as
        // standing still.
        for (auto& one : World::all<VehicleBaseController>())
            if (one->Travels()) all.push_back(one->object());
        for (auto& one : World::all<CarRideableObject>()) all.push_back(one->object());
        return all;
    }
    // Asks the town's four slots first and the toy's ability last, because a toy is known by the
    // rider's active CarRide and not by a slot. Null means that she is on nothing.
    Ref<Object> ridden() {
        auto& town = TownVehicles::now();
        if (town.m_Vehicle) return town.m_Vehicle->object();
        if (town.m_Bike) return town.m_Bike->object();
        if (town.m_Heli) return town.m_Heli->object();
        if (town.m_VehicleBase) return town.m_VehicleBase->object();
        if (auto toy = body().get<CarRide>(); toy && toy->IsActive()) return toy->Target();
        return {};
    }
    void getOff() {
        // Stops whichever riding ability is active, so callers need not know the kind of vehicle;
        // with none active it is just a short wait. The run afterwards gives the getting off time
        // to take effect before she is moved again.
        for (auto& ride : body().all<RidingAbility>())
            if (ride->IsActive()) ride->StopAbility(true);
        run(.3f);
    }
    /// In a rack it may be its neighbour.
    Ref<Object> takes(const Object& vehicle) {
        // The body is moved next to the vehicle first, because placeBeside is handed the body as
        // well as the vehicle. After its answer come fixed places to the right, to the left and
        // behind, for vehicles whose best side is blocked.
        body().setPosition(vehicle.toWorld({-.5f, 0, 0}));
        for (Vec3 beside : {placeBeside(body(), vehicle), vehicle.toWorld({.9f, 0, -.3f}), vehicle.toWorld({-.9f, 0, -.3f}), vehicle.toWorld({0, 0, -1.1f})}) {
            Vec3 way = vehicle.position() - beside;
            // The yaw that faces the vehicle's middle. From the left of an unturned one the way is
            // (.9, 0, .3), and atan2(.9, .3) gives about 72 degrees, where 0 looks along z and 90
            // along x.
            stand(beside, degrees(std::atan2(way.x, way.z)));
            press("E", .1f);
            run(1);
            // Compares names and not objects, so a twin from the same rack counts as well. Callers
            // must go on with the returned object, or compare it with the one they asked for if
            // only that one will do.
            if (auto it = ridden(); it && it->name() == vehicle.name()) return it;
            getOff();
        }
        return {};
    }
    /// What has an engine by nothing but gas, ahead or up; what one pushes also back: on its wheels, on the ground, and with her on it.
    std::string howItGoesOff(const Object& vehicle) {
        constexpr float slope = 45, drop = 3, street = 20, patience = 20;
        // The two groups are tested differently: cars, bikes and helicopters must get away on gas
        // alone, while everything else is moved by W or S.
        bool flies = vehicle.get<HelicopterController>().alive(), drives = flies || vehicle.get<VehicleController>() || vehicle.get<BikeControl>();
        Vec3 from = vehicle.position();
        if (drives) {
            TouchControls::keyDown("K");
            // Gas is held until she is 20 m away or 20 seconds have passed. The key has to be
            // released before the early return below, or it would stay down for the next vehicle.
            runUntil([&] { return distance(vehicle.position(), from) > street; }, patience);
            TouchControls::keyUp("K");
            if (float gone = distance(vehicle.position(), from); gone < street) return "stands after " + std::to_string(gone) + " m";
        }
        // What has an engine is already 20 m off, so its short W only leads to the checks below.
        // What is pushed gets 2.5 seconds of W, and S only if that brought it no more than 1 m, as
        // when it stands with its front to a wall.
        for (const char* key : {"W", "S"}) {
            press(key, drives ? .1f : 2.5f);
            Vec3 way = vehicle.position() - from;
            if (length(way) <= 1) continue;
            // Whatever does not fly must also have gone more than .5 m on the level, so a vehicle
            // that is thrown up or sinks does not pass for one that drives.
            if (!flies && length(flat(way)) <= .5f) return "goes up and down only";
            if (way.y < -drop) return "falls";
            if (angleBetween(vehicle.up(), Up) > slope) return "tips over";
            // The last question, since a vehicle may go off well and still lose its rider: here it
            // has to be this very object and not one of the same name.
            return ridden() == &vehicle ? "well" : "throws her off";
        }
        return "stays where it is";
    }
};
}

// Every parked vehicle is taken and driven from its own place in the same running town, so each
// round has to leave the town as it found it.
TEST(TownVehicles, AreAllTakenAndDrivenOffFromWhereTheyStand) {
    Taker it;
    SyogaibutuManager::Instance->object()->setActive(false);           // its question would stop the time
    // Place and turn are noted for all of them before the first one is driven, because any drive
    // may push others about.
    struct Parked { Ref<Object> vehicle; Vec3 at; Quat turn; };
    std::vector<Parked> all;
    // Cars that the street AI is steering at the moment are passed over, as they have no place
    // where they stand; one whose AI is switched off counts as parked.
    for (auto& one : Taker::vehicles())
        if (auto traffic = one->get<StreetAICar>(); !traffic || !traffic->enabled()) all.push_back({one, one->position(), one->rotation()});
    auto expectGoesOff = [&](const Object& vehicle) {
        std::string which = vehicle.name() + " at " + std::to_string(vehicle.position().x) + ", " + std::to_string(vehicle.position().z);
        auto taken = it.takes(vehicle);
        EXPECT_TRUE(taken) << which;
        // Judges the vehicle she really got onto, which may be the neighbour, while the message
        // names the one that was meant.
        if (taken) { EXPECT_EQ(it.howItGoesOff(*taken), "well") << which; }
        it.getOff();
    };
    for (auto& [vehicle, at, turn] : all) {
        expectGoesOff(*vehicle);
        vehicle->send("StopVehicle");                  // or it rolls on from its place, into the next one's way
        // Goes through all and not just the one driven, so whatever was knocked aside is back
        // before the next one's turn. The centimetre of tolerance leaves alone what has merely
        // settled on its springs.
        for (auto& one : all)
            if (distance(one.vehicle->position(), one.at) > .01f) one.vehicle->setPose(one.at, one.turn);
    }
    it.stand({724, 22.2f, 1460}, 0);
    // The cars are listed after she has been set down at the lake, since the jeep is there only
    // with the lake; a list made earlier would not hold it.
    auto cars = World::all<VehicleController>();
    auto jeep = std::ranges::find_if(cars, [&](auto& one) { return distance(one->object()->position(), it.body().position()) < 20; });
    ASSERT_NE(jeep, cars.end()) << "it comes with the lake";
    expectGoesOff(*(*jeep)->object());
}

/// She walks the last steps by herself.
TEST(TownVehicles, AreTakenFromTwoAndAHalfMetresAwayOnEverySide) {
    constexpr float away = 2.4f;
    Taker it;
    // wide and half are half the width and half the length, so the distance counts from the
    // vehicle's side and not from its middle. For the compact car that is .8 + 2.4 = 3.2 m
    // sideways and 1.8 + 2.4 = 4.2 m in front and behind.
    struct { const char* path; float wide, half; } const kinds[] = {
        {"Car/CompactCar (White", .8f, 1.8f}, {"Car/Motorbike Police", .3f, 1}, {"Car/Helicopter", .9f, 1.8f},
        {"Car/Jitensya", .2f, .7f}, {"Car/JitensyaChild", .2f, .5f}, {"Car/Segway", .3f, .3f}, {"Car/ToyCar", .4f, .9f}};
    for (auto& kind : kinds) {
        auto vehicle = copy(Resources::object(kind.path), {56.6f, .1f, -110}, {});
        it.run(.5f);
        for (Vec3 from : {Vec3{kind.wide + away, 0, 0}, {-kind.wide - away, 0, 0}, {0, 0, kind.half + away}, {0, 0, -kind.half - away}}) {
            it.stand(vehicle->toWorld(from), 0);
            it.press("E", .1f);
            // Long enough for the walk to the door and the getting in; takes() is not used here,
            // as it would set her down close by.
            it.run(3);
            EXPECT_TRUE(it.body().isBelow(vehicle.get())) << kind.path << " from " << from.x << " " << from.z;
            it.expectUncrossed(kind.path);
            it.getOff();
            // Asked after she has got off: a loop that still plays, such as an engine's, would go
            // on with nobody there, while a single sound may still be fading out.
            for (auto& sound : vehicle->allInChildren<SoundSource>(true)) EXPECT_FALSE(sound->playing() && sound->loop) << kind.path << " is heard on: " << sound->clip->name;
            // Back to the start for the next side, since she may have moved it while getting on
            // and off.
            vehicle->setPose({56.6f, .1f, -110}, {});
        }
        // Removed at once, because the next kind is set down on the same spot and would otherwise
        // stand inside this one.
        vehicle->destroyNow();
    }
}

/// Whatever the camera never sees hurts nobody and is never hurt.
TEST(TownVehicles, AreSeen) {
    Taker it;
    for (auto& vehicle : Taker::vehicles()) {
        // A vehicle without IsRendered passes; one that has it must also have the renderer it
        // watches.
        auto view = vehicle->get<IsRendered>();
        EXPECT_TRUE(!view || view->m_Renderer) << vehicle->name();
    }
}

TEST(TownVehicles, AreMendedWithWhoeverDrivesThem) {
    Taker it;
    auto& cars = *CarManager::Instance;
    auto  garage = cars.RepairShopCarParkingPoint->position();
    // Sets a vehicle of the town on the open street and gets her onto it. Here it must be that
    // very object, as the checks that follow measure where it ends up.
    auto  ride = [&](const char* name, Vec3 street) {
        auto vehicle = World::find(name);
        vehicle->setPose(street, {});
        EXPECT_EQ(it.takes(*vehicle), vehicle) << name;
        return vehicle;
    };
    auto bike = ride("Motorbike Police", {56.6f, .1f, -110});
    // The vehicle is carried to the parking point with its rider still on it, so both its place
    // and ridden() are checked.
    cars.RepairDrivingCar();
    it.run(2);
    EXPECT_LT(distance(bike->position(), garage), 2);
    EXPECT_EQ(it.ridden(), bike);
    it.getOff();

    Vec3 street{56.6f, .1f, -110};
    auto car = ride("Car_SUV", street);
    // With her at the wheel the reset must leave the car in the street; only the repair after it
    // may bring it to the garage.
    cars.ResetMyCars();
    it.run(1);
    EXPECT_LT(distance(car->position(), street), 1) << "it is carried off with its driver";
    cars.RepairDrivingCar();
    it.run(2);
    EXPECT_LT(distance(car->position(), garage), 2);
    // The bike was left at the same parking point, so the arrival of the car has to clear it away,
    // by more than 20 m.
    EXPECT_GT(distance(bike->position(), garage), 20) << "there is room for one";
    it.getOff();

    auto borrowed = ride("Race_Car", street)->get<CarHealth>();
    // A small damage while she sits in it, which the reset must mend although it does not carry
    // the car off.
    borrowed->Damage(20, {}, {}, 0, {}, {});
    cars.ResetMyCars();
    EXPECT_EQ(borrowed->m_CurrentHealth, borrowed->m_MaxHealth) << "it says that all are as good as new";
}

namespace {
/// What wheels and steering do, as whoever stands beside the vehicle sees them.
struct Rolling {
    const Object&            vehicle;
    std::vector<Ref<Object>> wheels;
    std::vector<Quat>        last;
    std::vector<float>       ahead;                    // metres, by each wheel's turns
    Ref<Object>              steering;
    Quat                     straight;
    float                    steered = 0;              // to the right

    explicit Rolling(const Object& it) : vehicle(it) {
        it.visit([&](const Object& part) {
            if (part.name().starts_with("Tire")) wheels.push_back(const_cast<Object*>(&part));
            return true;
        });
        // The first name found wins, and a vehicle with none of them has no steering to look at:
        // steered then stays 0 and the caller skips its check.
        for (const char* name : {"SteeringWheel", "bikeSteer", "HandleTrm"})
            if (!steering) steering = it.findBelow(name);
        if (steering) straight = turned(*steering);
        for (auto& wheel : wheels) last.push_back(turned(*wheel));
        ahead.resize(wheels.size());
    }
    // A part's turn as seen from the vehicle, so that the vehicle's own turning in a bend or on a
    // slope does not count as rolling or steering.
    Quat turned(const Object& part) const { return vehicle.rotation().inverse() * part.rotation(); }
    void look() {
        for (size_t i = 0; i < wheels.size(); i++) {
            Quat now = turned(*wheels[i]);
            // The turn since the last look, applied to Up, shows how far the wheel's top went
            // forward. The angle times the height of its middle over the vehicle's origin is the
            // way rolled: .1 rad at .3 m makes .03 m. Summing frame by frame lets it count beyond
            // one full turn, as long as a wheel makes less than half a turn between two looks.
            Vec3 top = now * last[i].inverse() * Up;
            ahead[i] += std::atan2(top.z, top.y) * (wheels[i]->position().y - vehicle.position().y);
            last[i] = now;
        }
        // Up + Forward serves both kinds: a steering wheel turned about its column moves its top
        // to the side, a handlebar turned about the upright moves its front. Ten degrees of
        // handlebar give sin 10 = .17.
        float aside = steering ? (turned(*steering) * straight.inverse() * (Up + Forward)).x : 0;      // its top, or its front
        if (std::abs(aside) > std::abs(steered)) steered = aside;
    }
};
}

TEST(TownVehicles, RollAsFarAsTheyGoAndAreSteeredWhereTheyTurn) {
    Taker it;
    for (const char* path : {"Car/CompactCar (White", "Car/Motorbike Police", "Car/Jitensya", "Car/Sanrinsya", "Car/Segway", "Obj/Wheelchair", "Obj/WheelchairSport"}) {
        auto vehicle = copy(Resources::object(path), {56.6f, .1f, -110}, {});
        it.run(.3f);
        if (!it.takes(*vehicle)) {
            ADD_FAILURE() << "nobody gets onto " << path;
            continue;
        }
        Rolling seen(*vehicle);
        EXPECT_FALSE(seen.wheels.empty()) << path;
        float gone = 0;
        TouchControls::keyDown("W");
        for (int frame = 0; frame < 60; frame++) {
            // Half the frames go straight on and the other half to the right, so rolling and
            // steering are seen in one drive.
            if (frame == 30) TouchControls::keyDown("D");
            Vec3 from = vehicle->position();
            it.frames(1);
            // Only the part of each step along the vehicle's own front counts, which stays right
            // in the bend, where the distance from start to end would be too short.
            gone += dot(vehicle->position() - from, vehicle->forward());
            seen.look();
        }
        TouchControls::keyUp("W");
        TouchControls::keyUp("D");
        EXPECT_GT(gone, 1) << path;
        // By its turns every wheel must have gone between half and one and a half times the real
        // way; one that stands still gives 0 and one that turns backwards a negative number.
        for (size_t i = 0; i < seen.wheels.size(); i++) EXPECT_NEAR(seen.ahead[i] / gone, 1, .5f) << path << " " << seen.wheels[i]->name();
        if (seen.steering) { EXPECT_GT(seen.steered, .05f) << path; }
        it.getOff();
        vehicle->destroyNow();
    }
}

/// Whoever drives, and whoever drives by.
TEST(TownVehicles, ShineInTheDarkAndOnlyThen) {
    Taker it;
    auto  streets = World::all<StreetAICar>();
    // The first car that the street AI is driving at the moment stands for all the traffic.
    auto& other = *(*std::ranges::find_if(streets, [](auto& one) { return one->enabled(); }))->object();
    auto  shines = [](const Object& vehicle) { return vehicle.find("Headlight")->active(); };
    for (float hour : {23.f, 12.f}) {
        // The time of day is in seconds: 23 * 3600 = 82800 for the night, 43200 for noon. Night
        // comes first, so noon also shows that the lamps go out again.
        TownHours::now().GameTime = hour * 3600;
        bool dark = hour > 20;
        for (const char* name : {"CompactCar (White", "Motorbike Police"}) {
            auto vehicle = World::find(name);
            vehicle->setPose({56.6f, .1f, -110}, {});
            EXPECT_EQ(it.takes(*vehicle), vehicle) << name;
            EXPECT_EQ(shines(*vehicle), dark) << name;
            it.getOff();
            // Moved 40 m down the street, to leave the spot free for the next one.
            vehicle->setPose({56.6f, .1f, -150}, {});
        }
        it.stand(other.toWorld({5, 0, -5}), 0);
        it.run(1);
        EXPECT_EQ(shines(other), dark) << "who drives by";
    }
}

TEST(TownVehicles, ShineAheadAndGlowBehind) {
    Taker it;
    int   lamps = 0;
    for (auto& vehicle : Taker::vehicles()) {
        // How far ahead of the vehicle's origin a part is, in the vehicle's own frame; negative
        // means behind.
        auto at = [&](const Object& part) { return vehicle->toLocal(part.position()).z; };
        if (auto lamp = vehicle->find("Headlight")) {
            EXPECT_GT(at(*lamp), .5f) << vehicle->name();
            // A dot product over .9 allows the beam about 25 degrees off the vehicle's front.
            EXPECT_GT(dot(lamp->forward(), vehicle->forward()), .9f) << vehicle->name();
            lamps++;
        }
        // Multiplying by the side turns both cases into one check: a brake lamp at z = -2 gives 2,
        // one wrongly placed at the front a negative number. The middle of the bounds is taken
        // because a mesh may lie far from its object's own origin.
        for (auto [name, side] : {std::pair{"headLightMesh", 1.f}, {"brakeLightMesh", -1.f}, {"BrakeLamp", -1.f}, {"TailLight", -1.f}})
            if (auto lamp = vehicle->findBelow(name))
                for (auto& shape : lamp->allInChildren<Shape>(true)) { EXPECT_GT(vehicle->toLocal(shape->bounds().middle()).z * side, .3f) << vehicle->name() << " " << name; }
        if (vehicle->findBelow("SirenLamp1")) { EXPECT_TRUE(vehicle->get<VehicleTireEffects>()->SirenSound) << vehicle->name() << " has lamps for a siren, but none"; }
        if (auto engine = vehicle->find("Engine"), tank = vehicle->find("Tank"); engine && tank) { EXPECT_GT(at(*engine), at(*tank)) << vehicle->name() << " smokes from its boot"; }
    }
    // Vehicles without a headlight are skipped above, so this keeps the test from passing when
    // hardly any lamp is found.
    EXPECT_GT(lamps, 10);
}
