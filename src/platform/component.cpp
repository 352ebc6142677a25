/*
 * Joins a component's own switch to the state of its object: both must be on for it to be active.
 * setEnabled notes the wish and has WorldParts act on it.
 */
#include "platform/component.hpp"

#include "platform/log.hpp"
#include "platform/world_parts.hpp"

static const Register<Component> type("Component", [](Fields<Component>& it) {
    it.property("enabled", &Component::enabled, &Component::setEnabled);
    it.handler("Enable", &Component::setEnabled);
});

const std::string& Component::name() const {
    return object_->name();
}

bool Component::active() const {
    return enabled_ && object_ && object_->active();
}

void Component::setEnabled(bool on) {
    enabled_ = on;
    // Until it is awake, and while its object is inactive, only the flag changes. The object is
    // asked last, as object_ begins as null.
    if (dead_ || !awake_ || !object_->active()) return;
    on ? WorldParts::switchOn(*this) : WorldParts::switchOff(*this);
}

void logFailure(const Component& who, const char* what, const char* text) {
    std::string place = who.object() ? who.object()->name() : "?";
    logError(place + " " + who.type().name + "." + what + ": " + text);
}
