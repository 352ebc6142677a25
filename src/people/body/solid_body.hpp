#pragma once

class Object;

/// Whether others bump into somebody, find them to talk to, and hit them. Unseen, they pass through each other on their
/// ways; of who is limp the limbs count; some seats and beds, like those of a car, stand for their guest.
bool isSolid(const Object& body, bool seen);

/// Makes the body as solid as it is to be now. All who show, hide, seat or free somebody end with this.
void settleBody(Object& body, bool seen);

/// At a wheel, a handlebar or a stick: the seat carries it, and nothing else may.
bool drives(const Object& body);
