/*
 * Decides who may lie on a bed, where on it, and when its blanket shows. SleepHuman is written
 * from outside, by the Sleep that begins or ends, and CanSleep goes by it first. The place comes
 * from the height type, and Cover and Uncover belong to the two ends of a sleep.
 */
#include "people/abilities/sleep_object.hpp"

#include "people/abilities/places_by_height.hpp"
#include "people/body/lying.hpp"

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
    it.field("Blanket", &SleepObject::Blanket);
    it.field("IsKinematicON", &SleepObject::IsKinematicON);
    it.field("ParentSet", &SleepObject::ParentSet);
    it.field("ColliderON", &SleepObject::ColliderON);
});

/// Beds that were built into one another are one bed.
bool SleepObject::CanSleep(const Object& who) const {
    // Whoever holds the bed is let in again; everybody else is refused before the place is looked
    // at.
    if (SleepHuman) return SleepHuman.get() == &who;
    auto& place = SleepPosition ? *SleepPosition : *object();
    return !someoneLiesAt(place.position(), place.forward(), who);
}

Ref<Object> SleepObject::GetSitPosition(CharacterHeightTypeID chID) const {
    // Without SleepPosition the places by height are not looked at, even if they are set.
    if (!SleepPosition) return object();
    Ref<Object> place = placeFor(*this, chID);
    // Small2 borrows the place of Small1 before falling back on SleepPosition.
    if (!place && chID == CharacterHeightTypeID::Small2) place = PositionSmall1;
    return place ? place : SleepPosition;
}

void SleepObject::Cover(Vec3 hips) {
    if (!Blanket || mSleeptype == SleepType::BabyBed) return;
    Blanket->setPosition(hips);
    Blanket->setActive(true);
}

void SleepObject::Uncover() {
    if (Blanket) Blanket->setActive(false);
}
