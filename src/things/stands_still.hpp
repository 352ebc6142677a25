#pragma once
#include "platform/component.hpp"

#include <vector>

class Shape;

/// What nobody is editing is drawn together with all that stands around it, so that a house of 300 parts costs no more
/// than a few. Doors, drawers and lamps that move stay by themselves.
class StandsStill : public Component {
public:
    static void settle(Object& prop);                  ///< unless it rolls or drives
    static void stir(Object& prop);                    ///< at once: it may be moved now

    void HideOwn();

private:
    struct Part {
        Ref<Shape> own, together;
    };
    std::vector<Part> parts_;
};
