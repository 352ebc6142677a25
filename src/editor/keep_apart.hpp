#pragma once
#include <functional>

class Object;

/// In pictures nobody's head or hips come near somebody else's hips, and whoever lies has half a metre around them. Free are two who
/// belong together: hand in hand, carried, on one ride, or in the two halves of a pose for two.
bool hasRoom(const Object& who);

/// A step that brings people under that object too near to others is taken back. False if so, and the player reads why.
bool keepApart(Object& moved, const std::function<void()>& step);

/// Whoever has walked into somebody, where people pass through each other, slides out again.
void slideApart(Object& who);

/// Why a pose is refused, and the sound for it.
void sayThatRoomIsNeeded(bool lies);
