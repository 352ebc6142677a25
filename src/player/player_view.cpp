#include "player/player_view.hpp"

#include "combat/condition.hpp"
#include "people/abilities/does.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/abilities/sleep.hpp"
#include "people/body/ragdoll_generater.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/character_status.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/picture.hpp"
#include "save/setting_manager.hpp"
#include "town/body_kinds.hpp"
#include "town/town_vehicles.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"
#include "vehicles/vehicle_base_controller.hpp"

constexpr float Usual = 1.56f;                 // metres: the body for which seats are made

/// On which somebody sits by now, not to which they are still on their way.
static Ref<SitObject> seatOf(const Object& body) {
    auto sit = body.get<Sit>();
    return sit && sit->m_Active && sit->m_RideID ? sit->m_SitObject : Ref<SitObject>();
}

static Ref<VehicleBaseController> propOf(const Object& body) {
    return does<SegwayRide>(body) ? body.inParents<VehicleBaseController>(true) : Ref<VehicleBaseController>();
}

bool PlayerView::onWildRide(const Object& body) {
    auto seat = seatOf(body);
    auto prop = propOf(body);
    return (seat && seat->CameraBehind && !seat->FreeFallPose) || (prop && prop->mCameraType == RideCameraType::CameraBehind);
}

static const char* presetFor(Object& body) {
    constexpr int   grown = 13;                // years
    constexpr float giant = 3, small = 0.5f;   // times the usual size
    if (auto seat = seatOf(body); seat && seat->FreeFallPose) return "FreeFall";       // the usual one lags behind whoever falls
    if (does<Ride>(body)) return "Default Horse";
    if (does<RideHeli>(body)) return "Default_Heli";
    auto who = body.get<CharacterStatus>();
    if ((who && who->Age < grown) || BodyKinds::isCatButler(&body)) return "Default_Child";
    float size = body.scale().y;
    return size > giant ? "Default_Giant" : size < small ? "Default Small" : "Default";
}

static void onBone(PlayerView& view, const Object& body, Bone role, float height) {
    auto bones = body.get<Animator>();
    auto bone = bones ? bones->bone(role) : Ref<Object>();
    if (!bone) return;
    view.anchor = bone;
    view.above = 0;
    view.preset.m_CameraOffset.y = height;
}

static void onSeat(PlayerView& view, const Object& body, const SitObject& seat, float size) {
    view.sits = !seat.CameraBehind && !seat.CameraAnchorSitObj;
    constexpr float usual = 1.1f, high = 2, low = 0.8f, lowest = 0.4f, chest = -0.4f;          // metres
    if (seat.CameraAnchorSitObj) {
        view.anchor = seat.object();
        view.above = 0;
        view.preset.m_CameraOffset.z += 1;
    } else if (seat.CameraAnchorUpperBody) onBone(view, body, Bone::Spine, chest * size);
    else if (seat.CameraAnchorNeck) onBone(view, body, Bone::Neck, chest * size);
    else view.above = (seat.CameraYup ? high : seat.CameraYdown ? low : seat.CameraYdown2 ? lowest : usual) * size;
}

static void onProp(PlayerView& view, const Object& body, const VehicleBaseController& prop, float size) {
    constexpr float nearer = 0.1f, lower = 0.25f, chest = -0.4f, overWaist = 0.2f;       // metres
    auto thing = prop.object()->parent();      // a stool belongs to its piano
    view.carrier = thing && thing->get<Shape>() ? thing : Ref<Object>(prop.object());
    view.performs = !prop.Travels() && prop.mCameraType != RideCameraType::None;
    if (prop.mCameraType == RideCameraType::UpperBody) onBone(view, body, Bone::Spine, overWaist * size);
    if (prop.mCameraType == RideCameraType::Neck) onBone(view, body, Bone::Neck, chest * size);
    if (prop.mCameraType != RideCameraType::VehicleObj) return;
    view.anchor = prop.object();
    view.preset.m_CameraOffset.z += nearer;
    view.above -= lower;
}

/// The player goes from behind it to its pilot's eyes, and then to where they look about freely.
static void inHelicopter(PlayerView& view, const HelicopterController& heli) {
    enum { Behind, Eyes, Free };
    int way = TownVehicles::here() ? TownVehicles::now().VehicleCameraMode : Behind;
    view.follows = way != Free;
    if (way == Eyes) view.eyes = heli.CameraTargetFPS;
    view.preset.m_CameraOffset = heli.CameraOffset;
    if (!view.follows && heli.CameraDownWhenFreeCamera) view.preset.m_VerticalOffset = -1;
}

PlayerView::PlayerView(Object& body, const std::vector<CameraState>& presets) : anchor(&body), carrier(&body) {
    constexpr float shoulders = 0.75f, whole = 1.72f;        // of a standing body's height; how far away all of it is in the picture
    constexpr float overNeck = 0.15f, belowNeck = -0.4f;     // metres
    constexpr float overSomebody = 50, overSeated = 18;      // degrees
    auto own = std::ranges::find(presets, presetFor(body), &CameraState::name);
    if (own != presets.end()) preset = *own;
    else if (!presets.empty()) preset = presets.front();
    if (auto settings = SettingManager::Instance; settings && settings->SmoothCamera && preset.m_MoveSmoothing > 0) {
        preset.m_MoveSmoothing = settings->SmoothCameraMove;
        preset.m_TurnSmoothing = settings->SmoothCameraTurn;
    }
    auto  motor = body.get<RigidbodyCharacterController>();
    float height = motor ? motor->StandingHeight() : 0, size = motor ? height / Usual : 1;
    above = height * shoulders;
    preset.m_CameraOffset.z = std::min(preset.m_CameraOffset.z, -height * whole);

    auto horse = body.get<Ride>();
    auto limbs = body.get<RagdollGenerater>();
    bool puffed = limbs && limbs->isRagDollDestroy;          // it sits there and pants
    lies = (isFallen(body) && !puffed) || does<Sleep>(body);
    fromAbove = lies ? overSomebody : puffed ? overSeated : 0;
    if (lies || puffed) onBone(*this, body, Bone::Neck, lies ? overNeck : belowNeck);
    else if (auto seat = seatOf(body)) onSeat(*this, body, *seat, size);
    else if (auto prop = propOf(body)) onProp(*this, body, *prop, size);
    else if (does<RideHeli>(body)) inHelicopter(*this, *body.get<RideHeli>()->m_HeliController);
    else if (horse && horse->m_RideID == Ride::Rides) carrier = horse->m_RideableObject->object();

    constexpr float degrees = 20, head = 0.18f;              // the lens of whoever aims; how far past the own head, of the distance
    auto who = body.get<CharacterStatus>();
    if (!who || who->m_CameraMode != CameraMode::Zoom) return;
    closer = degrees;
    beside = -preset.m_CameraOffset.z * head;
}
