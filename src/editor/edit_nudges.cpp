/*
 * Shifts, turns and hides the edited person and what they wear. Each nudge adds to where a thing
 * is now, and the parts are looked up again for it, so nothing is remembered between calls. Worn
 * parts move in their parent's space, while SetCharaPosAdd moves the person, or whatever carries
 * them, inside keepApart. Hiding switches renderers and then lets the page's switches read the
 * result back.
 */
#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/keep_apart.hpp"
#include "looks/edit_type.hpp"
#include "looks/markers.hpp"
#include "people/abilities/jet_pack.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "town/picture_quality.hpp"
#include "town/town_outfits.hpp"
#include "ui/calls.hpp"
#include "vehicles/riding_abilities.hpp"

static const Calls<CanvasCharaEditManager> buttons{
    {"VisibleChara", &CanvasCharaEditManager::VisibleChara},
    {"JetpackVisibleONOFF", &CanvasCharaEditManager::JetpackVisibleONOFF},
};

using Parts = std::vector<Ref<Object>>;

/// What the person wears of that kind; nothing that was hung on them here.
template<class Marker> static Parts ownOf(const Object& who) {
    Parts all;
    for (auto& one : who.allInChildren<Marker>())
        if (!one->object()->template get<ItemEquipPosemode>()) all.push_back(one->object());
    return all;
}

static Parts partsOf(const Ref<Object>& who, EditType type) {
    if (!who) return {};
    switch (type) {
    case EditType::Glasses: return ownOf<GlassesScript>(*who);
    case EditType::HairAcce: return ownOf<HairAcceScript>(*who);
    case EditType::Mask: return ownOf<MaskScript>(*who);
    case EditType::Wings: return ownOf<WingsScript>(*who);
    case EditType::Tail: return ownOf<TailScript>(*who);
    // Any other kind means the whole person, whom move then shifts without keepApart and without
    // their seat.
    default: return {who};
    }
}

/// Pairs go apart or together.
static void move(const Parts& parts, Vec3 by) {
    // The sign of x flips before each part: for x = 0.01 the first goes by -0.01 and the second by
    // 0.01. A lone part therefore goes by -0.01.
    for (auto& part : parts) {
        by.x = -by.x;
        part->setLocalPosition(part->localPosition() + by);
    }
}

void EditNudges::SetObjPosAdd(float x, float y, float z, EditType type) { move(partsOf(editor().EditChara, type), {x, y, z}); }
void EditNudges::SetGlassesPosAdd(float x, float y, float z) { SetObjPosAdd(x, y, z, EditType::Glasses); }
void EditNudges::SetMaskPosAdd(float x, float y, float z) { SetObjPosAdd(x, y, z, EditType::Mask); }

void EditNudges::SetHairAccePosAdd(float x, float y, float z) {
    auto who = editor().EditChara;
    if (!who) return;
    // The order here is the order of choice. The first part of the first kind that is worn moves,
    // and x is not mirrored as it is in move.
    for (auto& all : {ownOf<HairAcceScript>(*who), ownOf<BoushiScript>(*who), ownOf<MaskScript>(*who)}) {
        if (all.empty()) continue;
        all[0]->setLocalPosition(all[0]->localPosition() + Vec3{x, y, z});
        return;
    }
}

// Multiplied on the right, so the turn is about the part's own axes as they lie now.
static void turn(Object& part, Vec3 degrees) { part.setLocalRotation(part.localRotation() * Quat::angles(degrees)); }

void EditNudges::SetMaskRotateAdd(float x, float y, float z) {
    for (auto& mask : partsOf(editor().EditChara, EditType::Mask)) turn(*mask, {x, y, z});
}

/// The seat or the board that carries the person comes along.
static Ref<Object> carrierOf(Object& who) {
    auto sit = who.get<Sit>();
    auto seat = sit && sit->IsActive() ? sit->m_SitObject : Ref<SitObject>();
    auto ride = who.get<SegwayRide>();
    bool carried = (seat && (seat->ParentSet || seat->ParentSet_SitPosition)) || (ride && ride->IsActive());
    return carried && who.parent() ? who.parent() : Ref<Object>(&who);
}

void EditNudges::SetCharaPosAdd(float x, float y, float z) {
    if (!editor().EditChara) return;
    auto moved = carrierOf(*editor().EditChara);
    // The offset follows the axes of what is moved: if that is turned 90 degrees about y, z = 1
    // goes along the world's x.
    keepApart(*moved, [&] { moved->move(moved->rotation() * Vec3{x, y, z}); });
}

void EditNudges::SetCharaRotateAdd(float x, float y, float z) {
    auto who = editor().EditChara;
    if (!who) return;
    keepApart(*who, [&] { turn(*who, {x, y, z}); });
    if (auto motor = who->get<RigidbodyCharacterController>()) motor->SetRotation(who->rotation());
}

// ---- Seen or not ----

void EditNudges::VisibleChara(bool visible) {
    auto who = editor().EditChara;
    if (!who) return;
    for (auto& look : who->allInChildren<Renderer>()) look->setEnabled(visible);
    // This comes after the loop, which may also light the mesh of a folded pack; here that one
    // goes out again.
    JetpackVisibleONOFF(visible);
    if (editor().NowPlayer) TownOutfits::now().BlobShadowONOFF(visible && PictureQuality::ShadowCircle);
    editor().ShowPartsSeen();
}

void EditNudges::JetpackVisibleONOFF(bool visible) {
    auto pack = editor().EditChara ? editor().EditChara->inChildren<JetPackOpenClose>(true) : Ref<JetPackOpenClose>();
    if (!pack) return;
    // A pack scaled to zero or below is folded, and its PackMesh stays off even when visible is
    // true.
    bool folded = pack->object()->localScale().x <= 0;
    for (auto& look : pack->object()->allInChildren<Renderer>(true)) look->setEnabled(visible && !(folded && look == pack->PackMesh));
    pack->Visible = visible;
}
