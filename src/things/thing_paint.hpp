#pragma once
#include "platform/maths.hpp"
#include "things/props_mate_type.hpp"

#include <optional>

class Object;

/// A thing's looks as a player has changed them. Its paint goes into the mesh itself, so that things of all colours are
/// still drawn together, and those that look alike share one mesh.
struct ThingPaint {
    std::optional<Colour> first, second;               ///< for the colour that most of it has, and for the next
    PropsMateType         material = PropsMateType::None;
    Vec2                  tiling{1, 1}, offset;        ///< of the material's picture
    float                 bend = 0;                    ///< to the side, in hundredths of all it can

    /// On all that belongs to the thing; whoever sits on it keeps their looks. Changes nothing else about it.
    void on(Object& thing) const;

    static bool   hasMaterial(PropsMateType kind);     ///< some kinds have lost theirs
    /// The colours that it came with; white for what has none.
    static Colour firstOf(const Object& thing);
    static std::optional<Colour> secondOf(const Object& thing);
};
