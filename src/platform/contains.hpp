#pragma once
#include <string_view>

/// Names tell what things are: "Car/SedanCar (2)" contains "Sedan".
inline bool contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }
