/*
 * Turns guest records into people for events and clears them away again. The setters check a
 * record as it is read. bring makes the body and gives it its side, strength, manners and
 * greeting; settle then seats it if it should sit and starts its first motion, and playNext starts
 * the later ones. At the end sendAway undoes the ties that others have with the body before
 * destroying it, and putBack restores the figure whose place the guest took.
 */
#include "events/event_guest.hpp"

#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "combat/hit_triggers.hpp"
#include "combat/respawner.hpp"
#include "combat/weapons.hpp"
#include "core/localize.hpp"
#include "npc/character_ai.hpp"
#include "npc/orders.hpp"
#include "npc/student_manager.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "people/person_bodies.hpp"
#include "platform/animation/clip.hpp"
#include "platform/content/records.hpp"
#include "platform/resources.hpp"
#include "save/save_game_manager.hpp"
#include "shapes/person_tables.hpp"
#include "talk/chat_change.hpp"
#include "talk/chat_event.hpp"
#include "town/town_music.hpp"
#include "town/town_places.hpp"

static const RegisterRecord<EventGuest> record([](Fields<EventGuest>& it) {
    it.property("Who", &EventGuest::body, &EventGuest::setBody);
    it.field("Name", &EventGuest::Name);
    it.field("At", &EventGuest::At);
    it.field("Turn", &EventGuest::Turn);
    it.property("Hair", &EventGuest::hair, &EventGuest::setHair);
    it.field("HairColour", &EventGuest::HairColour);
    it.field("Dress", &EventGuest::Dress);
    it.field("Sits", &EventGuest::Sits);
    it.property("Plays", &EventGuest::motions, &EventGuest::setMotions);
    it.field("Says", &EventGuest::Says);
    it.field("Trophy", &EventGuest::Trophy);
    it.field("Peaceful", &EventGuest::Peaceful);
    it.field("Trusts", &EventGuest::Trusts);
    it.field("Guards", &EventGuest::Guards);
    it.field("Always", &EventGuest::Always);
    it.field("Gentle", &EventGuest::Gentle);
    it.field("Figure", &EventGuest::Figure);
});
static const Register<Onlooker> onlooker("Onlooker");

void EventGuest::setBody(std::string path) {
    // A body is either an outfit of the person tables or the path of a resource. Anything else
    // fails here, while the record is read, and not when the guest should appear.
    if (!tailor::Tables::read().outfits.contains(path) && !Resources::exists(path)) throw std::invalid_argument("nobody has the body \"" + path + "\"");
    Who = std::move(path);
}

void EventGuest::setHair(std::string name) {
    if (!name.empty() && !tailor::Tables::read().hair.contains(name)) throw std::invalid_argument("there is no hair \"" + name + "\"");
    Hair = std::move(name);
}

void EventGuest::setMotions(std::vector<std::string> names) {
    // Each name is looked up before any is stored; the result itself is not needed.
    for (auto& name : names) motionNamed(name);
    Plays = std::move(names);
}

namespace {
/// How much a kind of opponent can take, and gives.
struct Stamina {
    std::string who;
    float       health = 100, blow = 1;

    static const std::vector<Stamina>& all() {
        static const auto rows = recordsIn<Stamina>("people/opponents.tsv");
        return rows;
    }
};
const RegisterRecord<Stamina> stamina([](Fields<Stamina>& it) {
    it.field("who", &Stamina::who);
    it.field("health", &Stamina::health);
    it.field("blow", &Stamina::blow);
});
// The rows are read once, at the first call, and kept. This makes that call at the start, before
// any fight needs them.
const ReadAtStart table([] { Stamina::all(); });
}

// ---- They come ----

static bool looksItsOwnWay(const EventGuest& guest) { return !guest.Hair.empty() || guest.HairColour.a > 0 || guest.Dress.a > 0; }

// Starts from what the outfit itself prescribes and replaces only what the guest states. A colour
// with alpha 0 counts as not stated.
static PersonLook lookOf(const EventGuest& guest) {
    auto look = PersonLook::wearing(guest.Who);
    if (!guest.Hair.empty()) look.hair = guest.Hair;
    if (guest.HairColour.a > 0) look.hairColour = guest.HairColour;
    if (guest.Dress.a > 0) look.colours["dress"] = guest.Dress;
    return look;
}

// For a body that is not an outfit the future is empty, so a caller has to ask valid() before
// waiting for it.
std::shared_future<PersonRef> sew(const EventGuest& guest) {
    return tailor::Tables::read().outfits.contains(guest.Who) ? makePersonLater(lookOf(guest)) : std::shared_future<PersonRef>();
}

