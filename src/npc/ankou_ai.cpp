#include "npc/ankou_ai.hpp"

#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "events/school_events.hpp"
#include "people/guest.hpp"
#include "platform/events.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_places.hpp"

static const Register<AnkouAI> type("AnkouAI", [](Fields<AnkouAI>& it) {
    it.field("Target", &AnkouAI::Target);
    it.field("MoveSpeed", &AnkouAI::MoveSpeed);
    it.handler("JumpStart", &AnkouAI::JumpStart);
    it.handler("JumpLand", &AnkouAI::JumpLand);
});

static float squared(Vec3 way) { return dot(way, way); }

void AnkouAI::onWake() {
    m_Animator = object()->get<Animator>();
    m_Rigidbody = object()->get<Body>();
    m_BoxCollider = object()->get<BoxCollider>();
    m_SphereCollider = object()->get<SphereCollider>();
    m_CapsuleCollider = object()->get<CapsuleCollider>();
    m_Health = object()->get<Health>();
    m_DefaultParent = object()->parent();
    board_ = object()->localPosition();
    Started = true;
}

void AnkouAI::play(AnkouState state) {
    m_AnimState = state;
    if (m_Animator) m_Animator->setInt("State", static_cast<int>(state));
}

// ---- Somebody comes near ----

void AnkouAI::onTriggerEnter(const Contact& who) {
    if (DieStarted || isMode == AnkouMoveMode::EatHead || BiteCooldown > 0) return;
    if (who.other && who.other->isTrigger()) return;   // how far somebody hears reaches to the next floor
    auto& person = who.otherObject;
    if (!isSomebody(*person) || person->tag() == "Enemy") return;
    if (knockedOut(person)) return;
    Target = person;
    auto body = person->get<Animator>();
    Head_T = body ? body->bone(HeadBone) : nullptr;
    isMode = AnkouMoveMode::Chase;
    RigidbodyON();
    BiteCooldown = 1;
}

void AnkouAI::RigidbodyON() {
    meetVictim(true);
    object()->setParent(m_DefaultParent);
    if (m_Rigidbody->freeze() == Body::All) m_Rigidbody->setFreeze(Body::Rotation);
    m_Rigidbody->setUsesGravity(true);
    m_Rigidbody->setKinematic(false);
    if (m_CapsuleCollider) m_CapsuleCollider->setEnabled(false);
    if (m_BoxCollider) m_BoxCollider->setTrigger(false);
}

// ---- After them, in the school building ----

void AnkouAI::onPhysicsStep() {
    if (knockedOut(*object())) return die();
    BiteCooldown -= Time::step();
    if (!Target) return;
    bool left = TownPlaces::here() && TownPlaces::now().m_CharaPlace != CharaPlace::SchoolIn;      // it stays at school
    if (isMode == AnkouMoveMode::EatHead && ((hangsOn_ -= Time::step()) <= 0 || left)) return letGo();
    if (object()->localPosition().y < -10) {           // through the floor
        auto at = object()->localPosition();
        object()->setLocalPosition({at.x, 1, at.z});
    }
    if (!TownPlaces::here() || left) return;

    // Each sees the mode that the one before has left.
    const Object& head = Head_T ? *Head_T : *Target;
    if (isMode == AnkouMoveMode::Rotate) turn();
    if (isMode == AnkouMoveMode::Chase) chase();
    if (isMode == AnkouMoveMode::JumpReady) {
        isMode = AnkouMoveMode::None;
        play(AnkouState::JumpReady);
    }
    if (isMode == AnkouMoveMode::Jumping) {
        swimTo(head, MoveSpeed * 30);
        tryBite(false);
    }
    if (isMode == AnkouMoveMode::EatHead) {
        if (m_BoxCollider && !m_BoxCollider->isTrigger()) tryBite(true);
        object()->setLocalPose({-0.002f, 0.195f, -0.08f}, Quat::angles(100.2f, 0, 0));
    }
}

void AnkouAI::turn() {
    play(AnkouState::Walk);
    object()->setRotation(Quat::around(Up, -5) * object()->rotation());
    if (turnBetween(object()->angles().y, Target->angles().y) >= -0.2f) return;
    logInformation("RotateToTargetRotation Complite " + name());
    isMode = AnkouMoveMode::None;
    object()->events().raise("OnAllowGameplayInput", {false});
    chaseOrJump();
}

void AnkouAI::chase() {
    play(AnkouState::Walk);
    swimTo(*Target, MoveSpeed * 2);
    chaseOrJump();
}

void AnkouAI::swimTo(const Object& goal, float speed) {
    object()->setPosition(moveTowards(object()->position(), goal.position(), Time::step() * speed));
    object()->lookAt(Target->position());
}

void AnkouAI::chaseOrJump() {
    isMode = squared(Target->position() - object()->position()) > 2 ? AnkouMoveMode::Chase : AnkouMoveMode::JumpReady;
}

void AnkouAI::JumpStart() {
    isMode = AnkouMoveMode::Jumping;
    play(AnkouState::Jump);
}

void AnkouAI::JumpLand() { tryBite(true); }

void AnkouAI::tryBite(bool chaseAgain) {
    auto head = Head_T ? Head_T : Target;
    if (!head || squared(head->position() - object()->position()) >= 0.5f) {
        if (chaseAgain) isMode = AnkouMoveMode::Chase;
        return;
    }
    object()->setParent(head);
    meetVictim(false);
    m_Rigidbody->setKinematic(true);
    m_Rigidbody->setFreeze(Body::All);
    if (m_BoxCollider) m_BoxCollider->setTrigger(true);
    if (m_SphereCollider) m_SphereCollider->setEnabled(false);
    if (m_CapsuleCollider) m_CapsuleCollider->setEnabled(true);
    isMode = AnkouMoveMode::EatHead;
    play(AnkouState::EatHead);
    hangsOn_ = 15;
}

/// On somebody's head it is inside their own body, and would drag them through walls.
void AnkouAI::meetVictim(bool on) {
    if (!m_CapsuleCollider || !Target) return;
    for (auto& part : Target->allInChildren<Collider>(true)) m_CapsuleCollider->ignore(part, !on);
}

/// It has had enough of this one, and drops to the floor.
void AnkouAI::letGo() {
    constexpr float rests = 10;
    RigidbodyON();
    if (m_SphereCollider) m_SphereCollider->setEnabled(true);
    object()->setAngles({0, object()->angles().y, 0});
    isMode = AnkouMoveMode::None;
    play(AnkouState::Idle);
    Target = Head_T = nullptr;
    BiteCooldown = rests;
    bool astray = TownPlaces::here() && TownPlaces::now().NowPlace(object()->position(), false, false) != CharaPlace::SchoolIn;
    if (astray) object()->setLocalPose(board_, {});    // who left the school with it does not keep it
}

// ---- Its end, and the next lesson ----

void AnkouAI::die() {
    if (!DieStarted) {
        DieStarted = true;
        if (auto lesson = KateikaManager::Instance) lesson->CheckClear(object());
        RigidbodyON();
    }
    if (!m_Animator || !m_Animator->enabled()) return;
    DieTimer += Time::step();
    if (DieTimer <= 0.5f) return;
    m_Animator->setEnabled(false);
    object()->setLocalAngles({0, object()->localAngles().y, 180});     // belly up
    m_Rigidbody->push(Up * 20);
}

void AnkouAI::ResetDeath() {
    DieStarted = false;
    DieTimer = 0;
    if (m_Animator) m_Animator->setEnabled(true);
    play(AnkouState::Walk);
    m_Rigidbody->setFreeze(Body::None);
}
