#include "people/body/ragdoll_generater.hpp"

#include "combat/condition.hpp"
#include "combat/fair_play.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/die.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/solid_body.hpp"
#include "people/character_status.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"

// Falling limp: eleven bones get colliders, masses and joints like those of a template.

using Doll = RagdollGenerater;

struct RagdollRegistration {
    static void describe(Fields<Doll>& it) {
        it.field("RagdollCopy", &Doll::RagdollCopy);
        it.field("ragdollType", &Doll::ragdollType);
        it.field("OnDeathOnly", &Doll::OnDeathOnly);
        it.handler("RagdollOFF", &Doll::RagdollOFF);
        it.handler("RagdollOnDelayed", &Doll::RagdollOnDelayed);
        it.handler("ComeToRest", &Doll::ComeToRest);
    }
};
static const Register<Doll> type("RagdollGenerater", RagdollRegistration::describe);

struct Limb {
    Bone        bone;
    Ref<Object> Doll::*own;
    int         hangsOn;                       // in this table
};
static const Limb limbs[]{
    {Bone::Hips, &Doll::Hip_T, -1},          {Bone::Spine, &Doll::UpperBody_T, 0},     {Bone::Head, &Doll::Head_T, 1},
    {Bone::LeftArm, &Doll::ArmL_T, 1},       {Bone::LeftForearm, &Doll::Arm2L_T, 3},   {Bone::RightArm, &Doll::ArmR_T, 1},
    {Bone::RightForearm, &Doll::Arm2R_T, 5}, {Bone::LeftThigh, &Doll::LegL_T, 0},      {Bone::LeftShin, &Doll::KneeL_T, 7},
    {Bone::RightThigh, &Doll::LegR_T, 0},    {Bone::RightShin, &Doll::KneeR_T, 9}};
static const Limb others[]{
    {Bone::Neck, &Doll::Neck_T, -1},          {Bone::Chest, &Doll::Chest_T, -1},     {Bone::LeftShoulder, &Doll::ShoulderL_T, -1},
    {Bone::RightShoulder, &Doll::ShoulderR_T, -1}, {Bone::LeftHand, &Doll::HandL_T, -1}, {Bone::RightHand, &Doll::HandR_T, -1},
    {Bone::LeftFoot, &Doll::FootL_T, -1},     {Bone::RightFoot, &Doll::FootR_T, -1}};

// ---- Its bones and its template ----

void Doll::onWake() {
    if (RagdollCopy) RagdollSet(RagdollCopy);
    else FindBones();
    Initialized = true;
    setEnabled(false);                         // until there is something to do
}

void Doll::FindBones() {
    auto animator = object()->get<Animator>();
    if (!animator) return;
    auto find = [&](const Limb& one) {
        if (!(this->*one.own)) this->*one.own = animator->bone(one.bone);
    };
    bool first = !Hip_T;
    for (auto& one : limbs) find(one);
    for (auto& one : others) find(one);
    if (first && Hip_T) HipPos = Hip_T->localPosition();
}

bool Doll::RagdollSet(Ref<Object> copyFrom) {
    if (!copyFrom) return false;
    RagdollCopy = copyFrom;
    if (!copyFrom->find(boneName(Bone::Head))) return false;
    FindBones();
    if (auto die = object()->get<Die>()) die->m_RagdollGenerater = this;
    return true;
}

void Doll::RagdollSetFromType() {
    if (ragdollType != RagdollType::None && !RagdollCopy && RagdollManager::Instance) RagdollSet(RagdollManager::Instance->GetRagdollObj(ragdollType));
}

/// The first limb that a template has no weight or no form for; none if it is whole.
static const Limb* missingIn(const Object& like) {
    for (auto& one : limbs)
        if (auto bone = like.find(boneName(one.bone)); !bone || !bone->get<Collider>() || !bone->get<Body>()) return &one;
    return nullptr;
}

/// Looks at all of it before the body is touched: nobody falls by half.
bool Doll::FindTemplate() {
    if (!RagdollCopy && ragdollType == RagdollType::None) {
        auto status = object()->get<CharacterStatus>();
        ragdollType = status && status->Sex == 1 ? RagdollType::Girl : RagdollType::Boy;
    }
    RagdollSetFromType();
    auto missing = RagdollCopy ? missingIn(*RagdollCopy) : nullptr;
    if (!RagdollCopy) logOnce("There is no template to fall by for " + name());
    if (missing) logOnce("The template " + RagdollCopy->name() + " cannot fall: it lacks its " + boneName(missing->bone));
    return RagdollCopy && !missing && Hip_T && UpperBody_T;
}

// ---- Down ----

bool Doll::isRagdollCheck() const { return UpperBody_T && UpperBody_T->get<BoxCollider>(); }

void Doll::RagdollOnStart(float seconds) { later("RagdollOnDelayed", seconds); }
void Doll::RagdollOnDelayed() { RagdollON(0, false); }

