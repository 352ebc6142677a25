#pragma once
#include "platform/ui/text_block.hpp"
#include "platform/ui/widget.hpp"

/// A sprite that fills its place.
class Image : public Widget {
public:
    std::string sprite;                        ///< from content/interface/sprites.txt
    std::string pressedSprite, offSprite;      ///< instead of what the sprite does by itself then
    Colour      colour;                        ///< times the sprite's own
    float       fill = 1;                      ///< share of the width, from the left
    bool        solid = true;

    void arrange(Spot& spot) override;
    void paint(Painter& painter, const Spot& spot) override;
    bool isSolid() const override { return solid; }

private:
    const std::string& shown(Mood mood) const;
};

/// A sign from content/interface/icons.txt, as large as its place's smaller side.
class Icon : public Widget {
public:
    std::string icon;
    Colour      colour{.137f, .267f, .243f, 1};

    void paint(Painter& painter, const Spot& spot) override;
};

/// Covers the whole screen but for a round hole in its middle, for the wipe when somebody is moved far away.
class Iris : public Widget {
public:
    float  open = 1;                           ///< 0 closed, 1 as wide as the screen
    Colour colour{0, 0, 0, 1};

    void paint(Painter& painter, const Spot& spot) override;
};

enum class Across { Left, Centre, Right };
enum class Upright { Top, Middle, Bottom };

class Text : public Widget {
public:
    std::string text;
    float       size = 18;
    bool        bold = false;
    Colour      colour{.137f, .267f, .243f, 1};
    Across      across = Across::Left;
    Upright     upright = Upright::Middle;
    TextFit     fit = TextFit::Shrink;

    Vec2 wanted(float mostWidth) const;        ///< the room it takes at full size

    void paint(Painter& painter, const Spot& spot) override;

private:
    /// What the block was laid out for.
    struct Asked {
        std::string text;
        float       size;
        bool        bold, chinese;
        TextFit     fit;
        Vec2        room;
        bool operator==(const Asked&) const = default;
    };
    Asked     asked_{};
    TextBlock block_;
};
