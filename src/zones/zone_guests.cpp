#include "zones/zone_guests.hpp"

#include "people/abilities/sit.hpp"
#include "people/abilities/sleep.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "vehicles/car_attack.hpp"
#include "vehicles/riding_abilities.hpp"

bool isEye(const Contact& guest) { return guest.otherObject && guest.otherObject->tag() == "MainCamera"; }

bool isDriven(const Contact& guest) {
    auto hull = guest.other && !guest.other->isTrigger() && guest.otherObject && guest.otherObject->tag() == "Car" ? guest.otherObject->inChildren<CarAttack>() : nullptr;
    return hull && hull->m_Originator && hull->m_Originator->tag() == "Player";
}

void getOff(Object& who) {
    for (Ref<Ability> one : {Ref<Ability>(who.get<Sit>()), Ref<Ability>(who.get<Sleep>()), Ref<Ability>(who.get<SegwayRide>())})
        if (one && one->IsActive()) one->StopAbility();
}
