#pragma once
#include "platform/shapes/person.hpp"

class Object;

/// Makes an empty object somebody that clips can move:
///     Mesh / Skirt, hat, wings …      what is worn
///     root / Hips / … / Head          the bones
///     Head: eyes / pupil, face / hair
/// Templates of all outfits are built this way, for the wearer of their row; a bare head waits for its face and hair.
void buildBody(Object& body, const PersonLook& look, bool bareHead = false, const char* root = "root");
