/*
 * Each thing carries a record of its colours, material and tiling, and what one sees is painted
 * from that record alone. A change therefore first writes the record and then has Repaint lay
 * everything on anew, so that a new colour does not lose the material or the other colour. Letters
 * are the exception: they take their colour directly. Several selected props are gone through one
 * by one, and while PropsRebuilding is set the panels are left as they are.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "inventory/item_sub.hpp"
#include "looks/edit_type.hpp"
#include "looks/markers.hpp"
#include "music/sound_manager.hpp"
#include "platform/picture.hpp"
#include "platform/ui/controls.hpp"
#include "platform/ui/images.hpp"
#include "things/color_changed_script.hpp"
#include "things/placed_text.hpp"
#include "things/prop_shape.hpp"
#include "things/thing_paint.hpp"
#include "ui/show_error.hpp"

// Made when first needed, so Repaint and the setters can write to it without asking whether it is
// there.
static Ref<ColorChanged2Script> recordOf(Object& thing) {
    auto record = thing.get<ColorChanged2Script>();
    return record ? record : thing.add<ColorChanged2Script>();
}

// Letters, fire, steam and these particles are refused, and so is whatever has no ItemSub.
bool PropsMaterials::TakesMaterial(const Object& thing) {
    auto item = thing.get<ItemSub>();
    if (!item) return false;
    switch (item->objType) {
    case DeskObjType::Obj_Text: case DeskObjType::Obj_Fire: case DeskObjType::Obj_Steam: case DeskObjType::Particle_PeluneA:
    case DeskObjType::Particle_PeluneB: case DeskObjType::Particle_PeluneA_Add: case DeskObjType::Particle_PeluneB_Add: return false;
    default: return true;
    }
}

/// The looks that its record tells of.
void PropsMaterials::Repaint(Object& thing) {
    // Only what the flags mark as changed is handed over. The rest of the paint keeps the values
    // it starts with, which is why a setter must set the flag along with the value.
    auto record = recordOf(thing);
    ThingPaint paint;
    if (record->Changed) paint.first = record->color;
    if (record->hasColor2) paint.second = record->color2;
    if (record->MateChanged) paint.material = record->mateType;
    paint.tiling = record->Tiling;
    paint.offset = record->Offset;
    if (auto shape = thing.get<PropShape>()) paint.bend = shape->weight;
    paint.on(thing);
    // Particles follow the first colour, or the default one if none was chosen, but keep their own
    // alpha.
    auto tint = record->Changed ? record->color : Colour{};
    for (auto& effect : thing.allInChildren<Particles>()) effect->colour = {tint.r, tint.g, tint.b, effect->colour.a};
}

void PropsMaterials::SetItemColor(Colour colour) {
    auto& it = editor();
    if (it.itemParentType != ItemParentType::Props) return SetItemColor(it.EditChara, colour, false, false);
    for (auto& prop : it.Selected()) SetItemColor(prop, colour, false, false);
}

void PropsMaterials::SetItemColor(Ref<Object> object, Colour colour, bool keepAlpha, bool) try {
    auto& it = editor();
    if (!object) {
        if (auto sounds = SoundManager::Instance()) sounds->PlaySe("bus");
        return;
    }
    // The object may be a prop or the person who has the item. This finds the thing itself in both
    // cases.
    auto item = it.GetItemEquip(object);
    if (!item) return;
    Object& thing = *item->object();
    auto    record = recordOf(thing);
    bool    second = it.EdittingType == EditType::EquipItem2;
    // Opaque unless the caller wants the alpha it passes to count.
    if (!keepAlpha) colour.a = 1;
    (second ? record->color2 : record->color) = colour;
    (second ? record->hasColor2 : record->Changed) = true;
    if (auto text = thing.inChildren<PlacedText>(true)) text->setColour(colour);
    else Repaint(thing);
    if (!it.PropsRebuilding) it.RefreshPanelColor(item);
} catch (const std::exception& failure) {
    ShowError(" ItemColor", failure.what());
}

bool PropsMaterials::HasChangedItemColor(Ref<Object>) {
    auto item = editor().GetItemEquip({});
    auto record = item ? item->object()->get<ColorChangedScript>() : Ref<ColorChangedScript>();
    return record && record->Changed;
}

Colour PropsMaterials::GetItemColor(Ref<Object>) {
    auto item = editor().GetItemEquip({});
    auto record = item ? item->object()->get<ColorChangedScript>() : Ref<ColorChangedScript>();
    return record && record->Changed ? record->color : Colour{};
}

void PropsMaterials::ChangeMaterial(int kind) {
    for (auto& prop : editor().Selected()) ChangeMaterial(prop, kind);
}

void PropsMaterials::ChangeMaterial(Ref<Object> prop, int kind) try {
    if (!prop || !TakesMaterial(*prop)) return;
    auto type = static_cast<PropsMateType>(kind);
    auto record = recordOf(*prop);
    // A kind without a material takes the present one away: the flag falls and the type goes back
    // to None.
    record->MateChanged = ThingPaint::hasMaterial(type);
    record->mateType = record->MateChanged ? type : PropsMateType::None;
    // Steps from LayPicture add to these values, so a new material starts from 1 and 0 and not
    // from where the last one was moved to.
    record->Tiling = {1, 1};
    record->Offset = {};
    record->Changed = false;                           // it comes in its own colour, and may be given another then
    Repaint(*prop);
    if (!editor().PropsRebuilding) editor().RefreshPanelColor({});
} catch (const std::exception& failure) {
    ShowError(" ChangeMaterial", failure.what());
}

/// Only a new material has a picture that can be moved.
void PropsMaterials::LayPicture(Ref<Object> prop, Vec2 ColorChangedScript::* what, Vec2 by, bool add) {
    // No prop means the current one.
    if (!prop) prop = editor().Current();
    auto record = prop ? prop->get<ColorChangedScript>() : Ref<ColorChangedScript>();
    if (!record || !record->MateChanged) return;
    Vec2& value = (*record).*what;
    // With add, a tiling of {1, 1} and a step of {.1, 0} give {1.1, 1}. Without it the step itself
    // becomes the value.
    value = add ? value + by : by;
    Repaint(*prop);
}

void PropsMaterials::ChangeMaterialUV(Ref<Object> prop, float u, float v, bool add) { LayPicture(prop, &ColorChangedScript::Tiling, {u, v}, add); }
void PropsMaterials::ChangeMaterialUVoffset(Ref<Object> prop, float u, float v, bool add) { LayPicture(prop, &ColorChangedScript::Offset, {u, v}, add); }
