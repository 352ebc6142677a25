#include "events/timed_events.hpp"
#include "platform/object.hpp"
#include "vehicles/rideable_object.hpp"

static const Register<RidingClubManager, TimedEvent> type("RidingClubManager");

void RidingClubManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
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
