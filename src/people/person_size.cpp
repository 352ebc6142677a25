/*
 * Changes how large a body or its head is, over several steps, and fits movement, flight, sitting
 * and health to the result. A request picks a target and starts a step method, which alters the
 * scale a little and books itself again until the target is reached. The two Completed methods
 * cross over: SmallCompleted makes somebody tiny or ends being a giant, BigCompleted makes a giant
 * or ends being tiny. Starting a change clears the flag of the opposite one, so a step still
 * booked for that one returns without doing anything. takeSize carries size and running changes
 * over to another body.
 */
#include "combat/health.hpp"
#include "combat/impulse.hpp"
#include "inventory/trophy_manager.hpp"
#include "looks/markers.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/jump_and_fall.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/world.hpp"
#include "town/town_prompts.hpp"

// Tiny, giant, or with a balloon for a head: sizes change little by little, and the body's abilities with them.

namespace {
constexpr float Tiny = 0.2f, TinyRadius = 1, Giant = 4, MuchBigger = 1.4f, FirstBigHead = 4, SecondBigHead = 12;
// Going from 1 to Tiny takes 0.8 seconds and from Giant back to 1 takes 3; growing from 1 to Giant
// takes 1.5.
constexpr float ShrinkPace = 1, GrowPace = 2;          // of the usual size, in a second
constexpr float Near = 0.1f;                           // of the own size
constexpr float OwnJump = 4.6f, GiantJump = 15, GiantFlight = 15, GiantPace = 4, GiantMass = 5000, OwnMass = 50;     // as content/people/body.json has it

// None if the hands are empty, or if what they hold is not a person.
Ref<CharacterStatus> carriedBy(Object& who) {
    auto carry = who.get<Carry>();
    return carry && carry->IsActive() && carry->m_CarryObject ? carry->m_CarryObject->get<CharacterStatus>() : nullptr;
}

/// A frame's step towards a size; true when it is reached.
bool comesTo(Object& part, float size, float pace) {
    Vec3  now = part.localScale();
    // The step is capped at the distance left, so the size never overshoots. With 0.01 to go and
    // 0.02 allowed, it moves 0.01 and reports arrival.
    float way = size - now.x, step = std::min(std::abs(way), pace * Time::step());
    part.setLocalScale(now + Ones * std::copysign(step, way));
    return std::abs(way) <= step;
}

// Bodies differ in what they can do; a part that is absent is passed over.
template<class T, class Change> void with(Object& body, Change change) {
    if (auto part = body.get<T>()) change(*part);
}
}

// Goes down one stage at a time: from 4 the target is the own size, and only a second call, made
// at the own size, leads to 0.2. Somebody still growing back from tiny is refused too, because
// isSmall holds until that growth is complete.
void PersonSize::ChangeSizeSmall() {
    float now = object()->localScale().y;
    if ((isSmall && now < OriginalSize + Near) || SmallFlag) return;
    SmallFlag = true;
    BigFlag = false;
    if (now > OriginalSize + Near) {
        TargetSize = OriginalSize;
        if (m_Controller) m_Controller->m_UseRootMotion = true;
        with<Fly>(*object(), [](Fly& fly) { fly.m_FlySpeed = fly.OriginalSpeed; });
    } else {
        TargetSize = Tiny;
        // Set before the shrinking starts; BigCompleted puts the usual 0.3 back.
        if (m_CapsuleCollider) m_CapsuleCollider->setRadius(TinyRadius);
    }
    ShrinkStep();
}

void PersonSize::ShrinkStep() {
    if (!SmallFlag) return;
    if (!comesTo(*object(), TargetSize, ShrinkPace)) return later("ShrinkStep", 0);
    // The exact comparison works because a way back copies OriginalSize into TargetSize unchanged.
    SmallCompleted(TargetSize != OriginalSize, true);
    // Who is carried changes by their own state: a giant stops being one, anybody else becomes
    // small. Their scale is left alone, since restoreScale is false in the one case that reads it.
    if (auto carried = carriedBy(*object())) carried->SmallCompleted(!carried->isBig, !carried->isBig);
    SmallFlag = false;
}

