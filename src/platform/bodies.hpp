#pragma once
#include "platform/object.hpp"
#include "platform/shapes/person.hpp"

/// Puts a person below an object: its bones, and a shape each for body, skirt, hair, face, pupils and what is worn.
/// On one that has them already it changes the look and keeps the bones, and so the pose.
void dress(const Ref<Object>& body, const PersonRef& person);
