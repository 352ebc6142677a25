#pragma once
#include <string>

class CharacterAI;
class Object;

/// Whoever dances or cheers is out of their day, and goes back to it afterwards.
bool canBeGuest(const CharacterAI& who);               ///< it stands about, unhurt, and is not busy with anybody
void letDance(CharacterAI& who, const std::string& motion, int floor);
void leaveDance(CharacterAI& who);                     ///< with a will of its own again: struck, called, or sent home
void backToTheirDay(Object& who);
