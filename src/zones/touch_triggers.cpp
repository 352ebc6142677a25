/*
 * Small components that answer a touch, a step, a timer or being seen, mostly by changing the
 * body, size or collider of whatever is involved. Each stands on its own except the mists, where
 * MistTrigger decides who is affected and when, and the derived classes supply only Change.
 * ColSizeChangeTrigger and MistTrigger also remember their guests, the one to undo its change, the
 * other not to repeat it.
 */
#include "zones/touch_triggers.hpp"

#include "events/missions.hpp"
#include "inventory/trophy_manager.hpp"
#include "npc/alarms.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "save/save_game_manager.hpp"
#include "town/town_music.hpp"
#include "town/town_player.hpp"

static const Register<AddForceTrigger> force("AddForceTrigger", [](Fields<AddForceTrigger>& it) {
    it.field("Tags", &AddForceTrigger::Tags);
    it.field("Force", &AddForceTrigger::Force);
});
static const Register<AddScale> growth("AddScale", [](Fields<AddScale>& it) {
    it.field("MaxSize", &AddScale::MaxSize);
    it.field("Speed", &AddScale::Speed);
});
static const Register<ColliderToFrictionLess> smooth("ColliderToFrictionLess");
static const Register<AddToruku> seesaw("AddToruku", [](Fields<AddToruku>& it) { it.handler("AddTorque", &AddToruku::AddTorque); });
static const Register<ColSizeChangeTrigger> hole("ColSizeChangeTrigger");
static const Register<CollisionChange> setDown("CollisionChange", [](Fields<CollisionChange>& it) {
    it.field("changeTime", &CollisionChange::changeTime);
    it.field("KinematicOFF", &CollisionChange::KinematicOFF);
    // The same name is given to later and cancel below, so rename them together.
    it.handler("EndDetection", &CollisionChange::EndDetection);
});
static const Register<ColliderONAfterEnableInvoke> soonSolid("ColliderONAfterEnableInvoke", [](Fields<ColliderONAfterEnableInvoke>& it) {
    it.field("startTime", &ColliderONAfterEnableInvoke::startTime);
    it.handler("ColliderONInvoke", &ColliderONAfterEnableInvoke::ColliderONInvoke);
});
static const Register<OnCollisionParent> floorType("OnCollisionParent");
static const Register<SmallTrigger> smaller("SmallTrigger");
static const Register<BigFaceTrigger> bigHeads("BigFaceTrigger");
static const Register<CalmdownMist>   calms("CalmdownMist");
static const Register<ScrubWalkON> scrub("ScrubWalkON");
static const Register<OnigokoTrigger> tag("OnigokoTrigger");
static const Register<IsRenderedWeaponDelete> owned("IsRenderedWeaponDelete");
static const Register<SwimUnActive> ashore("SwimUnActive");

/// Nobody flies the higher the faster they came: what already moves that way counts in.
void AddForceTrigger::onTriggerEnter(const Contact& guest) {
    if (!guest.otherBody || std::find(Tags.begin(), Tags.end(), guest.otherObject->tag()) == Tags.end()) return;
    Vec3  way = normalised(Force);
    // Only the missing speed is added. A force of 600 over a step of 0.02 s on 60 kg makes 0.2: a
    // guest already moving at 0.15 gets 0.05, one coming at -1 gets 1.2, and a faster one is left
    // alone.
    float thrown = length(Force) * Time::physicsStep() / guest.otherBody->mass(), already = dot(guest.otherBody->velocity(), way);
    if (already < thrown) guest.otherBody->push(way * (thrown - already), Body::Push::VelocityChange);
}

void AddScale::onStep() {
    // Only x is compared, and before growing, so the last step may go slightly past MaxSize. All
    // axes gain the same amount.
    if (object()->localScale().x < MaxSize) object()->setLocalScale(object()->localScale() + Ones * (Speed * Time::step()));
}

// The other collider keeps the material after they part; nothing here gives the old one back.
void ColliderToFrictionLess::onCollisionEnter(const Contact& other) {
    if (other.own && other.other) other.other->setMaterial(other.own->material());
}

// ---- What bodies do ----

void AddToruku::AddTorque(float strength) {
    if (auto board = object()->get<Body>()) board->spin(object()->forward() * strength);
}

// Only solid colliders of guests scaled to 0.2 or less in height count, and only if a capsule is
// on the same object.
static Ref<CapsuleCollider> shrunken(const Contact& guest) {
    constexpr float small = 0.2f;
    bool fits = guest.other && !guest.other->isTrigger() && guest.other->object()->localScale().y <= small;
    return fits ? guest.other->object()->get<CapsuleCollider>() : nullptr;
}

/// Most shrink right before the hole.
void ColSizeChangeTrigger::onTriggerStay(const Contact& guest) {
    constexpr float narrow = 0.3f;
    auto body = shrunken(guest);
    // Also keeps the stored radius right, since this runs again and again. A radius of 0.5 is
    // stored and set to 0.3; the next call ends here instead of storing 0.3.
    if (!body || body->radius() <= narrow) return;
    before_[body->object()->id()] = body->radius();
    body->setRadius(narrow);
}

