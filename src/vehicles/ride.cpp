/*
 * Takes a rider through walking up to a horse, climbing on, riding and climbing off, with m_RideID
 * as the state that the other methods go by. The start claims the horse and silences its own mind;
 * the climb is a clip plus a lift worked out here, and ends by a clip event or a timer, whichever
 * comes first. While riding, the rider's input is handed to the horse's controller. Asking to stop
 * only begins the climb down; its end stops the ability, which gives the horse back.
 */
#include "npc/character_ai.hpp"
#include "people/abilities/places_by_height.hpp"
#include "people/abilities/sit.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/events.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_ik.hpp"

// Riding a horse: up from the side where one stands, off on the same side. The horse walks with its own legs.

static const Register<RideableObject> rideable("RideableObject", [](Fields<RideableObject>& it) {
    using R = RideableObject;
    it.field("m_RightMount", &R::m_RightMount);
    it.field("m_LeftMount", &R::m_LeftMount);
    it.field("m_MountParent", &R::m_MountParent);
    it.field("SitPosition", &R::SitPosition);
    it.field("PositionBig1", &R::PositionBig1);
    it.field("PositionBig2", &R::PositionBig2);
    it.field("PositionMiddle1", &R::PositionMiddle1);
    it.field("PositionMiddle2", &R::PositionMiddle2);
    it.field("PositionMiddle3", &R::PositionMiddle3);
    it.field("PositionSmall1", &R::PositionSmall1);
    it.field("PositionSmall2", &R::PositionSmall2);
    it.field("PositionCatButler", &R::PositionCatButler);
    it.field("m_UseRightMount", &R::m_UseRightMount);
    it.field("isRiding", &R::isRiding);
});
static const Register<Ride, RidingAbility> type("Ride", [](Fields<Ride>& it) {
    it.handler("OnAnimatorMounted", &Ride::OnAnimatorMounted);
    it.handler("OnAnimatorDismounted", &Ride::OnAnimatorDismounted);
});

void RideableObject::onDestroy() { RidingAbility::LetEverybodyOff(*object()); }

void RideableObject::PlayerInput(bool allow) { object()->events().raise("OnAllowGameplayInput", {allow}); }

Ref<Object> RideableObject::GetClosestMount(Vec3 position) {
    // Also remembers the side, which GetDestinationState reads to pick the clip. With one mount
    // that one is taken, with equal distances the left, with none the result is empty.
    m_UseRightMount = m_RightMount && (!m_LeftMount || distance(m_RightMount->position(), position) < distance(m_LeftMount->position(), position));
    return m_UseRightMount ? m_RightMount : m_LeftMount;
}

Ref<Object> RideableObject::GetSitPosition(CharacterHeightTypeID height) const {
    if (!SitPosition) return m_MountParent;
    auto own = placeFor(*this, height);
    // Small2 borrows the place of Small1 before it falls back to the common seat.
    if (!own && height == CharacterHeightTypeID::Small2) own = PositionSmall1;
    return own ? own : SitPosition;
}

// ---- Which horse ----

void Ride::SetRideableObject(Ref<RideableObject> mount) { m_RideableEventObject = m_RideableObject = mount; }

Ref<RideableObject> Ride::HorseBeside() const {
    static const uint32_t people = layerMask({"Player"});
    constexpr float reach = 3.4f;                      // from its middle: it is long
    std::array<Ref<Collider>, 12> found;
    int count = Physics::overlap(object()->position() + Up, reach, found, people, Triggers::Ignore, object());
    // The first free horse found is taken, not the nearest, and one without a SitPosition is
    // passed over.
    for (int i = 0; i < count; i++)
        if (auto horse = found[static_cast<size_t>(i)]->object()->get<RideableObject>(); horse && !horse->isRiding && horse->SitPosition) return horse;
    return {};
}

Ref<Object> Ride::Target() const { return m_RideableObject ? m_RideableObject->object() : nullptr; }

void Ride::SetTarget(const Ref<Object>& horse) { SetRideableObject(horse ? horse->get<RideableObject>() : nullptr); }

