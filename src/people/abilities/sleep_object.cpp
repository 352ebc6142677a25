#include "people/abilities/sleep_object.hpp"

#include "people/abilities/places_by_height.hpp"

static const Register<SleepObject> type("SleepObject", [](Fields<SleepObject>& it) {
    it.field("mSleeptype", &SleepObject::mSleeptype);
    it.field("ActionType", &SleepObject::ActionType);
    it.field("SleepPosition", &SleepObject::SleepPosition);
    it.field("PositionBig1", &SleepObject::PositionBig1);
    it.field("PositionBig2", &SleepObject::PositionBig2);
    it.field("PositionMiddle1", &SleepObject::PositionMiddle1);
    it.field("PositionMiddle2", &SleepObject::PositionMiddle2);
    it.field("PositionMiddle3", &SleepObject::PositionMiddle3);
    it.field("PositionSmall1", &SleepObject::PositionSmall1);
    it.field("PositionSmall2", &SleepObject::PositionSmall2);
    it.field("PositionCatButler", &SleepObject::PositionCatButler);
    it.field("HowManyBed", &SleepObject::HowManyBed);
    it.field("MoveInstant", &SleepObject::MoveInstant);
    it.field("IsKinematicON", &SleepObject::IsKinematicON);
    it.field("Freeze", &SleepObject::Freeze);
    it.field("ParentSet", &SleepObject::ParentSet);
    it.field("ColliderON", &SleepObject::ColliderON);
    it.field("TrophySitCheck", &SleepObject::TrophySitCheck);
    it.field("SleepNearDefender", &SleepObject::SleepNearDefender);
    it.field("CanSoine", &SleepObject::CanSoine);
});

void SleepObject::onWake() {
    Sleeping.resize(static_cast<size_t>(std::max(HowManyBed, 0)));
    SleepingON.resize(static_cast<size_t>(std::max(HowManyBed, 0)));
    if (HowManyBed < 2) return;
    Pos.clear();
    for (auto& place : placesOf(*this)) Pos.push_back((place ? place.get() : object())->localPosition());
}

bool SleepObject::CanSleep() const { return std::any_of(Sleeping.begin(), Sleeping.end(), [](bool taken) { return !taken; }); }

Ref<Object> SleepObject::GetSitPosition(Vec3, CharacterHeightTypeID chID) {
    auto take = [&](size_t bed) {
        if (bed < Sleeping.size()) Sleeping[bed] = true;
    };
    if (!SleepPosition) return object();
    if (HowManyBed < 2) {
        take(0);
        Ref<Object> place = placeFor(*this, chID);
        if (!place && chID == CharacterHeightTypeID::Small2) place = PositionSmall1;
        return place ? place : SleepPosition;
    }
    auto places = placesOf(*this);
    for (size_t i = 0, bed = 0; i < places.size(); i++) {
        Ref<Object> place = places[i];
        if (!place) continue;
        auto type = static_cast<CharacterHeightTypeID>(i);
        if (type == chID) return PosAdjust(type, place);
        take(bed++);
    }
    return object();
}

Ref<Object> SleepObject::PosAdjust(CharacterHeightTypeID tID, Ref<Object> place) {
    if (static_cast<size_t>(tID) < Pos.size()) place->setLocalPosition(Pos[static_cast<size_t>(tID)]);
    return place;
}

void SleepObject::ResetSleeping() {
    if (SleepCnt == 0) Sleeping.assign(Sleeping.size(), false);
}
