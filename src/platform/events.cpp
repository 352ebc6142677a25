/*
 * Keeps listeners by event name and calls their handlers under World::guard. An event without an
 * entry in listeners_ goes to tellIfNobodyHears instead. The set of known events is shared by all
 * Events objects, so listening on one object silences the warning for the others too.
 */
#include "platform/events.hpp"

#include "platform/log.hpp"
#include "platform/world.hpp"

#include <set>

static std::set<std::string> known;            // events that somebody hears, or that have been told of

// A scene takes a while until all that listens is there.
static void tellIfNobodyHears(const std::string& event) {
    constexpr double patience = 10;            // seconds
    static std::map<std::string, double> since;
    // emplace keeps the time of the first unheard raise. If that was at 3 seconds, a raise at 13
    // or later can warn, but nothing is said unless the event is raised again.
    if (known.contains(event) || Time::real() < since.emplace(event, Time::real()).first->second + patience) return;
    known.insert(event);
    auto types = Type::all();
    // A type with a handler named like the event is enough to keep the log quiet.
    if (std::none_of(types.begin(), types.end(), [&](auto* type) { return type->handler(event); })) logOnce("The event \"" + event + "\" leads nowhere: nobody handles it");
}

void Events::listen(const std::string& event, Ref<Component> listener, const std::string& method) {
    if (!listener->type().handler(method)) throw std::invalid_argument(listener->type().name + " has no handler \"" + method + "\"");
    known.insert(event);
    auto& all = listeners_[event];
    for (auto& one : all)
        if (one.who == listener && one.method == method) return;
    all.push_back({listener, method});
}

void Events::ignore(const std::string& event, Ref<Component> listener, const std::string& method) {
    auto& all = listeners_[event];
    std::erase_if(all, [&](Listener& one) { return one.who == listener && one.method == method; });
}

void Events::raise(const std::string& event, const Arguments& arguments) {
    auto found = listeners_.find(event);
    if (found == listeners_.end()) return tellIfNobodyHears(event);
    std::erase_if(found->second, [](Listener& one) { return !one.who; });
    // The loop runs over a copy, because a handler may add or remove listeners and so move the
    // vector. Each one is looked up in the current list before its call.
    for (Listener& one : std::vector(found->second)) {
        auto& now = found->second;
        bool  still = std::any_of(now.begin(), now.end(), [&](Listener& l) { return l.who == one.who && l.method == one.method; });
        if (!still || !one.who) continue;
        // The handler is there, as listen refuses a method that the type does not have.
        World::guard(*one.who, one.method.c_str(), [&] { one.who->type().handler(one.method)->call(*one.who, arguments); });
    }
}
