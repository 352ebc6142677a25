// What tyres leave behind, and what a car's lamps and sounds tell of it.
#include "platform/picture.hpp"
#include "platform/show.hpp"
#include "platform/sound_source.hpp"
#include "tests/vehicles/cars.hpp"
#include "vehicles/ground_material.hpp"
#include "vehicles/tire_marks_renderer.hpp"
#include "vehicles/tire_particle_emitter.hpp"
#include "vehicles/vehicle_audio.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

// The marks form a chain: AddMark takes the index of the mark before and returns that of the new
// one, and -1 begins a new line or says that none was left.
TEST(TyreMarks, JoinToLinesAndTheNewestTakeTheOldestOnesPlace) {
    TestWorld town;
    auto marks = town.add<TireMarksRenderer>();
    auto mark = [&](float z, int last, float pressure = 1, float skid = 1) { return marks->AddMark({0, 0, z}, Up, pressure, skid, .2f, last); };
    int first = mark(0, -1);
    // A mark only .05 m from the last gives back the old index, so a tyre that hardly moves adds
    // nothing.
    EXPECT_EQ(mark(.05f, first), first) << "two marks in one place";
    // Without pressure or without skidding there is no mark, and the returned -1 breaks the line.
    EXPECT_EQ(mark(.5f, first, 0), -1);
    EXPECT_EQ(mark(.5f, first, 1, 0), -1);
    EXPECT_EQ(marks->segmentCount(), 0);

    int last = first;
    // One first mark and 1024 joined to it make 1024 segments, each with four vertices of its own:
    // the 4096 expected below.
    for (int i = 1; i <= 1024; i++) last = mark(static_cast<float>(i), last);
    town.frames(1);
    auto shape = marks->object()->get<Shape>();
    auto alpha = [&](size_t segment) { return unpacked(shape->mesh->vertices[segment * 4 + 3].colour).a; };
    ASSERT_EQ(shape->mesh->vertices.size(), 4096u);
    EXPECT_NEAR(shape->mesh->bounds.low.z, 0, .01f);
    EXPECT_NEAR(shape->mesh->bounds.size().x, .2f, .01f);
    // The oldest segments fade: the very first is almost clear, the 256th half strong, and the
    // 601st has its full colour.
    EXPECT_LT(alpha(0), .02f);
    EXPECT_NEAR(alpha(255), .5f, .02f);
    EXPECT_NEAR(alpha(600), 1, .01f);
    // One more than there is room for. The number of vertices stays, while the near end of the
    // line moves from 0 to 1, as the newest segment has taken the place of the oldest.
    last = mark(1025, last);
    town.frames(1);
    EXPECT_NEAR(shape->mesh->bounds.low.z, 1, .01f) << "the oldest one is still there";
    EXPECT_EQ(shape->mesh->vertices.size(), 4096u);
    marks->Clear();
    town.frames(1);
    EXPECT_FALSE(shape->mesh);
}

namespace {
// A car on a long, hard ground whose material keeps the tyre marks. The collider is stretched to
// 3000 m in z, so that a car at full gas does not run off its end, and one second passes for the
// car to settle on its wheels.
struct Slide : TestWorld {
    Ref<VehicleController> car;
    Slide(const char* path = "Car/Car_SportsCar1") {
        make<GroundMaterialManager>("Car/Grounds");
        ground()->get<BoxCollider>()->setSize({100, 2, 3000});
        car = makeCar(*this, path);
        run(1);
    }
    int rubber() const { return GroundMaterialManager::GetGroundMaterial(GroundKind::Hard)->marksRenderer->segmentCount(); }
    void brakeHard() {
        // The speed is given outright, 25 m/s, and the brake force raised far up, so the wheels
        // lock and slide whatever the car's own settings are.
        car->object()->get<Body>()->setVelocity({0, 0, 25});
        car->maxBrakeForce = 1e5f;
        car->brakeInput = 1;
        run(1);
    }
};
}

TEST(TyreMarks, AreLeftByWhoeverSlidesAndOnlyWhereSomebodyLooks) {
    for (bool seen : {true, false}) {
        Slide it;
        it.car->throttleInput = .2f;
        it.run(2);
        EXPECT_EQ(it.rubber(), 0) << "it only rolls";
        // From here the two rounds differ: the same hard braking must leave more than 40 segments
        // when the car is seen, and no more than that when it is not.
        it.see(it.car->object(), seen);
        it.brakeHard();
        EXPECT_EQ(it.rubber() > 40, seen);
    }
}

