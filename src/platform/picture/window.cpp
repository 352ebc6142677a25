#include "platform/picture/window.hpp"

#include "platform/log.hpp"
#include "platform/ui/keys.hpp"

#include <SDL.h>

#include <filesystem>
#include <stdexcept>

/// Passes on what Ogre complains of, and nothing else.
struct Complaints final : Ogre::LogListener {
    void messageLogged(const Ogre::String& text, Ogre::LogMessageLevel level, bool, const Ogre::String&, bool& skip) override {
        skip = true;
        if (level >= Ogre::LML_CRITICAL && (text.find("rror") != text.npos || text.find("xception") != text.npos)) logError(text);
    }
};

static void startOgre(bool mobile) {
    static Complaints complaints;
    auto* log = (new Ogre::LogManager)->createLog("picture", true, false, true);
    log->addListener(&complaints);
    auto* root = new Ogre::Root("", "", "");
    std::vector<std::string> systems{OGRE_PLUGINS "/RenderSystem_GL3Plus", OGRE_PLUGINS "/RenderSystem_GLES2"};
    if (mobile) std::swap(systems[0], systems[1]);
    auto there = std::find_if(systems.begin(), systems.end(), [](auto& system) { return std::filesystem::exists(system + ".so"); });
    if (there != systems.end()) root->loadPlugin(*there);
    if (root->getAvailableRenderers().empty()) throw std::runtime_error("there is no way to draw: Ogre's render systems are not installed");
    root->setRenderSystem(root->getAvailableRenderers().front());
    root->initialise(false);
}

GameWindow::GameWindow(int width, int height, bool mobile) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11");            // Ogre draws by GLX
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "LandscapeLeft LandscapeRight");    // upright, a phone's buttons would be too small for a thumb
    if (SDL_Init(SDL_INIT_VIDEO | SDL_INIT_SENSOR) != 0) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
    // Left to itself, Ogre takes the first kind of surface on offer, and on some systems that one does not know what is in front.
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, mobile ? SDL_GL_CONTEXT_PROFILE_ES : SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, mobile ? 0 : 3);
    KeyBoard::check([](const std::string& key) { return SDL_GetKeyFromName(key.c_str()) != SDLK_UNKNOWN; });
    window_ = SDL_CreateWindow("Hollowmere", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_OPENGL);
    if (!window_ || !SDL_GL_CreateContext(window_)) throw std::runtime_error(std::string("no window: ") + SDL_GetError());
    for (int i = 0; i < SDL_NumSensors(); i++)
        if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) SDL_SensorOpen(i);

    startOgre(mobile);
    Ogre::NameValuePairList ways{{"currentGLContext", "true"}, {"vsync", "true"}};
    surface_ = Ogre::Root::getSingleton().createRenderWindow("window", static_cast<Ogre::uint>(width), static_cast<Ogre::uint>(height), false, &ways);
    Ogre::ResourceGroupManager::getSingleton().initialiseAllResourceGroups();
}

/// What is still being drawn is finished first: the driver's threads may wait for each other for ever otherwise.
GameWindow::~GameWindow() {
    if (auto finish = reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"))) finish();
    delete Ogre::Root::getSingletonPtr();
    delete Ogre::LogManager::getSingletonPtr();
    SDL_DestroyWindow(window_);
    SDL_Quit();
}

// ---- What comes in ----

static int fingerOf(SDL_FingerID id) {
    static std::map<SDL_FingerID, int> known;
    return known.try_emplace(id, static_cast<int>(known.size()) + 1).first->second;
}

// A phone lies on its side: its long axis says how far it is tilted.
static float leanOf(const SDL_SensorEvent& sensor) {
    float side = SDL_GetDisplayOrientation(0) == SDL_ORIENTATION_LANDSCAPE_FLIPPED ? 1.f : -1.f;
    return std::clamp(sensor.data[1] / SDL_STANDARD_GRAVITY * side, -1.f, 1.f);
}

void GameWindow::askForLetters(std::optional<Line> into) {
    if (into) {
        SDL_Rect line{into->x, into->y, into->width, into->height};
        SDL_SetTextInputRect(&line);                       // before the keyboard opens, as it looks once
    }
    if (into.has_value() == (SDL_IsTextInputActive() == SDL_TRUE)) return;
    into ? SDL_StartTextInput() : SDL_StopTextInput();
}

bool GameWindow::listen(std::vector<Heard>& heard) {
    bool  open = true;
    auto  finger = [&](Heard::Kind kind, const SDL_TouchFingerEvent& it) {
        heard.push_back({kind, it.x * static_cast<float>(surface_->getWidth()), it.y * static_cast<float>(surface_->getHeight()), fingerOf(it.fingerId)});
    };
    auto mouse = [&](Heard::Kind kind, int x, int y) { heard.push_back({kind, static_cast<float>(x), static_cast<float>(y)}); };
    for (SDL_Event event; SDL_PollEvent(&event);)
        switch (event.type) {
        case SDL_QUIT: open = false; break;
        case SDL_FINGERDOWN: finger(Heard::FingerDown, event.tfinger); break;
        case SDL_FINGERMOTION: finger(Heard::FingerMoved, event.tfinger); break;
        case SDL_FINGERUP: finger(Heard::FingerUp, event.tfinger); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) mouse(Heard::FingerDown, event.button.x, event.button.y);
            break;
        case SDL_MOUSEMOTION:
            if (event.motion.state & SDL_BUTTON_LMASK) mouse(Heard::FingerMoved, event.motion.x, event.motion.y);
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) mouse(Heard::FingerUp, event.button.x, event.button.y);
            break;
        case SDL_MOUSEWHEEL: {
            int x, y;
            SDL_GetMouseState(&x, &y);
            mouse(Heard::Wheel, x, y);
            heard.back().steps = event.wheel.preciseY;
            break;
        }
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            if (event.key.repeat && event.key.keysym.sym != SDLK_BACKSPACE) break;
            heard.push_back({event.type == SDL_KEYDOWN ? Heard::KeyDown : Heard::KeyUp, 0, 0, 0, 0, SDL_GetKeyName(event.key.keysym.sym)});
            break;
        case SDL_TEXTEDITING: heard.push_back({Heard::Composed, 0, 0, 0, 0, event.edit.text}); break;
        case SDL_TEXTINPUT: heard.push_back({Heard::Letters, 0, 0, 0, 0, event.text.text}); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) mouse(Heard::Resized, event.window.data1, event.window.data2);
            break;
        case SDL_SENSORUPDATE: heard.push_back({Heard::Leaned, leanOf(event.sensor)}); break;
        case SDL_APP_LOWMEMORY: heard.push_back({Heard::LowMemory}); break;
        }
    return open;
}
