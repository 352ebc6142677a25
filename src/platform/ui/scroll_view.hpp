#pragma once
#include "platform/ui/controls.hpp"

/// A window onto something larger, moved by dragging it. What lies outside is cut off.
class ScrollView : public Control {
public:
    Ref<Place> content;                                   ///< hangs from its upper left corner
    bool       across = false, upright = true;            ///< the ways it moves
    float      tapThreshold = 0;                          ///< pixels up or down that a tap on a row may stray, though the list moves along

    Vec2 furthest() const;                                ///< how far the content can go: left and up
    void scrollTo(Vec2 share);                            ///< 0 the beginning, 1 the end
    void scrollBy(Vec2 units);

    void onPress(const Finger& finger) override;
    void onDrag(const Finger& finger) override;
    bool keepsFinger() const override { return true; }
    bool isGround() const override { return true; }
    Mood mood() const override { return Mood::Plain; }

    void onStep() override;                               ///< goes on by itself after a fling
    void arrange(Spot& spot) override;
    void paintOver(Painter& painter, const Spot& spot) override;

private:
    Vec2 speed_, start_, before_;
};
