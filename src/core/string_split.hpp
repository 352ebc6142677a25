#pragma once
#include <string>
#include <vector>

struct StringSplit {
    /// At every separator; empty parts stay.
    static std::vector<std::string> Split(const std::string& text, const std::string& separator) {
        std::vector<std::string> parts;
        size_t from = 0;
        if (!separator.empty())
            for (size_t to; (to = text.find(separator, from)) != text.npos; from = to + separator.size())
                parts.push_back(text.substr(from, to - from));
        parts.push_back(text.substr(from));
        return parts;
    }
};
