/*
 * Tries the widgets of the interface as a player would, with fingers on a canvas, and checks where
 * they lie, what they call and how they are painted. Desk sets up the canvas and turns widget
 * positions into touches; the widgets name their handlers as text, and these lead to a Notebook
 * that writes down each call. Reading the notes also empties them, so an expectation covers just
 * what happened since the last reading. The painting tests turn the triangles from paintInterface
 * into a UiPicture and look at its pixels.
 */
#include "platform/picture.hpp"
#include "platform/ui/canvas.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/scroll_view.hpp"
#include "platform/ui/text_field.hpp"
#include "platform/ui/touch_controls.hpp"
#include "tests/platform/ui_picture.hpp"
#include "tests/test_world.hpp"

namespace {

/// Writes down what the controls call.
struct Notebook : Component {
    // Each entry ends with a space, so the order and the number of calls can both be read from it.
    std::string lines;

    void Pressed() { lines += "pressed "; }
    void Picked(int number) { lines += std::to_string(number) + " "; }
    void Switched(bool on) { lines += on ? "on " : "off "; }
    void Slid(float value) { lines += std::to_string(int(value * 100)) + "% "; }
    void Typed(const std::string& text) { lines += text + " "; }
    // Stands for a handler that goes wrong: the button has to survive it and leave the message in
    // the log.
    void Fail() { throw std::runtime_error("the ink is dry"); }
};
// These names are what the widgets' texts refer to, as in "Notebook.Pressed"; a handler that is
// not listed here cannot be found by them.
const Register<Notebook> notebookType("Notebook", [](Fields<Notebook>& it) {
    it.handler("Pressed", &Notebook::Pressed);
    it.handler("Picked", &Notebook::Picked);
    it.handler("Switched", &Notebook::Switched);
    it.handler("Slid", &Notebook::Slid);
    it.handler("Typed", &Notebook::Typed);
    it.handler("Fail", &Notebook::Fail);
});

/// A screen of 975 x 450 units with a canvas, and fingers.
struct Desk {
    TestWorld     town;
    Ref<Object>   canvas;
    Ref<Notebook> notebook;

    Desk() {
        // Two pixels to a unit, so distances in units double wherever a test works with touches.
        Screen::setSize(1950, 900);
        canvas = makeObject("Canvas");
        canvas->add<Canvas>();
        notebook = makeObject("Notebook")->add<Notebook>();
    }

    // Without a parent the new object goes straight onto the canvas. What is put later lies above
    // what was put before.
    template<class T> Ref<T> put(Vec2 at, Vec2 size = {100, 50}, Ref<Object> parent = {}) {
        auto object = makeObject("Thing", parent ? parent : canvas);
        auto place = object->add<Place>();
        place->at = at;
        place->size = size;
        return object->add<T>();
    }

    // toScreen counts y from the top and touches count it from the bottom, hence the turn.
    Vec2 middleOf(const Widget& widget) {
        Spot spot = widget.spot();
        Vec2 p = spot.frame.toScreen(spot.area().middle());
        return {p.x, Screen::height() - p.y};
    }

    // The frame between begin and end lets the widget see the finger down before it is lifted.
    void tap(Vec2 pixel) {
        Touches::begin(1, pixel);
        town.frames(1);
        Touches::end(1);
        town.frames(1);
    }
    void tap(const Widget& widget) { tap(middleOf(widget)); }

    // Leaves finger 1 on the screen, so that a test can look at things in mid-drag; the caller has
    // to end the touch. The way is cut into equal steps of one frame each, and by is the whole of
    // it, in pixels.
    void drag(Vec2 from, Vec2 by, int steps = 5) {
        Touches::begin(1, from);
        town.frames(1);
        for (int i = 1; i <= steps; i++) {
            Touches::move(1, from + by * (float(i) / steps));
            town.frames(1);
        }
    }

    std::string notes() { return std::exchange(notebook->lines, ""); }
};

}

