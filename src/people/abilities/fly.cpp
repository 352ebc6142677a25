/*
 * Flight replaces the motor's ground check, movement check and movement with its own, moving the
 * body by position instead of velocity. onWake finds out what carries the flyer, and
 * AbilityStarted and AbilityStopped switch pack, broom, skirt, feet and capsule over and back. At
 * each step CheckGround runs the boost down and UpdateMovement turns input, boost, climbing and
 * sinking into one step. A stop asked for high up only begins the descent, and UpdateMovement ends
 * the ability once the ground is near.
 */
#include "people/abilities/fly.hpp"

#include "combat/condition.hpp"
#include "core/localize.hpp"
#include "looks/markers.hpp"
#include "looks/outfit_ability.hpp"
#include "music/sound_manager.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/hand_ik_manager.hpp"
#include "people/abilities/jet_pack.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/small_abilities.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/yure_manager.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/device.hpp"
#include "platform/events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/controller_handler.hpp"
#include "save/setting_manager.hpp"
#include "town/town_buttons.hpp"
#include "town/town_messages.hpp"

// Flight: with a pack, on a broom or by wings.

static const Register<Fly, Ability> type("Fly", [](Fields<Fly>& it) {
    it.field("m_FlySpeed", &Fly::m_FlySpeed);
    it.field("m_JetPackFire", &Fly::m_JetPackFire);
    it.field("m_JetPack", &Fly::m_JetPack);
    it.field("JetpackFlag", &Fly::JetpackFlag);
    // Two names lead to the same method; the one that AbilityStarted listens with is the second.
    it.handler("OnStartFly", &Fly::OnStartFly); it.handler("OnAnimatorStartFly", &Fly::OnStartFly);
    it.handler("OnGrounded", &Fly::OnGrounded);
    it.handler("Initialize", &Fly::Initialize);
});

/// What a flyer bumps into: no people, weapons or water.
constexpr uint32_t Obstacles = ~(1u << 1 | 1u << 2 | 1u << 4 | 1u << 11 | 1u << 13 | 1u << 27 | 1u << 28 | 1u << 30 | 1u << 31);

void Fly::onWake() {
    Ability::onWake();
    // A pack or flame that is already set is kept; only if both are missing are the children
    // searched.
    if (!m_JetPackFire && !m_JetPack) SetJetPack(object()->inChildren<JetPackFire>(true), object()->inChildren<JetPackOpenClose>(true));
    if (auto capsule = object()->get<CapsuleCollider>()) OriginalColRadius = capsule->radius();
    // Taken only while it is still 0, so waking again after m_FlySpeed has changed doesn't
    // overwrite the first value.
    if (OriginalSpeed == 0) OriginalSpeed = m_FlySpeed;
    BoostBai = 1;
    MajoFlag = OutfitAbility::worn(*object(), OutfitAbility::RidesABroom);
    MadoshiFlag = OutfitAbility::worn(*object(), OutfitAbility::NeedsNoPack);
    if (MajoFlag || MadoshiFlag) JetpackFlag = false;
    if (MajoFlag) ShowBroom(false);
    // The wings are looked for a moment later, so WingsFlag isn't settled until Initialize has
    // run.
    later("Initialize", 0.05f);
}

void Fly::Initialize() {
    WingsFlag = object()->inChildren<WingsScript>(true) != nullptr;
    // Wings, like the broom and the outfit that needs no pack, rule the pack out.
    if (WingsFlag) JetpackFlag = false;
}

void Fly::SetJetPack(Ref<JetPackFire> fire, Ref<JetPackOpenClose> pack) {
    m_JetPackFire = fire;
    m_JetPack = pack;
}

void Fly::ShowBroom(bool on) {
    if (auto broom = object()->inChildren<MajoHoukiScript>(true)) broom->object()->setActive(on);
}

void Fly::LetSkirtSway(bool on) {
    for (auto& part : object()->allInChildren<YureManager>(true))
        if (part->isSkirt) part->ON = on;
}

void Fly::PlayWings(const char* state) {
    auto wings = WingsFlag ? object()->inChildren<WingsScript>(true) : nullptr;
    if (auto animator = wings ? wings->object()->get<Animator>() : nullptr) animator->play(state);
}