bool Ride::CanStartAbility() {
    // A horse set beforehand goes first. Only the player looks around for one; any other rider has
    // to be given it.
    auto horse = m_RideableEventObject ? m_RideableEventObject : object()->tag() == "Player" ? HorseBeside() : Ref<RideableObject>();
    if (!horse || horse->isRiding || !FitsOn(horse->object())) return false;
    // Kept here already, since AbilityStarted works on this horse without choosing again.
    m_RideableObject = horse;
    return true;
}

// ---- Up ----

void Ride::AbilityStarted() {
    Ability::AbilityStarted();
    if (!m_RideableObject) return;
    auto& horse = *m_RideableObject;
    // Claimed before the walk, so that nobody else picks this horse while the rider is on the way.
    horse.isRiding = true;
    // Used up by this start: the next one looks for a horse afresh unless another is set.
    m_RideableEventObject = {};
    HorseListens(true);
    m_RideID = 0;
    auto mount = horse.GetClosestMount(object()->position());
    // With no side to climb from, the rider sits at once.
    if (!mount) return OnAnimatorMounted();
    MoveToTarget({mount->position().x, object()->position().y, mount->position().z}, Quat::angles(0, horse.object()->angles().y, 0), 1, [this] { Climb(Mount); }, distance(flat(mount->position()), flat(object()->position())) < .8f);
}

/// The clip swings the leg over; how high the saddle is, it does not know.
void Ride::Climb(int phase) {
    // Set before DetermineStates, because GetDestinationState chooses the clip by it.
    m_RideID = phase;
    phase_ = 0;
    // The height that the lift starts from, or comes down to; onStep and AbilityStopped both count
    // on it.
    ground_ = object()->position().y;
    m_AnimatorMonitor->DetermineStates();
    // 2 seconds outlast both lifts, of 1.7 and 1.5, so the timer does not cut one short.
    later(phase == Mount ? "OnAnimatorMounted" : "OnAnimatorDismounted", 2);             // if nobody's clip says so
}

void Ride::onStep() {
    constexpr float clipLifts = 1.33f, flesh = .1f, seconds[] = {1.7f, 1.5f};
    if (!m_Active || !m_RideableObject || (m_RideID != Mount && m_RideID != Dismount)) return;
    phase_ += Time::step();
    float share = clamp01(phase_ / seconds[m_RideID == Dismount]);
    // The way down is the way up run backwards, from the full lift to none.
    if (m_RideID == Dismount) share = 1 - share;
    constexpr float hips = .53f;               // of a body's height
    auto  seat = m_RideableObject->GetSitPosition(CharacterHeightTypeID::None);
    // What the clip leaves open: a rider 1.8 tall is lifted 1.33 * .53 * 1.8 = 1.27 by it, so a
    // seat 1.5 above the ground, plus .1, leaves .33. On a low horse this turns negative and
    // lowers the body.
    float missing = seat->position().y + flesh - ground_ - clipLifts * hips * m_Controller->StandingHeight();
    // Eased at both ends: at half the time half the height is reached, .17 of those .33.
    object()->setPosition({object()->position().x, ground_ + missing * share * share * (3 - 2 * share), object()->position().z});
}

void Ride::OnAnimatorMounted() {
    // Clip and timer both lead here; whichever comes first calls off the timer, and the state
    // check below turns away a second call.
    cancel("OnAnimatorMounted");
    if (!m_Active || !m_RideableObject || m_RideID >= Rides) return;
    auto& horse = *m_RideableObject;
    auto  sit = object()->get<Sit>();
    m_RideID = Rides;
    GetOn(horse.object(), horse.GetSitPosition(sit ? sit->CharacterHeightType : CharacterHeightTypeID::None));
    auto hold = object()->get<VehicleBaseIK>() ? object()->get<VehicleBaseIK>() : object()->add<VehicleBaseIK>();
    // Read after GetOn, when the rider hangs on the seat.
    hold->Cushion = object()->parent();
    // Right hand, left hand, right foot, left foot: the hands stay free, the feet go into the
    // stirrups.
    hold->IKPoints = {{}, {}, horse.object()->findBelow("StirrupR"), horse.object()->findBelow("StirrupL")};
    hold->Astride = hold->ikActive = true;
    m_AnimatorMonitor->DetermineStates();
}

