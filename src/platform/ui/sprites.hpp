#pragma once
#include "platform/ui/widget.hpp"

#include <string>
#include <string_view>
#include <vector>

/// A drawn thing: buttons, pages, bars, bubbles. Written in layers in `content/interface/sprites.txt`,
/// with a look for each mood that its plain one does not suit.
struct Sprite {
    struct Layer {
        enum Kind { Box, Edge, Shadow, Icon, Tail } kind = Box;
        Fill        colour{Colour{}};
        Corners     corners{0};
        float       width = 0, blur = 0, down = 0;   ///< of edges and shadows; `width` is a sign's size too
        float       inset[4]{};                      ///< left, top, right, bottom
        std::string icon;
    };
    std::vector<Layer>    layers;
    float                 sink = 0, scale = 1;       ///< of the whole piece, its signs and words too
    std::optional<Colour> ink;

    /// `share` of the way to another look with the same layers.
    void paint(Painter& painter, const Area& area, const Sprite* towards = nullptr, float share = 0) const;

    static const Sprite& named(std::string_view name, Mood mood);    ///< one that nobody has made is empty and logged once
    static const Sprite* resting(std::string_view name);             ///< none: it never rests
};