// Whatever is missing doesn't hide it: without a pack model or without settings only the other
// conditions count.
bool Fly::ShowsPack() const {
    auto settings = SettingManager::Instance;
    return JetpackFlag && (!m_JetPack || m_JetPack->Visible) && (!settings || settings->JetPackVisible);
}

static void setCapsuleRadius(Object& body, float radius) {
    if (auto capsule = body.get<CapsuleCollider>()) capsule->setRadius(radius);
}

// Small means both marked so and not grown by 0.1 or more. With an OriginalSize of 0.5, a scale of
// 0.55 gives radius 1 and a scale of 0.7 gives 2. Off always returns to the radius noted in
// onWake.
void Fly::ChangeColSize(bool on) {
    auto status = object()->get<CharacterStatus>();
    bool small = status && status->isSmall && object()->localScale().y < status->OriginalSize + 0.1f;
    setCapsuleRadius(*object(), on ? (small ? 1.f : 2.f) : OriginalColRadius);
}

std::string Fly::GetDestinationState(int layer) {
    if (layer != AnimatorMonitor::BaseLayerIndex && layer != AnimatorMonitor::UpperLayerIndex) return {};
    return MajoFlag ? "FlyWitch.Fly Start" : "Fly.Fly Start";
}

// Neither a jump nor a dive may begin in the air; Dive is told by its type name, not by its class.
bool Fly::CanStartAbility(Ability& other) { return !dynamic_cast<::Jump*>(&other) && other.type().name != "Dive"; }

// ---- Up and away ----

static void playSe(const char* name) {
    if (auto sounds = SoundManager::Instance()) sounds->PlaySe(name);
}

// What else governs height, jumping and falling is forced to stop first. The flags of the last
// flight are cleared as well, or a landing begun then would pull the new flight straight down.
void Fly::AbilityStarted() {
    for (Ref<Ability> one : {Ref<Ability>(object()->get<HeightChange>()), Ref<Ability>(object()->get<::Jump>()), Ref<Ability>(object()->get<Fall>())})
        m_Controller->TryStopAbility(one, true);
    Ability::AbilityStarted();
    m_Flying = true;
    JumpUP = lands_ = false;
    m_Controller->SetGrounded(false);
    object()->events().listen("OnAnimatorStartFly", this, "OnStartFly");
    // With a pack model the take-off begins by opening it; the flame is started directly only
    // where there is no model.
    if (ShowsPack() && m_JetPack) {
        m_JetPack->setEnabled(true);
        m_JetPack->OpenStart();
    } else if (ShowsPack() && m_JetPackFire) m_JetPackFire->AnimeStart();
    PlayWings("Fly");

    auto status = object()->get<CharacterStatus>();
    if (auto behaviour = object()->get<CharacterAI>(); behaviour && behaviour->isHoldHands && HandIKManager::Instance) HandIKManager::Instance->EndHoldHands();
    if (object()->tag() == "Player") PlayerTakesOff();
    if (status && status->isSmall && object()->localScale().y < status->OriginalSize) ChangeColSize(true);
    playSe(MadoshiFlag || MajoFlag || WingsFlag ? "Holy (5)" : "fireburst1");
    // Switched off for the flight only; AbilityStopped switches it on again under the same
    // condition.
    if (auto quick = object()->get<SpeedChange>(); quick && OutfitAbility::worn(*object(), OutfitAbility::IsNinja)) quick->setEnabled(false);
    // Without a parent the flyer is no longer moved along by whatever it stood or sat on.
    object()->setParent(nullptr);
    FreeTheBody();
    if (!MajoFlag) return;
    ShowBroom(true);
    LetSkirtSway(false);
    if (auto ik = object()->get<CharacterIK>()) ik->FootIKON = false;
}

/// It may have been posed, or out of view.
void Fly::FreeTheBody() {
    // A fallen body is left alone, so its animation isn't switched on again while it lies there.
    if (isFallen(*object())) return;
    m_Controller->setEnabled(true);
    m_Animator->setEnabled(true);
    m_AnimatorMonitor->setEnabled(true);
}

void Fly::PlayerTakesOff() {
    auto town = TownButtons::here();
    if (auto hands = object()->get<InventoryHandler>()) hands->Zoom(false);
    // Flied is set whether or not there is a town to show the message, so the hint comes with the
    // first take-off or not at all.
    if (!std::exchange(Flied, true) && town) TownMessages::now().MessageAdd(Localize::FindMessage(device().keyboard ? "Fly by keys" : "JUMPボタン長押し：上昇する"), 3);
    if (town && town->TouchRig_Boost && BoostBai <= 1) town->TouchRig_Boost->setActive(true);
}

