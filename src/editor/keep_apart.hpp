#pragma once
#include <functional>

class Object;

/// A step that brings people under that object within half a metre of others while either lies is taken back. False if so,
/// and the player reads why.
bool keepApart(Object& moved, const std::function<void()>& step);

/// "Whoever lies down needs room", and the sound that refuses.
void sayThatLyingNeedsRoom();
