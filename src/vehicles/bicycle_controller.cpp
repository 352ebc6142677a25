#include "music/sound_manager.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"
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
});

void BicycleController::onWake() { treads_ = IKPoints.leftFoot; }

void BicycleController::PlayBellSound() {
    if (auto sound = SoundManager::Instance(); sound && HasBellSound()) sound->PlaySeAtPoint(BellSound, object()->position());
}

void BicycleController::RideStart(bool getOn) {
    VehicleBaseController::RideStart(getOn);
    if (getOn) return;
    handle_ = 0;
    if (HandleTrm) HandleTrm->setLocalRotation({});
}

void BicycleController::onStep() {
    constexpr float lock = 32, treadsPerTurn = .45f, still = .15f;
    float seconds = Time::step();
    if (HandleTrm) {
        float wanted = std::clamp(turns_ * .3f, -lock, lock);
        handle_ += (wanted - handle_) * clamp01(8 * seconds);
        HandleTrm->setLocalRotation(Quat::angles(0, handle_, 0));
    }
    auto roll = [&](const Ref<Object>& wheel, float radius) {
        if (wheel && radius > .01f) wheel->setLocalRotation(wheel->localRotation() * Quat::angles(degrees(pace_ * seconds / radius), 0, 0));
    };
    float radius = object()->scale().y * (TireRL ? object()->toLocal(TireRL->position()).y : TireFL ? object()->toLocal(TireFL->position()).y : .3f);
    for (auto& wheel : {TireFL, TireFR, TireRL, TireRR}) roll(wheel, radius);
    roll(PedalTrm, radius / treadsPerTurn);
    for (auto& board : {PedalBoardLTrm, PedalBoardRTrm})
        if (board) board->setLocalRotation(board->parent()->localRotation().inverse());       // level under the sole
    if (!FootPointWhenStopTrm || !treads_) return;
    IKPoints.leftFoot = pace_ < still ? FootPointWhenStopTrm : treads_;
}