void Fly::OnStartFly() {
    // Takes away a fall but keeps a rise: -4 becomes 0, 3 stays 3. Sideways speed is untouched.
    if (auto body = m_Controller->m_Rigidbody) body->setVelocity({body->velocity().x, std::max(body->velocity().y, 0.f), body->velocity().z});
}

void Fly::OnGrounded(bool grounded) {
    // Touching the ground in flight asks for one lift, which the next UpdateMovement uses up.
    if (grounded) JumpUP = true;
}

void Fly::AbilityStopped() {
    Ability::AbilityStopped();
    m_Flying = JumpON = false;
    object()->events().ignore("OnAnimatorStartFly", this, "OnStartFly");
    if (JetpackFlag && m_JetPackFire) m_JetPackFire->AnimeStop();
    ChangeColSize(false);
    ShowBoostButton(false);
    Boost(false);
    if (auto quick = object()->get<SpeedChange>(); quick && OutfitAbility::worn(*object(), OutfitAbility::IsNinja)) quick->setEnabled(true);
    // Undoes in turn what the take-off changed for the broom; a change to one side needs the
    // other.
    if (MajoFlag) {
        ShowBroom(false);
        LetSkirtSway(true);
        if (auto ik = object()->get<CharacterIK>()) ik->FootIKON = true;
    }
    PlayWings("Idle");
}

// ---- Down again ----

/// Right over the ground, a roof or water.
bool Fly::IsLow() const {
    constexpr float step = 1.2f, above = 0.2f;         // metres
    Vec3 from = object()->position() + Up * above;
    // From 0.2 above the feet the ray is 1.4 long, so it reaches 1.2 below them. Water needs the
    // second ray, because Obstacles leaves its layer out and here triggers have to count.
    return Physics::ray(from, -Up, nullptr, step + above, Obstacles, Triggers::Ignore, object()) ||
           Physics::ray(from, -Up, nullptr, step + above, 1u << 4, Triggers::Count);
}

/// Whoever asks again on the way down flies on.
bool Fly::ShouldProceedWithStop() {
    // Near the ground, or when knocked out, the stop goes through. Higher up the first request
    // sets lands_ and the flight goes on sinking; a second one clears it again. When
    // UpdateMovement finds the ground near, it stops the ability itself.
    if (IsLow() || knockedOut(*object())) return true;
    lands_ = !lands_;
    return false;
}

// ---- The boost: twenty steps of double speed, unless a wall comes near ----

void Fly::ShowBoostButton(bool on) {
    auto town = TownButtons::here();
    if (town && town->TouchRig_Boost && object()->tag() == "Player") town->TouchRig_Boost->setActive(on);
}

bool Fly::WallAhead(float far) const {
    return Physics::ray(object()->position() + Up, object()->forward(), nullptr, far, Obstacles, Triggers::Ignore, object());
}

bool Fly::Steered() const {
    Vec3 push = m_Controller->RelativeInputVector();
    return push.x != 0 || push.z != 0;
}

void Fly::Boost(bool on) {
    auto status = object()->get<CharacterStatus>();
    bool small = status && status->isSmall;
    // Only a start is refused to the fallen; ending a boost must still work for them.
    if (on && isFallen(*object())) return;
    if (on) playSe("fireboo1");
    // A start towards a wall closer than 1.5 takes the other branch, just as an end does, and
    // leaves everything at normal speed.
    if (on && !(Steered() && WallAhead(1.5f))) {
        // Without steering the boost goes upwards instead of forwards.
        BoostY = Steered() ? 0 : 0.2f;
        // With an original radius of 0.3 this makes 0.9, or 5.9 for a small one.
        setCapsuleRadius(*object(), 3 * OriginalColRadius + (small ? 5.f : 0.f));
        BoostBai = 2;
        ShowBoostButton(false);
    } else {
        // The button returns only while the flight lasts; on landing it stays hidden.
        if (m_Active) ShowBoostButton(true);
        BoostBai = 1;
        BoostY = 0;
        small ? ChangeColSize(true) : setCapsuleRadius(*object(), OriginalColRadius);
        on = false;
    }
    if (JetpackFlag && m_JetPackFire) m_JetPackFire->BoostONOFF(on && ShowsPack());
}

