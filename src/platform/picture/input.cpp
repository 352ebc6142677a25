#include "platform/device.hpp"
#include "platform/picture.hpp"
#include "platform/picture/window.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"

static void keyDown(const std::string& key) {
    auto typing = TextField::open();
    if (!typing) TouchControls::keyDown(key);
    else if (key == "Backspace") typing->erase();
    else if (key == "Return" || key == "Escape") typing->finish();
}

/// Ogre follows only windows that it has opened itself, and would resize ours by a handle that it has not.
struct Target : Ogre::RenderTarget {
    static void resize(Ogre::RenderWindow& window, Ogre::uint width, Ogre::uint height) {
        window.*&Target::mWidth = width;
        window.*&Target::mHeight = height;
        for (unsigned short i = 0; i < window.getNumViewports(); i++) window.getViewport(i)->_updateDimensions();
    }
};

std::optional<GameWindow::Line> GameWindow::lineTyped() {
    auto typing = TextField::open();
    if (!typing) return {};
    Spot spot = typing->spot();
    Vec2 low = spot.frame.toScreen({}), high = spot.frame.toScreen(spot.size);
    return Line{static_cast<int>(low.x), static_cast<int>(low.y), static_cast<int>(high.x - low.x), static_cast<int>(high.y - low.y)};
}

bool GameWindow::hear() {
    std::vector<Heard> heard;
    askForLetters(lineTyped());
    bool               open = listen(heard);
    for (auto& one : heard) {
        Vec2 at{one.x, static_cast<float>(Screen::height()) - one.y};
        switch (one.kind) {
        case Heard::FingerDown: Touches::begin(one.finger, at); break;
        case Heard::FingerMoved: Touches::move(one.finger, at); break;
        case Heard::FingerUp: Touches::end(one.finger); break;
        case Heard::Wheel: Touches::scroll(at, one.steps); break;
        case Heard::KeyDown: keyDown(one.text); break;
        case Heard::KeyUp: TouchControls::keyUp(one.text); break;
        case Heard::Letters:
            if (auto typing = TextField::open()) typing->type(one.text);
            break;
        case Heard::Composed:
            if (auto typing = TextField::open()) typing->compose(one.text);
            break;
        case Heard::Resized:
            Target::resize(*surface_, static_cast<Ogre::uint>(one.x), static_cast<Ogre::uint>(one.y));
            Screen::setSize(static_cast<int>(one.x), static_cast<int>(one.y));
            break;
        case Heard::Leaned: device().lean = one.x; break;
        case Heard::LowMemory: device().onLowMemory(); break;
        }
    }
    return open;
}
