/*
 * Turns a text from data into a call on a living component. The text is taken apart first, then
 * type, handler and target are looked up in turn, and each step throws with the text or name that
 * failed. Nothing runs until all of them are found.
 */
#include "platform/ui/named_call.hpp"

#include "platform/world.hpp"

static Component* ofType(const Object& object, const Type& type) {
    for (auto& component : object.components())
        for (const Type* own = &component->type(); own; own = own->base)
            if (own == &type && !component->dead()) return component.get();
    return nullptr;
}

static Component* findFrom(const Object& from, const Type& type) {
    for (const Object* at = &from; at; at = at->parent().get())
        if (auto found = ofType(*at, type)) return found;
    Component* sleeping = nullptr;
    for (auto& root : World::roots()) {
        Component* awake = nullptr;
        root->visit([&](const Object& object) {
            // An active component wins over a sleeping one, even if it stands under a later root.
            if (auto found = ofType(object, type)) (object.active() ? awake : sleeping) = found;
            return !awake;
        });
        if (awake) return awake;
    }
    return sleeping;   // a window that is closed can still be told to open
}

void callNamed(const Component& from, const std::string& call, const Value& given) {
    // The dot is sought before the bracket only, so an argument may have dots of its own, as in
    // "Slider.set(0.5)".
    size_t bracket = call.find('('), dot = call.rfind('.', bracket);
    if (dot == call.npos || (bracket != call.npos && !call.ends_with(')')))
        throw std::invalid_argument("\"" + call + "\" is not written as Component.Method(argument)");
    // For "Dropdown.choose(2)" the dot is at 8 and the bracket at 15, so the method is the 6
    // letters from 9. Without a bracket the length is huge and `substr` stops at the end.
    std::string component = call.substr(0, dot), method = call.substr(dot + 1, bracket - dot - 1);

    const Type* type = Type::find(component);
    if (!type) throw std::invalid_argument("there is no component type \"" + component + "\" for \"" + call + "\"");
    const Handler* handler = type->handler(method);
    if (!handler) throw std::invalid_argument(component + " has no handler \"" + method + "\"");
    Component* target = findFrom(*from.object(), *type);
    if (!target) throw MissingReference("there is no " + component + " in the world for \"" + call + "\"");

    Value argument = given;
    // Empty brackets count as no argument, and `given` is passed on.
    if (bracket != call.npos && call.size() > bracket + 2) argument = call.substr(bracket + 1, call.size() - bracket - 2);
    handler->call(*target, argument);
}