// ---- Every step ----

bool Fly::CheckGround() {
    // Returns false in each case, so the motor's own ground check doesn't run during flight. That
    // makes this stage the clock of the boost.
    if (BoostBai <= 1) return false;
    // From 2 down by 0.05 a step: 1.95 after the first, 1.5 after ten, 1 after twenty. The upward
    // part meanwhile falls from 0.2 to about 0.1, and Boost(false) then clears the rest.
    BoostBai -= 0.05f;
    if (BoostY > 0) BoostY = std::max(BoostY - 0.005f, 0.f);
    if (Steered() && WallAhead(3)) BoostBai = 1;
    // A reference, so the motor's own input is changed: 0.5 becomes 1.25, 1 becomes 2.5, and
    // anything larger is held at 2.5.
    Vec3& push = m_Controller->m_InputVector;
    push = {std::clamp(push.x * 2.5f, -2.5f, 2.5f), 0, std::clamp(push.z * 2.5f, -2.5f, 2.5f)};
    // The small margin is for rounding, as repeated subtraction of 0.05 in floats need not land
    // exactly on 1. A wall closer than 3 has set the factor to 1 above and so ends the boost in
    // this same step.
    if (BoostBai <= 1.001f) Boost(false);
    return false;
}

bool Fly::CheckMovement() {
    m_Controller->m_Moving = Steered();        // it turns the way it flies
    if (auto status = object()->get<CharacterStatus>(); status && status->isSmall) m_Controller->CheckMovementFly();
    return false;
}

bool Fly::UpdateMovement() {
    constexpr float sinking = 7;                       // metres a second
    const Vec3& push = m_Controller->m_InputVector;
    float speed = m_FlySpeed * BoostBai;
    Vec3  step = m_Controller->m_LookRotation * Vec3{push.x * speed, 0, push.z * speed} * Time::physicsStep();
    // BoostY, like the climbing amounts below, is a distance per step and is not multiplied by the
    // step's time.
    step.y += BoostY;
    // Sinking replaces the height worked out so far, so neither boost nor JumpON can hold a
    // landing up. With a step of 0.02 seconds it is 0.14 down each time.
    if (lands_) step.y = -sinking * Time::physicsStep();
    else if (JumpON) step.y += BigFlag ? 0.26f : 0.06f;
    // Used once and cleared: a speed of 6 lifts by 0.25, or by 0.5 with BigFlag.
    if (std::exchange(JumpUP, false)) step.y += m_FlySpeed / 24 + (BigFlag ? 0.25f : 0.f);

    auto hip = m_Controller->m_RagdollGenerater ? m_Controller->m_RagdollGenerater->Hip_T : nullptr;
    Vec3 from = hip ? hip->position() : object()->position() + Up * 0.8f;
    // An obstacle within 0.5 along the way cuts the step to a tenth instead of stopping it. A zero
    // step is left out, as it gives the ray no direction.
    if (step != Vec3{} && Physics::ray(from, step, nullptr, 0.5f, Obstacles, Triggers::Ignore, object())) step *= 0.1f;
    m_Controller->SetPosition(object()->position() + step);
    // The position has been set directly, so speed or root motion left over would move the body a
    // second time.
    m_Controller->m_Velocity = m_Controller->m_RootMotionForce = {};
    ShowFlames(step);
    if (lands_ && IsLow()) StopAbility(true);
    return false;
}

void Fly::ShowFlames(Vec3 step) {
    if (!ShowsPack() || !m_JetPackFire) return;
    // A pack scaled to nothing is still closed, as when it is only allowed to show during the
    // flight, and is opened here.
    if (m_JetPack && m_JetPack->object()->localScale().x == 0) {
        m_JetPack->setEnabled(true);
        m_JetPack->OpenStart();
    }
    constexpr float still = 0.01f;
    // Measured per step on each axis: 0.005 sideways still counts as resting, a climb of 0.06 does
    // not. The flame's state is compared first, so its animation is started only when it has to
    // change.
    bool resting = std::abs(step.x) < still && std::abs(step.y) < still && std::abs(step.z) < still;
    if (resting && m_JetPackFire->state != JetPackFire::state_Weak) m_JetPackFire->AnimeWeekLoop();
    if (!resting && m_JetPackFire->state != JetPackFire::state_Strong) m_JetPackFire->AnimeStrongLoop();
}
