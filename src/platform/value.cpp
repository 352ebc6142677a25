/*
 * Turns a Value into the kind its reader asks for. Each valueAs() tries the wanted kind first,
 * then those it can convert, and otherwise throws std::invalid_argument with the value spelled out
 * by describe(). Text becomes a number through one strict parser, which toInt() and toFloat()
 * share with the conversions.
 */
#include "platform/value.hpp"

#include "platform/object.hpp"

#include <charconv>

// Gathers the lambdas into one overload set, from which std::visit picks by the kind held.
template<class... Cases> struct Cased : Cases... { using Cases::operator()...; };

bool isNone(const Value& value) {
    return std::holds_alternative<std::monostate>(value);
}

std::string describe(const Value& value) {
    return std::visit(Cased{
        [](std::monostate) { return std::string("nothing"); },
        [](bool b) { return std::string(b ? "true" : "false"); },
        [](int i) { return std::to_string(i); },
        [](float f) { return std::to_string(f); },
        [](const std::string& text) { return "\"" + text + "\""; },
        [](const Ref<Object>& object) { return object ? "object " + object->name() : std::string("no object"); },
    }, value);
}

[[noreturn]] static void wrong(const Value& value, const char* wanted) {
    throw std::invalid_argument(describe(value) + " is no " + wanted);
}

template<> bool valueAs<bool>(const Value& value) {
    if (auto b = std::get_if<bool>(&value)) return *b;
    if (auto i = std::get_if<int>(&value)) return *i != 0;
    if (auto f = std::get_if<float>(&value)) return *f != 0;
    // Only these two words count: the text "1" throws, though the number 1 is true.
    if (auto text = std::get_if<std::string>(&value)) {
        if (*text == "true") return true;
        if (*text == "false") return false;
    }
    wrong(value, "flag");
}

template<> int valueAs<int>(const Value& value) {
    if (auto i = std::get_if<int>(&value)) return *i;
    // The cast cuts towards zero, so 2.9 gives 2 and -2.9 gives -2. The text "2.9" throws instead,
    // as toInt() stops at the point.
    if (auto f = std::get_if<float>(&value)) return static_cast<int>(*f);
    if (auto b = std::get_if<bool>(&value)) return *b;
    if (auto text = std::get_if<std::string>(&value)) return toInt(*text);
    wrong(value, "whole number");
}

template<> float valueAs<float>(const Value& value) {
    if (auto f = std::get_if<float>(&value)) return *f;
    if (auto i = std::get_if<int>(&value)) return static_cast<float>(*i);
    if (auto text = std::get_if<std::string>(&value)) return toFloat(*text);
    wrong(value, "number");
}

template<> std::string valueAs<std::string>(const Value& value) {
    if (auto text = std::get_if<std::string>(&value)) return *text;
    if (isNone(value)) return "";
    if (std::holds_alternative<Ref<Object>>(value)) wrong(value, "text");
    // Floats come with six decimals here: 1.5 reads "1.500000".
    return describe(value);
}

template<> Ref<Object> valueAs<Ref<Object>>(const Value& value) {
    if (auto object = std::get_if<Ref<Object>>(&value)) return *object;
    if (isNone(value)) return {};
    wrong(value, "object");
}

template<class Number> static Number wholeText(const std::string& text, const char* wanted) {
    Number number{};
    const char* end = text.data() + text.size();
    // from_chars takes no leading plus, so it is stepped over. Empty text and numbers out of range
    // come back as a failure, and a stop before the end refuses "12x".
    auto [stop, failure] = std::from_chars(text.data() + (text.starts_with('+') ? 1 : 0), end, number);
    if (failure != std::errc{} || stop != end) throw std::invalid_argument("\"" + text + "\" is no " + wanted);
    return number;
}

int toInt(const std::string& text) { return wholeText<int>(text, "whole number"); }
float toFloat(const std::string& text) { return wholeText<float>(text, "number"); }
