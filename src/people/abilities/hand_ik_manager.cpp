/*
 * Lets two people walk hand in hand. SetHoldHands gives each body a FullBodyIK, hangs a shared rig
 * on the leader and turns its two targets to suit the pair. In each late step HoldingHands places
 * the rig where both arms reach and leads the leader's right and the partner's left hand to the
 * targets. It also watches for the two drifting apart or the leader sitting down, and then calls
 * EndHoldHands, which clears both solver references and takes the rig back. HoldHandsMobMove
 * meanwhile copies the leader's forward input to the partner's animator.
 */
#include "people/abilities/hand_ik_manager.hpp"

#include "npc/character_ai.hpp"
#include "people/abilities/dance_generic.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/is_rendered.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "town/body_kinds.hpp"

#include <algorithm>
#include <cmath>

static const Register<HandIKManager> hands("HandIKManager", [](Fields<HandIKManager>& it) {
    it.field("HandsTarget", &HandIKManager::HandsTarget); it.field("HoldHands_MoveTarget", &HandIKManager::HoldHands_MoveTarget);
});
static const Register<HoldingHands> rig("HoldingHands", [](Fields<HoldingHands>& it) {
    it.field("rightHandTarget", &HoldingHands::rightHandTarget); it.field("leftHandTarget", &HoldingHands::leftHandTarget);
    it.field("speed", &HoldingHands::speed);
    it.lateOrder(-1);                                  // the arms reach afterwards
});
static const Register<HoldHandsMobMove>          follower("HoldHandsMobMove");
static const Register<HoldHandsMoveTargetScript> carrier("HoldHandsMoveTargetScript");

namespace {
// Compared with a squared distance, which saves the root: bodies 3 metres apart give 9 and hold
// on, 3.2 metres give 10.24 and let go.
constexpr float LetGoDistance = 10;                    // squared metres
constexpr float Relaxed = 0.93f;                       // of an arm's length: it is not stretched
constexpr float Palm = 0.14f, Thin = 0.03f;            // of an arm's length, from the wrist

// The turns below were measured on hands that point another way at rest.
const Quat RigTurn = Quat::angles(13.1f, -36.7f, 30.29f);
// Takes the default turns of rig and target out again, so with the default placement the hand
// stands at -75 degrees about z in the leader's axes. Other placements shift it by their
// difference from the default. RigTurn must be defined first, because these constants are
// initialised in order.
const Quat RightHang = (RigTurn * Quat::angles(0, 84, -120)).inverse() * Quat::angles(0, 0, -75);
const Quat LeftHang = (RigTurn * Quat::angles(2.67f, 48.6f, 60.8f)).inverse() * Quat::angles(0, 0, 75);

/// How the pair's hands are turned, and the two against it.
struct Placement { Vec3 rig, right, left; };

struct Walker {
    explicit Walker(Ref<Object> body) : cat(BodyKinds::isCatButler(body)), child(BodyKinds::isChild(body)) {
        auto who = body->get<CharacterStatus>();
        girl = who && who->Sex != 0;
    }
    bool cat, child, girl = false;
    bool small() const { return cat || child; }
};

/// Later lines know better than earlier ones.
Placement placeFor(const Walker& leader, const Walker& partner) {
    // For a grown boy leading a small girl, the second line sets right and left, and the third
    // then replaces left alone. Moving a line therefore changes the result for pairs that match
    // several.
    Placement p{{13.1f, -36.7f, 30.29f}, {0, 84, -120}, {2.67f, 48.6f, 60.8f}};
    if (!leader.girl && partner.girl) p.right = {0, 46.57f, -120}, p.left = {2.67f, 15.26f, 60.8f};
    if (partner.small() && !leader.small()) p.left = {-60.4f, 134.68f, 0};
    if (leader.child && !leader.cat && !partner.small()) p.rig = {0, 0, 27};
    if (leader.small() && partner.small()) p.right = {-8.6f, 65.5f, -135.41f}, p.left = {-8.3f, -11.55f, 54.6f};
    return p;
}

Ref<Object> boneOf(Ref<FullBodyIK> who, Bone bone) {
    auto animator = who ? who->object()->get<Animator>() : nullptr;
    return animator ? animator->bone(bone) : nullptr;
}

struct Arm {
    Vec3  shoulder;
    float length = 0;
};
Arm armOf(Ref<FullBodyIK> who, Bone upper, Bone lower, Bone end) {
    auto shoulder = boneOf(who, upper), elbow = boneOf(who, lower), wrist = boneOf(who, end);
    // A missing bone gives length 0, and the late step then leaves the rig where it is.
    if (!shoulder || !elbow || !wrist) return {};
    return {shoulder->position(), distance(shoulder->position(), elbow->position()) + distance(elbow->position(), wrist->position())};
}

/// Between the two, as low as both arms reach: a tall one's hangs, a small one's goes up to it.
Vec3 meetingPoint(const Arm& one, const Arm& other) {
    // The longer arm spans more of the gap: with lengths 0.6 and 0.4 and shoulders 0.5 apart, the
    // point lies 0.3 from the first and 0.2 from the second. The caller makes sure that both
    // lengths are above 0.
    Vec3 at = lerp(one.shoulder, other.shoulder, one.length / (one.length + other.length));
    auto lowest = [&](const Arm& arm) {
        // For length 0.6 the reach is 0.6 * 1.14 * 0.93 = 0.636. With 0.3 across, the hand can
        // hang sqrt(0.405 - 0.09) = 0.56 below the shoulder. If the point is too far off, the
        // maximum with 0 keeps it at shoulder height.
        float across = std::hypot(at.x - arm.shoulder.x, at.z - arm.shoulder.z), reach = arm.length * (1 + Palm) * Relaxed;
        return arm.shoulder.y - std::sqrt(std::max(0.f, reach * reach - across * across));
    };
    // The higher of the two lowest points wins, since the other arm can bend but this one cannot
    // stretch.
    at.y = std::max(lowest(one), lowest(other));
    return at;
}

void reachOut(FullBodyIK& body, FullBodyIK::Limb hand) {
    body.setEnabled(true);
    body.limb[hand].positionWeight = body.limb[hand].rotationWeight = 1;
    body.limb[hand].keepRelative = 0.5f;
    body.reach[hand] = 0.05f;
    body.keepRotation[hand] = 1;
}

/// The arm hangs again. Whoever feels for the ground with the same solver keeps it.
void letGo(Ref<FullBodyIK>& arms, FullBodyIK::Limb hand) {
    if (!arms) return;
    arms->limb[hand] = {};
    arms->reach[hand] = arms->keepRotation[hand] = 0;
    if (auto mind = arms->object()->get<CharacterAI>()) mind->isHoldHands = false;
    if (auto steps = arms->object()->get<HoldHandsMobMove>()) steps->destroy();
    if (auto feet = arms->object()->get<CharacterIK>()) feet->setEnabled(true);
    else arms->destroy();
    // Clears the rig's own reference, because the parameter refers to it. The late step returns
    // early without it, and a second EndHoldHands finds nobody to let go.
    arms = {};
}
}

