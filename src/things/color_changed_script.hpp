#pragma once
#include "platform/component.hpp"
#include "platform/maths.hpp"
#include "things/props_mate_type.hpp"

/// What a player has changed about the looks of a thing. Saved layouts and copies have it too.
class ColorChangedScript : public Component {
public:
    bool          Changed = false;
    Colour        color;
    bool          MateChanged = false;
    PropsMateType mateType = PropsMateType::None;
    Vec2          Tiling{1, 1}, Offset;                ///< how the new material's picture lies
};

/// Things of two colours.
class ColorChanged2Script : public ColorChangedScript {
public:
    bool   hasColor2 = false;
    Colour color2;
};
