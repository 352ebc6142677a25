/*
 * Remembers up to two chosen colours for one object and paints the object with them. Each change
 * goes through Paint, which stores the choice and then applies both slots; waking can do so with
 * the preset StartColor list. It also holds references to the pieces an outfit brings, which can
 * be destroyed together.
 */
#include "looks/material_change_color_info.hpp"

#include "platform/list.hpp"
#include "platform/object.hpp"
#include "things/thing_paint.hpp"

static const Register<MaterialChangeColorInfo> type("MaterialChangeColorInfo", [](Fields<MaterialChangeColorInfo>& it) {
    it.field("HairAcce", &MaterialChangeColorInfo::HairAcce); it.field("Glasses", &MaterialChangeColorInfo::Glasses);
    it.field("Mask", &MaterialChangeColorInfo::Mask); it.field("BodyAcce", &MaterialChangeColorInfo::BodyAcce);
    it.field("Wings", &MaterialChangeColorInfo::Wings); it.field("Tail", &MaterialChangeColorInfo::Tail);
    it.field("Ears", &MaterialChangeColorInfo::Ears); it.field("StartColor", &MaterialChangeColorInfo::StartColor);
    it.field("SetStartColorFlag", &MaterialChangeColorInfo::SetStartColorFlag);
});

int MaterialChangeColorInfo::Colors() const { return ThingPaint::secondOf(*object()) ? 2 : 1; }

// Both slots are handed over each time, so painting slot 1 keeps what was chosen for slot 0.
void MaterialChangeColorInfo::Paint(int slot, std::optional<Colour> colour) {
    at(chosen_, slot) = colour;
    ThingPaint paint;
    paint.first = chosen_[0];
    paint.second = chosen_[1];
    paint.on(*object());
}

std::optional<Colour> MaterialChangeColorInfo::Painted(int slot) const { return at(chosen_, slot); }

bool MaterialChangeColorInfo::SetStartColor() {
    // The shorter list sets the limit: with three start colours only slots 0 and 1 are painted.
    for (size_t slot = 0; slot < std::min(StartColor.size(), chosen_.size()); slot++) Paint(static_cast<int>(slot), StartColor[slot]);
    return !StartColor.empty();
}

void MaterialChangeColorInfo::onWake() {
    if (SetStartColorFlag) SetStartColor();
}

void MaterialChangeColorInfo::DestroyOptions() {
    // The list holds copies of the references, and pieces that the outfit lacks are skipped.
    for (auto& piece : {HairAcce, Glasses, Mask, Wings, Tail, Ears, BodyAcce})
        if (piece) piece->destroy();
}
