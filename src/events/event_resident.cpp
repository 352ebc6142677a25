/*
 * Brings one guest at start, adds the listed parts, settles the body a frame later and then
 * changes its motion every eight seconds.
 */
#include "events/event_resident.hpp"

#include "platform/object.hpp"

static const Register<EventResident> type("EventResident", [](Fields<EventResident>& it) {
    it.field("Guest", &EventResident::Guest);
    it.field("Parts", &EventResident::Parts);
});

void EventResident::onStart() { start(live()); }

Routine EventResident::live() {
    constexpr float often = 8;                         // seconds from motion to motion
    Body = bring(Guest);
    for (auto& part : Parts) Body->add(part);
    co_await nextFrame();
    settle(Guest, *Body);
    // The count starts at 1 since settle begins the first motion; with fewer than two there is
    // nothing to change.
    for (int turn = 1; Body && Guest.Plays.size() > 1; turn++) {
        co_await seconds(often);
        if (Body) playNext(Guest, *Body, turn);
    }
}
