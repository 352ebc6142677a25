#include "platform/picture/window.hpp"

#include "platform/log.hpp"

#include <SDL.h>
#include <SDL_syswm.h>

#include <filesystem>
#include <stdexcept>

/// Passes on what Ogre complains of, and nothing else.
struct Complaints final : Ogre::LogListener {
    void messageLogged(const Ogre::String& text, Ogre::LogMessageLevel level, bool, const Ogre::String&, bool& skip) override {
        skip = true;
        if (level >= Ogre::LML_CRITICAL && (text.find("rror") != text.npos || text.find("xception") != text.npos)) logError(text);
    }
};

static void startOgre() {
    static Complaints complaints;
    auto* log = (new Ogre::LogManager)->createLog("picture", true, false, true);
    log->addListener(&complaints);
    auto* root = new Ogre::Root("", "", "");
    for (const char* system : {"RenderSystem_GL3Plus", "RenderSystem_GLES2"})
        if (std::filesystem::exists(std::string(OGRE_PLUGINS "/") + system + ".so")) {
            root->loadPlugin(std::string(OGRE_PLUGINS "/") + system);
            break;
        }
    if (root->getAvailableRenderers().empty()) throw std::runtime_error("there is no way to draw: Ogre's render systems are not installed");
    root->setRenderSystem(root->getAvailableRenderers().front());
    root->initialise(false);
}

GameWindow::GameWindow(int width, int height) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");            // Ogre draws by GLX
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_SENSOR) != 0) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
    window_ = SDL_CreateWindow("Hollowmere", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, SDL_WINDOW_RESIZABLE);
    if (!window_) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    SDL_GetWindowWMInfo(window_, &system);

    startOgre();
    Ogre::NameValuePairList ways{{"externalWindowHandle", std::to_string(system.info.x11.window)}, {"vsync", "true"}};
    surface_ = Ogre::Root::getSingleton().createRenderWindow("window", static_cast<Ogre::uint>(width), static_cast<Ogre::uint>(height), false, &ways);
    Ogre::ResourceGroupManager::getSingleton().initialiseAllResourceGroups();
}

GameWindow::~GameWindow() {
    delete Ogre::Root::getSingletonPtr();
    delete Ogre::LogManager::getSingletonPtr();
    SDL_DestroyWindow(window_);
    SDL_Quit();
}

bool GameWindow::hear() {
    bool open = true;
    for (SDL_Event event; SDL_PollEvent(&event);) {
        if (event.type == SDL_QUIT) open = false;
        if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) surface_->windowMovedOrResized();
    }
    return open;
}
