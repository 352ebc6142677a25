/*
 * Puts a rider on a vehicle and takes it off again, and offers the ride to a player in its zone.
 * SetRidingCharacter has to come first: it parents, fits and poses the rider, and RideStart(true)
 * then hands the body of what travels to physics. RideStart(false) parks it, lets the rider go and
 * gives the vehicle its own size back. RidingCharacter ties this together: a zone that goes by the
 * vehicle finds it taken while it is set, and without it RideStart does little more than stop the
 * body.
 */
#include "vehicles/vehicle_base_controller.hpp"

#include "npc/character_ai.hpp"
#include "people/abilities/room_beside.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "people/body/seen.hpp"
#include "people/character_status.hpp"
#include "people/guest.hpp"
#include "platform/animation.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "town/action_offers.hpp"
#include "town/body_kinds.hpp"
#include "vehicles/riding_abilities.hpp"

static const RegisterEnum<RideCameraType> cameras({{"None", RideCameraType::None}, {"VehicleObj", RideCameraType::VehicleObj},
                                                   {"UpperBody", RideCameraType::UpperBody}, {"Neck", RideCameraType::Neck},
                                                   {"CameraBehind", RideCameraType::CameraBehind}});
static const Register<VehicleBaseController> type("VehicleBaseController", [](Fields<VehicleBaseController>& it) {
    using Prop = VehicleBaseController;
    it.field("PropBody", &Prop::PropBody); it.field("astype", &Prop::astype);
    it.field("Speed", &Prop::Speed); it.field("GearChange", &Prop::GearChange);
    it.field("TurnSpeed", &Prop::TurnSpeed); it.field("WheelBase", &Prop::WheelBase); it.field("Saddle", &Prop::Saddle);
    it.field("FitObj", &Prop::FitObj); it.field("FitObjSizeY", &Prop::FitObjSizeY); it.field("IKPoints", &Prop::IKPoints); it.field("IKPointsC", &Prop::IKPointsC);
    it.field("SakamichiAddForce", &Prop::SakamichiAddForce);
    it.field("MaxGearSpd", &Prop::MaxGearSpd); it.field("GearSpd", &Prop::GearSpd);
    it.field("RidePoint", &Prop::RidePoint); it.field("RidingCharacter", &Prop::RidingCharacter);
    it.field("RiderAnimator", &Prop::RiderAnimator);
    it.field("AnimeState", &Prop::AnimeState); it.field("AnimeBase", &Prop::AnimeBase); it.field("AnimeUpper", &Prop::AnimeUpper);
    it.field("ShowIndicatorAbility", &Prop::ShowIndicatorAbility); it.field("AllowCharacterWalk", &Prop::AllowCharacterWalk);
    it.field("AnimatorONonInVisible", &Prop::AnimatorONonInVisible); it.field("RiderIsPlayer", &Prop::RiderIsPlayer);
    it.field("mCameraType", &Prop::mCameraType); it.field("GetOffPoint", &Prop::GetOffPoint);
    it.field("SitFriendIfIRide", &Prop::SitFriendIfIRide); it.field("SitCarryChara", &Prop::SitCarryChara);
    it.field("ChangeAnimeState", &Prop::ChangeAnimeState); it.field("ChangeAnimeStateCnt", &Prop::ChangeAnimeStateCnt);
    it.field("Worn", &Prop::Worn);
});
static const Register<VehicleTrigger> zoneType("VehicleTrigger", [](Fields<VehicleTrigger>& it) {
    it.field("vtype", &VehicleTrigger::vtype);
    it.field("SelectVehicle", &VehicleTrigger::SelectVehicle);
    it.field("m_SitObject", &VehicleTrigger::m_SitObject);
    it.field("NGifSit", &VehicleTrigger::NGifSit);
});

/// Small people get a small one.
void VehicleBaseController::FitTo(const Ref<Object>& rider) {
    auto fits = FitObj ? FitObj : object()->parent();
    if (!fits || FitObjSizeY.empty()) return;
    // The size is kept from before the first fitting, so a second rider is measured against it and
    // not against a size already scaled. With no rider it is put back and forgotten.
    if (!ownSize_) ownSize_ = fits->localScale();
    if (!rider) return fits->setLocalScale(*std::exchange(ownSize_, std::nullopt));
    auto  who = rider->get<CharacterStatus>();
    // The first case that holds wins, and who has no CharacterStatus counts as full size. A child
    // with .8 in FitObjSizeY gives .74 of the width and length, but .74 * .8 = .592 of the height.
    float size = !who ? 1 : who->beChild || BodyKinds::isChild(rider) ? .74f : who->isSmall ? .23f : who->isBaby ? .17f : who->isInfant ? .34f : 1;
    auto  kind = static_cast<size_t>(BodyKinds::GetCharaNum(rider));
    fits->setLocalScale({ownSize_->x * size, ownSize_->y * size * FitObjSizeY[std::min(kind, FitObjSizeY.size() - 1)], ownSize_->z * size});
}

