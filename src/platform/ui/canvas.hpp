#pragma once
#include "platform/ui/widget.hpp"

/// The root of a screen or window. A unit is the smaller of screen width / 975 and height / 450.
/// Switched off, it hides all below it while that goes on living.
class Canvas : public Widget {
public:
    int order = 0;                             ///< higher ones lie over lower ones, later ones over earlier ones

    void onEnable() override;
    void onDisable() override;
    void arrange(Spot& spot) override;

    static float unit();                       ///< pixels
    static Spot  wholeScreen();
    /// Pixels that a notch or a rounded corner takes from each side.
    static void  setSafeArea(float left, float top, float right, float bottom);

    /// The active ones, lowest first.
    static std::vector<Ref<Canvas>> all();

private:
    friend Painting paintInterface();
    std::vector<PaintVertex>     triangles_;
    std::vector<Painting::Shown> pictures_;
    uint64_t                     asked_ = 0;   ///< what was painted last
};

/// What lies under a point, top first. Pixels from the screen's lower left.
std::vector<Ref<Object>> interfaceAt(Vec2 pixel);
