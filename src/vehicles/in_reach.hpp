#pragma once
#include "people/abilities/ability.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"

// Around each vehicle lies a zone: the player who stands in it would take that one. The body must come into it, but only the
// wider ball about it leaves it: at the edge nobody sways in and out, and a press does what the words have said.

inline bool comesWith(const Ability& rider, const Contact& zone) { return zone.own == rider.m_Controller->m_CapsuleCollider; }

inline bool leavesWith(const Ability& rider, const Contact& zone) {
    auto about = rider.object()->get<SphereCollider>();
    return zone.own == (about && about->enabled() ? Ref<Collider>(about) : Ref<Collider>(rider.m_Controller->m_CapsuleCollider));
}

template<class Vehicle> Ref<Vehicle> vehicleOf(const Contact& zone) {
    bool reach = zone.other && zone.other->object()->tag() == "Car";
    return reach ? zone.other->object()->template inParents<Vehicle>(true) : Ref<Vehicle>();
}

template<class Vehicle> void comesNear(const Ability& rider, Ref<Vehicle>& inReach, const Contact& zone) {
    if (rider.m_Active || rider.object()->tag() != "Player" || !comesWith(rider, zone)) return;
    if (auto found = vehicleOf<Vehicle>(zone)) inReach = found;
}

/// Of two that stand side by side the other one stays.
template<class Vehicle> void goesAway(const Ability& rider, Ref<Vehicle>& inReach, const Contact& zone) {
    if (rider.m_Active || !leavesWith(rider, zone) || !inReach || vehicleOf<Vehicle>(zone) != inReach) return;
    static const uint32_t vehicles = layerMask({"Vehicle"});
    constexpr float chest = .9f, body = .25f;
    auto left = std::exchange(inReach, nullptr);
    std::array<Ref<Collider>, 8> zones;
    int count = Physics::overlap(rider.object()->position() + Up * chest, body, zones, vehicles, Triggers::Count);
    for (auto& one : std::span(zones).first(static_cast<size_t>(count)))
        if (auto other = one->object()->tag() == "Car" ? one->object()->template inParents<Vehicle>(true) : nullptr; other && other != left) inReach = other;
}
