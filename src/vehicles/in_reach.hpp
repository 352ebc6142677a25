#pragma once
#include "people/abilities/ability.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"

// Around each vehicle lies a zone: the player who stands in it would take that one.

template<class Vehicle> Ref<Vehicle> vehicleOf(const Contact& zone) {
    bool reach = zone.other && zone.other->object()->tag() == "Car";
    return reach ? zone.other->object()->template inParents<Vehicle>(true) : Ref<Vehicle>();
}

template<class Vehicle> void comesNear(const Ability& rider, Ref<Vehicle>& inReach, const Contact& zone) {
    if (rider.m_Active || rider.object()->tag() != "Player") return;
    if (auto found = vehicleOf<Vehicle>(zone)) inReach = found;
}

template<class Vehicle> void goesAway(const Ability& rider, Ref<Vehicle>& inReach, const Contact& zone) {
    if (rider.m_Active || zone.own != rider.m_Controller->m_CapsuleCollider) return;
    if (inReach && vehicleOf<Vehicle>(zone) == inReach) inReach = {};
}
