#pragma once
class Body;

/// Hundreds of bodies in one place would push each other without end. Those of the heap pass through one another, and through
/// nothing else, for as long as they are switched on.
void joinHeap(Body& body);
bool isInHeap(const Body& body);
