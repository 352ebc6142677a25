/*
 * Picks the animator state a sitter plays, from the seat's flags and kind and the chair taken.
 * Sit::GetDestinationState turns away layers and sitters that get no pose here, then poseOn goes
 * by flags before kinds and leaves passenger seats to passengerPose. Nothing is stored: the answer
 * is worked out afresh on each call, and an empty string names no state for that layer.
 */
#include "combat/condition.hpp"
#include "people/abilities/sit.hpp"
#include "people/abilities/sit_object.hpp"
#include "people/body/animator_monitor.hpp"
#include "people/character_status.hpp"
#include "platform/object.hpp"
#include "vehicles/vehicle_tire_effects.hpp"

// What a sitter looks like on each kind of seat.

static std::string passengerPose(const SitObject& seat, int chair) {
    // Counts from the far end, whatever the number of places: with six, chair 5 gives 0 and holds
    // on (or hangs, on a JetSori), 4 and 3 give 1 and 2 and hang, the rest sit.
    int fromLast = static_cast<int>(seat.SitPoints.size()) - 1 - chair;
    if (seat.Bike) return "drive_bike_boy_backseat";
    if (seat.Heli) {
        if (fromLast == 0) return seat.sitObjType == SitObject::SitObjType::JetSori ? "heli_ride_hang" : "heli_ride_hold_boy";
        return fromLast == 1 || fromLast == 2 ? "heli_ride_hang" : "sit_drive_Passenger_seatSori";
    }
    // Comes before the car's type, so the last chair of a Keitora holds on too; a lone chair 0 is
    // let through.
    if (chair > 0 && chair == seat.HowManyChair - 1) return "action_car_hold";
    auto car = seat.object()->inParents<VehicleTireEffects>(true);
    if (car && car->seatType == SeatType::Keitora && chair > 1) return "photo_sit01_otoko";
    if (car && car->seatType == SeatType::Sports) return "sit_drive_Passenger_seatLow";
    return seat.KyukyuSya && chair > 1 ? "Sit.Movement" : "sit_drive_Passenger_seat";
}

static std::string poseOn(const SitObject& seat, int chair, int layer, const CharacterStatus* status, bool outOfBreath) {
    using Kind = SitObject::SitObjType;
    // The first flag that is set wins, even over sitObjType, so the order of these lines matters.
    if (seat.FreeFallPose) return "FreeFallSit";
    if (seat.SeizaPose) return "sit_04";
    if (seat.FuroLie) return "bath_lay";
    if (seat.DrivePassengerSeatPose) return passengerPose(seat, chair);
    if (seat.SisoPose) return "action_siso";
    if (seat.TaiikuZuwariPoze) return "sit_03TaiikuBoy";
    if (seat.HorsePose) return "Ride.Ride";
    switch (seat.sitObjType) {
    case Kind::Pole: return "pole_spin_01_boy";
    case Kind::Tetsubou: return "bar_play_01_boy";
    case Kind::BabyCar: return "upset_insect";
    case Kind::Mikoshi:
        if (chair == static_cast<int>(seat.SitPoints.size()) - 1) return "kabuki_02_neck_move";
        return layer == AnimatorMonitor::BaseLayerIndex ? "" : seat.Mirror ? "mikosi_boy mirror" : "mikosi_boy";
    case Kind::BonDance: return "Bon dance";
    case Kind::SofaSide: return status && status->Sex == 0 ? "sit_agura" : status && status->Sex == 1 ? "f02_sit_02" : "Sit.Movement";
    case Kind::KurumaIsu: return outOfBreath ? "wheelchair_stop02_boy" : "wheelchair_stop_boy";
    case Kind::MicStandIdle: return "micstand04";
    case Kind::WaterSlider: return "wslider01_boy";
    default: return "Sit.Movement";
    }
}

std::string Sit::GetDestinationState(int layer) {
    if (m_RideID == 0 || !m_SitObject || (layer != AnimatorMonitor::BaseLayerIndex && layer != AnimatorMonitor::UpperLayerIndex)) return {};
    auto status = object()->get<CharacterStatus>();
    if (status && status->isAnimal && !m_Animator->isHuman()) return layer == AnimatorMonitor::BaseLayerIndex ? "Arm_Cat|Sit_idle_2" : "";
    return poseOn(*m_SitObject, Sitting, layer, status.get(), knockedOut(*object()));
}
