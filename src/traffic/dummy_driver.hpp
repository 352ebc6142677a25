#pragma once
#include "platform/ref.hpp"

class Object;

/// A body without a mind at the wheel, but with a voice: it looks like the one of the cast with that number.
Ref<Object> seatDummy(Object& car, int looksLike);
