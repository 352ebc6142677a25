// What this folder promises and nobody has written yet. Whoever builds a class moves its lines into a file of its own.
#include "platform/animation.hpp"
#include "platform/not_built.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/float_ukiwa.hpp"
#include "vehicles/helicopter_controller.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<FloatUkiwa> floatUkiwaType("FloatUkiwa", [](Fields<FloatUkiwa>& it) {
    it.field("FloatPower", &FloatUkiwa::FloatPower); it.field("isVehicle", &FloatUkiwa::isVehicle);
    it.field("EquipmentItem", &FloatUkiwa::EquipmentItem); it.field("floatingChara", &FloatUkiwa::floatingChara);
});
static const Register<HelicopterController> helicopterControllerType("HelicopterController", [](Fields<HelicopterController>& it) {
    it.field("CameraOffset", &HelicopterController::CameraOffset);
    it.field("CameraDownWhenFreeCamera", &HelicopterController::CameraDownWhenFreeCamera);
    it.field("HasUpForceBurner", &HelicopterController::HasUpForceBurner); it.field("BurnerCnt", &HelicopterController::BurnerCnt);
    it.field("IsOnGround", &HelicopterController::IsOnGround); it.field("BrokenFlag", &HelicopterController::BrokenFlag);
    it.field("AttackButtonON", &HelicopterController::AttackButtonON); it.field("activeControl", &HelicopterController::activeControl);
    it.field("Light", &HelicopterController::Light); it.field("HeliLight", &HelicopterController::HeliLight);
    it.field("CameraTargetFPS", &HelicopterController::CameraTargetFPS); it.field("Pilot", &HelicopterController::Pilot);
});
static const Register<RideHeli, RidingAbility> rideHeliType("RideHeli");

void FloatUkiwa::SetCharaTrm(Ref<Object>, Ref<Swim>, bool) { notBuilt("FloatUkiwa::SetCharaTrm"); }
void FloatUkiwa::ResetCharaTrm() { notBuilt("FloatUkiwa::ResetCharaTrm"); }

void HelicopterController::SetEngineForce(float force) {
    engineForce = force;
    notBuilt("HelicopterController::SetEngineForce");                  // its rotors and sounds
}
void HelicopterController::SetFPSMode(bool, bool) { notBuilt("HelicopterController::SetFPSMode"); }
void HelicopterController::ResetCameraFPS() { notBuilt("HelicopterController::ResetCameraFPS"); }
void HelicopterController::HeadLampONOFF(bool) { notBuilt("HelicopterController::HeadLampONOFF"); }
void HelicopterController::PlaySound(bool) { notBuilt("HelicopterController::PlaySound"); }
void HelicopterController::StopRigidbody() { notBuilt("HelicopterController::StopRigidbody"); }
void HelicopterController::BreakBody() { notBuilt("HelicopterController::BreakBody"); }
void HelicopterController::Attack() { notBuilt("HelicopterController::Attack"); }

