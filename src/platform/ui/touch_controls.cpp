#include "platform/ui/touch_controls.hpp"

#include "platform/device.hpp"
#include "platform/log.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/keys.hpp"
#include "platform/ui/sprites.hpp"

#include <map>
#include <set>

static const Register<TouchButton, Control> buttonType("TouchButton", [](Fields<TouchButton>& it) {
    it.field("button", &TouchButton::button);
    it.field("rests", &TouchButton::rests);
    it.field("taps", &TouchButton::taps);
});
static const Register<TouchStick, Control> stickType("TouchStick", [](Fields<TouchStick>& it) {
    it.field("across", &TouchStick::across);
    it.field("upright", &TouchStick::upright);
    it.field("speed", &TouchStick::speed);
});
static const Register<TouchWheel, Control> wheelType("TouchWheel", [](Fields<TouchWheel>& it) {
    it.field("across", &TouchWheel::across);
    it.field("most", &TouchWheel::most);
    it.field("back", &TouchWheel::back);
});
static const Register<Trackpad, Control> padType("Trackpad", [](Fields<Trackpad>& it) {
    it.field("across", &Trackpad::across);
    it.field("upright", &Trackpad::upright);
});

static std::vector<TouchButton*>    allButtons, buttons;               // the latter on active objects
static std::vector<TouchStick*>     sticks;
static std::vector<TouchWheel*>     wheels;
static std::vector<Trackpad*>       pads;
static std::map<std::string, float> axes, scales;
static std::set<std::string>        asked;     // the buttons that anybody has ever asked for
static KeyBoard                     keys, heard;                       // the latter in this frame
static float                        rolled = 0;
static float                        rest = 0;  // 1 once nobody has touched the screen for a while
static bool                         faint = false;

constexpr float KeySpeed = 600;                // units a second that a key moves a trackpad

void TouchControls::keepFaint(bool on) { faint = on; }

// ---- Once a frame ----

void TouchControls::update(float realStep) {
    constexpr float restAfter = 4, secondsToRest = .6f, secondsToWake = .1f;
    bool idle = faint || (Touches::idleSeconds() > restAfter && !keys.anyDown());
    rest = moveTowards(rest, idle, realStep / (idle ? secondsToRest : secondsToWake));

    for (TouchButton* one : buttons) {
        if (one->pressed_ && !asked.contains(one->button)) logOnce("The button \"" + one->button + "\" leads nowhere: nobody handles it");
        one->pressed_ = std::exchange(one->down_, false) || keys.pressed(one->button);
        one->held_ = one->Control::held() || keys.held(one->button);
        one->released_ = std::exchange(one->up_, false) || keys.released(one->button);
    }

    axes.clear();
    axes["Mouse ScrollWheel"] = std::exchange(rolled, 0.f);
    for (TouchStick* stick : sticks)
        if (stick->usable()) {
            Vec2 tilt = stick->tilt_ + Vec2{keys.push(stick->across), keys.push(stick->upright)};
            tilt = tilt / std::max(length(tilt), 1.f) * (stick->speed > 0 ? stick->speed * realStep : 1);
            axes[stick->across] += tilt.x;
            axes[stick->upright] += tilt.y;
        }
    constexpr float leansFarther = 1.5f;               // a phone need not lie on its side for the sharpest bend
    float lean = TouchWheel::FollowsTilt ? device().lean * leansFarther : 0;
    for (TouchWheel* wheel : wheels) {
        float push = std::clamp(keys.push(wheel->across) + lean, -1.f, 1.f);
        if (!wheel->Control::held()) wheel->angle_ = moveTowards(wheel->angle_, push * wheel->most, wheel->back * realStep);
        if (wheel->usable()) axes[wheel->across] += wheel->angle_ / wheel->most;
    }
    for (Trackpad* pad : pads) {
        Vec2 way = std::exchange(pad->way_, {}) + Vec2{keys.push(pad->across), keys.push(pad->upright)} * (KeySpeed * realStep);
        if (pad->usable()) {
            axes[pad->across] += way.x;
            axes[pad->upright] += way.y;
        }
    }
    heard = keys;
    keys.nextFrame();
}

// ---- Reading them ----

static bool isKeyOnly(const std::string& button) {
    return std::ranges::none_of(allButtons, [&](auto* one) { return one->button == button; }) && std::ranges::any_of(sticks, &TouchStick::usable);
}

template<class Is> static bool any(const std::string& button, bool key, Is is) {
    asked.insert(button);
    return std::ranges::any_of(buttons, [&](auto* one) { return one->button == button && is(*one) && one->usable(); }) || (key && isKeyOnly(button));
}

bool TouchControls::pressed(const std::string& button) {
    return any(button, heard.pressed(button), [](const TouchButton& one) { return one.pressed_; });
}

