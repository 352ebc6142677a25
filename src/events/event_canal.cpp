#include "events/timed_events.hpp"
#include "npc/is_rendered.hpp"
#include "platform/object.hpp"

static const Register<SuiroGaikotuManager, TimedEvent> type("SuiroGaikotuManager");

void SuiroGaikotuManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

/// Whoever is not looked at goes at once.
void SuiroGaikotuManager::onWon() {
    for (auto& one : Guests) {
        auto view = one ? one->inChildren<IsRendered>(true) : nullptr;
        if (view && !view->isRendered) sendAway(one);
    }
    setEnabled(false);
}
