#include "vehicles/stretcher.hpp"

#include "platform/object.hpp"
#include "player/carry.hpp"
#include "player/health.hpp"
#include "vehicles/place_beside.hpp"

static const Register<Stretcher> type("Stretcher");

void Stretcher::TakeFrom(Carry& arms, Object& vehicle) {
    auto load = arms.m_CarryObject;
    arms.StopAbility(true);
    auto health = load ? load->get<Health>() : nullptr;
    auto bed = vehicle.inChildren<Stretcher>(true);
    if (!bed || bed->patient_ || !health || health->IsAlive()) return;
    bed->patient_ = load;
    bed->parentBefore_ = Carry::Hold(*load, bed->object(), "bed_01");
}

void Stretcher::Empty(Object& vehicle) {
    auto bed = vehicle.inChildren<Stretcher>(true);
    auto patient = bed ? std::exchange(bed->patient_, nullptr) : nullptr;
    if (patient && patient->isBelow(&vehicle)) Carry::LetGo(*patient, bed->parentBefore_, placeBeside(*patient, vehicle), Quat::angles(0, vehicle.angles().y, 0));
}
