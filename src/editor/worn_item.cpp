/*
 * Puts things on a character, in a hand, on the head, around the body or on the table before them,
 * and takes them off again. placeOn finds the object to hang a thing on, make fetches the thing
 * and marks it, and hold picks the pose that goes with it. Nothing is remembered here between
 * calls: on and takeOff recognise a thing by the marker component that make gave it. release works
 * the other way round and frees characters from things they sit on, sleep on, ride or hang below.
 */
#include "editor/worn_item.hpp"

#include "editor/canvas_chara_edit_manager.hpp"
#include "editor/made_item.hpp"
#include "inventory/item_sub.hpp"
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/sleep_object.hpp"
#include "people/body/how_held.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/contains.hpp"
#include "platform/log.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "things/desk_obj_manager.hpp"
#include "vehicles/float_ukiwa.hpp"
#include "vehicles/item_ik.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

using Where = ItemParentType;

// ---- Where it goes ----

static Ref<Object> headOf(Object& chara) {
    // The skeleton's head bone comes first, and Headtrm serves only where there is none. The
    // Animator is used unchecked, so the caller must know that there is one, as placeOn does.
    auto head = chara.get<Animator>()->bone(Bone::Head);
    if (auto who = chara.get<CharacterStatus>(); !head && who) head = who->Headtrm;
    return head;
}

// An m_SitObject counts only while Sit is active; otherwise the character has no seat.
static Ref<Object> seatOf(const Object& chara) {
    auto sit = chara.get<Sit>();
    return sit && sit->IsActive() && sit->m_SitObject ? sit->m_SitObject->object() : nullptr;
}

// Without an Animator no place is found, not even the table. For Table the answer is the seat's
// object, and the dish is looked for below that.
Ref<Object> WornItem::placeOn(const Ref<Object>& chara, Where where) {
    auto body = chara ? chara->get<Animator>() : Ref<Animator>();
    if (!body) return {};
    switch (where) {
    case Where::WristL: return body->bone(Bone::LeftHand);
    case Where::WristR: return body->bone(Bone::RightHand);
    case Where::UpperBody: return body->bone(Bone::Spine);
    case Where::Table: return seatOf(*chara);
    // A child named "face" is preferred, and the head itself serves where there is none.
    case Where::Head: {
        auto head = headOf(*chara);
        auto face = head ? head->find("face") : Ref<Object>();
        return face ? face : head;
    }
    default: return {};
    }
}

template<class Marker> static Ref<ItemEquipPosemode> first(const Ref<Object>& in, bool inactive) {
    return in ? Ref<ItemEquipPosemode>(in->inChildren<Marker>(inactive)) : Ref<ItemEquipPosemode>();
}

// A hat that is switched off does not count here, though takeOff would remove it too. A dish hangs
// below the seat and not below the character, so the search for it starts at placeOn.
Ref<ItemEquipPosemode> WornItem::on(const Ref<Object>& chara, Where where) {
    switch (where) {
    case Where::Head: return first<ItemEquipHead>(chara, false);
    case Where::WristL: return first<ItemEquipHandL>(chara, true);
    case Where::WristR: return first<ItemEquipHandR>(chara, true);
    case Where::UpperBody: return first<ItemEquipUpperBody>(chara, true);
    case Where::Table: return first<ItemEquipTable>(placeOn(chara, where), true);
    default: return {};
    }
}

// ---- Off ----

/// Whoever eats from the table stops when the dish goes.
static void stopEating(const Object& chara) {
    // The player's meal is known only by the name of its action type: it must contain "Eat" or
    // "Drink". Renaming such an enum value changes what is stopped here.
    if (chara.tag() == "Player") {
        auto meal = chara.get<GenericAction>();
        if (meal && (contains(enumName(meal->type), "Eat") || contains(enumName(meal->type), "Drink"))) meal->StopAbility();
    } else if (auto guest = chara.get<CharacterAI>()) guest->Eats.end();
}

