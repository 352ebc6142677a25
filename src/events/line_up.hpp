#pragma once
#include "platform/ref.hpp"

#include <vector>

class Object;

/// A class comes out for a game: those who are about stand at the places from the second on. Who came is told.
std::vector<Ref<Object>> lineUpClass(int grade, int room, const std::vector<Ref<Object>>& places);
/// Everybody looks at the timetable again, and goes where it says; the list is empty then.
void sendBack(std::vector<Ref<Object>>& pupils);
/// Somebody stands there at once, looking the same way.
void standAt(const Ref<Object>& who, const Ref<Object>& place);
