#pragma once
#include "shapes/thing_text.hpp"
#include "shapes/things.hpp"

class TextPage;

/// Makes a thing out of its text: as round as its budget of triangles allows, and once more for the distance.
Thing buildThing(const ThingTexts& texts, const TextPage& page, const std::string& path, std::span<const Colour> colours = {});

uint32_t triangles(const Thing& thing, bool far = false);
