#include "benches/once.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/options.hpp"
#include "platform/picture.hpp"
#include "platform/picture/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/scenes.hpp"
#include "platform/ui/controls.hpp"
#include "platform/world.hpp"
#include "start/runtime_initializer.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "town/town_warps.hpp"
#include "ui/map_camera.hpp"

#include <malloc.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <numeric>
#include <random>
#include <vector>

// What a player waits for, and what the memory and the graphics chip have to hold.

namespace fs = std::filesystem;

/// A game in which nobody has played yet.
struct Fresh {
    fs::path home = fs::temp_directory_path() / ("hollowmere-bench-" + std::to_string(std::random_device()()));

    explicit Fresh(bool headless) {
        fs::create_directories(home / "cache");
        setenv("XDG_CACHE_HOME", (home / "cache").c_str(), 1);
        setenv("XDG_DATA_HOME", (home / "data").c_str(), 1);
        World::setHeadless(headless);
        Chance::seed(3);
        Screen::setSize(1280, 720);
        RuntimeInitializer::InitializeBeforeSceneLoad();
    }
    ~Fresh() { fs::remove_all(home); }
};

static double frame() {
    double before = spentMilliseconds();
    World::frame(1 / 30.f);
    return spentMilliseconds() - before;
}

/// Half past ten: a class walks to the changing rooms, and comes out dressed for the marathon.
static double changeOfLessons() {
    Fresh game(true);
    Options::given().clock = "10:28";
    Scenes::load("Hollowmere");
    std::vector<double> frames;
    for (int i = 0; i < 100; i++) frame();
    for (int i = 0; i < 1500; i++) frames.push_back(frame());
    std::sort(frames.begin(), frames.end());
    return frames.back() / frames[frames.size() / 2];
}
static const Once lessons("longest frame of a change of lessons", 10, "x the median frame", changeOfLessons);

/// The game in a window, as players have it.
struct Shown : Fresh {
    GameWindow window{Screen::width(), Screen::height()};
    Picture    picture{window};
    int        shown = 0;                                  // pictures

    Shown() : Fresh(false) {
        World::join(World::Stage::Picture, [&](float) {
            if (picture.gathers()) return;
            picture.draw();
            picture.show();
            shown++;
        });
    }
};

static double sortMillionNumbers() {
    std::mt19937          chance(1);
    std::vector<uint32_t> numbers(1'000'000);
    for (auto& one : numbers) one = static_cast<uint32_t>(chance());
    double before = spentMilliseconds();
    std::sort(numbers.begin(), numbers.end());
    return spentMilliseconds() - before;
}

/// Processor time of the frames until a scene is there.
static std::vector<double> until(const char* scene) {
    std::vector<double> frames;
    while (!Scenes::isLoaded(scene)) {
        if (frames.size() > 3000) throw std::runtime_error(std::string("nothing leads to the scene ") + scene);
        frames.push_back(frame());
    }
    return frames;
}

/// From the loading bar on until the town has been shown twice, in units of bare work.
static std::vector<double> newGame() {
    Shown game;
    Scenes::load("Title");
    for (int i = 0; i < 90; i++) frame();                  // somebody reads the title
    double bare = std::min({sortMillionNumbers(), sortMillionNumbers(), sortMillionNumbers()});
    World::find("CanvasTitle/New")->get<Button>()->click();
    if (auto sliding = World::find("CanvasJoystick/Page/Paper/Slide")) sliding->get<Button>()->click();
    until("CharaMake");
    for (int i = 0; i < 90; i++) frame();                  // and makes a boy and a girl
    World::find("CanvasMaker/Page/Paper/Close")->get<Button>()->click();
    until("LoadGameLaunch");                               // behind a curtain that falls for a second
    auto frames = until("Hollowmere");
    for (int before = game.shown; game.shown < before + 2;) frames.push_back(frame());
    for (double& one : frames) one /= bare;
    return frames;
}
static const Once start("New Game to the second picture", 12, "x sorting a million numbers", [] {
    auto frames = newGame();
    return std::accumulate(frames.begin(), frames.end(), 0.);
});
static const Once longest("longest frame on the way into the town", 1.2, "x sorting a million numbers", [] { return std::ranges::max(newGame()); });

