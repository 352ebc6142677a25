#include "events/timed_events.hpp"
#include "people/body/seen.hpp"

static const Register<SuiroGaikotuManager, TimedEvent> type("SuiroGaikotuManager");

void SuiroGaikotuManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

/// Whoever is not looked at goes at once.
void SuiroGaikotuManager::onWon() {
    for (auto& one : Guests) {
        auto view = one ? viewOf(*one) : nullptr;
        if (view && !view->isRendered) sendAway(one);
    }
    setEnabled(false);
}
