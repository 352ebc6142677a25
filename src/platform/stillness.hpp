#pragma once

class Object;

/// Time can stand still for some while it goes on for the others: they take no steps and play no motions, and their
/// calls and routines wait until they are let go. Everything below `top` now is meant, not what comes there later.
void setStill(Object& top, bool on);
bool isStill(const Object& thing);
void endStillness();                                   ///< for everybody
