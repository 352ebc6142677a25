#include "platform/events.hpp"

#include "platform/world.hpp"

void Events::listen(const std::string& event, Ref<Component> listener, const std::string& method) {
    if (!listener->type().handler(method))
        throw std::invalid_argument(listener->type().name + " has no handler \"" + method + "\"");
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
    if (found == listeners_.end()) return;
    std::erase_if(found->second, [](Listener& one) { return !one.who; });
    for (Listener& one : std::vector(found->second)) {
        auto& now = found->second;
        bool  still = std::any_of(now.begin(), now.end(), [&](Listener& l) { return l.who == one.who && l.method == one.method; });
        if (!still || !one.who) continue;
        World::guard(*one.who, one.method.c_str(), [&] { one.who->type().handler(one.method)->call(*one.who, arguments); });
    }
}
