/*
 * Lets two characters walk hand in hand. `SetHoldHands` gives both an arm solver, picks a
 * placement from their sex and build, and hangs a shared rig from the leader's hips. The rig
 * carries two targets: the leader's right hand and the partner's left are drawn to them in every
 * late step. `EndHoldHands` undoes this, either when called or when the two drift too far apart.
 * There is one rig, so one pair at a time; empty character references mean that nobody is holding
 * hands.
 */
#include "characters/hand_ik_manager.hpp"

#include "characters/character_status.hpp"
#include "characters/dance_generic.hpp"
#include "npc/character_ai.hpp"
#include "npc/is_rendered.hpp"
#include "platform/ik.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "player/body_kinds.hpp"
#include "player/character_ik.hpp"

namespace {
// Compared with a dot product, which spares a square root: 10 is a distance of about 3.16 metres.
constexpr float LetGoDistance = 10;                    // squared metres
constexpr float RoundRig = 1;                          // metres up, for a body without hips

// The places below were measured from lower hips, and for hands that point another way at rest.
constexpr float GirlsHips = 0.46f, BoysHips = 0.2f;
const Quat      RigTurn = Quat::angles(13.1f, -36.7f, 30.29f);
// Cancels the default turn of rig and target, then applies the hand's own rest. With the default
// placement the target is turned by hips * RigTurn * (0, 84, -120); multiplied by this, only hips
// * (0, 0, -75) remains. Other placements keep their difference from the default. Change the
// default angles in `placeFor` and these must change too.
const Quat      RightHang = (RigTurn * Quat::angles(0, 84, -120)).inverse() * Quat::angles(0, 0, -75);
const Quat      LeftHang = (RigTurn * Quat::angles(2.67f, 48.6f, 60.8f)).inverse() * Quat::angles(0, 0, 75);

// A local position, and a turn as Euler angles in degrees.
struct Pose { Vec3 at, turn; };

/// Where the hands meet, seen from the leader's hips; and the two hands, seen from there.
struct Placement { Pose rig, right, left; };

struct Walker {
    explicit Walker(Ref<Object> body) : cat(BodyKinds::isCatButler(body)), child(BodyKinds::isChild(body)) {
        auto who = body->get<CharacterStatus>();
        // A body without a status counts as a boy.
        girl = who && who->Sex != 0;
    }
    bool cat, child, girl = false;
    bool small() const { return cat || child; }
};

/// Later lines know better than earlier ones.
Placement placeFor(const Walker& leader, const Walker& partner) {
    // The base case, which the lines below overwrite in part. Two full-sized girls keep this rig
    // and get only their hand positions from the next two assignments. The order of the blocks is
    // therefore part of the result.
    Placement p{{{0.33f, 0.56f, 0}, {13.1f, -36.7f, 30.29f}}, {{}, {0, 84, -120}}, {{}, {2.67f, 48.6f, 60.8f}}};
    if (leader.small() && partner.small()) p.rig.at = {0.24f, 0.35f, 0};
    p.right.at = !leader.girl ? Vec3{0, -0.03f, 0.0386f} : partner.girl ? Vec3{-0.13f, -0.1f, -0.0088f} : Vec3{-0.06f, -0.08f, 0.0386f};
    p.left.at = !partner.girl ? Vec3{-0.06f, -0.03f, 0.07f} : leader.girl ? Vec3{-0.091f, -0.071f, 0.039f} : Vec3{-0.06f, -0.08f, 0.07f};
    if (!leader.girl) {
        p.rig.at = {0.26f, 0.27f, 0.12f};
        if (partner.girl) {
            p.right = {{0, -0.03f, 0.0386f}, {0, 46.57f, -120}};
            p.left = {{-0.06f, -0.08f, 0.07f}, {2.67f, 15.26f, 60.8f}};
        }
    }
    // Replaces the rig's position and the partner's hand, but leaves the leader's hand as chosen
    // above.
    if (partner.small() && !leader.small()) {
        p.rig.at = leader.girl ? Vec3{0.253f, 0.45f, 0} : Vec3{0.253f, 0.24f, 0};
        p.left = {{-0.1371f, -0.1415f, 0.056f}, {-60.4f, 134.68f, 0}};
    }
    if (leader.child && !leader.cat && !partner.small()) p.rig.turn = {0, 0, 27};
    if (leader.small() && partner.small()) {
        p.right = {{-0.06f, -0.1f, 0.0237f}, {-8.6f, 65.5f, -135.41f}};
        p.left = {{-0.06f, -0.08f, 0.07f}, {-8.3f, -11.55f, 54.6f}};
    }
    // Keeps the depth set so far: a cat boy leading a full-sized boy goes from (0.26, 0.27, 0.12)
    // to (0.41, 0.96, 0.12).
    auto reach = [&](float x, float y) { p.rig.at = {x, y, p.rig.at.z}; };
    if (leader.cat) reach(0.41f, 0.96f);
    // With two cats this line wins over the one before, so the height is 0.54 and not 0.96.
    if (partner.cat) reach(0.41f, 0.54f);
    if (partner.cat && leader.child && !leader.cat) reach(0.23f, 0.32f);
    if (leader.cat && partner.child && !partner.cat) p.rig.at.y = 0.55f;
    return p;
}

void put(Ref<Object> thing, const Pose& pose) {
    if (thing) thing->setLocalPose(pose.at, Quat::angles(pose.turn));
}

// Null when there is no solver, no animator or no such bone; callers must check.
Ref<Object> boneOf(Ref<FullBodyIK> who, Bone bone) {
    auto animator = who ? who->object()->get<Animator>() : nullptr;
    return animator ? animator->bone(bone) : nullptr;
}

// Sets one limb only, so other limbs of a solver the body already had keep their settings. `letGo`
// clears the same hand.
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
    // A body with `CharacterIK` keeps its solver, since the feet use it as well; otherwise the
    // solver has no more use and goes.
    if (auto feet = arms->object()->get<CharacterIK>()) feet->setEnabled(true);
    else arms->destroy();
    // `arms` is the rig's own reference. Emptying it makes `onLateStep` return early and a second
    // `letGo` do nothing.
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
    // Inactive until the first pair is ready, because `HoldingHands::onStart` disables the
    // component when it finds no leader.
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
    // The rig rides on the leader's hips instead of following the hands, so `crossFade` has no
    // effect while this is set.
    rig.FreezeHandsPos = true;

