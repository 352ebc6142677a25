#pragma once
#include "platform/maths.hpp"

class Object;

constexpr float LyingRoom = 0.5f;                      // metres that stay free around whoever lies

/// In a bed, knocked out, or in a pose on the ground.
bool lies(const Object& who);

/// How near the next person is, from middle to middle, while one of both lies; far more than any room if neither does.
float gapWhileLying(const Object& who);

/// Whether anybody but `except` lies or sits, or also stands, where somebody would who lay down there with the feet that way.
bool someoneLiesAt(Vec3 hips, Vec3 feet, const Object& except, bool orStands = false);

/// Whether anybody but `except` lies on that seat.
bool someoneLiesOn(const Object& seat, const Object& except);
