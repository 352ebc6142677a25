#pragma once
#include "platform/maths.hpp"
#include "platform/navigation.hpp"

class Animator;
class Conduct;
class Wayfarer;

// What all who walk have in common, over the mesh or straight on.

void walkTo(Wayfarer& who, Vec3 goal);
void haltOnPath(Wayfarer& who);                         ///< it keeps the path, if it has one
void stepOntoMesh(Wayfarer& who, float within);         ///< if it stands beside it, metres
/// Unseen, the agent carries the body alone and through whoever is in the way. In view it only tells the way, around everybody.
void carryBody(NavAgent& agent, bool alone);
void letMotorWalk(Wayfarer& who);                       ///< if it has one that works
void animate(Animator& animator);                          ///< also a body that was dressed or made unseen
void stepToTarget(Wayfarer& who, float share = 1);      ///< by its motor, at that share of its pace
void glideToTarget(Wayfarer& who, float metres);        ///< without one
bool hardlyMoved(Wayfarer& who, float seconds);         ///< less than a metre in that time; asks anew each time
bool motorWalks(const Conduct& who);
bool isLimp(const Conduct& who);
bool knockedOut(const Conduct& who);
