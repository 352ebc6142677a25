#pragma once
#include "platform/maths.hpp"
#include "platform/navigation.hpp"

class Animator;
class Conduct;
class Object;
class Wayfarer;

// What all who walk have in common, over the mesh or straight on.

void walkTo(Wayfarer& who, Vec3 goal);
void haltOnPath(Wayfarer& who);                         ///< it keeps the path, if it has one
void stepOntoMesh(Wayfarer& who, float within);         ///< if it stands beside it, metres
/// Chooses who moves the body now, and all others let go of it. Whoever shows, hides, seats or frees somebody ends with this.
void settleCarrier(Conduct& who);
/// Puts it there, by whomever it is carried, and it goes on from there.
void put(Conduct& who, Vec3 at, Quat turned);
void put(Conduct& who, Vec3 at);
void put(Object& body, Vec3 at, Quat turned);              ///< also what has no mind, which just stands there
void put(Object& body, Vec3 at);
void place(Conduct& who, Vec3 at, Quat turned);            ///< the same for whoever has no way any more
void animate(Animator& animator);                          ///< also a body that was dressed or made unseen
void stepToTarget(Wayfarer& who, float share = 1);      ///< by its motor, at that share of its pace
void glide(Wayfarer& who, Vec3 to, float metres);       ///< without one; whom a seat or a vehicle holds, or who lies, stays there
bool hardlyMoved(Wayfarer& who, float seconds);         ///< less than a metre in that time; asks anew each time
bool motorWalks(const Conduct& who);
