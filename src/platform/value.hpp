#pragma once
#include "platform/ref.hpp"

#include <string>
#include <variant>

class Object;

/// What an event, a handler called by name or a data file may carry.
using Value = std::variant<std::monostate, bool, int, float, std::string, Ref<Object>>;

bool        isNone(const Value& value);
std::string describe(const Value& value);

/// Reads a value as another kind where that loses nothing plain; throws a readable text otherwise.
template<class T> T valueAs(const Value& value);
template<> bool valueAs<bool>(const Value& value);
template<> int valueAs<int>(const Value& value);
template<> float valueAs<float>(const Value& value);
template<> std::string valueAs<std::string>(const Value& value);
template<> Ref<Object> valueAs<Ref<Object>>(const Value& value);

/// Whole text or a throw: "12x" is no number.
int   toInt(const std::string& text);
float toFloat(const std::string& text);
