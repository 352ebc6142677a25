/*
 * Runs an event that data describe: when, where and with which guests. CharacterBeginCheck is the
 * clock: within the hours it announces the event once and brings the guests when the player is
 * near, and outside them it sends the guests away. Once all are there, onStep gives trophies for
 * the beaten and keeps the others moving. Guests[i] belongs to Cast[i] throughout, so a guest who
 * leaves becomes null and is not erased until the whole list is cleared.
 */
#include "events/timed_event.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "inventory/trophy_manager.hpp"
#include "platform/object.hpp"
#include "shapes/person_objects.hpp"
#include "town/frame_slots.hpp"
#include "town/town_hours.hpp"
#include "town/town_memory.hpp"
#include "town/town_messages.hpp"
#include "town/town_places.hpp"
#include "town/town_player.hpp"

static const Register<TimedEvent> type("TimedEvent", [](Fields<TimedEvent>& it) {
    it.field("Hours", &TimedEvent::Hours);
    it.field("PlaceFrom", &TimedEvent::PlaceFrom);
    it.field("PlaceTo", &TimedEvent::PlaceTo);
    it.field("Place", &TimedEvent::Place);
    it.field("NotPlace", &TimedEvent::NotPlace);
    it.field("Notice", &TimedEvent::Notice);
    it.field("Trophy", &TimedEvent::Trophy);
    it.field("IsFight", &TimedEvent::IsFight);
    it.field("Pause", &TimedEvent::Pause);
    it.field("Cast", &TimedEvent::Cast);
    it.handler("CharacterBeginCheck", &TimedEvent::CharacterBeginCheck);
});

/// The central manager looks after those with a class of their own. One that is made only of data does so itself.
void TimedEvent::onWake() {
    setEnabled(false);
    // Compares the object's actual type, so a derived class does not start a check of its own
    // here.
    if (&type() == &typeOf<TimedEvent>()) repeat("CharacterBeginCheck", 1, 1);
}

// ---- When and where ----

bool TimedEvent::isOn() const { return Hours.areNow(); }

// Place goes before NotPlace, and the box from PlaceFrom to PlaceTo counts when neither is set.
// With PlaceFrom.y at 3, feet at 2.9 are inside and at 2.7 outside; the other sides have no such
// slack.
bool TimedEvent::playerIsNear() const {
    constexpr float sunk = .2f;                        // feet stand a little below a floor
    auto& town = TownPlayer::now();
    if (Place != CharaPlace::None) return TownPlaces::now().m_CharaPlace == Place;
    if (NotPlace != CharaPlace::None) return TownPlaces::now().m_CharaPlace != NotPlace;
    return town.Mx > PlaceFrom.x && town.My > PlaceFrom.y - sunk && town.Mz > PlaceFrom.z && town.Mx < PlaceTo.x && town.My < PlaceTo.y && town.Mz < PlaceTo.z;
}

void TimedEvent::CharacterBeginCheck() {
    if (!isOn()) {
        Noticed = false;                               // it is told again the next time
        if (Started) CharacterHide();
        return;
    }
    if (!Noticed) announce();
    // Nearness matters for the beginning alone. A player who walks off does not end the event; the
    // hours do.
    if (!Started && playerIsNear() && !(IsFight && enemiesAreOff())) coming_ = start(CharacterShow());
}

void TimedEvent::announce() {
    Noticed = true;
    // Asked for at the announcement, so that the clothes may be ready before the guests are
    // needed.
    for (auto& one : Cast) sew(one);
    if (!Notice.empty() && !allWon()) TownMessages::now().ShowEventNotice(Localize::FindEvent(Notice) + "\n" + Hours.text());
}

// ---- The guests ----