void sewAhead(const std::vector<std::string>& bodies) {
    for (auto& who : bodies) {
        // This guest has nothing but a body, so what gets prepared is the outfit's plain look,
        // without anybody's own hair or colours.
        EventGuest guest;
        guest.Who = who;
        sew(guest);
    }
}

bool enemiesAreOff() {
    // Without a town or a parent for its enemies the answer is false: they count as on.
    auto enemies = TownPlaces::here() ? TownPlaces::now().CharacterEnemy : nullptr;
    return enemies && !enemies->active();
}

static void takeSide(Object& body, bool friendly) {
    body.setTag(friendly ? "Character 1" : "Enemy");
    body.setLayer(friendly ? "Player" : "Enemy");
}

// Meant for once per body, as the damage is multiplied and not set: a blow of 2 applied twice
// would make it 4 times as strong. A body without a row in the table or without Health keeps its
// values.
void giveStamina(const std::string& who, Object& body) {
    auto row = std::ranges::find(Stamina::all(), who, &Stamina::who);
    auto health = body.get<Health>();
    if (row == Stamina::all().end() || !health) return;
    health->m_MaxHealth = row->health;
    health->SetHealthAmount(row->health);
    for (auto& weapon : body.allInChildren<MeleeWeapon>(true)) weapon->m_DamageAmount *= row->blow;
}

/// Whoever is there to be beaten is up for it, but not against small children.
static void joinIn(const EventGuest& guest, Object& body) {
    // A trophy or guard duty makes anybody a fighter. Otherwise it takes a body from "Enemy/" that
    // is not peaceful: "Enemy/RedTaitsu" goes on from here, while a peaceful one without a trophy
    // leaves.
    if (guest.Trophy == TrophyID::None && !guest.Guards && (guest.Peaceful || !guest.Who.starts_with("Enemy/"))) return;
    giveStamina(guest.Who, body);
    if (auto who = body.get<CharacterStatus>()) who->Revenge = true;  // machines have no temper
    if (auto mind = body.get<CharacterAI>()) mind->WakeupON = false;  // beaten is beaten, until the event ends
    if (auto voice = body.get<ChatEvent>()) {
        voice->str_Damage = {"やるな！", "まだまだ！", "おっとっと！"};
        voice->str_Die = {"まいった！"};
    }
    // Comes after giveStamina, which would otherwise multiply this tiny damage by the blow of the
    // kind.
    if (auto fist = guest.Gentle ? body.inChildren<MeleeWeapon>(true) : nullptr) {
        fist->m_DamageAmount = 0.01f;
        fist->m_ImpactForce = fist->OriginalImpact = 0;
    }
    auto greeting = body.get<ChatChange>();
    if (!greeting) return;
    greeting->ForChild = true;
    greeting->strAisatuForChild = "小さい子は応援よろしく！";
}

// A figure with an EnemyReplaceTrigger remains visible while the body waits, switched off, to
// replace it. Any other figure is hidden at once and the body stands there instead.
static void takePlaceOf(Object& figure, Object& body) {
    auto sleeper = figure.get<EnemyReplaceTrigger>();
    if (sleeper) {
        sleeper->ReplaceEnemy = &body;
        sleeper->ON = true;
    }
    figure.setActive(sleeper.alive());
    body.setActive(!sleeper);
}

Ref<Object> bring(const EventGuest& guest) {
    Quat turn = Quat::angles({0, guest.Turn, 0});
    // Own hair or colours need a person assembled from the tables; everybody else is a plain copy
    // of the template.
    auto body = looksItsOwnWay(guest) ? makeSomebody(lookOf(guest), guest.At, turn, false) : copy(Resources::object(guest.Who), guest.At, turn);
    if (!guest.Name.empty()) body->get<CharacterStatus>()->Name = guest.Name;
    // Peaceful guests join the player's side only when FriendlyFire is on, and are tagged as
    // enemies otherwise.
    if (guest.Peaceful) takeSide(*body, SaveGameManager::FriendlyFire);
    // After the peaceful case, so that a guard ends up as an enemy even if the record says both.
    if (guest.Guards) {
        takeSide(*body, false);
        Orders::guard(*body);
    }
    joinIn(guest, *body);
    if (guest.Trusts) std::ranges::fill(body->get<CharacterStatus>()->Likability.items(), int16_t{20});
    auto school = StudentManager::Instance;
    // The tag alone would not do here, since peaceful guests may carry "Enemy" as well. They and
    // those marked Always stay outside the school's parent.
    if (body->tag() == "Enemy" && !guest.Peaceful && !guest.Always && school && school->EnemyParent) body->setParent(school->EnemyParent);
    if (auto voice = body->get<ChatEvent>(); voice && !guest.Says.empty()) voice->SetAisatu(guest.Says);
    if (guest.Figure) takePlaceOf(*guest.Figure, *body);
    return body;
}

