#pragma once
#include "platform/object.hpp"

/// Whether somebody sits, rides, drives …: the ability is theirs and active. Nobody does anything.
template<class Ability> bool does(const Object& body) {
    auto ability = body.get<Ability>();
    return ability && ability->IsActive();
}
template<class Ability> bool does(const Ref<Object>& body) { return body && does<Ability>(*body); }

/// Ends those of them that are active, at once.
template<class... Abilities> void quit(Object& body) {
    auto stop = [](auto ability) {
        if (ability && ability->IsActive()) ability->StopAbility(true);
    };
    (stop(body.get<Abilities>()), ...);
}