Routine TimedEvent::CharacterShow() {
    Started = true;
    beaten_.clear();
    open();
    // One guest with a trophy makes it a fight, and those without one become onlookers.
    bool fight = std::ranges::any_of(Cast, [](auto& one) { return one.Trophy != TrophyID::None; });
    for (size_t i = 0; i < Cast.size(); i++) {
        // Waits frame by frame until the clothes are made. An invalid handle is not waited for.
        for (auto clothes = sew(Cast[i]); clothes.valid() && !isMade(clothes);) co_await nextFrame();
        Guests.push_back(bring(Cast[i]));
        if (fight && Cast[i].Trophy == TrophyID::None) Guests.back()->add<Onlooker>();
        co_await nextFrame();
        // The guest may have gone during the frame in between.
        if (Guests[i]) settle(Cast[i], *Guests[i]);
        co_await seconds(Pause);
    }
    // Not earlier: with part of the cast missing, a trophy that several guests share could be
    // given too soon.
    setEnabled(true);
}

/// Whoever has to stay a little goes at a later check.
void TimedEvent::CharacterHide() {
    stop(coming_);                                     // else those still to come would stay for good
    bool empty = true;
    for (auto& one : Guests) {
        if (!one) continue;
        if (stays(*one)) {
            // Started stays set as long as somebody remains, so the next check outside the hours
            // comes back here and no second cast is brought meanwhile.
            empty = false;
            continue;
        }
        sendAway(one);
        one = nullptr;
    }
    TownMemory::now().FreeMemoryFlag = true;
    if (!empty) return;
    setEnabled(false);
    Guests.clear();
    // Gives back what announce and CharacterShow asked for.
    for (auto& one : Cast) putBack(one);
    close();
    Started = false;
}

Ref<Object> TimedEvent::guest(const std::string& who) const {
    for (size_t i = 0; i < Guests.size(); i++)
        if (Cast[i].Who == who) return Guests[i];
    return {};
}

// ---- Who gets the better of them ----

static bool isWon(TrophyID trophy) {
    // No trophy counts as won, so guests without one do not hold allWon back. Without a manager a
    // real trophy counts as not won.
    return trophy == TrophyID::None || (TrophyManager::Instance && TrophyManager::Instance->MissionCheck(trophy));
}

bool TimedEvent::allWon() const {
    return isWon(Trophy) && std::all_of(Cast.begin(), Cast.end(), [](auto& one) { return isWon(one.Trophy); });
}

// If two guests carry the same trophy, both must be knocked out. One who is gone does not stand in
// the way, but an empty list means nobody was beaten.
bool TimedEvent::isBeaten(TrophyID trophy) const {
    for (size_t i = 0; i < Guests.size(); i++)
        if (Cast[i].Trophy == trophy && Guests[i] && !knockedOut(Guests[i])) return false;
    return !Guests.empty();
}

void TimedEvent::award() {
    for (auto& one : Cast) {
        // The insert comes last, so a trophy is noted only once its guests are beaten. It succeeds
        // once per show, as CharacterShow empties the set.
        if (one.Trophy == TrophyID::None || !isBeaten(one.Trophy) || !beaten_.insert(one.Trophy).second) continue;
        TrophyManager::Instance->MissionClear(one.Trophy);
        start(makeUp(one.Trophy));
        onWon();
    }
}

Routine TimedEvent::makeUp(TrophyID trophy) {
    constexpr float breath = 4;
    co_await seconds(breath);
    // Guests may have left or the list may be empty after the wait, so both are looked at afresh.
    for (size_t i = 0; i < Guests.size(); i++)
        if (Guests[i] && Cast[i].Trophy == trophy) shakeHands(*Guests[i]);
}

/// Twice in 31 frames; each time another guest goes on to its next motion.
void TimedEvent::onStep() {
    if (FrameSlots::FrameCnt != slot_ && FrameSlots::FrameCnt != slot_ + 15) return;
    award();
    if (Guests.empty()) return;
    // With three guests, turn 7 is guest 1 in round 2, who is given motion number 3.
    int who = turn_ % static_cast<int>(Guests.size()), round = turn_ / static_cast<int>(Guests.size());
    if (Guests[static_cast<size_t>(who)]) playNext(Cast[static_cast<size_t>(who)], *Guests[static_cast<size_t>(who)], round + 1);
    turn_++;
}
