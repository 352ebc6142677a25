#pragma once
#include "platform/ui/canvas.hpp"

/// Where an object lies now, with all above it.
Spot spotOf(const Object& object);

/// Visits what a canvas shows, lower things first: `enter` before what lies on top of an object, `leave` after it.
template<class Enter, class Leave> void walkInterface(const Object& object, Spot spot, const Enter& enter, const Leave& leave) {
    arrange(object, spot);
    if (spot.strength <= 0) return;
    enter(object, spot);
    for (auto& child : object.children())
        if (child->active() && !child->get<Canvas>())   // a canvas has its own turn
            walkInterface(*child, spot, enter, leave);
    leave(object, spot);
}

template<class Enter, class Leave> void walkInterface(const Canvas& canvas, const Enter& enter, const Leave& leave) {
    auto parent = canvas.object()->parent();
    walkInterface(*canvas.object(), parent ? spotOf(*parent) : Canvas::wholeScreen(), enter, leave);
}
