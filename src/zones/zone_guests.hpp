#pragma once

class Object;
struct Contact;

/// The player's eye came into a zone, wherever the player is.
bool isEye(const Contact& guest);
/// A car came into it, and the player drives it.
bool isDriven(const Contact& guest);
/// Whoever sits, lies or rides gets off.
void getOff(Object& who);
