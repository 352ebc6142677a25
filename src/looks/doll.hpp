#pragma once
#include "platform/object.hpp"
#include "shapes/person.hpp"

/// The playable boy or girl with nothing but looks, below `stand` and still switched off.
Ref<Object> makeDoll(int chara, const PersonLook& look, const Ref<Object>& stand);
/// Lets the hair lie flat under what was just put on, or stand up again without it.
void        settleHair(Object& doll);
/// Whether the outfit is made here. Any other is a ready-made body, which may have to be fetched first.
bool        isSewn(const std::string& outfit);
