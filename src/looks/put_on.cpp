#include "looks/chara_make_manager.hpp"
#include "looks/markers.hpp"
#include "looks/material_change_color_info.hpp"
#include "looks/wearing.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/person_body.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "things/placing.hpp"

// Hats, masks, glasses, wings, tails and ears are put on alike: one of each kind, and never instead of what belongs to the outfit.

using Maker = CharaMakeManager;

static Ref<Object> boneFor(const Ref<Object>& body, const char* place) {
    auto looks = body ? body->get<PersonLooks>() : nullptr;
    auto where = looks ? looks->place(place) : nullptr;
    return where ? body->findBelow(where->bone) : nullptr;
}
static Ref<Object> faceOf(const Ref<Object>& body) { return body ? Maker::GetFaceTrm(body->get<CharacterStatus>()) : nullptr; }

static void takeOff(Ref<Object> worn) {
    if (!worn) return;
    worn->setParent({});
    worn->setActive(false);
    worn->destroy();
}

/// The first that the outfit did not bring.
template<class Marker> static Ref<Object> ownOf(Object& body, const Ref<Object>& ofOutfit) {
    for (auto& marker : body.allInChildren<Marker>(true))
        if (ofOutfit != marker->object()) return marker->object();
    return {};
}

template<class Marker>
static Ref<Object> putOn(Ref<Object> body, const LookTable& table, int number, Ref<Object> MaterialChangeColorInfo::*ofOutfit, bool replace, Ref<Object> anchor) {
    if (!body) return {};
    auto info = body->get<MaterialChangeColorInfo>();
    auto worn = ownOf<Marker>(*body, info ? info.get()->*ofOutfit : Ref<Object>());
    Ref<Object> original;
    if (number != 0) {
        original = table[number].empty() ? Ref<Object>() : Resources::object(table[number]);
        if (!original || !anchor) {
            logOnce("Nobody can wear number " + std::to_string(number) + " \"" + table[number] + "\"");
            return {};                                 // what was worn stays on
        }
    }
    if (number == 0 || replace) takeOff(worn);
    if (!original) return {};
    auto fresh = copy(original, anchor);
    for (auto& collider : fresh->template allInChildren<Collider>(true)) collider->destroyNow();
    if (!fresh->template get<Marker>()) fresh->template add<Marker>();
    fresh->setActive(true);
    wearAtItsPlace(*fresh);
    return fresh;
}

Ref<Object> Maker::ChangeMask(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<MaskScript>(body, MaskResStrs, number, &MaterialChangeColorInfo::Mask, replace, faceOf(body));
}

Ref<Object> Maker::ChangeGlasses(Ref<Object> body, int number, int, int, bool replace) {
    auto glasses = putOn<GlassesScript>(body, GlassesResStrs, number, &MaterialChangeColorInfo::Glasses, replace, faceOf(body));
    if (glasses) glasses->get<GlassesScript>()->num = number;
    return glasses;
}

/// Another hat takes the place of the outfit's own, and presses the hair.
Ref<Object> Maker::ChangeHairAcce(Ref<Object> body, int number, int, int, bool replace) {
    if (!body) return {};
    auto info = body->get<MaterialChangeColorInfo>();
    if (info && info->HairAcce && number != 0) info->HairAcce->setActive(false);
    auto worn = putOn<HairAcceScript>(body, HairAcceStr, number, &MaterialChangeColorInfo::HairAcce, replace, faceOf(body));
    if (worn) worn->get<HairAcceScript>()->HairAcceNum = number;
    pressHair(*body);
    return worn;
}

Ref<Object> Maker::ChangeWings(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<WingsScript>(body, WingsResStrs, number, &MaterialChangeColorInfo::Wings, replace, boneFor(body, "wings"));
}

Ref<Object> Maker::ChangeTail(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<TailScript>(body, TailResStrs, number, &MaterialChangeColorInfo::Tail, replace, boneFor(body, "tail"));
}

Ref<Object> Maker::ChangeEars(Ref<Object> body, int number, int, int, bool replace) {
    return putOn<EarsScript>(body, EarsResStrs, number, &MaterialChangeColorInfo::Ears, replace, faceOf(body));
}

// ---- Fitted again, on another head or back ----

static void fit(const Ref<Object>& thing) {
    if (thing) wearAtItsPlace(*thing);
}

void Maker::SetMaskPos(Ref<Object> mask, int, int) { fit(mask); }
void Maker::SetGlassesPos(Ref<Object> glasses, int, int, Ref<CharacterStatus>) { fit(glasses); }
void Maker::SetWingsPos(Ref<Object> wings, int, int) { fit(wings); }
void Maker::SetTailPos(Ref<Object> tail, int, int) { fit(tail); }
void Maker::SetEarsPos(Ref<Object> ears, int, int) { fit(ears); }

void Maker::SetHairAccePos(Ref<Object> target, int, int, int, Ref<CharacterStatus> who, Ref<HairAcceScript> own) {
    if (!own && target) own = target->inChildren<HairAcceScript>();
    if (!own && who)
        if (auto face = GetFaceTrm(who)) own = face->inChildren<HairAcceScript>();
    if (own) fit(own->object());
}

void Maker::SetUpperBodytItemPos(Ref<Object> character) {
    auto item = character ? character->inChildren<ItemEquipUpperBody>() : nullptr;
    if (item && item->otype == DeskObjType::Ukiwa) placeThing(*item->object(), item->otype, 0);
}

void Maker::SetLowerBodytItemPos(Ref<Object> character) {
    auto item = character ? character->inChildren<ItemEquipLowerBody>() : nullptr;
    if (item && item->otype >= DeskObjType::EguitarEquip && item->otype <= DeskObjType::BassEquip) placeThing(*item->object(), item->otype, 0);
}

// ---- What belongs to the outfit ----

/// It is cut with the body and sits where it should. Only what somebody took off for the last change comes back on.
void Maker::SetClothOptionPos(Ref<Object> body, int, int) {
    auto info = body ? body->get<MaterialChangeColorInfo>() : nullptr;
    if (!info) return;
    for (auto& piece : {info->HairAcce, info->Mask, info->Ears}) {
        if (!piece) continue;
        piece->setActive(true);
        if (!piece->get<SkinnedShape>()) fit(piece);
    }
}

/// What hangs on the face would go along to the next body. The rest stays with the clothes, which may be worn again.
void Maker::DestroyColorInfoAccesorry(Ref<Object> body) {
    auto info = body ? body->get<MaterialChangeColorInfo>() : nullptr;
    auto mesh = body ? body->find("Mesh") : nullptr;
    if (!info) return;
    for (auto piece : {info->HairAcce, info->Mask, info->Ears})
        if (piece && !(mesh && piece->isBelow(mesh.get()))) piece->destroy();
}