/// Whoever falls limp does nothing else, except lying dead.
static void quitAll(Object& body) {
    auto motor = body.get<RigidbodyCharacterController>();
    if (!motor) return;
    for (size_t i = motor->m_Abilities.size(); i-- > 0;)
        if (auto one = motor->m_Abilities[i]; one && !componentAs<Die>(one.get())) motor->TryStopAbility(one, true);
}

void Doll::RagdollON(float seconds, bool keepTrunkKinematic) {
    if (!knockedOut(*object()) && (OnDeathOnly || FairPlay::isSmallChild(*object()))) return;
    if (!FindTemplate()) return;
    cancel("RagdollOFF");                      // the last blow decides how long it lies
    if (seconds > 0) later("RagdollOFF", seconds);
    if (isRagdollCheck()) return;
    quitAll(*object());
    FistColOFF();

    constexpr float standard = 1.56f;          // the height of the template's body
    auto  capsule = object()->get<CapsuleCollider>();
    auto  body = object()->get<Body>();
    float size = capsule ? capsule->height() / standard : 1;
    Vec3  speed = body ? body->velocity() : Vec3{};
    for (auto& one : limbs)
        if (auto like = RagdollCopy->find(boneName(one.bone)); like && this->*one.own) GiveWeight(*(this->*one.own), *like, size, speed);
    for (auto& one : limbs)
        if (auto like = RagdollCopy->find(boneName(one.bone)); like && one.hangsOn >= 0 && this->*one.own)
            Tie(*(this->*one.own), *like, this->*limbs[one.hangsOn].own);
    if (keepTrunkKinematic)
        for (auto& trunk : {Hip_T, UpperBody_T}) trunk->get<Body>()->setKinematic(true);
    if (knockedOut(*object())) Hip_T->setLayer("Ragdoll");                 // there the dead are looked for

    HandOver(true);
    isRagDoll = true;
    isRagDollDestroy = false;
    settleBody(*object());
    before_.clear();
    seated_.clear();
    risen_ = 1;
    setEnabled(true);
    cancel("ComeToRest");
    later("ComeToRest", !knockedOut(*object()) ? 2 : 0.8f);
}

static Ref<Collider> addCollider(Object& bone, const Object& like, float size) {
    if (auto ball = like.get<SphereCollider>()) {
        auto made = bone.add<SphereCollider>();
        made->setCenter(ball->center() * size);
        made->setRadius(ball->radius() * size);
        return made;
    }
    if (auto box = like.get<BoxCollider>()) {
        auto made = bone.add<BoxCollider>();
        made->setCenter(box->center() * size);
        made->setSize(box->size() * size);
        return made;
    }
    auto capsule = like.get<CapsuleCollider>();
    if (!capsule) return {};
    auto made = bone.add<CapsuleCollider>();
    made->setDirection(capsule->direction());
    made->setCenter(capsule->center() * size);
    made->setRadius(capsule->radius() * size);
    made->setHeight(capsule->height() * size);
    return made;
}

/// A foot that kicks may have a collider and a mass of its own.
void Doll::GiveWeight(Object& bone, const Object& like, float size, Vec3 speed) {
    bone.setLayer(&bone == Hip_T.get() ? object()->layer() : layerNamed("EquipItemCol"));     // people notice the body, not each limb
    if (auto own = bone.get<Collider>()) own->setEnabled(true);
    else if (auto made = addCollider(bone, like, size)) {
        made->setMaterial(like.get<Collider>()->material());
        m_Colliders.push_back(made);
    }
    auto mass = bone.get<Body>();
    if (!mass) {
        mass = bone.add<Body>();
        auto model = like.get<Body>();
        mass->setMass(model->mass());
        mass->setDrag(model->drag());
        mass->setAngularDrag(model->angularDrag());
        mass->setDetectsContinuously(true);    // arms are thinner than the way they fall in a step
        m_Rigidbodies.push_back(mass);
    }
    mass->setKinematic(false);
    mass->setFreeze(Body::None);
    mass->setUsesGravity(true);
    mass->setVelocity(speed);
}

static float twistAbout(Vec3 axis, Quat turn) { return turnBetween(0, 2 * degrees(std::atan2(dot({turn.x, turn.y, turn.z}, axis), turn.w))); }

/// The template's limits count from the stretched pose, a joint's from the pose that it is made in.
void Doll::Tie(Object& bone, const Object& like, Ref<Object> to) {
    auto model = like.get<Joint>();
    if (!model || !to) return;
    float bent = twistAbout(model->axis, bone.localRotation());
    auto  joint = bone.add<Joint>();
    joint->connected = to->get<Body>();
    joint->axis = model->axis;
    joint->swingAxis = model->swingAxis;
    joint->lowTwist = std::min(model->lowTwist - bent, 0.f);
    joint->highTwist = std::max(model->highTwist - bent, 0.f);
    joint->swing1 = model->swing1;
    joint->swing2 = model->swing2;
    m_Joints.push_back(joint);
}

