#include "core/string_buffer.hpp"

#include <cmath>

StringBuffer::StringBuffer(int capacity) {
    buffer.reserve(static_cast<size_t>(std::max(capacity, 0)));
}

StringBuffer& StringBuffer::Append(std::string_view text) {
    buffer += text;
    cachedValid = false;
    return *this;
}

StringBuffer& StringBuffer::Append(int value) {
    char  digits[12];
    char* end = std::end(digits);
    char* at = end;
    auto  rest = value < 0 ? -static_cast<uint32_t>(value) : static_cast<uint32_t>(value);
    do *--at = static_cast<char>('0' + rest % 10);
    while (rest /= 10);
    if (value < 0) *--at = '-';
    return Append(std::string_view(at, end));
}

// Seven digits at least, without the zeros that say nothing: 1.5, 0.001, -0.25.
StringBuffer& StringBuffer::Append(float value) {
    constexpr double TooLarge = 9.2e18;
    if (value == 0) return Append("0");
    if (!std::isfinite(value) || std::abs(value) >= TooLarge || std::abs(value) < 1e-24f) return Append(std::to_string(value));
    double scaled = std::abs(static_cast<double>(value));
    size_t decimals = 0;
    for (; scaled < 1'000'000; decimals++) scaled *= 10;
    std::string digits = std::to_string(std::llrint(scaled));
    if (digits.size() <= decimals) digits.insert(0, decimals + 1 - digits.size(), '0');
    std::string fraction = digits.substr(digits.size() - decimals);
    fraction.erase(fraction.find_last_not_of('0') + 1);
    digits.resize(digits.size() - decimals);
    return Append((value < 0 ? "-" : "") + digits + (fraction.empty() ? "" : "." + fraction));
}

StringBuffer& StringBuffer::Set(std::string text) {
    buffer = text;
    cachedText = std::move(text);
    cachedValid = true;
    return *this;
}

StringBuffer& StringBuffer::Clear() {
    buffer.clear();
    cachedValid = false;
    return *this;
}

StringBuffer& StringBuffer::Replace(std::string_view old, std::string_view by) {
    if (old.empty()) return *this;
    for (size_t at = buffer.find(old); at != buffer.npos; at = buffer.find(old, at + by.size())) buffer.replace(at, old.size(), by);
    cachedValid = false;
    return *this;
}

const std::string& StringBuffer::ToString() {
    if (!cachedValid) cachedText = buffer;
    cachedValid = true;
    return cachedText;
}

bool StringBuffer::IsModified(int value) {
    if (value == lastInt) return false;
    lastInt = value;
    return true;
}

bool StringBuffer::IsModified(const std::string& value) {
    if (hasLastValue && value == lastValue) return false;
    lastValue = value;
    hasLastValue = true;
    return true;
}