/// Ten puffs a second at every frame rate.
TEST(TyreSmoke, ComesAtItsOwnPace) {
    for (float frame : {1 / 30.f, 1 / 60.f}) {
        TestWorld town;
        auto smoke = town.make<TireParticleEmitter>("Car/Grounds");
        float last = -1;
        int   puffs = 0;
        // Three seconds at ten puffs a second make 30, in 90 frames as well as in 180; a puff for
        // every frame or every few frames would fail at one of the rates.
        for (float t = 0; t < 3; t += frame) {
            World::frame(frame);
            // The returned value is handed back in at the next call, and a puff is counted when it
            // changes. Dropping it would make each call look like the first.
            float next = smoke->EmitParticle({}, {}, {}, 1, 1, last);
            puffs += next != last;
            last = next;
        }
        EXPECT_NEAR(puffs, 30, 8);
        // With the fourth argument at 0 nothing is emitted and -1 comes back, the same value that
        // the loop starts with.
        EXPECT_EQ(smoke->EmitParticle({}, {}, {}, 0, 1, -1), -1);
    }
}

TEST(CarLamps, TellWhoBrakesAndFlashOneAfterTheOtherWithTheSiren) {
    Slide it("Car/Car_Fast_PatoCar");
    auto lamps = it.car->object()->get<VehicleTireEffects>();
    lamps->TailLampONOFF(true);
    // The brake lamp glows for the brake and for backward gas, not for forward gas or free
    // rolling. The tail lamp, switched on above, shows exactly when the brake lamp does not.
    struct { float brake, gas; bool glows; } const pedals[] = {{1, 0, true}, {0, 1, false}, {0, -1, true}, {0, 0, false}};
    for (auto& [brake, gas, glows] : pedals) {
        it.car->brakeInput = brake;
        it.car->throttleInput = gas;
        it.frames(3);
        EXPECT_EQ(isShown(lamps->BrakeLamp), glows) << brake << " " << gas;
        EXPECT_EQ(isShown(lamps->TailLamp), !glows) << brake << " " << gas;
    }
    lamps->SireONOFF();
    EXPECT_TRUE(lamps->Siren);
    ASSERT_EQ(lamps->SirenLamp.size(), 4u);
    std::vector<size_t> lit;
    for (int i = 0; i < 60; i++) {
        it.frames(1);
        // Notes a lamp only when it differs from the last one noted, so a flash lasting several
        // frames counts once.
        for (size_t k = 0; k < 4; k++)
            if (isShown(lamps->SirenLamp[k]) && (lit.empty() || lit.back() != k)) lit.push_back(k);
    }
    EXPECT_GE(lit.size(), 7u) << "flashes in two seconds";
    EXPECT_LE(lit.size(), 11u) << "flashes in two seconds";
    // Each flash must come from the next lamp in the ring, 0, 1, 2, 3 and 0 again, whichever was
    // the first.
    for (size_t i = 1; i < lit.size(); i++) EXPECT_EQ(lit[i], (lit[i - 1] + 1) % 4);
    lamps->SireONOFF();
    EXPECT_FALSE(lamps->Siren);
    for (auto& lamp : lamps->SirenLamp) EXPECT_FALSE(isShown(lamp));

    // Set 9 m aside, clear of the first car. For a vehicle without a siren the same call must not
    // leave the siren flag set.
    auto horn = makeCar(it, "Car/CompactCar (White", {9, 0, 0})->object()->get<VehicleTireEffects>();
    horn->SireONOFF();
    EXPECT_FALSE(horn->Siren) << "it has only a horn";
}

TEST(CarSounds, ShiftUpThroughAllGearsAndIdleAtRest) {
    Slide it;
    auto sounds = it.car->object()->get<VehicleAudio>();
    sounds->setEnabled(true);
    it.run(1);
    EXPECT_EQ(sounds->simulatedGear(), 0);
    EXPECT_NEAR(sounds->simulatedEngineRpm(), 600, 20);
    it.car->throttleInput = 1;
    auto  engine = it.car->object()->find("Sounds")->get<SoundSource>();
    float hum = 0;
    int   gear = 0;
    // Ends at the top gear, or after 1500 frames if it is never reached, which the check after the
    // loop then reports.
    for (int i = 0; i < 60 * 25 && gear < sounds->engine.gears; i++) {
        it.frames(1);
        EXPECT_GE(sounds->simulatedGear(), gear) << "it shifts down while it gains speed";
        // Seen at every frame, a gear may only stay or rise by one, so a skipped gear is caught as
        // well.
        EXPECT_LE(sounds->simulatedGear(), gear + 1);
        EXPECT_LE(sounds->simulatedEngineRpm(), sounds->engine.maxRpm);
        gear = sounds->simulatedGear();
        // The pitch soon after the start, kept to compare with the pitch in top gear.
        if (i == 10) hum = engine->pitch;
    }
    EXPECT_EQ(gear, sounds->engine.gears);
    EXPECT_GT(engine->pitch, hum * 1.2f) << "an engine sings higher the faster it turns";
    // Stopped outright, so that the eight seconds of backward gas are spent on reversing and not
    // on slowing down; reverse is gear -1.
    it.car->object()->get<Body>()->setVelocity({});
    it.car->throttleInput = -1;
    it.run(8);
    EXPECT_EQ(sounds->simulatedGear(), -1);
}
