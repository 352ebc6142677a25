/*
 * Shows the chosen option in a label and, when clicked, builds the open list as child objects with
 * one button for each option. Those buttons know their dropdown only by a text such as
 * "Dropdown.choose(2)"; the search for the name climbs from the button to this object, so the list
 * has to hang below it. Choosing closes the list and then goes through `set`, which stores the
 * number and runs `changed`.
 */
#include "platform/ui/canvas.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/named_call.hpp"
#include "platform/world.hpp"

// `choice` is filled in through `setSilently`, so reading data does not run `changed`. The two
// handlers are the names that the open list's buttons call.
static const Register<Dropdown, Control> type("Dropdown", [](Fields<Dropdown>& it) {
    it.field("options", &Dropdown::options);
    it.property("choice", &Dropdown::choice, &Dropdown::setSilently);
    it.field("changed", &Dropdown::changed);
    it.handler("choose", &Dropdown::choose);
    it.handler("close", &Dropdown::close);
});

void Dropdown::setSilently(int choice) {
    choice_ = choice;
}

void Dropdown::set(int choice) {
    if (choice == choice_) return;
    choice_ = choice;
    if (!changed.empty())
        World::guard(*this, "changed", [&] { callNamed(*this, changed, choice_); });
}

void Dropdown::choose(int choice) {
    // The list is given up before `changed` runs.
    close();
    set(choice);
}

void Dropdown::close() {
    if (list_) list_->destroy();
    list_ = nullptr;
}

void Dropdown::onDisable() {
    Control::onDisable();
    close();
}

void Dropdown::measure() {
    auto label = object()->inChildren<Text>();
    bool own = label && !(list_ && label->object()->isBelow(list_.get()));         // else it is an option's
    // The setters take any number, so one outside the options is caught here and shows as an empty
    // label.
    if (own) label->text = choice_ >= 0 && choice_ < int(options.size()) ? options[choice_] : "";
}

// The open list is made of the same widgets as everything else, on a canvas above them.
void Dropdown::onClick() {
    constexpr float row = 50, margin = 5, narrowest = 124;
    float width = std::max(spot().size.x, narrowest), height = row * options.size() + 2 * margin;

    list_ = makeObject("List", object());
    auto canvas = list_->add<Canvas>();
    // One above the canvas this stands on, or 1 without one.
    canvas->order = object()->inParents<Canvas>() ? object()->inParents<Canvas>()->order + 1 : 1;
    auto whole = list_->add<Place>();
    // This place spans the whole canvas, so its button catches a press beside the sheet and closes
    // the list.
    whole->toEdges = true;
    whole->high = {1, 1};
    whole->low = whole->size = {};
    list_->add<Button>()->press = "Dropdown.close";

    auto sheet = makeObject("Sheet", list_);
    auto place = sheet->add<Place>();
    place->size = {width, height};
    Vec2 corner = spot().frame.toScreen({0, spot().size.y + 4});
    Spot screen = Canvas::wholeScreen();
    float below = screen.size.y - corner.y / Canvas::unit();
    place->low = place->high = place->pivot = {0, 1};
    // The sheet hangs 4 units below the control, and is pushed up where the screen ends too soon.
    // With a height of 160 and 100 units below, it rises by 160 + 8 - 100 = 68 and ends 8 units
    // above the screen's edge.
    place->at = {corner.x / Canvas::unit(), -corner.y / Canvas::unit() + std::max(height + 8 - below, 0.f)};
    sheet->add<Image>()->sprite = "list";

    for (size_t i = 0; i < options.size(); i++) {
        auto option = makeObject(options[i], sheet);
        auto line = option->add<Place>();
        line->low = line->high = line->pivot = {0, 1};
        line->size = {width - 2 * margin, row};
        // Down is negative here: the third option lies at -5 - 50 * 2 = -105.
        line->at = {margin, -margin - row * i};
        option->add<Button>()->press = "Dropdown.choose(" + std::to_string(i) + ")";
        option->add<Image>()->sprite = int(i) == choice_ ? "chosen" : "segment";
        auto words = makeObject("Text", option);
        auto inside = words->add<Place>();
        inside->high = {1, 1};
        inside->low = {};
        inside->size = {-24, 0};
        words->add<Text>()->text = options[i];
    }
}