// The rider must not be null, as it is used at once. Fitting comes before the handle is measured,
// because the handle may belong to what is resized.
void VehicleBaseController::SetRidingCharacter(Ref<Object> rider) {
    RidingCharacter = rider;
    RiderAnimator = rider->get<Animator>();
    FitTo(rider);
    // A kind without an entry of its own takes entry 1, or entry 0 when there is just one. An
    // empty IKPointsC leaves IKPoints as it was.
    if (auto kind = static_cast<size_t>(BodyKinds::GetCharaNum(rider)); !IKPointsC.empty())
        IKPoints = IKPointsC[kind < IKPointsC.size() ? kind : std::min<size_t>(1, IKPointsC.size() - 1)];
    auto place = RidePoint ? RidePoint : Ref<Object>(object());
    rider->setParent(place);
    rider->setLocalPose({}, {});
    auto motor = rider->get<RigidbodyCharacterController>();
    if (!Travels() || AnimeBase || !IKPoints.leftHand || !motor) return;
    constexpr float standard = 1.56f;          // who pushes stands as near to the handle as the arms are long
    // With the handle .6 ahead, a rider 1.17 tall is moved .6 * (1 - .75) = .15 forward; from 1.56
    // up it stays at the ride point.
    float ahead = place->toLocal(IKPoints.leftHand->position()).z;
    rider->setLocalPosition({0, 0, ahead * (1 - std::min(motor->StandingHeight() / standard, 1.f))});
}

void VehicleBaseController::RideStart(bool getOn) {
    if (!PropBody) PropBody = object()->get<Body>();
    StopBody();
    if (!RidingCharacter) return;
    if (Travels() && PropBody) {
        if (getOn) {
            if (object()->parent()) object()->setParent({});           // it leaves the place that it belonged to
            dry_ = {object()->position(), object()->rotation()};
            PropBody->setKinematic(false);
        } else Park();
    }
    if (auto view = viewOf(*RidingCharacter); view && AnimatorONonInVisible) view->AnimatorStop = !getOn;
    // Has to run while RidingCharacter is still set, since it reads the rider from there.
    TakeAlong(getOn);
    if (getOn) return;
    // The vehicle counts as free from here on. The rider is unparented before the size goes back,
    // or it could be scaled along with the vehicle.
    auto rider = std::exchange(RidingCharacter, nullptr);
    if (GetOffPoint) rider->setPosition(GetOffPoint->position());
    rider->setParent({});
    FitTo({});
}

void VehicleBaseController::StopBody() {
    if (!PropBody) return;
    PropBody->setVelocity({});
    PropBody->setAngularVelocity({});
}

/// A guitar leaves its stand and hangs from the rider's shoulder.
void VehicleBaseController::TakeAlong(bool on) {
    auto rider = Worn.empty() ? nullptr : RidingCharacter->get<CharacterAI>();
    if (!rider) return;
    on ? rider->MakeObjLowerBody(Worn) : rider->DestroyObjLowerBody(Worn);
    // Hidden while worn, so that it is not seen twice, and shown again on getting off.
    if (auto stand = object()->parent())
        if (auto part = stand->findBelow("MoveObj")) part->setActive(!on);
}

void VehicleBaseController::onDestroy() {
    auto ride = RidingCharacter ? RidingCharacter->get<SegwayRide>() : nullptr;
    // A vehicle that vanishes under its rider ends the ride ability, unless the rider is being
    // destroyed too.
    if (ride && !RidingCharacter->dying()) ride->StopAbility(true);
}

// ---- Where one gets on ----

Ref<VehicleBaseController> VehicleTrigger::GetVehicleObj() { return SelectVehicle ? SelectVehicle : object()->inParents<VehicleBaseController>(true); }

bool VehicleTrigger::Invites() {
    // Bars and poles go by their seat alone and need no vehicle.
    if (vtype == ActionSwitchType::Pole || vtype == ActionSwitchType::Tetsubou) return m_SitObject && m_SitObject->CanSit();
    auto prop = GetVehicleObj();
    return prop && !prop->RidingCharacter && (!NGifSit || !m_SitObject || !m_SitObject->isSitting());
}

ActionSwitchType VehicleTrigger::Kind() {
    // The vehicle's own astype beats vtype, which counts where no vehicle is found.
    auto prop = GetVehicleObj();
    return prop ? prop->astype : vtype;
}

/// It may become free, or taken, while one stands there.
void VehicleTrigger::onTriggerStay(const Contact& who) {
    if (!isPlayer(who)) return;
    // The wall test is made just for a zone that belongs to a body; any other zone counts as
    // reached.
    bool reaches = !object()->inParents<Body>(true) || !wallBetween(who.otherObject->position(), object()->position());
    if (Invites() && reaches) offerAction(*this, who, Kind());
    else withdrawAction(*this, who);
}

void VehicleTrigger::onTriggerLeave(const Contact& who) { withdrawAction(*this, who); }
