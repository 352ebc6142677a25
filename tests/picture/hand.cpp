// Plays the game as a player does, by words in place of fingers, and as fast as the machine goes:
//   hand [options of ./play]         then a line of words at a time, each answered by where one is:
//   hold W 2 · hold W+Space 1        keys, for seconds          tap 640 360 · press 640 360 2     a finger
//   drag 200 500 200 400 2           a finger that moves        down 200 500 · up                 one that stays
//   type Hello · compose にほ (a word in the making) · wait 5 · shot FILE · quit
//   go 22.6 .1 -104 90                                     to that point of the town, and turned by so many degrees
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/device.hpp"
#include "platform/leave.hpp"
#include "platform/object.hpp"
#include "platform/options.hpp"
#include "platform/picture.hpp"
#include "platform/picture/desktop.hpp"
#include "platform/picture/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/scenes.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "start/runtime_initializer.hpp"
#include "town/system_manager.hpp"

#include <algorithm>
#include <cstdio>
#include <iostream>
#include <sstream>

namespace {
// A line goes to does, which picks the action; whatever takes time goes through wait, and so
// through whole frames of the game. The three references are borrowed, so window, picture and
// desktop must outlive the hand, as they do in main.
struct Hand {
    GameWindow& window;
    Picture&    picture;
    Desktop&    desktop;

    void wait(float seconds) {
        // The end is measured on the game's clock, which main lets move with the frames. At a
        // wanted rate of 60, two seconds are about 120 frames, however quickly the machine gets
        // through them.
        for (double end = Time::real() + seconds; Time::real() < end;) {
            window.hear();
            World::frame(1.f / static_cast<float>(Time::wantedRate()));
            desktop.afterDrawing();                        // a photograph shows the moment in which it was taken
        }
    }
    // Names are parted by "+", and "_" stands for a blank, since words end at blanks:
    // "Left_Shift+W" gives "Left Shift" and "W". While a text field is open, a pressed key goes
    // there and not to the controls, but a release still reaches the controls, so a key held since
    // before does not stay down.
    void keys(const std::string& names, bool down) {
        std::istringstream each(names);
        for (std::string name; std::getline(each, name, '+');) {
            std::replace(name.begin(), name.end(), '_', ' ');
            auto typing = TextField::open();
            if (!down) TouchControls::keyUp(name);
            else if (!typing) TouchControls::keyDown(name);
            else if (name == "Backspace") typing->erase();
            else if (name == "Return" || name == "Escape") typing->finish();
        }
    }
    // The words count y from the upper edge, touches from the lower: on a screen 720 high, y 100
    // becomes 620.
    static Vec2 at(int x, int y) { return {static_cast<float>(x), static_cast<float>(Screen::height() - y)}; }
    void touch(int x, int y, float seconds) {
        Touches::begin(0, at(x, y)), wait(seconds);
        Touches::end(0), wait(.3f);
    }
    void drag(int fromX, int fromY, int toX, int toY, float seconds) {
        // Thirty moves a second, and two at the least, so that a very short drag still moves and
        // nothing is divided by zero: 2 seconds give 60 steps, 0.01 gives 2.
        int steps = std::max(2, static_cast<int>(seconds * 30));
        Touches::begin(0, at(fromX, fromY)), wait(.05f);
        for (int i = 1; i <= steps; i++) {
            // Multiplying before dividing keeps whole numbers exact enough, and the last step
            // lands on the target: from 200 to 210 in 60 steps, step 30 is at 205.
            Touches::move(0, at(fromX + (toX - fromX) * i / steps, fromY + (toY - fromY) * i / steps));
            wait(seconds / static_cast<float>(steps));
        }
        Touches::end(0), wait(.3f);
    }
    // Without a town or three readable numbers nothing happens; a missing turn counts as 0.
    static void go(std::istringstream& words) {
        Vec3  at;
        float turn = 0;
        auto  town = SystemManager::Instance;
        if (!town || !(words >> at.x >> at.y >> at.z)) return;
        words >> turn;
        town->m_CharacterController->SetPosition(at);
        town->m_CharacterController->SetRotation(Quat::angles(0, turn, 0));
        town->m_CameraController->ImmediatePosition();
    }
    void shoot(const std::string& file) {
        for (int i = 0; i < 4; i++) {                      // what comes into view is there a moment later
            wait(1 / 30.f);
            picture.draw();
            if (i == 3) picture.save(file);
            desktop.afterDrawing();
            picture.show();
        }
    }
    // A word whose numbers are missing matches no branch and ends in the question at the bottom,
    // as "drag 200 500" does; an empty line is passed over. The result is false for "quit" alone,
    // which ends the loop in main.
    bool does(std::istringstream words) {
        std::string word, name;
        float       seconds = 0;
        int         x = 0, y = 0, toX = 0, toY = 0;
        words >> word;
        if (word == "quit") return false;
        if (word == "wait" && words >> seconds) wait(seconds);
        else if (word == "hold" && words >> name >> seconds) keys(name, true), wait(seconds), keys(name, false), wait(.1f);
        else if (word == "tap" && words >> x >> y) touch(x, y, .1f);
        else if (word == "press" && words >> x >> y >> seconds) touch(x, y, seconds);
        else if (word == "drag" && words >> x >> y >> toX >> toY >> seconds) drag(x, y, toX, toY, seconds);
        else if (word == "down" && words >> x >> y) Touches::begin(0, at(x, y)), wait(.05f);
        else if (word == "up") Touches::end(0), wait(.3f);
        else if (word == "go") go(words);
        else if (word == "type" && std::getline(words >> std::ws, name)) {
            // With no text field open the text is dropped.
            if (auto typing = TextField::open()) typing->type(name);
            wait(.1f);
        } else if (word == "compose" && words >> name) {
            if (auto typing = TextField::open()) typing->compose(name);
        } else if (word == "shot" && words >> name) shoot(name);
        else if (!word.empty()) std::printf("what is \"%s\"? The first lines of tests/picture/hand.cpp list all words\n", words.str().c_str());
        return true;
    }
    static void tell() {
        auto town = SystemManager::Instance;
        if (town && town->m_Character) {
            Vec3 at = town->m_Character->position();
            // The game's time is in seconds: 27000 are 450 minutes, shown as 07:30.
            int  minutes = static_cast<int>(town->GameTime / 60);
            std::printf("%02d:%02d at %.1f %.1f %.1f, ", minutes / 60, minutes % 60, at.x, at.y, at.z);
        }
        std::puts("ready");
        // A program that talks through a pipe waits for this answer before it sends the next line,
        // so it must not linger in the buffer.
        std::fflush(stdout);
    }
};
}