/// While somebody sits on it, it has no will of its own.
void Ride::HorseListens(bool on) {
    Object& horse = *m_RideableObject->object();
    if (auto mind = horse.get<CharacterAI>()) {
        if (on) {
            mind->StopMove(true);
            mind->NavMeshOFF();
        }
        mind->setEnabled(!on);
    }
    bool byPlayer = on && object()->tag() == "Player"; // the club's own riders ride in close quarters
    CarManager::DriverChanged(horse, byPlayer ? Ref<Object>(object()) : Ref<Object>());
    auto legs = horse.get<RigidbodyCharacterController>();
    if (!legs) return;
    constexpr float gallop = 1.7f;
    legs->setEnabled(true);
    legs->m_RootMotionSpeedMultiplier = on ? gallop : 1;
    // Clears the last input, or the horse could walk on with it after the rider has left.
    if (!on) legs->Move(0, 0, {});
    m_RideableObject->PlayerInput(on && object()->tag() == "Player");
}

/// What it wants to do, the horse does.
bool Ride::Move() {
    auto legs = m_RideableObject ? m_RideableObject->object()->get<RigidbodyCharacterController>() : nullptr;
    if (!legs) {
        StopAbility(true);
        return true;
    }
    bool rides = m_RideID == Rides;
    // Until the rider sits, the horse gets no steps, so it stands still during the climb.
    legs->Move(rides ? m_Controller->m_InputVector.x : 0, rides ? m_Controller->m_InputVector.z : 0, m_Controller->m_LookRotation);
    return false;
}

std::string Ride::GetDestinationState(int layer) {
    if (layer > 1 || !m_RideableObject) return {};
    std::string side = m_RideableObject->m_UseRightMount ? "Ride.Right " : "Ride.Left ";
    switch (m_RideID) {
    case Mount: return side + "Mount";
    case Rides: return "Ride.Ride";
    case Dismount: return side + "Dismount";
    default: return {};
    }
}

// ---- Off ----

void Ride::ResetRideID() { m_RideID = Dismount; }

bool Ride::ShouldProceedWithStop() {
    // A climb up cannot be broken off by asking; the walk before it and the climb down can.
    if (m_RideID != Rides || !m_RideableObject) return m_RideID != Mount;
    auto& horse = *m_RideableObject;
    // Asks from one metre farther left: with mounts .8 to either side the left is .2 away and the
    // right 1.8. This also sets the side for the clip.
    auto  mount = horse.GetClosestMount(object()->position() - horse.object()->right());     // one gets off on the left
    LetGo();
    if (!mount) return true;
    object()->setParent({});
    // Must come before Climb, which takes its ground height from here.
    object()->setPose({mount->position().x, horse.object()->position().y, mount->position().z}, Quat::angles(0, horse.object()->angles().y, 0));
    Climb(Dismount);
    return false;
}

void Ride::OnAnimatorDismounted() {
    cancel("OnAnimatorDismounted");
    // An event that comes after the ability has ended changes nothing.
    if (m_Active && m_RideID == Dismount) StopAbility(true);
}

void Ride::LetGo() {
    if (auto hold = object()->get<VehicleBaseIK>()) hold->destroyNow();
}

void Ride::AbilityStopped() {
    LetGo();
    cancel("OnAnimatorMounted");
    cancel("OnAnimatorDismounted");
    if (m_RideableObject) {
        m_RideableObject->isRiding = false;
        // Needs the horse, so it comes before m_RideableObject is cleared.
        HorseListens(false);
    }
    // Only who has climbed down and hangs on nothing stays where he is, set to the ground height;
    // anybody else leaves GetOff to find a place.
    bool climbedDown = m_RideID == Dismount && !object()->parent();
    GetOff(climbedDown ? std::optional(Vec3{object()->position().x, ground_, object()->position().z}) : std::nullopt);
    m_RideID = 0;
    m_RideableObject = {};
    Ability::AbilityStopped();
}
