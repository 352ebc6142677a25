// What lies before the player or under a finger, and the controls of whatever the player drives.
#include "core/system_manager.hpp"

#include "characters/character_status.hpp"
#include "inventory/trophy_manager.hpp"
#include "look/markers.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "platform/ui/images.hpp"
#include "platform/ui/touch_controls.hpp"
#include "platform/ui/touches.hpp"
#include "platform/world.hpp"
#include "player/camera_controller.hpp"
#include "player/fly.hpp"
#include "player/health.hpp"
#include "player/rigidbody_character_controller.hpp"
#include "player/sit.hpp"
#include "player/sit_object.hpp"
#include "player/sleep.hpp"
#include "posemode/canvas_chara_edit_manager.hpp"
#include "talk/shopping_trigger.hpp"
#include "traffic/car_manager.hpp"
#include "vehicles/bike_control.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_camera_controller.hpp"
#include "vehicles/vehicle_controller.hpp"

constexpr float Reach = 1.5f;                  // metres ahead of the player
constexpr float WideProbe = .3f, NarrowProbe = .05f, WideHeight = .8f, NarrowHeight = .3f, FloorHeight = .05f;
constexpr float Grace = .1f;                   // seconds for which buttons outlive the partner
constexpr int   ProbeFrames = 5;               // from one probe to the next
constexpr float TapSeconds = .3f;
constexpr int   TrophySpeed = 230;             // km/h

static bool on(const Ref<Object>& thing) { return thing && thing->activeSelf(); }
static void toggle(const Ref<Object>& thing) {
    if (thing) thing->setActive(!thing->activeSelf());
}

// ---- The partner ahead ----

/// One need not face somebody exactly, and who sits cannot turn: the nearest who is not behind is meant.
static Ref<Object> partnerBeside(const SystemManager& town) {
    constexpr float standing = .35f, seated = -.3f;          // how far round: 70 and 107 degrees
    float least = town.m_Sit && town.m_Sit->IsActive() ? seated : standing, best = 0;
    std::array<Ref<Collider>, 32> found;
    Ref<Object> partner;
    int count = Physics::overlap(town.cPos + Up * WideHeight, Reach, found, town.PlayerLayerMask, Triggers::Ignore, town.m_Character);
    for (int i = 0; i < count; i++) {
        auto who = found[static_cast<size_t>(i)]->object()->inParents<CharacterStatus>();
        Vec3 way = who ? flat(who->object()->position() - town.cPos) : Vec3{};
        float ahead = dot(normalised(way), town.m_Character->forward()), nearness = (2 + ahead) / (1 + length(way));
        if (way == Vec3{} || ahead < least || nearness <= best) continue;
        best = nearness;
        partner = who->object();
    }
    return partner;
}

void SystemManager::TalkProbe() {
    if (isWaitingSentaku || FrameCnt % ProbeFrames || FrameCnt > 25 || !m_Character || !m_CharacterStatus) return;
    bool wide = TalkProbeRadius != WideProbe;
    TalkProbeRadius = wide ? WideProbe : NarrowProbe;
    if ((m_Fly && m_Fly->IsActive()) || (m_Sleep && m_Sleep->IsActive()) || DriveModeNow || (m_Ride && m_Ride->m_RideID != 0)) return ReleaseTalkPartner();

    Vec3 from = cPos + m_Character->up() * (wide ? WideHeight : NarrowHeight), ahead = m_Character->forward();
    bool hit = wide ? Physics::sphere(from, WideProbe, ahead, &ProbeHit, Reach, PlayerLayerMask, Triggers::Ignore, m_Character)
                    : Physics::ray(from, ahead, &ProbeHit, Reach, PlayerLayerMask, Triggers::Ignore, m_Character);
    auto partner = hit ? ProbeHit.object : wide ? partnerBeside(*this) : Ref<Object>();
    if (!partner) {
        if (TalkButtonGrace > 0) TalkButtonGrace -= Time::step() * ProbeFrames;
        else ReleaseTalkPartner();
        return;
    }
    auto& tag = partner->tag();
    if (tag.empty() || tag == "Untagged" || tag == "Bunshin") return;
    m_CharacterStatus->GiveChara = partner;
    auto health = partner->get<Health>();
    if (!health || health->m_CurrentHealth <= 0) return;

    if (TouchRig_ButtonTalk && !on(TouchRig_ButtonTalk) && tag != "Player") TouchRig_ButtonTalk->setActive(true);
    TalkButtonGrace = Grace;
    if (auto shop = partner->get<ShoppingTrigger>(); shop && !on(TouchRig_ButtonBuy)) {
        TouchRig_ChangeButtonVisible_Buy(true);
        m_ShoppingTrigger = shop;
    }
}