/// Also whoever has grown in there.
void ColSizeChangeTrigger::onTriggerLeave(const Contact& guest) {
    auto was = guest.other ? before_.find(guest.other->object()->id()) : before_.end();
    if (was == before_.end()) return;
    if (auto body = guest.other->object()->get<CapsuleCollider>()) body->setRadius(was->second);
    before_.erase(was);
}

// Two modes share one timer: either the body stops being kinematic after changeTime, or it detects
// continuously until then.
void CollisionChange::onStart() {
    if (KinematicOFF) later("EndDetection", changeTime);
    else ChangeDetection(true);
}

void CollisionChange::ChangeDetection(bool on) {
    if (auto body = object()->get<Body>()) body->setDetectsContinuously(on);
    // A timer still running from an earlier call would end the new period too soon.
    cancel("EndDetection");
    if (on) later("EndDetection", changeTime);
}

void CollisionChange::EndDetection() {
    // Switching off sets no new timer, so this does not go round in circles.
    if (!KinematicOFF) ChangeDetection(false);
    else if (auto body = object()->get<Body>()) body->setKinematic(false);
}

void ColliderONAfterEnableInvoke::ColliderONInvoke() {
    if (auto own = object()->get<Collider>()) own->setEnabled(true);
}

// ---- A moving floor ----

static Ref<CharacterStatus> playerOf(const Contact& rider) {
    return rider.otherObject && rider.otherObject->tag() == "Player" ? rider.otherObject->get<CharacterStatus>() : nullptr;
}

// As a child of the floor the player is carried along with it.
void OnCollisionParent::onCollisionEnter(const Contact& rider) {
    if (playerOf(rider)) rider.otherObject->setParent(object());
}
// Asks for the parent and not for the tag, so whoever has been given another parent meanwhile is
// left alone. The way back leads to DefaultParent, not to the parent before boarding.
void OnCollisionParent::onCollisionLeave(const Contact& rider) {
    bool aboard = rider.otherObject && rider.otherObject->parent() == object();            // whoever is the player by now
    if (auto who = aboard ? rider.otherObject->get<CharacterStatus>() : nullptr) rider.otherObject->setParent(who->DefaultParent);
}

// ---- Mists ----

void MistTrigger::onTriggerEnter(const Contact& guest) {
    constexpr float lasts = 7;
    // The first touch of any kind, even by the player, starts the mist and its seven seconds;
    // later ones do not prolong it.
    if (!std::exchange(spreads_, true)) {
        if (auto mist = object()->get<Particles>()) mist->play();
        object()->destroy(lasts);
    }
    bool somebody = guest.other && !guest.other->isTrigger() && guest.otherObject && guest.otherObject->tag() != "Player";
    auto who = somebody ? guest.otherObject->get<CharacterStatus>() : nullptr;
    // Someone with several colliders, or who comes back in, is changed only once by the same mist.
    if (!who || std::find(done_.begin(), done_.end(), guest.otherObject) != done_.end()) return;
    done_.push_back(guest.otherObject);
    Change(*who);
}

void SmallTrigger::Change(CharacterStatus& who) { who.ChangeSizeSmall(); }
void BigFaceTrigger::Change(CharacterStatus& who) { who.BigFaceStart(); }
// Only "Character 1" with an AI is calmed, but the music is checked for anyone the mist reaches,
// and after the calming.
void CalmdownMist::Change(CharacterStatus& who) {
    if (who.m_CharacterAI && who.object()->tag() == "Character 1") CalmdownTrigger::Calm(*who.m_CharacterAI);
    if (TownMusic::here()) TownMusic::now().BattleCheckBGM();
}

// ---- Missions ----

void ScrubWalkON::onTriggerEnter(const Contact& guest) {
    if (auto scrubs = ScrubManager::Instance; scrubs && isPlayer(guest)) scrubs->ScrubFridgeWalk();
}

void OnigokoTrigger::onTriggerEnter(const Contact& guest) {
    auto game = KinkaiManager::Instance;
    auto trophies = TrophyManager::Instance;
    // Without a trophy manager the game counts as not running and may start.
    if (game && isPlayer(guest) && !(trophies && trophies->OnigokoRunning)) game->StartMakeObj();
}

void IsRenderedWeaponDelete::onSeen() {
    auto saved = SaveGameManager::Instance;
    auto town = TownPlayer::here();
    // An entry of 0 or more for the current character hides the object; a negative one leaves it.
    if (saved && town && saved->HasRocketLauncher[static_cast<size_t>(town->m_CharaNum)] >= 0) object()->setActive(false);
}

// ---- Water ----

void SwimUnActive::onTriggerEnter(const Contact& swimmer) {
    // Swimmers are stopped only while they actually swim; other guests pass unchanged.
    auto swim = swimmer.otherObject ? swimmer.otherObject->get<Swim>() : nullptr;
    if (swim && swim->IsActive()) swim->StopAbility(true);
}