    Walker ahead(leader);
    auto   place = placeFor(ahead, Walker(partner));
    auto   hips = boneOf(rig.rightHandChar, Bone::Hips);
    if (hips) {
        auto lower = makeObject("HandHold", hips);
        // The placements count from lower hips. For two full-sized girls the rig's 0.56 less 0.46
        // ends 0.10 above the hip bone; for two such boys, 0.27 less 0.2 leaves 0.07.
        lower->setLocalPosition({0, ahead.girl ? -GirlsHips : -BoysHips, 0});
        rig.object()->setParent(lower, Object::Keep::Local);
    } else rig.object()->setParent(leader, Object::Keep::Local);
    put(rig.object(), place.rig);
    // Must follow `put`, which overwrites the local position.
    if (!hips) rig.object()->move(Up * RoundRig);
    // Resets the targets' local rotation, so the hands are placed only after it.
    rig.InitHand();
    put(rig.rightHandTarget, place.right);
    put(rig.leftHandTarget, place.left);
    if (auto view = partner->inChildren<IsRendered>(true)) view->AnimatorStop = false;
    rig.object()->setActive(true);
}

void HandIKManager::EndHoldHands() {
    auto& rig = *HandsTarget;
    // The partner is restored before `letGo`, which empties the reference needed to reach it.
    if (rig.leftHandChar) {
        auto partner = rig.leftHandChar->object();
        partner->setParent({});
        // A zero `scaleBU` means no scale was kept; applying it would shrink the partner to
        // nothing. The scale is local, so it is set after the parent is gone.
        if (length(scaleBU) > 0) partner->setLocalScale(scaleBU);
        // The rest hands a non-player partner back to its AI and physics; a player has neither
        // changed here.
        if (partner->tag() != "Player") {
            if (auto mind = partner->get<CharacterAI>()) {
                mind->setEnabled(true);
                mind->StopMove(true);
            }
            if (auto capsule = partner->get<CapsuleCollider>()) capsule->setRadius(0.3f);
            // Comes after the general radius of 0.3, so the animal's own collider change is not
            // overwritten.
            if (auto animal = partner->get<DanceGeneric>(); animal && animal->CheckHumanoid()) animal->ChangeHumanoidCol();
            if (auto body = partner->get<Body>()) body->setKinematic(false);
            if (auto view = partner->inChildren<IsRendered>(true)) view->AnimatorStop = true;
        }
    }
    letGo(rig.leftHandChar, FullBodyIK::LeftHand);
    letGo(rig.rightHandChar, FullBodyIK::RightHand);
    rig.setEnabled(false);
    // Read before the rig moves away, since the holder can be destroyed only once the rig is no
    // longer its child. The name check matters: for a leader without hips the parent is the leader
    // itself.
    auto hold = rig.object()->parent();
    rig.object()->setParent(object());
    if (hold && hold->name() == "HandHold") hold->destroy();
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
    // Stores the rig's rotation as seen from the hand, so that hand rotation * offset gives the
    // rig's present rotation again and the rig does not jump when it starts to follow.
    if (auto hand = boneOf(rightHandChar, Bone::RightHand)) rightHandRotationOffset = hand->rotation().inverse() * object()->rotation();
    if (auto hand = boneOf(leftHandChar, Bone::LeftHand)) leftHandRotationOffset = hand->rotation().inverse() * object()->rotation();
    // `EndHoldHands` switches the component off, so each new pair has to switch it on.
    setEnabled(true);
    if (rightHandTarget) rightHandTarget->setLocalRotation(rightTargetStartRotation);
    if (leftHandTarget) leftHandTarget->setLocalRotation(leftTargetStartRotation);
}