// ---- Taking and leaving hands ----

void HandIKManager::onWake() {
    Instance = this;
    if (!HoldHands_MoveTarget) {
        HoldHands_MoveTarget = makeObject("HoldHandsMoveTarget", object());
        HoldHands_MoveTarget->add<HoldHandsMoveTargetScript>();
    }
    if (HandsTarget) return;
    auto rig = makeObject("HandsTarget", object());
    // Switched off before HoldingHands is added; SetHoldHands switches it on once a pair is set.
    rig->setActive(false);
    HandsTarget = rig->add<HoldingHands>();
    HandsTarget->rightHandTarget = makeObject("RightHand", rig);
    HandsTarget->leftHandTarget = makeObject("LeftHand", rig);
}

Ref<FullBodyIK> HandIKManager::GetOrAddBodyIK(Ref<Object> body) {
    if (auto arms = body->get<FullBodyIK>()) return arms;
    auto arms = body->add<FullBodyIK>();
    arms->detectBones();
    return arms;
}

void HandIKManager::SetHoldHands(Ref<Object> leader, Ref<Object> partner) {
    auto& rig = *HandsTarget;
    rig.rightHandChar = GetOrAddBodyIK(leader);
    rig.leftHandChar = GetOrAddBodyIK(partner);
    reachOut(*rig.rightHandChar, FullBodyIK::RightHand);
    reachOut(*rig.leftHandChar, FullBodyIK::LeftHand);
    rig.crossFade = 0.2f;
    rig.FreezeHandsPos = true;

    auto place = placeFor(Walker(leader), Walker(partner));
    rig.object()->setParent(leader, Object::Keep::Local);
    rig.object()->setLocalPose({}, Quat::angles(place.rig));
    // The rig must already be turned, as InitHand measures the hands against it. InitHand also
    // puts the targets back to their start rotations, so the pair's own turns have to follow it or
    // they would be lost.
    rig.InitHand();
    rig.rightHandTarget->setLocalPose({}, Quat::angles(place.right));
    rig.leftHandTarget->setLocalPose({}, Quat::angles(place.left));
    if (auto view = partner->inChildren<IsRendered>(true)) view->AnimatorStop = false;
    rig.object()->setActive(true);
}

