/*
 * Brings the thing for a kind to where the caller wants it. GetObj takes an existing thing or has
 * make() copy the kind's template, sees to its cover and colliders, then hangs it on the parent
 * and places it. GetObjType goes the other way, from a thing to its kind, mostly by the ItemSub
 * that make() sees to. The rest shows, hides and moves one dumbbell of the scene.
 */
#include "things/desk_obj_manager.hpp"

#include "inventory/goods.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/resources.hpp"
#include "things/kinds.hpp"
#include "things/placing.hpp"
#include "town/town_player.hpp"
#include "vehicles/vehicle_base_controller.hpp"

static const Register<DeskObjManager> type("DeskObjManager", [](Fields<DeskObjManager>& it) {
    it.field("HideDanberu", &DeskObjManager::HideDanberu);
    it.field("DanberuPosBoku", &DeskObjManager::DanberuPosBoku);
});

// ---- From the kind to its template ----

/// Fire, steam and magic are things too: effects by that path that go on and on.
static const bool effectsJoined = (Resources::addSource(20, [](const std::string& path, Object& made) {
    auto effect = made.add<Particles>();
    // described() is asked once the path is set; when it says no, the component just added is
    // taken off again before the path is refused.
    effect->effect = path;
    effect->loop = true;
    if (effect->described()) return true;
    effect->destroyNow();
    return false;
}), true);

/// Drinks of the car shop are the café's, but sold and counted by themselves.
static bool isFromCarShop(DeskObjType kind) { return kind >= DeskObjType::CarShopCoffee && kind <= DeskObjType::CarShopOrangeJuice; }

static Ref<Object> make(DeskObjType kind, Ref<Object> parent) {
    auto original = Resources::object(pathOf(kind));
    if (!original) {
        logError("gobj==null m_type=" + enumName(kind));
        return {};
    }
    auto made = parent ? copy(original, parent->position(), parent->localRotation()) : copy(original);
    auto item = made->get<ItemSub>();
    if (!item) {
        // A template without an ItemSub gets one here. objType is written after Describe, so the
        // kind asked for stands whatever the good says.
        item = made->add<ItemSub>();
        if (auto good = Good::of(kind)) item->Describe(*good);
        item->objType = kind;
        item->CoverObj = made->find("CoverObj");
    }
    // These values replace those of the template or the good, so they must come last.
    if (isFromCarShop(kind)) {
        item->value = 0;
        item->Recovery = 2;
        item->objType = kind;
    }
    return made;
}

// ---- Made ready ----

/// What is held is no obstacle, and nobody can pick it up.
static void removeCollidersOf(Object& thing) {
    if (auto item = thing.get<ItemSub>(); item && item->objType == DeskObjType::SuikawariBou) return;   // it must hit the melon
    for (auto& collider : thing.allInChildren<Collider>()) {
        if (auto pickup = collider->object()->get<ItemGetTrigger>()) pickup->ON = false;
        collider->destroy();
    }
}

/// New props appear a metre ahead of the player, boards at eye level.
static void putBeforePlayer(Object& thing, DeskObjType kind) {
    auto town = TownPlayer::here();
    if (!town || !town->m_Character) return;
    Vec3 ahead{0, kind == DeskObjType::Obj_Board ? 1.6f : 0, 1};
    thing.setPose(town->m_Character->toWorld(ahead), town->m_Character->rotation());
}

Ref<Object> DeskObjManager::GetObj(Ref<Object> parent, DeskObjType kind, bool attach, int sex, Ref<Object> existing, Ref<Object>, bool removeColliders,
                                   bool keepCover) {
    // Only a new thing needs a kind to be made from; an existing one may come with None.
    if (!existing && kind == DeskObjType::None) kind = DeskObjType::Bentou;
    auto thing = existing ? existing : make(kind, parent);
    if (!thing) return {};
    bool held = parent && isHandBone(*parent);
    if (auto item = thing->get<ItemSub>()) {
        item->ResetCover();
        if (!keepCover) item->RemoveCover();
    }
    if (auto ride = kind == DeskObjType::MicStand1NonTrigger ? thing->inChildren<VehicleTrigger>(true) : nullptr) ride->destroy();
    // A hand bone costs the thing its colliders even when removeColliders is false; without a
    // parent they stay in any case.
    if (held || (parent && removeColliders)) removeCollidersOf(*thing);
    if (parent && attach) {
        thing->setParent(parent);
        // Zeroed first, so that a thing for PropsParent stays at its parent's origin if there is
        // no player to put it before.
        thing->setLocalPose({}, {});
        if (parent->name().find("PropsParent") != std::string::npos) putBeforePlayer(*thing, kind);
        else placeThing(*thing, kind, sex);
    }
    thing->setActive(true);
    return thing;
}

// ---- And back ----

DeskObjType DeskObjManager::GetObjType(Ref<Object> thing) const {
    if (auto item = thing->get<ItemSub>()) return item->objType;
    // Without an ItemSub the name decides: the first item whose name is contained in the thing's
    // wins, so "CupRed" can answer as "Cup". No match gives Book.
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
