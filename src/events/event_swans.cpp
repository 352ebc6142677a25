/*
 * Moves a row of boats round a closed path at equal distances, and shows or hides them on request.
 * One PathMover that does not play by itself is set to each boat's place in turn, and its pose is
 * copied. Showing runs as a routine, kept in showing_, that switches the boats on one by one.
 */
#include "events/timed_events.hpp"
#include "people/abilities/sit_object.hpp"
#include "platform/navigation.hpp"
#include "platform/object.hpp"
#include "platform/world.hpp"

#include <algorithm>
#include <cmath>

static const Register<SwanManager> type("SwanManager", [](Fields<SwanManager>& it) {
    it.field("SwanS", &SwanManager::SwanS);
    it.field("Points", &SwanManager::Points);
});

void SwanManager::onStart() {
    way_ = makeObject("Way", object())->add<PathMover>();
    way_->Points = Points;
    way_->Closed = true;
    way_->Playing = false;
}

void SwanManager::onStep() {
    constexpr float speed = 0.7f;                      // metres a second
    travelled_ = std::fmod(travelled_ + speed * Time::step(), std::max(way_->length(), 1.f));
    for (size_t i = 0; i < SwanS.size(); i++) {
        if (!SwanS[i]->active()) continue;
        // Four boats on a 40 metre path are 0, 10, 20 and 30 metres ahead of travelled_; an
        // inactive boat still keeps its gap.
        way_->setTravelled(travelled_ + way_->length() * static_cast<float>(i) / static_cast<float>(SwanS.size()));
        SwanS[i]->setPose(way_->object()->position(), way_->object()->rotation());
    }
}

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
    // Stopped first, or the routine would go on switching on boats that are hidden below.
    stop(showing_);
    for (auto& boat : SwanS) {
        if (std::ranges::none_of(boat->allInChildren<SitObject>(true), [](auto& seat) { return seat->isSitting(); })) boat->setActive(false);
    }
}
