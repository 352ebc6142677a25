/*
 * Holds the two colours chosen for a thing and has ThingPaint put them on its object. Paint is
 * where both colours change: the start colours go through it too, either on waking, if the flag
 * asks for it, or when SetStartColor is called. The parts of an outfit are kept beside the colours
 * and are destroyed together.
 */
#include "maker/material_change_color_info.hpp"

#include "platform/object.hpp"
#include "props/thing_paint.hpp"

static const Register<MaterialChangeColorInfo> type("MaterialChangeColorInfo", [](Fields<MaterialChangeColorInfo>& it) {
    it.field("HairAcce", &MaterialChangeColorInfo::HairAcce); it.field("Glasses", &MaterialChangeColorInfo::Glasses);
    it.field("Mask", &MaterialChangeColorInfo::Mask); it.field("BodyAcce", &MaterialChangeColorInfo::BodyAcce);
    it.field("Wings", &MaterialChangeColorInfo::Wings); it.field("Tail", &MaterialChangeColorInfo::Tail);
    it.field("Ears", &MaterialChangeColorInfo::Ears); it.field("HairAcceBone", &MaterialChangeColorInfo::HairAcceBone);
    it.field("StartColor", &MaterialChangeColorInfo::StartColor); it.field("StartColorNum", &MaterialChangeColorInfo::StartColorNum);
    it.field("Offsets", &MaterialChangeColorInfo::Offsets); it.field("SetStartColorFlag", &MaterialChangeColorInfo::SetStartColorFlag);
    it.field("MakeInstance", &MaterialChangeColorInfo::MakeInstance);
    it.field("AddReleaseInstanceMaterialScript", &MaterialChangeColorInfo::AddReleaseInstanceMaterialScript);
});

int MaterialChangeColorInfo::Colors() const { return ThingPaint::secondOf(*object()) ? 2 : 1; }

void MaterialChangeColorInfo::Paint(int slot, std::optional<Colour> colour) {
    // Other slots are ignored, so the third entry of a longer StartColor changes nothing.
    if (slot != 0 && slot != 1) return;
    (slot == 0 ? first_ : second_) = colour;
    // Both slots go out at each call, so repainting slot 1 sends along what slot 0 was given
    // before.
    ThingPaint paint;
    paint.first = first_;
    paint.second = second_;
    paint.on(*object());
}

bool MaterialChangeColorInfo::SetStartColor() {
    for (size_t slot = 0; slot < StartColor.size(); slot++) Paint(static_cast<int>(slot), StartColor[slot]);
    return !StartColor.empty();
}

void MaterialChangeColorInfo::onWake() {
    if (SetStartColorFlag) SetStartColor();
}

void MaterialChangeColorInfo::DestroyOptions() {
    // HairAcceBone is not in this list and outlives the call.
    for (auto& piece : {HairAcce, Glasses, Mask, Wings, Tail, Ears, BodyAcce})
        if (piece) piece->destroy();
}