TEST(UiPlace, KeepsItsCornerOnEveryScreen) {
    // Offsets are in units from the anchor, with 44 units kept free at either side. On the phone,
    // at 2 pixels to a unit, 44 + 142 units put the middle 372 pixels from the right edge. The
    // tablet is just as wide, so its scale is the same and only the height grows. In the small
    // window the scale is about a half: 144 units make 72 pixels.
    struct { const char* what; Vec2 anchor, at; int width, height; Vec2 pixel; } cases[] = {
        {"phone, lower right", {1, 0}, {-142, 152}, 1950, 900, {1950 - 2 * (44 + 142), 2 * 152}},
        {"phone, upper left", {0, 1}, {30, -39}, 1950, 900, {2 * (44 + 30), 900 - 2 * 39}},
        {"tablet, lower right", {1, 0}, {-142, 152}, 1950, 1462, {1950 - 2 * (44 + 142), 2 * 152}},
        {"wide phone, middle", {.5f, .5f}, {0, 0}, 1200, 450, {600, 225}},
        {"small window, upper right", {1, 1}, {-100, -50}, 488, 225, {488 - 72.1f, 225 - 25}},
    };
    Desk desk;
    auto place = desk.put<Image>({})->object()->get<Place>();
    for (auto& [what, anchor, at, width, height, pixel] : cases) {
        Screen::setSize(width, height);
        place->low = place->high = anchor;
        place->at = at;
        // No frame runs after the change of size: a place works out its spot when it is asked.
        Vec2 found = desk.middleOf(*place);
        EXPECT_NEAR(found.x, pixel.x, 1) << what;
        EXPECT_NEAR(found.y, pixel.y, 1) << what;
    }
}

TEST(UiPlace, GivesWayToANotch) {
    Desk desk;
    auto place = desk.put<Image>({50, 0})->object()->get<Place>();
    place->low = place->high = {0, .5f};
    Canvas::setSafeArea(180, 0, 0, 40);
    // The notch's 180 pixels take the place of the usual margin of 44 units, and the offset of 50
    // units adds 100 pixels. Upwards, 40 pixels are lost at the bottom, and half of the 860 that
    // remain is 430.
    EXPECT_NEAR(desk.middleOf(*place).x, 180 + 100, 1);
    EXPECT_NEAR(desk.middleOf(*place).y, 40 + 430, 1);
}

TEST(UiPlace, IsPutWhereACameraSeesSomebody) {
    Desk desk;
    auto page = desk.put<Image>({100, 30}, {400, 300});
    auto label = desk.put<Image>({}, {80, 20}, page->object())->object()->get<Place>();
    // The pivot is the middle of the lower edge, and that is what lands on the given pixel. The
    // label is 20 units or 40 pixels high, so its middle is 20 pixels above. Its parent lies off
    // the centre, which must make no difference.
    label->pivot = {.5f, 0};
    label->putOnScreen({700, 500});
    EXPECT_NEAR(desk.middleOf(*label).x, 700, 1);
    EXPECT_NEAR(desk.middleOf(*label).y, 500 + 20, 1);
}

TEST(UiButton, CallsWhatItsDataNames) {
    Desk desk;
    auto button = desk.put<Button>({});
    // The text is a component type, a dot and a handler, with a value in brackets if the handler
    // wants one. The value is read as the handler's parameter: 12 as a number, true as a bool, and
    // for Typed everything between the brackets, comma included.
    struct { const char* press; const char* notes; const char* complaint; } cases[] = {
        {"Notebook.Pressed", "pressed ", ""},
        {"Notebook.Picked(12)", "12 ", ""},
        {"Notebook.Switched(true)", "on ", ""},
        {"Notebook.Typed(Good morning, Mio)", "Good morning, Mio ", ""},
        {"", "", ""},
        {"Notebook.Fail", "", "the ink is dry"},
        {"Notebook.Missing", "", "Notebook has no handler \"Missing\""},
        {"Nobody.Pressed", "", "there is no component type \"Nobody\""},
    };
    for (auto [press, notes, complaint] : cases) {
        button->press = press;
        // The same button serves all cases, so it also has to work again after a handler has
        // thrown.
        desk.tap(*button);
        EXPECT_EQ(desk.notes(), notes) << press;
        EXPECT_NE(desk.town.logged().find(complaint), std::string::npos) << press;
    }
}

TEST(UiButton, AsksTheNearestComponentFirst) {
    Desk desk;
    auto window = desk.put<Image>({}, {400, 300});
    // This Notebook sits on the button's parent, while the desk's own is on an object outside the
    // canvas.
    auto nearer = window->object()->add<Notebook>();
    auto button = desk.put<Button>({}, {100, 50}, window->object());
    button->press = "Notebook.Pressed";
    desk.tap(*button);
    EXPECT_EQ(nearer->lines, "pressed ");
    EXPECT_EQ(desk.notes(), "");
}