// From 0.2 the target is the own size, from 1 it is 4. With keepFromCurrent somebody already at 4
// goes on to 5.6, which is also the only way past the check for giants.
void PersonSize::ChangeSizeBig(bool keepFromCurrent) {
    float now = object()->localScale().y;
    if ((isBig && now > OriginalSize - Near && !keepFromCurrent) || BigFlag) return;
    SmallFlag = false;
    BigFlag = true;
    TargetSize = now < OriginalSize ? OriginalSize : keepFromCurrent ? now * MuchBigger : Giant;
    GrowStep();
}

void PersonSize::GrowStep() {
    if (!BigFlag) return;
    if (!comesTo(*object(), TargetSize, GrowPace)) return later("GrowStep", 0);
    BigCompleted(TargetSize != OriginalSize, true);
    if (auto carried = carriedBy(*object())) carried->BigCompleted(!carried->isSmall, !carried->isSmall);
    BigFlag = false;
}

// With isTarget the body has become tiny; without it, it has come back from giant size.
void PersonSize::SmallCompleted(bool isTarget, bool restoreScale) {
    auto& body = *object();
    bool  player = body.tag() == "Player";
    // These two belong to giants alone, so they go in both cases.
    with<ImpulseCollider>(body, [](ImpulseCollider& hard) { hard.destroy(); });
    if (m_Health) m_Health->BigFlag = false;

    if (isTarget) {
        isSmall = true;
        with<CharacterIK>(body, [](CharacterIK& feet) { feet.FootIKON = false; });
        if (player && TrophyManager::Instance) TrophyManager::Instance->MissionClear(TrophyID::AliceSmall);
        with<Fly>(body, [](Fly& fly) {
            fly.BigFlag = false;
            if (fly.m_Flying) fly.ChangeColSize(true);
        });
        with<Sit>(body, [](Sit& sit) { sit.SetSmall(true); });
        if (auto town = TownPrompts::here()) town->ChangeClothFlagOFF();
        if (m_Controller) {
            m_Controller->SetMaxStepHeight(0.05f);
            m_Controller->SetStepOffsetZ(-0.8f);
        }
        return;
    }
    isBig = false;
    // Many small additions may end a hair off the own size. ChangeSizeBig compares without slack,
    // so a scale just below it would make the next growth stop at the own size instead of 4.
    if (restoreScale) body.setLocalScale(Ones * OriginalSize);
    // From here on, what BigCompleted gave the giant is taken back; a new giant ability there
    // needs its counterpart here.
    with<Jump>(body, [](Jump& jump) { jump.m_Force = OwnJump; });
    with<Fly>(body, [](Fly& fly) {
        fly.BigFlag = false;
        fly.m_FlySpeed = fly.OriginalSpeed;
    });
    if (m_Rigidbody) m_Rigidbody->setMass(OwnMass);
    if (m_Controller) {
        m_Controller->SetAirSpeed({0.5f, 0, 0.5f});
        m_Controller->BigFlag = false;
        m_Controller->m_UseRootMotion = true;
    }
}

