#pragma once
#include "platform/object.hpp"
#include "platform/ui/painter.hpp"

#include <optional>

class Text;

/// How the nearest control above is doing; sprites have a look for each.
enum class Mood { Plain, On, Pressed, Off };

/// Where a piece of the interface lies at this moment, and what all above it make of it.
struct Spot {
    Frame frame;                               ///< zero is its top left corner
    Vec2  size;                                ///< units
    Area  clip;                                ///< pixels
    float strength = 1;                        ///< 0 cannot be seen
    bool  usable = true;                       ///< fingers may use the controls here
    Mood  mood = Mood::Plain;
    float rest = 0;                            ///< 1: a thumb button that nobody has touched for a while
    std::optional<Colour> ink;                 ///< replaces the colour of signs and words

    Area area() const { return {0, 0, size.x, size.y}; }
    bool holds(Vec2 pixel, float least = 0) const;     ///< as if it were at least that many units large
    void squeeze(const Area& inside);                  ///< to a part of itself
    void scaleAbout(Vec2 point, float scale);
    void turnAbout(Vec2 point, float degrees);         ///< clockwise
};

/// A component that takes part in the interface.
class Widget : public Component {
public:
    virtual void measure() {}                          ///< takes the size of what lies below it
    virtual void arrange(Spot&) {}                     ///< moves, fades or cuts this object and all below it
    virtual void paint(Painter&, const Spot&) {}
    virtual void paintOver(Painter&, const Spot&) {}   ///< once all below is painted
    virtual bool isSolid() const { return false; }     ///< fingers do not reach what lies behind

    Spot spot() const;                                 ///< where it lies now
};

/// Applies an object's own widgets to its parent's spot: its place first, the others in their order.
void arrange(const Object& object, Spot& spot);

/// Where an object lies in its parent's rectangle, so that it fits every screen. Here y goes up.
/// The object's scale and its turn about z count too. Data files have two short forms for what does not move:
///     "box": [20, 16, 300, 44]       from the parent's upper left corner: right, down, width, height
///     "fill": [12, 0, 0, 0]          as large as the parent but for a margin on its left, top, right and bottom
class Place : public Widget {
public:
    Vec2 low{.5f, .5f}, high{.5f, .5f};        ///< anchors: shares of the parent's width and height
    Vec2 pivot{.5f, .5f};                      ///< share of its own
    Vec2 at;                                   ///< from the anchors to the pivot
    Vec2 size{100, 100};                       ///< more than the anchors span
    bool toEdges = false;                      ///< its parent is the full screen, notches and all

    Vec2 anchor() const { return low; }
    void setAnchor(Vec2 both) { low = high = both; }
    Vec2 measured() const;                     ///< its true width and height
    void putOnScreen(Vec2 pixel);              ///< its pivot; from the screen's lower left, as cameras tell it

    void arrange(Spot& spot) override;
};

/// Fades all below it, or takes it out of the fingers' reach.
class Veil : public Widget {
public:
    float strength = 1;
    bool  usable = true;

    void arrange(Spot& spot) override;
};

/// Slides and fades in when it is shown, in real time, since the game's clock may stand still.
class SlideIn : public Widget {
public:
    Vec2 from{24, 0};                          ///< y goes up

    void begin();

    void onEnable() override { begin(); }
    void arrange(Spot& spot) override;

private:
    double shownAt_ = 0;
};

/// Lays its active children out in rows, each in a cell of the same size, and grows with them.
class Grid : public Widget {
public:
    int  columns = 1;
    Vec2 cell{100, 50}, gap{10, 10};

    void measure() override;
};

/// Takes the size of a text below it, for bubbles and notices. Without words it cannot be seen.
class Snug : public Widget {
public:
    Ref<Text> text;                            ///< none: the first one below
    Vec2      margin{16, 10};
    float     least = 0, most = 400;           ///< width; longer texts wrap

    void measure() override;
    void arrange(Spot& spot) override;
};
