/*
 * Makes hair, clothes and kites sway by keeping a point in the world for the tip of each bone,
 * moving it with its own momentum, and turning the bone towards it. YureManager gathers bones and
 * balls as it wakes, and moves the bones in its late step. Refresh has to measure a bone before
 * Sway can use it, as length, resting axis and tip come from there. Out of view the manager does
 * nothing, and on return it measures all bones afresh. SpringManager offers the same switch for
 * spring chains.
 */
#include "people/body/yure_manager.hpp"

#include "people/body/is_rendered.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/log.hpp"
#include "platform/object.hpp"
#include "platform/roof.hpp"
#include "platform/town_wear.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"

static const Register<YureBone> bone("YureBone", [](Fields<YureBone>& it) {
    it.field("child", &YureBone::child); it.field("radius", &YureBone::radius); it.field("stiffnessForce", &YureBone::stiffnessForce);
    it.field("dragForce", &YureBone::dragForce); it.field("springForce", &YureBone::springForce);
    it.field("TouchPlayer", &YureBone::TouchPlayer);
});
static const Register<YureCollider> ball("YureCollider", [](Fields<YureCollider>& it) { it.field("radius", &YureCollider::radius); });
static const Register<YureManager> sway("YureManager", [](Fields<YureManager>& it) {
    it.field("ON", &YureManager::ON); it.field("isKite", &YureManager::isKite); it.field("isPlayer", &YureManager::isPlayer);
    it.field("isSkirt", &YureManager::isSkirt); it.field("UpdateOnIsRendered", &YureManager::UpdateOnIsRendered);
    it.field("isRendered", &YureManager::isRendered);
    it.handler("RefreshBones", &YureManager::RefreshBones);
    it.lateOrder(1);                                   // after all that bends bodies
});
static const Register<SpringManager, SpringChain> springs("SpringManager");

// ---- One bone ----

void YureBone::onWake() {
    // Whatever pose the bone wakes in is its rest from now on, and Reset goes back to it.
    restLocalRotation = object()->localRotation();
    if (!object()->inParents<YureManager>(true)) logError(name() + " : YureManagerが見つかりません。");
}

void YureBone::onStart() { Refresh(); }

// Takes the pose of this moment as the measure. The length is taken in the world, so it has to be
// measured again after a change of size. Both tips being equal means that the bone starts without
// speed. A bone without a child has no tip and is left alone.
void YureBone::Refresh() {
    if (!child) return;
    restAxis = normalised(child->localPosition());
    springLength = distance(child->position(), object()->position());
    currTipPos = prevTipPos = child->position();
}

void YureBone::Reset() { object()->setLocalRotation(restLocalRotation); }

/// A tip that lies on the bone itself has lost its direction, and takes the resting one.
void YureBone::keepLength() {
    Vec3 away = currTipPos - object()->position();
    if (length(away) < 1e-5f) away = object()->rotation() * restAxis;
    currTipPos = object()->position() + normalised(away) * springLength;
}

/// Hair flies in gusts, at each place a little later.
static Vec3 blowing(Vec3 wind, const Object& bone) {
    constexpr float most = .09f;                       // of a step; what hangs sags by as much
    if (wind == Vec3{}) return {};
    Vec3 at = bone.position();
    // The sines add up to between -.6 and .6, so the push lies between .009 and .117 of the wind
    // and does not turn against it.
    return wind * (most * (.7f + .4f * std::sin(static_cast<float>(Time::now()) * 4 - dot(at, wind) * 2) + .2f * std::sin(static_cast<float>(Time::now()) * 11 + at.y * 9)));
}

void YureBone::Sway(YureManager& manager) {
    constexpr float torn = 1.3f;                       // of its length: a body was put somewhere else, or fell into another pose
    // A bone .1 long starts anew once its tip is more than .13 away, instead of whipping after the
    // body. The reset comes first, so that Refresh measures the resting pose.
    if (distance(currTipPos, object()->position()) > torn * springLength) {
        Reset();
        Refresh();
    }
    Vec3 old = prevTipPos;
    prevTipPos = currTipPos;
    // Undoes the turn of the last step, so that rest follows the parent as it is now. Otherwise
    // each turn would build on the one before.
    Reset();
    Vec3 rest = object()->rotation() * restAxis;
    // The tip's last move serves as its speed, and drag takes back a share: with dragForce .4, .6
    // of it is left. No frame time enters, so all forces count per step. Whatever moves the tip
    // after this line becomes part of its speed in the next step.
    currTipPos += (currTipPos - old) + rest * stiffnessForce + (old - currTipPos) * dragForce + springForce + blowing(manager.Wind(), *object());
    keepLength();
    for (auto& ball : manager.yureColliders) {
        if (!ball) continue;
        Vec3  away = currTipPos - ball->object()->position();
        float reach = radius + ball->radius;
        if (length(away) > reach) continue;
        // The deeper the tip, the greater the share by which it is moved out. With a reach of .55,
        // a tip at .44 is moved by a fifth of that, to .528, before its length is restored.
        currTipPos += away * (1 - length(away) / reach);
        keepLength();
    }
    if (manager.isKite) fly(manager);
    // Only bones with outwards set are kept off head and ground. This comes after the balls, whose
    // push could move the tip back in.
    if (length(outwards) > 0) lieOn(manager);
    object()->setRotation(Quat::fromTo(rest, currTipPos - object()->position()) * object()->rotation());
}

