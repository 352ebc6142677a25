// Draws a piece of street for who works on light and looks:
//   look FILE game . . . FRAMES               the game itself, where it starts
//   look FILE HOUR eyeX,eyeY,eyeZ targetX,targetY,targetZ ANGLE [frames to measure] [filter] [effects] [metres between them] [people]
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/picture/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/scenes.hpp"
#include "platform/sight/layers.hpp"
#include "platform/sight/mesh_pile.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "platform/world.hpp"
#include "shapes/person_objects.hpp"
#include "shapes/things.hpp"

#include <cstdio>
#include <cstring>
#include <ctime>
#include <sstream>

struct Hour { const char* name; Colour sun, tint; float lamps, from, to, most; Vec3 towards; };
static const Hour hours[] = {
    {"0730", Colour::hex("#f0e9d6"), Colour::hex("#7f8387"), 0, 60, 1500, .80f, {.56f, .50f, -.62f}},
    {"1200", Colour::hex("#f0e9d6"), Colour::hex("#7f8387"), 0, 70, 1700, .74f, {-.46f, .80f, -.42f}},
    {"1700", Colour::hex("#c87b7c"), Colour::hex("#7f3c46"), 0, 60, 1500, .75f, {-.46f, .30f, -.78f}},
    {"1830", Colour::hex("#787878"), Colour::hex("#42283c"), .8f, 40, 700, .90f, {-.70f, .42f, -.50f}},
    {"2100", Colour::hex("#555f68"), Colour::hex("#1c1c31"), 1, 0, 70, 1, {.35f, .80f, -.45f}}};

// An hour that is not in the table changes nothing, and the surroundings keep what they had. It
// has to run before street, which reads the lamps' strength to switch its lights on or off.
static void setHour(const std::string& name) {
    for (auto& hour : hours)
        if (name == hour.name) {
            auto& now = Surroundings::now();
            now.sunColour = hour.sun;
            now.skyTint = hour.tint;
            now.lamps = hour.lamps;
            now.fogFrom = hour.from;
            now.fogTo = hour.to;
            now.fogMost = hour.most;
            now.sunDirection = hour.towards;
            // The other hours leave the fog's colour as it was.
            if (name == "2100") now.fogColour = {0, 0, 0};
        }
}

// A box with its middle at the origin. The six sides share no corners, because a corner has a
// different normal on each side: 24 vertices and 12 triangles.
static MeshRef plate(Vec3 size, Colour colour, Layer layer, float metres) {
    MeshPile pile;
    for (int axis = 0; axis < 6; axis++) {
        Vec3 n, a, b;
        // Two numbers to an axis, the odd one for the negative side: 3 is y with -1, the
        // underside.
        n[axis / 2] = axis % 2 ? -1.f : 1.f;
        a[(axis / 2 + 1) % 3] = 1;
        // With b made this way, a cross b is n on each of the six sides, so the same order of
        // corners winds them alike as seen from outside.
        b = cross(n, a);
        uint32_t first = static_cast<uint32_t>(pile.vertices.size());
        for (auto [s, t] : {std::pair{-1.f, -1.f}, {1.f, -1.f}, {1.f, 1.f}, {-1.f, 1.f}}) {
            Vec3 at = (n + a * s + b * t) * size * .5f;
            // The picture's coordinates are counted in metres along the side: a plate 6 m wide
            // with 2 m to a picture runs from -1.5 to 1.5, so large plates do not stretch it.
            pile.vertices.push_back({at, n, packed(colour), dot(at, a) / metres, dot(at, b) / metres, static_cast<float>(layer), 0});
        }
        pile.triangle(Surface::Solid, first, first + 1, first + 2);
        pile.triangle(Surface::Solid, first, first + 2, first + 3);
    }
    return pile.take();
}

static Ref<Object> put(MeshRef near, MeshRef far, Vec3 at, float turn, bool fixed = true) {
    auto object = makeObject("Thing");
    object->setPose(at, Quat::angles(0, turn, 0));
    auto shape = object->add<Shape>();
    shape->mesh = near;
    shape->farMesh = far;
    shape->fixed = fixed;
    return object;
}

