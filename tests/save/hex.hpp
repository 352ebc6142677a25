#pragma once
#include <string>

/// "7E 04" and back. Other characters than digits are blanks.
inline std::string fromHex(const std::string& text) {
    std::string bytes, digits;
    for (char c : text)
        if (std::isxdigit(static_cast<unsigned char>(c))) digits += c;
    for (size_t i = 0; i + 1 < digits.size(); i += 2) bytes += char(std::stoi(digits.substr(i, 2), nullptr, 16));
    return bytes;
}

inline std::string toHex(const std::string& bytes) {
    std::string text;
    for (unsigned char byte : bytes) {
        char pair[4];
        snprintf(pair, sizeof pair, "%02X ", byte);
        text += pair;
    }
    return text.substr(0, text.empty() ? 0 : text.size() - 1);
}