/// Hair falls neither through the head nor through the ground that somebody lies on.
void YureBone::lieOn(YureManager& manager) {
    Vec3  out = object()->parent()->rotation() * outwards;
    // With outwards of length 1, give .5 and length .1, the tip may sink .05 below the bone. At
    // .08 below, it is lifted by .03.
    float within = -give * springLength - dot(currTipPos - object()->position(), out);
    if (within > 0) {
        currTipPos += out * within;
        keepLength();
    }
    auto motor = manager.rigidbodyCC;
    // The height of the motor's object serves as the ground. Without a motor there is none.
    if (!motor || currTipPos.y > motor->object()->position().y + radius) return;
    currTipPos.y = motor->object()->position().y + radius;
    keepLength();
}

/// Kites stay above the feet and out of the player's way.
void YureBone::fly(YureManager& manager) {
    auto motor = manager.rigidbodyCC;
    auto town = TownPlayer::here();
    nearPlayer = motor && TouchPlayer && motor->object()->tag() != "Player" && town && town->m_Character &&
                 town->GetDistancePlayer(currTipPos) < 15;
    // Each step adds a fiftieth of the distance: .2 at 10 away. While the player is near, the
    // check against the ground below is skipped.
    if (nearPlayer) currTipPos += (currTipPos - town->m_Character->position()) * 0.02f;
    else if (motor && motor->m_Grounded && currTipPos.y - radius < motor->object()->position().y)
        currTipPos.y = motor->object()->position().y + radius;
    else return;
    keepLength();
}

// ---- All of a model ----

void YureManager::onWake() {
    yureBones = {};
    yureColliders = {};
    for (auto& bone : object()->allInChildren<YureBone>(true)) yureBones.add(bone);
    for (auto& ball : object()->allInChildren<YureCollider>(true)) yureColliders.add(ball);
    if (isPlayer) TownOutfits::YureManagers.push_back(this);
}

/// Whoever comes later, or changes clothes, follows the setting, too.
void YureManager::onStart() {
    rigidbodyCC = object()->inParents<RigidbodyCharacterController>(true);
    if (auto settings = SettingManager::Instance; isPlayer && settings && !settings->HairPhysics && CheckDisable()) StopYure(true);
}

void YureManager::onLateStep() {
    if (!ON) return StopYure(true);
    if (UpdateOnIsRendered && isRendered && !isRendered->isRendered) {
        wasSeen_ = false;
        return;
    }
    // Also true in the very first step, as wasSeen_ starts out false.
    if (!std::exchange(wasSeen_, true)) hang();
    for (auto& bone : yureBones)
        if (bone && bone->child) bone->Sway(*this);
}

/// None in a room.
Vec3 YureManager::Wind() {
    constexpr int   often = 20;                        // frames between two looks up
    constexpr float tall = 2.2f;                       // metres: over one's own hat
    Vec3 wind = TownWear::now().wind;
    if (wind == Vec3{}) return {};
    // Each bone asks for the wind in each step, so the answer about the roof is kept and shared
    // for 20 frames.
    if (Time::frame() >= looksUp_) {
        looksUp_ = Time::frame() + often;
        inRoom_ = underRoof(object()->position() + Up * tall, rigidbodyCC ? Ref<Object>(rigidbodyCC->object()) : Ref<Object>(object()));
    }
    return inRoom_ ? Vec3{} : wind;
}

/// Who moved while nobody looked comes into view with hair that hangs already.
void YureManager::hang() {
    // All bones are reset before the first is measured, because the place of a tip depends on the
    // bones above it.
    StopYure(false);
    RefreshBones();
}

// With false the bones only go back to rest and sway on from there. With true the manager is off
// until somebody enables it again.
void YureManager::StopYure(bool disable) {
    for (auto& bone : yureBones)
        if (bone) bone->Reset();
    if (disable) setEnabled(false);
}

bool YureManager::CheckDisable() const {
    // Also true for a model without any bones.
    return std::all_of(yureBones.begin(), yureBones.end(), [](auto& bone) { return bone.alive(); });
}

void YureManager::RefreshAll() {
    StopYure(false);
    // Measures a moment after the reset, not in the same call. The handler is found by its
    // registered name.
    later("RefreshBones", 0.01f);
}

void YureManager::RefreshBones() {
    for (auto& bone : yureBones)
        if (bone) bone->Refresh();
}

// ---- Chains of springs ----

void SpringManager::onStart() {
    SpringChain::onStart();
    TownOutfits::SpringManagers.push_back(this);
}

void SpringManager::StopYure(bool disable) {
    // The chain is reset in either case; disable only decides whether it goes on afterwards.
    reset();
    if (disable) setEnabled(false);
}