static void put(const char* path, Vec3 at, float turn = 0, bool fixed = true) {
    const Thing* thing = Things::find(path);
    // A missing thing is named and left out, and the rest of the street is still drawn.
    if (!thing) { std::printf("no thing %s\n", path); return; }
    put(thing->near, thing->far, at, turn, fixed);
    // The parts' places are relative to the thing, so they are turned with it before its own place
    // is added.
    for (auto& part : thing->parts) put(part.near, part.far, at + Quat::angles(0, turn, 0) * part.at, turn, fixed);
}

static void street() {
    put(plate({600, 1, 600}, Colour::hex("#8fb56a"), Layer::Grass, 3), {}, {0, -.56f, 0}, 0);
    put(plate({6.2f, .1f, 200}, Colour::hex("#7d8288"), Layer::Asphalt, 6), {}, {0, -.04f, 60}, 0);
    for (float side : {-1.f, 1.f}) put(plate({6, .2f, 200}, Colour::hex("#d6c9b4"), Layer::Paving, 2), {}, {side * 6.1f, .04f, 60}, 0);
    const char* houses[] = {"Building/House2_Moto", "Building/House3_Moto", "Building/House4_Moto", "Building/House5_Moto", "Building/House6_Moto", "Building/House7_Moto"};
    for (int i = 0; i < 12; i++)
        for (int side : {-1, 1}) {
            // Steps of 5 through six houses meet all six before one comes again, and the right
            // side is two ahead of the left: in row 1 they are numbers 5 and 1.
            put(houses[(i * 5 + side + 1) % 6], {side * 15.f, .1f, i * 13.f}, side * -90.f);
            put("Obj/Obj_PeluneTreeNew", {side * 8.2f, .1f, i * 13.f + 6.5f}, i * 40.f);
            if (i % 2) put("Obj/OutsideLight", {side * 4.f, .14f, i * 13.f}, 0);
            if (i % 2) {
                auto lamp = makeObject("Lamp");
                lamp->setPosition({side * 4.f, 3, i * 13.f});
                auto light = lamp->add<Light>();
                light->colour = Colour::hex("#ffd08a");
                light->range = 8.5f;
                light->setEnabled(Surroundings::now().lamps > 0);
            }
        }
    put("Car/Car_MobKeiWagon", {-1.6f, 0, 9}, 0, false);
    put("Car/SedanCar (2)", {1.6f, 0, 20}, 180, false);
    put("Obj/ChairBenchPark", {4.5f, .14f, 6}, -90, false);
    put("Car/Jitensya", {-4.4f, .14f, 5}, 20, false);
}

/// Pupils and townspeople by twos along the street, some of them near enough to be drawn in full.
static void people(int count) {
    static const char* const motions[] = {"Move.Idle", "Move.Walk", "Move.Idle", "Move.Run"};
    for (int i = 0; i < count; i++) {
        auto body = makeObject("Somebody");
        // Odd numbers stand on the right and even ones on the left, at uneven distances from the
        // middle: number 3 is at x 1.5 and z 2.3.
        body->setPose({(i % 2 ? 1.f : -1.f) * (1 + static_cast<float>(i * 7 % 5) * .5f), .01f, -2.5f + static_cast<float>(i) * 1.6f}, Quat::angles(0, i % 2 ? 170.f : 200.f, 0));
        buildBody(*body, PersonLook::ofCast(i % 96 + 1));
        auto animator = body->get<Animator>();
        // Different starting points keep two people with the same motion from moving in step.
        animator->play(motions[i % 4], 0, 0, static_cast<float>(i) * .13f);
    }
}

