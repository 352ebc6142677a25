/*
 * Puts small things on a body and takes them off again. The Change methods go through putOn(),
 * which finds the object by its number, removes what was chosen before, hides or shows the
 * outfit's own piece and hangs a copy on the face or on a bone. MaterialChangeColorInfo tells the
 * outfit's pieces from chosen ones, so that they are switched and not destroyed. The Set methods
 * move what is already worn to its place again; the last two methods show, fit or destroy the
 * outfit's own pieces.
 */
#include "looks/dressing.hpp"
#include "looks/look_data.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "looks/wearing.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "shapes/person_objects.hpp"
#include "things/placing.hpp"

// Hats, masks, glasses, wings, tails and ears are put on alike: one of each kind. What the outfit has brought gives way, and comes back when
// the other one is taken off.

static Ref<Object> boneFor(const Ref<Object>& body, const char* place) {
    // Without a body, looks or such a place the bone is null, and putOn() then hangs nothing
    // there.
    auto looks = body ? body->get<PersonLooks>() : nullptr;
    auto where = looks ? looks->place(place) : nullptr;
    return where ? body->findBelow(where->bone) : nullptr;
}
static Ref<Object> faceOf(const Ref<Object>& body) { return body ? Dressing::GetFaceTrm(body->get<CharacterStatus>()) : nullptr; }

static void takeOff(Ref<Object> worn) {
    if (!worn) return;
    // Unhooked first, so that ownOf() no longer finds it below the body, even if destroy() takes
    // effect later.
    worn->setParent({});
    worn->setActive(false);
    worn->destroy();
}

/// The first that the outfit did not bring.
template<class Marker> static Ref<Object> ownOf(Object& body, const Ref<Object>& ofOutfit) {
    // With an empty `ofOutfit` the first marker found counts as chosen.
    for (auto& marker : body.allInChildren<Marker>(true))
        if (ofOutfit != marker->object()) return marker->object();
    return {};
}

// Gives the new piece, or null when none was put on: for number 0, for a number without an object,
// for a body without the anchor. `ofOutfit` picks the field of the info that belongs to this kind,
// so that one function does for them all.
template<class Marker>
static Ref<Object> putOn(Ref<Object> body, const LookTable& table, int number, Ref<Object> MaterialChangeColorInfo::*ofOutfit, bool replace, Ref<Object> anchor) {
    if (!body) return {};
    auto info = body->get<MaterialChangeColorInfo>();
    auto worn = ownOf<Marker>(*body, info ? info.get()->*ofOutfit : Ref<Object>());
    Ref<Object> original;
    if (number != 0) {
        // Looked up before anything is taken off, so that a failure leaves the body as it was.
        original = table[number].empty() ? Ref<Object>() : Resources::object(table[number]);
        if (!original || !anchor) {
            logOnce("Nobody can wear number " + std::to_string(number) + " \"" + table[number] + "\"");
            return {};                                 // what was worn stays on
        }
    }
    // Number 0 takes off whatever `replace` says. With 5 and `replace` false the old piece stays
    // beside the new one.
    if (number == 0 || replace) takeOff(worn);
    // The outfit's piece is only hidden: after 5 it is off, after 0 it is on again.
    if (info && info.get()->*ofOutfit) (info.get()->*ofOutfit)->setActive(number == 0);
    if (!original) return {};
    auto fresh = copy(original, anchor);
    // destroyNow() and not destroy(), so that no collider is left when the piece is switched on
    // and placed.
    for (auto& collider : fresh->template allInChildren<Collider>(true)) collider->destroyNow();
    // Without the marker ownOf() would not find the piece next time, and it could not be taken
    // off.
    if (!fresh->template get<Marker>()) fresh->template add<Marker>();
    fresh->setActive(true);
    wearAtItsPlace(*fresh);
    return fresh;
}

Ref<Object> Dressing::ChangeMask(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<MaskScript>(body, LookData::MaskResStrs, number, &MaterialChangeColorInfo::Mask, replace, faceOf(body));
}

Ref<Object> Dressing::ChangeGlasses(Ref<Object> body, int number, int, int, bool replace) {
    auto glasses = putOn<GlassesScript>(body, LookData::GlassesResStrs, number, &MaterialChangeColorInfo::Glasses, replace, faceOf(body));
    if (glasses) glasses->get<GlassesScript>()->num = number;
    return glasses;
}

