/*
 * Records the pose of each thing in both sets when it wakes, and puts them all back there whenever
 * the event opens.
 */
#include "events/timed_events.hpp"
#include "platform/object.hpp"

static const Register<BeachBBQManager, TimedEvent> type("BeachBBQManager", [](Fields<BeachBBQManager>& it) {
    it.field("ParasolSet", &BeachBBQManager::ParasolSet);
    it.field("KusiSet", &BeachBBQManager::KusiSet);
});

void BeachBBQManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
    for (auto* things : {&ParasolSet, &KusiSet})
        for (auto& thing : *things) places_.push_back({thing, thing->position(), thing->rotation()});
}

/// Whatever was knocked over stands again.
void BeachBBQManager::open() {
    for (auto& [thing, at, turn] : places_) {
        if (!thing) continue;
        // Switched off for the move and on afterwards, so a thing that had been hidden is visible
        // again too.
        thing->setActive(false);
        thing->setPose(at, turn);
        thing->setActive(true);
    }
}
