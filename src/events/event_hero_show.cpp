/*
 * Runs a show in which a lost child has to reach an exit, and turns it into a fight once that has
 * happened. The trigger at the exit reaches the show through Instance, which onWake sets, and does
 * nothing without it. On arrival it changes the greetings, then sets the other guests on the
 * player and the yellow ranger on them, then reports the trophy. Both rangers are looked up anew
 * at each use, so either may be absent.
 */
#include "core/localize.hpp"
#include "events/timed_events.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "people/abilities/carry.hpp"
#include "people/body/seen.hpp"
#include "people/character_status.hpp"
#include "platform/physics.hpp"
#include "talk/chat_event.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

static const Register<SentaiManager, TimedEvent>    type("SentaiManager");
static const Register<SentaiMaigoExitTrigger> exitType("SentaiMaigoExitTrigger");

static constexpr const char* White = "Character/2_sentaiWhite (Mob)";
static constexpr const char* Yellow = "Character/2_sentaiYellow (Mob)";

void SentaiManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

Ref<Object> SentaiManager::RangerWhite() const { return guest(White); }
Ref<Object> SentaiManager::RangerYellow() const { return guest(Yellow); }

/// Only the park's visitors hear of it, at each show; without them nothing changes.
void SentaiManager::CharacterBeginCheck() {
    if (!playerIsNear()) return;
    // An earlier notice is forgotten before the base check runs, but only while the show has not
    // started; after that Noticed keeps its value.
    if (!Started) Noticed = false;
    TimedEvent::CharacterBeginCheck();
}

void SentaiManager::open() { TownPlaces::now().BarrierAreaCheck(); }

bool SentaiManager::stays(const Object& one) const {
    if (RangerWhite() != &one && RangerYellow() != &one) return false;
    auto view = viewOf(one);
    auto mind = one.get<CharacterAI>();
    // A ranger stays only while rendered and in some move mode; for the other guests the answer is
    // false.
    return view && view->isRendered && mind && mind->isMoveMode != MoveMode::None;
}

/// The child is left out of it.
void SentaiManager::EnemyChangeAttackMode() {
    auto white = RangerWhite(), yellow = RangerYellow(), player = TownPlayer::now().m_Character;
    for (auto& one : Guests) {
        if (!one || one == white || one == yellow || !one->active()) continue;
        one->get<CharacterAI>()->AttackerAdd(yellow);  // after the player
        Orders::fight(*one, player);
        if (yellow) Orders::fight(*yellow, one);
    }
    for (auto& ranger : {white, yellow})
        if (auto view = ranger ? viewOf(*ranger) : nullptr) view->setEnabled(true);
}

/// It came by itself, or on the player's arms.
void SentaiMaigoExitTrigger::onTriggerEnter(const Contact& guest) {
    auto show = SentaiManager::Instance;
    auto child = show ? show->RangerWhite() : nullptr;
    if (!child || !guest.other || guest.other->isTrigger()) return;
    auto who = guest.otherObject;
    auto arms = who->tag() == "Player" ? who->get<Carry>() : nullptr;
    // Either the child itself or the player carrying it gets past here, so the relief below is
    // spoken by whoever came in: with the child on the arms, that is the player.
    if (who != child && !(arms && arms->IsActive() && arms->m_CarryObject == child)) return;

    std::string relief = Localize::FindChat("Whew!");
    if (auto voice = who->get<ChatEvent>()) {
        voice->str_Aisatu = relief;
        voice->Chat(relief, 20);
    }
    if (auto other = show->RangerYellow()) other->get<ChatEvent>()->str_Aisatu = relief;
    show->EnemyChangeAttackMode();
    if (TrophyManager::Instance) TrophyManager::Instance->MissionClear(TrophyID::Event_LostPerson);
}