/// It presses the hair.
Ref<Object> Dressing::ChangeHairAcce(Ref<Object> body, int number, int, int, bool replace) {
    if (!body) return {};
    auto worn = putOn<HairAcceScript>(body, LookData::HairAcceStr, number, &MaterialChangeColorInfo::HairAcce, replace, faceOf(body));
    if (worn) worn->get<HairAcceScript>()->HairAcceNum = number;
    // Called for 0 and after a failure too, so that the hair follows what is worn now.
    pressHair(*body);
    return worn;
}

Ref<Object> Dressing::ChangeWings(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<WingsScript>(body, LookData::WingsResStrs, number, &MaterialChangeColorInfo::Wings, replace, boneFor(body, "wings"));
}

Ref<Object> Dressing::ChangeTail(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<TailScript>(body, LookData::TailResStrs, number, &MaterialChangeColorInfo::Tail, replace, boneFor(body, "tail"));
}

Ref<Object> Dressing::ChangeEars(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<EarsScript>(body, LookData::EarsResStrs, number, &MaterialChangeColorInfo::Ears, replace, faceOf(body));
}

// ---- Fitted again, on another head or back ----

static void fit(const Ref<Object>& thing) {
    if (thing) wearAtItsPlace(*thing);
}

void Dressing::SetMaskPos(Ref<Object> mask, int, int) { fit(mask); }
void Dressing::SetGlassesPos(Ref<Object> glasses, int, int, Ref<CharacterStatus>) { fit(glasses); }
void Dressing::SetWingsPos(Ref<Object> wings, int, int) { fit(wings); }
void Dressing::SetTailPos(Ref<Object> tail, int, int) { fit(tail); }
void Dressing::SetEarsPos(Ref<Object> ears, int, int) { fit(ears); }

void Dressing::SetHairAccePos(Ref<Object> target, int, int, int, Ref<CharacterStatus> who, Ref<HairAcceScript> own) {
    // The one handed over comes first, then one below `target`, then one on the face of `who`.
    if (!own && target) own = target->inChildren<HairAcceScript>();
    if (!own && who)
        if (auto face = GetFaceTrm(who)) own = face->inChildren<HairAcceScript>();
    if (own) fit(own->object());
}

void Dressing::SetUpperBodytItemPos(Ref<Object> character) {
    auto item = character ? character->inChildren<ItemEquipUpperBody>() : nullptr;
    if (item && item->otype == DeskObjType::Ukiwa) placeThing(*item->object(), item->otype, 0);
}

void Dressing::SetLowerBodytItemPos(Ref<Object> character) {
    auto item = character ? character->inChildren<ItemEquipLowerBody>() : nullptr;
    // This relies on the order of DeskObjType: whatever lies between the two counts as well.
    if (item && item->otype >= DeskObjType::EguitarEquip && item->otype <= DeskObjType::BassEquip) placeThing(*item->object(), item->otype, 0);
}

// ---- What belongs to the outfit ----

/// It is cut with the body and sits where it should. It shows unless another one was chosen.
void Dressing::SetClothOptionPos(Ref<Object> body, int, int) {
    auto info = body ? body->get<MaterialChangeColorInfo>() : nullptr;
    if (!info) return;
    auto place = [](const Ref<Object>& piece, const Ref<Object>& chosen) {
        if (!piece) return;
        // A chosen piece that is there but switched off does not hide the outfit's.
        piece->setActive(!chosen || !chosen->activeSelf());
        // A skinned piece follows the bones and needs no fitting.
        if (!piece->get<SkinnedShape>()) fit(piece);
    };
    place(info->HairAcce, ownOf<HairAcceScript>(*body, info->HairAcce));
    place(info->Mask, ownOf<MaskScript>(*body, info->Mask));
    place(info->Ears, ownOf<EarsScript>(*body, info->Ears));
}

/// What hangs on the face would go along to the next body. The rest stays with the clothes, which may be worn again.
void Dressing::DestroyColorInfoAccesorry(Ref<Object> body) {
    auto info = body ? body->get<MaterialChangeColorInfo>() : nullptr;
    auto mesh = body ? body->find("Mesh") : nullptr;
    if (!info) return;
    // Without a "Mesh" nothing counts as part of the clothes, and all three go.
    for (auto piece : {info->HairAcce, info->Mask, info->Ears})
        if (piece && !(mesh && piece->isBelow(mesh.get()))) piece->destroy();
}