/// At eight, once the picture has come.
static void atTheGate(const Shown& game) {
    Options::given().place = "81.7,0,4";
    Options::given().clock = "08:00";
    Scenes::load("Hollowmere");
    while (game.shown < 3) frame();
}

/// From the school's gate, as fast as a car, whoever drives.
static void driveThroughTheQuarter(const std::function<void()>& eachFrame) {
    constexpr float pace = .5f;                            // metres
    auto            driver = TownPlayer::now().m_Character;
    for (Vec3 corner : {Vec3{239, 0, 6}, {239, 0, -81}, {57, 0, -81}, {57, 0, 6}, {178, 0, 6}})
        while (distance(flat(driver->position()), corner) > pace) {
            Vec3 ahead = normalised(flat(corner - driver->position()));
            driver->setPosition(driver->position() + ahead * pace);
            driver->setRotation(Quat::angles(0, degrees(std::atan2(ahead.x, ahead.z)), 0));
            eachFrame();
        }
}

/// The way to school past the traffic lights, the map and a journey, heroes in the park while the lamps go on, and a drive. In units
/// of bare work, and with a driver that draws nothing: what a phone's chip would do is not the main thread's.
static std::vector<double> stretchOfADay() {
    setenv("GALLIUM_NOOP", "1", 1);
    Shown game;
    atTheGate(game);
    double bare = std::min({sortMillionNumbers(), sortMillionNumbers(), sortMillionNumbers()});

    std::vector<double> frames;
    auto play = [&](int count) {
        while (count-- > 0) frames.push_back(frame() / bare);
    };
    auto go = [&](Vec3 place, float turn, float hour) {
        TownHours::now().GameTime = hour * 3600;
        TownPlayer::now().m_CharacterController->SetPosition(place);
        TownPlayer::now().m_CharacterController->SetRotation(Quat::angles(0, turn, 0));
        play(60);
    };
    play(900);
    MapCamera::Instance->Show(true);
    play(20);
    MapCamera::Instance->Show(false);
    TownWarps::now().Warp(World::find("Warp_OldCastle"));
    play(60);
    go({-20, .1f, -135}, 200, 17.95f);
    play(900);
    go({81.7f, .1f, 4}, 90, 19);
    driveThroughTheQuarter([&] { play(1); });
    return frames;
}
static const Once usual("median frame of a day", 12, "% of sorting a million numbers", [] {
    auto frames = stretchOfADay();
    std::ranges::nth_element(frames, frames.begin() + static_cast<long>(frames.size() / 2));
    return frames[frames.size() / 2] * 100;
});
static const Once worst("longest frame of a day", 55, "% of sorting a million numbers", [] { return std::ranges::max(stretchOfADay()) * 100; });

static double onTheChip() {
    Shown game;
    atTheGate(game);
    return Picture::onChip();
}
static const Once chip("first picture by the gate", 65, "megabytes on the chip", onTheChip);

static double onTheChipWhileDriving() {
    setenv("GALLIUM_NOOP", "1", 1);
    Shown game;
    atTheGate(game);
    float most = 0;
    driveThroughTheQuarter([&] {
        frame();
        most = std::max(most, Picture::onChip());
    });
    return most;
}
static const Once drive("a drive through the quarter", 101, "megabytes on the chip at most", onTheChipWhileDriving);

/// What is in use of it, whoever asked: no renderer, no room that was given back.
static double onTheHeap() {
    Fresh game(true);
    Options::given().place = "81.7,0,4";
    Options::given().clock = "08:00";
    Scenes::load("Hollowmere");
    for (int i = 0; i < 300; i++) frame();
    auto heap = mallinfo2();
    return static_cast<double>(heap.uordblks + heap.hblkhd) / (1 << 20);
}
static const Once heap("the town at eight", 112, "megabytes on the heap", onTheHeap);