static void measure(Picture& picture, int frames, const char* file) {
    // Other programs may keep the machine busy: the processor's own time says more than the clock.
    auto   used = [](clockid_t clock) { timespec t; clock_gettime(clock, &t); return static_cast<double>(t.tv_sec) * 1000 + static_cast<double>(t.tv_nsec) / 1e6; };
    double all = 0, own = 0, wall = 0;
    for (int i = 0; i < frames; i++) {
        // The clocks start at the third frame, so the work of the first two stays out of the
        // average; that is why the sums are divided by two frames fewer. Of 102 frames, 100 count.
        if (i == 2) all = used(CLOCK_PROCESS_CPUTIME_ID), own = used(CLOCK_THREAD_CPUTIME_ID), wall = used(CLOCK_MONOTONIC);
        World::frame(1 / 30.f);
        picture.draw();
        if (i == frames - 1) picture.save(file);
        picture.show();
    }
    // With so few frames an average would say little, so only the picture's cost is printed.
    if (frames > 10) {
        double drawn = frames - 2;
        std::printf("%.1f ms a frame; on all cores %.1f, on the game's own %.1f; ", (used(CLOCK_MONOTONIC) - wall) / drawn, (used(CLOCK_PROCESS_CPUTIME_ID) - all) / drawn,
                    (used(CLOCK_THREAD_CPUTIME_ID) - own) / drawn);
    }
    std::printf("%s\n", picture.cost().c_str());
}

int main(int count, char** words) {
    Vec3 eye{1.5f, 1.75f, -6}, target{0, 2.5f, 20};
    // Text that holds no numbers, such as the "." of the first usage, leaves the values above as
    // they are.
    if (count > 3) std::sscanf(words[3], "%f,%f,%f", &eye.x, &eye.y, &eye.z);
    if (count > 4) std::sscanf(words[4], "%f,%f,%f", &target.x, &target.y, &target.z);
    int frames = count > 6 ? std::atoi(words[6]) : 3;
    Screen::setSize(960, 540);
    GameWindow window(Screen::width(), Screen::height());
    Picture    picture(window, frames < 10);
    // The frames are still the sixth word here, which is why the usage fills three places with
    // dots.
    if (count > 2 && !std::strcmp(words[2], "game")) {
        Scenes::load("Hollowmere");
        measure(picture, frames, words[1]);
        return 0;
    }
    setHour(count > 2 ? words[2] : "1200");
    street();
    people(count > 10 ? std::atoi(words[10]) : 6);
    auto camera = makeObject("Camera");
    camera->setTag("MainCamera");
    camera->setPosition(eye);
    camera->lookAt(target);
    camera->add<Camera>()->fieldOfView = count > 5 ? std::stof(words[5]) : 50;
    camera->get<Camera>()->farPlane = 3000;

    if (count > 8) {                            // effects, parted by "|", side by side
        std::istringstream names(words[8]);
        Vec3               ahead = normalised(target - eye), aside = normalised(cross(Up, ahead));
        // Begins half the row's width to the left, so that the row is centred: two bars make three
        // effects, at -1, 0 and 1 with a gap of 1 m.
        float              gap = count > 9 ? std::stof(words[9]) : 1, at = -gap * static_cast<float>(std::count(words[8], words[8] + std::strlen(words[8]), '|')) / 2;
        for (std::string name; std::getline(names, name, '|'); at += gap) {
            auto effect = makeObject("Effect");
            // Five gaps ahead of the eye and half a gap below its line, turned to face it; a wider
            // gap thus moves the row away as well.
            effect->setPose(eye + ahead * gap * 5 + aside * at - Up * (gap * .5f), Quat::looking(-ahead));
            effect->add<Particles>()->effect = name;
            effect->get<Particles>()->loop = true;
            effect->get<Particles>()->play();
        }
    }
    // An empty word means no filter, so that effects can be named without one.
    if (count > 7 && *words[7]) camera->get<Camera>()->filters = {{words[7], {}}};
    auto canvas = makeObject("Canvas"), label = makeObject("Hour", canvas);
    canvas->add<Canvas>();
    label->add<Text>()->text = std::string("Hollowmere ") + (count > 2 ? words[2] : "1200") + " 港町";

    measure(picture, frames, count > 1 ? words[1] : "look.png");
    // The objects go while the window and the picture still exist.
    World::clear();
}
