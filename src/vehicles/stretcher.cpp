/*
 * Moves a carried, knocked-out person onto the stretcher inside a vehicle, rolls them in bends and
 * sets them down beside the vehicle again. TakeFrom fills patient_ and keeps what Carry::Hold
 * returns in parentBefore_; onStep turns whoever lies there; Empty gives both to Carry::LetGo.
 */
#include "vehicles/stretcher.hpp"

#include "combat/condition.hpp"
#include "people/abilities/carry.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "save/setting_manager.hpp"
#include "vehicles/place_beside.hpp"

static const Register<Stretcher> type("Stretcher");

void Stretcher::TakeFrom(Carry& arms, Object& vehicle) {
    auto load = arms.m_CarryObject;
    arms.StopAbility(true);
    auto bed = vehicle.inChildren<Stretcher>(true);
    if (!bed || bed->patient_ || !knockedOut(load)) return;
    bed->patient_ = load;
    bed->parentBefore_ = Carry::Hold(*load, bed->object(), "bed_01");
}

void Stretcher::onStep() {
    if (!patient_) return;
    constexpr float most = 14, giving = 2, easily = 3; // degrees, degrees for each m/s², a second
    auto  car = object()->inParents<Body>();
    bool  loose = car && !(SettingManager::Instance && SettingManager::Instance->KyukyusyaTankaFreeze);
    // Spin times speed gives the sideways pull: .5 rad/s at 10 m/s is 5 m/s², so 10 degrees; from
    // 7 m/s² on the roll stays at 14.
    float pull = loose ? dot(cross(car->angularVelocity(), car->velocity()), car->object()->right()) : 0;
    roll_ = std::lerp(roll_, std::clamp(pull * giving, -most, most), std::min(easily * Time::step(), 1.f));
    patient_->setLocalAngles({0, 0, roll_});
}

void Stretcher::Empty(Object& vehicle) {
    auto bed = vehicle.inChildren<Stretcher>(true);
    // The bed is freed even if the patient no longer hangs below the vehicle; such a patient is
    // left where they are.
    auto patient = bed ? std::exchange(bed->patient_, nullptr) : nullptr;
    if (patient && patient->isBelow(&vehicle)) Carry::LetGo(*patient, bed->parentBefore_, placeBeside(*patient, vehicle), Quat::angles(0, vehicle.angles().y, 0));
}
