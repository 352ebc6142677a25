/*
 * Keeps the canvases that are switched on, fits them to the screen, finds what lies under a point
 * and gathers their triangles into one painting. Each canvas is first walked in Listen mode, which
 * only sums up what would be painted; if that differs from last time, it is walked again in Draw
 * mode and keeps the result. The sheet is shared, so when it starts over, every canvas has to be
 * painted again.
 */
#include "platform/ui/canvas.hpp"

#include "platform/picture.hpp"
#include "platform/ui/interface_walk.hpp"
#include "platform/ui/sheet.hpp"

static const Register<Canvas, Widget> type("Canvas", [](Fields<Canvas>& it) {
    it.field("order", &Canvas::order);
});

static std::vector<Ref<Canvas>> canvases;      // in the order they were switched on
static float                    safe[4];       // left, top, right, bottom

void Canvas::onEnable() {
    // One switched off and on again comes last, and so lies above others of the same order.
    canvases.push_back(this);
    asked_ = 0;                                // its letters may lie elsewhere by now
    for (auto& page : object()->allInChildren<SlideIn>()) page->begin();
}

void Canvas::onDisable() {
    std::erase(canvases, Ref<Canvas>(this));
}

std::vector<Ref<Canvas>> Canvas::all() {
    std::vector<Ref<Canvas>> shown;
    for (auto& canvas : canvases) {
        bool hidden = false;
        // A canvas inside another that is switched off is hidden, though it stays in the list
        // itself.
        for (auto& above : canvas->object()->allInParents<Canvas>()) hidden = hidden || !above->enabled();
        if (!hidden) shown.push_back(canvas);
    }
    // Stable, so that equal orders keep the order of switching on.
    std::stable_sort(shown.begin(), shown.end(), [](auto& a, auto& b) { return a->order < b->order; });
    return shown;
}

float Canvas::unit() {
    // A screen of 1950 by 1350 gives min(2, 3) = 2 pixels a unit, and so measures 975 by 675
    // units.
    return std::min(Screen::width() / 975.f, Screen::height() / 450.f);
}

void Canvas::setSafeArea(float left, float top, float right, float bottom) {
    float sides[]{left, top, right, bottom};
    std::copy(sides, sides + 4, safe);
}

Spot Canvas::wholeScreen() {
    Spot spot;
    spot.clip = {0, 0, float(Screen::width()), float(Screen::height())};
    spot.frame.scale = unit();
    spot.size = spot.clip.size() / unit();
    return spot;
}

void Canvas::arrange(Spot& spot) {
    constexpr float side = 44;
    Spot whole = wholeScreen();
    spot.clip = whole.clip;                    // a list may open beyond the page that holds it
    // With a Place beside it, the canvas keeps the frame and size it was given; only the clip has
    // grown to the whole screen.
    if (object()->get<Place>()) return;
    // Left and right keep at least 44 units: at 2 pixels a unit, a notch of 120 pixels takes 60,
    // but one of 60 pixels still 44. Top and bottom have no such minimum.
    float left = std::max(safe[0] / unit(), side), right = std::max(safe[2] / unit(), side);
    float top = safe[1] / unit(), bottom = safe[3] / unit();
    spot.frame = whole.frame;
    spot.size = whole.size;
    spot.squeeze({left, top, whole.size.x - left - right, whole.size.y - top - bottom});
}

std::vector<Ref<Object>> interfaceAt(Vec2 pixel) {
    // Spots count from the top: on a screen 450 high, 400 becomes 50.
    pixel.y = Screen::height() - pixel.y;
    std::vector<Ref<Object>> found;
    for (auto& canvas : Canvas::all())
        walkInterface(*canvas, [&](const Object& object, const Spot& spot) {
            bool solid = false;
            for (auto& part : object.all<Widget>()) solid = solid || (part->enabled() && part->isSolid());
            if (solid && spot.usable && spot.holds(pixel)) found.push_back(const_cast<Object*>(&object));
        }, [](auto&, auto&) {});
    // Canvases were walked lowest first, and callers want the top first.
    std::reverse(found.begin(), found.end());
    return found;
}

// ---- Painting ----

static void paint(const Canvas& canvas, Painter& painter) {
    // Sets the painter up for each object, and again before paintOver, as others may have been
    // painted in between.
    auto each = [&](const Object& object, const Spot& spot, auto act) {
        painter.frame = spot.frame;
        painter.clip = spot.clip;
        painter.tint = {1, 1, 1, spot.strength};
        for (auto& component : object.components())
            if (auto* part = componentAs<Widget>(component.get()); part && part->enabled()) act(*part, spot);
    };
    walkInterface(canvas,
        [&](const Object& object, const Spot& spot) { each(object, spot, [&](Widget& part, const Spot& at) { part.paint(painter, at); }); },
        [&](const Object& object, const Spot& spot) { each(object, spot, [&](Widget& part, const Spot& at) { part.paintOver(painter, at); }); });
}

Painting paintInterface() {
    static Sheet                    sheet;
    static Painter                  painter(sheet);
    static std::vector<PaintVertex> triangles;
    static std::vector<Painting::Shown> pictures;
    // Only compared, never followed, so pointers to canvases that are gone do no harm here.
    static std::vector<Canvas*>     before;
    static uint64_t                 version = 0;

    auto shown = Canvas::all();
    std::vector<Canvas*> now;
    for (auto& canvas : shown) now.push_back(canvas.get());
    // A canvas that came, went or changed its rank calls for new lists, even if none has to be
    // repainted.
    bool anew = now != before;
    before = now;
    auto repaint = [&] {
        for (Canvas* canvas : now) {
            painter.start(Canvas::unit(), Painter::Listen);
            paint(*canvas, painter);
            if (painter.asked() == canvas->asked_) continue;
            canvas->asked_ = painter.asked();
            painter.start(Canvas::unit(), Painter::Draw);
            paint(*canvas, painter);
            // Swapped, not copied; the painter gets the canvas's former lists in return.
            canvas->triangles_.swap(painter.triangles);
            canvas->pictures_.swap(painter.pictures);
            anew = true;
        }
    };
    repaint();
    if (sheet.startOver()) {                   // new letters found it full of old ones
        // Hidden canvases too, since their stored triangles also point to places in the old sheet.
        for (auto& canvas : canvases) canvas->asked_ = 0;
        repaint();
    }

    if (anew) {
        version++;
        triangles.clear();
        pictures.clear();
        for (auto& canvas : shown) {
            // Has to come before this canvas's triangles are added, while the size still tells
            // where they will begin: after 300 entries, a picture that starts at 12 starts at 312.
            for (auto& one : canvas->pictures_)
                pictures.push_back({one.first + triangles.size(), one.count, one.picture});
            triangles.insert(triangles.end(), canvas->triangles_.begin(), canvas->triangles_.end());
        }
    }
    Painting painting{triangles, pictures, version, sheet.texels, sheet.firstRow, sheet.endRow};
    // The painting has its rows by now; what stays behind is an empty range, its start beyond its
    // end.
    sheet.firstRow = sheet.height;
    sheet.endRow = 0;
    return painting;
}