void HandIKManager::EndHoldHands() {
    auto& rig = *HandsTarget;
    if (rig.leftHandChar) {
        auto partner = rig.leftHandChar->object();
        letGoOfBody(*partner, *object());
        partner->setParent({});
        // A scale or width of zero means that none was stored, and the partner keeps what it has.
        if (length(scaleBU) > 0) partner->setLocalScale(scaleBU);
        if (auto capsule = partner->get<CapsuleCollider>(); capsule && widthBU > 0) capsule->setRadius(widthBU);
        if (partner->tag() != "Player") {
            if (auto mind = partner->get<CharacterAI>()) {
                mind->setEnabled(true);
                mind->StopMove(true);
            }
            if (auto animal = partner->get<DanceGeneric>(); animal && animal->CheckHumanoid()) animal->ChangeHumanoidCol();
            if (auto view = partner->inChildren<IsRendered>(true)) view->AnimatorStop = true;
        }
    }
    // Only now, since the partner above was found through leftHandChar, which this call empties.
    letGo(rig.leftHandChar, FullBodyIK::LeftHand);
    letGo(rig.rightHandChar, FullBodyIK::RightHand);
    rig.setEnabled(false);
    rig.object()->setParent(object());
    rig.object()->setActive(false);
    if (HoldHands_MoveTarget) HoldHands_MoveTarget->setParent(object());
}

// ---- Where the hands meet ----

void HoldingHands::onStart() {
    if (rightHandTarget) rightTargetStartRotation = rightHandTarget->localRotation();
    if (leftHandTarget) leftTargetStartRotation = leftHandTarget->localRotation();
    if (!rightHandChar) setEnabled(false);
}

void HoldingHands::InitHand() {
    // Stores the rig's turn as seen from the hand, so that hand rotation times offset gives the
    // rig's rotation back later.
    if (auto hand = boneOf(rightHandChar, Bone::RightHand)) rightHandRotationOffset = hand->rotation().inverse() * object()->rotation();
    if (auto hand = boneOf(leftHandChar, Bone::LeftHand)) leftHandRotationOffset = hand->rotation().inverse() * object()->rotation();
    setEnabled(true);
    if (rightHandTarget) rightHandTarget->setLocalRotation(rightTargetStartRotation);
    if (leftHandTarget) leftHandTarget->setLocalRotation(leftTargetStartRotation);
}

void HoldingHands::onLateStep() {
    if (!rightHandChar || !leftHandChar) return;
    auto right = boneOf(rightHandChar, Bone::RightHand), left = boneOf(leftHandChar, Bone::LeftHand);
    if (!FreezeHandsPos && right && left) {
        // Used only while the position is not frozen. A crossFade of 0 follows the right hand
        // alone, 1 the left; SetHoldHands sets 0.2, nearer to the leader.
        Vec3 between = lerp(right->position(), left->position(), crossFade);
        object()->setPosition(lerp(object()->position(), between, Time::step() * speed));
        object()->setRotation(slerp(right->rotation() * rightHandRotationOffset, left->rotation() * leftHandRotationOffset, crossFade));
    }
    auto one = armOf(rightHandChar, Bone::RightArm, Bone::RightForearm, Bone::RightHand);
    auto other = armOf(leftHandChar, Bone::LeftArm, Bone::LeftForearm, Bone::LeftHand);
    if (FreezeHandsPos && one.length > 0 && other.length > 0) object()->setPosition(meetingPoint(one, other));
    auto lead = [](FullBodyIK::Effector& hand, Ref<Object> target, Quat hang, float length, float side) {
        if (!target) return;
        hand.rotation = target->rotation() * hang;
        // The solver places the wrist, so it is set back from the target until the palm lies
        // there. For an arm of 0.6 that is 0.084 along x and 0.018 along y; side mirrors x for the
        // left hand.
        hand.position = target->position() - hand.rotation * Vec3{side * Palm, -Thin, 0} * length;      // palm on palm
    };
    lead(rightHandChar->limb[FullBodyIK::RightHand], rightHandTarget, RightHang, one.length, 1);
    lead(leftHandChar->limb[FullBodyIK::LeftHand], leftHandTarget, LeftHang, other.length, -1);
    Vec3 apart = rightHandChar->object()->position() - leftHandChar->object()->position();
    auto sit = rightHandChar->object()->get<Sit>();                     // nobody stands in a friend's chair
    // Stays at the end of the step: EndHoldHands empties both references that the lines above use.
    if ((dot(apart, apart) > LetGoDistance || (sit && sit->IsActive())) && HandIKManager::Instance) HandIKManager::Instance->EndHoldHands();
}

// ---- The friend's steps ----

void HoldHandsMobMove::onWake() { cAnimator = object()->get<Animator>(); }

void HoldHandsMobMove::SetTarget(Ref<Object> leader) {
    tAnimator = leader ? leader->get<Animator>() : nullptr;
}

void HoldHandsMobMove::onPhysicsStep() {
    // Without a leader, or if either body has no Animator, the partner's values stay untouched.
    if (!tAnimator || !cAnimator) return;
    cAnimator->setFloat("Forward Input", tAnimator->getFloat("Forward Input"));
    // The partner is given no turning of its own, only the leader's pace.
    cAnimator->setFloat("Yaw", 0);
}
