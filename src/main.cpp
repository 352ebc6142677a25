#include "npc/whereabouts.hpp"
#include "people/character_status.hpp"
#include "platform/device.hpp"
#include "platform/leave.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/options.hpp"
#include "platform/picture.hpp"
#include "platform/picture/desktop.hpp"
#include "platform/picture/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/scenes.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "start/runtime_initializer.hpp"
#include "town/system_manager.hpp"

#include <malloc.h>

#include <chrono>
#include <optional>
#include <random>
#include <thread>

constexpr float UntilPicture = 3;              // seconds in which the town settles before its picture is taken

static double now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

/// Without its first scene there is nothing to play.
static SceneOperationRef beginning;

static void frame(float seconds) {
    World::frame(seconds);
    if (beginning->failed()) throw std::runtime_error(beginning->failure());
}

/// Frames of equal length as fast as they go: the same options give the same day.
static void playFast(float seconds) {
    for (double end = Time::now() + seconds; Time::now() < end;) frame(1.f / static_cast<float>(Time::wantedRate()));
}

static void playWith(GameWindow& window, float seconds) {
    double begin = now(), last = begin;
    while (window.hear() && (seconds <= 0 || last - begin < seconds)) {
        double due = last + 1. / Time::wantedRate();
        std::this_thread::sleep_for(std::chrono::duration<double>(due - now()));
        double time = now();
        frame(static_cast<float>(time - last));
        last = time;
    }
}

// Pictures and headless runs are of the town unless they name a scene.
static std::string firstScene(const Options& options) {
    if (!options.scene.empty()) return options.scene;
    bool town = options.headless || !options.picture.empty() || !options.place.empty() || !options.clock.empty();
    return town ? "Hollowmere" : "Title";
}

/// The camera goes before whom or what is asked for; pages and buttons are left out.
static void lookAt(const std::string& what) {
    Vec3 target, eye = Camera::main()->object()->position();
    if (std::sscanf(what.c_str(), "%f,%f,%f", &target.x, &target.y, &target.z) != 3) {
        bool numbered = what.find_first_not_of("0123456789") == what.npos;
        auto saves = SaveGameManager::Instance;
        auto who = numbered && saves ? saves->FindCharacterStatus(std::stoi(what), true) : Ref<CharacterStatus>();
        auto thing = who ? Ref<Object>(who->object()) : World::find(what);
        if (!thing) throw std::invalid_argument("The town has no \"" + what + "\" just now; content/people/cast.tsv has all numbers and full names");
        if (!who) who = thing->get<CharacterStatus>();
        if (who) logInformation(whereabouts(*thing));
        auto town = SystemManager::Instance;
        if (town && town->m_Character && town->m_Character != thing) {         // people far from the player are not there to be seen
            town->m_Character->setPosition(thing->position() + thing->rotation() * Vec3{0, .1f, 4});
            playFast(2);
            town->m_Character->setActive(false);
        }
        target = who && who->Headtrm ? who->Headtrm->position() - Up * .25f : thing->position() + Up;
        eye = target + thing->rotation() * Vec3{.5f, .4f, 1.5f};
    }
    for (const char* hidden : {"Play", "Hud", "CanvasEnemyUI"})
        if (auto pages = World::find(hidden)) pages->setActive(false);
    auto own = copy(Camera::main()->object(), nullptr);
    for (auto& camera : World::findTagged("MainCamera")) camera->setActive(camera == own);
    for (auto& part : own->components())
        if (part->type().name != "Camera") part->setEnabled(false);
    own->setPosition(eye);
    own->lookAt(target);
}

static void begin(const Options& options) {
    RuntimeInitializer::InitializeBeforeSceneLoad();
    RuntimeInitializer::Speak(options.language);
    beginning = Scenes::load(firstScene(options));
}

static void play(const Options& options) {
    World::setHeadless(options.headless || !options.picture.empty());      // else there is sound, and loading shows its bar
    mallopt(M_ARENA_MAX, 2);                             // many threads paint at the start; each would keep what it freed
    Chance::seed(options.seed ? options.seed : std::random_device()());
    Screen::setSize(options.width, options.height);
    device().keyboard = !options.mobile;
    begin(options);
    if (options.headless) return playFast(options.seconds > 0 ? options.seconds : 60);

    GameWindow window(options.width, options.height, options.mobile);
    Picture    picture(window, !options.picture.empty());
    Desktop    desktop(picture);
    if (!options.picture.empty()) {
        playFast(options.seconds > 0 ? options.seconds : UntilPicture);
        if (!options.look.empty()) {
            lookAt(options.look);
            for (int i = 0; i < 3; i++) {                  // whoever comes into view is there a moment later
                World::frame(1 / 30.f);
                picture.draw();
            }
        }
        picture.draw();
        return picture.save(options.picture);
    }
    World::join(World::Stage::Picture, [&](float) {
        if (picture.gathers()) return;
        picture.draw();
        desktop.afterDrawing();
        picture.show();
    });
    playWith(window, options.seconds);
}

int main(int count, char** words) {
    try {
        Options::given().read(count, words);
        play(Options::given());
        leave(0);
    } catch (const std::exception& failure) {
        logError(failure.what());
        leave(1);
    }
}