void HoldingHands::onLateStep() {
    if (!rightHandChar || !leftHandChar) return;
    auto right = boneOf(rightHandChar, Bone::RightHand), left = boneOf(leftHandChar, Bone::LeftHand);
    if (!FreezeHandsPos && right && left) {
        // `crossFade` runs from the leader's hand at 0 to the partner's at 1: at 0.2, hands at x =
        // 0 and x = 1 put the goal at 0.2. The rig then closes part of the gap each frame.
        Vec3 between = lerp(right->position(), left->position(), crossFade);
        object()->setPosition(lerp(object()->position(), between, Time::step() * speed));
        object()->setRotation(slerp(right->rotation() * rightHandRotationOffset, left->rotation() * leftHandRotationOffset, crossFade));
    }
    auto lead = [](FullBodyIK::Effector& hand, Ref<Object> target, Quat hang) {
        if (!target) return;
        hand.position = target->position();
        hand.rotation = target->rotation() * hang;
    };
    lead(rightHandChar->limb[FullBodyIK::RightHand], rightHandTarget, RightHang);
    lead(leftHandChar->limb[FullBodyIK::LeftHand], leftHandTarget, LeftHang);
    // Measured between the bodies, height included, and not between the hands. At 3.2 metres the
    // square is 10.24 and the hold ends.
    Vec3 apart = rightHandChar->object()->position() - leftHandChar->object()->position();
    if (dot(apart, apart) > LetGoDistance && HandIKManager::Instance) HandIKManager::Instance->EndHoldHands();
}

// ---- The friend's steps ----

void HoldHandsMobMove::onWake() { cAnimator = object()->get<Animator>(); }

// Null is allowed: it clears the animator too, and the steps then stop being copied.
void HoldHandsMobMove::SetTarget(Ref<Object> leader) {
    Target = leader;
    tAnimator = leader ? leader->get<Animator>() : nullptr;
}

void HoldHandsMobMove::onPhysicsStep() {
    if (!tAnimator || !cAnimator) return;
    // The friend's legs keep the leader's pace, while a yaw of 0 keeps turning out of its
    // animation.
    cAnimator->setFloat("Forward Input", tAnimator->getFloat("Forward Input"));
    cAnimator->setFloat("Yaw", 0);
}
