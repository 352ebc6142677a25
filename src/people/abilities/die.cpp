/*
 * Two reactions to hits: Die for a body that is beaten, DamageVisualization for one that only
 * flinches. Die starts on the death event, lets the ragdoll take over, and once Rest has named a
 * pose waits for either GetUp or Cheer; the respawn event ends it. The flinch runs beside other
 * abilities and claims only the upper layer. Both hear of hits through the body's events, by the
 * handler names registered here.
 */
#include "people/abilities/die.hpp"

#include "combat/condition.hpp"
#include "combat/respawner.hpp"
#include "effects/particle_manager.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "npc/character_ai_time.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
#include "town/town_buttons.hpp"

// What hits do to a body that feels them.

struct DieRegistration {
    // The names must match those given to listen, later and cancel below. This struct is a friend
    // of both classes, as the handlers are private.
    static void die(Fields<Die>& it) {
        it.field("m_UseRagdoll", &Die::m_UseRagdoll);
        it.field("m_RagdollGenerater", &Die::m_RagdollGenerater);
        it.field("m_DieSound", &Die::m_DieSound);
        it.handler("OnDeathDetails", &Die::OnDeathDetails);
        it.handler("OnRespawn", &Die::OnRespawn);
        it.handler("GetUp", &Die::GetUp);
        it.handler("Cheer", &Die::Cheer);
    }
    static void damage(Fields<DamageVisualization>& it) { it.handler("OnHealthDamageDetails", &DamageVisualization::OnHealthDamageDetails); }
};
static const Register<Die, Ability> die("Die", DieRegistration::die);
static const Register<DamageVisualization, Ability> damage("DamageVisualization", DieRegistration::damage);

// ---- Out of breath ----

void Die::onWake() {
    Ability::onWake();
    if (!m_RagdollGenerater) m_RagdollGenerater = object()->get<RagdollGenerater>();
    object()->events().listen("OnDeathDetails", this, "OnDeathDetails");
    object()->events().listen("OnRespawn", this, "OnRespawn");
}

void Die::OnDeathDetails(Ref<Object> attacker) {
    // Noted before the ability starts. Somebody beaten while standing on the ground sits down;
    // without an attacker, or in the air, the body stays limp.
    bool tumbles = !attacker || !m_Controller->m_Grounded;
    m_Controller->TryStartAbility(this, true);
    // Comes after the start, because AbilityStarted has just switched the ragdoll on and the
    // sitting has to follow that.
    if (!tumbles && m_UseRagdoll && m_RagdollGenerater) m_RagdollGenerater->SitDown(false);
}
void Die::OnRespawn() { StopAbility(true); }

void Die::AbilityStarted() {
    Ability::AbilityStarted();
    EnableRagdoll(true);
    if (auto town = TownButtons::here(); town && object()->tag() == "Player") town->TouchRig_HideButtonOnDie();
    if (m_DieSound.empty()) return;
    auto& sound = m_DieSound[static_cast<size_t>(Chance::range(0, static_cast<int>(m_DieSound.size())))];
    if (auto sounds = SoundManager::Instance(); sounds && sound) sounds->PlaySeAtPoint(sound->name, object()->position());
}

void Die::AbilityStopped() {
    // Otherwise a wait begun by Rest could still run out after the body is up again.
    cancel("GetUp");
    cancel("Cheer");
    cheers_ = false;
    if (auto effects = ParticleManager::Instance) effects->EndGiddy(*object());
    EnableRagdoll(false);
    Ability::AbilityStopped();
}

void Die::EnableRagdoll(bool enable) {
    if (!m_UseRagdoll || !m_RagdollGenerater) return;
    if (!enable) return m_RagdollGenerater->RagdollOFF();
    m_RagdollGenerater->RagdollON(0, false);
    RagdollBonePositions.clear();
    auto& it = *m_RagdollGenerater;
    // A bone that is missing leaves a zero vector rather than a gap, so each of the eleven places
    // keeps its meaning: 0 is the hip, 2 the head.
    for (auto& bone : {it.Hip_T, it.Chest_T, it.Head_T, it.ArmL_T, it.ArmR_T, it.Arm2L_T, it.Arm2R_T, it.LegL_T, it.LegR_T, it.KneeL_T, it.KneeR_T})
        RagdollBonePositions.push_back(bone ? bone->position() : Vec3{});
}

