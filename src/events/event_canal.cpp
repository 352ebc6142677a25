#include "events/timed_events.hpp"

static const Register<SuiroGaikotuManager, TimedEvent> type("SuiroGaikotuManager");

void SuiroGaikotuManager::onWake() {
    TimedEvent::onWake();
    Instance = this;
}

/// Once beaten they laugh about it, and are gone when the player comes back.
void SuiroGaikotuManager::CharacterBeginCheck() {
    if (!won_) return TimedEvent::CharacterBeginCheck();
    if (Started && !playerIsNear()) CharacterHide();
}
