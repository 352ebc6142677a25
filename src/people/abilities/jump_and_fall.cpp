/*
 * Keeps a character in the air from take-off or a lost footing until it has landed and recovered.
 * Jump and Fall decide when to start; Airborne does the rest for both, with Move noting the
 * highest point and the landing, CanStopAbility timing the recovery and GetDestinationState
 * choosing the clip. Since that choice depends on leaving_ and landedAt_, Move calls
 * DetermineStates after changing either.
 */
#include "people/abilities/jump_and_fall.hpp"

#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

static const Register<Airborne, Ability> airborne("Airborne", [](Fields<Airborne>& it) { it.field("isRiding", &Airborne::isRiding); });
static const Register<Jump, Airborne> jump("Jump", [](Fields<Jump>& it) {
    it.field("m_Force", &Jump::m_Force);
    it.field("m_RecurrenceDelay", &Jump::m_RecurrenceDelay);
});
static const Register<Fall, Airborne> fall("Fall", [](Fields<Fall>& it) { it.field("m_MinFallHeight", &Fall::m_MinFallHeight); });

constexpr float TakeOff = 0.4f;                // seconds for which the jump's own clip shows
constexpr float HardHeight = 4;                // metres, from which one has to get up again
constexpr float Landing = 0.4f, HardLanding = 1.6f;      // seconds

// ---- Both ----

void Airborne::AbilityStarted() {
    highest_ = object()->position().y;
    fell_ = 0;
    startedAt_ = Time::now();
    // Negative means still in the air.
    landedAt_ = -1;
    Ability::AbilityStarted();
}

bool Airborne::Move() {
    float height = object()->position().y;
    highest_ = std::max(highest_, height);
    if (leaving_ && Time::now() - startedAt_ > TakeOff) {
        leaving_ = false;
        m_AnimatorMonitor->DetermineStates();
    }
    if (m_Controller->m_Grounded && landedAt_ < 0) {
        landedAt_ = Time::now();
        // Counted from the highest point, not from the start: up from 0 to 1 and down to -3.5
        // makes 4.5, a hard landing.
        fell_ = highest_ - height;
        m_AnimatorMonitor->DetermineStates();
    }
    if (landedAt_ >= 0 && fell_ > HardHeight) m_Controller->m_InputVector = {};
    return true;
}

/// Who wants to go on does not wait for the knees.
bool Airborne::CanStopAbility() {
    if (landedAt_ < 0) return false;
    double since = Time::now() - landedAt_;
    return fell_ > HardHeight ? since > HardLanding : since > Landing || m_Controller->m_InputVector != Vec3{};
}

std::string Airborne::GetDestinationState(int layer) {
    if (layer != AnimatorMonitor::BaseLayerIndex) return {};
    if (landedAt_ >= 0) return fell_ > HardHeight ? "Move.LandHard" : "Move.Land";
    return leaving_ ? "Move.Jump" : "Move.Fall";
}

// ---- Jump ----

bool Jump::CanStartAbility() { return !isRiding && m_Controller->m_Grounded && Time::now() - landedAt_ > m_RecurrenceDelay; }

void Jump::AbilityStarted() {
    // Set before the base class runs, so that a state asked for from there is already Move.Jump.
    leaving_ = true;
    Airborne::AbilityStarted();
    // Otherwise Move could still find m_Grounded set and take the start for a landing.
    m_Controller->SetGrounded(false);
    m_Controller->m_Velocity.y = m_Force;
    if (auto body = m_Controller->m_Rigidbody) body->setVelocity({body->velocity().x, m_Force, body->velocity().z});
}

bool Jump::CheckGround() { return m_Controller->m_Velocity.y < 0.1f; }

// ---- Fall ----

bool Fall::CanStartAbility() {
    if (isRiding || m_Controller->m_Grounded || m_Controller->m_Velocity.y > -1) return false;
    // The ray starts 0.2 above the feet and is longer by as much, so it ends exactly
    // m_MinFallHeight below them.
    return !Physics::ray(object()->position() + Up * 0.2f, -Up, nullptr, m_MinFallHeight + 0.2f, QueryLayers, Triggers::Ignore, object());
}
