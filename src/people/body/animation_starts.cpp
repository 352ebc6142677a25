/*
 * Small components that set a body's animation going at a given moment: at the start, when a flag
 * is raised, on a scene event or when the body comes into view. Some play a state straight on an
 * Animator, while others go through the RigidbodyCharacterController, with a state or a generic
 * ability. Those that react to being seen first ask the CharacterAI whether the character is free
 * to perform.
 */
#include "people/body/animation_starts.hpp"

#include "combat/condition.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/generic.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"

static const Register<SimpleAnimeTestAnimator> simple("SimpleAnimeTestAnimator", [](Fields<SimpleAnimeTestAnimator>& it) {
    it.field("state", &SimpleAnimeTestAnimator::state); it.field("Change", &SimpleAnimeTestAnimator::Change);
});
static const Register<AnimeGenericPlayTest> generic("AnimeGenericPlayTest", [](Fields<AnimeGenericPlayTest>& it) {
    it.field("GenericAnime", &AnimeGenericPlayTest::GenericAnime); it.field("GenericName", &AnimeGenericPlayTest::GenericName);
    it.field("ReplayON", &AnimeGenericPlayTest::ReplayON);
});
static const Register<AnimePlayFromTheMiddle> middle("AnimePlayFromTheMiddle", [](Fields<AnimePlayFromTheMiddle>& it) {
    it.field("AnimeState", &AnimePlayFromTheMiddle::AnimeState); it.field("NormalizedTime", &AnimePlayFromTheMiddle::NormalizedTime);
});
static const Register<AnimeStartParent> scene("AnimeStartParent", [](Fields<AnimeStartParent>& it) {
    it.field("stateName", &AnimeStartParent::stateName);
    it.handler("AnimeStart", &AnimeStartParent::AnimeStart);
});
static const Register<GenericAnimeStartOnEnable> seen("GenericAnimeStartOnEnable", [](Fields<GenericAnimeStartOnEnable>& it) {
    it.field("BaseAnimeName", &GenericAnimeStartOnEnable::BaseAnimeName);
    it.field("UpperAnimeName", &GenericAnimeStartOnEnable::UpperAnimeName); it.field("Blush", &GenericAnimeStartOnEnable::Blush);
    it.field("DestroyOnStart", &GenericAnimeStartOnEnable::DestroyOnStart);
});
static const Register<TestTeddyDanceGenericStart> teddy("TestTeddyDanceGenericStart");

namespace {
void animatorAbove(Object& below, bool on) {
    if (auto animator = below.inParents<Animator>(true)) animator->setEnabled(on);
}
}

void SimpleAnimeTestAnimator::onStart() {
    if (auto animator = object()->get<Animator>()) animator->play(state);
}

// The flag is lowered before playing, so raising it once gives one replay and it can be raised
// again for the next.
void SimpleAnimeTestAnimator::onStep() {
    if (!Change) return;
    Change = false;
    onStart();
}

void AnimeGenericPlayTest::onStart() {
    motor_ = object()->inParents<RigidbodyCharacterController>();
    play();
}

void AnimeGenericPlayTest::onStep() {
    if (!ReplayON) return;
    ReplayON = false;
    play();
}

// With GenericAnime set, the name is a state for both base and upper body; otherwise the
// controller tries to start a generic ability by that name.
void AnimeGenericPlayTest::play() {
    if (!motor_) return;
    if (GenericAnime) motor_->play({.base = GenericName, .upper = GenericName, .keepsItem = true});
    else motor_->TryStartGeneric(GenericName);
}

void AnimePlayFromTheMiddle::onStart() {
    if (auto animator = object()->get<Animator>()) animator->play(AnimeState, Animator::Base, 0, NormalizedTime);
}

void AnimeStartParent::AnimeStart() {
    auto animator = object()->inParents<Animator>(true);
    if (!animator) return;
    auto moved = animator->object();
    // A clip with root motion carries the object along, so a replay would begin where the last one
    // ended. The first call only notes the pose; later calls put the object back there before
    // noting it again.
    if (animator->RootMotion) {
        if (started) moved->setPose(startPosition, startRotation);
        startPosition = moved->position();
        startRotation = moved->rotation();
    }
    animator->setEnabled(true);
    animator->rebind();
    animator->play(stateName);
    started = true;
}

void GenericAnimeStartOnEnable::onSeen() {
    auto mind = object()->inParents<CharacterAI>(true);
    auto mode = mind ? mind->isMoveMode : MoveMode::None;
    // Being knocked out, chasing, attacking or running away ends this component for good, whereas
    // a mind that is missing or switched off only skips this time and leaves it for the next
    // onSeen.
    if ((mind && knockedOut(*mind)) || mode == MoveMode::Chase || mode == MoveMode::Attack || mode == MoveMode::Runaway) return destroy();
    if (!mind || !mind->enabled()) return;
    if (Blush) {
        mind->MakeBlush(false);
        if (auto who = mind->object()->get<CharacterStatus>()) who->PoseModeFaceEffect = true;
    }
    StartAnime();
}

void GenericAnimeStartOnEnable::StartAnime() {
    animatorAbove(*object(), true);
    if (auto motor = object()->inParents<RigidbodyCharacterController>(true))
        motor->play({.base = BaseAnimeName, .upper = UpperAnimeName, .keepsItem = true});
    if (DestroyOnStart) destroy();
}

void TestTeddyDanceGenericStart::onSeen() {
    auto mind = object()->inParents<CharacterAI>(true);
    if (mind && knockedOut(*mind)) return;
    // One who runs away gets a moving body but no dance. This is asked before enabled(), so it
    // holds for a mind that is switched off too.
    if (mind && mind->isMoveMode == MoveMode::Runaway) animatorAbove(*object(), true);
    else if (mind && mind->enabled()) StartDance();
}

void TestTeddyDanceGenericStart::onUnseen() { animatorAbove(*object(), false); }

void TestTeddyDanceGenericStart::StartDance() {
    animatorAbove(*object(), true);
    auto motor = object()->inParents<RigidbodyCharacterController>(true);
    auto dance = object()->inParents<Generic>(true);
    if (motor && dance) motor->TryStartAbility(dance);
}