TEST(UiButton, OnlyAWholeTapCounts) {
    Desk desk;
    auto button = desk.put<Button>({});
    button->press = "Notebook.Pressed";
    Vec2 middle = desk.middleOf(*button);

    // The button reaches 100 pixels to either side of its middle, so 400 is well off it when the
    // finger is lifted.
    desk.drag(middle, {400, 0});
    Touches::end(1);
    desk.town.frames(1);
    EXPECT_EQ(desk.notes(), "") << "slid off it";

    button->interactable = false;
    desk.tap(middle);
    EXPECT_EQ(desk.notes(), "") << "off";
    button->interactable = true;

    Touches::begin(1, middle);
    desk.town.frames(1);
    EXPECT_TRUE(button->held());
    // Hidden for one frame and shown again before the finger lifts: the press must be forgotten,
    // not taken up again.
    button->object()->setActive(false);
    desk.town.frames(1);
    button->object()->setActive(true);
    Touches::end(1);
    desk.town.frames(1);
    EXPECT_EQ(desk.notes(), "") << "hidden under the finger";
    EXPECT_FALSE(button->held());

    // Time is shared by everything that runs, so the scale goes back to 1 afterwards.
    Time::setScale(0);
    desk.tap(middle);
    EXPECT_EQ(desk.notes(), "pressed ") << "while the game is paused";
    Time::setScale(1);
}

TEST(UiButton, AStepperThatIsHeldGoesOnEverFaster) {
    Desk desk;
    auto button = desk.put<Button>({});
    button->press = "Notebook.Pressed";
    button->repeats = true;
    // One space is written for each press, and reading empties the notes, so this counts the
    // presses since it was last asked.
    auto presses = [&] { return std::ranges::count(desk.notes(), ' '); };
    desk.tap(*button);
    EXPECT_EQ(presses(), 1);
    Touches::begin(1, desk.middleOf(*button));
    desk.town.run(.3f);
    EXPECT_EQ(presses(), 0) << "a slow thumb is no wish for more";
    desk.town.run(1);
    auto first = presses();
    desk.town.run(1);
    auto then = presses();
    EXPECT_GT(first, 4);
    // In whole numbers: if the first second brought 5 presses, 5 * 3 / 2 is 7 and the next second
    // needs at least 8.
    EXPECT_GT(then, first * 3 / 2);
    Touches::end(1);
    desk.town.run(1);
    EXPECT_EQ(presses(), 0) << "letting go ends it where it is";
}

TEST(UiFingers, FindWhatLiesOnTop) {
    Desk desk;
    auto low = desk.put<Button>({0, 0});
    low->press = "Notebook.Picked(1)";
    auto high = desk.put<Button>({30, 0});
    high->press = "Notebook.Picked(2)";
    // Seen from the middle of low, in pixels, low covers -100 to 100 and high, 60 further right,
    // covers -40 to 160. So both is at 20, inside the two of them, and lowOnly at -80, outside
    // high.
    Vec2 both = desk.middleOf(*high) - Vec2{40, 0}, lowOnly = desk.middleOf(*low) - Vec2{80, 0};
    desk.tap(both);
    desk.tap(lowOnly);
    EXPECT_EQ(desk.notes(), "2 1 ");

    auto window = makeObject("Window");
    // The higher order puts this canvas above the desk's. An Image has nothing to press, yet it
    // still keeps the finger from what is below.
    window->add<Canvas>()->order = 5;
    auto page = desk.put<Image>({0, 0}, {600, 300}, window);
    page->object()->setName("Page");
    desk.tap(both);
    EXPECT_EQ(desk.notes(), "") << "a page lies over both";
    // Listed from the top down, across both canvases.
    std::vector<Ref<Object>> expected{page->object(), high->object(), low->object()};
    EXPECT_EQ(interfaceAt(both), expected);

    window->get<Canvas>()->setEnabled(false);
    desk.tap(both);
    EXPECT_EQ(desk.notes(), "2 ") << "the page's canvas is switched off";
}

