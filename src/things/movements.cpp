/*
 * Adds to a thing the components that make it move or break, chosen by its kind and by the names
 * of its parts. movedParts() lists what such components move, whether they were added here or came
 * with the thing, and setUpAgain() switches fallen houses back on.
 */
#include "things/movements.hpp"

#include "combat/impulse.hpp"
#include "effects/anime_rotate.hpp"
#include "inventory/item_sub.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "things/desk_obj_type.hpp"
#include "things/flag_cloth.hpp"
#include "things/placed_text.hpp"
#include "things/pointers.hpp"
#include "zones/door_open.hpp"
#include "zones/household.hpp"

/// Opens for who comes, unless it is a cupboard, which has its own way.
static void hangDoor(Object& prop, const std::string& kind) {
    auto left = prop.findBelow("DoorL"), right = prop.findBelow("DoorR");
    // A thing that has a DoorOpen already keeps it as it is; one leaf is enough to get a zone.
    if ((!left && !right) || prop.inChildren<DoorOpen>(true)) return;
    auto has = [&](const char* word) { return kind.find(word) != kind.npos; };
    bool slides = has("Slide") || has("Fusuma") || has("Syouji") || kind == "DoorSchool";
    auto zone = makeObject("Zone", Ref<Object>(&prop));
    zone->setLocalPose({}, {});
    auto box = zone->add<BoxCollider>();
    box->setTrigger(true);
    // With .9 of height the zone reaches from .15 to 1.05 above the prop's origin; two leaves make
    // it 2.6 wide, one makes it 1.6.
    box->setCenter({0, .6f, 0});
    box->setSize({left && right ? 2.6f : 1.6f, .9f, 3.2f});
    auto door = zone->add<DoorOpen>();
    door->DoorL = left;
    door->DoorR = right;
    door->openType = slides ? DoorOpenType::Slide : DoorOpenType::Rotate;
    door->moveXYZ = slides ? DoorAxis::X : DoorAxis::Y;
    door->SlideLimit = .82f;
}

/// It lies about in as many pieces whatever its size: a tower's are larger.
static void makeBreakable(Object& prop) {
    constexpr float house = 8, clearedUp = 10;         // metres, seconds
    auto breaks = prop.get<HouseBreak>();
    if (!breaks) breaks = prop.add<HouseBreak>();
    breaks->m_ClearTime = clearedUp;
    breaks->EnemyON = breaks->BotangumiShow = false;   // whoever built it may also break it
    // A path that is already set keeps its own pieces and their size; the clearing time and both
    // flags above are changed all the same.
    if (!breaks->ObjRigidbodyResPath.empty()) return;
    breaks->ObjRigidbodyResPath = "Building/Farm/Pieces";
    // A mesh 16 wide gives pieces of size 2. The mesh's own bounds count here, without the prop's
    // scale.
    if (auto shape = prop.get<Shape>(); shape && shape->mesh) breaks->PiecesSize = shape->mesh->bounds.size().x / house;
}

void giveMovements(Object& prop, DeskObjType kind) {
    auto& name = enumName(kind);
    if (kind == DeskObjType::Obj_Text) prop.add<PlacedText>();
    if (name.find("Break") != name.npos) makeBreakable(prop);
    hangDoor(prop, name);
    bool beam = kind == DeskObjType::BeamLight;
    // A BeamLight's head passes through here and again below, where it also gets a steady spin; a
    // SpotLight's gets only this.
    if (auto head = beam || kind == DeskObjType::SpotLight ? prop.findBelow("Head") : Ref<Object>()) {
        head->add<RotateHeadScript>();
        // A prop with such a cone must have its ItemSub by now, as the things from make() in
        // desk_obj_manager.cpp do.
        if (auto cone = head->find("CoverObj")) prop.get<ItemSub>()->CoverObj = cone;
    }
    auto part = beam ? prop.findBelow("Head") : kind == DeskObjType::BedMerry ? prop.findBelow("Cross") : Ref<Object>();
    if (!part) return;
    auto spin = part->add<AnimeRotate>();
    spin->speed = beam ? .2f : .3f;
}

std::set<const Object*> movedParts(const Object& thing) {
    std::set<const Object*> moved;
    auto add = [&](const Ref<Object>& part) { moved.insert(part.get()); };
    for (auto& door : thing.allInChildren<DoorOpen>(true)) { add(door->DoorL); add(door->DoorR); }
    for (auto& chest : thing.allInChildren<HikidasiOpen>(true))
        for (auto& drawer : chest->HikidasiTrm) add(drawer);
    for (auto& curtain : thing.allInChildren<CurtainOpen>(true)) add(curtain->ChangeTrm);
    for (auto& table : thing.allInChildren<KotatsuScript>(true)) add(table->Futon);
    for (auto& spin : thing.allInChildren<AnimeRotate>(true)) moved.insert(spin->object());
    for (auto& head : thing.allInChildren<RotateHeadScript>(true)) moved.insert(head->object());
    // The first strip stands for all: the others hang below it and turn with it.
    for (auto& cloth : thing.allInChildren<FlagCloth>(true)) add(cloth->object()->findBelow("Fold"));
    if (auto item = thing.get<ItemSub>()) add(item->CoverObj);
    return moved;
}

void setUpAgain(const std::vector<Ref<Object>>& things) {
    // A thing without a HouseBreak may be switched off for reasons of its own, so it is left
    // alone.
    for (auto& thing : things)
        if (thing && !thing->activeSelf() && thing->get<HouseBreak>()) thing->setActive(true);
}
