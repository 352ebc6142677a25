#pragma once
#include <Ogre.h>

struct SDL_Window;

/// The game's window: shows the picture and tells the interface what fingers, mouse and keys do.
class GameWindow {
public:
    GameWindow(int width, int height);
    ~GameWindow();

    bool                hear();                          ///< false once the player has closed it
    Ogre::RenderWindow& surface() { return *surface_; }

private:
    SDL_Window*         window_;
    Ogre::RenderWindow* surface_;
};
