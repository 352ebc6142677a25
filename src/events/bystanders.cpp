/*
 * Puts people at fixed places while the player is near and takes them away again. Bystanders goes
 * round its list, a few places in a step, and lookAfter lets a place's person come, go or carry
 * on. A place has a Body as long as its person is there: come makes it and starts arrive, which
 * finishes the job a frame later, and go gives it up. The choice of who comes looks at all places
 * in the list, so that nobody is about twice through them.
 */
#include "events/bystanders.hpp"

#include "combat/condition.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "people/abilities/generic_anime.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/animation/clip.hpp"
#include "platform/content/table.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/roof.hpp"
#include "platform/world.hpp"
#include "talk/chat_event.hpp"
#include "talk/sayings.hpp"
#include "things/desk_obj_type.hpp"
#include "town/town_camera.hpp"
#include "town/town_hours.hpp"
#include "town/town_player.hpp"
#include "vehicles/vehicle_base_controller.hpp"

#include <algorithm>

static const Register<Bystander> type("Bystander", [](Fields<Bystander>& it) {
    it.field("Who", &Bystander::Who);
    it.field("Near", &Bystander::Near);
    it.field("Sits", &Bystander::Sits);
    it.field("Says", &Bystander::Says);
    it.field("Where", &Bystander::Where);
    it.field("Holds", &Bystander::Holds);
    it.field("HoldsLeft", &Bystander::HoldsLeft);
    it.field("Does", &Bystander::Does);
    it.field("Walks", &Bystander::Walks);
    it.field("Day", &Bystander::Day);
    it.property("Hours", &Bystander::hours, &Bystander::setHours);
});
static const Register<Bystanders> managerType("Bystanders");

// ---- One of them ----

void Bystander::setHours(std::string hours) {
    // Read before anything is stored, so that bad hours throw and leave the old ones in force.
    auto read = HoursOfDay::read(hours.c_str());
    if (!read) throw std::invalid_argument("hours are like 07:30-17:00");
    span_ = *read;
    hours_ = std::move(hours);
}

// fellOn_ holds the day of a knock-out, so the place stays empty until the clock has another day.
// Rain matters just for seats, with the roof looked for from a metre above them.
bool Bystander::isDue() const {
    auto& clock = TownHours::now();
    bool  wet = Sits && Sayings::isWeather("rain") && !underRoof(object()->position() + Up);
    return fellOn_ != clock.day && span_.holds(clock.GameTime) && !wet;
}

/// The table says it to half a metre; floors change.
static Vec3 onFloor(Vec3 at) {
    constexpr float high = .5f, deep = 3;
    RayHit floor;
    // The ray starts half a metre above and is 3 m long, so it finds floors down to 2.5 m below;
    // with none, the place stays as it is.
    return Physics::ray(at + Up * high, -Up, &floor, deep) ? floor.point : at;
}

EventGuest Bystander::guest() const {
    EventGuest guest;
    guest.Who = "Cast/" + std::to_string(Is);
    guest.At = Sits ? object()->position() : onFloor(object()->position());
    guest.Turn = object()->angles().y;
    guest.Sits = Sits;
    guest.Plays = Does;
    guest.Says = Says;
    return guest;
}

void Bystander::come(int who) {
    // guest() names the person by Is, so this comes first.
    Is = who;
    Body = bring(guest());
    Body->setParent(object()->parent());               // who wants no passers-by is spared them, too
    if (auto voice = Body->get<ChatEvent>(); voice && Says.empty()) voice->Where = Where;
    if (!Walks.empty()) {
        auto mind = Body->get<CharacterAI>();
        mind->Patrol = true;
        mind->PatrolPoint = Walks;
        mind->isMoveMode = MoveMode::Goto;
    }
    if (Day != SpecialAITimetable::None) {
        auto day = Body->add<CharacterAI_Time>();
        day->LoadAITimetype_OnStart = Day;
        Body->get<CharacterAI>()->m_CharacterAI_Time = day;
    }
    turn_ = 0;
    start(arrive());
}

Routine Bystander::arrive() {
    co_await nextFrame();
    // The body may have been sent away during that frame.
    if (!Body) co_return;
    if (Sits) settle(guest(), *Body);
    auto mind = Body->get<CharacterAI>();
    constexpr float plays = 1, on = .1f;               // metres
    auto  instrument = Sits ? Ref<VehicleBaseController>() : mind->SearchVehicleCol(guest().At, plays);
    // Without an instrument the distance counts as 1 m, and both tests below fail. One at half a
    // metre is merely kept for this body; below .1 m the body is also held and put in its place.
    float away = instrument ? distance(instrument->object()->position(), guest().At) : plays;
    if (away < plays) instrument->RidingCharacter = Body;              // nobody else steps into them
    if (away < on) {                                   // a drummer sits among the drums
        holdBody(*Body, object(), {.pushed = false});
        Body->setPosition(guest().At);
    }
    auto [right, left] = hands();
    bool onStrap = right.ends_with("Equip");           // a guitar leaves both hands free
    if (onStrap) mind->MakeObjLowerBody(right);
    else if (!right.empty()) mind->MakeObjHandR(right);
    if (!left.empty()) mind->MakeObjHandL(left);
}