// The search covers what lies below place; chara matters only for Table, where it must not be
// null. Hands lose everything that bears their marker, the other places just the first thing
// found.
void WornItem::takeOff(Object& place, const Ref<Object>& chara, Where where) {
    if (where == Where::WristL)
        for (auto& held : place.allInChildren<ItemEquipHandL>(true)) held->object()->destroyNow();
    if (where == Where::WristR)
        for (auto& held : place.allInChildren<ItemEquipHandR>(true)) held->object()->destroyNow();
    if (where == Where::Head)
        if (auto hat = place.inChildren<ItemEquipHead>(true)) hat->object()->destroyNow();
    if (where == Where::Table) {
        stopEating(*chara);
        if (auto dish = place.inChildren<ItemEquipTable>(true)) dish->object()->destroyNow();
    }
    // The ring is looked for only at UpperBody; elsewhere the reference stays empty and the block
    // is skipped.
    if (auto ring = where == Where::UpperBody ? place.inChildren<ItemEquipUpperBody>(true) : Ref<ItemEquipUpperBody>()) {
        // The UpperBodyScript goes in either case, so a ring that lives on is no longer tied to
        // it.
        if (auto sign = ring->object()->get<UpperBodyScript>()) sign->destroyNow();
        if (ring->ByProps) return ring->object()->setActive(true);     // one of the placed things: it only changes hands
        ring->object()->destroyNow();
    }
}

// ---- On ----

static void mark(Object& thing, Where where) {
    Ref<ItemEquipPosemode> marker;
    switch (where) {
    case Where::Head: marker = thing.add<ItemEquipHead>(); break;
    case Where::WristL: marker = thing.add<ItemEquipHandL>(); break;
    case Where::WristR: marker = thing.add<ItemEquipHandR>(); break;
    case Where::Table: marker = thing.add<ItemEquipTable>(); break;
    // A ring may bring its marker along, and then that one is used again instead of adding a
    // second.
    default: marker = thing.get<ItemEquipUpperBody>() ? thing.get<ItemEquipUpperBody>() : thing.add<ItemEquipUpperBody>();
    }
    // This scale is relative to the parent that the thing has at this moment.
    marker->OriginalSize = thing.localScale();
}

static bool fits(const MadeItem& item, Where where) {
    switch (where) {
    case Where::WristL: case Where::WristR: return item.isHeld();
    case Where::Head: return item.isWorn();
    case Where::Table: return item.isDish();
    default: return item.number == MadeItem::SwimRing;
    }
}

// Gives nothing if the item does not suit the place, if there is no DeskObjManager, or if that
// yields no thing. chara must not be null, and for an item bound to one hand it needs an Animator
// too.
Ref<Object> WornItem::make(const MadeItem& item, const Ref<Object>& chara, Where where, Object& place) {
    if (!fits(item, where) || !DeskObjManager::Instance) return {};
    auto who = chara->get<CharacterStatus>();
    Ref<Object> on(&place);
    // An item made for one hand goes to that hand's bone, whatever place was passed; where still
    // decides which marker it gets.
    if (item.isHeld() && item.hand != MadeItem::Any) on = chara->get<Animator>()->bone(item.hand == MadeItem::Left ? Bone::LeftHand : Bone::RightHand);
    auto thing = DeskObjManager::Instance->GetObj(on, item.kind, true, who ? who->Sex : 0, {}, chara);
    if (!thing) return {};
    // Whatever GetObj yields here must carry an ItemSub, for it is written to without a check.
    auto record = thing->get<ItemSub>();
    record->value = item.number;
    record->objType = item.kind;
    if (record->Name.empty()) record->Name = enumName(item.kind);
    if (item.number == 8 && record->CoverObj) record->CoverObj->setActive(false);      // a sandwich is eaten without its wrapper
    mark(*thing, where);
    // What is worn has to follow its wearer, so no physics body may move it, not even one on a
    // child. Only the collider on the thing itself goes; those of its children stay. A dish keeps
    // all of it.
    if (where != Where::Table) {
        thing->setLayerBelow(0);
        for (auto& body : thing->allInChildren<Body>(true)) body->destroyNow();
        if (auto collider = thing->get<Collider>()) collider->destroyNow();
    }
    if (auto grip = where == Where::UpperBody ? thing->get<ItemIK>() : Ref<ItemIK>()) grip->Init(chara, false);
    if (auto ring = where == Where::UpperBody ? thing->get<FloatUkiwa>() : Ref<FloatUkiwa>()) {
        ring->EquipmentItem = true;
        ring->SetCharaTrm(chara, {}, true);
    }
    return thing;
}

