/*
 * Turns presses, drags and clicks on buttons, toggles and sliders into values and calls by name,
 * made under World::guard. Toggles and sliders can be changed in two ways: set() makes the
 * `changed` call if the value really differs, setSilently() does not. Toggles find the others of
 * their group through one list of all that are awake. Moods tell how a control looks, and Off
 * outranks the others.
 */
#include "platform/ui/controls.hpp"

#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/named_call.hpp"
#include "platform/ui/sprites.hpp"
#include "platform/world.hpp"

static const Register<Control, Widget> control("Control", [](Fields<Control>& it) {
    it.field("interactable", &Control::interactable);
});
static const Register<Button, Control> button("Button", [](Fields<Button>& it) {
    it.field("press", &Button::press);
    it.field("repeats", &Button::repeats);
});
static const Register<ToggleGroup> group("ToggleGroup", [](Fields<ToggleGroup>& it) {
    it.field("allowsNone", &ToggleGroup::allowsNone);
});
static const Register<Toggle, Control> toggle("Toggle", [](Fields<Toggle>& it) {
    // Goes through setSilently, so setting it as a property makes no `changed` call.
    it.property("on", &Toggle::isOn, &Toggle::setSilently);
    it.field("changed", &Toggle::changed);
    it.field("group", &Toggle::group);
    it.field("mark", &Toggle::mark);
});
static const Register<Slider, Control> slider("Slider", [](Fields<Slider>& it) {
    it.field("low", &Slider::low);
    it.field("high", &Slider::high);
    it.field("whole", &Slider::whole);
    it.field("knob", &Slider::knob);
    it.field("filled", &Slider::filled);
    it.field("changed", &Slider::changed);
    it.property("value", &Slider::value, &Slider::setSilently);
});

// ---- Controls ----

bool Control::usable() const {
    if (!interactable || !active()) return false;
    Spot at = spot();
    // One that has faded out entirely cannot be used, even where its place could.
    return at.usable && at.strength > 0;
}

Vec2 Control::toLocal(Vec2 pixel) const {
    // Pixels come counted from the lower left, frames count from the top.
    return spot().frame.fromScreen({pixel.x, Screen::height() - pixel.y});
}

Mood Control::mood() const {
    return !interactable ? Mood::Off : held() ? Mood::Pressed : Mood::Plain;
}

void Control::arrange(Spot& spot) {
    spot.mood = mood();
    spot.ink.reset();
}

// ---- Buttons ----

void Button::onPress(const Finger&) {
    wentOn_ = false;
    if (!repeats) return;
    // Ends the routine of an earlier press, or two would click side by side.
    stop(goesOn_);
    goesOn_ = start(GoOn());
}

// Clicks while the button is held: first after .4 s, then with pauses of .13, .12, .11 and so on,
// each .92 of the last, down to .03. Real seconds let it work while game time stands still.
Routine Button::GoOn() {
    constexpr float patience = .4f, slowest = .13f, fastest = .03f, faster = .92f;         // seconds, and how one pause follows another
    co_await realSeconds(patience);
    for (float pause = slowest; held(); pause = std::max(pause * faster, fastest)) {
        wentOn_ = true;
        click();
        co_await realSeconds(pause);
    }
}

void Button::onClick() {
    // A hold that has already clicked must not click once more on release; a short tap has not,
    // and clicks here.
    if (!wentOn_) click();
}

void Button::click() {
    if (!press.empty())
        World::guard(*this, "press", [&] { callNamed(*this, press); });
}

// ---- Toggles ----

static std::vector<Toggle*>& toggles() {
    static std::vector<Toggle*> awake;
    return awake;
}

void Toggle::onWake() {
    // Listed from waking until destruction, not just while enabled, so a toggle on a hidden page
    // still counts in its group.
    toggles().push_back(this);
}

void Toggle::onDestroy() {
    std::erase(toggles(), this);
}

