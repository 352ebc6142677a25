#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

/// A text that is rebuilt again and again without making new ones: for the HUD and the panels.
class StringBuffer {
public:
    explicit StringBuffer(int capacity = 16);

    StringBuffer& Append(std::string_view text);
    StringBuffer& Append(const char* text) { return Append(std::string_view(text)); }
    StringBuffer& Append(int value);
    StringBuffer& Append(float value);

    StringBuffer& Set(std::string text);
    template<class First, class Second, class... More> StringBuffer& Set(const First& first, const Second& second, const More&... more) {
        Clear();
        Append(first);
        Append(second);
        (Append(more), ...);
        return *this;
    }
    StringBuffer& Clear();
    StringBuffer& Replace(std::string_view old, std::string_view by);   ///< an empty `old` changes nothing

    const std::string& ToString();             ///< the same text object until something changes
    int length() const { return static_cast<int>(buffer.size()); }

    /// True when the value differs from the last one asked about.
    bool IsModified(int value);
    bool IsModified(const std::string& value);

private:
    std::string buffer, cachedText, lastValue;
    bool        cachedValid = false, hasLastValue = false;
    int         lastInt = INT32_MIN;
};