void SystemManager::RagdollProbe() {
    if (!m_CharacterController || !m_CharacterStatus) return;
    if (m_CharacterController->m_Moving) {
        WasMoving = true;
        m_CharacterStatus->RagdollChara = {};
    } else if (WasMoving) {
        WasMoving = false;
        RayHit hit;
        if (Physics::sphere(cPos + Up * FloorHeight, WideProbe, m_Character->forward(), &hit, Reach, RagdollLayerMask, Triggers::Ignore, m_Character))
            if (auto who = hit.object->inParents<CharacterStatus>()) m_CharacterStatus->RagdollChara = who->object();
    }
}

// ---- Vehicles ----

static void showSpeed(SystemManager& town, float speed) {
    town.SpeedValue = static_cast<int>(speed);
    if (town.m_CanvasCarSpeedText) town.m_CanvasCarSpeedText->text = std::to_string(town.SpeedValue);
}

static void repairIfAsked() {
    if (auto cars = CarManager::Instance; cars && TouchControls::pressed("Repairshop")) cars->RepairDrivingCar();
}

static void steerWheels(SystemManager& town) {
    if (town.m_Vehicle) {
        showSpeed(town, town.m_Vehicle->speed * 3.6f);
        auto trophies = TrophyManager::Instance;
        if (!town.TrophyCar230Clear && town.isSportsCar && town.SpeedValue >= TrophySpeed && trophies) {
            town.TrophyCar230Clear = true;
            trophies->MissionClear(TrophyID::Car230kmh);
        }
    } else
        showSpeed(town, town.m_Bike->speed);
    if (TouchControls::pressed("CarCameraChange") && town.m_VehicleCameracontroller) town.m_VehicleCameracontroller->NextCameraMode();
    if (auto cars = CarManager::Instance; cars && TouchControls::pressed("CarLight")) toggle(cars->SpotLight);
    repairIfAsked();
}

// A burner answers at once; turning rotors gain strength slowly, and the weaker they are the more they lag.
static float lifted(HelicopterController& heli) {
    float force = heli.EngineForce();
    if (TouchControls::held("Boost")) {
        if (heli.HasUpForceBurner) {
            heli.BurnerCnt = 3;
            return force < 15 ? force + .2f : force;
        }
        if (force < 3) force -= .02f;
        if (force < 5) force -= .02f;
        return force < 15 ? force + .1f : force;
    }
    auto body = heli.object()->get<Body>();
    if (TouchControls::held("Fire3")) {
        if (heli.IsOnGround) return force - .12f;
        if (body) body->pushLocal({0, -6 * body->mass(), 0});
        return force > 10 ? force - .2f : force;
    }
    if (heli.IsOnGround || !body) return force;
    float climb = body->velocity().y;
    if (force > 10 && climb > 0) return force - .2f;
    return force > 2 && force < 9.9f && climb < -.01f ? force + .2f : force;
}

