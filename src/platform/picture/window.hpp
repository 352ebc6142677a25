#pragma once
#include <Ogre.h>

#include <optional>
#include <string>
#include <vector>

struct SDL_Window;

/// One thing that the player or the device did. Pixels from the upper left corner.
struct Heard {
    enum Kind { FingerDown, FingerMoved, FingerUp, Wheel, KeyDown, KeyUp, Letters, Composed, Resized, Leaned, LowMemory };
    Kind        kind;
    float       x = 0, y = 0;                            ///< `Leaned`: x says how far to the right, -1 to 1
    int         finger = 0;                              ///< the mouse is 0
    float       steps = 0;                               ///< of the wheel
    std::string text = {};                               ///< a key's name, or what was typed
};

/// The game's window, and what comes in through it. This file's sources know SDL and the rest does not.
class GameWindow {
public:
    GameWindow(int width, int height, bool mobile = false);        ///< with the render system of phones
    ~GameWindow();

    bool                hear();                          ///< tells the interface; false once the player has closed the window
    Ogre::RenderWindow& surface() { return *surface_; }

private:
    bool listen(std::vector<Heard>& heard);
    struct Line { int x, y, width, height; };            ///< pixels from the upper left corner
    void askForLetters(std::optional<Line> into);        ///< phones show their keyboard, and keep that line in sight; none: no more
    static std::optional<Line> lineTyped();

    SDL_Window*         window_;
    Ogre::RenderWindow* surface_;
};
