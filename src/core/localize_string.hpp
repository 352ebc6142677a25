#pragma once
#include <string>

/// A localised text that code keeps; follows every change of the language.
class LocalizeString {
public:
    std::string Key, Data;

    LocalizeString() = default;
    explicit LocalizeString(std::string key);
    LocalizeString(const LocalizeString&) = delete;
    LocalizeString& operator=(const LocalizeString&) = delete;
    ~LocalizeString();

    void Refresh();
};
