/*
 * Puts a body on a vehicle's seat and later sets it back on the ground. FitsOn decides whether it
 * may get on, WalkUpTo brings it to the door, and GetOn records the vehicle, the foot IK and the
 * colliders that it switches off. GetOff restores from that record, so the two have to come in
 * pairs. Camera, lamp and turret have on/off helpers of their own, which neither of the two calls.
 */
#include "combat/condition.hpp"
#include "combat/simple_turret.hpp"
#include "core/invoker.hpp"
#include "npc/character_ai.hpp"
#include "people/abilities/carry.hpp"
#include "people/abilities/fly.hpp"
#include "people/abilities/room_beside.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/character_footsteps.hpp"
#include "people/body/character_ik.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "player/camera_controller.hpp"
#include "player/camera_handler.hpp"
#include "town/picture_quality.hpp"
#include "town/town_buttons.hpp"
#include "town/town_camera.hpp"
#include "town/town_outfits.hpp"
#include "town/town_player.hpp"
#include "town/town_vehicles.hpp"
#include "traffic/police_manager.hpp"
#include "vehicles/car_health.hpp"
#include "vehicles/car_manager.hpp"
#include "vehicles/place_beside.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/stretcher.hpp"
#include "vehicles/vehicle_base_controller.hpp"
#include "vehicles/vehicle_camera_controller.hpp"
#include "zones/dont_destroy_flag.hpp"

// The hand-over between a body and what it rides.

static const Register<RidingAbility, Ability> type("RidingAbility", [](Fields<RidingAbility>& it) {
    it.field("m_CanStartAbility", &RidingAbility::m_CanStartAbility);
    // GetOff and SegwayRide::AbilityStopped pass this name to later() as a string, so a new name
    // has to be changed there too.
    it.handler("AllowAbilityStart", &RidingAbility::AllowAbilityStart);
});

/// Who vanishes with a vehicle comes out of it, once all of it is switched off.
void RidingAbility::onDisable() {
    if (!m_Active || object()->active()) return Ability::onDisable();
    // By the time this runs the ability may be gone or its object active again; in both cases the
    // ride is left alone.
    Invoker::InvokeDelayed([self = Ref<RidingAbility>(this)] {
        if (self && !self->object()->active()) self->StopAbility(true);
    }, 0);
}

// Tells the companions which kind of place to look for; a horse goes before seats. It reads
// vehicle_, so GetOn sets that first.
void RidingAbility::LetFriendsRideAlong(bool on) {
    auto who = object()->get<CharacterStatus>();
    if (!who) return;
    bool horse = vehicle_ && vehicle_->get<RideableObject>(), seats = vehicle_ && vehicle_->inChildren<SitObject>(true);
    for (auto& one : who->DefenderChara)
        if (auto mate = one ? one->get<CharacterAI>() : nullptr) {
            mate->isDefendCharaDrive = on && !horse && seats;
            mate->isDefendCharaRide = on && horse;
        }
}

bool RidingAbility::OnFoot(const Object& body) {
    auto rides = body.all<RidingAbility>();
    // The start flag counts as well as being active: GetOff holds it down for a tenth of a second,
    // and in that time this answers false for every kind of riding, not just the one that ended.
    return std::none_of(rides.begin(), rides.end(), [](auto& one) { return one->m_Active || !one->m_CanStartAbility; });
}

bool RidingAbility::FitsOn(const Ref<Object>& vehicle) const {
    constexpr float near = 7, fits = .1f;
    if (!OnFoot(*object()) || distance(vehicle->position(), object()->position()) > near) return false;
    if (m_Controller->m_Fly && m_Controller->m_Fly->IsActive()) return false;
    if (isFallen(*object()) || wallBetween(object()->position(), vehicle->position())) return false;
    auto who = object()->get<CharacterStatus>();
    if (!who) return true;
    float size = object()->localScale().y;
    // With an original size of 1, a scale of 1.2 is refused, and so is 0.8 unless beChild is set.
    // That flag excuses only being too small, never too large.
    return who->OriginalSize >= size - fits && (who->OriginalSize <= size + fits || who->beChild);
}

/// Whoever takes a patrol car or motorbike before an officer's eyes is run after.
static void dareThePolice(Object& rider, const Object& vehicle) {
    auto police = PoliceManager::Instance;
    auto hull = vehicle.get<CarHealth>();
    if (police && rider.tag() == "Player" && hull && hull->OfThePolice && !PoliceManager::isOfficer(rider)) police->CarTaken(&rider);
}

void RidingAbility::WalkUpTo(const Object& vehicle, std::function<void()> then) {
    auto door = doorOf(vehicle, *object());
    // Without a door the continuation runs at once, before this returns. Otherwise it runs after a
    // walk, when earlier checks may no longer hold; SegwayRide::TakeIt therefore asks again
    // whether somebody else is riding.
    if (!door) return then();
    MoveToTarget(*door, Quat::looking(flat(vehicle.position() - *door)), 1, std::move(then), false);
}