int main(int count, char** words) {
    Options& options = Options::given();
    options.read(count, words);
    World::setHeadless(true);                           // its clocks move with the frames
    // A seed of 0 counts as none given and becomes 1, so chance starts from the same seed in such
    // runs.
    Chance::seed(options.seed ? options.seed : 1);
    Screen::setSize(options.width, options.height);
    device().keyboard = !options.mobile;
    RuntimeInitializer::InitializeBeforeSceneLoad();
    RuntimeInitializer::Speak(options.language);
    // A named scene wins; otherwise a place or a clock leads into the town, and without either the
    // title is loaded.
    Scenes::load(!options.scene.empty() ? options.scene : options.place.empty() && options.clock.empty() ? "Title" : "Hollowmere");
    GameWindow window(options.width, options.height, options.mobile);
    Picture    picture(window, true);
    Desktop    desktop(picture);
    // When a place or a clock was given, frames run after this until the player's character
    // exists, so that the first answer can say where it stands.
    Hand       hand{window, picture, desktop};
    while (!options.place.empty() + !options.clock.empty() && !(SystemManager::Instance && SystemManager::Instance->m_Character)) hand.wait(.1f);
    Hand::tell();
    for (std::string line; std::getline(std::cin, line) && hand.does(std::istringstream(line));) Hand::tell();
    leave(0);
}