TEST(UiFingers, ReachSmallThings) {
    Desk desk;
    auto left = desk.put<Button>({-25, 0}, {20, 20}), right = desk.put<Button>({25, 0}, {20, 20});
    left->press = "Notebook.Picked(1)";
    right->press = "Notebook.Picked(2)";
    // The buttons are 40 pixels wide with their middles 100 apart, so between lies 30 pixels from
    // either edge. A step of 6 to one side leaves 24 to the nearer button and 36 to the other, and
    // the nearer one gets the tap.
    Vec2 between = (desk.middleOf(*left) + desk.middleOf(*right)) * .5f;
    desk.tap(between - Vec2{6, 0});
    desk.tap(between + Vec2{6, 0});
    // 60 pixels above the middle is 40 beyond the edge and still counts; 66 is 46 beyond and is
    // out of reach.
    desk.tap(desk.middleOf(*right) + Vec2{0, 60});
    desk.tap(desk.middleOf(*right) + Vec2{0, 66});
    EXPECT_EQ(desk.notes(), "1 2 2 ");
}

TEST(UiToggle, CallsItsHandlerOnlyForAChange) {
    Desk desk;
    auto toggle = desk.put<Toggle>({});
    toggle->changed = "Notebook.Switched";
    // It is off already, so nothing is called; the same goes for the second set(true) below.
    toggle->set(false);
    EXPECT_EQ(desk.notes(), "");
    toggle->set(true);
    toggle->set(true);
    EXPECT_EQ(desk.notes(), "on ");
    toggle->setSilently(false);
    EXPECT_FALSE(toggle->isOn());
    EXPECT_EQ(desk.notes(), "");
    desk.tap(*toggle);
    desk.tap(*toggle);
    EXPECT_EQ(desk.notes(), "on off ");
}

TEST(UiToggle, OneOfAGroupStaysOn) {
    Desk desk;
    auto group = desk.canvas->add<ToggleGroup>();
    std::vector<Ref<Toggle>> tabs;
    for (int i = 0; i < 3; i++) {
        // 120 units apart, and so clear of each other at a width of 100.
        tabs.push_back(desk.put<Toggle>({120.f * i - 120, 0}));
        tabs[i]->group = group;
    }
    auto shown = [&] {
        std::string all;
        for (auto& tab : tabs) all += tab->isOn() ? "1" : "0";
        return all;
    };
    // Switching on the third tab switches off the first, since both belong to the group.
    desk.tap(*tabs[0]);
    desk.tap(*tabs[2]);
    EXPECT_EQ(shown(), "001");
    desk.tap(*tabs[2]);
    EXPECT_EQ(shown(), "001") << "the chosen tab cannot be pressed away";
    group->allowsNone = true;
    desk.tap(*tabs[2]);
    EXPECT_EQ(shown(), "000");
    tabs[1]->group = nullptr;
    desk.tap(*tabs[0]);
    desk.tap(*tabs[1]);
    EXPECT_EQ(shown(), "110") << "outside the group it is free";
}

TEST(UiSlider, FollowsTheFinger) {
    Desk desk;
    auto slider = desk.put<Slider>({}, {232, 63});
    slider->changed = "Notebook.Slid";
    // The touch itself already sets the value, to 50% at the middle, and the move of 100 pixels is
    // 50 units of 200 and adds 25%. How far the finger strays upwards plays no part.
    desk.drag(desk.middleOf(*slider), {100, 300}, 1);      // 200 units of way, 2 pixels each
    EXPECT_EQ(desk.notes(), "50% 75% ");
    // Move and end fall into the same frame: the last position still counts, and a finger beyond
    // the end gives 100% and no more.
    Touches::move(1, {5000, 0});
    Touches::end(1);
    desk.town.frames(1);
    EXPECT_EQ(desk.notes(), "100% ");
    // Already at 1, so no call.
    slider->set(1);
    slider->setSilently(.2f);
    EXPECT_EQ(desk.notes(), "");
    EXPECT_FLOAT_EQ(slider->value(), .2f);
}

