#pragma once
#include <string>
#include <vector>

class ChatEvent;

/// What people say in passing, by place, hour, weather and speaker: content/Text/Sayings.tsv.
struct Sayings {
    static const std::vector<std::string> Weathers;                    ///< "dry" is without rain and snow
    static std::string next(const ChatEvent& speaker);                 ///< that fits and was not heard here of late; empty if none is left
    static std::string byHour(const std::string& greeting);            ///< its key: good morning, hello or good evening
    static bool        isHello(const std::string& greeting);           ///< one of those
    static bool        isWeather(const std::string& weather);          ///< one of these; "" always
};
