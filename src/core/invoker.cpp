/*
 * Holds callbacks until their real time has come and runs them from the step of one shared
 * component, which the first request creates.
 */
#include "core/invoker.hpp"

#include "platform/world.hpp"

static const Register<Invoker> type("Invoker");

Ref<Invoker> Invoker::instance;

Ref<Invoker> Invoker::Instance() {
    if (!instance) instance = makeObject("Invoker")->add<Invoker>();
    return instance;
}

void Invoker::InvokeDelayed(SimpleCallback callback, float delay) {
    Instance()->additions.push_back({std::move(callback), Time::real() + delay});
}

// Callbacks may queue new ones: those wait for the next step.
void Invoker::onStep() {
    realDeltaTime = static_cast<float>(Time::real() - lastRealTime);
    lastRealTime = Time::real();
    pending.insert(pending.end(), std::make_move_iterator(additions.begin()), std::make_move_iterator(additions.end()));
    additions.clear();
    // Due entries leave pending before the first of them runs, so each runs once and no callback
    // is called while the list is being changed.
    std::vector<Entry> due;
    std::erase_if(pending, [&](Entry& entry) {
        if (entry.dueTime > Time::real()) return false;
        due.push_back(std::move(entry));
        return true;
    });
    for (auto& entry : due)
        if (entry.callback) World::guard(*this, "callback", entry.callback);
}