/// What hands need for a motion: none reads, writes or drinks out of thin air.
static std::map<std::string, Bystander::Hands> readHands() {
    std::map<std::string, Bystander::Hands> all;
    Table::plain(CONTENT_FOLDER "/town/in_hand.tsv").each(1, [&](auto& row) {
        for (size_t hand : {1u, 2u})
            if (!row[hand].empty()) enumNamed<DeskObjType>(row[hand]);
        all[motionNamed(row[0])] = {row[1], row[2]};
    });
    return all;
}

// Things of its own win as a pair: with just Holds set, the left hand stays empty even if a motion
// would need something there. Otherwise the first motion the table knows decides for both hands.
Bystander::Hands Bystander::hands() const {
    static const auto needed = readHands();
    if (Holds.empty() && HoldsLeft.empty())
        for (auto& motion : Does)
            if (auto it = needed.find(motion); it != needed.end()) return it->second;
    return {Holds, HoldsLeft};
}

void Bystander::go() {
    // Asked while the body is still there; afterwards Body is empty and the place is free for
    // whoever comes next.
    if (knockedOut(Body)) fellOn_ = TownHours::now().day;
    letGoOfBody(*Body, *object());
    sendAway(std::exchange(Body, {}));
}

void Bystander::carryOn() {
    constexpr float often = 8;                         // seconds from motion to motion
    auto  motor = Body->get<RigidbodyCharacterController>();
    // Whoever fights or flees must not stay held in place.
    if (auto mind = Body->get<CharacterAI>(); mind->isAttacker() || mind->isMoveMode == MoveMode::Runaway) letGoOfBody(*Body, *object());
    float now = static_cast<float>(Time::now());
    bool  still = motor && motor->m_GenericAnime && motor->m_GenericAnime->IsActive();
    // A single motion is left alone while it plays; of several, the next is due after 8 seconds.
    // One that has been broken off is followed at once.
    if (Does.empty() || (still && (Does.size() == 1 || now < nextMotion_))) return;
    nextMotion_ = now + often;
    playNext(guest(), *Body, turn_++);
}

// ---- All of them ----

void Bystanders::onStart() {
    for (auto& one : object()->allInChildren<Bystander>(true)) all_.push_back(one);
}

/// All have their turn several times a second.
void Bystanders::onStep() {
    constexpr size_t frames = 8;
    constexpr float  pause = .08f;                     // seconds: a new body costs some milliseconds
    float now = static_cast<float>(Time::now());
    if (!TownPlayer::here() || now < nextComes_) return;
    std::erase_if(all_, [](auto& one) { return !one; });
    // With 100 places up to 13 are looked at in a step, so a round in which nobody comes takes 8
    // steps; even the shortest list gets one look.
    for (size_t i = 0; i <= all_.size() / frames && next_ < all_.size(); i++)
        if (lookAfter(*all_[next_++])) {
            nextComes_ = now + pause;
            break;
        }
    if (next_ >= all_.size()) next_ = 0;
}

bool Bystanders::inSight(Vec3 at) {
    constexpr float far = 40;
    auto camera = TownCamera::now().mainCamera;
    if (!camera) return false;
    Vec3 away = at - camera->object()->position();
    // Half the world before the camera counts, not just the picture, and walls hide nothing.
    return length(away) < far && dot(away, camera->object()->forward()) > 0;
}

int Bystanders::whoComes(const Bystander& place) const {
    auto isAbout = [this](int who) { return std::ranges::any_of(all_, [&](auto& one) { return one->Body && one->Is == who; }); };
    // With next_ at 5 and three in Who, the order is index 2, 0, 1.
    for (size_t i = 0; i < place.Who.size(); i++)      // not always the first: else one meets the same few everywhere
        if (int who = place.Who[(next_ + i) % place.Who.size()]; !isAbout(who)) return who;
    return 0;
}

/// Metres to the player. Who is in a room counts as far for whoever is on another floor.
static float awayFrom(const Bystander& one, Vec3 at) {
    constexpr float room = 30, storey = 2.5f;
    Vec3 away = at - TownPlayer::now().cPos;
    return one.Near < room && std::abs(away.y) > storey ? 1e9f : length(away);
}

bool Bystanders::lookAfter(Bystander& one) {
    constexpr float hidden = 10;                       // metres further than they come from, and nearer than they go at
    Vec3  at = one.Body ? one.Body->position() : one.object()->position();
    float away = awayFrom(one, at);
    if (one.Body) {
        // With a Near of 50 they come below 50 and go above 60, so nobody flickers at the border.
        // When their hour is over they go sooner: from 10 m on, once out of sight.
        if (away > one.Near + hidden || (!one.isDue() && away > hidden && !inSight(at))) one.go();
        else one.carryOn();
        return false;
    }
    bool near = away < one.Near, comes = near && one.isDue() && (one.Expected || !inSight(at));
    int   who = comes ? whoComes(one) : 0;
    // Stays true while the player is beyond Near, so the first look after an approach may bring
    // somebody in plain sight; later looks need the place out of sight.
    one.Expected = !near;
    if (who) one.come(who);
    return who;
}
