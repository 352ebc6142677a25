#include "platform/picture/desktop.hpp"

#include "platform/device.hpp"
#include "platform/picture/picture.hpp"

#include <Ogre.h>
#include <SDL.h>
#include <glib.h>

#include <ctime>
#include <filesystem>

static std::filesystem::path screenshotFile() {
    const char* pictures = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES);
    char        name[64];
    std::time_t now = std::time(nullptr);
    std::strftime(name, sizeof name, "Hollowmere %Y-%m-%d %H.%M.%S.png", std::localtime(&now));
    return std::filesystem::path(pictures ? pictures : g_get_home_dir()) / name;
}

Desktop::Desktop(Picture& picture) : picture_(picture) {
    device().graphics = Ogre::Root::getSingleton().getRenderSystem()->getCapabilities()->getDeviceName();
    SDL_DisplayMode screen;
    if (SDL_GetDesktopDisplayMode(0, &screen) == 0) {
        device().width = screen.w;
        device().height = screen.h;
    }
    device().copy = [](const std::string& text) { return SDL_SetClipboardText(text.c_str()) == 0; };
    device().paste = [] {
        char*       text = SDL_GetClipboardText();
        std::string copy = text;
        SDL_free(text);
        return copy;
    };
    device().browser = [](const std::string& address) { return SDL_OpenURL(address.c_str()) == 0; };
    device().shareScreenshot = [this] { return wanted_ = true; };
}

Desktop::~Desktop() {
    device().copy = nullptr;
    device().paste = nullptr;
    device().browser = nullptr;
    device().shareScreenshot = nullptr;
}

// Opened in the desktop's own viewer, from where it can be given to anyone.
void Desktop::afterDrawing() {
    if (!std::exchange(wanted_, false)) return;
    try {
        auto file = screenshotFile();
        picture_.draw(false);                              // nobody wants buttons and messages in it
        picture_.save(file, device().pictured);
        logInformation("Screenshot: " + file.string());
        device().onScreenshot(file.string());
        char* address = g_filename_to_uri(file.c_str(), nullptr, nullptr);
        SDL_OpenURL(address);
        g_free(address);
    } catch (const std::exception& problem) {
        logError(problem.what());
    }
}
