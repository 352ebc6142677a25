#include "platform/ui/touches.hpp"

#include "platform/picture.hpp"
#include "platform/ui/interface_walk.hpp"
#include "platform/ui/scroll_view.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/world.hpp"

namespace {

struct Event {
    enum Kind { Begin, Move, End, Scroll } kind;
    int   finger;
    Vec2  at;
    float steps;
};

struct Grip {
    Finger       finger;
    Ref<Control> control;
    Ref<Control> tapped = {};                  // before a list took the finger; it still may be meant
    float        low = 0, high = 0;            // while the finger stays between these
};

std::vector<Event>  events;
std::vector<Grip>   grips;
std::vector<Finger> fingers;
Ref<Control>        lastPressed;
double              lastTouch = 0;
float               threshold = 28;            // pixels; no thumb lies quite still

constexpr float LeastTarget = 63;              // units; 9 mm on a phone
constexpr float StickTarget = 180;             // a thumb that walks comes down beside it now and then

float leastTarget(Control& control) { return componentAs<TouchStick>(&control) ? StickTarget : LeastTarget; }

/// The control that a finger at this point is meant for. Small ones reach a little farther than they look,
/// where another one lies there too the nearer middle wins; what is solid hides all behind it.
Ref<Control> controlAt(Vec2 pixel) {
    struct Target {
        const Object* object;
        Control*      control;
        Spot          spot;
        bool          solid;
    };
    std::vector<Target> targets;
    for (auto& canvas : Canvas::all())
        walkInterface(*canvas, [&](const Object& object, const Spot& spot) {
            if (!spot.usable) return;
            Target target{&object, nullptr, spot, false};
            for (auto& component : object.components())
                if (auto* part = componentAs<Widget>(component.get()); part && part->enabled()) {
                    target.solid = target.solid || part->isSolid();
                    if (auto* control = componentAs<Control>(part)) target.control = control;
                }
            if (target.solid) targets.push_back(target);
        }, [](auto&, auto&) {});

    pixel.y = Screen::height() - pixel.y;
    Control* near = nullptr;
    float nearest = 1e9f;
    for (size_t i = targets.size(); i-- > 0;) {
        const Target& target = targets[i];
        if (target.spot.holds(pixel)) {
            Control* control = target.control ? target.control : target.object->inParents<Control>().get();
            return control && !control->isGround() ? control : near ? near : control;
        }
        if (target.control && !target.control->isGround() && target.spot.holds(pixel, leastTarget(*target.control))) {
            float away = length(target.spot.frame.toScreen(target.spot.area().middle()) - pixel);
            if (away < nearest) {
                nearest = away;
                near = target.control;
            }
        }
    }
    return near;
}

}

/// Hands the fingers to the controls.
class Fingers {
public:
    static void step(float realStep) {
        std::erase_if(grips, [](const Grip& grip) { return grip.finger.ended; });
        for (Grip& grip : grips) {
            grip.finger.began = false;
            grip.finger.before = grip.finger.at;
            if (grip.control && !grip.control->active())
                grip.control = nullptr;        // hidden under the finger
        }
        for (const Event& event : std::exchange(events, {})) act(event);
        fingers.clear();
        for (const Grip& grip : grips) fingers.push_back(grip.finger);
        TouchControls::update(realStep);
    }

private:
    static void act(const Event& event) {
        if (event.kind == Event::Scroll) return scroll(event);
        lastTouch = Time::real();
        auto grip = std::find_if(grips.begin(), grips.end(), [&](const Grip& one) { return one.finger.id == event.finger && !one.finger.ended; });
        if (event.kind == Event::Begin) {
            if (grip == grips.end()) press(event);
        } else if (grip != grips.end()) {
            Grip held = *grip;                 // handlers may change the list
            event.kind == Event::Move ? drag(held, event.at) : release(held);
            for (Grip& one : grips)
                if (one.finger.id == event.finger && !one.finger.ended) one = held;
        }
    }

    static void press(const Event& event) {
        Grip grip{{event.finger, event.at, event.at, event.at, Time::real()}, controlAt(event.at)};
        grips.push_back(grip);
        if (auto field = TextField::open(); field && grip.control != field) field->finish();
        lastPressed = grip.control;
        take(grip);
    }

    static void take(const Grip& grip) {
        if (!grip.control || !grip.control->usable()) return;
        grip.control->fingers_++;
        World::guard(*grip.control, "onPress", [&] { grip.control->onPress(grip.finger); });
    }

    static bool holds(const Grip& grip) {
        return grip.control && grip.control->active() && grip.control->fingers_ > 0;
    }

    static void drag(Grip& grip, Vec2 at) {
        grip.finger.at = at;
        if (!grip.control) return;
        if (!grip.control->keepsFinger() && length(at - grip.finger.start) > threshold)
            if (auto view = scrollViewFor(grip)) {
                letGo(grip);
                grip.tapped = grip.control;
                grip.low = grip.finger.start.y - view->tapThreshold;
                grip.high = grip.finger.start.y + view->tapThreshold;
                grip.finger.start = at;        // the list moves on from here instead of leaping
                grip.control = view;
                take(grip);
            }
        if (holds(grip))
            World::guard(*grip.control, "onDrag", [&] { grip.control->onDrag(grip.finger); });
    }

    static Ref<ScrollView> scrollViewFor(const Grip& grip) {
        for (auto& view : grip.control->object()->allInParents<ScrollView>())
            if (view->usable() && !(view->furthest() == Vec2{})) return view;
        return nullptr;
    }

    static void letGo(const Grip& grip) {
        if (holds(grip)) grip.control->fingers_--;
    }

    static void release(Grip& grip) {
        grip.finger.ended = true;
        if (!holds(grip)) return;
        letGo(grip);
        Ref<Control> control = grip.control;
        World::guard(*control, "onRelease", [&] { control->onRelease(grip.finger); });
        if (grip.finger.at.y > grip.low && grip.finger.at.y < grip.high) control = grip.tapped;
        if (control && control->usable() && controlAt(grip.finger.at) == control)
            World::guard(*control, "onClick", [&] { control->onClick(); });
    }

    static void scroll(const Event& event) {
        constexpr float unitsAStep = 63;
        for (auto& object : interfaceAt(event.at))
            if (auto view = object->inParents<ScrollView>(); view && view->usable()) {
                float way = -event.steps * unitsAStep;
                view->scrollBy(view->upright ? Vec2{0, way} : Vec2{way, 0});
                return;
            }
        TouchControls::roll(event.steps);
    }
};

static const bool joined = (World::join(World::Stage::Input, Fingers::step), true);

void Touches::begin(int finger, Vec2 pixel) { events.push_back({Event::Begin, finger, pixel, 0}); }
void Touches::move(int finger, Vec2 pixel) { events.push_back({Event::Move, finger, pixel, 0}); }
void Touches::end(int finger) { events.push_back({Event::End, finger, {}, 0}); }
void Touches::scroll(Vec2 pixel, float steps) { events.push_back({Event::Scroll, 0, pixel, steps}); }

const std::vector<Finger>& Touches::now() { return fingers; }
double Touches::idleSeconds() { return fingers.empty() ? Time::real() - lastTouch : 0; }

void  Touches::setDragThreshold(float pixels) { threshold = pixels; }
float Touches::dragThreshold() { return threshold; }

Ref<Control> Touches::selected() { return lastPressed; }
