#pragma once
#include "platform/component.hpp"

/// Runs what a button or switch names in its data: "Component.Method" or "Component.Method(argument)".
/// The component is looked for on the caller's object, then upward, then anywhere in the world.
/// `given` is the control's own value; an argument in the text goes first. Throws if there is no such thing.
void callNamed(const Component& from, const std::string& call, const Value& given = {});
