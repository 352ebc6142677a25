#include "npc/ga_ai.hpp"

#include "combat/condition.hpp"
#include "combat/health.hpp"
#include "platform/events.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

using M = GaAI_Conveni;
static const Register<M> type("GaAI_Conveni", [](Fields<M>& it) {
    it.field("WingObj", &M::WingObj);
    it.field("LegObj", &M::LegObj);
    it.field("speed", &M::speed);
    it.handler("RigidbodyON", &M::RigidbodyON);
    it.handler("DamageFall", &M::DamageFall);
});

void M::onWake() {
    m_Health = object()->get<Health>();
    m_Rigidbody = object()->get<Body>();
    object()->events().listen("OnHealthDamageDetails", this, "DamageFall");
    DecideOffset = static_cast<float>(Chance::range(0, 10));           // they do not all set off together
}

void M::onStep() {
    if (knockedOut(*object())) return fall();
    DecideTimer += Time::step();
    if (DecideTimer + DecideOffset > 5) decide();
    if (isMoveMode == MoveMode::Stop) {
        WingAnime = 70;
        showWings();
    } else fly();
}

void M::decide() {
    DecideTimer = 0;
    if (isMoveMode != MoveMode::Stop && isMoveMode != MoveMode::Fly) return;
    NextMoveMode = static_cast<MoveMode>(Chance::range(0, 4));
    if (isMoveMode == MoveMode::Stop && NextMoveMode >= MoveMode::Fly) NextMoveMode = MoveMode::None;
    if (isMoveMode == MoveMode::Fly && NextMoveMode == MoveMode::Stop) NextMoveMode = MoveMode::Landing;
    if (NextMoveMode == MoveMode::None) return;

    auto places = GaAI_GotoPoints::Instance;
    if (!places) return;
    if (NextMoveMode == MoveMode::TakeOff || NextMoveMode == MoveMode::Fly) GotoPos = places->CeilingPoint();
    if (NextMoveMode == MoveMode::Landing) GotoPos = places->WallPoint();
    isMoveMode = NextMoveMode;
    NextMoveMode = MoveMode::None;
}

void M::fly() {
    flap(500);
    if (!GotoPos) return;
    object()->lookAt(GotoPos->position());
    object()->setPosition(lerp(object()->position(), GotoPos->position(), speed * Time::step()));
    Vec3 left = GotoPos->position() - object()->position();
    if (dot(left, left) > 0.05f) return;
    if (isMoveMode == MoveMode::TakeOff) isMoveMode = MoveMode::Fly;
    if (isMoveMode != MoveMode::Landing) return;
    auto wall = GotoPos->localAngles();
    object()->setAngles({wall.x != 0 ? wall.x : static_cast<float>(Chance::range(0, 180)), object()->angles().y, wall.z});
    isMoveMode = MoveMode::Stop;
}

// ---- Swatted ----

void M::DamageFall(float amount, Ref<Object> attacker) {
    if (attacker) logInformation(attacker->name() + " Damaged " + name() + " amount=" + std::to_string(amount));
    else logInformation(name() + "has kicked the bucket.");
    if (m_Health->m_CurrentHealth - amount > 0) return;
    m_Rigidbody->setUsesGravity(true);
    m_Rigidbody->setKinematic(false);
}

void M::fall() {
    if (m_Rigidbody->freeze() == Body::None) return;
    if (!DieStarted) {
        DieStarted = true;
        later("RigidbodyON", 0.5f);
        m_Rigidbody->setAngularVelocity({0, 100, 0});
    }
    flap(2'000);
}

void M::RigidbodyON() {
    m_Rigidbody->setFreeze(Body::None);
    m_Rigidbody->setUsesGravity(true);
    m_Rigidbody->setKinematic(false);
}

void M::Reset() {
    m_Rigidbody->setFreeze(Body::All);
    m_Health->Heal(m_Health->m_MaxHealth);
    DieStarted = false;
}

// ---- Wings and legs ----

void M::flap(float rate) {
    WingAnime += (WingOpening ? rate : -rate) * Time::step();
    if (WingAnime > 100 || WingAnime < 0) {
        WingOpening = WingAnime < 0;
        WingAnime = std::clamp(WingAnime, 0.f, 100.f);
    }
    showWings();
}

/// Flat at 0, upright at 100; the two wings mirror each other.
void M::showWings() {
    float side = 1;
    if (WingObj)
        for (auto& wing : WingObj->children()) {
            wing->setLocalAngles({0, 0, side * 0.8f * WingAnime});
            side = -side;
        }
    if (LegObj) LegObj->setActive(isMoveMode == MoveMode::Stop);
}
