#pragma once
#include "people/abilities/character_height_type.hpp"
#include "platform/object.hpp"

#include <array>

/// The eight places of a seat or bed, in the order of the heights; those that it lacks are none.
template<class Furniture> std::array<Ref<Object>, 8> placesOf(const Furniture& it) {
    return {it.PositionBig1, it.PositionBig2, it.PositionMiddle1, it.PositionMiddle2, it.PositionMiddle3, it.PositionSmall1, it.PositionSmall2, it.PositionCatButler};
}

template<class Furniture> Ref<Object> placeFor(const Furniture& it, CharacterHeightTypeID height) {
    return height == CharacterHeightTypeID::None ? nullptr : placesOf(it)[static_cast<size_t>(height)];
}