void Toggle::onClick() {
    set(!on_);
}

void Toggle::set(bool on) {
    change(on, true);
}

void Toggle::setSilently(bool on) {
    change(on, false);
}

// Both ways of setting end here. The others are gathered as Refs first, because the calls made by
// tell() may destroy or change them; so each is tested again before it is switched off. Those
// switched off tell first, this one last.
void Toggle::change(bool on, bool tell) {
    if (on == on_) return;
    std::vector<Ref<Toggle>> others;           // that are on, too
    for (Toggle* other : toggles())
        if (group && other != this && other->group == group && other->on_) others.push_back(other);
    // With tab A on and B off, a click on A changes nothing, while one on B turns B on and A off.
    if (group && !on && !group->allowsNone && others.empty())
        return;                                // one of them always stays on
    // Set before anyone is told, so that what they call already finds the new state.
    on_ = on;
    measure();                                 // also what a hidden tab opens
    for (auto& other : others)
        if (on && other && other->on_) {
            other->on_ = false;
            other->measure();
            if (tell) other->tell();
        }
    if (tell) this->tell();
}

void Toggle::tell() {
    if (!changed.empty())
        World::guard(*this, "changed", [&] { callNamed(*this, changed, on_); });
}

Mood Toggle::mood() const {
    Mood usual = Control::mood();
    // A toggle that is on shows On even while pressed, but never when it is not interactable.
    return usual != Mood::Off && on_ ? Mood::On : usual;
}

void Toggle::measure() {
    if (mark) mark->setEnabled(on_);
}

// ---- Sliders ----

float Slider::fitted(float value) const {
    // `low` may be the greater one, for a slider that runs backwards, and clamp needs its bounds
    // in order.
    value = std::clamp(value, std::min(low, high), std::max(low, high));
    return whole ? float(roundEven(value)) : value;
}

void Slider::setSilently(float value) {
    value_ = fitted(value);
}

void Slider::set(float value) {
    value = fitted(value);
    // Compared after fitting, so a drag that stays on the same whole number makes no call.
    if (value == value_) return;
    value_ = value;
    if (!changed.empty())
        World::guard(*this, "changed", [&] { callNamed(*this, changed, value_); });
}

void Slider::onPress(const Finger& finger) {
    onDrag(finger);
}

constexpr float KnobSize = 32, BarHeight = 8;

void Slider::onDrag(const Finger& finger) {
    // Without a knob it is a mere bar that fingers cannot move.
    if (!knob) return;
    // The knob's middle runs from 16 to 16 short of the end. On a width of 232 that is a way of
    // 200, so x = 66 gives 50 / 200 = 0.25, or 2.5 between 0 and 10. A way below 1 counts as 1, to
    // keep the division sound.
    float way = spot().size.x - KnobSize;
    set(low + (high - low) * clamp01((toLocal(finger.at).x - KnobSize / 2) / std::max(way, 1.f)));
}

void Slider::paint(Painter& painter, const Spot& spot) {
    // Equal ends would divide by zero. Reversed ones work: from 10 down to 0, a value of 4 is -6 /
    // -10 = 0.6.
    float share = high == low ? 0 : (value_ - low) / (high - low);
    float middle = spot.size.y / 2, height = std::min(BarHeight, spot.size.y);
    // The reverse of what onDrag reckons: 0.25 on a width of 232 puts the knob's middle at 66
    // again, under the finger.
    float end = knob ? KnobSize / 2 + (spot.size.x - KnobSize) * share : spot.size.x * share;
    Sprite::named("bar", Mood::Plain).paint(painter, {0, middle - height / 2, spot.size.x, height});
    if (end > 0)
        Sprite::named(filled, Mood::Plain).paint(painter, {0, middle - height / 2, end, height});
    if (knob)
        Sprite::named("knob", Mood::Plain).paint(painter, {end - KnobSize / 2, middle - KnobSize / 2, KnobSize, KnobSize});
}