void Doll::TakeWeightOff() {
    auto destroyAll = [](auto& parts) {
        for (auto& one : parts)
            if (one) one->destroyNow();
        parts.clear();
    };
    destroyAll(m_Joints);
    destroyAll(m_Colliders);
    destroyAll(m_Rigidbodies);
}

/// Between the motor and mere physics.
void Doll::HandOver(bool toPhysics) {
    Object& body = *object();
    bool    player = body.tag() == "Player";
    if (auto animator = body.get<Animator>()) animator->setEnabled(!toPhysics);
    if (auto mass = body.get<Body>()) {
        mass->setVelocity({});
        mass->setAngularVelocity({});
    }
    if (auto ik = body.get<CharacterIK>()) {
        if (toPhysics && !isRagDoll) m_IKWasOn = ik->enabled();
        ik->setEnabled(!toPhysics && m_IKWasOn);
    }
    auto motor = body.get<RigidbodyCharacterController>();
    if (motor && (!player || !toPhysics)) motor->setEnabled(!toPhysics);
    if (auto behaviour = body.get<CharacterAI>()) behaviour->setEnabled(!toPhysics && !player);
}

// ---- Up ----

bool Doll::isGettingUp() const { return Time::now() < standsAt_; }

void Doll::RagdollOFF() {
    constexpr float clip = 2, atOnce = 0.6f;   // seconds; a player wants to go on
    cancel("RagdollOFF");
    cancel("ComeToRest");
    if (!isRagDoll || knockedOut(*object())) return;
    bool player = object()->tag() == "Player";
    TakeWeightOff();
    seated_.clear();
    PlaceAtHips(!player);
    HandOver(false);
    isRagDoll = isRagDollDestroy = false;
    settleBody(*object());
    RagdollCount = 0;
    standsAt_ = Time::now() + (player ? atOnce : clip);
    if (Hip_T) Hip_T->setLayer(object()->layer());
    auto motor = object()->get<RigidbodyCharacterController>();
    if (motor && !player) Rises = motor->play(Motion::whole("getup_A2"));
    if (auto reaction = object()->get<DamageVisualization>()) reaction->StopAbility();
}

/// The body goes where its hips lie, on the ground there, and turns so that it only has to rise.
void Doll::PlaceAtHips(bool onItsBack) {
    if (!Hip_T) return;
    constexpr float behind = 0.15f, lying = 0.1f;      // metres: where the clip's hips are, seen from its place
    Vec3 hips = Hip_T->position(), ahead = flat(object()->forward());
    Quat hipsTurn = Hip_T->rotation();
    if (Head_T) {
        Vec3 toFeet = flat(hips - Head_T->position());
        bool faceUp = onItsBack || Hip_T->forward().y > 0;
        if (length(toFeet) > 0.1f) ahead = faceUp ? toFeet : -toFeet;
    }
    ahead = normalised(ahead);
    RayHit   floor;
    uint32_t people = layerMask({"Player", "Enemy", "Ragdoll", "EquipItemCol", "CharacterCollider", "Water", "NoQuery"});
    bool     found = Physics::ray(hips + Up * 0.3f, -Up, &floor, 1.5f, ~people, Triggers::Ignore, object());
    Vec3     at = hips + (onItsBack ? ahead * behind : Vec3{});
    at.y = found ? floor.point.y : hips.y - lying;
    object()->setPose(at, Quat::looking(ahead));
    Hip_T->setPose(hips, hipsTurn);

    before_ = Posed();
    risen_ = 0;
    HipReset();
}

Doll::Pose Doll::Posed() const {
    Pose all;
    std::vector<Ref<Object>> bones{Hip_T};
    for (size_t i = 0; i < bones.size(); i++) {
        Ref<Object> bone = bones[i];
        all.push_back({bone, bone->localPosition(), bone->localRotation()});
        if (bone == Head_T) continue;          // face and hair have a life of their own
        for (auto& below : bone->children()) bones.push_back(below);
    }
    return all;
}

void Doll::onLateStep() {
    if (!seated_.empty()) Settle(Time::step());
    else if (risen_ < 1) Rise(Time::step());
    else if (isRagDoll && !LeaveWater()) HideWhereFarAway();
    else setEnabled(false);
}

/// Clips begin in poses of their own: the limp body goes over into them.
void Doll::Rise(float seconds) {
    constexpr float whole = 0.6f;
    risen_ = std::min(risen_ + seconds / whole, 1.f);
    auto animator = object()->get<Animator>();
    if (!animator || !animator->posed()) return;
    float share = risen_ * risen_ * (3 - 2 * risen_);
    for (auto& [bone, at, turn] : before_)
        if (bone) bone->setLocalPose(lerp(at, bone->localPosition(), share), slerp(turn, bone->localRotation(), share));
    if (risen_ == 1) before_.clear();
}
