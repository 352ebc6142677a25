/*
 * Gives a character one order and keeps it until it is done. The static functions set up an Orders
 * component on the character, onStep looks twice a second whether the order still holds, and
 * backToDay removes the component and returns the character to its timetable or place. Robbing is
 * different: it just sets the character running and leaves no component behind.
 */
#include "npc/orders.hpp"

#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "combat/health.hpp"
#include "combat/item.hpp"
#include "inventory/inventory.hpp"
#include "npc/character_ai_time.hpp"
#include "npc/fight_side.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_player.hpp"

static const Register<Orders> type("Orders");

static constexpr float Leash = 30;                     // metres: whoever gets further away has got away

// ---- They are given ----

Orders& Orders::give(Object& who, Kind kind) {
    // An order already there is overwritten, so a new one replaces the old. With wait_ at 0, the
    // next onStep checks it at once.
    auto order = who.get<Orders>();
    if (!order) order = who.add<Orders>();
    order->kind_ = kind;
    order->begun_ = false;
    order->age_ = order->wait_ = 0;
    order->from_ = who.position();
    order->mind_ = who.get<CharacterAI>();
    return *order;
}

void Orders::hideFrom(Object& who, const Ref<Object>& danger) {
    auto mind = who.get<CharacterAI>();
    if (!mind) return;
    give(who, Kind::Hide).other_ = danger;
    mind->DuckingON();
}

void Orders::guard(Object& who) { give(who, Kind::Guard); }

void Orders::fight(Object& who, const Ref<Object>& opponent, Fights how) {
    auto mind = who.get<CharacterAI>();
    if (!mind || !opponent) return;
    auto& order = give(who, Kind::Fight);
    order.other_ = opponent;
    order.how_ = how;
    order.atPlayer_ = opponent->tag() == "Player";
    // Measured from where the fighter stood, so the distance at the start is added: an opponent 12
    // metres away may get 42 from that spot.
    order.leash_ = Leash + distance(opponent->position(), order.from_);
    mind->isSniper = how == Fights::FromAfar;
    mind->isSnipePlayer = how == Fights::Hunting;
    order.strike();
}

void Orders::rob(Object& who, float pace) {
    auto mind = who.get<CharacterAI>();
    who.get<NavAgent>()->Speed = pace;
    // Both are set, so that backToDay, which puts the original purpose back after a fight, returns
    // to this one.
    mind->isPurposeMode = mind->PurposeModeOriginal = PurposeMode::Goutou;
    mind->RunawayStart();
}

void Orders::backToDay(Object& who) {
    // This may be the very order that called through end(), so its methods do nothing more after
    // that call.
    if (auto order = who.get<Orders>()) order->destroy();
    auto mind = who.get<CharacterAI>();
    if (!mind) return;
    if (auto held = mind->m_Inventory ? mind->m_Inventory->GetCurrentItem(Inventory::Kind::Primary) : nullptr) held->EndUse();
    if (mind->isPurposeMode == PurposeMode::Attacker) mind->isPurposeMode = mind->PurposeModeOriginal;
    mind->isSniper = mind->isSnipePlayer = false;
    mind->nextMoveMode = MoveMode::None;
    mind->ResetAim();
    if (mind->DefendHuman) return;                     // a friend's side is where it belongs now
    mind->ResetAI(true);
    auto day = mind->m_CharacterAI_Time;
    if (!day || day->nextMove.empty()) return FightSide::backToPlace(*mind);
    day->ResetStateNow();
    day->Next(false, true);
}

// ---- They are kept ----

void Orders::onStep() {
    constexpr float often = .5f;
    age_ += Time::step();
    if ((wait_ -= Time::step()) > 0) return;
    wait_ = often;
    if (!mind_ || knockedOut(*mind_)) return destroy();
    switch (kind_) {
    case Kind::Hide: return hide();
    case Kind::Guard: return stand();
    case Kind::Fight: return strike();
    }
}

/// Whoever was talked to or struck meanwhile is up already.
void Orders::hide() {
    // With the danger 10 metres away it stays down until 60 seconds have passed; with the danger
    // 20 metres away, or none, it gets up soon after 5.
    constexpr float least = 5, longest = 60, far = 15; // seconds, metres
    if (!mind_->isDucking) return destroy();
    bool near = other_ && other_->active() && !knockedOut(*other_) && distance(other_->position(), object()->position()) < far;
    if (age_ > longest || (age_ > least && !near)) end();
}

void Orders::stand() {
    constexpr float sight = 5;
    auto player = TownPlayer::here() ? TownPlayer::now().m_Character : nullptr;
    // Two distances count: the player must be within 30 metres of the post to be pursued, but
    // within 5 of the guard itself to be attacked.
    bool near = player && distance(player->position(), from_) < Leash;
    if (mind_->isAttacker()) {
        if (!near) returnToPost();
        return;
    }
    if (near && distance(player->position(), object()->position()) < sight && FairPlay::mayFight(*object(), *player) && !knockedOut(*player))
        return mind_->AttackStart(player);
    // Waits until it has stopped moving, so a walk back is not started afresh at each check; 2
    // metres off the post is near enough.
    if (mind_->isMoveMode == MoveMode::None && distance(object()->position(), from_) > 2) returnToPost();
}

void Orders::returnToPost() {
    if (!post_) post_ = makeObject("Post");
    post_->setPosition(from_);
    mind_->ResetAim();
    mind_->ChangeMoveMode(MoveMode::Goto, true, true);
    mind_->NavMeshStart(post_);
}

/// Shots reach far, and whoever shoots is called back by its event.
void Orders::strike() {
    bool shoots = how_ == Fights::FromAfar || how_ == Fights::Hunting;
    bool gone = !other_ || !other_->active() || (atPlayer_ && other_->tag() != "Player");
    if (gone || (!shoots && distance(other_->position(), from_) > leash_)) return end();
    // begun_ tells a fight not yet started from one that is over: no longer an attacker after it
    // was set means the end.
    if (mind_->isAttacker()) begun_ = true;
    else if (begun_) return end();
    else {
        begun_ = true;
        mind_->AttackStart(other_);
    }
}

void Orders::end() { backToDay(*object()); }

void Orders::onDestroy() {
    // The post was made by returnToPost for this order alone, so it goes with it.
    if (post_) post_->destroy();
}
