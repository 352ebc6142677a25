// What happens to a thing that its owner uses: eaten, drunk, held, worn or put down.
#include "inventory/item_list_manager.hpp"

#include "combat/health.hpp"
#include "core/localize.hpp"
#include "inventory/item_get_trigger.hpp"
#include "inventory/item_sub.hpp"
#include "inventory/standing_meal.hpp"
#include "looks/dressing.hpp"
#include "looks/markers.hpp"
#include "music/dance_trigger.hpp"
#include "npc/character_ai.hpp"
#include "people/body/how_held.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "platform/resources.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "things/desk_obj_manager.hpp"
#include "things/placing.hpp"

using Kind = DeskObjType;

// Does nothing for someone without a chat event. The English line is also what FindChat looks up,
// so rewording it here changes the lookup.
static void say(const CharacterStatus& who, const char* line) {
    if (who.m_ChatEvent) who.m_ChatEvent->Chat(Localize::FindChat(line), 4, -1, 0, true);
}

// Sends the thing to the method for its type, then takes it out of the owner's items unless it
// stays with them. A type without a case has no effect here but is still taken out.
void ItemListManager::use(Ref<ItemSub> item) {
    step = Using;
    bool stays = false;
    switch (item->type) {
    case ItemType::Eat: eat(*item); break;
    case ItemType::Drink: case ItemType::Medicine: drink(*item); break;
    // Masks and balloons stay in the list: UseItemAnime makes a separate object from the kind and
    // leaves the item itself alone, so it can be used again.
    case ItemType::Balloon: case ItemType::Mask:
        stays = true;
        UseItemAnime(item, m_CharacterStatus);
        break;
    case ItemType::LandMine: case ItemType::RollingPlate: case ItemType::DanceMist: case ItemType::SmallMist: case ItemType::BigFaceMist:
    case ItemType::FireWorks: case ItemType::CalmdownMist: case ItemType::Bouquet: putDown(*item); break;
    default: break;
    }
    if (stays) return;
    // Taking out comes last, after the helpers have read the item, and has its own step number so
    // that a failure here differs from one in the effect.
    step = TakingOut;
    m_CharacterStatus->items.remove(item);
}

// ---- Eating and drinking ----

void ItemListManager::eat(const ItemSub& item) {
    // The step climbs from 2 to 6 in this method. Drinking begins at 10, so no more than three
    // further increments fit before the numbers overlap.
    step = Eating;
    auto& who = *m_CharacterStatus;
    auto& things = *DeskObjManager::Instance;
    auto  meal = StandingMeal::of(item.objType);
    if (who.m_Controller) meal.play(*who.m_Controller);        // first: what is in hand goes with the motion before
    if (meal.cutlery != Kind::None) who.SetDeleteItem(things.GetObj(who.HandRtrm, meal.cutlery, true, who.Sex));
    step++;
    // Cutlery is made in the right hand, so food from a dish goes into the left; without a dish
    // the food itself is in the right.
    auto object = things.GetObj(meal.fromDish ? who.HandLtrm : who.HandRtrm, item.objType, true, who.Sex, {}, {}, false, false);
    // Healing, mood and hunger below are read from the ItemSub on the object just made, not from
    // the item passed in, so each edible kind's object must carry one.
    auto food = object->get<ItemSub>();
    step++;
    who.SetDeleteItem(object);                         // the last one: it is what is praised
    step++;
    if (who.m_Health) who.m_Health->Heal(static_cast<float>(food->Recovery));
    // Uses the hunger from before the meal, so it has to run ahead of AddHungry below. A value of
    // 100 with Hungry at 50 gives 150 / 50 = 3.
    who.AddMood((food->value + who.Hungry) / 50);
    who.EatChatEnd = false;
    say(who, "Munch munch...");
    step++;
    // Whole-number division that drops the remainder: a value of 100 gives -5, while anything
    // below 20 gives 0 and leaves hunger as it was.
    who.AddHungry(-food->value / 20);
    who.SetShapeSmile();
    if (who.m_CharacterAI) who.m_CharacterAI->StopMove(true);
}

// Serves medicine as well. Unlike eat, it heals by the Recovery of the item passed in and leaves
// mood and hunger alone. DrinkEndInvoke is called last, once the drink is in hand.
void ItemListManager::drink(const ItemSub& item) {
    step = Drinking;
    auto& who = *m_CharacterStatus;
    if (who.m_Controller) who.m_Controller->play({.upper = "drink_stand", .rightArm = "drink_stand"});
    step++;
    who.SetDeleteItem(DeskObjManager::Instance->GetObj(who.HandRtrm, item.objType, true, 0));
    step++;
    if (who.m_Health) who.m_Health->Heal(static_cast<float>(item.Recovery));
    say(who, "Gulp gulp...Delicious!");
    who.SetShapeSmile();
    who.DrinkEndInvoke(3);
}

// Without a given person the manager's own character is taken. A thing without a parent hangs in
// no hand and is left alone. The scale is reset before placeThing, so an earlier size does not
// carry over; only food loses its cover.
void ItemListManager::GetItemHandPosition(Ref<ItemSub> item, Ref<CharacterStatus> who) {
    if (!who) who = m_CharacterStatus;
    if (!who || !item->object()->parent()) return;
    item->object()->setLocalScale(Ones);
    if (item->type == ItemType::Eat) item->RemoveCover();
    placeThing(*item->object(), item->objType, who->Sex);
}

// ---- Held and worn ----

