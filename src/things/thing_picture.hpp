#pragma once
#include "platform/ui/widget.hpp"
#include "things/desk_obj_type.hpp"

/// A small picture of a thing, out of its own triangles: the interface needs neither a texture nor a batch more for it.
class ThingPicture : public Widget {
public:
    DeskObjType kind = DeskObjType::None;
    float       turned = -32;                          ///< degrees, for what is no kind of its own

    void Show(const Object& thing);                    ///< as it is now, wherever that may be

    void paint(Painter& painter, const Spot& spot) override;

private:
    std::vector<Painter::Tile> shown_;
};
