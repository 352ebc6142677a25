#include "npc/turns.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "npc/fight_side.hpp"
#include "npc/orders.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"

static const Register<Turns> type("Turns");

Ref<Turns> Turns::of(Object& opponent) {
    if (opponent.tag() != "Player") return {};
    auto turns = opponent.get<Turns>();
    return turns ? turns : opponent.add<Turns>();
}

static bool fights(const CharacterAI& who, const Object& opponent) { return who.isAttacker() && who.GetAttacker() == &opponent && !knockedOut(who); }
static float between(const CharacterAI& who, const Object& opponent) { return distance(who.object()->position(), opponent.position()); }
static bool shootsFromAfar(const CharacterAI& who) { return who.isSniper || who.isSnipePlayer; }

// ---- Whose turn ----

bool Turns::goesOn() const { return forward_ && forward_->object()->active() && fights(*forward_, *object()); }

Ref<CharacterAI> Turns::inFront(const Object& opponent) {
    auto turns = opponent.get<Turns>();
    return turns && turns->goesOn() ? turns->forward_ : nullptr;
}

bool Turns::mayStrike(CharacterAI& who, Object& opponent) {
    constexpr double breath = 0.8, patience = 10;      // seconds: one sees who comes next
    constexpr float  close = 3;                        // metres
    auto turns = of(opponent);
    if (!turns) return true;
    bool stuck = turns->forward_ != &who && Time::now() - turns->since_ > patience;             // whoever does not get there lets another one try
    if (turns->forward_ && (stuck || turns->isOvertakenBy(who) || !turns->goesOn())) turns->stepBack(breath);
    if (turns->rests(who)) return false;
    if (!turns->forward_ && Time::now() >= turns->next_ && turns->isNext(who)) turns->comeForward(who);
    if (turns->forward_ != &who) return false;
    if (between(who, opponent) < close) turns->since_ = Time::now();
    return true;
}

/// Whoever has sat down is left alone until they strike, and by those who shoot from afar for a few steps.
bool Turns::rests(const CharacterAI& who) {
    constexpr double steps = 8;                        // seconds
    if (isDown(*object())) {
        rests_ = true;
        fell_ = Time::now();
    }
    return rests_ && (!shootsFromAfar(who) || Time::now() - fell_ < steps);
}

/// The nearest one, and another than before while there are others.
bool Turns::isNext(const CharacterAI& who) const {
    constexpr float behindAll = 1000;
    auto away = [&](const CharacterAI& one) { return between(one, *object()) + (last_ == &one ? behindAll : 0); };
    float own = away(who);
    return std::ranges::none_of(World::all<CharacterAI>(), [&](auto& one) { return one != &who && fights(*one, *object()) && !isDown(*one) && away(*one) < own; });
}

/// Whoever is still on the way there lets those go first who are there already.
bool Turns::isOvertakenBy(const CharacterAI& who) const {
    constexpr float there = 12;                        // metres
    return !shootsFromAfar(*forward_) && between(*forward_, *object()) > there && between(who, *object()) < there;
}

void Turns::comeForward(CharacterAI& who) {
    constexpr float hearing = 12;
    forward_ = &who;
    since_ = begun_ = Time::now();
    who.Plays.end();
    if (last_ && last_ != &who && who.m_chatEvent) who.m_chatEvent->Chat(Localize::FindChat("つぎの相手は、こっちだ！"), hearing, -1, 0, true);
}

void Turns::stepBack(double breath) {
    last_ = std::exchange(forward_, nullptr);
    next_ = Time::now() + breath;
}

void Turns::isStruck(CharacterAI& who, Object& by) {
    auto turns = of(by);
    if (!turns) return;
    turns->rests_ = false;
    if (turns->forward_ != &who) turns->comeForward(who);
}

void Turns::hasShot(const CharacterAI& who, Object& at) {
    constexpr double reloads = 2.5;                    // seconds
    auto turns = of(at);
    if (turns && turns->forward_ == &who) turns->stepBack(reloads);
}

// ---- The others ----

/// They clap for both, and run away from nobody: arms that throw a hammer up would look like the next blow. Whoever only joined in
/// because somebody cried for help goes back to their day when nothing happens.
void Turns::watch(CharacterAI& who, const Object& opponent) {
    constexpr float  near = 12, room = 3.2f;           // metres
    constexpr double nothingHappens = 12, makesRoom = 2.5;             // seconds
    auto turns = opponent.get<Turns>();
    if (turns && turns->rests_ && Time::now() - turns->fell_ > nothingHappens && !who.object()->get<Orders>()) return Orders::backToDay(*who.object());
    bool clears = turns && Time::now() - turns->begun_ < makesRoom;
    FightSide::makeRoom(who, opponent, clears ? room : 0);
    auto motor = who.m_RigidbodyCC;
    bool busy = !motor || !who.m_GenericAnime || who.m_GenericAnime->IsActive() || (who.m_Agent && who.m_Agent->hasPath());
    if (busy || between(who, opponent) > near) return;
    motor->SetRotation(Quat::looking(flat(opponent.position() - who.object()->position())));
    if (Chance::range(0, 6) == 0) who.Plays = motor->play({.upper = Chance::range(0, 2) ? "applause01_boy" : "thumsup", .keepsItem = true, .once = true});
}