template<class Marker> static void takeOff(const CharacterStatus& who) {
    // Removes the first object found with this marker. One is enough for what UseItemAnime makes,
    // because it clears the old one before it marks the next.
    if (auto before = who.object()->inChildren<Marker>(true)) before->object()->destroy();
}

// Makes a new object of the item's kind, on the face or in the right hand, marks it so that the
// next call can find and replace it, and returns its ItemSub. The result is empty without a
// manager or a person, for other types, or when there is no room for a mask. The item must not be
// null.
Ref<ItemSub> ItemListManager::UseItemAnime(Ref<ItemSub> item, Ref<CharacterStatus> who) {
    auto        things = DeskObjManager::Instance;
    Ref<Object> made;
    if (!things || !who) return {};
    if (item->type == ItemType::Mask) {
        step = Wearing;
        // Asked before takeOff, so a refused mask leaves the one already worn in place.
        if (!Dressing::LeavesRoom(*who->object(), EditType::Mask)) return {};
        takeOff<ItemEquipHead_Game>(*who);
        auto face = who->GetFace(true);
        made = things->GetObj(face ? face : who->Headtrm, item->objType, true, who->Sex, {}, {}, true);
        made->add<ItemEquipHead_Game>();
    } else if (item->type == ItemType::Balloon) {
        step = Holding;
        takeOff<ItemEquipHandR_Game>(*who);
        made = things->GetObj(who->HandRtrm, item->objType, true, 0);
        made->add<ItemEquipHandR_Game>();
        HowHeld::as(*made, "", "kasa Umbrella");
    } else
        return {};
    return made->get<ItemSub>();
}

// ---- Put down ----

/// A step ahead on the ground, or before the wall that is there.
static Vec3 placeBefore(const Object& body) {
    // The downward ray starts 0.4 above the body's level and is 2 long, so it finds ground from
    // slightly higher down to 1.6 lower.
    constexpr float kneeHigh = 0.4f, deepest = 2;
    RayHit hit;
    Vec3   chest = body.position() + Up;
    // Keeps 0.2 away from a wall: one at 0.9 gives 0.7, one at 0.1 gives 0 rather than a place
    // behind the body. A wall at the full reach of 1.2 gives 1, the same as open space.
    float  ahead = Physics::ray(chest, body.forward(), &hit, 1.2f, QueryLayers) ? std::max(hit.distance - 0.2f, 0.f) : 1;
    Vec3   at = body.position() + body.forward() * ahead;
    // If no ground is hit, the place stays at the height of the body's own position.
    if (Physics::ray(at + Up * kneeHigh, -Up, &hit, deepest, QueryLayers)) at = hit.point;
    return at;
}

// Makes a thing on the ground collectable again. The capsule goes with the new Body, while the
// sphere is a trigger that notices whoever comes within 0.6.
static void offerAgain(Object& thing) {
    thing.add<Body>();
    thing.add<CapsuleCollider>();
    auto reach = thing.add<SphereCollider>();
    reach->setTrigger(true);
    reach->setRadius(0.6f);
    thing.add<ItemGetTrigger>()->Indicator = true;
    thing.setTag("Item");
}

// Starts what each kind does once it lies there; land mines and rolling plates need nothing more.
// It relies on the pose being set already, because the dance floor is copied to the thing's
// position.
static void letLoose(Object& thing, ItemType type) {
    auto box = thing.get<BoxCollider>();
    if ((type == ItemType::BigFaceMist || type == ItemType::CalmdownMist) && box) box->setEnabled(true);
    if (type == ItemType::FireWorks) thing.send("StartFire", false);
    if (type == ItemType::Bouquet) offerAgain(thing);
    if (type == ItemType::DanceMist) thing.setParent(copy(Resources::object("Stage/DanceFloor"), thing.position(), Quat{}));
    // Everything below is for the small mist alone: its box gives way to a trigger sphere of
    // radius 20, and it loses its ItemGetTrigger, the component that offerAgain adds to make a
    // thing collectable.
    if (type != ItemType::SmallMist) return;
    if (box) box->setEnabled(false);
    auto cloud = thing.add<SphereCollider>();
    cloud->setTrigger(true);
    cloud->setRadius(20);
    thing.setRotation({});
    thing.setLocalScale(Ones * 0.5f);
    if (auto item = thing.get<ItemSub>()) item->RemoveCover();
    if (auto pickup = thing.get<ItemGetTrigger>()) pickup->destroy();
}

void ItemListManager::putDown(const ItemSub& item) {
    step = PuttingDown;
    auto& who = *m_CharacterStatus;
    // Ends a dance that is already running before letLoose copies another floor, so the search can
    // only meet a trigger that was there before.
    if (item.type == ItemType::DanceMist)
        if (auto floor = World::first<DanceTrigger>()) floor->DanceEnd();
    if (who.m_Controller) who.m_Controller->play({.base = "Pickup Item.Pickup", .upper = "Pickup Item.Pickup", .keepsItem = true});
    // This makes 18, the last number before TakingOut at 19; another increment in this method
    // would be mistaken for that step.
    step++;
    auto thing = DeskObjManager::Instance->GetObj({}, item.objType, false, 0);
    thing->setPose(placeBefore(*who.object()), who.object()->rotation());
    // The copies in hand are collected into a list before any is destroyed. Only those of the same
    // kind go, and a missing right hand gives an empty list.
    for (auto& held : who.HandRtrm ? who.HandRtrm->allInChildren<ItemSub>(true) : std::vector<Ref<ItemSub>>())
        if (held->objType == item.objType) held->object()->destroy();
    letLoose(*thing, item.type);
}
