#include "people/body/is_rendered.hpp"

#include "combat/condition.hpp"
#include "npc/body_parts.hpp"
#include "npc/character_ai.hpp"
#include "npc/ways.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "people/abilities/swim_and_dive.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/bone_script_animation.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/physics.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// Most of the 150 people are out of view most of the time. Then their agent alone carries them on, and faster.

struct IsRenderedRegistration {
    static void describe(Fields<IsRendered>& it) {
        it.field("AnimatorStop", &IsRendered::AnimatorStop);
        it.field("StopAnimatorAfterStart", &IsRendered::StopAnimatorAfterStart);
        it.field("isCar", &IsRendered::isCar);
        it.field("isHorse", &IsRendered::isHorse);
        it.handler("StopBecameInvoke", &IsRendered::StopBecame);
        it.handler("StopIfUnseen", &IsRendered::StopIfUnseen);
        it.handler("FallRestore", &IsRendered::FallRestore);
        it.handler("HeightFreezeRelease", &IsRendered::HeightFreezeRelease);
    }
};
static const Register<IsRendered> type("IsRendered", IsRenderedRegistration::describe);

constexpr uint32_t Upright = Body::Rotation, OnLevel = Body::Rotation | Body::PositionY;

static bool runs(const Ref<Ability>& ability) { return ability && ability->IsActive(); }

// ---- Finding the body that it watches ----

void IsRendered::onWake() {
    m_Renderer = object()->get<Renderer>();
    m_Animator = object()->inParents<Animator>(true);
    m_CharacterStatus = object()->inParents<CharacterStatus>(true);
    if (m_CharacterStatus) m_CharacterStatus->m_IsRendered = this;
    if (isCar || !m_Animator) return;
    m_Character = m_Animator->object();
    m_RigidbodyCC = m_Character->get<RigidbodyCharacterController>();
    m_CharacterAI = m_Character->get<CharacterAI>();
    m_Agent = m_Character->get<NavAgent>();
    if (!isHorse) return;
    m_RideableObject = object()->inParents<RideableObject>(true);
    later("StopIfUnseen", 2);
}

void IsRendered::onStart() {
    if (m_Character) {
        auto find = [this]<class Part>(Ref<Part>& part) {
            if (!part) part = m_Character->get<Part>();
        };
        find(m_RigidbodyCC);
        find(m_CharacterAI);
        find(m_Rigidbody);
        find(m_RagdollGenerater);
        find(m_Agent);
        find(m_CapsuleCollider);
        find(m_BoneScriptAnimation);
        find(m_Sit);
        find(m_Sleep);
        find(m_LookAtIK);
        find(m_Swim);
        find(m_Ride);
        find(m_DriveVehicle);
        find(m_Jump);
        find(segwayRide);
        find(m_Fall);
        isNavMesh = m_Agent && m_Agent->enabled();
    }
    if (m_CharacterStatus && !isCar && !isHorse) m_CharacterStatus->m_SkinnedMeshBody = object()->get<SkinnedShape>();
    if (StopAnimatorAfterStart) later("StopIfUnseen", 2);
    Started = true;
}

/// Who is hidden hears nothing of cameras, but walks on as if unseen.
void IsRendered::onDisable() {
    if (object()->active()) return;
    isRendered = false;
    AgentHurries();
}

void IsRendered::SetSleep(Ref<Sleep> ability) { m_Sleep = ability; }
void IsRendered::SetSit(Ref<Sit> ability) { m_Sit = ability; }

void IsRendered::StopBecame() {
    onSeen();
    AnimatorStop = false;
}
void IsRendered::StartBecame() { AnimatorStop = true; }
void IsRendered::StopBecameInvoke() { later("StopBecameInvoke", 1); }

void IsRendered::StopIfUnseen() {
    if (isRendered || !m_Character) return;
    if (!isHorse) m_Character->send("OnAllowGameplayInput", false);
    enable(m_Animator, false);
    if (!isHorse) enable(m_RigidbodyCC, false);
    if (!isHorse && m_CharacterAI) settleCarrier(*m_CharacterAI);
}

// ---- Into view ----

void IsRendered::onSeen() {
    if (!enabled() && !isDancing) return;
    isRendered = true;
    if (!Started || isCar || !m_Character) return;
    if (isHorse) return ShowHorse();
    if (isFallen(*m_Character)) return ShowLimp();
    if (!AnimatorStop) return;
    WakeUp();
    if (runs(m_Sleep)) return m_Sleep->ShowMark();     // it left while nobody looked
    if (runs(segwayRide) || !m_CharacterAI) return;
    m_CharacterAI->LoopControl = false;
    m_CharacterAI->LoopControlBai = 1;
}

void IsRendered::WakeUp() {
    if (m_Renderer) m_Renderer->castsShadow = true;
    if (m_Animator) animate(*m_Animator);
    if (runs(m_Ride)) BackInSaddle();
    AgentWalksOn();
    if (!m_RigidbodyCC || runs(m_Ride)) return;
    if (runs(segwayRide)) return ShowOnScooter();
    if (m_CharacterAI && !m_CharacterAI->Root) m_CharacterAI->StartMethod();
    if (m_CharacterAI && m_CharacterAI->Root) m_CharacterAI->Root->setActive(true);
    enable(m_RigidbodyCC, true);
    if (runs(m_Sleep)) return;
    if (m_CharacterAI) settleCarrier(*m_CharacterAI);
    if (!runs(m_Sit) && !drives(*m_Character)) MayFallAgain();
    if (m_CharacterAI && m_CharacterAI->Patrol && !isDancing && m_Character->tag() != "Player") BackOnPatrol();
}