static bool holdsGlowStick(const Ref<Object>& hand) {
    if (!hand) return false;
    for (auto& held : hand->allInChildren<ItemSub>())
        if (held->objType == DeskObjType::Obj_GlowStickLight) return true;
    return false;
}

void WornItem::hold(CanvasCharaEditManager& editor, Object& thing, const MadeItem& item, const Object& chara, Where where) {
    std::string pose = item.pose;
    // A stick for the right hand gives "penlight01" while the left holds none, and
    // "penlight_double" once it does. One for the left gives "penlight_double" at once, even if
    // the right hand is empty.
    if (item.kind == DeskObjType::Obj_GlowStickLight)
        pose = where == Where::WristL || holdsGlowStick(chara.get<Animator>()->bone(Bone::LeftHand)) ? "penlight_double" : "penlight01";
    // An item without a pose leaves both the character's pose and the time as they are.
    if (pose.empty()) return;
    auto [base, upper, rightArm, face] = EditPoses::PartsMoved(pose);
    editor.SelectPoseByName(pose);                     // friends may do the same
    HowHeld::as(thing, upper, rightArm);
    editor.ResumeTimeBriefly();
}

// ---- Everybody up ----

void WornItem::release(const std::vector<Ref<Object>>& things) {
    // Empty references on either side are allowed and match nothing.
    auto isOne = [&](const Object* place) {
        return place && std::ranges::any_of(things, [&](const Ref<Object>& thing) { return thing && place->isBelow(thing.get()); });
    };
    // Looks only below the things themselves. A seat counts when somebody sits on it, but a bed or
    // a vehicle counts by merely being there, so the longer look that follows may well find
    // nobody.
    bool taken = std::ranges::any_of(things, [](const Ref<Object>& thing) {
        if (!thing) return false;
        for (auto& seat : thing->allInChildren<SitObject>(true))
            if (seat->isSitting()) return true;
        return thing->inChildren<SleepObject>(true) || thing->inChildren<VehicleBaseController>(true) || thing->inChildren<VehicleController>(true) ||
               thing->inChildren<RigidbodyCharacterController>(true);
    });
    if (!taken) return;                                // nearly always, and it spares a look at everybody
    // Each ability must be active and its seat, vehicle or bed must lie below one of the things,
    // so whoever sits elsewhere stays seated.
    for (auto& body : World::all<RigidbodyCharacterController>()) {
        auto& who = *body->object();
        if (auto sit = who.get<Sit>(); sit && sit->IsActive() && sit->m_SitObject && isOne(sit->m_SitObject->object())) sit->StopAbility(true);
        if (auto ride = who.get<SegwayRide>(); ride && ride->IsActive() && ride->m_VehicleBaseController && isOne(ride->m_VehicleBaseController->object()))
            ride->StopAbility(true);
        if (auto drive = who.get<DriveOmbraVehicle>(); drive && drive->IsActive() && drive->m_VehicleController && isOne(drive->m_VehicleController->object()))
            drive->StopAbility(true);
        if (auto sleep = who.get<Sleep>(); sleep && sleep->IsActive() && sleep->m_SleepObject && isOne(sleep->m_SleepObject->object())) sleep->StopAbility(true);
        // This comes after the abilities have ended: whoever still hangs below one of the things
        // is cut loose, or they would share its fate.
        if (isOne(&who)) who.setParent({});
    }
}
