#include "events/timed_events.hpp"
#include "people/body/rigidbody_character_controller.hpp"
#include "platform/object.hpp"
#include "vehicles/rideable_object.hpp"
#include "vehicles/riding_abilities.hpp"

static const Register<RidingClubManager, TimedEvent> type("RidingClubManager", [](Fields<RidingClubManager>& it) {
    it.field("Round", &RidingClubManager::Round);
});

void RidingClubManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

/// The club's riders steer like the player: where they want to go, the horse walks.

void RidingClubManager::onPhysicsStep() {
    constexpr float pace = .5f, near = 1, stall = 4.5f;
    if (Round.empty()) return;
    next_.resize(Guests.size());
    for (size_t i = 0; i < Guests.size(); i++) {
        auto saddle = Guests[i] ? Guests[i]->get<RideableObject>() : nullptr;
        auto rider = saddle && saddle->isRiding ? Guests[i]->inChildren<Ride>() : nullptr;
        if (!rider || rider->object()->tag() == "Player") continue;
        Vec3 outside = Cast[i].At + Quat::angles(0, Cast[i].Turn, 0) * Forward * stall;
        Vec3 way = flat((next_[i] == 0 ? outside : Round[next_[i] - 1]) - Guests[i]->position());
        if (length(way) < near) next_[i] = next_[i] % Round.size() + 1;
        else rider->object()->get<RigidbodyCharacterController>()->Move(0, pace, Quat::looking(way));
    }
}

bool RidingClubManager::stays(const Object& horse) const {
    auto saddle = horse.get<RideableObject>();
    return saddle && saddle->isRiding;
}

Ref<RideableObject> RidingClubManager::SearchHorse() {
    for (auto& horse : Guests)
        if (horse && !stays(*horse)) return horse->get<RideableObject>();
    return {};
}