std::string Die::GetDestinationState(int layer) {
    // While it claps only the upper layer changes; the base layer keeps the resting pose.
    if (layer == AnimatorMonitor::UpperLayerIndex) return cheers_ ? CheersOn : Resting;
    return layer == AnimatorMonitor::BaseLayerIndex ? Resting : "";
}

// Decides how the rest ends. Whoever may rise does so after a random wait between 45 and 75. Of
// those who stay down, only one who sits puffed and isn't the player begins to clap, after 5; one
// who floats does not.
void Die::Rest(const char* pose) {
    constexpr float shortest = 45, longest = 75, breath = 5;
    Resting = pose;
    m_Active = true;                           // being carried had ended it
    cheers_ = false;
    if (!StaysDown()) later("GetUp", Chance::range(shortest, longest));
    else if (Resting == SitsPuffed && object()->tag() != "Player") later("Cheer", breath);
}

/// Those one has to win against, and who is played.
bool Die::StaysDown() const {
    auto mind = object()->get<CharacterAI>();
    // One reason is enough to stay: no CharacterAI, another tag than "Character 1", WakeupON off,
    // or being the one who is played. False therefore also means that a CharacterAI exists, and
    // GetUp relies on that.
    return !mind || object()->tag() != "Character 1" || !mind->WakeupON || mind->isPlayerChara;
}

void Die::Cheer() {
    auto states = object()->get<AnimatorMonitor>();
    if (!states) return;
    // Set before the states are determined, since GetDestinationState reads it then.
    cheers_ = true;
    if (auto effects = ParticleManager::Instance) effects->EndGiddy(*object());
    states->DetermineStates();
}

/// The people of the town go on with their day.
void Die::GetUp() {
    auto mind = object()->get<CharacterAI>();
    auto back = object()->get<CharacterRespawner>();
    // StaysDown is asked again here, as its answer may have changed during the wait.
    if (!back || StaysDown()) return;
    back->SpawnThere();
    // Only somebody with a next move, and not busy defending, is sent back to the daily routine;
    // the state is reset before Next is called.
    if (auto day = mind->m_CharacterAI_Time; day && !mind->DefendHuman && !day->nextMove.empty()) {
        day->ResetStateNow();
        day->Next(false, true);
    }
}

// ---- Hit ----

void DamageVisualization::onWake() {
    Ability::onWake();
    object()->events().listen("OnHealthDamageDetails", this, "OnHealthDamageDetails");
}

void DamageVisualization::OnHealthDamageDetails(float amount, Ref<Object> attacker) {
    if (amount <= 0 || isDown(*object())) return;
    // Example: the body at the origin looks along +z and the attacker stands at z = -2, so the
    // product is -2 and the hit came from behind. Exactly sideways gives 0 and counts as front, as
    // does a hit without an attacker.
    bool behind = attacker && dot(object()->forward(), attacker->position() - object()->position()) < 0;
    m_DamageType = behind ? DamageType::Back : DamageType::Front;
    // Ends a flinch that is still running, so that a second hit within its 0.6 seconds starts a
    // new one from its own side.
    StopAbility(true);
    m_Controller->TryStartAbility(this);
}

void DamageVisualization::AbilityStarted() {
    endsAt_ = Time::now() + 0.6;
    Ability::AbilityStarted();
}

// Holds the flinch until its time is over; a hit at 10.0 lets it end just after 10.6.
bool DamageVisualization::CanStopAbility() { return Time::now() > endsAt_; }

std::string DamageVisualization::GetDestinationState(int layer) {
    if (layer != AnimatorMonitor::UpperLayerIndex) return {};
    return m_DamageType == DamageType::Back ? "Move.HitBack" : "Move.HitFront";
}