void RidingAbility::GetOn(Ref<Object> vehicle, Ref<Object> seat) {
    Object& body = *object();
    vehicle_ = vehicle;
    dareThePolice(body, *vehicle);
    if (auto arms = body.get<Carry>(); arms && arms->IsActive()) Stretcher::TakeFrom(*arms, *vehicle);
    if (m_Controller->m_Fly) m_Controller->m_Fly->StopAbility(true);
    if (auto town = TownPlayer::here(); town && town->m_Character == object()) {
        town->DelBunshin();
        TownOutfits::now().BlobShadowONOFF(false);
        if (Inside()) TownOutfits::now().HairPhysicsONOFF(false, true);
    }
    LetFriendsRideAlong(true);
    if (auto steps = body.get<CharacterFootsteps>()) steps->ActiveTrigger(false);
    auto ik = body.get<CharacterIK>();
    // Remembered so that GetOff does not switch on an IK that was already off before the ride.
    feet_ = ik && ik->enabled();
    if (feet_) ik->setEnabled(false);

    colliders_.clear();
    // Only colliders that are on go into the list, so those that were off stay off after the ride.
    // The controller's own capsule is left as it is.
    for (auto& one : body.allInChildren<Collider>())
        if (one->enabled() && one != m_Controller->m_CapsuleCollider) colliders_.push_back(one);
    for (auto& one : colliders_) one->setEnabled(false);
    m_Controller->StopMovement();
    // The parent comes first: the zero pose then means the seat's own place and heading.
    body.setParent(seat);
    body.setLocalPose({}, {});
}

void RidingAbility::LetEverybodyOff(Object& vehicle) {
    for (auto& rider : vehicle.allInChildren<RidingAbility>(true))
        if (rider->IsActive() && !rider->object()->dying()) rider->StopAbility(true);
    // Needed even after the riders have left, since friends may sit in a vehicle that nobody
    // drives.
    LetFriendsOff(vehicle);
}

void RidingAbility::LetFriendsOff(Object& vehicle) {
    for (auto& friends : vehicle.allInChildren<Sit>(true))
        if (friends->IsActive()) friends->StopAbility(true);
    Stretcher::Empty(vehicle);
}

void RidingAbility::GetOff(std::optional<Vec3> where) {
    Object& body = *object();
    // Emptied before anything else, so a second call, even one made from within this one, ends at
    // the next line.
    auto    vehicle = std::exchange(vehicle_, nullptr);
    if (!vehicle) return;
    constexpr float pause = .1f;
    m_CanStartAbility = false;
    later("AllowAbilityStart", pause);
    LetFriendsOff(*vehicle);
    if (auto strength = vehicle->get<CarHealth>(); strength && strength->LoadResObjFlag && !vehicle->get<DontDestroyFlag>()) vehicle->add<DontDestroyFlag>();
    Vec3  to = where ? *where : placeBeside(body, *vehicle);
    // Only the heading is taken over: from a car lying at angles 20, 90, 45 the body stands up at
    // 0, 90, 0.
    float yaw = vehicle->angles().y;
    body.setParent({});
    m_Controller->SetPosition(to);
    m_Controller->SetRotation(Quat::angles(0, yaw, 0));
    // They come back on only after the move, or they would overlap the vehicle. One that was
    // destroyed during the ride is skipped.
    for (auto& one : colliders_)
        if (one) one->setEnabled(true);
    colliders_.clear();
    m_Controller->StopMovement();
    m_Controller->m_Grounded = true;
    if (auto ik = body.get<CharacterIK>(); ik && feet_) ik->setEnabled(true);
    if (auto steps = body.get<CharacterFootsteps>()) steps->ActiveTrigger(body.tag() == "Player");
    LetFriendsRideAlong(false);
    auto town = TownOutfits::here();
    if (!town || TownPlayer::now().m_Character != object()) return;
    town->HairPhysicsONOFF(true, true);
    // The shadow follows the picture setting instead of simply coming back on.
    town->BlobShadowONOFF(PictureQuality::ShadowCircle);
}

// ---- What the player's screen shows ----

void RidingAbility::SeeFromBehind(Ref<Object> vehicle, bool on) {
    auto town = TownCamera::here();
    if (!town || TownPlayer::now().m_Character != object()) return;
    TownVehicles::now().ShowCarSpeed(on);
    on ? TownButtons::now().TouchRig_ChangeButtonVisible_Car() : TownButtons::now().TouchRig_ChangeButtonVisible_Adventure();
    if (town->m_CameraHandler) town->m_CameraHandler->setEnabled(!on);
    if (!town->m_CameraController) return;
    auto& camera = *town->m_CameraController->object();
    town->m_CameraController->setEnabled(!on);
    // The chase camera is added on first use and kept afterwards, switched on and off in turn with
    // the usual controller.
    auto chase = camera.get<VehicleCameraController>() ? camera.get<VehicleCameraController>() : camera.add<VehicleCameraController>();
    TownVehicles::now().m_VehicleCameracontroller = chase;
    chase->driver = object();
    chase->target = vehicle;
    chase->setEnabled(on);
    if (!on) town->m_CameraController->ImmediatePosition();
}

void RidingAbility::TakeSpotLight(Object& vehicle, bool on) {
    auto cars = CarManager::Instance;
    if (!cars || !cars->SpotLight) return;
    if (on) {
        // The one lamp is shared, so the next vehicle to take it draws it away from the last. It
        // hangs 0.9 up and 1.6 ahead, tilted 4 degrees down. Taking it does not light it; only its
        // button appears.
        cars->SpotLight->setParent(&vehicle, Object::Keep::Local);
        cars->SpotLight->setLocalPose({0, .9f, 1.6f}, Quat::angles(4, 0, 0));
    } else {
        cars->SpotLight->setActive(false);
        cars->SpotLight->setParent(cars->object(), Object::Keep::Local);       // it outlives the vehicle
    }
    auto town = TownButtons::here();
    if (town && town->TouchRig_CarLight) town->TouchRig_CarLight->setActive(on);
}

void RidingAbility::TakeTurret(const Object& vehicle, bool on) {
    auto turret = vehicle.inChildren<SimpleTurret>(true);
    auto town = TownPlayer::here();
    // A vehicle without a turret leaves Attack_CarON untouched, so switching off needs the same
    // vehicle as switching on.
    if (!turret || !town || town->m_Character != object()) return;
    TownVehicles::now().Attack_CarON = on;
    turret->Originater = on ? Ref<Object>(object()) : Ref<Object>();
}
