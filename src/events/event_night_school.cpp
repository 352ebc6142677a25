#include "events/timed_events.hpp"
#include "platform/object.hpp"
#include "platform/physics.hpp"
#include "platform/world.hpp"
#include "zones/door_open.hpp"

static const Register<HoneoManager, TimedEvent> type("HoneoManager", [](Fields<HoneoManager>& it) {
    it.field("DoorSyodouFuusa", &HoneoManager::DoorSyodouFuusa);
});

void HoneoManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

/// The seal hangs on the door that it keeps shut.
void HoneoManager::onStart() {
    constexpr float closeBy = 1.5f;
    for (auto& door : World::all<DoorOpen>(true))
        if (DoorSyodouFuusa && distance(door->object()->position(), DoorSyodouFuusa->position()) < closeBy) BronzeDoor = door;
    seal(true);
}

void HoneoManager::seal(bool on) {
    if (DoorSyodouFuusa) DoorSyodouFuusa->setActive(on);
    if (!BronzeDoor) return;
    BronzeDoor->object()->get<Collider>()->setEnabled(!on);
    if (on) BronzeDoor->DoorCloseInstant();
}