Ref<Object> bring(const std::string& who, const Object& place) {
    EventGuest guest;
    guest.Who = who;
    guest.At = place.position();
    // Only the turn about the vertical axis is taken over, so a guest stands upright even at a
    // tilted place: angles of (10, 90, 0) give a turn of 90.
    guest.Turn = place.angles().y;
    return bring(guest);
}

// To be called after bring, with the body it returned.
void settle(const EventGuest& guest, Object& body) {
    auto mind = body.get<CharacterAI>();
    auto sit = body.get<Sit>();
    // The seat is looked for half a unit below the guest's place and within 0.1, so At has to lie
    // right above it: (2, 1, 3) searches around (2, 0.5, 3). If none is found the guest is not
    // seated, but still gets a motion.
    auto seat = guest.Sits && mind && sit ? mind->SitSearchCol(guest.At - Up * 0.5f, 0.1f, "Sit") : nullptr;
    if (seat) {
        body.get<CharacterStatus>()->MySeat = seat;
        // The ability has to know its seat before it is started below.
        sit->SetSitObject(seat);
        mind->SitFlag = true;
        mind->m_RigidbodyCC->TryStartAbility(sit);
    }
    playNext(guest, body, 0);
}

// ---- What they do ----

/// By somebody: a drummer is held by nothing but the place among the drums.
static bool isCarried(const Object& body) {
    auto held = body.get<HeldBody>();
    return held && std::ranges::any_of(held->by, [](auto& one) { return one.who && one.who->template get<CharacterStatus>(); });
}

// Free means idle or in an action, on its feet, not carried by a person, and with no pause from
// talking left. Only then may a motion be started without disturbing something else.
static bool isFree(const CharacterAI& who) {
    bool idle = who.isMoveMode == MoveMode::None || who.isMoveMode == MoveMode::Idle || who.isMoveMode == MoveMode::Action;
    return idle && who.enabled() && !knockedOut(who) && !isCarried(*who.object()) && who.StopTalkWait <= 0;
}

// A guest who is not free just misses this turn; nothing is queued, so the caller has to ask
// again.
void playNext(const EventGuest& guest, Object& body, int turn) {
    auto mind = body.get<CharacterAI>();
    if (guest.Plays.empty() || !body.active() || !mind || !isFree(*mind)) return;
    // Turns count up from 0 and wrap around: with 3 motions, turn 4 plays index 1.
    auto& motion = guest.Plays[static_cast<size_t>(turn) % guest.Plays.size()];
    if (mind->m_CharacterIK) mind->m_CharacterIK->setEnabled(false);
    // A sitting guest gets no base motion, only one for the upper body, so that the sitting pose
    // is not replaced.
    mind->Plays = mind->m_RigidbodyCC->play({.base = guest.Sits ? "" : motion, .upper = motion, .walks = true});
}

void shakeHands(Object& body) {
    auto voice = body.get<ChatEvent>();
    auto motor = body.get<RigidbodyCharacterController>();
    // The beaten one is brought back before laughing and speaking.
    if (knockedOut(body)) body.get<CharacterRespawner>()->SpawnThere();
    if (motor) motor->play({.upper = "laugh01", .walks = true, .once = true});
    if (!voice) return;
    constexpr float hearing = 15;
    voice->str_Aisatu = "あはは、いい勝負だった！";
    voice->Chat(Localize::FindChat(voice->str_Aisatu), hearing);
}

// ---- They go ----

static void letGo(const Object& body) {
    auto carrier = body.parent() ? body.parent()->inParents<Carry>(true) : nullptr;
    // A parent need not be a carrier, and a carrier may hold something else. Only the one who
    // carries this very body stops.
    if (carrier && carrier->m_CarryObject == &body) carrier->StopAbility(true);
}

void sendAway(Ref<Object> body) {
    if (!body) return;
    // From here on each tie is undone while the body still exists: the music's count of fighters,
    // the carrier, the seat, and the leader's list of defenders.
    if (TownMusic::here()) TownMusic::now().BattleCntAdd(body, false);
    letGo(*body);
    if (auto sit = body->get<Sit>(); sit && sit->IsActive()) sit->StopAbility(true);   // another one may sit there
    auto mind = body->get<CharacterAI>();
    if (auto leader = mind && mind->DefendCharacter ? mind->DefendCharacter->get<CharacterStatus>() : nullptr) leader->RemoveDefenderChara(body);
    body->setActive(false);
    body->destroy();
}

// The counterpart of takePlaceOf: the figure is shown again, and its trigger, if it has one, is
// reset for the next time.
void putBack(const EventGuest& guest) {
    if (!guest.Figure) return;
    guest.Figure->setActive(true);
    if (auto sleeper = guest.Figure->get<EnemyReplaceTrigger>()) sleeper->Reset();
}