/// Ten rows, three of them in sight.
static std::vector<Ref<Button>> fill(Desk& desk, const Ref<ScrollView>& view) {
    auto content = desk.put<Image>({}, {200, 630}, view->object())->object()->get<Place>();
    // Hung up by its upper left corner, so at.y is 0 at the start of the list and grows as the
    // rows move up.
    content->low = content->high = content->pivot = {0, 1};
    view->content = content;
    // A cell of 53 and a gap of 10 make the 63 units from row to row.
    content->object()->add<Grid>()->cell = {200, 53};
    std::vector<Ref<Button>> rows;
    for (int i = 0; i < 10; i++) {
        rows.push_back(desk.put<Button>({}, {}, content->object()));
        rows[i]->press = "Notebook.Picked(" + std::to_string(i) + ")";
    }
    return rows;
}

TEST(UiScrollView, TakesDragsFromItsButtons) {
    Desk desk;
    auto view = desk.put<ScrollView>({}, {200, 200});
    auto rows = fill(desk, view);
    auto content = view->content;
    // 420 units: there is no gap to count after the last row.
    EXPECT_NEAR(view->furthest().y, 10 * 63 - 10 - 200, .1f);

    desk.tap(*rows[1]);
    EXPECT_EQ(desk.notes(), "1 ");
    // Row 5 begins 315 units down, and the window shows only 200. What is cut off there must not
    // be pressed.
    desk.tap(*rows[5]);
    EXPECT_EQ(desk.notes(), "") << "below the window";

    Vec2 start = desk.middleOf(*rows[1]);
    // 252 pixels upwards are 126 units, two rows, in five steps.
    desk.drag(start, {0, 2 * 126});
    float begun = 126 * .8f;                           // the finger's first step only tells that this is no tap
    EXPECT_NEAR(content->at.y, begun, 1) << "the list leaps";
    EXPECT_FALSE(rows[1]->held());
    Touches::end(1);
    desk.town.frames(1);
    EXPECT_EQ(desk.notes(), "") << "dragging presses nothing";
    EXPECT_GT(content->at.y, begun + 2) << "it glides on";
    // Lets the gliding die away, or it would go on moving the list during the next checks.
    desk.town.run(3);

    // The target is a share of the way: 0 is the start of the list and 1 its end.
    view->scrollTo({0, .5f});
    float half = content->at.y;
    Touches::scroll(start, -1);
    desk.town.frames(1);
    EXPECT_GT(content->at.y, half) << "the wheel down shows what is below";

    view->scrollTo({0, 1});
    desk.tap(*rows[9]);
    EXPECT_EQ(desk.notes(), "9 ");
    // The list is at its end already, so this pulls it beyond.
    desk.drag(start, {0, 300});
    Touches::end(1);
    desk.town.run(2);
    EXPECT_NEAR(content->at.y, view->furthest().y, .1f) << "it springs back to its end";
}

TEST(UiScrollView, LetsATapThroughThatStraysALittle) {
    Desk desk;
    auto view = desk.put<ScrollView>({}, {200, 200});
    auto rows = fill(desk, view);
    // Distances are in pixels, and staying below the threshold keeps the tap alive. Row 1 reaches
    // only 53 pixels from its middle, but as the finger goes up the list comes along and keeps the
    // row within reach.
    struct { float threshold; Vec2 strays; const char* picks; } taps[] = {
        {100, {0, 99}, "1 "},
        {100, {0, 100}, ""},
        {100, {0, -99}, ""},                           // it has left its row: the list's end holds that back
        {0, {0, 99}, ""},
    };
    for (auto& [threshold, strays, picks] : taps) {
        view->tapThreshold = threshold;
        // Each case starts from the top, wherever the drag before has left the list.
        view->scrollTo({0, 0});
        desk.town.frames(1);
        desk.drag(desk.middleOf(*rows[1]), strays);
        Touches::end(1);
        desk.town.frames(1);
        EXPECT_EQ(desk.notes(), picks) << threshold << " " << strays.y;
    }
}