bool TouchControls::held(const std::string& button) {
    return any(button, heard.held(button), [](const TouchButton& one) { return one.held_; });
}

bool TouchControls::released(const std::string& button) {
    return any(button, heard.released(button), [](const TouchButton& one) { return one.released_; });
}

float TouchControls::axis(const std::string& name) {
    auto known = axes.find(name);
    return (known == axes.end() ? held(name) : known->second) * scale(name);
}

float TouchControls::scale(const std::string& axis) {
    auto known = scales.find(axis);
    return known == scales.end() ? 1 : known->second;
}

void TouchControls::setScale(const std::string& axis, float scale) {
    scales[axis] = scale;
}

void TouchControls::keyDown(const std::string& key) {
    keys.down(key);
}

void TouchControls::keyUp(const std::string& key) {
    keys.up(key);
}

void TouchControls::roll(float steps) {
    rolled += steps;
}

// ---- The controls ----

TouchButton::TouchButton() { allButtons.push_back(this); }
TouchButton::~TouchButton() { std::erase(allButtons, this); }

void TouchButton::onEnable() {
    buttons.push_back(this);
}

void TouchButton::onDisable() {
    Control::onDisable();
    std::erase(buttons, this);
    down_ = up_ = pressed_ = held_ = released_ = false;
}

void TouchButton::arrange(Spot& spot) {
    Control::arrange(spot);
    spot.rest = rests ? rest : 0;
}

void TouchStick::onEnable() {
    sticks.push_back(this);
}

void TouchStick::onDisable() {
    Control::onDisable();
    std::erase(sticks, this);
    tilt_ = {};
}

void TouchStick::onDrag(const Finger& finger) {
    constexpr float dead = .1f;
    Vec2 size = spot().size, away = toLocal(finger.at) - size / 2;
    tilt_ = Vec2{away.x, -away.y} / (size.x / 2);
    tilt_ = length(tilt_) < dead ? Vec2{} : tilt_ / std::max(length(tilt_), 1.f);
}

void TouchStick::arrange(Spot& spot) {
    Control::arrange(spot);
    spot.mood = Mood::Plain;
    spot.rest = rest;
}

void TouchStick::paintOver(Painter& painter, const Spot& spot) {
    constexpr float radius = 27;
    Vec2 tilt = tilt_ + Vec2{keys.push(across), keys.push(upright)};
    tilt = tilt / std::max(length(tilt), 1.f) * (spot.size.x / 2 - radius);
    Vec2 middle = spot.size / 2 + Vec2{tilt.x, -tilt.y};
    Sprite::named("stick-knob", Mood::Plain).paint(painter, {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, Sprite::resting("stick-knob"), spot.rest);
}

void TouchWheel::onEnable() {
    wheels.push_back(this);
}

void TouchWheel::onDisable() {
    Control::onDisable();
    std::erase(wheels, this);
    angle_ = 0;
}

/// Units to the right and up, however far the wheel is turned.
Vec2 TouchWheel::fromMiddle(const Finger& finger) const {
    Spot at = spot();
    Vec2 middle = at.frame.toScreen(at.area().middle());
    return (finger.at - Vec2{middle.x, Canvas::wholeScreen().clip.h - middle.y}) / at.frame.scale;
}

/// Degrees clockwise from the top.
static float bearing(Vec2 away) { return degrees(std::atan2(away.x, away.y)); }

void TouchWheel::onPress(const Finger& finger) {
    constexpr float hub = .36f;                // of the way to its rim
    Vec2  away = fromMiddle(finger);
    float rim = spot().size.x / 2;
    last_ = bearing(away);
    pulledFrom_.reset();
    if (length(away) < hub * rim) pulledFrom_ = away.x - angle_ / most * rim;
}

void TouchWheel::onDrag(const Finger& finger) {
    constexpr float still = 12;                // units round the middle where a finger turns nothing
    Vec2 away = fromMiddle(finger);
    if (pulledFrom_) {
        angle_ = std::clamp((away.x - *pulledFrom_) / (spot().size.x / 2), -1.f, 1.f) * most;
        return;
    }
    float now = bearing(away);
    if (length(away) > still) angle_ = std::clamp(angle_ + turnBetween(last_, now), -most, most);
    last_ = now;
}

void TouchWheel::arrange(Spot& spot) {
    Control::arrange(spot);
    spot.mood = Mood::Plain;
    spot.turnAbout(spot.area().middle(), angle_);
}

void Trackpad::onEnable() {
    pads.push_back(this);
}

void Trackpad::onDisable() {
    Control::onDisable();
    std::erase(pads, this);
    way_ = {};
}

void Trackpad::onDrag(const Finger& finger) {
    way_ = way_ + (finger.at - std::exchange(last_, finger.at)) / Canvas::unit();
}