void PersonSize::BigCompleted(bool isTarget, bool restoreScale) {
    auto& body = *object();
    bool  player = body.tag() == "Player";
    // Foot placement and step height return in both cases, as SmallCompleted had reduced them for
    // the tiny body.
    with<CharacterIK>(body, [](CharacterIK& feet) { feet.FootIKON = true; });
    if (m_Controller) {
        m_Controller->SetMaxStepHeight(0.4f);
        m_Controller->SetStepOffsetZ(0.1f);
    }
    if (m_CharacterAI) m_CharacterAI->VisibleAlways = isTarget;

    if (!isTarget) {
        isSmall = false;
        if (restoreScale) body.setLocalScale(Ones * OriginalSize);
        if (m_CapsuleCollider) m_CapsuleCollider->setRadius(0.3f);
        with<Sit>(body, [](Sit& sit) { sit.SetSmall(false); });
        return;
    }
    isBig = true;
    with<Fly>(body, [](Fly& fly) {
        fly.m_FlySpeed = GiantFlight;
        fly.BigFlag = true;
    });
    if (m_Controller) {
        m_Controller->m_UseRootMotion = false;
        m_Controller->SetGroundSpeed(GiantPace);
        m_Controller->SetAirSpeed({2, 0, 2});
        m_Controller->BigFlag = true;
    }
    with<Jump>(body, [](Jump& jump) { jump.m_Force = GiantJump; });
    if (m_Rigidbody) m_Rigidbody->setMass(GiantMass);
    if (m_Health) m_Health->BigFlag = true;
    // A giant who grows further comes through here again and must not get a second one.
    if (!body.get<ImpulseCollider>()) body.add<ImpulseCollider>();     // hurts what it bumps into
    if (player && TrophyManager::Instance) TrophyManager::Instance->MissionClear(TrophyID::AliceLarge);
    if (auto town = TownPrompts::here()) town->ChangeClothFlagOFF();
}

// ---- The head alone ----

void PersonSize::BigFaceStart() {
    // Two stages, to 4 and then to 12; a third call does nothing.
    if (isBigFace2) return;
    if (!Headtrm && m_Animator) Headtrm = m_Animator->bone(HeadBone);
    if (!Headtrm)
        if (auto marker = object()->get<HeadTrm>()) Headtrm = marker->trm;
    // Leaves before a stage is marked, so a body without a known head does not use one up.
    if (!Headtrm) return;
    (isBigFace1 ? isBigFace2 : isBigFace1) = true;
    TargetFaceSize = isBigFace2 ? SecondBigHead : FirstBigHead;
    BigFaceStep();
}

void PersonSize::BigFaceStep() {
    if (!Headtrm) return;
    // The flag stays true while the head grows, which tells takeSize whether the next body has to
    // go on with it.
    BigFaceFlag = !comesTo(*Headtrm, TargetFaceSize, GrowPace);
    if (BigFaceFlag) later("BigFaceStep", 0);
}

// ---- In other clothes ----

/// The new body may be a kept one, which still has the size that somebody had in it.
void PersonSize::takeSize(const PersonSize& before, bool wasSmall, bool wasBig) {
    // wasSmall and wasBig say how this body was left; isSmall and isBig already speak for the
    // person moving in. Old states are undone before new ones are applied: the other way round,
    // undoing tiny would switch VisibleAlways off again for a giant.
    OriginalSize = before.OriginalSize;
    OriginalFaceSize = before.OriginalFaceSize;
    DeepCopiedSize = true;
    if (wasSmall && !isSmall) BigCompleted(false, true);
    if (wasBig && !isBig) SmallCompleted(false, true);
    if (isSmall) SmallCompleted(true, false);
    if (isBig) BigCompleted(true, false);
    // SmallCompleted leaves the radius alone, because ChangeSizeSmall normally sets it beforehand.
    if (isSmall && m_CapsuleCollider) m_CapsuleCollider->setRadius(TinyRadius);

    SmallFlag = before.SmallFlag;
    BigFlag = before.BigFlag;
    TargetSize = before.TargetSize;
    // Somebody in the middle of a change may be neither small nor big yet, so the flags count as
    // well.
    if (isSmall || isBig || SmallFlag || BigFlag) object()->setLocalScale(before.object()->localScale());
    // Steps booked in this body's earlier use would otherwise run beside those booked below.
    for (auto* step : {"ShrinkStep", "GrowStep", "BigFaceStep"}) cancel(step);
    if (SmallFlag) later("ShrinkStep", 0);
    if (BigFlag) later("GrowStep", 0);

    // isBigFace1 stays true in the second stage, so this covers both.
    if (!isBigFace1 || !Headtrm || !before.Headtrm) return;
    Headtrm->setLocalScale(before.Headtrm->localScale());
    TargetFaceSize = before.TargetFaceSize;
    if (before.BigFaceFlag) later("BigFaceStep", 0);
}