void IsRendered::MayFallAgain() {
    if (!FallChecked && m_Fall && !m_Fall->enabled()) later("FallRestore", 3);
    FallChecked = true;
}

void IsRendered::FallRestore() {
    if (!m_Fall) return;
    m_Fall->setEnabled(true);
    m_Fall->StopAbility();
}

/// A class does not walk on one spot, and has something to say.
void IsRendered::BackOnPatrol() {
    constexpr float often = 30;                // seconds
    if (float now = static_cast<float>(Time::now()); now - LastGridShiftTime > often) {
        LastGridShiftTime = now;
        Vec3 before = m_Character->position();
        m_CharacterAI->TrmHosei();
        bool intoWall = m_Agent && m_Agent->onMesh() && Navigation::ray(before, m_Character->position(), nullptr);
        if (intoWall) put(*m_CharacterAI, before);
    }
    m_CharacterAI->ZatudanStart();
    if (!m_Rigidbody || m_Rigidbody->freeze() != Upright) return;
    m_Rigidbody->setFreeze(OnLevel);
    later("HeightFreezeRelease", 0.1f);
}

void IsRendered::HeightFreezeRelease() {
    if (isRendered && m_Rigidbody && m_Rigidbody->freeze() == OnLevel) m_Rigidbody->setFreeze(Upright);
}

/// The dead fall down and stay there; the living get up again.
void IsRendered::ShowLimp() {
    if (!m_RagdollGenerater || runs(m_Sit)) return;
    if (knockedOut(*m_Character)) {
        bool lies = m_RagdollGenerater->isRagDoll && m_Animator && !m_Animator->enabled();
        if (!lies && !m_RagdollGenerater->isRagDollDestroy) m_RagdollGenerater->RagdollON(0, false);
    } else if (!m_RagdollGenerater->isRagdollCheck()) m_RagdollGenerater->RagdollON(3, false);
}

// ---- Out of view ----

void IsRendered::onUnseen() {
    isRendered = false;
    if (!Started || !enabled() || isCar || !m_Character || m_Character->tag() == "Player") return;
    if (isHorse) {
        if (AnimatorStop && (!m_RideableObject || !m_RideableObject->isRiding)) enable(m_Animator, false);
        return;
    }
    isDancing = false;
    if (!AnimatorStop || isFallen(*m_Character)) return;
    if (m_Renderer) m_Renderer->castsShadow = false;
    if (runs(m_Sleep) || runs(m_Jump) || runs(m_Fall)) return;
    enable(m_Animator, false);
    enable(m_LookAtIK, false);
    if (runs(segwayRide)) return;
    enable(m_RigidbodyCC, false);
    isNavMesh = isNavMesh || (m_Agent && m_Agent->enabled());
    if (isNavMesh && m_Agent) AgentCarriesBody();
}

/// The agent carries the body alone.
void IsRendered::AgentCarriesBody() {
    m_Agent->setNextPosition(m_Character->position());
    if (m_CharacterAI) settleCarrier(*m_CharacterAI);
    AgentHurries();
}

/// A game day is short: so everybody is in time. But nobody runs after somebody as fast as a car, and robbers play fair.
void IsRendered::AgentHurries() {
    constexpr float least = 1, times = 4, running = 6;
    if (m_CharacterAI && m_CharacterAI->isPurposeMode == PurposeMode::Goutou) return;
    float most = m_CharacterAI && m_CharacterAI->isMoveMode == MoveMode::Chase ? running : 15;
    if (!m_Agent || SavedAgentSpeed > 0) return;
    SavedAgentSpeed = m_Agent->Speed;
    raisedSpeed_ = m_Agent->Speed = std::min(std::max(m_Agent->Speed, least) * times, most);
}

void IsRendered::HurryAnew() {
    if (SavedAgentSpeed <= 0) return;
    AgentWalksOn();
    AgentHurries();
}

/// At the pace that it had, or at the one that it was given meanwhile.
void IsRendered::AgentWalksOn() {
    float before = std::exchange(SavedAgentSpeed, 0.f);
    if (m_Agent && before > 0 && m_Agent->Speed == raisedSpeed_) m_Agent->Speed = before;
}

// ---- Riders and their mounts ----

static void seat(Object& rider) {
    constexpr Vec3 saddle{0, -120, 90};
    rider.setLocalPose({}, Quat::angles(saddle));
    if (auto monitor = rider.get<AnimatorMonitor>()) monitor->DetermineStates();
}

void IsRendered::BackInSaddle() { seat(*m_Character); }

void IsRendered::ShowHorse() {
    if (!AnimatorStop) return;
    enable(m_Animator, true);
    if (m_CharacterAI) m_CharacterAI->CharaView(true);
    enable(m_RigidbodyCC, true);
    if (!m_RideableObject || !m_RideableObject->isRiding) return;
    for (auto& rider : m_Character->allInChildren<RigidbodyCharacterController>()) {
        if (rider == m_RigidbodyCC) continue;
        Object& body = *rider->object();
        if (runs(body.get<Sit>())) body.setLocalRotation({});
        else seat(body);
        enable(body.get<NavAgent>(), false);
    }
}

/// A scooter that rolled on without its rider is put under it again.
void IsRendered::ShowOnScooter() {
    auto scooter = segwayRide->m_VehicleBaseController;
    if (!scooter || !scooter->PropBody || length(scooter->PropBody->velocity()) < 0.01f) return;
    Object& it = *scooter->object();
    it.setRotation(m_Character->rotation());
    it.move(m_Character->position() - (scooter->RidePoint ? scooter->RidePoint->position() : it.position()));
    scooter->SetRidingCharacter(m_Character);
}
