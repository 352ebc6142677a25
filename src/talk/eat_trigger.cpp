/*
 * Turns a served dish into something the player can eat and ties it to the GenericAction of
 * whoever comes near. Offer fits the dish out with values, a zone and cutlery; entering the zone,
 * or Offer itself for a player given as guest, leads to offerTo, which writes the dish into the
 * player's action. DisableObject in that action says whose dish it is, and leaving or clearing the
 * table acts on the action only if it still names this one. After Begin, the numbered pieces
 * vanish one by one on a timer.
 */
#include "talk/eat_trigger.hpp"

#include "inventory/goods.hpp"
#include "inventory/item_sub.hpp"
#include "people/abilities/generic_action.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "things/desk_obj_manager.hpp"
#include "town/town_player.hpp"

#include <map>

static const Register<EatTrigger> type("EatTrigger", [](Fields<EatTrigger>& it) {
    it.field("type", &EatTrigger::type); it.field("HashiSpoonFork", &EatTrigger::HashiSpoonFork); it.field("OnSit", &EatTrigger::OnSit);
    it.handler("TakePiece", &EatTrigger::TakePiece);
});

static constexpr float Reach = 1.2f;                   // metres from the plate to who sits before it

/// What it is eaten with lies at its right.
static Ref<Object> layCutlery(Object& dish, GenericActionType eaten) {
    using Eat = GenericActionType;
    using Kind = DeskObjType;
    static const std::map<Eat, std::vector<Kind>> with{
        {Eat::EatHasi, {Kind::Hasi}}, {Eat::EatSushi, {Kind::Hasi}}, {Eat::EatFork, {Kind::Fork}},
        {Eat::EatKnifeFork, {Kind::Fork, Kind::Knife}}, {Eat::EatSpoon, {Kind::Spoon}}, {Eat::EatSpoonH, {Kind::Spoon}}};
    constexpr float gap = .04f;
    auto tools = with.find(eaten);
    auto seat = dish.parent();
    auto plate = dish.inChildren<Renderer>();
    // A way of eating that is not in the table above gets no cutlery, and the dish can be eaten
    // all the same.
    if (tools == with.end() || !seat || !plate || !DeskObjManager::Instance) return {};
    auto cutlery = makeObject("Cutlery", &dish);
    Vec3 half = plate->bounds().size() * .5f, right = seat->right();
    // Projects the box of the plate onto the seat's right, to start from its edge at the height of
    // its underside. Facing straight along an axis with a half width of .15, the first tool lies
    // .19 from the middle and the second .23.
    Vec3 at = plate->bounds().middle() + right * (std::abs(right.x) * half.x + std::abs(right.z) * half.z) - Up * half.y;
    for (Kind kind : tools->second) {
        auto tool = DeskObjManager::Instance->GetObj(cutlery, kind, false, 0, {}, {}, true);
        // A tool that cannot be had leaves no gap, since the place moves on only when one is laid.
        if (!tool) continue;
        tool->setParent(cutlery);
        tool->setPose(at += right * gap, Quat::looking(seat->forward() * -1));
    }
    return cutlery;
}

void EatTrigger::Offer(Object& served, const ItemSub& dish, Ref<Object> guest) {
    auto good = Good::of(dish.objType);
    if (!good || good->eaten == GenericActionType::None) return;
    if (auto item = served.get<ItemSub>()) {
        item->Recovery = good->health;
        item->type = good->type;
        item->value = good->price;
    }
    // A dish that already has its trigger keeps it and its zone, so offering it again adds no
    // second one.
    auto meal = served.get<EatTrigger>();
    if (!meal) {
        auto zone = served.add<SphereCollider>();
        zone->setTrigger(true);
        zone->setRadius(Reach);
        meal = served.add<EatTrigger>();
    }
    meal->type = good->eaten;
    meal->OnSit = true;
    if (!meal->HashiSpoonFork) meal->HashiSpoonFork = layCutlery(served, good->eaten);
    // Begin hides the cutlery, so a dish offered again has to show it anew.
    if (meal->HashiSpoonFork) meal->HashiSpoonFork->setActive(true);
    if (guest && guest->tag() == "Player") meal->offerTo(*guest);      // who sits there already enters no zone
}

/// Who still has it in their mouth has finished: the next dish is not for the same bite.
void EatTrigger::ClearTable(Object& seat) {
    auto player = TownPlayer::here() ? TownPlayer::now().m_Character : nullptr;
    auto meal = player ? player->get<GenericAction>() : nullptr;
    for (auto& left : seat.allInChildren<EatTrigger>(true)) {
        // The action is stopped while the dish it refers to still exists; only then is that
        // destroyed.
        if (meal && meal->IsActive() && meal->DisableObject == left->object()) meal->StopAbility(true);
        left->object()->destroy();
    }
}

// ---- Piece by piece ----

static Ref<Object> piece(const Object& dish, int number) { return dish.find("Susi" + std::to_string(number)); }

void EatTrigger::LayPieces(Object& dish, bool there) {
    // Counts up from Susi1 and ends at the first number that is not there, so pieces behind a gap
    // would not be touched.
    for (int i = 1; auto one = piece(dish, i); i++) one->setActive(there);
}

static constexpr float Bite = 2;                       // seconds

void EatTrigger::Begin() {
    if (HashiSpoonFork) HashiSpoonFork->setActive(false);        // it is in somebody's hand now
    // Each piece taken starts the wait for the next. Three pieces not yet touched vanish after 2,
    // 4 and 6 seconds, and the call at 8 finds none and ends the chain.
    later("TakePiece", Bite);
}

void EatTrigger::TakePiece() {
    auto next = piece(*object(), ++taken_);
    if (!next) return;
    next->setActive(false);
    Begin();
}

// ---- Who comes to eat ----

void EatTrigger::onTriggerEnter(const Contact& visitor) {
    if (visitor.other && visitor.other->object()->tag() == "Player" && object()->active()) offerTo(*visitor.other->object());
}

void EatTrigger::offerTo(Object& guest) {
    auto action = guest.get<GenericAction>();
    if (!action) return;
    auto sit = guest.get<Sit>();
    if (OnSit && sit && sit->IsActive() && sit->m_SitObject) {
        // Whoever is seated may take only the dish found first at their own seat, even if their
        // body reaches into a neighbour's zone. A seat without a dish forbids nothing.
        auto own = sit->m_SitObject->object()->inChildren<EatTrigger>(true);
        if (own && own != this) return;                // that dish is somebody else's
    }
    action->type = type;
    action->StopOnSitEnd = true;
    action->DisableObject = object();
    action->Sit = OnSit;
    auto seat = object()->inParents<SitObject>();
    // For somebody still standing, the seat before the dish becomes the one to sit on; whoever
    // sits already keeps theirs.
    if (OnSit && seat && sit && !sit->IsActive()) sit->m_SitObject = seat;
}

void EatTrigger::onTriggerLeave(const Contact& visitor) {
    if (!visitor.other || visitor.other->object()->tag() != "Player") return;
    auto action = visitor.other->object()->get<GenericAction>();
    // If the zone of another dish was entered before this one was left, the action already names
    // that dish and must not be cleared.
    if (!action || action->DisableObject != object()) return;
    action->type = GenericActionType::None;
    // Once eaten, the dish stays named in the action; only an uneaten one is let go.
    if (!Ate) action->DisableObject = {};
    logInformation("EatTrigger EXIT EatObj=" + name());
    if (auto zone = object()->get<Collider>(); zone && OnSit) zone->setEnabled(false);
}
