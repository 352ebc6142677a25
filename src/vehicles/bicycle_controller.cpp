/*
 * Turns a bicycle's handlebar, wheels and pedals from pace_ and turns_, and moves its rider's
 * hands and left foot to fit. The moving is done in onStep, wheels and pedals first, then the
 * hands, and the left foot last. RideStart shifts the hand points when a rider gets on and takes
 * the shift back afterwards, while treads_ remembers the left foot's usual point for as long as
 * the foot is down.
 */
#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/sound_source.hpp"
#include "platform/world.hpp"
#include "town/body_kinds.hpp"
#include "vehicles/vehicle_base_controller.hpp"

// What turns on a bicycle, and where its rider's feet are.

static const Register<BicycleController, VehicleBaseController> type("BicycleController", [](Fields<BicycleController>& it) {
    using B = BicycleController;
    it.field("HandleTrm", &B::HandleTrm);
    it.field("TireFL", &B::TireFL);
    it.field("TireFR", &B::TireFR);
    it.field("TireRL", &B::TireRL);
    it.field("TireRR", &B::TireRR);
    it.field("PedalTrm", &B::PedalTrm);
    it.field("PedalBoardLTrm", &B::PedalBoardLTrm);
    it.field("PedalBoardRTrm", &B::PedalBoardRTrm);
    it.field("FootPointWhenStopTrm", &B::FootPointWhenStopTrm);
    it.field("BellSound", &B::BellSound);
    it.field("TireReverse", &B::TireReverse);
    it.field("TireRotateSpd", &B::TireRotateSpd);
    it.field("WristIKGirlAddPos", &B::WristIKGirlAddPos);
    it.field("HandReverseFlag", &B::HandReverseFlag);
    it.field("HandReverseL", &B::HandReverseL);
    it.field("HandReverseR", &B::HandReverseR);
    it.field("HandStartL", &B::HandStartL);
    it.field("HandStartR", &B::HandStartR);
});

void BicycleController::onWake() { treads_ = IKPoints.leftFoot; }

void BicycleController::PlayBellSound() {
    auto sounds = SoundManager::Instance();
    if (auto bell = sounds && HasBellSound() ? sounds->PlaySeAtPoint(BellSound, object()->position()) : nullptr) bell->pitch = 1;
}

void BicycleController::RideStart(bool getOn) {
    if (getOn && !IKPointsC.empty()) treads_ = IKPoints.leftFoot;      // each rider has other ones
    // The same offset is added on getting on and subtracted on getting off, so the two calls have
    // to come in pairs, or the hand points wander.
    if (BodyKinds::isGirl(RidingCharacter))
        for (auto& hand : {IKPoints.leftHand, IKPoints.rightHand})
            if (hand) hand->setLocalPosition(hand->localPosition() + WristIKGirlAddPos * (getOn ? 1.f : -1.f));
    VehicleBaseController::RideStart(getOn);
    if (getOn) return;
    handle_ = 0;
    if (HandleTrm) HandleTrm->setLocalRotation({});
}

/// Hands go round with the wheel as far as they reach, and then back to where they took hold of it.
void BicycleController::ReachBack() {
    constexpr float farthest = .33f, back = .15f;      // metres
    auto &left = IKPoints.leftHand, &right = IKPoints.rightHand;
    if (!HandReverseFlag || !left || !right || !HandStartL || !HandStartR || !HandReverseL || !HandReverseR) return;
    // The left hand alone is measured, and both hands move together. Between .15 and .33 nothing
    // changes, which keeps them from hopping to and fro at one limit.
    float gone = distance(left->position(), HandStartL->position());
    auto  hold = [&](const Ref<Object>& on, const Ref<Object>& atL, const Ref<Object>& atR) {
        // A left hand that already hangs there ends it, so the hands are placed once for each
        // change of parent and then carried along.
        if (!on || left->parent() == on) return;
        left->setParent(on);
        right->setParent(on);
        left->setPosition(atL->position());
        right->setPosition(atR->position());
    };
    if (gone > farthest) hold(PedalTrm, HandReverseL, HandReverseR);
    else if (gone < back) hold(TireFL, HandStartL, HandStartR);
}

void BicycleController::onStep() {
    constexpr float lock = 32, treadsPerTurn = .45f, still = .15f;
    float seconds = Time::step();
    if (HandleTrm) {
        // A turns_ of 50 turns the bar by 15 degrees; from about 107 on it stays at 32.
        float wanted = std::clamp(turns_ * .3f, -lock, lock);
        handle_ += (wanted - handle_) * clamp01(8 * seconds);
        HandleTrm->setLocalRotation(Quat::angles(0, handle_, 0));
    }
    auto roll = [&](const Ref<Object>& wheel, float radius) {
        if (wheel && radius > .01f) wheel->setLocalRotation(wheel->localRotation() * Quat::angles(degrees(pace_ * seconds / radius) * TireRotateSpd * (TireReverse ? -1.f : 1.f), 0, 0));
    };
    // The height of a tyre's middle above the bicycle's origin, scaled to the world, serves as the
    // radius; the rear left one goes before the front left.
    float radius = object()->scale().y * (TireRL ? object()->toLocal(TireRL->position()).y : TireFL ? object()->toLocal(TireFL->position()).y : .3f);
    for (auto& wheel : {TireFL, TireFR, TireRL, TireRR}) roll(wheel, radius);
    // A radius divided by .45 is larger, so the pedals make .45 of a turn for one of the wheels.
    roll(PedalTrm, radius / treadsPerTurn);
    ReachBack();
    for (auto& board : {PedalBoardLTrm, PedalBoardRTrm})
        if (board) board->setLocalRotation(board->parent()->localRotation().inverse());       // level under the sole
    if (!FootPointWhenStopTrm || !treads_) return;
    // Rolling backwards is below the limit too, so the foot is down then as well.
    IKPoints.leftFoot = pace_ < still ? FootPointWhenStopTrm : treads_;
}
