#pragma once
#include "platform/maths.hpp"

class Particles;

/// One grain of an effect's first line, out in the world. Life and size are times what that line says.
struct SingleGrain {
    Vec3   at, velocity;
    float  life = 1, size = 1;
    Colour colour;
};
void emit(Particles& effect, const SingleGrain& grain);
