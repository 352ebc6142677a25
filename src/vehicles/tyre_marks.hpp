#pragma once
#include "platform/maths.hpp"

/// What all tyres leave behind: the newest few hundred pieces of track, and puffs of smoke or dust.
struct TyreMarks {
    static void add(Vec3 from, Vec3 to, Vec3 normal, float width, float strength, bool soft);
    static void smoke(Vec3 at, float strength, bool soft);
    static int  count();
};
