#include "events/timed_events.hpp"
#include "platform/object.hpp"
#include "player/sit_object.hpp"

static const Register<SwanManager> type("SwanManager", [](Fields<SwanManager>& it) { it.field("SwanS", &SwanManager::SwanS); });

void SwanManager::SwanShow() {
    if (!SwanS.empty() && !SwanS.back()->active() && !showing_) showing_ = start(show());
}

Routine SwanManager::show() {
    for (auto& boat : SwanS) {
        if (boat->active()) continue;
        boat->setActive(true);
        co_await seconds(0.1f);
    }
}

void SwanManager::SwanHide() {
    stop(showing_);
    for (auto& boat : SwanS) {
        auto seat = boat->inChildren<SitObject>(true);
        if (!seat || !seat->isSitting()) boat->setActive(false);
    }
}