TEST(UiTextField, TakesLettersOfAnyLanguage) {
    Desk desk;
    auto field = desk.put<TextField>({});
    // The limit counts letters and not bytes: み and お take three bytes each in UTF-8, yet both fit
    // with Mio, and the two exclamation marks are dropped.
    field->most = 5;
    field->ended = "Notebook.Typed";
    field->hint = "Your name";
    auto shown = desk.put<Text>({}, {90, 40}, field->object());
    // The spot is asked for its effect alone, to bring the shown text up to date before it is
    // read.
    auto reads = [&] { return shown->spot(), shown->text; };
    EXPECT_EQ(reads(), "Your name");
    desk.tap(*field);
    ASSERT_EQ(TextField::open(), field);
    TextField::open()->type("みおMio!!");
    EXPECT_EQ(field->text, "みおMio");
    // Each erase takes one whole letter, so after M, i, o and お the first one is left undamaged.
    for (int i = 0; i < 4; i++) field->erase();
    EXPECT_EQ(field->text, "み");
    // A tap outside the field ends the typing, and that is when the ended handler gets the text.
    desk.tap(Vec2{100, 100});
    EXPECT_EQ(desk.notes(), "み ");
    EXPECT_FALSE(TextField::open());
    EXPECT_EQ(reads(), "み");
}

TEST(UiDropdown, OffersAllItsOptions) {
    Desk desk;
    auto dropdown = desk.put<Dropdown>({0, -150}, {200, 50});
    dropdown->options = {"50 m", "70 m", "100 m"};
    dropdown->changed = "Notebook.Picked";
    desk.tap(*dropdown);
    // Each option of the open list is an object named after its text, so finding it or not tells
    // whether the list is open.
    auto option = World::find("70 m");
    ASSERT_TRUE(option);
    EXPECT_NE(World::find("50 m")->get<Image>()->sprite, option->get<Image>()->sprite);
    EXPECT_EQ(World::find("100 m")->get<Image>()->sprite, option->get<Image>()->sprite) << "only what is chosen is marked";
    desk.tap(*option->get<Button>());
    // The handler gets the option's place in the list, counted from 0.
    EXPECT_EQ(desk.notes(), "1 ");
    EXPECT_FALSE(World::find("70 m"));
    desk.tap(*dropdown);
    desk.tap(Vec2{100, 800});
    EXPECT_FALSE(World::find("70 m")) << "a tap elsewhere closes it";
    EXPECT_EQ(desk.notes(), "");
}

TEST(UiPage, SlidesInEachTimeItsCanvasIsShown) {
    Desk desk;
    auto page = desk.put<Image>({}, {400, 300});
    page->object()->add<SlideIn>();
    Time::setScale(0);
    // The second round makes sure that switching the canvas off and on starts the slide again from
    // the beginning.
    for (int showing = 0; showing < 2; showing++) {
        EXPECT_LT(page->spot().strength, .1f);
        desk.town.frames(3);
        EXPECT_GT(page->spot().strength, .5f);
        EXPECT_LT(page->spot().strength, 1);
        desk.town.frames(3);
        EXPECT_EQ(page->spot().strength, 1) << "while the game is paused";
        desk.canvas->get<Canvas>()->setEnabled(false);
        desk.canvas->get<Canvas>()->setEnabled(true);
    }
}

TEST(UiPainting, IsMadeAnewOnlyForAChange) {
    Desk desk;
    auto text = desk.put<Text>({});
    text->text = "08:26";
    // The version stands for one painting: as long as nothing changes, asking again has to give
    // the same number.
    uint64_t first = paintInterface().version;
    desk.town.frames(2);
    EXPECT_EQ(paintInterface().version, first);
    text->text = "08:27";
    uint64_t second = paintInterface().version;
    EXPECT_NE(second, first);
    text->object()->setActive(false);
    EXPECT_TRUE(paintInterface().triangles.empty());
}

