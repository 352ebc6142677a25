/*
 * Ties a seal object to the door beside it: switching the seal on shuts the door and disables its
 * collider, switching it off enables the collider again but does not open the door.
 */
#include "events/timed_events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "zones/door_open.hpp"

static const Register<HoneoManager, TimedEvent> type("HoneoManager", [](Fields<HoneoManager>& it) {
    it.field("DoorSyodouFuusa", &HoneoManager::DoorSyodouFuusa);
    it.handler("FindDoor", &HoneoManager::FindDoor);
});

void HoneoManager::onWake() {
    constexpr float built = 1;                         // second, after which the school has its doors
    TimedEvent::onWake();
    Instance = this;
    later("FindDoor", built);
}

/// The seal hangs on the door that it keeps shut.
void HoneoManager::FindDoor() {
    constexpr float closeBy = 1.5f;
    for (auto& door : World::all<DoorOpen>(true))
        if (DoorSyodouFuusa && distance(door->object()->position(), DoorSyodouFuusa->position()) < closeBy) BronzeDoor = door;
    // Applies the seal's present state once more, because a call of seal before the door was found
    // could only switch the seal itself.
    if (DoorSyodouFuusa) seal(DoorSyodouFuusa->activeSelf());
}

void HoneoManager::seal(bool on) {
    if (DoorSyodouFuusa) DoorSyodouFuusa->setActive(on);
    if (!BronzeDoor) return;
    BronzeDoor->object()->get<Collider>()->setEnabled(!on);
    if (on) BronzeDoor->DoorCloseInstant();
}