static void nextHelicopterView(SystemManager& town) {
    auto& camera = *town.m_CameraController;
    auto& heli = *town.m_Heli;
    town.VehicleCameraMode = (town.VehicleCameraMode + 1) % 3;
    camera.CameraFollowBehindCharacter = town.VehicleCameraMode != 2;
    camera.HeliFPSMode = town.VehicleCameraMode == 1;
    if (town.VehicleCameraMode == 1) camera.CameraTargetFPS = heli.CameraTargetFPS;
    heli.SetFPSMode(town.VehicleCameraMode == 1, true);
    if (town.VehicleCameraMode != 2) return;
    camera.SetCameraOffset(heli.CameraOffset);
    if (heli.CameraDownWhenFreeCamera) camera.SetCameraVerticalOffset(-1);
}

static void flyHelicopter(SystemManager& town) {
    auto& heli = *town.m_Heli;
    showSpeed(town, heli.GetEnginePower() * 10);
    if (TouchControls::pressed("CarCameraChange") && town.m_CameraController) nextHelicopterView(town);
    heli.SetEngineForce(std::max(lifted(heli), 0.f));
    if (auto cars = CarManager::Instance; cars && cars->SpotLight && TouchControls::pressed("CarLight")) {
        toggle(cars->SpotLight);
        if (auto light = cars->SpotLight->get<Light>()) light->setEnabled(cars->SpotLight->activeSelf());
    }
    if (TouchControls::pressed("HeliLight")) toggle(heli.HeliLight);
    repairIfAsked();
}

static void nextSeatView(SystemManager& town, SitObject& seat) {
    auto& camera = *town.m_CameraController;
    town.VehicleCameraMode = (town.VehicleCameraMode + 1) % 3;
    camera.CameraFollowBehindCharacter = town.VehicleCameraMode != 2;
    camera.HeliFPSMode = town.VehicleCameraMode == 1;
    if (town.VehicleCameraMode == 1) {
        camera.CameraTargetFPS = seat.CameraTargetFPS;
        return;
    }
    bool behind = town.VehicleCameraMode == 0;
    camera.CameraDefaultPosition = behind ? seat.CameraDefaultPosition : Ref<Object>();
    if (!behind || seat.CameraTarget) camera.CameraTarget = behind ? seat.CameraTarget : Ref<Object>();
}

void SystemManager::VehicleStep() {
    if (DriveModeNow) {
        if (m_Vehicle || m_Bike) steerWheels(*this);
        if (m_Heli) flyHelicopter(*this);
    } else if (m_Sit && m_Sit->IsActive() && m_Sit->m_SitObject && m_Sit->m_SitObject->CameraVehicleBehind && m_CameraController &&
               TouchControls::pressed("CarCameraChange"))
        nextSeatView(*this, *m_Sit->m_SitObject);
}

// ---- A tap on a prop ----

int SystemManager::RaycastHitDistanceComparer::operator()(const RayHit& a, const RayHit& b) const {
    return a.distance < b.distance ? -1 : a.distance > b.distance;
}

void SystemManager::TapSelectProps() {
    if (!CanvasCharaEditManager::TouchSelectMode || !CanvasCharaEditManager::isActive || Touches::now().empty() || !mainCamera) return;
    auto& finger = Touches::now().front();
    float now = static_cast<float>(Time::real());
    if (finger.began) TapDeadline = now + TapSeconds;
    if (!finger.ended || finger.at.y == 0 || now > TapDeadline || IsUiHit(finger.at)) return;

    std::array<RayHit, 50> hits;
    auto ray = mainCamera->rayThrough(finger.at);
    int  count = Physics::rayAll(ray.from, ray.direction, hits);       // the nearest first
    for (int i = 0; i < count; i++) {
        auto& collider = hits[static_cast<size_t>(i)].collider;
        auto  prop = collider ? collider->object()->inParents<ItemEquipPosemode>(true) : Ref<ItemEquipPosemode>();
        if (!prop) continue;
        if (auto editor = CanvasCharaEditManager::Instance) editor->SelectPropsByInstanceID(prop->object()->id());
        return;
    }
}
