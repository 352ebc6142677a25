/*
 * Turns a kind of thing into an object and, if asked, puts it into a hand or before a seat. GetObj
 * takes an existing thing or copies the kind's template, settles its cover, strips its colliders
 * where it is held, and hangs it on the parent at the place ThingPlaces has for it. GetObjType
 * goes the other way, from a thing to its kind. The last methods show, hide and move a single
 * dumbbell.
 */
#include "catalogue/desk_obj_manager.hpp"

#include "catalogue/thing_places.hpp"
#include "core/table_text_loader.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"

#include <unordered_map>

static const Register<DeskObjManager> type("DeskObjManager", [](Fields<DeskObjManager>& it) {
    it.field("HideDanberu", &DeskObjManager::HideDanberu);
    it.field("DanberuPosBoku", &DeskObjManager::DanberuPosBoku);
    it.field("DanberuPosKickBoxing", &DeskObjManager::DanberuPosKickBoxing);
});

// ---- From the kind to its template ----

/// Most kinds are called as their templates; content/things/kinds.tsv has the others.
static std::string pathOf(DeskObjType kind) {
    // Read at the first call and kept. A row needs both cells, as at() throws on a shorter one.
    static const auto others = [] {
        std::unordered_map<std::string, std::string> paths;
        auto rows = TableTextLoader::LoadTabRows("things/kinds");
        for (auto& row : rows.value()) paths[row.at(0)] = row.at(1);
        return paths;
    }();
    const std::string& name = enumName(kind);
    auto other = others.find(name);
    // Book without a row of its own gives "Obj/Book".
    return other == others.end() ? "Obj/" + name : other->second;
}

static Ref<Object> make(DeskObjType kind, Ref<Object> parent) {
    auto original = Resources::object(pathOf(kind));
    if (!original) throw std::runtime_error("gobj==null m_type=" + enumName(kind));
    auto made = parent ? copy(original, parent->position(), parent->localRotation()) : copy(original);
    // A template with its own ItemSub keeps the kind and cover set there. Others get one here,
    // from which GetObjType can later read the kind.
    if (made->get<ItemSub>()) return made;
    auto item = made->add<ItemSub>();
    item->objType = kind;
    item->CoverObj = made->find("CoverObj");
    return made;
}

// ---- In a hand or before a seat ----

static bool has(const Object& bone, std::initializer_list<const char*> words) {
    return std::any_of(words.begin(), words.end(), [&](const char* word) { return bone.name().find(word) != std::string::npos; });
}
// Names are compared with their case: "LeftHand" is a hand and a left one, "lefthand" is neither.
// A foot bone with "foot_f" in its name counts as a hand too.
static bool isHandBone(const Object& bone) { return has(bone, {"Hand", "wrist", "foot_f"}); }
static bool isLeftSide(const Object& bone) { return has(bone, {"Left", "_L", ".L"}); }

/// What is held is no obstacle, and nobody can pick it up.
static void removeCollidersOf(Object& thing) {
    if (auto item = thing.get<ItemSub>(); item && item->objType == DeskObjType::SuikawariBou) return;   // it must hit the melon
    for (auto& collider : thing.allInChildren<Collider>()) {
        if (auto pickup = collider->object()->get<ItemGetTrigger>()) pickup->ON = false;
        collider->destroy();
    }
}

static void putInHand(Object& thing, const Object& hand, const ThingPlace& place) {
    constexpr float usualForearm = 0.209f;             // metres, of whom the places are meant for
    // The hand's distance from its parent bone is the length of the forearm. At 0.1045 m the size
    // is 0.5, and the thing lies half as far from the hand; the thing itself is not scaled.
    float size = length(hand.localPosition()) / usualForearm;
    Vec3  at = place.At * size, turn = place.Turn;
    // A mirror image across x turns the same way about x and the opposite way about y and z.
    if (isLeftSide(hand)) {
        at.x = -at.x;
        turn = {turn.x, -turn.y, -turn.z};
    }
    thing.setLocalPose(at, Quat::angles(turn));
    if (auto item = thing.get<ItemSub>(); item && place.Uncovered) item->RemoveCover();
}

static void attachTo(Object& parent, Object& thing, DeskObjType kind) {
    thing.setParent(&parent);
    // A kind without a place stays like this, right at the parent's origin.
    thing.setLocalPose({}, {});
    if (isHandBone(parent)) {
        if (auto place = ThingPlaces::find(ThingPlaces::all().InHand, kind)) putInHand(thing, parent, *place);
    } else if (auto place = ThingPlaces::find(ThingPlaces::all().BeforeSeat, kind)) thing.setLocalPose(place->At, Quat::angles(place->Turn));
}

Ref<Object> DeskObjManager::GetObj(Ref<Object> parent, DeskObjType kind, bool attach, int, Ref<Object> existing, Ref<Object>, bool removeColliders,
                                   bool keepCover) {
    if (!existing && kind == DeskObjType::None) kind = DeskObjType::Bentou;
    auto thing = existing ? existing : make(kind, parent);
    if (auto item = thing->get<ItemSub>()) {
        item->ResetCover();
        if (!keepCover) item->RemoveCover();
    }
    // A hand takes the colliders off even if removeColliders is false, and even if the thing is
    // not attached.
    if (parent && (removeColliders || isHandBone(*parent))) removeCollidersOf(*thing);
    // The place is looked up by the kind passed in, not by the thing's own objType, so whoever
    // hands over an existing thing must name its kind as well.
    if (parent && attach) attachTo(*parent, *thing, kind);
    thing->setActive(true);
    return thing;
}

// ---- And back ----

DeskObjType DeskObjManager::GetObjType(Ref<Object> thing) const {
    if (auto item = thing->get<ItemSub>()) return item->objType;
    // Without an ItemSub the name decides: the first listed item whose name is part of the thing's
    // name wins, so the order of itemsubs matters. Book is the answer if none fits.
    if (ItemManager::Instance)
        for (auto& item : ItemManager::Instance->itemsubs)
            if (item && thing->name().find(item->name()) != std::string::npos) return item->objType;
    return DeskObjType::Book;
}

// ---- The dumbbell that lies about ----

void DeskObjManager::ShowDanbel(bool on) {
    if (HideDanberu) HideDanberu->setActive(on);
}

void DeskObjManager::WarpDanbel(Ref<Object> target) {
    if (HideDanberu && target) HideDanberu->setPose(target->position(), target->rotation());
}

void DeskObjManager::WarpDanbelBoku() { WarpDanbel(DanberuPosBoku); }
