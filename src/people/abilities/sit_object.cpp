#include "people/abilities/sit_object.hpp"

#include "people/abilities/places_by_height.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/ui/named_call.hpp"
#include "town/town_player.hpp"

static const Register<SitObject> seat("SitObject", [](Fields<SitObject>& it) {
    it.field("sitObjType", &SitObject::sitObjType);
    it.field("ActionType", &SitObject::ActionType);
    it.field("sitObjGroup", &SitObject::sitObjGroup);
    it.field("SitPosition", &SitObject::SitPosition);
    it.field("PositionBig1", &SitObject::PositionBig1);
    it.field("PositionBig2", &SitObject::PositionBig2);
    it.field("PositionMiddle1", &SitObject::PositionMiddle1);
    it.field("PositionMiddle2", &SitObject::PositionMiddle2);
    it.field("PositionMiddle3", &SitObject::PositionMiddle3);
    it.field("PositionSmall1", &SitObject::PositionSmall1);
    it.field("PositionSmall2", &SitObject::PositionSmall2);
    it.field("PositionCatButler", &SitObject::PositionCatButler);
    it.field("SitPosition_", &SitObject::SitPosition_);
    it.field("HowManyChair", &SitObject::HowManyChair);
    it.field("SitPoints", &SitObject::SitPoints);
    it.field("ChairParent", &SitObject::ChairParent);

    it.field("MoveInstant", &SitObject::MoveInstant);
    it.field("IsKinematicON", &SitObject::IsKinematicON);
    it.field("Freeze", &SitObject::Freeze);
    it.field("ParentSet", &SitObject::ParentSet);
    it.field("ParentSet_SitPosition", &SitObject::ParentSet_SitPosition);
    it.field("ColliderON", &SitObject::ColliderON);
    it.field("FallON", &SitObject::FallON);
    it.field("HairPhysicsOFF", &SitObject::HairPhysicsOFF);
    it.field("ScaleReset", &SitObject::ScaleReset);

    it.field("FreeFallPose", &SitObject::FreeFallPose);
    it.field("SeizaPose", &SitObject::SeizaPose);
    it.field("DrivePassengerSeatPose", &SitObject::DrivePassengerSeatPose);
    it.field("SisoPose", &SitObject::SisoPose);
    it.field("TaiikuZuwariPoze", &SitObject::TaiikuZuwariPoze);
    it.field("HorsePose", &SitObject::HorsePose);
    it.field("FuroLie", &SitObject::FuroLie);
    it.field("Deep", &SitObject::Deep);
    it.field("KyukyuSya", &SitObject::KyukyuSya);
    it.field("Bike", &SitObject::Bike);
    it.field("Heli", &SitObject::Heli);
    it.field("isKotatsu", &SitObject::isKotatsu);

    it.field("CameraBehind", &SitObject::CameraBehind);
    it.field("CameraAnchorNeck", &SitObject::CameraAnchorNeck);
    it.field("CameraAnchorUpperBody", &SitObject::CameraAnchorUpperBody);
    it.field("CameraAnchorSitObj", &SitObject::CameraAnchorSitObj);
    it.field("CameraYdown", &SitObject::CameraYdown);
    it.field("CameraYdown2", &SitObject::CameraYdown2);
    it.field("CameraYup", &SitObject::CameraYup);

    it.field("SitNearDefender", &SitObject::SitNearDefender);
    it.field("AI_WaitMode", &SitObject::AI_WaitMode);
    it.field("SitEventON", &SitObject::SitEventON);
    it.field("SitEventInstantON", &SitObject::SitEventInstantON);
    it.field("SitEventNPC", &SitObject::SitEventNPC);
    it.field("SitEventEnemy", &SitObject::SitEventEnemy);
    it.field("m_Event", &SitObject::m_Event);
});
static const Register<SitObjGroup> group("SitObjGroup", [](Fields<SitObjGroup>& it) { it.field("sitObjs", &SitObjGroup::sitObjs); });

void SitObject::onWake() {
    if (SitPoints.empty()) TakePlaces();
    if (auto chair = object()->parent(); !ChairParent && chair && chair->get<Collider>()) ChairParent = chair;
    Sitting.resize(static_cast<size_t>(std::max(HowManyChair, 1)));
    SittingON.resize(static_cast<size_t>(std::max(HowManyChair, 1)));
}

/// Benches have a child for each of their places.
void SitObject::TakePlaces() {
    for (auto& child : object()->children())
        if (child->name() == "Place") SitPoints.push_back(child);
    if (!SitPoints.empty()) HowManyChair = static_cast<int>(SitPoints.size());
}

bool SitObject::CanSit() const {
    return HowManyChair < 1 || std::find(Sitting.begin(), Sitting.end(), false) != Sitting.end();
}

bool SitObject::isSitting() const {
    return std::find(Sitting.begin(), Sitting.end(), true) != Sitting.end();
}

// ---- Its places ----

bool SitObject::HasPlaceFor(CharacterHeightTypeID height) const { return placeFor(*this, height) != nullptr; }

Ref<Object> SitObject::GetSitPosition(CharacterHeightTypeID height, bool take, bool nearest, Vec3 near) {
    size_t chair = Sitting.size();
    auto   far = [&](size_t one) { return distance(SitPoints[one]->position(), near); };
    for (size_t i = 0; i < Sitting.size(); i++)
        if (!Sitting[i] && (chair == Sitting.size() || (nearest && i < SitPoints.size() && far(i) < far(chair)))) chair = i;
    bool free = chair < Sitting.size();
    lastTaken_ = free ? static_cast<int>(chair) : -1;
    if (free && take) Sitting[chair] = true;

    Ref<Object> place = placeFor(*this, height);
    if (!place) place = SitPosition;
    if (free && chair < SitPoints.size()) place = SitPoints[chair];
    return SitPosition_ = place ? place : Ref<Object>(object());
}

void SitObject::ResetSittingNum(int chair) {
    if (chair >= 0 && static_cast<size_t>(chair) < Sitting.size()) Sitting[static_cast<size_t>(chair)] = false;
}

// ---- What begins with it ----

void SitObject::SitEventStart() {
    if (!m_Event.empty()) callNamed(*this, m_Event);
}

void SitObject::KotatsuONOFF(bool on) {
    if (ChairParent) ChairParent->send(on ? "Set" : "Reset");
}

bool SitObjGroup::CanSit() const {
    return std::any_of(sitObjs.begin(), sitObjs.end(), [](auto& one) { return one && one->CanSit(); });
}

Ref<SitObject> SitObjGroup::GetSitObjNearby() const {
    Ref<SitObject> nearest = sitObjs.empty() ? nullptr : sitObjs.front();
    float          least = std::numeric_limits<float>::max();
    for (auto& one : sitObjs) {
        float away = one && one->CanSit() && TownPlayer::here() ? TownPlayer::now().GetDistancePlayer(one->object()->position()) : least;
        if (away >= least) continue;
        least = away;
        nearest = one;
    }
    return nearest;
}