TEST(UiPainting, TellsWhetherASwitchIsOnAndHowFullABarIs) {
    Desk desk;
    auto light = [&](const Widget& widget, float across, float down = .5f) {
        Painting  now = paintInterface();
        UiPicture picture(now.triangles, now.texture, Screen::width(), Screen::height(), {0, 0, 0, 1});
        Spot      spot = widget.spot();
        // A point given as shares of the widget's size. There is no turning over here, since the
        // picture counts its rows from the top just as toScreen does.
        Vec2      at = spot.frame.toScreen({spot.size.x * across, spot.size.y * down});
        Colour    seen = picture.at(static_cast<int>(at.x), static_cast<int>(at.y));
        return seen.r + seen.g + seen.b;
    };
    auto toggle = desk.put<Toggle>({}, {52, 28});
    toggle->object()->add<Image>()->sprite = "switch";
    // Off once more at the end, to see the knob go back as well.
    for (bool on : {false, true, false}) {
        toggle->setSilently(on);
        EXPECT_EQ(light(*toggle, .72f) > light(*toggle, .28f), on) << "where its knob is";
    }
    auto bar = desk.put<Slider>({0, 100}, {200, 20});
    // Without a knob there are only the filled and the empty part to tell apart. At .25 the middle
    // looks like the right end, at .75 like the left.
    bar->knob = false;
    bar->filled = "bar-life";
    for (float value : {.25f, .75f}) {
        bar->setSilently(value);
        EXPECT_NE(light(*bar, .1f), light(*bar, .9f));
        EXPECT_EQ(light(*bar, .5f), light(*bar, value < .5f ? .9f : .1f)) << value;
    }
    auto list = desk.put<ScrollView>({0, -100}, {100, 100});
    // The content is 150 units high in a window of 100, so two thirds are in sight. It is 10 units
    // narrower than the window, which leaves the right edge, where the bar is looked at,
    // uncovered.
    list->content = desk.put<Place>({}, {90, 150}, list->object());
    list->content->low = list->content->high = list->content->pivot = {0, 1};
    for (float end : {0.f, 1.f}) {                     // it is lit up to two thirds of its height, or from one third on
        list->scrollTo({0, end});
        EXPECT_EQ(light(*list, .98f, .1f) != light(*list, .98f, .9f), true);
        EXPECT_EQ(light(*list, .98f, .5f), light(*list, .98f, end > 0 ? .9f : .1f)) << "where the list stands";
    }
}

TEST(UiPainting, WritesOnTheSideOfItsPlaceThatIsAskedFor) {
    Desk desk;
    auto text = desk.put<Text>({}, {300, 60});
    text->text = "Hi";
    text->colour = {1, 1, 1, 1};
    for (auto [side, share] : {std::pair{Across::Left, 0.f}, {Across::Centre, .5f}, {Across::Right, 1.f}}) {
        text->across = side;
        Painting  now = paintInterface();
        UiPicture picture(now.triangles, now.texture, Screen::width(), Screen::height(), {0, 0, 0, 1});
        Spot      spot = text->spot();
        // Sum over all is the mean x of the red light, the middle of the written word. Set against
        // the place's left edge and width, it comes near 0, .5 or 1; the tolerance leaves room for
        // half the word's own width.
        float     from = spot.frame.toScreen({}).x, wide = spot.frame.toScreen(spot.size).x - from, sum = 0, all = 0;
        for (int y = 0; y < Screen::height(); y++)
            for (int x = 0; x < Screen::width(); x++) {
                sum += picture.at(x, y).r * static_cast<float>(x);
                all += picture.at(x, y).r;
            }
        EXPECT_NEAR((sum / all - from) / wide, share, .12f);
    }
}

// However many letters of other pages the sheet has met meanwhile.
TEST(UiPainting, PagesThatComeBackCanStillBeRead) {
    Desk desk;
    auto text = desk.put<Text>({50, 50}, {300, 60});
    text->text = "Hollowmere";
    text->colour = {1, 1, 1, 1};
    auto picture = [] {
        Painting now = paintInterface();
        return UiPicture(now.triangles, now.texture, Screen::width(), Screen::height(), {0, 0, 0, 1}).pixels;
    };
    auto before = picture();
    // Something must have been written, or two empty pictures would pass as equal at the end.
    EXPECT_NE(std::ranges::count(before, Colour{1, 1, 1, 1}), 0);
    auto other = makeObject("Other");
    other->add<Canvas>();
    // The first page is out of sight while the sheet fills up, so its letters are not in use when
    // room runs short.
    desk.canvas->setActive(false);
    auto large = desk.put<Text>({0, 0}, {900, 400}, other);
    size_t room = paintInterface().texture.size();
    // Every turn asks for the same letters in a new size, and the painting in the condition puts
    // them on the sheet until it has to grow. The limit of 200 ends the loop if it never does, and
    // the check below then fails.
    for (int size = 60; size < 200 && paintInterface().texture.size() == room; size++) {
        large->size = static_cast<float>(size);
        large->text = "Wanderer";
    }
    EXPECT_GT(paintInterface().texture.size(), room);
    other->setActive(false);
    desk.canvas->setActive(true);
    // Pixel for pixel the same, although the texture has changed since.
    EXPECT_TRUE(picture() == before);
}
