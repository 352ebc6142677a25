#pragma once
#include <string>

class Object;

/// Why somebody is where they are now, in a line: their timetable's entry, what they do about it and where.
std::string whereabouts(const Object& body);
